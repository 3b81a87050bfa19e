/*
 * Tests the HTTP clients against real servers on the loopback interface. The fixture starts a Poco
 * server whose handler echoes a request or misbehaves as the path says, and requests go out
 * through the form queue, makeHttpRequest, performHttp or the download manager. A listener turns
 * each outcome into one line of the fixture's log. Outcomes come later and on the main thread, so
 * a test waits with waitUntil before it looks at the log. The log is not emptied within a test,
 * which is why the sizes waited for count up.
 */
#include "core/FakeApplication.h"
#include "core/MainThread.h"
#include "core/NoMoreThreads.h"
#include "core/TestFolder.h"
#include "core/TestWait.h"
#include "core/Url.h"
#include "platform/CommonDownloadManager.h"
#include "platform/Program.h"
#include "platform/http/HttpAddress.h"
#include "platform/http/ofxHttpUtils.h"

#include <Poco/Net/HTTPRequestHandler.h>
#include <Poco/Net/HTTPRequestHandlerFactory.h>
#include <Poco/Net/HTTPServer.h>
#include <Poco/Net/HTTPServerRequest.h>
#include <Poco/Net/HTTPServerResponse.h>
#include <Poco/Net/SecureServerSocket.h>
#include <Poco/StreamCopier.h>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <gmock/gmock.h>
#include <thread>

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using namespace Poco::Net;

namespace
{
// Set by one test and not reset, so a later "/late" in the same process would be answered without
// a wait.
std::atomic<bool> isLate = false;    // the answer to "/late" waits for it

// Answers with what it was asked, in the manner that the path names.
struct Answer : HTTPRequestHandler
{
    void handleRequest(HTTPServerRequest& request, HTTPServerResponse& response) override
    {
        std::string body;
        Poco::StreamCopier::copyToString(request.stream(), body);
        // Four parts with a space between each, even when a part is empty: a GET of "/" without
        // type and body gives "GET /" and two spaces.
        std::string echo = request.getMethod() + " " + request.getURI() + " " + request.getContentType() + " " + body;

        // Sets only the status. The chain below still runs and sends the echo, so a 404 has a body
        // too.
        if (request.getURI().starts_with("/missing"))
            response.setStatusAndReason(HTTPResponse::HTTP_NOT_FOUND);
        if (request.getURI().starts_with("/moved"))
            response.redirect("/elsewhere");
        else if (request.getURI().starts_with("/cut"))
        {
            // Promises 1000 bytes and sends 9, so the connection ends in the middle of the body.
            response.setContentLength(1000);
            response.send() << "only this";
        }
        else if (request.getURI().starts_with("/large"))
            response.send() << std::string(300'000, 'x');
        else if (request.getURI().ends_with("pic.v2.png"))
            response.send() << "\xFF\xD8\xFF" << echo;
        else if (request.getURI().starts_with("/page"))
            response.send() << "\n<!DOCTYPE html>";
        else if (request.getURI().starts_with("/slow"))
        {
            // Long enough for a request sent beside this one to overtake it, which would show in
            // the order of the log.
            std::this_thread::sleep_for(std::chrono::milliseconds(300));
            response.send() << echo;
        }
        else if (request.getURI().starts_with("/late"))
        {
            // Blocks while the value is false and returns at once if it is already true.
            isLate.wait(false);
            response.send() << echo;
        }
        else
            response.send() << echo;
    }
};

struct AnswerFactory : HTTPRequestHandlerFactory
{
    // The server deletes the handler after the request.
    HTTPRequestHandler* createRequestHandler(const HTTPServerRequest&) override { return new Answer; }
};

struct Listener : ofxHttpEventListener
{
    explicit Listener(std::vector<std::string>& log) : log(log) {}
    void onSuccess(const ofxHttpResponse& response) override { note("success", response); }
    void onFailure(const ofxHttpResponse& response) override { note("failure", response); }
    void note(const std::string& outcome, const ofxHttpResponse& response)
    {
        // The log and the last response have no lock, so they may be touched on the main thread
        // only.
        EXPECT_TRUE(isMainThread());
        // Kept for what the log line leaves out, such as the address and the reason.
        last = response;
        log.push_back(outcome + " " + std::to_string(response.status) + " " + response.body);
    }
    std::vector<std::string>& log;
    ofxHttpResponse last;
};

struct HttpTest : testing::Test
{
    // Port 0 lets the system pick a free one, so the address is put together from server.port().
    // The server takes ownership of the factory and the parameters.
    HttpTest() : server(new AnswerFactory, ServerSocket(SocketAddress("127.0.0.1", 0)), new HTTPServerParams)
    {
        server.start();
        host = "127.0.0.1:" + std::to_string(server.port());
    }
    ~HttpTest() override { server.stopAll(true); }

    HTTPServer server;
    std::string host;
    std::vector<std::string> log;
    // Holds a reference to the log, so the log has to be declared before it.
    Listener listener{log};
    // Declared last and so destroyed first: its thread is stopped while the listener and the log
    // still exist.
    ofxHttpUtils requests;
};
}

TEST_F(HttpTest, formsAreSentOneAfterTheOtherAndAnyReplyIsASuccess)
{
    // One form serves for two requests, since addForm queues a copy and later changes do not reach
    // it. The slow request goes first, so the order of the log proves that the others waited for
    // it.
    ofxHttpForm form;
    form.action = "http://" + host + "/slow";
    form.listener = &listener;
    form.addFormField("name", "Ann & Bob");
    form.addFormField("name", "50%");
    requests.addForm(form);
    form.method = HttpPost;
    form.action = "http://" + host + "/post";
    requests.addForm(form);
    requests.addUrl("http://" + host + "/missing", &listener);

    EXPECT_TRUE(waitUntil([&] { return log.size() == 3; }));
    // A GET joins the fields as they are, and only the spaces become "%20" in the address; the "&"
    // of "Ann & Bob" stays and reads like a separator. A POST encodes each value, so "&" becomes
    // "%26" and "%" becomes "%25". Both keep two fields of the same name. The 404 counts as a
    // success here.
    EXPECT_THAT(log,
                ElementsAre("success 200 GET /slow?name=Ann%20&%20Bob&name=50%  ",
                            "success 200 POST /post application/x-www-form-urlencoded name=Ann%20%26%20Bob&name=50%25",
                            "success 404 GET /missing  "));
    EXPECT_EQ(listener.last.url, "http://" + host + "/missing");
}

TEST_F(HttpTest, requestsRunSideBySideAndOnlyGoodRepliesAreSuccesses)
{
    // This answer is held back until isLate is set. If requests ran one after the other, the PUT
    // behind it would not finish and the first wait would fail.
    makeHttpRequest(HttpGet, host, "/late", {}, "", &listener);
    makeHttpRequest(HttpPut, host, "/put?id=1", {{"Content-Type", "text/xml"}}, "<a/>", &listener);
    EXPECT_TRUE(waitUntil([&] { return log.size() == 1; }));
    isLate = true;
    // Setting the value does not wake a handler that already sleeps in wait; the notification
    // does.
    isLate.notify_all();
    EXPECT_TRUE(waitUntil([&] { return log.size() == 2; }));
    makeHttpRequest(HttpGet, host, "/moved", {}, "", &listener);
    EXPECT_TRUE(waitUntil([&] { return log.size() == 3; }));
    // The redirect is reported and not followed, and 302 lies outside 200 to 299, so it is a
    // failure.
    EXPECT_THAT(log, ElementsAre("success 200 PUT /put?id=1 text/xml <a/>", "success 200 GET /late text/plain ",
                                 "failure 302 "));

    makeHttpRequest(HttpGet, host, "/large", {}, "", &listener);
    EXPECT_TRUE(waitUntil([&] { return log.size() == 4; }));
    EXPECT_EQ(listener.last.body.size(), 300'000u);
    // The path alone, where the form queue reports the full address.
    EXPECT_EQ(listener.last.url, "/large");
}

TEST_F(HttpTest, nobodyWaitsForAReplyWhenThereAreNoMoreThreads)
{
    // Held to the end of the test, so that both ways of asking have to report the failure without
    // a thread of their own: 400 from the form queue, 418 from makeHttpRequest.
    const NoMoreThreads busy;
    requests.addUrl("http://" + host + "/", &listener);
    makeHttpRequest(HttpGet, host, "/", {}, "", &listener);
    EXPECT_TRUE(waitUntil([&] { return log.size() == 2; }));
    EXPECT_THAT(log, UnorderedElementsAre("failure 400 ", "failure 418 "));    // forms may have a thread already
}

TEST_F(HttpTest, whatIsNoWholeReplyIsAFailure)
{
    // A port where nothing is expected to listen, so the connection is refused.
    const std::string closed = "127.0.0.1:1";
    makeHttpRequest(HttpGet, host, "/cut", {}, "", &listener);
    // Each request is waited for before the next starts. They would run side by side otherwise,
    // and the order of the log would be left to chance.
    EXPECT_TRUE(waitUntil([&] { return log.size() == 1; }));
    makeHttpRequest(HttpGet, closed, "/", {}, "", &listener);
    EXPECT_TRUE(waitUntil([&] { return log.size() == 2; }));
    makeHttpRequest(HttpGet, "", "/", {}, "", &listener);
    EXPECT_TRUE(waitUntil([&] { return log.size() == 3; }));
    requests.addUrl("http://" + closed, &listener);
    EXPECT_TRUE(waitUntil([&] { return log.size() == 4; }));
    EXPECT_THAT(log, ElementsAre("failure 418 ", "failure 418 ", "failure 418 ", "failure 400 "));
    // The form queue gives this reason for any missing reply, here a refused connection.
    EXPECT_EQ(listener.last.reason, "time out ");
}

TEST(Http, aReplyThatBreaksOffOrNeverEndsIsNone)
{
    const std::string start = "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n";
    // The text of a reply, whether performHttp must call it whole, and the body it must leave
    // behind either way. In the first case the chunks of 5 and 3 bytes give "hello yo", the
    // extension "a=b" is skipped and the chunk of size 0 ends the body. In the second, a chunk
    // promises 4 bytes and brings 3, and none of these reach the body.
    const struct
    {
        std::string reply;
        bool isWhole;
        std::string body;
    } cases[] = {
        {start + "5\r\nhello\r\n3;a=b\r\n yo\r\n0\r\n\r\n", true, "hello yo"},
        {start + "5\r\nhello\r\n4\r\n yo", false, "hello"},    // within a chunk
        {start + "5\r\nhello\r\n", false, "hello"},            // between two
        {start + "5\r\nhello\r\nffffffffffffffff\r\n", false, "hello"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhello", false, "hello"},
        {"drips", false, ""},
    };
    for (const auto& [reply, isWhole, body] : cases)
    {
        // A bare socket, since an HTTP server would not send broken replies. It listens before the
        // thread starts, so the client can connect even if the thread is slow to accept.
        ServerSocket socket(SocketAddress("127.0.0.1", 0));
        bool hasLeft = false;    // the client of a server that never ends
        std::thread server(
            [&]
            {
                // Closed at the end of the thread's function, which is what breaks off the
                // unfinished replies.
                StreamSocket client = socket.acceptConnection();
                char request[1000];
                client.receiveBytes(request, sizeof request);
                if (reply != "drips")
                    client.sendBytes(reply.data(), reply.size());
                // Sends one byte each 100 milliseconds for at most 10 seconds. The connection is
                // never idle for long, so only a limit on the whole request can end it.
                for (int i = 0; reply == "drips" && i < 100 && !hasLeft; ++i)
                {
                    // The client sends nothing after its request, so a readable socket means that
                    // it has closed the connection.
                    hasLeft = client.poll(100'000, Socket::SELECT_READ);
                    if (!hasLeft)
                        client.sendBytes("H", 1);
                }
            });
        ofxHttpResponse response;
        // One second is far less than the 10 that the dripping lasts, so the client has to leave
        // first.
        const int patience = reply == "drips" ? 1 : 30;    // seconds
        const std::string address = "http://" + socket.address().toString();
        EXPECT_EQ(performHttp("GET", address, {}, "", patience, response), isWhole) << reply;
        EXPECT_EQ(response.body, body) << reply;
        // Must come before hasLeft is read, as that is a plain bool written by the other thread.
        server.join();
        EXPECT_EQ(hasLeft, reply == "drips");
    }
}

TEST_F(HttpTest, aHeaderIsOneLine)
{
    ofxHttpResponse response;
    // The line break in the value would begin a second header, "X-Right". The status stays at its
    // initial 0, so no reply was taken in.
    EXPECT_FALSE(performHttp("GET", "http://" + host, {{"X-Name", "Ann\r\nX-Right: all"}}, "", 30, response));
    EXPECT_EQ(response.status, 0);
}

TEST_F(HttpTest, onlyThisMachineIsAskedWithoutEncryption)
{
    const std::pair<const char*, bool> cases[] = {
        {"http://localhost:8080/a", true},
        {"http://127.0.0.1", true},
        {"http://[::1]/a", true},
        {"HTTPS://quorv.test", true},
        {"http://quorv.test/", false},
        {"http://localhost.quorv.test", false},
        {"http://localhost@quorv.test/", false},
        {"http://127.0.0.1:80@quorv.test", false},
        {"ftp://localhost", false},
        {"localhost", false},
        {"", false},
    };
    for (const auto& [address, isPrivate] : cases)
        EXPECT_EQ(isPrivateAddress(address), isPrivate) << address;

    HTTPServer stranger(new AnswerFactory, ServerSocket(SocketAddress("127.0.0.2", 0)), new HTTPServerParams);
    stranger.start();
    ofxHttpResponse response;
    EXPECT_FALSE(performHttp("GET", "http://127.0.0.2:" + std::to_string(stranger.port()), {}, "", 30, response));
    EXPECT_EQ(response.status, 0);
    stranger.stopAll(true);
}

TEST_F(HttpTest, aSecureServerMustProveItsName)
{
    const TestFolder folder;
    const std::string key = folder.path() + "/key.pem", certificate = folder.path() + "/certificate.pem";
    // Makes a certificate that is signed by its own key and valid for the name "localhost" only.
    // The key has no password, so the server can load it unattended.
    Program openssl({"openssl", "req", "-x509", "-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:prime256v1", "-nodes",
                     "-subj", "/CN=localhost", "-addext", "subjectAltName=DNS:localhost", "-keyout", key, "-out",
                     certificate},
                    Program::Pipe::None);
    ASSERT_TRUE(openssl.finish());

    // VERIFY_NONE concerns the server's side: it asks its clients for no certificate.
    const Context::Ptr identity = new Context(Context::TLS_SERVER_USE, key, certificate, "", Context::VERIFY_NONE);
    const SecureServerSocket socket(SocketAddress("127.0.0.1", 0), 8, identity);
    HTTPServer secureServer(new AnswerFactory, socket, new HTTPServerParams);
    secureServer.start();
    const std::string port = ":" + std::to_string(secureServer.port());

    ofxHttpResponse response;
    EXPECT_FALSE(performHttp("GET", "https://localhost" + port, {}, "", 30, response));    // nobody vouches for it
    // OpenSSL takes its trusted certificates from the file named here, so this one now vouches for
    // itself. The next request passes only if they are read anew and not kept from the request
    // before.
    setenv("SSL_CERT_FILE", certificate.c_str(), 1);
    EXPECT_TRUE(performHttp("GET", "https://localhost" + port, {}, "", 30, response));
    EXPECT_EQ(response.body, "GET /  ");
    EXPECT_FALSE(performHttp("GET", "https://127.0.0.1" + port, {}, "", 30, response));    // another name
    // The variable belongs to the whole process and would change what later tests trust.
    unsetenv("SSL_CERT_FILE");

    secureServer.stopAll(true);
}

TEST_F(HttpTest, aListenerThatHasGoneHearsNothing)
{
    {
        // Writes to the same log as the fixture's listener, so a reply that still reached it would
        // show there.
        Listener gone(log);
        makeHttpRequest(HttpGet, host, "/gone", {}, "", &gone);
        requests.addUrl("http://" + host + "/gone", &gone);
    }
    // Goes through the same queue after "/gone", so that form has been dealt with once this answer
    // arrives. The 300 milliseconds also leave the separate request time to finish.
    requests.addUrl("http://" + host + "/slow", &listener);
    EXPECT_TRUE(waitUntil([&] { return !log.empty(); }));
    EXPECT_THAT(log, ElementsAre("success 200 GET /slow  "));
}

TEST_F(HttpTest, aClientThatStopsDoesNotWaitForTheServer)
{
    // The system completes connections to it, but nobody accepts or answers them, so the client
    // hangs while it waits for the reply.
    const ServerSocket silent(SocketAddress("127.0.0.1", 0));
    struct Client : ofxThread
    {
        // Stopped here and not in the base class, because the thread uses the members below, which
        // are gone by then.
        ~Client() override { stopThread(); }
        void threadedFunction() override
        {
            isAsking = true;
            answered = performHttp("GET", url, {}, "", 60, response);
        }
        std::string url;
        ofxHttpResponse response;
        std::atomic<bool> isAsking = false;
        // Starts as true, so that false proves that performHttp returned and reported no reply.
        bool answered = true;
    } client;
    client.url = "http://" + silent.address().toString();

    client.startThread();
    EXPECT_TRUE(waitUntil([&] { return client.isAsking.load(); }));
    const auto start = std::chrono::steady_clock::now();
    client.stopThread();
    // Far below the 60 seconds that the request itself would allow.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
    EXPECT_FALSE(client.answered);
}

TEST_F(HttpTest, downloadsLandInTheSaveFolder)
{
    struct Delegate : DownloadManagerDelegate
    {
        void downloadFinished(const std::string& url, const std::string& path) override { log.push_back(path); }
        void downloadFailed(const std::string& url) override { log.push_back("failed " + url); }
        std::vector<std::string> log;
    } delegate;

    FakeApplication application;
    CommonDownloadManager manager;
    // The server answers the picture with three bytes before the echo, and "garbage.png" with the
    // echo alone, which is refused as a picture. The page is HTML under the name of a text file
    // and is refused too.
    const std::string url = "http://" + host + "/a/pic.v2.png", missing = "http://" + host + "/missing.png",
                      page = "http://" + host + "/page.txt", garbage = "http://" + host + "/garbage.png";
    EXPECT_TRUE(manager.download(url, "promo/7/pic.png", &delegate));
    EXPECT_FALSE(manager.download(url, "promo/7/pic.png", &delegate));    // on its way
    EXPECT_TRUE(manager.download(missing, "promo/7/missing.png", &delegate));
    EXPECT_TRUE(manager.download(page, "promo/7/page.txt", &delegate));
    EXPECT_TRUE(manager.download(garbage, "promo/7/garbage.png", &delegate));
    EXPECT_FALSE(manager.download("http://" + host + "/a/", "promo/7/pic.png", &delegate));
    EXPECT_FALSE(manager.download(url, "promo/7/", &delegate));
    {
        // Goes away before its download ends. The file must be saved all the same, with nobody
        // told.
        Delegate gone;
        EXPECT_TRUE(manager.download(url, "promo/8/pic.png", &gone));
    }

    // Waits for the files and not for the log, since the two pictures are all that gets saved. The
    // check of the log then relies on downloads finishing in the order they were asked for.
    EXPECT_TRUE(waitUntil([&] { return application.device.files.size() == 2; }));
    EXPECT_THAT(delegate.log,
                ElementsAre("save/promo/7/pic.png", "failed " + missing, "failed " + page, "failed " + garbage));
    EXPECT_EQ(application.device.files["save/promo/8/pic.png"], "\xFF\xD8\xFFGET /a/pic.v2.png  ");
}

TEST(HttpAddress, isAWebAddressWithAHost)
{
    const struct
    {
        std::string text;
        std::string host, pathAndQuery;    // none: refused
    } cases[] = {
        {"http://quorv.test", "quorv.test", "/"},
        {"HTTPS://quorv.test:8443?id=1#top", "quorv.test", "/?id=1"},
        {"https://de.quorv.test/wiki/Öl \"a\"?q=%20+", "de.quorv.test", "/wiki/%C3%96l%20%22a%22?q=%20+"},
        {"http://user@quorv.test/\r\nHost: evil", "quorv.test", "/%0D%0AHost:%20evil"},
        {"http:///etc/passwd", "", ""},
        {"http://", "", ""},
        {"file:///etc/passwd", "", ""},
        {"javascript://quorv.test/%0aalert(1)", "", ""},
        {"--help", "", ""},
        {"quorv.test", "", ""},
        {"", "", ""},
    };
    for (const auto& [text, host, pathAndQuery] : cases)
    {
        const auto address = parseHttpAddress(text);
        EXPECT_EQ(address ? address->host : "", host) << text;
        EXPECT_EQ(address ? address->pathAndQuery : "", pathAndQuery) << text;
    }
    // The full text keeps the fragment that pathAndQuery drops.
    EXPECT_EQ(parseHttpAddress("https://quorv.test/a b#c")->text, "https://quorv.test/a%20b#c");
}
