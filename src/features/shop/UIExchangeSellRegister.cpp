/*
 * Lets the player set the quantity and unit price of one item and sends the offer. The text field,
 * the slider and the two buttons all lead to ChangeQuantity(), which limits the value and writes
 * it back to the widgets without notice, so that they do not trigger each other. OnOpen() with an
 * item has to run first, because the handlers dereference `itemData`.
 */
#include "features/shop/UIExchangeSellRegister.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "features/shop/InterExchange.h"
#include "net/protocol/packets/Auction.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

#include <charconv>

namespace
{
/// Returns the number in a text field. Null if the text is not a valid `int32_t`.
std::optional<int32_t> numberIn(const Input& input)
{
    const std::string& text = input.text();
    int32_t number = 0;
    // The whole text has to be used up: "12a" stops at the letter and gives null, as do an empty
    // text and "3000000000", which exceeds the type.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}
} // namespace

void UIExchangeSellRegister::created()
{
    for (const auto& label : {marketPriceLow, marketPriceHight, marketPriceLowCount, marketPriceCount})
        label->setText("0");
    inputSellPrice->onChange.add(this, &UIExchangeSellRegister::OnChangePriceInput);
    inputSellQuantity->onChange.add(this, &UIExchangeSellRegister::OnChangeQuantityInput);
}

void UIExchangeSellRegister::OnOpen(const Held<_ITEM_DATA>& item)
{
    OnOpen();
    itemData = item;
    iconSlot->SetItemIcon(itemData);
    const bool isStack = itemData->nCount > 1;
    inputSellQuantity->setEnabled(isStack);
    for (const Ref<Component>& part :
         {Ref<Component>(sliderQuantity), Ref<Component>(buttonMinus), Ref<Component>(buttonPlus)})
        UICommon::Show(part, isStack);
    // Has to precede ChangeQuantity(), which reads the price back from this field to calculate the
    // total.
    inputSellPrice->setWithoutNotice(std::to_string(rowOf(*itemData)->dwAuctionGold));
    ChangeQuantity(1);
}

void UIExchangeSellRegister::ChangeQuantity(int32_t newQuantity)
{
    // The inner maximum keeps the upper limit at 1 or more, as std::clamp() needs a valid range.
    // For a stack of 20, 25 becomes 20 and 0 becomes 1.
    quantity = std::clamp(newQuantity, 1, std::max(1, itemData->nCount));
    // Uses 64 bits, because 2,000,000 gold times 2,000 pieces exceeds `int32_t`. An unreadable
    // price counts as the price from the item table.
    const int64_t price = numberIn(*inputSellPrice).value_or(rowOf(*itemData)->dwAuctionGold);
    inputSellQuantity->setWithoutNotice(std::to_string(quantity));
    labelPrice->setText(UICommon::GetDigitNumber(price * quantity));
    // The slider holds the share of the stack: 5 of 20 gives 0.25, which OnChangeQuantitySlider()
    // turns back into 5.
    sliderQuantity->setWithoutNotice(static_cast<float>(quantity) / static_cast<float>(itemData->nCount));
}

// The quantity stays the same; the call recalculates the total.
void UIExchangeSellRegister::OnChangePriceInput() { ChangeQuantity(quantity); }
void UIExchangeSellRegister::OnChangeQuantityInput()
{
    // Leaves an unreadable text alone, so the player can empty the field before typing a new
    // number.
    if (const auto number = numberIn(*inputSellQuantity)) ChangeQuantity(*number);
}
void UIExchangeSellRegister::OnChangeQuantitySlider()
{
    // Rounds to the nearest piece: 0.33 of 20 is 6.6 and becomes 7. At the left end the result 0
    // is raised to 1.
    ChangeQuantity(
        static_cast<int32_t>(std::nearbyint(sliderQuantity->value() * static_cast<float>(itemData->nCount))));
}
void UIExchangeSellRegister::OnChangeQuantityMinus() { ChangeQuantity(quantity - 1); }
void UIExchangeSellRegister::OnChangeQuantityPlus() { ChangeQuantity(quantity + 1); }

void UIExchangeSellRegister::OnButtonDone()
{
    const auto price = numberIn(*inputSellPrice);
    // Without a readable price nothing is sent and the dialog stays open.
    if (!price) return;
    // Captures nothing from the dialog, which closes before the reply is handled. The exchange
    // window may be gone by then too, hence the null check.
    const auto offered = [](const auto& reply) {
        UpdateItemData(user(), reply->RegistItem);
        CoroutineAgent::OnNextFrameRoutine([] {
            const auto window = NGUIManager::instance()->GetUI<InterExchange>(NGType::Exchange, false);
            if (window) window->uiExchangeSell->RefreshAuctionLog();
        });
    };
    packets().Send_ReqRegistAuctionItem(covered(offered), itemData->nSerial, quantity, *price);
    OnClose();
}

void UIExchangeSellRegister::OnButtonCancel() { OnClose(); }
