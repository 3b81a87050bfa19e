/*
 * Describes one artifact and judges the player's progress with it. The constructor takes the fixed
 * part from the definition, while save and load carry just the four progress flags, matched by id
 * outside. The flags then decide which picture is shown, and share turns the artifact into a post
 * for a network.
 */
#include "progression/artifacts/Artifact.h"

#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "online/social/SocialPosting.h"
#include "ui/dialogs/ShareLink.h"

#include <algorithm>

static std::string readText(const TiXmlElement* definition, const char* tag)
{
    return getXmlText(definition->FirstChildElement(tag));
}

Artifact::Artifact(const TiXmlElement* definition)
    : id(getXmlAttribute(definition, "id")),
      name(readText(definition, "Name")),
      desc(readText(definition, "Desc")),
      enigma(readText(definition, "Enigma")),
      elements(splitString(readText(definition, "Elements"), ",", true)),
      closeImage(readText(definition, "CloseImg")),
      openImage(readText(definition, "OpenImg"))
{
    const TiXmlElement* const share = definition->FirstChildElement("Share");
    for (auto* entry : getXmlChildren(share))
    {
        const ShareText text = {readText(entry, "Desc"), readText(entry, "Pic"), readText(entry, "Link")};
        // An entry without a text is dropped, so share uses the common post for that network.
        // Names are put in lower case here and in share, so their spelling may differ in case.
        if (!text.desc.empty())
            shareTexts[toLower(entry->ValueStr())] = text;
    }
}

void Artifact::save(TiXmlElement* element) const
{
    element->SetAttribute("id", id);
    addXmlTextInt(addXmlElement(element, "Opened"), opened);
    addXmlTextInt(addXmlElement(element, "Available"), available);
    addXmlTextInt(addXmlElement(element, "OldAvailable"), oldAvailable);
    addXmlTextInt(addXmlElement(element, "NotificationCompl"), notified);
}

void Artifact::load(const TiXmlElement* element)
{
    const auto readFlag = [&](const char* tag) { return getXmlTextInt(element->FirstChildElement(tag)) != 0; };
    opened = readFlag("Opened");
    available = readFlag("Available");
    oldAvailable = readFlag("OldAvailable");
    notified = readFlag("NotificationCompl");
}

void Artifact::forgetProgress()
{
    // Taken as available, as in a fresh object, until updateAvailable works it out from the found
    // elements.
    available = true;
    opened = oldAvailable = notified = false;
}

void Artifact::updateAvailable(const std::set<std::string>& foundElements)
{
    // An opened one stays available whatever has been found. One without elements is available at
    // once, since all_of holds for an empty list.
    available = opened || std::ranges::all_of(elements, [&](const auto& name) { return foundElements.contains(name); });
}

bool Artifact::checkElements(const std::vector<std::string>& names) const
{
    // Numbers count, order doesn't: for Fire, Fire, Water the row Water, Fire, Fire fits, but
    // Fire, Water, Water doesn't. Without the first test an artifact that has no elements would be
    // solved by an empty row.
    return !elements.empty() && std::ranges::is_permutation(names, elements);
}

bool Artifact::isPromo() const
{
    return id == "artifact_promo";
}

std::string Artifact::getImage() const
{
    if (isPromo())
        return "";
    // Asked before availability, so an opened artifact shows its open picture in any case.
    if (opened)
        return openImage;
    return available ? closeImage : "";
}

void Artifact::share(const std::string& network) const
{
    // The network's own picture address gets the short game id filled in. Either way the text is a
    // key, whose translation takes the artifact's translated name.
    const auto own = shareTexts.find(toLower(network));
    const ShareText text =
        own != shareTexts.end()
            ? ShareText{own->second.desc, formatString(own->second.picture, Device::instance()->getShortGameID()),
                        own->second.link}
            : ShareText{"MESSAGE_SHARE_ARTIFACT", shareImageUrl(openImage), buildPostTypeLink()};
    sendSocialRequest(SocialRequest::shareLink(network, formatString(localizedText(text.desc), localizedText(name)),
                                               text.picture, text.link));
}
