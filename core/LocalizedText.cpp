/*
 * Asks whichever TextSource is published at the moment of the call.
 */
#include "core/LocalizedText.h"

std::string localizedText(const std::string& key)
{
    const TextSource* const texts = Published<TextSource>::get();
    return texts ? texts->getString(key) : key;
}
