#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Slider.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"

class TouchArea;

/// Dialog in which the player chooses a number of units of an item, for example how many to use:
///
///     const auto window = NGUIManager::instance()->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true);
///     window->Open(InterSubQuestMsg02::Use, itemData, {this, send});
class InterSubQuestMsg02 : public NGUIBehaviour
{
public:
    enum MessageType : int32_t { Use, Sell, Exchange, Reward };
    /// Opens the dialog. `callbackResult` gets the item's serial and the quantity, unless the player cancels. `maxCount` 0: the
    /// whole stack. `exchangeMoneyPiece`: unit price on the exchange.
    void Open(MessageType messageType, const Held<_ITEM_DATA>& Data, Callback<void(int32_t, int32_t)> callbackResult,
              int32_t maxCount = 0, int32_t exchangeMoneyPiece = 1);

    Ref<Label> labelTitle, labelText1, labelText2;
    Ref<IconSlot> iconSlot;
    Ref<Label> labelInfo;   // item name
    Ref<Label> labelAmount; // available quantity
    Ref<Input> inputAmount; // chosen quantity
    Ref<Slider> slider;
    Ref<GameObject> goSell, goExchangeBuy; // prices
    Ref<Label> labelMoney, labelExchangeMoneyPiece, labelExchangeMoney;
    Ref<Button> btnSell, btnMax, btnMinus, btnPlus;

    void OnSell();
    void OnMax();
    void OnMinus();
    void OnPlus();
    void OnChange();
    void OnChangeInputAmount();

    LAYOUT_FIELDS(labelTitle, labelText1, labelText2, iconSlot, labelInfo, labelAmount, inputAmount, slider, goSell,
                  goExchangeBuy, labelMoney, labelExchangeMoneyPiece, labelExchangeMoney, btnSell, btnMax, btnMinus,
                  btnPlus)
    LAYOUT_HANDLERS(On(btnSell, OnSell), On(btnMax, OnMax), On(btnMinus, OnMinus), On(btnPlus, OnPlus),
                    On(slider, OnChange))

protected:
    void created() override;

private:
    void SetAmount(int32_t amount);

    Callback<void(int32_t, int32_t)> callbackResult;
    Held<_ITEM_DATA> itemData; // copy from when the dialog opened
    MessageType messageType = Use;
    int32_t nAmount = 1, maxCount = 1, nSellPrice = 0;
    Ref<TouchArea> pressed_; // button that opened the dialog; blocked until the reply to the resulting request
};
