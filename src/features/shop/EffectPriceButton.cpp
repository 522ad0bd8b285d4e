#include "features/shop/EffectPriceButton.h"

#include "engine/LayoutBuilder.h"
#include "features/shop/InterShop.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/EffectPriceButton.json", EffectPriceButton)

std::string textOf(uint32_t price) { return UICommon::GetDigitNumber(static_cast<int32_t>(price)); }
} // namespace

void EffectPriceButton::ShowPrice(uint32_t priceType, uint32_t price, uint32_t oldPrice)
{
    goPrice->setActive(true);
    UICommon::Show(labelRemainTime, false);
    sprite->setSpriteName(InterShop::GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE(static_cast<int32_t>(priceType))));
    labelPriceCur->setText(textOf(price));
    labelPriceOld->setText(oldPrice == 0 ? "" : "[s]" + textOf(oldPrice));
}

void EffectPriceButton::ShowTime(TimeSpan left)
{
    goPrice->setActive(false);
    UICommon::Show(labelRemainTime, true);
    labelRemainTime->setText(UICommon::GetStringTimeSpanSimple(left));
}
