#pragma once

#include "core/PropertyContainer.h"

class TiXmlElement;

class ISerializable
{
public:
    virtual ~ISerializable() = default;
    virtual bool serialize(TiXmlElement* element) const = 0;
    virtual bool deserialize(const TiXmlElement* element) = 0;
};

// Properties in XML: <Properties><Property key="speed">2</Property>...
class StringStringProperty : public PropertyContainer, public ISerializable
{
public:
    bool serialize(TiXmlElement* element) const override;
    bool deserialize(const TiXmlElement* element) override;    // replaces all; false when there are none
};
