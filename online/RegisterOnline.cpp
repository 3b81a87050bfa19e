#include "online/RegisterOnline.h"

void registerOnlineTypes()
{
}
