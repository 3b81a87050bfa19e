#pragma once

// Make the classes of this folder known to layouts. The first calls the others.
void registerScreenTypes();
void registerScreenArtifacts();       // screens/artifacts/Register.cpp
void registerScreenCredits();         // screens/credits/Register.cpp
void registerScreenEncyclopedia();    // screens/encyclopedia/Register.cpp
void registerScreenMenus();           // screens/menus/Register.cpp
void registerScreenProfiles();        // screens/profiles/Register.cpp
void registerScreenSettings();        // screens/settings/Register.cpp
void registerScreenShop();            // screens/shop/Register.cpp
