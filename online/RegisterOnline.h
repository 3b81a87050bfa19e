#pragma once

void registerOnlineTypes();    // makes the classes of this folder known to layouts
