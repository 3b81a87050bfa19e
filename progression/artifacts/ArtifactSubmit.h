#pragma once

#include "goods/ManaSale.h"
#include "ui/CommandHandler.h"

#include <cstdint>

// "ArtifactSubmit": how many wrong guesses at an artifact the player has left for the day. Where the game isn't free to
// play nobody counts them. Children: "attempts" with the label "value", or "timer" with another one while none is left.
// Hears "buy" as the command handler "submit". Tells with "event_artifact_attempt_change" that all are back.
class ArtifactSubmit : public Widget, public CommandHandler
{
public:
    explicit ArtifactSubmit(const std::string& name = "");

    bool mayTry() const { return !limited || attempts > 0; }
    void countFailure();    // a wrong guess

    void willAppear() override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    void loadState();
    void saveState();
    void restoreAttempts();
    void refresh();
    void showBuyBox();

    int64_t lastResetTime = 0;
    int attempts = 0;
    int price;
    bool limited;
    ManaSale sale;
};
