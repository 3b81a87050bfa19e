#pragma once

#include <string>

class Config;

// Takes over the settings of an older version, and with them what the player had reached there.
class SaveConverter
{
public:
    virtual ~SaveConverter() = default;
    virtual std::string getVersion() const { return "1.0"; }
    virtual bool convertSettings(Config& config, const Config& old) = 0;    // false for settings of something else
};

class SaveConverterQV16xTo2x : public SaveConverter
{
public:
    bool convertSettings(Config& config, const Config& old) override;
};

class SaveConverterQM14xTo2x : public SaveConverter
{
public:
    bool convertSettings(Config& config, const Config& old) override;
};

bool needsSaveConversion(const Config& settings);    // whether they come from an older version
bool convertPendingSettings(Config& config, SaveConverter& converter);
