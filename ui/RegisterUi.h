#pragma once

// Make the classes of this folder known to layout files. The first calls the others.
void registerUiTypes();
void registerUiWidgets();       // ui/widgets/Register.cpp
void registerUiAnimations();    // ui/animation/Register.cpp
void registerUiDialogs();       // ui/dialogs/Register.cpp
