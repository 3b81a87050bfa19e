#pragma once

#include <string>
#include <vector>

class AlphabetWidget;
class Artifact;
class ElementSlot;
class Widget;

// The screen on which an artifact is put together, as its hints see it.
class IArtifactsLayout
{
public:
    virtual ~IArtifactsLayout() = default;
    virtual const Artifact* getArtifact() const = 0;    // there is one whenever a hint is used
    virtual const std::vector<ElementSlot*>& getSlots() const = 0;
    virtual AlphabetWidget* getAlphabet() const = 0;
    virtual Widget* getLayout() = 0;
    virtual void hideElements(const std::vector<std::string>& names) = 0;    // from the list, for this visit
};

// A hint on an artifact, called like the good that pays for it.
class ArtHintControl
{
public:
    ArtHintControl(const std::string& name, IArtifactsLayout& screen) : name(name), screen(screen) {}
    virtual ~ArtHintControl() = default;

    virtual std::string activate() = 0;    // "", or the text that says why it can't help
    virtual void deactivate() {}           // what is still to be seen of it goes

    const std::string name;

protected:
    IArtifactsLayout& screen;
};

// Takes half of the wrong elements from the list.
class FiftyFiftyHintControl : public ArtHintControl
{
public:
    explicit FiftyFiftyHintControl(IArtifactsLayout& screen) : ArtHintControl("ha_fifty_fifty", screen) {}
    std::string activate() override;
};

// Shows the group of each wanted element in the places that the screen has for it in "groups".
class GroupHintControl : public ArtHintControl
{
public:
    explicit GroupHintControl(IArtifactsLayout& screen) : ArtHintControl("ha_show_group", screen) {}
    std::string activate() override;
    void deactivate() override;

private:
    bool shown = false;
};

// Puts a wanted element into an empty slot.
class ElementHintControl : public ArtHintControl
{
public:
    explicit ElementHintControl(IArtifactsLayout& screen) : ArtHintControl("ha_show_ele", screen) {}
    std::string activate() override;
};
