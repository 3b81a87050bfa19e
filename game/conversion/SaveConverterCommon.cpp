/*
 * Brings settings and saved games up to date, with runSaveConversion() as the way in. The pending
 * settings go first, as they may open games and write saves; then every package is raised step by
 * step to save version 2, and finish() lets the product add what is its own. A product with no
 * converter registered under its name gets the common one. After a download the remembered
 * versions are dropped first, so that the steps start from the new files.
 */
#include "game/conversion/SaveConverterCommon.h"

#include "core/Config.h"
#include "core/Device.h"
#include "game/conversion/SaveConverter.h"
#include "game/state/GameFlow.h"

#include <memory>

namespace
{
// Set once the holiday packages have been dealt with, so that finish() does so a single time for a
// set of saves.
const char* const holidaysDone = "convert_xmas_ok";

// Repeats as long as a step asks for another. A save at 0 is raised to 1, then to 2, where
// convertGame() returns false. Comparing the versions ends the loop for a converter that returns
// true without raising the number.
void convertGameSave(SaveConverterCommon& converter, const std::string& package, Game& game)
{
    int version = game.getSaveVersion();
    while (converter.convertGame(version, package, game) && game.saveVersion != version)
        version = game.saveVersion;
}

std::unique_ptr<SaveConverter> createSettingsConverter(const std::string& product)
{
    if (product == "Quorvane")
        return std::make_unique<SaveConverterQV16xTo2x>();
    if (product == "Quorvmire")
        return std::make_unique<SaveConverterQM14xTo2x>();
    return nullptr;
}
}

// From below 1 to 1 the game gets its start elements and those of the game it inherits from; from
// 1 to 2 it is only loaded and saved again.
bool SaveConverterCommon::convertGame(int saveVersion, const std::string& package, Game& game)
{
    if (saveVersion >= 2)
        return false;

    const std::string& heritage = game.getEpisode()->inheritProgress;
    Game* source = saveVersion < 1 ? gameFlow()->getGame(heritage) : nullptr;
    // The source has to be up to date before its elements are copied. It may inherit in turn, so
    // the packages must not inherit in a circle.
    if (source)
        convertGameSave(*this, heritage, *source);

    game.reset(Game::LoadSave);
    if (saveVersion < 1)
        game.openStartElements(true);
    if (source)
    {
        // A source that was already at version 2 has not been loaded by its conversion, so it is
        // loaded here before anything is copied from it.
        source->reset(Game::LoadSave);
        copyOpenedElements(*source, game);
    }
    game.saveVersion = saveVersion < 1 ? 1 : 2;
    game.save();
    return saveVersion < 1;
}

void convertGameSaves(SaveConverterCommon& converter)
{
    for (const std::string& package : gameFlow()->packageList.getPackageNames())
    {
        Game& game = *gameFlow()->getGame(package);
        convertGameSave(converter, package, game);
        if (game.isStarted())
            game.unlock();    // only now its progress can be told
    }
}

// Other saves may hold other finished games, so finish() has to look again.
void QVSaveConverter::onSavesReplaced()
{
    config().setBool(holidaysDone, false);
}

void QVSaveConverter::finish()
{
    // Without these two packages the flag stays unset, and a later run that has them can still do
    // the work.
    if (config().getBool(holidaysDone) || !gameFlow()->getGame("snow") || !gameFlow()->getGame("xmastree"))
        return;

    if (Game* game = gameFlow()->getGame("main_game_2"))
    {
        game->reset(Game::LoadSave);
        for (const char* name : {"Snow", "Ice"})
        {
            // Asked before openElement(), which may change the answer.
            const bool wasFound = gameFlow()->openedElements.getElements().contains(name);
            if (game->completed)
                game->openElement(name, 0, !wasFound);
        }
        game->save();
    }

    Game* first = gameFlow()->getGame("main_game_1");
    if (first)
        first->reset(Game::LoadSave);
    for (const char* package : {"snow", "xmastree", "firework"})
    {
        // Null unless the first main game is complete, so nothing is unlocked then. The flag below
        // is set all the same: whoever completes that game later gets nothing from here.
        Game* holiday = first && first->completed ? gameFlow()->getGame(package) : nullptr;
        if (!holiday)
            continue;
        holiday->reset(Game::LoadSave);
        gameFlow()->unlockGame(package);
    }
    config().setBool(holidaysDone, true);
}

void runSaveConversion(bool afterDownload)
{
    const std::string product = Device::instance()->getGameID();
    if (const auto converter = createSettingsConverter(product))
        convertPendingSettings(config(), *converter);

    auto converter = createObject<SaveConverterCommon>(product + "SaveConverter");
    if (!converter)
        converter = std::make_unique<SaveConverterCommon>();
    if (afterDownload)
    {
        // Has to come before finish(), which would otherwise still find the flag of the former
        // saves.
        converter->onSavesReplaced();
        for (const std::string& package : gameFlow()->packageList.getPackageNames())
            gameFlow()->getGame(package)->saveVersion = -1;    // the files are others now
    }
    convertGameSaves(*converter);
    converter->finish();

    // The kids-safe option can only be switched off with a code, so without one it would stay for ever.
    if (config().getSignedInt("options_pin_code") == -1 && config().getBool("options_kids_safe"))
    {
        config().setBool("options_kids_safe", false);
        config().save();
        gameFlow()->applyKidsSafeOption();
    }
}
