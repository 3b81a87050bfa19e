#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

#include <string>
#include <vector>

// The last finds of a part of the journey hint at themselves: whoever tries in vain for long hears which element still
// has a secret, and later whom it waits for.
class Whisper : public Widget, public EventListener
{
public:
    Whisper();

    bool onEvent(const Event& event) override;

private:
    void startAnew();
    void tellMore();

    std::string package;
    int triesInVain = 0;
    std::size_t told = 0;             // of the pair
    std::vector<std::string> pair;    // that makes something new
};
