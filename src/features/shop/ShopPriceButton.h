#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

/// Button for buying a costume or an effect, or for extending an effect. Shows the price or a remaining time.
class ShopPriceButton : public Button
{
public:
    /// Shows a price, in red if `canPay` is false. `oldPrice`: regular price during a sale, else 0.
    void ShowPrice(uint32_t priceType, double price, double oldPrice = 0, bool canPay = true);
    void ShowTime(TimeSpan left);
    /// Asks the player to confirm a purchase for `price`. Calls `whenAgreed` if the player agrees.
    static void Ask(const std::string& name, const std::string& description, const std::string& price,
                    Action whenAgreed);

    Ref<GameObject> goPrice;
    Ref<Sprite> sprite; // currency
    Ref<Label> labelPriceCur, labelPriceOld, labelRemainTime;

    LAYOUT_FIELDS(goPrice, sprite, labelPriceCur, labelPriceOld, labelRemainTime)
};
