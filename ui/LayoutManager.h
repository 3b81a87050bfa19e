#pragma once

#include "core/EventDispatcher.h"
#include "core/Published.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class Layout;

// Makes the screens named in a layouts list on first use and keeps them until they are purged.
// <Layouts aspect="landscape"><Layout name="Options" xml="options/options.xml" class="LayoutOptions"/></Layouts>
// An area of the game has a list of its own: <List xml="shop/layouts.xml"/>. Play time runs where it says
// play_time="1".
class LayoutManager : public EventListener
{
public:
    LayoutManager();
    ~LayoutManager() override;

    void loadLayouts(const std::string& path);    // below the aspect folder
    void addLayout(const std::string& className, const std::string& name, const std::string& xmlFile,
                   bool hasPlayTime = false);    // first one counts

    bool isKnown(const std::string& name) const { return definitions.contains(name); }
    std::vector<std::string> getNames() const;

    Layout* acquireLayout(const std::string& name);       // one more reference; null for an unknown name
    Layout* findLayout(const std::string& name) const;    // loaded and referenced, else null
    void releaseLayout(const std::string& name);          // stays loaded at 0 references
    void purgeUnusedLayouts();
    void releaseAllExcept(const Layout* layout);
    // What is released hears no events any more, but may still be in the middle of a call. It is deleted between
    // frames.
    void deleteReleased();
    bool isLandscape() const { return landscape; }

    bool onEvent(const Event& event) override;    // "system_aspect_changing_event": forgets all

private:
    struct Definition
    {
        std::string className;
        std::string xmlFile;
        bool hasPlayTime;
    };
    struct LoadedLayout
    {
        std::unique_ptr<Layout> layout;
        int references = 0;
    };
    std::unique_ptr<Layout> createLayout(const std::string& name) const;
    template <class Condition> void releaseIf(Condition condition);

    std::map<std::string, Definition> definitions;
    std::map<std::string, LoadedLayout> loaded;
    std::vector<std::unique_ptr<Layout>> released;
    bool landscape = true;
    Published<LayoutManager> published{this};
};

inline LayoutManager* getLayoutManager()
{
    return Published<LayoutManager>::get();
}
