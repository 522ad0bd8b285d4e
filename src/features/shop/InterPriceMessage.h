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

/// Dialog that asks the player to pay a price:
///
///     const auto question = NGUIManager::instance()->GetUI<InterPriceMessage>(NGType::PriceMessage, true);
///     question->OnOpen(row->dwPriceType, price, TableHelper::GetString(questionText));
///     question->onDone = {this, [this](int32_t) { Send_ReqItemRandomChange(); }};
///
/// Or for a quantity, with its prices:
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

    /// Called after confirmation, with the quantity, or 0 if the dialog only asked for a price.
    Callback<void(int32_t)> onDone;
    /// Returns the prices of a quantity. Must return at least two entries; those without a text cost nothing.
    Callback<std::vector<PriceData>(int32_t)> onChangePrice;

    void OnOpen(uint32_t priceType, uint32_t price, const std::string& text);
    /// Asks for a quantity up to `maxCount`, in multiples of `step`, which must not be 0.
    void OnOpen(int32_t step, int32_t maxCount);
    void OnClose(bool bBack) override;

    /// Rounds the quantity down to a valid one, at least `step`, shows it, and returns it.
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
