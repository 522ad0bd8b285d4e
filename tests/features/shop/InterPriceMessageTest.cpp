/*
 * Drives the purchase dialog as a player would: a test opens it with OnOpen, types or presses
 * through Pilot or Finger, lets time pass with run() and reads the texts back. The onDone callback
 * collects confirmed counts in `bought`, so an empty vector means that nothing was confirmed.
 * Tests with changing prices set onChangePrice before they open the dialog.
 */
#include "features/shop/InterPriceMessage.h"
#include "../../ui/Windows.h"
#include "engine/ui/Finger.h"
#include "Pilot.h"

class InterPriceMessageTest : public Windows
{
protected:
    Ref<InterPriceMessage> question = windows->GetUI<InterPriceMessage>(NGType::PriceMessage, true);
    std::vector<int32_t> bought;

    InterPriceMessageTest()
    {
        question->onDone = [this](int32_t count) { bought.push_back(count); };
    }

    /// Returns the visible prices with the names of their icons: "300 gold_1, 5 gem_1".
    std::string prices() const
    {
        std::string texts;
        for (const auto& price : question->priceInfo)
            if (price->isActive())
                texts +=
                    (texts.empty() ? "" : ", ") + price->labelPrice->text() + ' ' + price->spritePrice->spriteName();
        return texts;
    }
    void type(const std::string& text)
    {
        // Empties the field without a notice, so that the typed text is the one change the dialog
        // reacts to.
        question->input->setWithoutNotice("");
        Pilot::type("InterPriceMessage.input", text);
    }
};

TEST_F(InterPriceMessageTest, ReturnsConfirmedPriceOnly)
{
    question->OnOpen(2, 300, "Change the options?");
    run(0.1f);
    EXPECT_EQ(Pilot::text("InterPriceMessage.labelMessage"), "Change the options?");
    EXPECT_EQ(prices(), "300 gem_1");
    Pilot::press("InterPriceMessage.OnButtonClose");
    EXPECT_FALSE(question->IsOpened());
    EXPECT_TRUE(bought.empty());

    question->OnOpen(1, 7, "");
    Pilot::press("InterPriceMessage.buttonOk");
    EXPECT_FALSE(question->IsOpened());
    // One element with the value 0, not an empty vector: a fixed price has no quantity to report.
    EXPECT_EQ(bought, std::vector{0});
}

TEST_F(InterPriceMessageTest, RoundsQuantityToStepsAndUpdatesPrice)
{
    question->onChangePrice = [](int32_t count) {
        // An empty text hides a price, and its false flag then does not block payment. At 40 the
        // gold price becomes visible with a false flag, which disables the button.
        const std::string gold = count == 40 ? "[ff0000]1000" : "";
        return std::vector<InterPriceMessage::PriceData>{
            {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_DIAMOND, "", false},
            {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_GOLD, gold, false},
            {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_RUBY, std::to_string(count * 10), true}};
    };
    // Steps of 5 up to 40: 23 is rounded down to 20, 3 is raised to 5 and 999999 is cut to 40.
    question->OnOpen(5, 40);
    run(0.1f);
    EXPECT_EQ(question->input->text(), "5");
    EXPECT_EQ(prices(), "50 gem_1");

    struct
    {
        const char *typed, *quantity, *prices;
        bool canPay;
    } const cases[] = {{"23", "20", "200 gem_1", true},
                       {"3", "5", "50 gem_1", true},
                       {"999999", "40", "[ff0000]1000 gold_1, 400 gem_1", false},
                       {"-", "-", "0 gold_1, 0 gem_1", false}};
    for (const auto& [typed, quantity, shown, canPay] : cases) {
        type(typed);
        // The correction comes between 0.7 and 1.2 seconds after typing; until then the button
        // stays disabled.
        run(0.7f);
        EXPECT_EQ(question->input->text(), typed);
        EXPECT_FALSE(question->buttonOk->isEnabled()) << typed;
        run(0.5f);
        EXPECT_EQ(question->input->text(), quantity);
        EXPECT_EQ(prices(), shown);
        EXPECT_EQ(question->buttonOk->isEnabled(), canPay) << typed;
    }

    // The plus and minus buttons take effect at once.
    const auto quantityAfter = [&](const char* button, const std::string& before) {
        question->UpdateData(std::stoi(before));
        Finger().tap(question->input->object()->find(button));
        return question->input->text();
    };
    EXPECT_EQ(quantityAfter("buttonAdd", "40"), "40");
    EXPECT_EQ(quantityAfter("buttonSubtract", "5"), "5");
    EXPECT_EQ(quantityAfter("buttonAdd", "10"), "15");
    Pilot::press("InterPriceMessage.buttonOk");
    EXPECT_EQ(bought, std::vector{15});
}

TEST_F(InterPriceMessageTest, PendingInputDoesNotChangeNextPrice)
{
    question->onChangePrice = [](int32_t) { return std::vector<InterPriceMessage::PriceData>(3); };
    question->OnOpen(1, 10);
    type("4");
    question->OnClose(true);
    question->OnOpen(1, 300, "Pay?");
    // Waits longer than the correction delay, so input left over from the first opening would show
    // up as a wrong price.
    run(1.5f);
    EXPECT_EQ(prices(), "300 gold_1");
}
