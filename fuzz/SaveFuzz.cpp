/*
 * Reads raw, damaged and halved saves, which just have to be survived, and requires that a framed
 * text comes back unchanged.
 */
#include "fuzz/Fuzz.h"
#include "platform/SaveFile.h"

void readText(const std::string& text)
{
    const AesKey key{};
    std::string read;
    unframeSaveText(text, key, read);
    unframeSaveText(frameSaveText("a whole save", key).substr(0, 28) + text, key, read);    // its content is damaged

    const std::string whole = frameSaveText(text, key);
    require(unframeSaveText(whole, key, read) && read == text);
    unframeSaveText(whole.substr(0, whole.size() / 2), key, read);
}
