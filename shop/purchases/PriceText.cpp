/*
 * Turns store price texts into comparable numbers and writes other amounts in the style of a
 * sample price. parsePriceTemplate splits the sample into what surrounds the number and the
 * separator of its cents; localisePrice uses the surroundings to pick a table of usual prices, and
 * formatPrice joins the parts again. Tables are read from the data folder at first use and kept in
 * a static map. The separator sets the unit throughout: with one, an amount counts cents, without
 * one whole units. As localisePrice may change it, it has to run before formatPrice.
 */
#include "shop/purchases/PriceText.h"

#include "core/Device.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <limits>
#include <map>

namespace
{
const char* const signsOfNumber = "+-1234567890";
const char* const separators = ",.:";
constexpr uint32_t largestAmount = std::numeric_limits<uint32_t>::max();

// Usual prices by their digits
using PriceTable = std::map<uint32_t, std::string>;

bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

bool contains(const std::string& text, const std::string& part)
{
    return text.find(part) != std::string::npos;
}

// The folder whose prices fit a currency. A later match wins.
std::string findPriceFolder(const PriceTemplate& style)
{
    const std::string &before = style.prefix, &after = style.suffix;
    // The order matters: "CN¥" also contains "¥", so it matches JA first and ZH-HANS has to stand
    // below. "R" is compared whole, because "RUB" contains it too and ZA stands below RU.
    const struct
    {
        bool matches;
        const char* folder;
    } currencies[] = {
        {before == "$" && after.empty(), "EN"},
        {before.empty() && (contains(after, "р") || contains(after, "руб")), "RU"},
        {contains(before, "RUB") && after.empty(), "RU"},
        {before.empty() && contains(after, "€"), "DE"},
        {contains(before, "£") && after.empty(), "UK"},
        {contains(before, "¥") && after.empty(), "JA"},
        {contains(before, "CN¥") && after.empty(), "ZH-HANS"},
        {contains(before, "₪") && after.empty(), "IS"},
        {contains(before, "AED") && after.empty(), "UAE"},
        {contains(before, "SAR") && after.empty(), "SA"},
        {contains(before, "IDR") && after.empty(), "ID"},
        {contains(before, "₨") && after.empty(), "IN"},
        {before == "R" && after.empty(), "ZA"},
        {before.empty() && contains(after, "TRY"), "TR"},
        {contains(before, "NT$") && after.empty(), "TW"},
        {before.empty() && contains(after, "DKK"), "DK"},
        {before.empty() && contains(after, "kr"), "SV"},
        {contains(before, "NOK") && after.empty(), "NO"},
        {contains(before, "CHF") && after.empty(), "CH"},
    };
    std::string folder;
    for (const auto& currency : currencies)
    {
        if (currency.matches)
            folder = currency.folder;
    }
    return folder;
}

// "" when there is none. It may be written in any letter case.
std::string findPriceFile(const std::string& folder)
{
    const std::string root = getDataPath("price_localization");
    std::vector<FileEntry> entries;
    Device::instance()->listFiles(root, entries);
    // Only the entry's name is raised to capitals, so the folder has to be given in capitals. The
    // path is then built from the name as it stands on disk, "de" for "DE", which matters where
    // file names are case-sensitive.
    const auto found = std::ranges::find(entries, folder, [](const FileEntry& entry) { return toUpper(entry.name); });
    return found == entries.end() ? "" : joinPath(joinPath(root, found->name), "prices.xml");
}

// Keys are prices without their first separator, "4.99" under 499, the scale that priceToNumber
// gives. The value keeps the text as written, since localisePrice looks in it for a separator.
// Entries such as "free" are skipped, and a file that can't be found, read or parsed gives an
// empty table.
PriceTable loadPriceTable(const std::string& folder)
{
    PriceTable table;
    const std::string path = findPriceFile(folder);
    std::string text;
    TiXmlDocument document;
    if (path.empty() || !Device::instance()->readFile(path, text) || !parseXmlDocument(document, text, path))
        return table;

    const TiXmlElement* root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Price"))
    {
        const std::string price = getXmlText(entry);
        std::string digits = price;
        if (const size_t separator = digits.find_first_of(separators); separator != std::string::npos)
            digits.erase(separator, 1);
        bool whole = false;
        const uint32_t number = stringToUInt(digits, &whole);
        if (whole)
            table[number] = price;
    }
    return table;
}

const PriceTable& getPriceTable(const PriceTemplate& style)
{
    static std::map<std::string, PriceTable> tables;
    // An empty table is kept as well, so a currency without usual prices is not searched for
    // again. References to map elements survive later insertions, so the returned one stays valid.
    const auto [table, isNew] = tables.try_emplace(style.prefix + style.suffix);
    if (isNew)
        table->second = loadPriceTable(findPriceFolder(style));
    return table->second;
}
}

int32_t priceToNumber(const StoreProduct& product)
{
    int64_t number = 0;
    for (const char c : product.price)
    {
        // The limit is applied after each digit, so the next multiplication by ten always fits
        // into 64 bits, however long the text is.
        if (isDigit(c))
            number = std::min<int64_t>(number * 10 + (c - '0'), std::numeric_limits<int32_t>::max());
    }
    return static_cast<int32_t>(number);
}

std::string shortenPriceText(std::string text)
{
    // "99,00 RUB" loses its code and the space, becomes "99,00p." and then "99p." below.
    const std::string code = "RUB", word = "руб.", letter = "p.";
    if (const size_t place = text.find(code); place != std::string::npos)
        text = trimString(text.erase(place, code.size())) + letter;
    if (text.ends_with(word))
        text.replace(text.size() - word.size(), word.size(), letter);

    size_t cents = text.find(",00");
    if (cents == std::string::npos)
        cents = text.find(".00");
    // A digit after the two zeros means that they belong to a longer number: "4,001" stays whole.
    if (cents != std::string::npos && (cents + 3 == text.size() || !isDigit(text[cents + 3])))
        text.erase(cents, 3);
    return text;
}

void setPriceLabel(Label& label, const std::string& price)
{
    label.setText(false, shortenPriceText(price));
}

// Without a sign of a number the whole text becomes the suffix, so nothing of it is lost.
PriceTemplate parsePriceTemplate(const std::string& text)
{
    const size_t first = text.find_first_of(signsOfNumber), last = text.find_last_of(signsOfNumber);
    if (first == std::string::npos)
        return {"", text, ""};

    PriceTemplate style{text.substr(0, first), text.substr(last + 1), ""};
    const size_t separator = text.find_last_of(separators, last);
    // Only a separator with at most two characters up to the last digit belongs to cents. In
    // "4,99" it is at 1 and the last digit at 3, which fits; in "1.234" the last digit is at 4, so
    // the point divides thousands and the template has no cents.
    if (separator != std::string::npos && separator + 2 >= last)
        style.separator = text[separator];
    return style;
}

uint32_t localisePrice(PriceTemplate& style, uint32_t amount)
{
    const PriceTable& table = getPriceTable(style);
    if (table.empty())
        return amount;

    uint64_t value = amount;
    // The lowest usual price speaks for the whole table. If it has cents and the template has
    // none, 7 becomes 700; in the opposite case 50000 becomes 500. The template's separator
    // changes along with the value, so that formatPrice reads the result in the right unit.
    const bool tableHasCents = table.begin()->second.find_first_of(".:") != std::string::npos;
    if (style.separator.empty() && tableHasCents)
    {
        value *= 100;
        style.separator = contains(style.suffix, "kr") ? ":" : ".";
    }
    else if (!style.separator.empty() && !tableHasCents)
    {
        value /= 100;
        style.separator.clear();
    }

    // The map is sorted, so the first higher price is also the nearest. An equal price doesn't
    // count: 499 is raised to 999.
    const auto isHigher = [value](const auto& price) { return price.first > value; };
    const auto higher = std::ranges::find_if(table, isHigher);
    return higher == table.end() ? static_cast<uint32_t>(std::min<uint64_t>(value, largestAmount)) : higher->first;
}

std::string formatPrice(const PriceTemplate& style, uint32_t amount)
{
    const bool hasCents = !style.separator.empty();
    // 123456 with "," as separator is 1234 and 56; the thousands are then split off, which gives
    // "1,234,56".
    const uint32_t whole = hasCents ? amount / 100 : amount;
    std::string text = style.prefix + std::to_string(whole);
    if (whole >= 1000)
        text = formatString("%s%u%s%03u", style.prefix, whole / 1000, contains(style.suffix, "р") ? " " : ",",
                            whole % 1000);
    if (hasCents)
        text += formatString("%s%02u", style.separator, amount % 100);
    return text + style.suffix;
}

// The template is taken by value, so the caller's copy keeps its separator when localisePrice
// changes this one.
std::string formatOldPrice(PriceTemplate style, uint32_t amount)
{
    if (amount == 0)
        return "---";
    const uint32_t price = localisePrice(style, amount);
    return formatPrice(style, price);
}
