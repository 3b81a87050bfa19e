#pragma once

class TiXmlElement;

// A part of a game's save.
class IHOGSerialize
{
public:
    virtual ~IHOGSerialize() = default;
    virtual void serialize(TiXmlElement& element) const = 0;
    virtual void deserialize(const TiXmlElement* element) = 0;    // null: the save knows nothing of it
};
