/*
 * Checks the quantity question on its own, without a window that asks it. The fixture opens it for
 * a stack of 7 teas, and its callback collects each confirmed serial and count in a list. Buttons,
 * typed text and the slider all change one quantity, from which the prices follow.
 */
#include "features/items/InterSubQuestMsg02.h"
#include "../../world/InZone.h"
#include "player/GameData.h"
#include "player/Items.h"

class QuantityTest : public InZone
{
protected:
    Ref<InterSubQuestMsg02> question = NGUIManager::instance()->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true);
    Held<_ITEM_DATA> tea = std::make_shared<_ITEM_DATA>();
    std::vector<std::pair<int32_t, int32_t>> answers;

    QuantityTest()
    {
        Set(*tea, 10002, 7); // sold for 6 each
        tea->nSerial = 55;
    }
    // The price matters to the exchange question; the sale takes its 6 per piece from the item.
    void ask(InterSubQuestMsg02::MessageType type, int32_t price = 1)
    {
        question->Open(
            type, tea, [this](int32_t serial, int32_t count) { answers.emplace_back(serial, count); }, 0, price);
        run(0.1);
    }
    std::string amount() const { return question->inputAmount->text(); }
    void type(const std::string& text)
    {
        // Emptying the field first makes the typed text replace the old quantity instead of
        // extending it.
        question->inputAmount->setWithoutNotice("");
        Pilot::type("InterQuestMessage_02.inputAmount", text);
        run(0.1);
    }
};

TEST_F(QuantityTest, AcceptsQuantityWithinStack)
{
    ask(InterSubQuestMsg02::Sell);
    // A sale starts with the whole stack: 7 * 6 = 42.
    EXPECT_EQ(amount() + " " + question->labelMoney->text(), "7 42");
    Pilot::press("InterQuestMessage_02.btnMinus");
    EXPECT_EQ(amount() + " " + question->labelMoney->text(), "6 36");
    // Input is clamped to 1..7, even when the number does not fit into 32 bits.
    for (const auto& [typed, shown] : {std::pair("3", "3"), {"0", "1"}, {"-2", "1"}, {"12", "7"}, {"99999999999", "7"}})
    {
        type(typed);
        EXPECT_EQ(amount(), shown) << typed;
    }
    question->slider->setValue(0.45f); // simulates dragging
    EXPECT_EQ(amount(), "3");
    // Continues from the slider's 3, so 4 pieces are confirmed.
    Pilot::press("InterQuestMessage_02.btnPlus");
    Pilot::press("InterQuestMessage_02.btnSell");
    EXPECT_EQ(answers, (std::vector{std::pair(55, 4)}));
    EXPECT_FALSE(question->IsOpened());

    ask(InterSubQuestMsg02::Use);
    EXPECT_EQ(amount(), "1");
    Pilot::press("InterQuestMessage_02.btnMax");
    EXPECT_EQ(amount(), "7");
    Pilot::press("InterQuestMessage_02.OnButtonClose");
    // Closing the window gives no answer, so only the sale is in the list.
    EXPECT_EQ(answers.size(), 1u);
}

TEST_F(QuantityTest, ShowsExchangePriceAndRewardQuantity)
{
    ask(InterSubQuestMsg02::Exchange, 1'500'000'000);
    Pilot::press("InterQuestMessage_02.btnPlus");
    // 2 * 1,500,000,000 exceeds the 32-bit range, so the total needs a wider type.
    EXPECT_EQ(question->labelExchangeMoney->text(), "3,000,000,000");

    ask(InterSubQuestMsg02::Reward);
    EXPECT_EQ(amount(), "1");
    Pilot::press("InterQuestMessage_02.btnMinus");
    // A reward may go down to 0, unlike the sale above, but 0 cannot be confirmed.
    EXPECT_EQ(amount(), "0");
    EXPECT_FALSE(question->btnSell->isEnabled());
}
