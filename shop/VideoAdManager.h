#pragma once

#include "core/EventDispatcher.h"

#include <map>
#include <string>
#include <vector>

// Advertisements as videos, on devices that have them. Each has a screen of its own: "videoad_", its name in small
// letters, "_layout". The event "play_video_ad" plays the file that it names.
class VideoAdManager : public EventListener
{
public:
    void loadConfig(const std::string& path);    // below the aspect folder
    bool onEvent(const Event& event) override;
    const std::vector<std::string>* findFiles(const std::string& element) const;    // of an element's ad; null: none

private:
    void assignElements();

    std::map<std::string, std::vector<std::string>> ads;    // files by name
    std::map<std::string, std::string> adsOfElements;       // as the setting "video_ad_show_elements" says
};
