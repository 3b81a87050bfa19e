// Whoever writes or translates a text hears when it has no room, in each shape of the screen.
#include "app/TestGame.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "media/FontManager.h"
#include "media/MarkupText.h"
#include "screens/settings/LanguageChoice.h"
#include "ui/WidgetXml.h"

#include <gmock/gmock.h>
#include <tinyxml.h>

#include <iterator>
#include <sstream>

namespace fs = std::filesystem;

namespace
{
std::vector<std::string> getWords(const std::string& text)
{
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}

bool hasRoom(const std::string& text, const TiXmlElement& label)
{
    const float width = getXmlAttributeFloat(&label, "width"), height = getXmlAttributeFloat(&label, "height");
    ScalingFont* const font = getFontManager()->getFont(getXmlAttribute(&label, "font"));
    if (!font || width == 0 || height == 0)
        return true;    // it takes what it needs
    int neededHeight = 0;
    const int lineHeight = getXmlAttributeInt(&label, "lineHeight");
    const std::string lines = fitMarkupText(text, font, width, lineHeight, nullptr, &neededHeight);
    const float rims = 1.3f;    // of lines, which are higher than their letters
    return neededHeight <= height * rims && getWords(lines) == getWords(text);
}

void findCrampedTexts(const TiXmlElement& element, const std::string& file, std::set<std::string>& cramped)
{
    const std::string key = getXmlAttribute(&element, "text");
    const bool isFilledIn = key.starts_with('$');
    const std::set<std::string> keys =
        key == "{name}" ? gameFlow()->packageList.getPackageNames() : std::set{key};    // on the tiles of games
    for (const std::string& shown : keys)
        if (!isFilledIn && !hasRoom(localizedText(shown), element))
            cramped.insert(formatString("%s:%d: %s", file, element.Row(), localizedText(shown)));
    for (auto* child : getXmlChildren(&element))
        findCrampedTexts(*child, file, cramped);
}
}

using Texts = testing::TestWithParam<WindowSize>;
INSTANTIATE_TEST_SUITE_P(Window, Texts, testing::ValuesIn(windowShapes));

TEST_P(Texts, haveRoomInEveryLanguage)
{
    TestGame game(GAME_DATA, GetParam());
    const fs::path layouts = game->getAspectPath(".");
    const std::pair<const char*, const char*> filledIn[] = {
        {"interface/news.xml", "ARTIFACT_NOTIF_MSG"}, {"tutorial/tutorial_arrow_mission.xml", "NEW_MISSION_AVAILABLE"}};
    std::set<std::string> cramped;
    for (const std::string& language : Localization::instance()->getAvailableLanguages())
    {
        changeLanguage(language, nullptr);
        game.play(0.5);
        ASSERT_EQ(getCurrentLanguage(), language);
        for (const auto& entry : fs::recursive_directory_iterator(layouts))
            if (const fs::path& file = entry.path(); file.extension() == ".xml")
                if (const TiXmlElement* const root = loadXmlDocumentCached(file))
                    findCrampedTexts(*root, file.lexically_relative(layouts), cramped);
        for (const auto& [file, key] : filledIn)
            if (!hasRoom(localizedText(key), *loadXmlDocumentCached(layouts / file)->FirstChildElement("Text")))
                cramped.insert(formatString("%s: %s", file, localizedText(key)));
    }
    EXPECT_THAT(cramped, testing::IsEmpty());

    const TiXmlElement* const score = loadXmlDocumentCached(layouts / "match/score.xml");
    ASSERT_NE(score, nullptr);
    EXPECT_TRUE(hasRoom(groupDigits(9999990), *score->FirstChildElement("Text"))) << "it grows for months";
}
