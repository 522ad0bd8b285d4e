/*
 * Declares a dialog that keeps one item and a quantity as its state. The widget handlers change
 * the quantity through ChangeQuantity(), and OnButtonDone() sends the result with the price from
 * the text field.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Slider.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

#include <optional>

/// Dialog for offering an item in the exchange. Asks for the quantity and the unit price.
class UIExchangeSellRegister : public UIInternalBase
{
public:
    // Starts at quantity 1 with the price from the item table. Call it before the other handlers
    // can run.
    void OnOpen(const Held<_ITEM_DATA>& itemData);
    void OnButtonDone();
    void OnButtonCancel();
    void OnChangePriceInput();
    void OnChangeQuantityInput();
    void OnChangeQuantitySlider();
    void OnChangeQuantityMinus();
    void OnChangeQuantityPlus();

    Ref<IconSlot> iconSlot;
    Opt<Label> marketPriceLow, marketPriceHight, marketPriceLowCount, marketPriceCount;
    Ref<Input> inputSellPrice; // unit price
    // Disabled for a single item, whose slider and buttons are hidden as well.
    Ref<Input> inputSellQuantity;
    // Share of the stack, not a number of pieces.
    Ref<Slider> sliderQuantity;
    Ref<Label> labelPrice; // total price
    Opt<Label> labelCommission;
    Ref<Button> buttonDone, buttonMinus, buttonPlus;
    Held<_ITEM_DATA> itemData;
    // At least 1 and at most the size of the stack.
    int32_t quantity = 1;

    LAYOUT_FIELDS(iconSlot, marketPriceLow, marketPriceHight, marketPriceLowCount, marketPriceCount, inputSellPrice,
                  inputSellQuantity, sliderQuantity, labelPrice, labelCommission, buttonDone, buttonMinus, buttonPlus)
    LAYOUT_HANDLERS(On(buttonDone, OnButtonDone), OnButtonCancel, On(buttonMinus, OnChangeQuantityMinus),
                    On(buttonPlus, OnChangeQuantityPlus), On(sliderQuantity, OnChangeQuantitySlider))

protected:
    void created() override;

private:
    using UIInternalBase::OnOpen;
    // Limits the quantity, then updates the field, the total and the slider.
    void ChangeQuantity(int32_t newQuantity);
};
