#pragma once

// Make the classes of this folder known to layouts. The first calls the others.
void registerShopTypes();
void registerShopWidgets();    // shop/widgets/Register.cpp
