#pragma once

#include <string>
#include <vector>

class TiXmlElement;

// Guidance on certain screens, until the player is through with it: see TurorialMng.
class ATutorial
{
public:
    ATutorial(const std::string& name, const std::string& layout);
    virtual ~ATutorial() = default;
    ATutorial(const ATutorial&) = delete;
    ATutorial& operator=(const ATutorial&) = delete;

    virtual void start() {}    // one of its screens has come
    virtual void stop() {}     // and gone
    virtual void onTick(double elapsedMs) {}
    virtual void saveState(TiXmlElement* element) const;
    virtual void loadState(const TiXmlElement* element);
    virtual void reset();

    void addLayout(const std::string& layout);
    bool isActiveOn(const std::string& layout) const;
    const std::string& getName() const { return name; }

    bool complete = false;
    bool running = false;

private:
    std::string name;
    std::vector<std::string> layouts;
};
