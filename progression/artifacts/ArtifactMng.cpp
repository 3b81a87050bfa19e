/*
 * Keeps the artifacts by id and joins them with the player's progress. Definitions are read once,
 * progress at the start and at each reload. Availability is worked out from the visible elements
 * whenever news is looked for. An available artifact counts as new until clearNewArtifacts marks
 * it as seen; being told of it in the log is a separate mark.
 */
#include "progression/artifacts/ArtifactMng.h"

#include "core/EventDispatcher.h"
#include "core/Paths.h"
#include "core/Xml.h"
#include "game/OpenedElementsManager.h"
#include "goods/NotificationMng.h"

#include <algorithm>
#include <memory>
#include <ranges>

ArtifactMng::ArtifactMng()
{
    TiXmlDocument document;
    loadXmlDocument(document, getDataPath("data/artifacts.xml"));
    if (const TiXmlElement* root = document.RootElement())
        for (auto* entry : getXmlChildren(root, "Artifact"))
            if (const Artifact artifact(entry); !artifact.id.empty())
                artifacts.insert_or_assign(artifact.id, artifact);
    // Needs the definitions in place, since saved entries are matched against them by id.
    load();
    addToReloadList(this);
}

Artifact* ArtifactMng::getArtifact(const std::string& id)
{
    const auto found = artifacts.find(id);
    return found == artifacts.end() ? nullptr : &found->second;
}

std::vector<std::string> ArtifactMng::getArtifactNames() const
{
    const auto ids = std::views::keys(artifacts);
    return {ids.begin(), ids.end()};
}

std::pair<int, int> ArtifactMng::countArtifacts() const
{
    std::pair<int, int> counts;
    for (const auto& [id, artifact] : artifacts)
    {
        // Each flag adds 0 or 1: one opened, one merely available and one neither give {1, 2}.
        counts.first += artifact.available && artifact.opened;
        counts.second += artifact.available;
    }
    return counts;
}

// News

void ArtifactMng::updateAvailable()
{
    const auto& visible = getOpenedElements()->getVisible();
    const auto names = std::views::keys(visible);
    const std::set<std::string> found(names.begin(), names.end());
    for (auto& [id, artifact] : artifacts)
        artifact.updateAvailable(found);
}

static bool isNew(const Artifact& artifact)
{
    return artifact.available && !artifact.oldAvailable;
}

void ArtifactMng::checkNewArtifacts()
{
    updateAvailable();
    // The event carries the address of this local number, so it is good only for the duration of
    // the call.
    int count = static_cast<int>(std::ranges::count_if(std::views::values(artifacts), isNew));
    if (count > 0)
        sendEvent("NEW_ARTIFACTS", this, &count);
}

void ArtifactMng::notifyNewArtifacts()
{
    updateAvailable();
    bool hasNews = false;
    for (auto& [id, artifact] : artifacts)
    {
        // One that was told but not yet looked at is passed over here, though checkNewArtifacts
        // still counts it.
        if (!isNew(artifact) || artifact.notified)
            continue;
        artifact.notified = true;
        hasNews = true;
    }
    if (!hasNews)
        return;

    save();    // or the player would hear of them again the next time
    // One line stands for all the new artifacts, however many were marked above.
    if (NotificationMng* log = getNotifications())
        log->addNotification(std::make_unique<NotificationInfo>("ARTIFACT_NOTIF_MSG", "/artifacts_menu/lock_notif.png",
                                                                "layout", "ArtifactsMenu"));
}

void ArtifactMng::clearNewArtifacts()
{
    // The mark is only ever set here, so an artifact once seen doesn't become new again when its
    // availability changes.
    for (auto& [id, artifact] : artifacts)
        artifact.oldAvailable = artifact.oldAvailable || artifact.available;
    int none = -1;
    sendEvent("NEW_ARTIFACTS", this, &none);
    save();
}

// Files

void ArtifactMng::save()
{
    TiXmlElement root("Artifacts");
    for (const auto& [id, artifact] : artifacts)
        artifact.save(addXmlElement(&root, "Artifact"));
    // Written back as they were read; otherwise this save would wipe the progress they hold.
    for (const TiXmlElement& entry : unknownEntries)
        root.InsertEndChild(entry);
    // Adds the manager's own properties to the same root, among them the attempts that
    // ArtifactSubmit stores.
    serialize(&root);
    saveXml(path, root);
}

void ArtifactMng::load()
{
    // Everything is reset before the file is opened, because a missing save ends the method early
    // and must not leave the former player's progress.
    for (auto& [id, artifact] : artifacts)    // another player begins with none
        artifact.forgetProgress();
    unknownEntries.clear();
    clear();
    // Chosen here and not in save, so that a save made between a change of player and the reload
    // still goes to the former player's file.
    path = getSavePath("artifacts_save.xml");
    TiXmlDocument saved;
    if (!loadSavedXml(saved, path, "Artifacts"))
        return;
    for (auto* entry : getXmlChildren(saved.RootElement(), "Artifact"))
    {
        if (Artifact* artifact = getArtifact(getXmlAttribute(entry, "id")))
            artifact->load(entry);
        else
            unknownEntries.push_back(*entry);
    }
    deserialize(saved.RootElement());
}
