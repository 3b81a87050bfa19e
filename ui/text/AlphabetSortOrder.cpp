#include "ui/text/AlphabetSortOrder.h"

#include "core/Utf8.h"
#include "core/Xml.h"
#include "ui/text/Localization.h"

void AlphabetSortOrder::load(const std::string& path)
{
    ranks.clear();
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return;
    const TiXmlElement* alphabet = document.FirstChildElement("Alphabet");
    if (!alphabet)
        return;

    lexical = getXmlAttribute(alphabet, "lexical_order", "true") == "true";
    int rank = 0;
    for (auto* entry : getXmlChildren(alphabet, "SortOrder"))
        ranks[getXmlText(entry)] = rank++;
}

void AlphabetSortOrder::reset()
{
    lexical = true;
    ranks.clear();
}

std::string getFirstCharacter(const std::string& text)
{
    std::string_view rest = text;
    if (!rest.empty())
        takeCharacter(rest);
    return text.substr(0, text.size() - rest.size());
}

std::string AlphabetSortOrder::sortKey(const std::string& name) const
{
    return lexical ? getFirstCharacter(name) : name;
}

bool AlphabetSortOrder::less(const std::string& a, const std::string& b) const
{
    const auto rankA = ranks.find(sortKey(a));
    const auto rankB = ranks.find(sortKey(b));
    const bool ranked = rankA != ranks.end();
    if (ranked != (rankB != ranks.end()))
        return ranked;
    return ranked && rankA->second != rankB->second ? rankA->second < rankB->second : a < b;
}

bool lessByLocalizedName(const std::string& a, const std::string& b)
{
    const Localization* texts = Localization::instance();
    if (!texts)
        return a < b;
    const LetterMap& letters = texts->getLetterMap();
    return texts->getSortOrder().less(letters.apply(texts->getString(a)), letters.apply(texts->getString(b)));
}
