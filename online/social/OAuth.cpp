/*
 * Signs requests for OAuth 1.0a. buildOAuthHeader() completes the protocol's parameters, merges
 * them with the request's own in one map, lets signOAuthRequest() sign that, and writes the header
 * from the protocol's part.
 */
#include "online/social/OAuth.h"

#include "core/Clock.h"
#include "core/Crypto.h"
#include "core/Strings.h"
#include "core/Url.h"

#include <random>

std::string makeOAuthNonce()
{
    // The counter starts at random and goes up with each call, so two nonces of the same second
    // differ.
    static uint32_t number = std::random_device()();
    return std::to_string(systemSeconds()) + formatString("%x", number++);
}

std::string signOAuthRequest(const std::string& method, const std::string& address, const OAuthKeys& keys,
                             const OAuthParameters& all)
{
    // The map keeps the parameters sorted by name, as the signature demands. The joined list is
    // encoded once more, so its "&" becomes "%26".
    const std::string text =
        method + "&" + urlEncode(address) + "&" + urlEncode(joinUrlEncodedParams("&", "", all, "="));
    // The "&" stays even when there is no token secret yet.
    return hmacSha1Base64(text, urlEncode(keys.secret) + "&" + urlEncode(keys.tokenSecret));
}

std::string buildOAuthHeader(const std::string& method, const std::string& address, const OAuthKeys& keys,
                             OAuthParameters protocol, const OAuthParameters& others)
{
    protocol["oauth_consumer_key"] = keys.key;
    protocol["oauth_nonce"] = makeOAuthNonce();
    protocol["oauth_signature_method"] = "HMAC-SHA1";
    protocol["oauth_timestamp"] = std::to_string(systemSeconds());
    protocol["oauth_version"] = "1.0";
    if (!keys.token.empty())
        protocol["oauth_token"] = keys.token;

    // The copy is taken before the signature is added, which can't sign itself. Where a name is in
    // both maps, insert() keeps the protocol's value.
    OAuthParameters all = protocol;
    all.insert(others.begin(), others.end());
    protocol["oauth_signature"] = signOAuthRequest(method, address, keys, all);
    return "OAuth " + joinUrlEncodedParams(", ", "\"", protocol, "=");
}
