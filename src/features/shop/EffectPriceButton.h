#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

/// Tells what an effect costs, or how long it lasts.
class EffectPriceButton : public Button
{
public:
    /// `oldPrice`: 0 unless it is on sale.
    void ShowPrice(uint32_t priceType, uint32_t price, uint32_t oldPrice);
    void ShowTime(TimeSpan left);

    Ref<GameObject> goPrice;
    Ref<Sprite> sprite; // the currency
    Ref<Label> labelPriceCur, labelPriceOld, labelRemainTime;

    LAYOUT_FIELDS(goPrice, sprite, labelPriceCur, labelPriceOld, labelRemainTime)
};
