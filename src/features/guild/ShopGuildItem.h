#pragma once

#include "engine/Layout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

struct _TABLE_GUILD_STORE;

/// List item of the guild shop.
class ShopGuildItem : public Component
{
public:
    const _TABLE_GUILD_STORE* tbl = nullptr;

    void SetData(const _TABLE_GUILD_STORE& tbl);
    /// Updates the button and the purchase limit. Disables the button if the limit is reached, or the guild's level is too low.
    void UpdateLimitInfo();
    void OnBuy();
    /// Whether the player's guild rank and balance permit the purchase. Shows a message about a missing permission or a low
    /// balance.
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
