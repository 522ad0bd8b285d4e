#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Slider.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"

class TouchArea;

/// Asks how many of a stack.
///
///     const auto window = NGUIManager::instance()->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true);
///     window->Open(InterSubQuestMsg02::Use, itemData, {this, send});
class InterSubQuestMsg02 : public NGUIBehaviour
{
public:
    enum MessageType : int32_t { Use, Sell, Exchange, Reward };
    /// Hears the item's serial and how many, unless the player closes it. `maxCount` 0: all that there are;
    /// `exchangeMoneyPiece`: the price of one from another player.
    void Open(MessageType messageType, const Held<_ITEM_DATA>& Data, Callback<void(int32_t, int32_t)> callbackResult,
              int32_t maxCount = 0, int32_t exchangeMoneyPiece = 1);

    Ref<Label> labelTitle, labelText1, labelText2;
    Ref<IconSlot> iconSlot;
    Ref<Label> labelInfo;   // its name
    Ref<Label> labelAmount; // how many there are
    Ref<Input> inputAmount; // how many it shall be
    Ref<Slider> slider;
    Ref<GameObject> goSell, goExchangeBuy; // what is said of prices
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
    Held<_ITEM_DATA> itemData; // as it was when it was asked
    MessageType messageType = Use;
    int32_t nAmount = 1, maxCount = 1, nSellPrice = 0;
    Ref<TouchArea> pressed_; // whose press asks this; it awaits the reply to what the answer requests
};
