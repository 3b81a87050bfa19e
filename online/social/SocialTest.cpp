/*
 * Tests the way of a social request from sendSocialRequest() through the queue and the network's
 * handler to its callback. LoginDevice plays the browser, and the fixture's server gives the
 * prepared replies and records what it was asked. A test sets up both, asks, waits, and then
 * compares the answers to the callers, the events and the messages to the player. Most logins are
 * answered from inside the call that opens them, while replies from the server have to be waited
 * for.
 */
#include "core/LocalizedText.h"
#include "core/TestEar.h"
#include "core/TestWait.h"
#include "online/OnlineFixture.h"
#include "online/social/CompletionPoster.h"
#include "online/social/OAuth.h"
#include "online/social/SocialHandlerQueue.h"
#include "online/social/SocialPosting.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace
{
// A player whose browser agrees to every login, or to none.
struct LoginDevice : FakeDevice
{
    // Twitter's first request must carry this address as its callback; a test below looks for it
    // in encoded form.
    std::string openLoginAddress() override { return "http://127.0.0.1/login?state=s"; }
    void authorizeFacebook(LoginClient* client) override
    {
        // The token has to be in the settings before the client hears that it is authorized.
        if (agrees)
            Application::instance()->getConfig()->setString("social_net_FaceBookToken", "new");
        answer(client);
    }
    void authorizeTwitter(LoginClient* client) override
    {
        // The verifier is there even when the browser doesn't agree; only the call in answer()
        // decides how the login ends.
        client->getLoginState().getOrCreateChild("oauth_verifier", JsonString).setString("verified");
        answer(client);
    }
    void answer(LoginClient* client)
    {
        // Both the pointer and the address are set before the client is called. That call can
        // finish the request and start the next one, which comes back here and sets them for
        // itself; a later assignment would overwrite the newer client.
        waiting = client;
        client->getLoginState().getOrCreateChild("url", JsonString).setString("the login page");
        if (agrees)
            client->onAuthorized();
        else if (refuses)
            client->onAuthorizationFailed();
    }

    LoginClient* waiting = nullptr;
    // With both off the login page simply stays open, and the test itself calls the waiting
    // client.
    bool agrees = false, refuses = false;
};

struct SocialTest : testing::Test, OnlineFixture
{
    SocialTest()
    {
        setServices(services);
    }
    ~SocialTest() override
    {
        // The queue hands finished handlers to main-thread tasks, which keep them alive. Running
        // these here frees the handlers while the fixture that their callbacks point to still
        // exists.
        getSocialQueue()->clear();
        runMainThreadTasks();
    }

    SocialRequestCallback note()
    {
        // An answer reads "check_like: true" or "share failed: some error". The command is the one
        // in the request that comes back, so a dropped login shows up as "disconnect:
        // disconnected".
        return [this](const SocialRequest& request, bool failed, const std::string& text)
        { answers.push_back(request.command + (failed ? " failed: " : ": ") + text + request.result); };
    }
    void waitForAnswers(std::size_t count)
    {
        // The count includes answers that came earlier in the test, unless the list was cleared.
        EXPECT_TRUE(waitUntil([&] { return answers.size() >= count; }));
    }
    void ask(const std::string& network, const std::string& command, const std::string& text = "",
             const std::string& link = "")
    {
        SocialRequest request;
        request.set(network, command, text, link);
        sendSocialRequest(request, note());
    }

    LoginDevice browser;
    std::vector<std::string> events, answers;
    // The first 17 characters are "event_social_net_", so an entry reads "connection_success
    // facebook". The ear is declared after the lists it writes to and therefore goes before them.
    Ear ear{{"event_social_net_connection_success", "event_social_net_connection_fail",
             "event_social_net_id_received_success", "event_social_net_id_received_fail"},
            [this](const Event& event)
            { events.push_back(event.name.substr(17) + " " + *event.data.as<std::string>()); }};
};
}

TEST(OAuth, signsAsThePublishedExampleDoes)
{
    // The key and the token are left empty because signing uses only the two secrets; the other
    // two are among the parameters.
    const OAuthKeys keys = {"", "kAzPIfP79Ty20p7aeg5IA8N2EOpkZ0VliBBeS8T7aCc", "",
                            "LswwdoUaIvS8ltyTt5jkRh4J50vUPVVHtR2YPi5kE"};
    const OAuthParameters all = {{"status", "Hello Ladies + Gentlemen, a signed OAuth request!"},
                                 {"include_entities", "true"},
                                 {"oauth_consumer_key", "xvz1evFS4wEEPTGEFPHBog"},
                                 {"oauth_nonce", "kYjzVBB8Y0ZFabxSWbWovY3uYSQ2pTgmZeNu2VS4cg"},
                                 {"oauth_signature_method", "HMAC-SHA1"},
                                 {"oauth_timestamp", "1318622958"},
                                 {"oauth_token", "379629081-TrCcUDmFiGpMDrEGElAFRpVFFO2IwXVlP3tqZFKd"},
                                 {"oauth_version", "1.0"}};
    EXPECT_EQ(signOAuthRequest("POST", "https://api.twitter.com/1.1/statuses/update.json", keys, all),
              "hCtSmYh+iHYCEqBWrE7C7hYmtUk=");
    EXPECT_NE(makeOAuthNonce(), makeOAuthNonce());
}

TEST_F(SocialTest, whatIsSharedWithoutALoginWaitsForOne)
{
    // An agreed login brings two more requests, for the player's id and for the longer token, and
    // the post that asked for it still goes out.
    browser.agrees = true;
    server.answer("/facebook/me?", R"({"id": "1001"})");
    server.answer("oauth/access_token", R"({"access_token": "longer"})");
    sendSocialRequest(SocialRequest::shareLink("facebook", "A & B", "p.png", "l"), note());
    waitForAnswers(1);
    EXPECT_THAT(answers, ElementsAre("share: "));
    // The ear doesn't listen for the extension events here, so the exchange shows only in the
    // stored token.
    EXPECT_THAT(events, ElementsAre("connection_success facebook", "id_received_success facebook"));
    EXPECT_EQ(getSocialNetworkUser("facebook"), "1001");
    EXPECT_EQ(config.getString("social_net_FaceBookToken"), "longer");
    EXPECT_EQ(messages, std::vector<std::string>{"FACEBOOK_SENT_SUCCESS"});
    // The post is the last of the three requests. Its "&" must be encoded, or the message would
    // end at "A ".
    EXPECT_THAT(server.takeRequests(3)[2].address,
                StartsWith("/facebook/me/feed?message=A%20%26%20B&picture=p.png&link=l&access_token="));
}

TEST_F(SocialTest, anExpiredLoginIsRenewedForThePost)
{
    config.setString("social_net_FaceBookToken", "old");
    // This error means that the login is no longer good, so the handler opens a login page instead
    // of reporting a failure.
    server.answer("feed", R"({"error": {"code": 2500}})", 400);
    sendSocialRequest(SocialRequest::shareText("facebook", "text"), note());
    EXPECT_TRUE(waitUntil([&] { return browser.waiting != nullptr; }));
    EXPECT_TRUE(answers.empty());

    // Takes the refused post out of the record, so that only what follows the new login is counted
    // below.
    server.takeRequests(1);
    // The post before still waits for its login. As that is a share, it isn't given up; the queue
    // opens its page again and puts this one in line.
    sendSocialRequest(SocialRequest::shareText("facebook", "again"), note());
    EXPECT_THAT(browser.openedUrls, ElementsAre("the login page")) << "the player may have closed it";
    server.answer("feed", "{}");
    // The browser neither agrees nor refuses here, so the test stores the token itself before it
    // reports the login.
    config.setString("social_net_FaceBookToken", "new");
    browser.waiting->onAuthorized();
    sendSocialRequest(SocialRequest::shareText("facebook", "and again"), note());
    waitForAnswers(3);
    EXPECT_THAT(answers, ElementsAre("share: ", "share: ", "share: "));
    std::vector<std::string> posts;
    // Five requests follow: the id, the exchange and three posts. The part before the message has
    // 26 characters, and the message ends at the first "&".
    for (const auto& request : server.takeRequests(5))
        if (request.address.starts_with("/facebook/me/feed?message="))
            posts.push_back(request.address.substr(26, request.address.find('&') - 26));
    EXPECT_THAT(posts, ElementsAre("text", "again", "and%20again"));
}

TEST_F(SocialTest, aLoginThatNobodyCompletesEndsQuietlyForAllThatWaitForIt)
{
    sendSocialRequest(SocialRequest::shareText("facebook", "text"), note());
    sendSocialRequest(SocialRequest::shareText("facebook", "again"), note());
    ask("facebook", "connect");
    // Setting the pointer to null makes it visible afterwards whether another page was opened.
    LoginClient* const forgotten = std::exchange(browser.waiting, nullptr);
    forgotten->onLoginForgotten();
    // The running post is told first, then the two in line, which are ended without getting their
    // turn.
    EXPECT_THAT(answers,
                ElementsAre("disconnect: disconnected", "disconnect: disconnected", "disconnect: disconnected"));
    EXPECT_THAT(events, testing::IsEmpty());
    EXPECT_TRUE(messages.empty());
    EXPECT_EQ(browser.waiting, nullptr) << "a page opened by itself";

    // Only what was waiting then was given up. A new request may ask for a login again.
    sendSocialRequest(SocialRequest::shareText("facebook", "later"), note());
    EXPECT_NE(browser.waiting, nullptr);
}

TEST_F(SocialTest, aLoginThatThisMachineCannotOpenIsTold)
{
    ask("facebook", "connect");
    std::exchange(browser.waiting, nullptr)->onLoginImpossible();
    // Besides this message it ends like a forgotten login, without a connection event.
    EXPECT_THAT(messages, ElementsAre("LOGIN_IMPOSSIBLE"));
    EXPECT_THAT(events, testing::IsEmpty());
}

TEST_F(SocialTest, aRefusedLoginEndsTheRequestAndTheNextOneFollows)
{
    browser.refuses = true;
    ask("facebook", "connect");
    // Twitter needs a request token from the server before there is a page that could be refused.
    server.answer("request_token", "oauth_token=t&oauth_token_secret=ts&oauth_callback_confirmed=true");
    ask("twitter", "connect");
    waitForAnswers(2);
    // The two networks report a refusal differently: Facebook as a dropped login, Twitter as a
    // failure.
    EXPECT_THAT(answers, ElementsAre("disconnect: disconnected", "connect failed: connect_fail"));
    EXPECT_THAT(events,
                ElementsAre("connection_fail facebook", "id_received_fail facebook", "connection_fail twitter"));
    EXPECT_EQ(config.getInt("facebook_last_logout"), 0u) << "who never was in, hasn't left";
    // With a token stored there is a login to leave, and now the time of the logout is noted.
    config.setString("social_net_FaceBookToken", "t");
    disconnectSocialNetwork("facebook");
    EXPECT_NE(config.getInt("facebook_last_logout"), 0u);
}

TEST_F(SocialTest, aLoginPageThatWasClosedHoldsUpNoOtherNetwork)
{
    ask("facebook", "connect");
    // Kept for comparison: the next page must belong to another client, although this one is never
    // answered.
    LoginClient* const closed = browser.waiting;
    server.answer("request_token", "oauth_token=t&oauth_token_secret=ts&oauth_callback_confirmed=true");
    ask("twitter", "connect");
    // Twitter's page opens only after the server's reply, so this can't be checked at once.
    EXPECT_TRUE(waitUntil([&] { return browser.waiting != closed; }));
    EXPECT_TRUE(answers.empty());
}

TEST_F(SocialTest, askingForALoginAgainGivesUpTheOneBefore)
{
    ask("facebook", "connect");
    // This command wants no login, so it joins the line and leaves the open page alone.
    ask("facebook", "opengraph", R"({"action": "a"})");    // the game's own news can wait
    EXPECT_TRUE(answers.empty());
    LoginClient* const first = browser.waiting;
    ask("facebook", "connect");
    // The queue ends the first login before it adds the new request, so just one answer comes.
    EXPECT_THAT(answers, ElementsAre("disconnect: disconnected"));
    // The first handler is kept by a main-thread task that hasn't run yet, so the new one can't
    // have got the same address.
    EXPECT_NE(browser.waiting, first);
}

// Somebody else sits down to play while the browser, or the network, still thinks about the login.
TEST_F(SocialTest, aLoginStaysWithThePlayerWhoAskedForIt)
{
    server.answer("request_token", "oauth_token=t&oauth_token_secret=ts&oauth_callback_confirmed=true");
    ask("twitter", "connect");
    EXPECT_TRUE(waitUntil([&] { return browser.waiting != nullptr; }));
    // The link expires with its client, which shows that the handler is really gone once the queue
    // has been cleared.
    const std::weak_ptr<LoginClient> page = browser.waiting->link;
    IReload::reloadAll();
    EXPECT_TRUE(page.expired());

    browser.agrees = true;
    server.answer("/facebook/me?", R"({"id": "1001"})");
    server.answer("oauth/access_token", R"({"access_token": "longer"})");
    ask("facebook", "connect");
    // The login is agreed to within ask(), but the replies about the id and the longer token are
    // still to come. Changing the folder and the token now makes the listeners find that the login
    // isn't theirs.
    saveFolder = "of another player";
    config.setString("social_net_FaceBookToken", "theirs");
    EventDispatcher::instance().subscribe("event_social_net_extension_fail", &ear);
    EXPECT_TRUE(waitUntil([&] { return events.back() == "extension_fail facebook"; }));
    // Neither reply may leave a trace in the settings of the player who is there now.
    EXPECT_EQ(getSocialNetworkUser("facebook"), "");
    EXPECT_EQ(config.getString("social_net_FaceBookToken"), "theirs");
}

TEST_F(SocialTest, whoLogsOutAtOnceStaysLoggedOut)
{
    browser.agrees = true;
    server.answer("/facebook/me?", R"({"id": "1001"})");
    server.answer("oauth/access_token", R"({"access_token": "longer"})");
    // Either outcome will do: the test is about what is stored afterwards, and only needs to know
    // that the exchange is over.
    for (const char* event : {"event_social_net_extension_success", "event_social_net_extension_fail"})
        EventDispatcher::instance().subscribe(event, &ear);
    ask("facebook", "connect");
    // The token is gone before the replies come, so a listener that stored one would log the
    // player in again.
    disconnectSocialNetwork("facebook");
    EXPECT_TRUE(waitUntil([&] { return events.back().starts_with("extension_"); }));
    EXPECT_FALSE(isSocialNetworkLoggedIn("facebook"));
    EXPECT_EQ(getSocialNetworkUser("facebook"), "");
}

TEST_F(SocialTest, noLoginIsKeptThatTheSettingsHaveNoRoomFor)
{
    browser.agrees = true;
    // Two million digits pass as letters and digits, so for the id it is the limit of 10,000 that
    // decides.
    const std::string endless(2'000'000, '7');
    server.answer("/facebook/me?", R"({"id": ")" + endless + "\"}");
    server.answer("oauth/access_token", R"({"access_token": ")" + endless + "\"}");
    EventDispatcher::instance().subscribe("event_social_net_extension_success", &ear);
    ask("facebook", "connect");
    // The exchange counts as a success although its token is too long; the one from the login
    // stays.
    EXPECT_TRUE(waitUntil([&] { return events.back() == "extension_success facebook"; }));
    EXPECT_EQ(config.getString("social_net_FaceBookToken"), "new");
    EXPECT_EQ(getSocialNetworkUser("facebook"), "");

    server.answer("request_token", "oauth_token=t&oauth_token_secret=s");
    server.answer("access_token", "oauth_token=" + endless + "&user_id=38");
    ask("twitter", "connect");
    EXPECT_TRUE(waitUntil([&] { return events.back().ends_with("twitter"); }));
    EXPECT_EQ(events.back(), "connection_fail twitter");
}

TEST_F(SocialTest, twitterGetsSignedRequestsAndKeepsTheLogin)
{
    browser.agrees = true;
    server.answer("request_token", "oauth_token=t1&oauth_token_secret=s1&oauth_callback_confirmed=true");
    server.answer("access_token", "oauth_token=t2&oauth_token_secret=s2&user_id=38&screen_name=wren");
    // No callback is given, so the test waits for the message instead, and the first entry in the
    // answers comes from a later command.
    sendSocialRequest(SocialRequest::shareLink("twitter", "Fire + Earth", "", "l"));
    EXPECT_TRUE(waitUntil([&] { return !messages.empty(); }));
    EXPECT_EQ(messages, std::vector<std::string>{"TWITTER_SENT_SUCCESS"});
    EXPECT_THAT(events, ElementsAre("connection_success twitter"));

    // In order: the request token, the access token, and the post. The post must be signed with
    // "t2", the token of the finished login, and no longer with "t1".
    const auto requests = server.takeRequests(3);
    EXPECT_THAT(requests[0].authorization, HasSubstr("oauth_callback=\"http%3A%2F%2F127.0.0.1%2Flogin%3Fstate%3Ds\""));
    EXPECT_EQ(requests[1].body, "oauth_verifier=verified");
    EXPECT_THAT(requests[2].authorization, HasSubstr("oauth_token=\"t2\""));
    // The link follows the text after a space. The plus sign has to be encoded, as in a form it
    // would mean a space.
    EXPECT_EQ(requests[2].body, "include_entities=true&status=Fire%20%2B%20Earth%20l");

    // The setting holds the page's whole address, and the lookup must ask for its last part only.
    config.setString("social_net_twitter_account", "https://twitter.com/quorvane");
    server.answer("lookup", R"({"relationship": {"target": {"followed_by": true}}})");
    ask("twitter", "check_follow");
    waitForAnswers(1);
    EXPECT_EQ(answers.back(), "check_follow: true");
    EXPECT_EQ(server.takeRequests(1)[0].address, "/twitter/1.1/friendships/lookup.json?screen_name=quorvane");
    server.answer("create", R"({"screen_name": "Quorvane"})");
    ask("twitter", "follow");
    waitForAnswers(2);
    EXPECT_EQ(answers.back(), "follow: false");
}

// Whatever a server answers, each request is over sometime, and the player hears the truth.
TEST_F(SocialTest, badAnswersAreFailures)
{
    browser.agrees = true;
    // With this token Facebook's requests go out without a login. Twitter has none stored, so its
    // cases begin with the token request and fail there.
    config.setString("social_net_FaceBookToken", "t");
    // A status of 200 isn't enough: bytes that are no JSON count as a failure for a share and for
    // a question alike. An empty list is a proper answer, though, and means "false".
    const struct
    {
        std::string network, command, text, body;
        int status;
        std::string answer;
    } cases[] = {
        {"facebook", "share", "", "", 500, "share failed: some error"},
        {"facebook", "share", "", "", 403, "share failed: Forbidden"},
        {"facebook", "share", "", "\xFF\x01", 200, "share failed: some error"},
        {"facebook", "check_like", "7", R"({"data": []})", 200, "check_like: false"},
        {"facebook", "check_like", "7", R"({"data": [{"id": "7"}]})", 200, "check_like: true"},
        {"facebook", "check_like", "", R"({"username": "q"})", 200, "check_like: true"},
        {"facebook", "check_like", "", "\xFF\x01", 200, "check_like failed: invalid link"},
        {"twitter", "share", "", "no token", 200, "share failed: sent_fail"},
        {"twitter", "follow", "", "", 500, "follow failed: sent_fail"},
    };
    for (const auto& [network, command, text, body, status, answer] : cases)
    {
        // Cleared for each case, so that waiting for one answer means the one to this case.
        answers.clear();
        server.answer("/", body, status);
        ask(network, command, text, "page");
        waitForAnswers(1);
        EXPECT_EQ(answers.back(), answer);
    }
}

TEST_F(SocialTest, facebookHearsWhatIsFinished)
{
    const ContentDevice content;    // the files of the game itself
    setServices(services);
    config.setString("social_net_FaceBookToken", "t");
    start();
    const CompletionPoster poster;
    // Four packages are completed but three posts expected: nothing is posted for "dozovove".
    for (const char* package : {"dozovove", "main_game_1", "quest_1", "puzzle_1"})
        flow->getGame(package)->setCompleted(true);
    std::vector<std::string> posts;
    for (const auto& request : server.takeRequests(3))
        posts.push_back(request.address);
    const std::string post = "/facebook/me/quorvane:complete?";
    // The object's address is itself a parameter's value, so its "?", "=" and "&" arrive as "%3F",
    // "%3D" and "%26".
    EXPECT_THAT(posts, ElementsAre(StartsWith(post + "episode=%3Ftype%3Depisode%26id%3Dmain_game_1&"),
                                   StartsWith(post + "quest=%3Ftype%3Dquest%26id%3Dquest_1&"),
                                   StartsWith(post + "puzzle=%3Ftype%3Dpuzzle%26id%3Dpuzzle_1&")));
}

TEST_F(SocialTest, postsNameWhatWasFound)
{
    const struct : TextSource
    {
        std::string getString(const std::string& key, bool) const override
        {
            if (key == "SOCIAL_TWITTER_TEMPLATE")
                return "%s + %s = %s";
            // Cutting at 15 leaves the underscore and the number, so the text ends in "_4" for
            // template 4 and shows which one was picked.
            return key.starts_with("SOCIAL_TEMPLATE_") ? "%s: {1}, {2}, {3}, {4}" + key.substr(15) : key;
        }
    } texts;
    ReactionResult steam;
    steam.names = {"Steam"};
    // The bar in the first name must vanish, and the second looks like placeholders but must come
    // out as it is.
    const LogicReactionInfo one(ReactionSource("Hot Wa|ter", "{3}%s"), steam);
    const SocialRequest post = buildReactionShare("facebook", one);
    // With a single result the template's number is random, so the comparison stops before it.
    // "{4}" remains, as there are only three names.
    EXPECT_THAT(post.text, StartsWith("SOCIAL_USERNAME_DUMMY: Hot Water, {3}%s, Steam, {4}_"));
    EXPECT_THAT(post.picture, testing::EndsWith("/qv/elements/en/steam.png"));

    ReactionResult several;
    several.names = {"Cloud", "Steam"};
    // The flag makes "Steam" the picture, although "Cloud" comes first in the text.
    several.flags = {{"Steam", true}};
    const LogicReactionInfo itself(ReactionSource("Fire", "Fire"), several);
    EXPECT_THAT(buildReactionShare("facebook", itself).text, testing::EndsWith("Fire, Fire, Cloud, Steam, {4}_4"));
    EXPECT_THAT(buildReactionShare("facebook", itself).picture, testing::EndsWith("/steam.png"));
    EXPECT_EQ(buildReactionShare("twitter", itself).text, "Fire + Fire = Cloud, Steam");

    // The template gives 1 + 3 + 98 + 3 = 105 bytes before the result, and 405 more make 510. The
    // "ä" takes the bytes 510 and 511, so a cut at 511 would halve it, and the text has to end
    // before it.
    several.names = {std::string(405, 'x') + "ä" + std::string(200, 'y')};
    const std::string longText =
        buildReactionShare("twitter", LogicReactionInfo(ReactionSource("a", std::string(98, 'b')), several)).text;
    EXPECT_EQ(longText.size(), 510u);    // no half character
}
