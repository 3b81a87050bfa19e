#pragma once

#include "core/IReload.h"
#include "core/Published.h"

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <tinyxml.h>
#include <vector>

class Game;

// What the planet knows of one element.
struct PlanetElement
{
    explicit PlanetElement(const std::string& name) : name(name) {}
    bool isNew() const { return opened && shownTime == 0; }
    bool isDiscovered() const { return opened && !initial; }
    bool isShown() const { return opened && shownTime != 0; }

    int64_t shownTime = 0;     // when the player first saw it here; 0: not yet
    bool opened = false;       // found in the main games
    bool introMark = false;    // shows itself while the planet introduces itself
    std::string name;          // in lower case
    bool initial = false;      // there from the start
    float angle = 0;           // of its place, clockwise from the top
    float distance = 0;        // from the planet's centre when it is seen close up; 0 for what is far out
};

// All elements that have a place on the planet: which of them the player has found, and which they have seen there.
class PlanetLogic : public IReload
{
public:
    using Elements = std::map<std::string, std::unique_ptr<PlanetElement>>;

    enum Kind
    {
        All = 0,
        Available = 1,
        Opened = 2
    };

    PlanetLogic();
    void reload() override;
    void save() const;

    PlanetElement* findElement(const std::string& name) const;    // in any letter case; null when it has no place
    const Elements& getElements() const { return elements; }
    PlanetElement* findNews() const;    // the first that the player hasn't seen here
    int countNewElements() const;
    int countDiscoveredElements() const;

    void refreshOpened(bool saves);
    void onGameReset(const Game* game);
    void resetDiscoveredElements();    // all that the player has found is shown anew
    void stampNewElements();           // whatever is new has been seen now
    void clearIntroMarks();
    void markIntroElements(float angle);    // some near that angle

    bool introMode = false;    // the planet introduces itself

private:
    void load();
    void loadSave();
    std::set<std::string> collectElementNames(Kind kind, bool onlyUnlocked, bool wholeChain) const;
    template <class Condition> int count(Condition condition) const;

    Elements elements;                            // by name
    std::vector<TiXmlElement> unknownElements;    // that a newer version has saved
    Published<PlanetLogic> published{this};
};

inline PlanetLogic* getPlanet()
{
    return Published<PlanetLogic>::get();
}
