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

/// Asks whether the player pays a price:
///
///     const auto question = NGUIManager::instance()->GetUI<InterPriceMessage>(NGType::PriceMessage, true);
///     question->OnOpen(row->dwPriceType, price, TableHelper::GetString(questionText));
///     question->onDone = {this, [this](int32_t) { Send_ReqItemRandomChange(); }};
///
/// Or how much he wants, with the prices of it:
///
///     question->onChangePrice = [stepsFor](int32_t count) { return pricesOf(stepsFor(count)); }; // before it opens
///     question->onDone = [stepsFor, actionDone](int32_t count) { buy(stepsFor(count), actionDone); };
///     question->OnOpen(inStep, static_cast<int32_t>(steps.size()) * inStep);
class InterPriceMessage : public NGUIBehaviour
{
public:
    struct PriceData
    {
        eSHOP_PRICE_TYPE priceType{};
        std::string priceText; // empty: nothing of this currency
        bool enabled = true;   // the player can pay it
    };
    class PriceInfo : public Component
    {
    public:
        Ref<Sprite> spritePrice;
        Ref<Label> labelPrice;
        LAYOUT_FIELDS(spritePrice, labelPrice)

        void Show(eSHOP_PRICE_TYPE priceType, const std::string& text);
    };

    Ref<Input> input; // the quantity
    Ref<Label> labelMessage;
    Ref<Table> table; // of all above the buttons
    std::array<Ref<PriceInfo>, 3> priceInfo;
    Ref<Button> buttonOk;

    /// The player agrees to this quantity; 0 for a mere price.
    Callback<void(int32_t)> onDone;
    /// At least two prices.
    Callback<std::vector<PriceData>(int32_t)> onChangePrice;

    void OnOpen(uint32_t priceType, uint32_t price, const std::string& text);
    /// Quantities are multiples of the step, and at least one step.
    void OnOpen(int32_t step, int32_t maxCount);
    void OnClose(bool bBack) override;

    /// Shows the nearest quantity that can be had, and returns it.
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
    Ref<TouchArea> pressed_; // whose press asks this; it awaits the reply to what the answer requests
};
