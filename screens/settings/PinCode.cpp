/*
 * Turns a number into a text of salt, separator and hex digest, and checks a number by hashing it
 * again with the salt at the front of that text. A text without a separator is compared as a
 * number.
 */
#include "screens/settings/PinCode.h"

#include "core/Strings.h"

#include <Poco/HMACEngine.h>
#include <Poco/PBKDF2Engine.h>
#include <Poco/SHA1Engine.h>
#include <random>

static constexpr char separator = ':';

static std::string hashWithSalt(int pin, const std::string& salt)
{
    Poco::PBKDF2Engine<Poco::HMACEngine<Poco::SHA1Engine>> engine(salt);
    engine.update(std::to_string(pin));
    return salt + separator + Poco::DigestEngine::digestToHex(engine.digest());
}

std::string hashPin(int pin)
{
    std::random_device random;
    // Gives 16 hex digits, so the salt can't contain the separator that isPin looks for.
    return hashWithSalt(pin, formatString("%08x%08x", random(), random()));
}

bool isPin(int pin, const std::string& hash)
{
    const size_t saltLength = hash.find(separator);
    return saltLength == std::string::npos ? stringToInt(hash) == pin
                                           : hashWithSalt(pin, hash.substr(0, saltLength)) == hash;
}
