/*
 * Sorts elements by their localized names and lays them out as headers and rows of icons, with an
 * optional index of letter buttons. fill() groups the names by first letter, then adds the header,
 * index button and rows of a group; it runs anew when the list appears, is rebuilt or gets another
 * index. An icon reports its press back here, and the direction of the first clear move then
 * decides between scrolling the list and dragging the icon for the external delegate.
 */
#include "game/widgets/AlphabetWidget.h"

#include "core/DataPath.h"
#include "core/LocalizedText.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "game/widgets/AlphabetLine.h"
#include "game/widgets/CoveredElement.h"
#include "media/sound/SoundManager.h"
#include "ui/WidgetXml.h"
#include "ui/text/Localization.h"
#include "ui/widgets/Label.h"

#include <cmath>

void AlphabetWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    ScrollView::loadFromXml(basePath, element);
    if (!element)
        return;
    headerClass = getXmlAttribute(element, "header_class");
    headerFile = resolveDataPath(basePath, getXmlAttribute(element, "header_xml"));
    headerLabel = getXmlAttribute(element, "header_label");
    indexLabelFile = resolveDataPath(basePath, getXmlAttribute(element, "index_label_xml"));
    gap = getXmlAttributeFloat(element, "gap", gap);
    tabSound = element->Attribute("sound") ? "select_alphabetical_tab" : "";
    const TiXmlElement* tap = element->FirstChildElement("Command");
    command = Command(getXmlAttribute(tap, "cmd"), {}, getXmlAttribute(tap, "handler"));
}

void AlphabetWidget::willAppear()
{
    loadPendingXml();
    // Filled before the base class's turn, so that the new rows appear with the list. The header
    // files come from the XML, which must be loaded by then.
    fill();
    ScrollView::willAppear();
}

void AlphabetWidget::didDisappear()
{
    ScrollView::didDisappear();
    removeAllChildren();
}

void AlphabetWidget::removeAllChildren()
{
    // Both lists point to widgets that the base class is about to remove, so they are emptied
    // along with them.
    items.clear();
    headers.clear();
    ScrollView::removeAllChildren();
}

void AlphabetWidget::rebuild()
{
    fill();
    // The new rows were added after the list's own willAppear and didAppear, so the calls are made
    // up for here.
    content->willAppear();
    if (isOnScreen())
        content->didAppear();
    fitToChildren(false);
}

void AlphabetWidget::setIndex(Widget* letters)
{
    index = letters;
    if (index)
        index->setButtonDelegate(this, false);
    // The letters are written on the buttons while the list is filled, so a new index needs a full
    // pass.
    rebuild();
}

// The list

AlphabetWidget::Elements AlphabetWidget::getElements() const
{
    if (elementSource)
        return elementSource();
    const GameFlow* flow = gameFlow();
    if (!flow)
        return {};
    const Game* game = flow->getCurrentGame();
    if (!game)
        return flow->openedElements.getVisible();
    const Game::ElementMap& opened = game->getOpenedElements();
    return {opened.begin(), opened.end()};
}

namespace
{
struct AlphabeticalOrder
{
    bool operator()(const std::string& a, const std::string& b) const
    {
        // A map takes names that rank equal for one. If only first letters are ranked, Ast and
        // Apfel would be equal, and one of them would be lost without this comparison.
        if (!alphabet || (!alphabet->less(a, b) && !alphabet->less(b, a)))
            return a < b;    // the alphabet may rank the first letter only
        return alphabet->less(a, b);
    }
    const AlphabetSortOrder* alphabet;
};
}

// Names that begin with the same letter, or with letters that the language treats alike.
struct AlphabetWidget::Letter
{
    explicit Letter(AlphabeticalOrder order) : elements(order) {}

    // With the key A, names in A and Ä give the header "A, Ä" and the button the key, "A". With
    // names in Ä alone both show "Ä".
    void addFirstCharacter(const std::string& character, const std::string& key)
    {
        if (indexText.empty())
            indexText = character;
        else if (indexText != character)
            indexText = key;
        if (headerText.empty())
            headerText = character;
        else if (headerText.find(character) == std::string::npos)
            headerText += ", " + character;
    }

    std::map<std::string, const Game::ElementInfo*, AlphabeticalOrder> elements;
    std::string headerText;
    std::string indexText;
};

void AlphabetWidget::fill()
{
    removeAllChildren();
    // Hidden first, since a refill may bring fewer letters; showIndexButton() shows those in use.
    if (index)
        for (Widget* button : index->getChildren())
            button->setVisible(false);

    const Localization* texts = Localization::instance();
    const AlphabeticalOrder order{texts ? &texts->getSortOrder() : nullptr};
    // Without a lexical order the names all get the key "" and form one group with neither header
    // nor button.
    const bool hasLetters = !texts || texts->getSortOrder().isLexical();
    std::map<std::string, Letter, AlphabeticalOrder> letters(order);
    for (const auto& [name, element] : getElements())
    {
        const std::string shownName = stripBarMarks(localizedText(name));
        const std::string sortName = texts ? texts->getLetterMap().apply(shownName) : shownName;
        const std::string key = hasLetters ? getFirstCharacter(sortName) : "";
        Letter& letter = letters.try_emplace(key, order).first->second;
        letter.elements.try_emplace(sortName, element);
        letter.addFirstCharacter(getFirstCharacter(shownName), key);
    }

    for (const auto& [key, letter] : letters)
    {
        if (hasLetters)
        {
            addHeader(letter.headerText);
            // The header must be added first: its place in headers, counted from 1, is the
            // button's name.
            showIndexButton(static_cast<int>(headers.size()), letter.indexText);
        }
        // Starts as null for each letter, so that no row is shared by two of them.
        AlphabetLine* line = nullptr;
        for (const auto& [name, element] : letter.elements)
        {
            if (line && line->tryPlaceItem(*element, items))
                continue;
            line = new AlphabetLine(this);
            line->ownedByParent = true;
            addChild(line, 100, false);
            line->tryPlaceItem(*element, items);
        }
    }
    addChild(nullptr, 100, true);
}

void AlphabetWidget::addHeader(const std::string& letters)
{
    std::unique_ptr<Widget> header = createWidget(headerClass);
    if (!header)
        header = std::make_unique<Widget>();
    header->setXmlFile(headerFile);
    header->loadPendingXml();
    Widget* const named = header->getName() == headerLabel ? header.get() : header->findChild(headerLabel);
    if (auto* label = dynamic_cast<Label*>(named))
        label->setText(false, letters);

    headers.push_back(header.get());
    header->ownedByParent = true;
    addChild(header.release(), 100, false);
}

void AlphabetWidget::showIndexButton(int number, const std::string& letters)
{
    if (!index)
        return;
    const auto findLabel = [](const Widget& button)
    {
        for (Widget* child : button.getChildren())
            if (auto* label = dynamic_cast<Label*>(child))
                return label;
        return static_cast<Label*>(nullptr);
    };

    if (auto* button = index->findChildOf<JButton>(std::to_string(number), false))
    {
        button->sound = tabSound;
        button->setVisible(true);
        Label* label = findLabel(*button);
        if (!label)
        {
            label = button->adopt(std::make_unique<Label>(), 0);
            label->setXmlFile(indexLabelFile);
            label->loadPendingXml();
        }
        label->setText(false, letters);
        return;
    }

    // More letters than buttons: the last one stands for the rest.
    Label* label = nullptr;
    for (Widget* child : index->getChildren())
        if (const auto* button = dynamic_cast<JButton*>(child))
            label = findLabel(*button);
    // The dots are added once: "E" becomes "E..", which no longer equals its first character, so
    // further letters leave it alone.
    if (label && label->getText() == getFirstCharacter(label->getText()))
        label->setText(false, label->getText() + "..");
}

void AlphabetWidget::buttonClicked(JButton* button)
{
    bool isNumber = false;
    const uint32_t number = stringToUInt(button->getName(), &isNumber);
    // The index may hold buttons whose names are not numbers, or numbers that have no header at
    // present.
    if (!isNumber || number < 1 || number > headers.size())
        return;
    scrollToChild(headers[number - 1]);
    playSoundIfEnabled(randomIndex(2) == 0 ? "encyclopedia_sorting_slide_0" : "encyclopedia_sorting_slide_1");
}

// Icons

ElementImage* AlphabetWidget::findItemUnder(Widget& dragged, float* part) const
{
    return findCoveredElement(dragged, items, part);
}

ElementImage* AlphabetWidget::getRandomItem() const
{
    return items.empty() ? nullptr : items[static_cast<size_t>(randomFloat(0, items.size() - 1.0f))];
}

void AlphabetWidget::runCommand(const std::string& element)
{
    if (!command.name.empty())
        dispatchCommand(Command(command.name, {element}, command.handler));
}

bool AlphabetWidget::touchDown(const ofPoint& point)
{
    // Reset before the base class handles the press, since onElementPressed() may then set it to
    // Undecided.
    pull = NoPull;
    pressPoint = point;
    return ScrollView::touchDown(point);
}

bool AlphabetWidget::touchMoved(const ofPoint& point)
{
    const float farEnoughToTell = 6;
    const ofPoint way = point - pressPoint;
    // Decided once per press: a way of (7, 3) pulls the icon, while (3, 7) or an even diagonal
    // scrolls. Until then the moves go to the content and not to the scrolling.
    if (pull == Undecided && std::max(std::abs(way.x), std::abs(way.y)) > farEnoughToTell)
        pull = std::abs(way.x) > std::abs(way.y) ? Sideways : NoPull;
    return pull == NoPull ? ScrollView::touchMoved(point) : content->touchMoved(toLocal(point));
}

void AlphabetWidget::onElementPressed(BaseElementImage* image, const ofPoint& point)
{
    // Without a delegate pull stays NoPull, and the list scrolls whatever the direction.
    if (!externalDelegate)
        return;
    pull = Undecided;
    pressOffset = content->getRect().y;
    externalDelegate->onElementPressed(image, point);
}

void AlphabetWidget::onElementDragged(BaseElementImage* image, const ofPoint& point)
{
    const float scrolled = pressOffset - content->getRect().y;    // since the press, and the icon with it
    // The point is relative to the icon. If the content went from 0 to -30, the icon rose by 30
    // and the point's y grew by as much, so 30 is taken off.
    if (externalDelegate)
        externalDelegate->onElementDragged(image, {point.x, point.y - scrolled});
}

void AlphabetWidget::onElementReleased(BaseElementImage* image, const ofPoint& point)
{
    // Name and hit are read before the delegate is called, so that nothing here needs the icon
    // afterwards.
    const std::string name = image->getName();
    const bool isTap = image->getBounds().inside(point);
    if (externalDelegate)
        externalDelegate->onElementReleased(image, point);
    if (isTap)
        runCommand(name);
}
