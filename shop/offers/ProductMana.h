#pragma once

#include <cstdint>
#include <string>

class Label;
struct StoreProduct;

// The mana that a product sold for money brings, for the boxes that praise it
std::string findPackName(const std::string& inAppName, const std::string& member = "what");    // as its setting says
uint32_t getPackMana(const std::string& pack);                                                 // 0 without that pack
void showPackMana(Label* label, const std::string& pack);    // nothing without a label or that pack

// What the offer would cost at the unit price of the other product, as priceToNumber gives it. 0: can't be told.
uint32_t computeOldPrice(const StoreProduct* offer, const StoreProduct* base);
