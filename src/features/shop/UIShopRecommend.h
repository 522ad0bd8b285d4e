#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// What the shop recommends: costumes, and what sells best.
class UIShopRecommend : public UIInternalBase
{
public:
    void OnOpen() override { UNBUILT(); }
};
