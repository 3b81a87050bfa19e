#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/Published.h"
#include "hog/model/HOGGame.h"
#include "ui/Dialog.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// All games of data/hog/hog.xml. Opens them as the player finds what they ask for, and says so when the main game is
// entered the next time.
class HOGGameMng : public IReload, public DialogDelegate, public EventListener
{
public:
    using Games = std::map<std::string, std::shared_ptr<HOGGame>>;    // by id

    HOGGameMng();
    void reload() override;

    HOGGame* getGame(const std::string& id) const;      // null when there is none
    std::shared_ptr<HOGGame> getCurrentGame() const;    // that is played; who shows it keeps it, also past a reload
    bool isFirstGameUnseen() const;                     // the player could still discover the pictures to search
    const Games& getGames() const { return games; }
    void save();
    void saveGame(const HOGGame& game) const;    // unless another one has taken its place since

    void checkUnlocks();
    bool isUnlockPending(const std::string& id) const;    // it has opened, and the player doesn't know yet
    void showUnlockNotice(const std::string& id);

    bool onEvent(const Event& event) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

    std::string currentGameId;

private:
    void loadGames();
    void showNextNotice();
    void showNotice(const HOGGame* game);

    Games games;
    std::vector<std::string> pendingNotices;
    std::string noticeGameId;    // whose notice is on screen
    Published<HOGGameMng> published{this};
};

inline HOGGameMng* getHOGGames()
{
    return Published<HOGGameMng>::get();
}

void playHOGGame(const std::string& id);    // or, when it is locked, tells what it takes
