#pragma once

#include "core/Factory.h"

#include <string>

class Game;

// Brings saved games up to date. A product may register its own by its name and "SaveConverter".
class SaveConverterCommon : public im::FactoryObject
{
public:
    virtual bool convertGame(int saveVersion, const std::string& package, Game& game);    // true: one more step follows
    virtual void onSavesReplaced() {}                                                     // by a download
    virtual void finish() {}
};

// Gives those who finished a main game before there were holiday packages what belongs to them.
class QVSaveConverter : public SaveConverterCommon
{
public:
    void onSavesReplaced() override;
    void finish() override;
};

void convertGameSaves(SaveConverterCommon& converter);
void runSaveConversion(bool afterDownload);    // of everything, for Application::runSaveConversion
