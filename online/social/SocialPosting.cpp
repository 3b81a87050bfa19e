/*
 * Puts into words what the game posts and what the player shares, and sends it as social requests.
 * The Open Graph functions differ only in the names they hand to postOpenGraph(), which packs them
 * as JSON into the request's text. For a reaction, buildReactionShare() collects the display
 * names, picks a picture and a localized template, and lets fillTemplate() join them.
 * shareToNetwork() sends the result.
 */
#include "online/social/SocialPosting.h"

#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Random.h"
#include "core/Services.h"
#include "core/Strings.h"
#include "ui/dialogs/ShareLink.h"
#include "ui/text/Localization.h"

#include <algorithm>
#include <cctype>
#include <vector>

namespace
{
constexpr std::size_t longestPost = 511;    // bytes

std::string withUnderscores(std::string name)
{
    std::ranges::replace(name, ' ', '_');
    return name;
}

void postOpenGraph(const std::string& action, const std::string& object, const std::string& type, const std::string& id)
{
    // For a finished quest "quest_1" the text has the action "quorvane:complete" and, under
    // "params", "quest" with an address that ends in "?type=quest&id=quest_1".
    JsonDocument text;
    text.getOrCreateChild("action", JsonString).setString(action);
    text.getOrCreateChild("params", JsonObject)
        .getOrCreateChild(object, JsonString)
        .setString(getService("open_graph_address") + "?type=" + type + "&id=" + id);
    SocialRequest request;
    request.set("facebook", "opengraph", text.toString(), "");
    sendSocialRequest(request);
}

// The result that is shown first on the screen, too.
std::string pickShareElement(const LogicReactionInfo& reaction)
{
    const auto& names = reaction.result.names;
    const auto isFirst = [&](const std::string& name) { return getMapFlag(name, reaction.result); };
    const auto marked = std::ranges::find_if(names, isFirst);
    // Without a marked result the first name is taken, and without any result the name is empty.
    return marked != names.end() ? *marked : names.empty() ? "" : *names.begin();
}

std::string nameOf(const std::string& element)
{
    return stripBarMarks(localizedText(element));
}

// Both sources, and the results in one text.
std::vector<std::string> reactionShareNames(const LogicReactionInfo& reaction)
{
    // A reaction of an element with itself may hold a single name. Then begin() and rbegin() both
    // give it, and the text still has two sources. Neither may be used on an empty list, hence the
    // early return.
    const auto& sources = reaction.source.names;
    if (sources.empty())
        return {};
    std::string results;
    for (const std::string& result : reaction.result.names)
        results += (results.empty() ? "" : ", ") + nameOf(result);
    return {nameOf(*sources.begin()), nameOf(*sources.rbegin()), results};
}

// "{1}" stands for the first name, "%s" for the next of the texts. What is put in is not looked at again.
std::string fillTemplate(const std::string& form, const std::vector<std::string>& names,
                         const std::vector<std::string>& texts)
{
    // One pass over the form writes to a separate string, so a name such as "{3}%s" comes out
    // unchanged.
    std::string filled;
    std::size_t nextText = 0;
    for (std::size_t i = 0; i < form.size(); ++i)
    {
        // At the last character form[i + 1] is the terminating zero, which a std::string lets us
        // read. Anything below '1' turns into a huge unsigned number and fails the test against
        // names.size(). With three names "{3}" gives 2 and is replaced, while "{4}" gives 3 and
        // stays in the text.
        const std::size_t number = static_cast<std::size_t>(form[i + 1] - '1');
        if (form[i] == '{' && i + 2 < form.size() && form[i + 2] == '}' && number < names.size())
        {
            filled += names[number];
            i += 2;
        }
        else if (form.compare(i, 2, "%s") == 0)
        {
            // A "%s" for which no text is left becomes nothing.
            filled += nextText < texts.size() ? texts[nextText] : "";
            ++nextText;
            ++i;
        }
        else
            filled += form[i];
    }

    // Bytes of the form 10xxxxxx continue a UTF-8 character. If a character of two bytes begins at
    // 510, the cut at 511 would split it, so the length goes back to 510. A text that fits is left
    // whole.
    std::size_t length = std::min(filled.size(), longestPost);
    while (length < filled.size() && (filled[length] & 0xC0) == 0x80)    // in the middle of a character
        --length;
    return filled.substr(0, length);
}
}

void postOpenGraphElement(const std::string& element)
{
    postOpenGraph("quorvane:discover_elements", "element", "element", withUnderscores(element));
}

void postOpenGraphArtifact(const std::string& artifact)
{
    postOpenGraph("quorvane:discover_elements", "artifact", "artifact", artifact);
}

void postOpenGraphComplete(const std::string& id, const std::string& kind)
{
    postOpenGraph("quorvane:complete", kind, kind, id);
}

void postOpenGraphAchievement(const std::string& achievement)
{
    // The object's name and its type differ here, unlike in the calls above.
    postOpenGraph("achievements", "achievement", "game.achievement", achievement);
}

void postFacebookScore(int score)
{
    SocialRequest request;
    request.set("facebook", "score", "", "");
    // The score travels in the result field, which for other commands holds the answer.
    request.result = std::to_string(score);
    sendSocialRequest(request);
}

std::string shareImageUrl(const std::string& path)
{
    return getService("banner_address") + "/" + Device::instance()->getShortGameID() + "/" + path;
}

std::string elementShareImageUrl(const std::string& element)
{
    Localization* const texts = Localization::instance();
    // "Hot Water" in English becomes "elements/en/hot_water.png". Before there is a Localization,
    // English is assumed.
    const std::string language = texts ? texts->resolveLanguage(texts->getCurrentLanguage()) : "EN";
    return shareImageUrl("elements/" + toLower(language) + "/" + withUnderscores(toLower(element)) + ".png");
}

SocialRequest buildReactionShare(const std::string& network, const LogicReactionInfo& reaction)
{
    const std::vector<std::string> names = reactionShareNames(reaction);
    const std::string picture = elementShareImageUrl(pickShareElement(reaction));
    // These two get the names as texts for "%s", in the order source, source, results. With no
    // numbered names given, a "{1}" in this template would stay as it is.
    if (network == "twitter" || network == "googleplus")
        return SocialRequest::shareLink(network, fillTemplate(localizedText("SOCIAL_TWITTER_TEMPLATE"), {}, names),
                                        picture, buildPostTypeLink());

    // A single result picks its template with randomIndex(4); any other number of results takes
    // template 4.
    const std::string form =
        "SOCIAL_TEMPLATE_" + std::to_string(reaction.result.names.size() == 1 ? randomIndex(4) : 4);
    const std::string text =
        fillTemplate(stripBarMarks(localizedText(form)), names, {localizedText("SOCIAL_USERNAME_DUMMY")});
    return SocialRequest::shareLink(network, text, picture, network == "facebook" ? buildPostTypeLink() : "");
}

void shareToNetwork(const std::string& network, const LogicReactionInfo& reaction)
{
    // Without sources there are no names to put into the template, so nothing is sent.
    if (!reaction.source.names.empty())
        sendSocialRequest(buildReactionShare(network, reaction));
}
