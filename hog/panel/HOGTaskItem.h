#pragma once

#include "core/Factory.h"
#include "ui/Widget.h"
#include "ui/animation/EffectorChain.h"

#include <string>

class HOGItemObject;

// Something to find, as the task lists it. Its look is a layout file.
class HOGTaskItem : public Widget
{
public:
    HOGTaskItem(HOGItemObject& object, const std::string& layoutFile);

    virtual void showDisabled();    // found earlier
    virtual void disable();         // found: fades and stays, then sends "e_item_disabled"
    virtual void hide();            // found: makes room for another one, then sends "e_item_hide"
    void update(double elapsedMs) override;

    // Of both events.
    struct EventItemData : im::FactoryObject
    {
        explicit EventItemData(HOGTaskItem* item) : item(item) {}
        WidgetPointer<HOGTaskItem> item;
    };

    HOGItemObject& object;    // the game's
    int index = 0;            // of its cell

private:
    uint32_t getBoardColor(const std::string& property) const;
    void sendAfterwards(const std::string& event);

    EffectorChain effects;
    bool disabled = false;
};

class HOGWordItem : public HOGTaskItem
{
public:
    explicit HOGWordItem(HOGItemObject& object);
    void willAppear() override;
};

class HOGSilhouetteItem : public HOGTaskItem
{
public:
    explicit HOGSilhouetteItem(HOGItemObject& object);
    void willAppear() override;
};

// The elements that make the thing, and a question mark until it has been found.
class HOGReactionItem : public HOGTaskItem
{
public:
    explicit HOGReactionItem(HOGItemObject& object);
    void willAppear() override;
    void showDisabled() override;
    void disable() override;
    void hide() override;

private:
    void buildSlots();
    void revealResult();
};
