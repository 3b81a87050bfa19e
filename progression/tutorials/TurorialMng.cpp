/*
 * Owns the tutorials, starts and stops them as layouts come and go, and keeps their progress in a
 * save file. checkTutorials() maintains both the `running` flags and the count, while ticks go to
 * every tutorial whether it runs or not. Tutorials have to be added before load(), which matches
 * saved entries to them by name.
 */
#include "progression/tutorials/TurorialMng.h"

#include "core/Paths.h"
#include "core/Xml.h"

#include <algorithm>

static std::string getTutorialsSavePath()
{
    return getSavePath("tutorials_save.xml");
}

void TurorialMng::addTutorial(std::unique_ptr<ATutorial> tutorial)
{
    if (tutorial)
        tutorials.push_back(std::move(tutorial));
}

ATutorial* TurorialMng::findTutorial(const std::string& name) const
{
    const auto tutorial = std::ranges::find(tutorials, name, &ATutorial::getName);
    return tutorial == tutorials.end() ? nullptr : tutorial->get();
}

void TurorialMng::clear()
{
    tutorials.clear();
    runningTutorialCount = 0;
}

void TurorialMng::checkTutorials(const std::string& layout)
{
    // A running tutorial goes on undisturbed when the next layout is also one of its own. start()
    // and stop() must not add or clear tutorials, since that would invalidate this loop.
    for (const auto& tutorial : tutorials)
    {
        const bool isHere = tutorial->isActiveOn(layout);
        if (isHere && !tutorial->complete && !tutorial->running)
        {
            tutorial->running = true;
            tutorial->start();
            ++runningTutorialCount;
        }
        else if (!isHere && tutorial->running)
        {
            tutorial->running = false;
            tutorial->stop();
            // Keeps the count from going below zero, should stop() have led to a reload that
            // already set it to 0.
            runningTutorialCount = std::max(runningTutorialCount - 1, 0);
        }
    }
}

void TurorialMng::notifyTutorials(double elapsedMs)
{
    for (const auto& tutorial : tutorials)
        tutorial->onTick(elapsedMs);
}

void TurorialMng::save()
{
    // load() asks for the same root name, so this spelling must not change in one place alone.
    TiXmlElement root("Tutoruals");
    for (const auto& tutorial : tutorials)
        tutorial->saveState(addXmlElement(&root, "Tutorial"));
    // Entries that matched no tutorial are written back, so loading and saving does not lose them.
    for (const TiXmlElement& entry : unknownEntries)
        root.InsertEndChild(entry);
    saveXml(getTutorialsSavePath(), root);
}

void TurorialMng::load()
{
    unknownEntries.clear();
    TiXmlDocument document;
    if (!loadSavedXml(document, getTutorialsSavePath(), "Tutoruals"))
        return;

    for (auto* entry : getXmlChildren(document.RootElement(), "Tutorial"))
    {
        if (ATutorial* tutorial = findTutorial(getXmlAttribute(entry, "id")))
            tutorial->loadState(entry);
        else
            unknownEntries.push_back(*entry);
    }
}

void TurorialMng::resetTutorials()
{
    for (const auto& tutorial : tutorials)
        tutorial->reset();
    runningTutorialCount = 0;
}

// The reset has to come first: load() leaves a tutorial alone when the file or its entry is
// missing, and it would keep the former player's progress.
void TurorialMng::reload()
{
    resetTutorials();
    load();
}
