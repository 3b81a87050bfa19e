// Whoever adds a button hears when presses don't reach it, in each shape of the screen.
#include "app/TestGame.h"
#include "core/DataPath.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "screens/menus/GalleryWidget.h"
#include "ui/Alignment.h"
#include "ui/WidgetXml.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/ScrollView.h"

#include <gmock/gmock.h>
#include <tinyxml.h>

namespace fs = std::filesystem;

namespace
{
bool bringsChildrenIntoView(const Widget& widget)
{
    return dynamic_cast<const ScrollView*>(&widget) || dynamic_cast<const GalleryWidget*>(&widget);
}

// Who doesn't pass on a press at this point of the button. Before a screen appears, nothing has its place by an anchor.
const Widget* findCut(const Widget& button, const ofPoint& point, bool isShown)
{
    const ofPoint place = button.getGlobalTransform().transformPoint(point);
    for (const Widget *widget = &button, *above = button.getParent(); above;
         widget = std::exchange(above, above->getParent()))
    {
        if (bringsChildrenIntoView(*above) || (!isShown && (widget->anchor & ~AlignRounding)))
            break;
        const ofRectangle &bounds = above->getBounds(), screen = ScreenMetrics::instance().getDesignRect();
        const bool isSizeKnown = bounds.width > 0 && bounds.height > 0;    // else it takes that of what it holds
        const bool isScreen =
            bounds.width >= screen.width && bounds.height >= screen.height;    // with drawers around it
        if (isSizeKnown && !isScreen && !bounds.inside(above->getGlobalTransform().invert().transformPoint(place)))
            return above;
    }
    return nullptr;
}

void findUnreached(const Widget& widget, bool isShown, std::set<std::string>& unreached)
{
    if (isShown && (!widget.isVisible() || widget.getAlpha() == 0))
        return;
    if (dynamic_cast<const JButton*>(&widget))
    {
        const float rim = 9;    // its shadow
        const ofRectangle& size = widget.getBounds();
        const ofPoint ends[] = {{rim, rim}, {std::max(size.width - rim, rim), std::max(size.height - rim, rim)}};
        for (const ofPoint& end : ends)
            if (const Widget* const cut = findCut(widget, end, isShown))
                unreached.insert(widget.getPath() + " juts out of " + cut->getPath());
    }
    for (const Widget* child : widget.getChildren())
        findUnreached(*child, isShown, unreached);
}

void findParts(const TiXmlElement& element, const std::string& file, std::set<std::string>& parts)
{
    if (const char* part = element.Attribute("xml"))
        parts.insert(resolveDataPath(file, part));
    for (auto* child : getXmlChildren(&element))
        findParts(*child, file, parts);
}

// Parts of others are seen where they stand.
std::set<std::string> findWholeLayouts(const fs::path& folder)
{
    std::set<std::string> files, parts;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
    {
        const std::string file = entry.path().lexically_relative(folder);
        const TiXmlElement* const root = entry.path().extension() == ".xml" && !file.starts_with("resolution/")
                                             ? loadXmlDocumentCached(entry.path())
                                             : nullptr;
        if (!root || root->ValueStr() == "Layouts")
            continue;
        files.insert(file);
        findParts(*root, file, parts);
    }
    std::set<std::string> whole;
    std::ranges::set_difference(files, parts, std::inserter(whole, whole.end()));
    return whole;
}

bool hasButton(const Widget& widget)
{
    return dynamic_cast<const JButton*>(&widget) ||
           std::ranges::any_of(widget.getChildren(), [](const Widget* child) { return hasButton(*child); });
}
}

using Buttons = testing::TestWithParam<WindowSize>;
INSTANTIATE_TEST_SUITE_P(Window, Buttons, testing::ValuesIn(windowShapes));

TEST_P(Buttons, areReachedByPresses)
{
    TestGame game(GAME_DATA, GetParam());
    for (const std::string& file : findWholeLayouts(fs::path(game->getAspectPath("."))))
    {
        Widget screen;
        screen.setRect(ScreenMetrics::instance().getDesignRect());
        screen.loadXmlFile(file);
        if (!hasButton(screen))
            continue;
        std::set<std::string> unreached;
        findUnreached(screen, false, unreached);    // also those that wait for their moment

        screen.willAppear();
        screen.didAppear();
        for (int i = 0; i < 30; ++i)
            screen.update(50);
        findUnreached(screen, true, unreached);
        screen.willDisappear();
        screen.didDisappear();
        EXPECT_THAT(unreached, testing::IsEmpty()) << file;
    }
}
