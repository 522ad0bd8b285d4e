/*
 * Switches a shop button between a price and a remaining time, and builds the question that comes
 * before a purchase.
 */
#include "features/shop/ShopPriceButton.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/shop/InterShop.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/ShopPriceButton.json", ShopPriceButton)
}

void ShopPriceButton::ShowPrice(uint32_t priceType, double price, double oldPrice, bool canPay)
{
    goPrice->setActive(true);
    UICommon::Show(labelRemainTime, false);
    sprite->setSpriteName(InterShop::GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE(static_cast<int32_t>(priceType))));
    labelPriceCur->setText(UICommon::GetPrice(price, canPay));
    // Empty text removes the old price that an earlier call may have left on the same button.
    labelPriceOld->setText(oldPrice == 0 ? "" : "[s]" + UICommon::GetDigitNumber(oldPrice));
}

void ShopPriceButton::ShowTime(TimeSpan left)
{
    // Both Show methods set both parts, so they can follow each other in any order.
    goPrice->setActive(false);
    UICommon::Show(labelRemainTime, true);
    labelRemainTime->setText(UICommon::GetStringTimeSpanSimple(left));
}

void ShopPriceButton::Ask(const std::string& name, const std::string& description, const std::string& price,
                          Action whenAgreed)
{
    // ID of the text for the button that agrees.
    constexpr uint32_t buy = 611;
    MessageBox::Ask(StringMng::Format("{0}\n\n{1}\n\n{2}", name, description, price), std::move(whenAgreed),
                    TableHelper::GetString(buy));
}
