#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

/// Buy button for a costume or an effect. Shows the price, or the time until it is available.
class ShopPriceButton : public Button
{
public:
    /// Shows a price, in red if `canPay` is false. `oldPrice`: regular price during a sale, else 0.
    void ShowPrice(uint32_t priceType, double price, double oldPrice = 0, bool canPay = true);
    void ShowTime(TimeSpan left);
    /// Asks for a confirmation. `price`: text of ShopItem::PriceText.
    static void Ask(const std::string& name, const std::string& description, const std::string& price,
                    Action whenAgreed);

    Ref<GameObject> goPrice;
    Ref<Sprite> sprite; // currency
    Ref<Label> labelPriceCur, labelPriceOld, labelRemainTime;

    LAYOUT_FIELDS(goPrice, sprite, labelPriceCur, labelPriceOld, labelRemainTime)
};
