#pragma once

#include "game/data/LogicEpisode.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

// All packages of the game. Each may name the one that follows, which makes chains of them.
class GamePackageList
{
public:
    // <Game><Package name="quest_1" file="quest_1/episode.xml" next="quest_2" unlocked="1"/>...
    void load(const std::string& path);
    void clear();

    std::set<std::string> getPackageNames() const;
    LogicEpisode* getEpisode(const std::string& package) const;    // null for an unknown name
    std::string getNext(const std::string& package) const;         // "" when there is none
    std::string lookupLink(const std::string& package) const;      // the one before; "" when there is none
    // All of the chain, or only up to the package.
    std::vector<std::string> getChain(const std::string& package, bool whole) const;

    std::string path;
    std::string mainPackage;    // the first one of the file
    std::map<std::string, std::unique_ptr<LogicEpisode>> episodes;
    std::vector<std::vector<std::string>> chains;    // by the names of their heads

private:
    void addPackage(const TiXmlElement& element);
    void checkSaveName(LogicEpisode& episode) const;
    void cutCycles();
    void buildChains();

    std::vector<std::string> order;                      // of the file
    std::map<std::string, std::string> nextLinks;        // may name packages that do not exist
    std::map<std::string, std::string> previousLinks;    // the first that names a package counts
};
