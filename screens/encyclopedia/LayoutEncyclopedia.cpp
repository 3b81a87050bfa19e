#include "screens/encyclopedia/LayoutEncyclopedia.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/ElementImagesManager2.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImage.h"
#include "online/social/SocialPosting.h"
#include "ui/dialogs/ShareLink.h"
#include "ui/text/Localization.h"
#include "ui/text/TextTable.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/PaneControllerWidget.h"

static AlphabetWidget::Elements findAllElements()
{
    AlphabetWidget::Elements found;
    const GameFlow& flow = *gameFlow();
    for (const std::string& package : flow.packageList.getPackageNames())
        if (const Game* const game = flow.getGame(package); game && game->isPlayable())
            found.insert(game->getOpenedElements().begin(), game->getOpenedElements().end());
    return found;
}

void LayoutEncyclopedia::loadResources(bool asynchronous)
{
    Layout::loadResources(asynchronous);
    if (asynchronous)
        for (const auto& [name, element] : findAllElements())
            getElementImages()->preload(name);
}

void LayoutEncyclopedia::willAppear()
{
    Layout::willAppear();
    sendEvent("event_encyclopedia_open", this);
    const auto* const left = findChildOf<PaneControllerWidget>("left");
    Widget* const pane = left ? left->getPane("search_panel") : nullptr;
    list = pane ? pane->findChildOf<AlphabetWidget>("search", false) : nullptr;
    if (!list)
        return;
    list->externalDelegate = this;
    if (!list->elementSource)
    {
        list->elementSource = findAllElements;
        list->rebuild();
    }
    open(list->getRandomItem());
}

void LayoutEncyclopedia::didDisappear()
{
    Layout::didDisappear();
    chosen = nullptr;    // the next time another page is open
    shown = nullptr;
}

void LayoutEncyclopedia::update(double elapsedMs)
{
    if (shown && !chosen && list)    // it was filled anew
        for (ElementImage* image : list->getItems())
            if (image->getElementName() == shown->name)
                mark(image);
    Layout::update(elapsedMs);
}

void LayoutEncyclopedia::onElementReleased(BaseElementImage* image, const ofPoint& point)
{
    if (!image->getBounds().inside(point))
        return;
    open(image);
    for (const char* animation : {"move_it_left", "show_button_that_goes_left", "hide_button_that_goes_back"})
        dispatchCommand(Command("play", {}, animation));
}

void LayoutEncyclopedia::open(BaseElementImage* image)
{
    if (!image || !image->getElementInfo())
        return;
    mark(image);
    shown = image->getElementInfo();
    showPage(*shown);
}

void LayoutEncyclopedia::mark(BaseElementImage* image)
{
    if (chosen)
        chosen->setSelected(false);
    chosen = image;
    image->setSelected(true);
}

// The page

std::unique_ptr<Widget> LayoutEncyclopedia::makeHeader(const Game::ElementInfo& element)
{
    auto header = std::make_unique<Widget>("header");
    header->setXmlFile("encyclopedia/encyclopedia_header.xml");
    header->loadPendingXml();
    if (Widget* const place = header->findChild("group_placeholder", true))
    {
        auto* const group = place->adopt(std::make_unique<GroupImage>(element.group, "group"));
        group->showBadge = false;
        group->enabled = false;    // it leads nowhere
    }
    if (Widget* const place = header->findChild("element_placeholder", true))
        place->adopt(std::make_unique<ElementImage>(&element, "element"), 0);

    if (auto* const wiki = header->findChildOf<JButton>("wiki"))
    {
        wiki->setVisible(!config().getBool("options_kids_safe") && !config().getBool("social_net_config_hidden"));
        wiki->delegate = this;
    }
    if (auto* const share = header->findChildOf<JButton>("share"))
    {
        share->setVisible(Device::instance()->hasSocialSupport() && !config().getBool("social_net_config_hidden"));
        share->delegate = this;
    }
    return header;
}

static std::unique_ptr<Widget> makeQuote(const TextEntry& entry)
{
    auto quote = std::make_unique<Widget>("quote");
    quote->setXmlFile("encyclopedia/encyclopedia_quote.xml");
    quote->loadPendingXml();
    const float gap = 5;
    float y = 0;
    for (const auto& [name, text] : {std::pair("quote", entry.text), std::pair("author", entry.extra)})
    {
        auto* const label = quote->findChildOf<Label>(name, false);
        if (!label)
            continue;
        label->setText(false, text);
        if (y > 0)
            label->setPositionXY(label->getRect().x, y);
        label->fitToChildren(false);
        y = label->getRect().y + label->getRect().height + gap;
    }
    quote->fitToChildren(false);
    return quote;
}

void LayoutEncyclopedia::showPage(const Game::ElementInfo& element)
{
    auto* const page = findChildOf<ScrollView>("element_info");
    if (!page)
        return;
    page->removeAllChildren();
    page->adopt(makeHeader(element), 0);
    if (const TextTable* const texts = getTextTable())
        for (const TextEntry& entry : findTextList(element.name, *texts))
            page->adopt(makeQuote(entry));
    page->willAppear();
    page->scrollToStart();
}

void LayoutEncyclopedia::buttonClicked(JButton* button)
{
    if (button->getName() == "wiki" && shown)
        Application::instance()->openWikipedia(shown->name);
    if (button->getName() == "share" && shown)
        offerToShare(*shown);
}

void LayoutEncyclopedia::offerToShare(const Game::ElementInfo& element)
{
    if (!shareBox)
        shareBox = std::make_unique<ShareBox>("message_box/message_box_share_element.xml");
    const auto show = [this, &element]
    {
        Widget* const place = shareBox->findChild("element_placeholder", true);
        if (!place)
            return;
        place->removeAllChildren();
        place->adopt(std::make_unique<ElementImage>(&element, "element"), 0);
        place->willAppear();
    };
    const auto share = [this, &element](const std::string& network)
    {
        const std::string form = localizedText(getPropertyOr(this, network, "MESSAGE_SHARE_ELEMENT"));
        const std::string text = formatString(form, stripBarMarks(localizedText(element.name)));
        sendSocialRequest(
            SocialRequest::shareLink(network, text, elementShareImageUrl(element.name), buildPostTypeLink()));
    };
    shareBox->ask({.show = show, .share = share});
}
