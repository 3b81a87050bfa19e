#include "online/promo/OutsideTexts.h"

#include "ui/widgets/Label.h"

void OutsideTexts::show(Widget& parent, const std::string& label, const std::string& text)
{
    auto* const place = text.empty() ? nullptr : parent.findChildOf<Label>(label);
    if (!place)
        return;
    own.try_emplace(place, place->isKey(), place->getText());
    place->setText(false, text);
}

void OutsideTexts::clear()
{
    for (const auto& [place, text] : own)
        place->setText(text.first, text.second);
    own.clear();
}
