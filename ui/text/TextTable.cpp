#include "ui/text/TextTable.h"

#include "core/CSVParser.h"
#include "core/Device.h"
#include "core/Paths.h"
#include "core/Random.h"
#include "ui/text/Localization.h"

#include <set>

// Each row has `keyCount` columns before its text and stands under the keys that `getKeys` makes of them.
template <class GetKeys>
static void loadTable(const std::string& path, TextTable& table, bool replace, int keyCount, GetKeys getKeys)
{
    CSVParser rows;
    rows.parseFile(path);
    std::set<std::string> replaced;
    for (int row = 0; row < rows.getRowCount(); ++row)
    {
        if (rows.getColumnCount(row) <= keyCount)
            continue;
        const std::string text = unescapeLineBreaks(rows.getField(keyCount, row));
        const std::string extra = rows.getField(keyCount + 1, row);
        const std::vector<std::string> keys = getKeys(rows, row);
        for (const std::string& key : keys)
            if (replace && replaced.insert(key).second)
                table[key].clear();
        for (const std::string& key : keys)
            table[key].push_back({key, text, extra});
    }
}

void loadQuoteTable(const std::string& path, TextTable& table, bool replace)
{
    const auto getKeys = [](const CSVParser& rows, int row) { return std::vector{rows.getField(0, row)}; };
    loadTable(path, table, replace, 1, getKeys);
}

void loadMessageTable(const std::string& path, TextTable& table, bool replace)
{
    const auto getKeys = [](const CSVParser& rows, int row)
    {
        const std::string first = rows.getField(0, row), second = rows.getField(1, row);
        return std::vector{first + second, second + first};
    };
    loadTable(path, table, replace, 2, getKeys);
}

static TextTable loadFolder(const std::string& folder)
{
    TextTable table;
    const std::string game = Device::instance()->getGameID() + "_";
    loadQuoteTable(joinPath(folder, "quotes.txt"), table, false);
    loadQuoteTable(joinPath(folder, game + "quotes.txt"), table, true);
    loadMessageTable(joinPath(folder, "messages.txt"), table, false);
    loadMessageTable(joinPath(folder, game + "messages.txt"), table, true);
    return table;
}

void loadLanguageTexts(TextTable& table)
{
    table.clear();
    Localization* texts = Localization::instance();
    if (!texts || texts->getCurrentLanguageFolder().empty())
        return;

    table = loadFolder(texts->getCurrentLanguageFolder());
    TextTable defaults = loadFolder(texts->getDefaultLanguageFolder());
    table.merge(defaults);
}

const std::vector<TextEntry>& findTextList(const std::string& key, const TextTable& table)
{
    static const std::vector<TextEntry> none;
    const auto found = table.find(key);
    return found == table.end() ? none : found->second;
}

TextEntry pickRandomTextOfKey(const std::string& key, const TextTable& table)
{
    const std::vector<TextEntry>& entries = findTextList(key, table);
    return entries.empty() ? TextEntry() : pickRandom(entries);
}

TextEntry pickRandomText(const std::vector<std::string>& keys, const TextTable& table)
{
    return keys.empty() ? TextEntry() : pickRandomTextOfKey(pickRandom(keys), table);
}
