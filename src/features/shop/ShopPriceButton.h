#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

/// Buys a costume or an effect. It tells what that costs, or when it will be possible again.
class ShopPriceButton : public Button
{
public:
    /// `oldPrice`: 0 unless it is on sale. In red when the player cannot pay it.
    void ShowPrice(uint32_t priceType, double price, double oldPrice = 0, bool canPay = true);
    void ShowTime(TimeSpan left);
    /// Asks the player first. `price`: as ShopItem::PriceText writes it.
    static void Ask(const std::string& name, const std::string& description, const std::string& price,
                    Action whenAgreed);

    Ref<GameObject> goPrice;
    Ref<Sprite> sprite; // the currency
    Ref<Label> labelPriceCur, labelPriceOld, labelRemainTime;

    LAYOUT_FIELDS(goPrice, sprite, labelPriceCur, labelPriceOld, labelRemainTime)
};
