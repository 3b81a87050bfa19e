/*
 * Loads the packages of the game, each with its episode, and links them into chains by the names
 * they give as next. The order of the steps matters: all packages are added first, then circles in
 * the links are cut, and only then are the chains built, since following a circle would not end.
 * Queries afterwards just look things up in the maps and chains made by the load. Packages that
 * are refused or whose create_if does not hold are absent from all of them.
 */
#include "game/data/GamePackageList.h"

#include "core/DataPath.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/WidgetXml.h"

#include <algorithm>

namespace
{
// Gives "" for an unknown package. No package has an empty name, so a walk along the links ends
// there.
std::string linkOf(const std::map<std::string, std::string>& links, const std::string& package)
{
    const auto link = links.find(package);
    return link == links.end() ? "" : link->second;
}

// Follows the links from each package on and returns those whose link leads back to where it has been.
std::vector<std::string> findCycleEnds(const std::vector<std::string>& packages,
                                       const std::map<std::string, std::string>& links)
{
    std::vector<std::string> ends;
    std::set<std::string> safe;    // from here on every way has an end
    for (const std::string& package : packages)
    {
        std::set<std::string> way;
        std::string current = package;
        while (links.contains(current) && !safe.contains(current))
        {
            way.insert(current);
            const std::string next = linkOf(links, current);
            // With x to y and y to x the way is x, y when the next is x again, so y is returned. A
            // package that links to itself is returned as well.
            if (way.contains(next))
            {
                ends.push_back(current);
                break;
            }
            current = next;
        }
        // Also after a circle was found: the caller cuts that link, and no later walk may report
        // the same circle again.
        safe.merge(way);
    }
    return ends;
}
}

void GamePackageList::clear()
{
    path.clear();
    mainPackage.clear();
    chains.clear();
    order.clear();
    nextLinks.clear();
    previousLinks.clear();
    episodes.clear();
}

void GamePackageList::load(const std::string& file)
{
    clear();
    path = file;

    TiXmlDocument document;
    loadXmlDocument(document, path);
    const std::vector<const TiXmlElement*> packages = getXmlChildren(document.FirstChildElement("Game"), "Package");
    for (auto* package : packages)
    {
        if (!evaluateCondition(getXmlAttribute(package, "create_if"), nullptr))
            continue;
        // Compared with the first <Package> of the file, not the first one kept. If that one is
        // left out by create_if, the name stays "".
        if (package == packages.front())
            mainPackage = getXmlAttribute(package, "name");
        addPackage(*package);
    }

    cutCycles();
    buildChains();
}

void GamePackageList::addPackage(const TiXmlElement& element)
{
    const std::string name = getXmlAttribute(&element, "name");
    const std::string file = getXmlAttribute(&element, "file");
    // Of several packages with one name the first is kept.
    if (name.empty() || file.empty() || episodes.contains(name))
    {
        ofLog(OF_WARNING, "%s:%d: <Package> needs a name of its own and a file, has name=\"%s\" file=\"%s\"", path,
              element.Row(), name, file);
        return;
    }

    auto episode = std::make_unique<LogicEpisode>(name);
    episode->load(resolveDataPath(path, file));
    const std::string unlockedIf = getXmlAttribute(&element, "unlocked_if");
    // An empty condition counts as true, as create_if shows, so a missing unlocked_if must be
    // ruled out first.
    episode->unlocked = getXmlAttributeInt(&element, "unlocked") == 1 ||
                        (!unlockedIf.empty() && evaluateCondition(unlockedIf, nullptr));
    episode->canOpened = getXmlAttributeInt(&element, "canopened", 1) == 1;
    episode->resetNext = getXmlAttribute(&element, "reset") == "next";
    episode->inheritProgress = getXmlAttribute(&element, "inherit_progress");
    // Must come before the episode is added below, or it would find its own save name among the
    // others.
    checkSaveName(*episode);

    order.push_back(name);
    nextLinks[name] = getXmlAttribute(&element, "next");
    episodes[name] = std::move(episode);
}

void GamePackageList::checkSaveName(LogicEpisode& episode) const
{
    // Case is ignored because some file systems treat "a_save.xml" and "A_save.xml" as one file.
    const auto hasSameSave = [&](const auto& other)
    { return toLower(other.second->saveName) == toLower(episode.saveName); };
    if (isFileName(episode.saveName) && std::ranges::none_of(episodes, hasSameSave))
        return;

    ofLog(OF_WARNING, "%s: <Save> needs the name of a file that no other package has, not \"%s\"", episode.path,
          episode.saveName);
    // The package itself stays in the list, only without a save name.
    episode.saveName.clear();
}

void GamePackageList::cutCycles()
{
    // The packages are passed in the order of the file, which settles which link of a circle is
    // cut.
    for (const std::string& package : findCycleEnds(order, nextLinks))
    {
        ofLog(OF_WARNING, "%s: \"%s\" must not lead back to \"%s\"", path, package, nextLinks[package]);
        nextLinks[package].clear();
    }

    // Inheritance has links of its own, apart from the order of play, and they can run in a circle
    // too.
    std::map<std::string, std::string> heritage;
    for (const auto& [name, episode] : episodes)
        heritage[name] = episode->inheritProgress;
    for (const std::string& package : findCycleEnds(order, heritage))
    {
        ofLog(OF_WARNING, "%s: \"%s\" must not inherit from itself", path, package);
        episodes[package]->inheritProgress.clear();
    }
}

void GamePackageList::buildChains()
{
    // Goes by the file and not by the sorted map, so that the first package to name a follower
    // becomes its predecessor.
    for (const std::string& package : order)
    {
        if (!nextLinks[package].empty())
            previousLinks.try_emplace(nextLinks[package], package);
    }

    // A chain starts at each package that no other leads to, and ends at a name that is not in the
    // list. Where two packages name the same follower, the rest of the way is in both chains.
    for (const auto& [name, next] : nextLinks)
    {
        if (previousLinks.contains(name))
            continue;
        std::vector<std::string>& chain = chains.emplace_back();
        for (std::string package = name; nextLinks.contains(package); package = linkOf(nextLinks, package))
            chain.push_back(package);
    }
}

std::set<std::string> GamePackageList::getPackageNames() const
{
    std::set<std::string> names;
    for (const auto& [name, episode] : episodes)
        names.insert(name);
    return names;
}

// The list keeps ownership, so the pointer is good until the next load or clear.
LogicEpisode* GamePackageList::getEpisode(const std::string& package) const
{
    const auto episode = episodes.find(package);
    return episode == episodes.end() ? nullptr : episode->second.get();
}

std::string GamePackageList::getNext(const std::string& package) const
{
    return linkOf(nextLinks, package);
}

std::string GamePackageList::lookupLink(const std::string& package) const
{
    return linkOf(previousLinks, package);
}

// A package in several chains is looked up in the first of them, by the name of the head. With a,
// b, c and d, b, c the way up to b is a, b.
std::vector<std::string> GamePackageList::getChain(const std::string& package, bool whole) const
{
    for (const std::vector<std::string>& chain : chains)
    {
        const auto place = std::ranges::find(chain, package);
        if (place != chain.end())
            return whole ? chain : std::vector(chain.begin(), place + 1);
    }
    return {};
}
