#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

class TouchArea;

/// Dialog that asks the player to confirm a price, or to choose a quantity. For a quantity, set `onChangePrice` before calling
/// `OnOpen`.
class InterPriceMessage : public NGUIBehaviour
{
public:
    struct PriceData
    {
        eSHOP_PRICE_TYPE priceType{};
        std::string priceText; // empty: no price in this currency
        bool enabled = true;   // the player can pay
    };
    class PriceInfo : public Component
    {
    public:
        Ref<Sprite> spritePrice;
        Ref<Label> labelPrice;
        LAYOUT_FIELDS(spritePrice, labelPrice)

        void Show(eSHOP_PRICE_TYPE priceType, const std::string& text);
    };

    Ref<Input> input; // quantity
    Ref<Label> labelMessage;
    Ref<Table> table; // everything above the buttons
    std::array<Ref<PriceInfo>, 3> priceInfo;
    Ref<Button> buttonOk;

    /// Runs when the player confirms. Receives the chosen quantity, or 0 if the dialog does not ask for one.
    Callback<void(int32_t)> onDone;
    /// Returns the price of a quantity in each currency. Must return at least two entries; an entry without `priceText` is
    /// hidden.
    Callback<std::vector<PriceData>(int32_t)> onChangePrice;

    void OnOpen(uint32_t priceType, uint32_t price, const std::string& text);
    /// Asks for a quantity in steps of `step`, up to `maxCount`. `maxCount` must be a positive multiple of `step`.
    void OnOpen(int32_t step, int32_t maxCount);
    void OnClose(bool bBack) override;

    /// Limits `newCount` to the allowed range, rounds it down to a multiple of `step`, and shows it as the quantity. Returns
    /// the shown quantity.
    int32_t UpdateData(int64_t newCount);
    void OnAdd();
    void OnSubtract();
    void OnOK();

    LAYOUT_FIELDS(input, labelMessage, table, priceInfo, buttonOk)
    LAYOUT_HANDLERS(OnAdd, OnSubtract, On(buttonOk, OnOK))

protected:
    void created() override;

private:
    using NGUIBehaviour::OnOpen;
    void Clear();
    std::optional<int32_t> Count() const;
    void OnChange();
    void InvokeChange();

    int32_t step = 1, maxCount = 0;
    Ref<TouchArea> pressed_; // button that opened the dialog; blocked until the reply to the resulting request
};
