#pragma once

#include "features/shop/UIShopClothes.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Costumes window: owned costumes, costumes for sale, and the costume book.
class InterShopClothes : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 34; // of the costume book
    Ref<UITitlebar> uiTitlebar;
    Ref<UIShopClothes> uiShopClothes;

    void OnOpen() override;
    void OnOpenFromBook() { OnOpen(); }
    void OnClose(bool bBack) override;
    void Repaint() override;
    void UpdateMyAbilities() override;
    void UpdateCloth();

    LAYOUT_FIELDS(uiTitlebar, uiShopClothes)

protected:
    void started() override;
};
