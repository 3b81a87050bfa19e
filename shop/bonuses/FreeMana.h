#pragma once

#include "goods/ManaSale.h"

// The shop's gifts and the wheel of fortune.
class FreeMana : public FreeManaSource
{
public:
    std::string findScreen() const override;
};
