#pragma once

#include <cstdint>
#include <string>

class Label;
struct StoreProduct;

// The store gives prices as texts in the player's currency: "4,99 €". Here they are compared, and other prices written
// in the same style.

int32_t priceToNumber(const StoreProduct& product);    // 499; 0 without a price
std::string shortenPriceText(std::string text);        // without ",00"
void setPriceLabel(Label& label, const std::string& price);

struct PriceTemplate
{
    std::string prefix, suffix;    // around the number
    std::string separator;         // of the cents, or empty
};
PriceTemplate parsePriceTemplate(const std::string& text);

// Amounts are whole numbers as priceToNumber gives them. Raised to the next usual price of the currency, if the data
// folder "price_localization" knows any; the template may gain or lose its cents.
uint32_t localisePrice(PriceTemplate& style, uint32_t amount);
std::string formatPrice(const PriceTemplate& style, uint32_t amount);
std::string formatOldPrice(PriceTemplate style, uint32_t amount);    // "---" for 0
