#pragma once

#include "features/shop/UIShopClothes.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Costumes: those that the player owns, and those for sale.
class InterShopClothes : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 34; // of the book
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
