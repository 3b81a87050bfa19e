#include "online/promo/PromoOperator.h"

#include "core/JsonDocument.h"
#include "core/Random.h"
#include "online/promo/PromoManager.h"

#include <algorithm>

PromoItem::PromoItem(const Promo& source) : promo(&source)
{
    const JsonDocument document(source.text);
    verticalPriority = static_cast<int>(document.child("vertical_priority").asInt());
    horizontalPriority = static_cast<int>(document.child("horizontal_priority").asInt());
    const JsonNodeRef content = document.child("content");
    if (!content.isArray())
        return;
    for (const JsonNodeRef entry : content.children())
    {
        const auto read = [&](const char* name) { return entry.child(name).asString(); };
        const std::string type = read("type"), name = read("name");
        if (type == "file")
            files[name] = source.findFile(read("path") + read("filename"));
        else if (type == "text")
            texts[name] = read("text");
        else if (type == "url" && name == "promo_link")
        {
            url = read("url");
            link = {read("platform"), read("store"), read("game_type"), read("game_id")};
        }
    }
}

const PromoFile* PromoItem::getFile(const std::string& name) const
{
    const auto found = files.find(name);
    return found != files.end() && found->second && found->second->isPresent() ? found->second : nullptr;
}

std::string PromoItem::getText(const std::string& name) const
{
    const auto found = texts.find(name);
    return found == texts.end() ? "" : found->second;
}

void PromoOperator::refresh()
{
    items.clear();
    for (const std::string& type : types)
        for (const Promo* promo : getPromotions()->getPromos(type))
            items.push_back(std::make_unique<PromoItem>(*promo));
    orderItems(items);
    if (!items.empty())
        rememberedId = items.back()->promo->id;
}

void PromoOperator::orderItems(PromoItems& items)
{
    std::ranges::stable_sort(items, std::greater(), [](const auto& item) { return item->verticalPriority; });
    for (auto place = items.begin(); place != items.end(); ++place)
    {
        std::vector<int> weights;
        for (auto item = place; item != items.end() && (*item)->verticalPriority == (*place)->verticalPriority; ++item)
            weights.push_back((*item)->horizontalPriority);
        if (const int drawn = randomByWeight(weights); drawn > 0)
            std::rotate(place, place + drawn, place + drawn + 1);
    }
}

bool PromoOperator::hasImageFiles(const PromoItem& item) const
{
    return std::ranges::all_of(pictures, [&item](const std::string& name) { return item.getFile(name); });
}

bool PromoOperator::hasAnyImage() const
{
    return findNext();
}

PromoItem* PromoOperator::findNext(const Condition& suits) const
{
    const auto found =
        std::ranges::find_if(items, [&](const auto& item) { return (!suits || suits(*item)) && hasImageFiles(*item); });
    return found == items.end() ? nullptr : found->get();
}

void PromoOperator::moveToEnd(const PromoItem& item)
{
    const auto place = std::ranges::find(items, &item, &std::unique_ptr<PromoItem>::get);
    if (place != items.end())
        std::rotate(place, place + 1, items.end());
}

void PromoOperator::reorderAfter(const PromoItem& item)
{
    if (item.promo->id != rememberedId)
        return;
    orderItems(items);
    rememberedId = items.back()->promo->id;
}

PromoItem* PromoOperator::takeNext(const Condition& suits)
{
    PromoItem* const next = findNext(suits);
    if (next)
    {
        moveToEnd(*next);
        reorderAfter(*next);
    }
    return next;
}

template <class Operator> static Operator* getOperator()
{
    PromoManager* const manager = getPromotions();
    return manager ? manager->getOperator<Operator>() : nullptr;
}

MainMenuPromoOperator* MainMenuPromoOperator::instance()
{
    return getOperator<MainMenuPromoOperator>();
}

ArtefactPromoOperator* ArtefactPromoOperator::instance()
{
    return getOperator<ArtefactPromoOperator>();
}

EpisodePromoOperator* EpisodePromoOperator::instance()
{
    return getOperator<EpisodePromoOperator>();
}

PromoItem* EpisodePromoOperator::nextItem(const std::string& type)
{
    return takeNext([&type](const PromoItem& item)
                    { return item.promo->type == type || item.promo->type == "episodes_all"; });
}
