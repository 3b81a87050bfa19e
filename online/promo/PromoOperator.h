#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

struct Promo;
struct PromoFile;

struct PromoLink    // the product that is told of
{
    std::string platform, store, gameType, gameId;
};

// A promotion as one place of the game shows it. Its files and texts go by the names that the server gives them.
struct PromoItem
{
    explicit PromoItem(const Promo& promo);
    const PromoFile* getFile(const std::string& name) const;    // null when there is none, or not yet
    std::string getText(const std::string& name) const;
    const std::string& getUrl() const { return url; }

    int verticalPriority = 0;      // the higher ones come first
    int horizontalPriority = 0;    // among equals: how likely it comes soon
    const Promo* promo;
    std::map<std::string, const PromoFile*> files;
    std::map<std::string, std::string> texts;
    std::string url;
    PromoLink link;
};
using PromoItems = std::vector<std::unique_ptr<PromoItem>>;

// Hands out the promotions of some types in turn, those whose pictures are there.
class PromoOperator
{
public:
    PromoOperator(std::vector<std::string> types, std::vector<std::string> pictures)
        : types(std::move(types)), pictures(std::move(pictures))
    {
    }
    virtual ~PromoOperator() = default;

    virtual void refresh();    // there are other promotions
    bool hasAnyImage() const;
    const PromoFile* getPicture(const PromoItem& item) const { return item.getFile(pictures.front()); }
    static void orderItems(PromoItems& items);

protected:
    using Condition = std::function<bool(const PromoItem&)>;
    bool hasImageFiles(const PromoItem& item) const;
    PromoItem* findNext(const Condition& suits = nullptr) const;
    void moveToEnd(const PromoItem& item);
    void reorderAfter(const PromoItem& item);    // once the last one has had its turn
    PromoItem* takeNext(const Condition& suits = nullptr);

private:
    std::vector<std::string> types;
    std::vector<std::string> pictures;    // that an item needs; the first is the one to show
    PromoItems items;
    int rememberedId = 0;    // of the promotion that stood last
};

class MainMenuPromoOperator : public PromoOperator
{
public:
    static MainMenuPromoOperator* instance();    // null without a server, as all of them
    MainMenuPromoOperator() : PromoOperator({"main_menu"}, {"main_menu_promo_image"}) {}
    PromoItem* nextItem() { return takeNext(); }
};

class ArtefactPromoOperator : public PromoOperator
{
public:
    static ArtefactPromoOperator* instance();
    ArtefactPromoOperator() : PromoOperator({"artefact"}, {"artefact_promo_image"}) {}
    PromoItem* nextItem() { return takeNext(); }
};

class EpisodePromoOperator : public PromoOperator
{
public:
    static EpisodePromoOperator* instance();
    EpisodePromoOperator()
        : PromoOperator({"episodes_all", "episodes_episodes", "episodes_quests", "episodes_puzzles"},
                        {"episode_promo_image"})
    {
    }
    PromoItem* nextItem(const std::string& type);    // of that type, or meant for all menus
};
