/*
 * Looks a key up without creating it, as get() would, and treats a null container as empty.
 */
#include "core/PropertyContainer.h"

std::string getPropertyOr(const PropertyContainer* properties, const std::string& key, const std::string& fallback)
{
    if (!properties)
        return fallback;

    const auto found = properties->entries().find(key);
    return found == properties->entries().end() ? fallback : found->second;
}
