#pragma once

#include "core/Factory.h"
#include "core/Published.h"

class Config;

// What only this game does besides the shared rules. The application makes it by the name "current_game".
class IQuorvGame : public im::FactoryObject
{
public:
    virtual void start() = 0;
    virtual void stop() = 0;
    virtual void scheduleNotifications() = 0;    // the reminders have been scheduled
    virtual bool hasPlanetNews() const { return false; }
    virtual bool isOtherNewsWaiting() const { return false; }    // so that no quest is advertised yet
    virtual void configure(Config* config) {}                    // right after the start

private:
    Published<IQuorvGame> published{this};
};

inline IQuorvGame* getGameObject()
{
    return Published<IQuorvGame>::get();
}
