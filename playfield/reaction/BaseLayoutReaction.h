#pragma once

#include "media/ImageManager.h"
#include "playfield/reaction/ReactionPlayback.h"
#include "playfield/reaction/ReactionPowerLabel.h"

#include <memory>
#include <string>
#include <vector>

// The screen that plays a reaction: two elements fly into the middle, a burst of sparks, and there is what came of
// them.
class BaseLayoutReaction : public ReactionPlayback
{
public:
    void setupPowerLabel();
    virtual void setupFlight(const ReactionMessage& reaction) = 0;
    void setupParticles();
    void setupPentagram();
    std::string getGameName() const { return message.game; }
    double getDuration() const { return duration; }

    void addNamedEffector(const std::string& name, std::unique_ptr<Effector> effector);
    const std::vector<ReactionMessage::Result>& getResults() const { return message.results; }

    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;

protected:
    ofPoint getMeetingPoint();
    std::unique_ptr<Effector> makeVisibleAtTheEnd(Widget* widget, bool visible) const;    // of the flight

private:
    void placeTrail(const std::string& trail, const std::string& element);

    double elapsed = 0;
    double duration = 1000;
    ReactionPowerLabel powerLabel;
    HeldImage pentagram;
};
