#pragma once

void registerHogTypes();    // makes the classes of this folder known to layouts
