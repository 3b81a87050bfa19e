/*
 * Makes the class registry at the first call, whoever asks first.
 */
#include "core/Factory.h"

std::map<std::string, FactoryCreator>& factoryRegistry()
{
    static std::map<std::string, FactoryCreator> registry;
    return registry;
}
