#pragma once

#include "core/Factory.h"
#include "hog/model/IHOGSerialize.h"

#include <string>
#include <vector>

// "hog_object": something in the picture, drawn by the layer of the same name.
// <Object class="hog_item" name="key"><Clicker/><Fly file="hog/key.png"/></Object>
class HOGObject : public im::FactoryObject, public IHOGSerialize
{
public:
    enum State
    {
        Present = 1,
        ToFind = 2,
        Found = 3,
        Done = 5    // in old saves: as good as found
    };

    virtual void load(const TiXmlElement* element);
    void serialize(TiXmlElement& element) const override;
    void deserialize(const TiXmlElement* element) override;

    bool isFound() const { return state == Found || state == Done; }

    std::string name;
    std::string flyFile;     // the picture that flies to the task; "": the thing itself does
    bool clicker = false;    // can be tapped
    int state = Present;
};

// "hog_item": one that can be asked for, by its word, its outline or the elements that make it.
// <Contours file="hog/key_outline.png"/><World>ELE_KEY</World><Reaction>fire,metal,?</Reaction>
class HOGItemObject : public HOGObject
{
public:
    void load(const TiXmlElement* element) override;
    void serialize(TiXmlElement& element) const override;
    void deserialize(const TiXmlElement* element) override;

    std::string contoursFile;
    std::string worldText;    // the word, a key; without one the name serves
    std::vector<std::string> reactions;
    bool onBoard = false;    // listed at the moment
};
