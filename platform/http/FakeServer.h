/*
 * Runs a small HTTP server inside the test process. Poco's threads create a Handler for each
 * request, which looks up the prepared answer, notes the request and replies, while the test's
 * thread sets answers and collects the requests. Both lists are shared between these threads and
 * guarded by one lock.
 */
#pragma once

#include "core/TestWait.h"

#include <Poco/Net/HTTPRequestHandler.h>
#include <Poco/Net/HTTPRequestHandlerFactory.h>
#include <Poco/Net/HTTPServer.h>
#include <Poco/Net/HTTPServerRequest.h>
#include <Poco/Net/HTTPServerResponse.h>
#include <Poco/StreamCopier.h>
#include <functional>
#include <gtest/gtest.h>
#include <mutex>
#include <string>
#include <vector>

// A server for tests, on this machine: answers as it was told and remembers what it was asked.
class FakeServer
{
public:
    struct Request
    {
        std::string method, address, body, authorization;
    };
    struct Reply
    {
        std::string body;
        int status = 200;
    };

    // Poco's server takes over the factory and the parameters, so nobody deletes them here.
    FakeServer() : server(new Factory(*this), Poco::Net::ServerSocket(localPort()), new Poco::Net::HTTPServerParams)
    {
        server.start();
    }
    ~FakeServer()
    {
        server.stopAll(true);
        EXPECT_TRUE(waitUntil([this] { return server.currentThreads() == 0; }));    // they still look up answers
    }

    std::string getAddress() const { return "http://127.0.0.1:" + std::to_string(server.port()); }

    // The last answer given for a part of an address counts; else it is an empty one.
    void answer(const std::string& part, const std::string& body, int status = 200)
    {
        const std::lock_guard guard(lock);
        answers.insert(answers.begin(), {part, {body, status}});
    }
    // Frames go on until it has been asked for so many things since the last time.
    std::vector<Request> takeRequests(
        std::size_t count, const std::function<void()>& frame = [] {})
    {
        const auto isDone = [&]
        {
            const std::unique_lock guard(lock);
            // The frame runs while the lock is held: it must not call answer or takeRequests,
            // which would wait for the same lock forever. The comma makes the result false, so the
            // count is looked at again after the frame.
            return requests.size() >= count || (frame(), false);
        };
        EXPECT_TRUE(waitUntil(isDone));
        const std::lock_guard guard(lock);
        // Leaves an empty list behind, so that the next call counts from zero.
        return std::exchange(requests, {});
    }

private:
    struct Handler : Poco::Net::HTTPRequestHandler
    {
        explicit Handler(FakeServer& owner) : owner(owner) {}
        void handleRequest(Poco::Net::HTTPServerRequest& request, Poco::Net::HTTPServerResponse& response) override
        {
            Request asked = {request.getMethod(), request.getURI(), "", request.get("Authorization", "")};
            Poco::StreamCopier::copyToString(request.stream(), asked.body);
            // The answer is chosen before the request is noted. A test that has taken the request
            // can therefore set another answer for the next one without changing this reply.
            const Reply reply = owner.find(asked.address);
            owner.remember(asked);
            response.setStatusAndReason(static_cast<Poco::Net::HTTPResponse::HTTPStatus>(reply.status));
            response.sendBuffer(reply.body.data(), reply.body.size());
        }
        FakeServer& owner;
    };
    struct Factory : Poco::Net::HTTPRequestHandlerFactory
    {
        explicit Factory(FakeServer& owner) : owner(owner) {}
        Poco::Net::HTTPRequestHandler* createRequestHandler(const Poco::Net::HTTPServerRequest&) override
        {
            // The server deletes the handler once the request is done.
            return new Handler(owner);
        }
        FakeServer& owner;
    };

    void remember(const Request& request)
    {
        const std::lock_guard guard(lock);
        requests.push_back(request);
    }
    // Port 0 lets the system pick a free one, which getAddress then reports.
    static Poco::Net::SocketAddress localPort() { return {"127.0.0.1", 0}; }
    Reply find(const std::string& address)
    {
        const std::lock_guard guard(lock);
        for (const auto& [part, reply] : answers)
        {
            // The part may stand anywhere: "/save" fits "/v1/save?id=3" too. Newer answers come
            // first in the list, so they win.
            if (address.find(part) != std::string::npos)
                return reply;
        }
        return {};
    }

    std::mutex lock;
    std::vector<std::pair<std::string, Reply>> answers;
    std::vector<Request> requests;
    // Declared last, so it is constructed after the lock and the lists that its threads use, and
    // destroyed before them.
    Poco::Net::HTTPServer server;
};
