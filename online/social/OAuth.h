#pragma once

#include <map>
#include <string>

using OAuthParameters = std::map<std::string, std::string>;

// What a request is signed with; the player's token and its secret are "" before the login.
struct OAuthKeys
{
    std::string key, secret;
    std::string token, tokenSecret;
};

// OAuth 1.0a with HMAC-SHA1: the value of the "Authorization" header. The protocol's own parameters ("oauth_...") stand
// in it, all others are only signed.
std::string buildOAuthHeader(const std::string& method, const std::string& address, const OAuthKeys& keys,
                             OAuthParameters protocol, const OAuthParameters& others);
std::string signOAuthRequest(const std::string& method, const std::string& address, const OAuthKeys& keys,
                             const OAuthParameters& all);
std::string makeOAuthNonce();    // never the same again
