#include "hog/RegisterHog.h"

void registerHogTypes()
{
}
