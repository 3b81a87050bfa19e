#pragma once

#include "game/widgets/ElementImage.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/ScrollView.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// "AlphabetWidget": a list of elements by their names, in the order of the player's language and under headers with
// their first letters. A tap on an icon sends the list's command with the element's name. With an external delegate the
// icons can also be pulled out of the list sideways; up and down it scrolls.
// <AlphabetWidget header_class="Widget" header_xml="header.xml" header_label="letters" index_label_xml="letter.xml"
// sound="1"><Command cmd="selectElement" handler="cur_layout"/></AlphabetWidget>
// "gap" is the room between two icons of a line.
class AlphabetWidget : public ScrollView, public ElementImageDelegate, public JButtonDelegate
{
public:
    using Elements = std::map<std::string, const Game::ElementInfo*>;

    void runCommand(const std::string& element);
    void fill();
    Elements getElements() const;    // of the source; else those found in the current game, or in all games

    void rebuild();
    void setIndex(Widget* letters);    // buttons "1", "2"... that lead to the first, second... letter; null: none
    ElementImage* findItemUnder(Widget& dragged, float* part = nullptr) const;    // `part`: how much of it is covered
    ElementImage* getRandomItem() const;                                          // null when there is none
    const std::vector<ElementImage*>& getItems() const { return items; }

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void removeAllChildren() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    void onElementPressed(BaseElementImage* image, const ofPoint& point) override;
    void onElementDragged(BaseElementImage* image, const ofPoint& point) override;
    void onElementReleased(BaseElementImage* image, const ofPoint& point) override;
    void buttonClicked(JButton* button) override;    // of the index

    ElementImageDelegate* externalDelegate = nullptr;    // hears of presses, drags and releases
    std::function<Elements()> elementSource;
    float gap = 0;

private:
    struct Letter;
    enum Pull
    {
        NoPull,
        Undecided,
        Sideways
    };

    void addHeader(const std::string& letters);
    void showIndexButton(int number, const std::string& letters);

    std::string headerClass, headerFile, headerLabel;
    std::string indexLabelFile;
    std::string tabSound;
    Command command;
    WidgetPointer<Widget> index;

    std::vector<ElementImage*> items;    // in the rows, which own them
    std::vector<Widget*> headers;
    float pressOffset = 0;    // of the content
    Pull pull = NoPull;       // of the icon under the pointer
    ofPoint pressPoint;
};
