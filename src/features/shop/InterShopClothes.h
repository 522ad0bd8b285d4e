#pragma once

#include "engine/Unbuilt.h"
#include "features/shop/UIShopClothes.h"
#include "ui/NGUIBehaviour.h"

/// Costumes: those that the player owns, and those for sale.
class InterShopClothes : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 34;
    Ref<UIShopClothes> uiShopClothes;
    /// Shows the book of costumes.
    void OnOpenFromBook() { UNBUILT(); }
};
