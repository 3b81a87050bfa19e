#pragma once

#include "core/IReload.h"
#include "core/Published.h"
#include "core/StringStringProperty.h"
#include "progression/artifacts/Artifact.h"

#include <map>
#include <string>
#include <tinyxml.h>
#include <utility>
#include <vector>

// The artifacts of "data/artifacts.xml" and how far the player is with them, saved in "artifacts_save.xml" together
// with its own properties.
class ArtifactMng : public StringStringProperty, public IReload
{
public:
    ArtifactMng();    // reads both files

    Artifact* getArtifact(const std::string& id);         // null when there is none
    std::vector<std::string> getArtifactNames() const;    // their ids, in order
    std::pair<int, int> countArtifacts() const;           // opened, available

    void checkNewArtifacts();     // "NEW_ARTIFACTS" with the number of those that wait for the player's first look
    void notifyNewArtifacts();    // a line in the log when there are some that he wasn't told of
    void clearNewArtifacts();     // he has looked: "NEW_ARTIFACTS" with -1

    void save();
    void load();
    void reload() override { load(); }

private:
    void updateAvailable();

    std::map<std::string, Artifact> artifacts;    // by id
    std::vector<TiXmlElement> unknownEntries;     // saved by a newer version, which will look for them again
    std::string path;                             // where the save was read
    Published<ArtifactMng> published{this};
};

inline ArtifactMng* getArtifacts()
{
    return Published<ArtifactMng>::get();
}
