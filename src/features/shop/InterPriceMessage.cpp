/*
 * Runs one dialog in two modes: a message with a fixed price, or a quantity with prices that
 * follow it. Both OnOpen overloads open the window, reset it with Clear and then show what their
 * mode needs. A typed quantity goes through OnChange and, after a delay, InvokeChange, which
 * corrects it with UpdateData, asks onChangePrice for the prices and decides whether OK is
 * enabled. OnOK hands the result to onDone and closes.
 */
#include "features/shop/InterPriceMessage.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "engine/ui/Current.h"
#include "features/shop/InterShop.h"
#include "ui/UICommon.h"

#include <charconv>

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterPriceMessage.prefab", InterPriceMessage)
using PriceInfo = InterPriceMessage::PriceInfo;
PART("UI/Parts/PriceInfo.json", PriceInfo)
} // namespace

void InterPriceMessage::PriceInfo::Show(eSHOP_PRICE_TYPE priceType, const std::string& text)
{
    object()->setActive(!text.empty());
    labelPrice->setText(text);
    spritePrice->setSpriteName(InterShop::GetSpriteNameOfPriceType(priceType));
}

// ---- Opening and closing

void InterPriceMessage::created() { input->onChange.add(this, &InterPriceMessage::OnChange); }

void InterPriceMessage::Clear()
{
    // Drops a delayed InvokeChange left from earlier typing, which would otherwise change the
    // prices and the OK button of the new dialog.
    CancelCalls(this);
    pressed_ = Current<TouchArea>::get();
    buttonOk->setEnabled(true);
    input->object()->setActive(false);
    labelMessage->object()->setActive(false);
    for (const auto& price : priceInfo) {
        price->labelPrice->setText("0");
        price->object()->setActive(price == priceInfo[0]);
    }
    table->repositionLater();
}

void InterPriceMessage::OnOpen(uint32_t priceType, uint32_t price, const std::string& text)
{
    OnOpen();
    Clear();
    labelMessage->object()->setActive(true);
    labelMessage->setText(text);
    priceInfo[0]->Show(static_cast<eSHOP_PRICE_TYPE>(priceType), UICommon::GetDigitNumber(price));
}

void InterPriceMessage::OnOpen(int32_t step, int32_t maxCount)
{
    OnOpen();
    Clear();
    this->step = step;
    this->maxCount = maxCount;
    input->object()->setActive(true);
    UpdateData(step);
    InvokeChange();
}

void InterPriceMessage::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterPriceMessage::OnOK()
{
    // Makes the opening button current again while onDone runs, so that a request sent there is
    // tied to that button and not to OK. It must be set before the call.
    const Current<TouchArea> pressed(pressed_);
    onDone(input->object()->isOn() ? Count().value_or(0) : 0);
    OnClose(false);
}

// ---- Quantity

std::optional<int32_t> InterPriceMessage::Count() const
{
    const std::string& text = input->text();
    int32_t count = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
    // The whole text must be a number: empty text, "12a" and values beyond 32 bits give null. "-5"
    // does parse; UpdateData then raises it to the minimum.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return count;
}

int32_t InterPriceMessage::UpdateData(int64_t newCount)
{
    if (step != 0) newCount -= newCount % step;
    // The lower bound is applied last. With step 10 and maximum 50, 37 becomes 30, 75 becomes 70
    // and then 50, and 4 becomes 0 and then 10.
    const auto count = static_cast<int32_t>(std::max<int64_t>(std::min<int64_t>(newCount, maxCount), step));
    input->setWithoutNotice(std::to_string(count));
    return count;
}

/// Disables the OK button while the player types.
void InterPriceMessage::OnChange()
{
    buttonOk->setEnabled(false);
    if (!Count())
        for (const auto& price : priceInfo) price->labelPrice->setText("0");
    // Restarts the delay at each change, so the prices are requested once, after the typing stops.
    CancelCalls(this);
    CallAfter(1, {this, &InterPriceMessage::InvokeChange});
}

void InterPriceMessage::InvokeChange()
{
    const auto typed = Count();
    // Without a valid number, OK keeps the disabled state set by OnChange.
    if (!typed) return;
    const auto prices = onChangePrice(UpdateData(*typed));
    if (prices.size() < 2) return;
    bool canPay = true;
    for (size_t i = 0; i < std::min(prices.size(), priceInfo.size()); ++i) {
        priceInfo[i]->Show(prices[i].priceType, prices[i].priceText);
        // One price that the player cannot pay disables OK; hidden entries do not count.
        canPay &= prices[i].priceText.empty() || prices[i].enabled;
    }
    buttonOk->setEnabled(canPay);
    table->repositionLater();
}

void InterPriceMessage::OnAdd()
{
    // Added in 64 bits, because a typed 2,147,483,647 plus a step would overflow before UpdateData
    // can limit it.
    if (const auto count = Count()) UpdateData(int64_t(*count) + step);
    InvokeChange();
}

void InterPriceMessage::OnSubtract()
{
    // At the minimum this changes nothing: 10 minus a step of 10 is 0, which UpdateData raises to
    // 10 again.
    if (const auto count = Count()) UpdateData(int64_t(*count) - step);
    InvokeChange();
}
