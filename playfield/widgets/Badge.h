#pragma once

#include "core/EventDispatcher.h"
#include "ui/widgets/JImage.h"

#include <string>
#include <vector>

// "Badge": a little picture for a number, none for 0. The number comes with events.
// <Badge events="e_news"><File>interface/new1.png</File><File>interface/new2.png</File></Badge>
class Badge : public JImage, public EventListener
{
public:
    using JImage::JImage;

    void setCount(int count);    // beyond the last picture: that one

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    std::vector<std::string> imageNames;
    std::vector<std::string> eventNames;
};

// "EpisodeBadge" game_type="quest": counts the new games of that type.
class EpisodeBadge : public Badge
{
public:
    using Badge::Badge;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    void countNewGames();

    std::string gameType;
};

// "QuestProgressBadge": one for each tenth of the current game that was found since the player last looked.
class QuestProgressBadge : public Badge
{
public:
    using Badge::Badge;
    void willAppear() override;
};

// "ArtifactsBadge" events="NEW_ARTIFACTS": the riddles that the player has all elements for and has not looked at yet.
class ArtifactsBadge : public Badge
{
public:
    using Badge::Badge;
    void willAppear() override;
};
