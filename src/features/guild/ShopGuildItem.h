#pragma once

#include "engine/Layout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

struct _TABLE_GUILD_STORE;

/// Goods in the guild shop.
class ShopGuildItem : public Component
{
public:
    const _TABLE_GUILD_STORE* tbl = nullptr;

    void SetData(const _TABLE_GUILD_STORE& tbl);
    /// How many the player has bought, and when he can buy more.
    void UpdateLimitInfo();
    void OnBuy();
    /// Whether the player may buy it, and can pay it. If not, he hears of it.
    static bool CheckBuyCondition(const _TABLE_GUILD_STORE& tbl);

    Ref<Label> labelName;
    Ref<Sprite> spriteIcon;
    Ref<Label> labelCondition, labelLimit;
    Ref<Button> button;
    Ref<Sprite> spriteButtonIcon;
    Ref<Label> labelButtonValue, labelButtonText, labelBlock;

    LAYOUT_FIELDS(labelName, spriteIcon, labelCondition, labelLimit, button, spriteButtonIcon, labelButtonValue,
                  labelButtonText, labelBlock)
    LAYOUT_HANDLERS(On(button, OnBuy))

private:
    void ShowPrice();
    void ShowTag();
    void ShowButtonText(const std::string& text);
};
