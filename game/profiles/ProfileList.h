#pragma once

#include "core/Published.h"

#include <memory>
#include <string>
#include <vector>

// A player on this machine, whose saves lie in a folder of that name.
class Profile
{
public:
    Profile(const std::string& baseFolder, const std::string& name);
    const std::string& getName() const { return name; }
    const std::string& getFolder() const { return folder; }

private:
    std::string name;
    std::string folder;
};

// The players, as "profile.json" in the base folder lists them. Names that differ only in capitals are one.
class ProfileList
{
public:
    static const std::string firstPlayer;    // there from the start, without a name of their own

    void load();    // always leaves a player active
    void save();
    Profile* find(const std::string& name) const;    // null when there is none
    bool add(const std::string& name);               // false for one that is there already, or that can't be a folder
    void remove(const std::string& name);            // with all saves; the active one leaves nobody active
    void setActive(const std::string& name);         // everything reloads from the player's folder
    void goOnAs(const std::string& name);            // the same, and the active player's saves come along

    Profile* getActive() const { return active; }
    const std::string& getBaseFolder() const { return baseFolder; }    // for what belongs to nobody alone
    const std::vector<std::unique_ptr<Profile>>& getProfiles() const { return profiles; }

private:
    void findFolders(bool onlyWithSaves);
    std::string getPath() const;
    void activate(Profile& profile);
    void switchTo(Profile& profile);    // once nothing is left to save for the former one

    std::vector<std::unique_ptr<Profile>> profiles;
    Profile* active = nullptr;
    std::string baseFolder;
    Published<ProfileList> published{this};
};

void applyPlayerSettings();    // once they are read
void saveProgress();           // before the game ends or somebody else plays

inline ProfileList* getProfiles()
{
    return Published<ProfileList>::get();
}
