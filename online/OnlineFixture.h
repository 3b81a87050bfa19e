/*
 * Sets up a game for online tests by registering the online types and pointing each service at its
 * own path on one fake server.
 */
#pragma once

#include "game/GameFixture.h"
#include "online/RegisterOnline.h"
#include "online/social/SocialHandlerQueue.h"
#include "platform/http/FakeServer.h"

#include <string>

// A game whose services are all one server on this machine.
class OnlineFixture : public GameFixture
{
public:
    OnlineFixture()
    {
        registerOnlineTypes();
        for (const char* service : {"game_server", "facebook", "facebook_login", "twitter", "cloud", "promotion"})
            services += std::string(service) + "_address " + server.getAddress() + "/" + service + "\n";
        services += "game_server_salt salt\nfacebook_secret fs\ntwitter_key tk\ntwitter_secret ts\n";
        setServices(services);
    }

    // Declared before the request queues, so it is destroyed after them and outlives whatever they
    // still hold.
    FakeServer server;
    std::string services;
    ofxHttpUtils requests;
    SocialHandlerQueue socialRequests;
};
