#pragma once

#include "features/shop/UIShop.h"
#include "ui/NGUIBehaviour.h"

/// The shop.
class InterShop : public NGUIBehaviour
{
public:
    Ref<UIShop> uiShop;
};
