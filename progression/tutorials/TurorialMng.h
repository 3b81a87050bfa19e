#pragma once

#include "core/IReload.h"
#include "core/Published.h"
#include "progression/tutorials/ATutorial.h"

#include <memory>
#include <tinyxml.h>
#include <vector>

// Starts each tutorial on its screens and remembers which ones the player has finished.
class TurorialMng : public IReload
{
public:
    TurorialMng() { addToReloadList(this); }

    void addTutorial(std::unique_ptr<ATutorial> tutorial);
    ATutorial* findTutorial(const std::string& name) const;    // null when there is none
    void clear();

    void checkTutorials(const std::string& layout);    // that is shown now
    void notifyTutorials(double elapsedMs);            // some thirty times a second
    int getRunningCount() const { return runningTutorialCount; }

    void save();
    void load();
    void reload() override;    // another player

private:
    void resetTutorials();

    std::vector<std::unique_ptr<ATutorial>> tutorials;
    std::vector<TiXmlElement> unknownEntries;    // saved by a newer version, which will look for them again
    int runningTutorialCount = 0;
    Published<TurorialMng> published{this};
};

inline TurorialMng* getTutorials()
{
    return Published<TurorialMng>::get();
}
