#pragma once

#include <cstdint>
#include <string>

class Label;

// The mana that a product sold for money brings, for the boxes that praise it
std::string findPackName(const std::string& inAppName, const std::string& member = "what");    // as its setting says
uint32_t getPackMana(const std::string& pack);                                                 // 0 without that pack
void showPackMana(Label* label, const std::string& pack);    // nothing without a label or that pack
