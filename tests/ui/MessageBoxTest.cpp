/*
 * Opens message boxes in various combinations and checks how they stack, how they close and which
 * answer their callbacks get. as() makes callbacks that write the box's name with "+" for yes or
 * "-" for no into one string, so a missing, doubled or wrong answer changes the comparison. A box
 * becomes visible only after some time has run, which is why the tests run briefly before they
 * look at boxes or press buttons.
 */
#include "ui/MessageBox.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Panel.h"
#include "Pilot.h"
#include "tables/TableHelper.h"
#include "ui/MessagePopup.h"
#include "Windows.h"

using Data = MessageBox::MessageData;

class MessageBoxTest : public Windows
{
protected:
    MessageBoxTest() { MessageBox::Inst(); }

    /// Returns the visible message boxes, oldest first.
    std::vector<Ref<MessagePopup>> boxes() const { return windows->managerCamera->getAllBelow<MessagePopup>(); }
    // Joins the visible messages with a space after each, so an empty result means that no box is
    // open, provided that messages are not empty themselves.
    std::string texts() const
    {
        std::string texts;
        for (const auto& box : boxes()) texts += box->labelMessage->text() + " ";
        return texts;
    }

    /// Returns a callback that appends `name` and the answer to `answers`.
    Callback<void(bool)> as(const std::string& name)
    {
        return [this, name](bool yes) { answers += name + (yes ? "+ " : "- "); };
    }
    std::string answers;
};

TEST_F(MessageBoxTest, NewBoxesOpenAboveOlderOnes)
{
    MessageBox::Set("first", as("first"));
    MessageBox::Set("second", as("second"), 0, MessageBox::BS_OKCANCEL, "A title");
    MessageBox::Set("top", {}, 0, MessageBox::BS_OK, {}, NGType::_AlwaysTop);
    run(0.1f);
    // Stops here on a mismatch, as the following lines access the boxes by index.
    ASSERT_EQ(texts(), "first second top ");
    auto depth = [&](size_t i) { return boxes()[i]->object()->get<Panel>()->depth(); };
    // A further box lies 3 above the one before it, while the box for _AlwaysTop gets a depth far
    // above both.
    EXPECT_EQ(depth(0), 120'003);
    EXPECT_EQ(depth(1), 120'006);
    EXPECT_EQ(depth(2), 131'003);
    EXPECT_EQ(boxes()[0]->labelTitle->text(), Localization::text("Notice"));
    EXPECT_EQ(boxes()[1]->labelTitle->text(), "A title");

    // Only the top box can be touched. Its answer can open another one in the same frame.
    EXPECT_THROW(Finger().press(boxes()[0]->buttonDatas[0].button->object()), std::logic_error);
    // Clears the ordinary boxes without calling their callbacks and spares the one for _AlwaysTop,
    // which is closed by hand afterwards.
    MessageBox::Clear();
    EXPECT_EQ(texts(), "top ");
    boxes()[0]->OnClose();
    MessageBox::Set(
        "question", [&](bool) { MessageBox::Set("follows", {}); }, 0, MessageBox::BS_OKCANCEL);
    MessageBox::Set("covered", as("covered"));
    run(0.1f);
    // Index 1 is the box on top, "covered". OnClose() removes it without an answer, which uncovers
    // the question for the press that follows.
    boxes()[1]->OnClose();
    Pilot::press("MessagePopup.buttonDatas2.button");
    EXPECT_EQ(texts(), "follows ");
    EXPECT_EQ(answers, "");
}

TEST_F(MessageBoxTest, BoxesCloseOnTimeoutOwnerAndBackKey)
{
    struct
    {
        const char* name;
        MessageBox::STATE state;
        // The answer expected from a timeout, a closing owner and the back key alike: yes if there
        // is only an OK button, no if there is a choice, and no call at all for a box without
        // buttons.
        const char* answer;
    } const cases[] = {{"one", MessageBox::BS_OK, "one+ "},
                       {"two", MessageBox::BS_OKCANCEL, "two- "},
                       {"none", MessageBox::BS_NONE, ""}};
    for (const auto& [name, state, answer] : cases) {
        // Timeout.
        answers.clear();
        MessageBox::Set(name, as(name), 2, state);
        run(1.9f);
        EXPECT_EQ(answers, "");
        // At 1.9 of 2 seconds the timer already reads "0", because the remaining 0.1 is not
        // rounded up.
        EXPECT_EQ(boxes()[0]->labelTimer->text(), "0");
        run(0.3f);
        EXPECT_EQ(answers, answer) << "timeout";
        MessageBox::Clear();

        // The owning window closes.
        answers.clear();
        const auto owner = windows->GetUI(NGType::Setting, true);
        owner->object()->setActive(true);
        MessageBox::Set(name, as(name), 0, state, {}, NGType::Setting);
        run(0.3f);
        EXPECT_EQ(answers, "");
        // Hiding the owner is enough to close its box with an answer; the owner need not be
        // destroyed.
        owner->object()->setActive(false);
        run(0.1f);
        EXPECT_EQ(answers, answer) << "owning window";
        MessageBox::Clear();

        // The back key.
        answers.clear();
        MessageBox::Set(name, as(name), 0, state);
        run(0.1f);
        Finger::key(Key::Escape);
        EXPECT_EQ(answers, answer) << "back key";
        MessageBox::Clear();
    }

    // Of several boxes, one press of the back key closes only the top one.
    answers.clear();
    // Both boxes use the default buttons, for which the back key answers yes.
    for (const char* name : {"lower", "upper"}) MessageBox::Set(name, as(name));
    run(0.1f);
    Finger::key(Key::Escape);
    EXPECT_EQ(answers, "upper+ ");
    Finger::key(Key::Escape);
    EXPECT_EQ(answers, "upper+ lower+ ");

    Data data("late", as("late"), 1);
    // With this callback set, the timeout calls it in place of the ordinary one. An answer from
    // as() after it would be appended and break the comparison.
    data.actionTimeover = [&] { answers = "too late"; };
    MessageBox::Set(data);
    run(1.2f);
    EXPECT_EQ(answers, "too late");
    EXPECT_EQ(texts(), "");
}

TEST_F(MessageBoxTest, TapAfterATimeoutDoesNotHitTheNextBox)
{
    Data own("own", as("own"), 0, MessageBox::BS_OKCANCEL);
    own.isAsked = true;
    MessageBox::Set(own);
    MessageBox::Set("of others", as("others"), 1, MessageBox::BS_OKCANCEL);
    run(0.9f);
    // Taken while the second box is still open, because it disappears before the tap. The same
    // place then lies on the OK button of the box below.
    const Vec2 ok(boxes().at(1)->buttonDatas[1].button->object()->worldPosition());
    const auto tap = [&] {
        Finger finger;
        finger.pressAt(ok);
        finger.release();
    };
    run(0.2f);
    ASSERT_EQ(texts(), "own ");
    // The upper box has timed out about 0.1 seconds ago. A tap meant for it must not answer the
    // box that has just been uncovered; 0.6 seconds later the same tap counts.
    tap();
    EXPECT_EQ(answers, "others- ");
    run(0.6f);
    tap();
    EXPECT_EQ(answers, "others- own+ ");
}

TEST_F(MessageBoxTest, BoxWithPricesWaitsForAnExplicitChoice)
{
    makeAndOpen("[tb_mobile_item]\ndwID | szItemName | dwIcon_index\n3 | Jade | 7\n");
    bool isLeaving = false;
    Data data("Revive here?", as("revive"), 1, MessageBox::BS_OKCANCEL, {}, NGType::Setting);
    // Both buttons refer to item 3 of the table above. The first shows an amount of 1200 with a
    // thousands separator, the second a count of 2 as "x2".
    data.button1 = {"Jade", false, false, 3, 0, 1200};
    data.button2 = {"Jade", true, true, 3, 2};
    // Asked repeatedly while the box is open, so the box closes without an answer soon after this
    // turns true.
    data.funcClose = [&] { return isLeaving; };
    windows->GetUI(NGType::Setting, true);
    MessageBox::Set(data);
    run(0.1f);
    // The first entry is the button of boxes with a single choice; the other two belong to boxes
    // with two.
    const auto& [single, first, second] = boxes()[0]->buttonDatas;
    EXPECT_EQ(first.itemSlot->labelCount->text(), "1,200");
    EXPECT_EQ(second.itemSlot->labelCount->text(), "x2");
    EXPECT_TRUE(second.disable->isActive());

    // Timeout, owner and back key do not answer, as "no" stands for the second price.
    run(2);
    EXPECT_NE(texts(), "");
    // The back key closes the box, yet neither callback answer may follow.
    Finger::key(Key::Escape);
    EXPECT_EQ(texts() + answers, "");

    MessageBox::Set(data);
    run(0.1f);
    isLeaving = true;
    run(0.1f);
    EXPECT_EQ(texts(), "");
    EXPECT_EQ(answers, "");
}

TEST_F(MessageBoxTest, BackKeyKeepsABoxWithoutCancelOpen)
{
    Data data("The line is gone.", as("again"), 0, MessageBox::BS_OKCANCEL);
    data.button1 = {"Connect again"};
    data.button2 = {"Leave the game", false, true};
    MessageBox::Set(data);
    run(0.1f);
    const auto pictureOf = [this](size_t i) {
        return boxes()[0]->buttonDatas.at(i).button->spriteName(Control::State::Normal);
    };
    EXPECT_EQ(pictureOf(1), "main");
    EXPECT_EQ(pictureOf(2), "danger");
    // The call reports the key as handled although the box stays, so the key does not reach
    // anything below it.
    EXPECT_TRUE(windows->CloseLastUI());
    Finger::key(Key::Escape);
    EXPECT_EQ(texts() + answers, "The line is gone. ");
}

TEST_F(MessageBoxTest, ReturnsTheEnteredText)
{
    std::string entered;
    MessageBox::SetInputBox([&](bool yes, const std::string& text) { entered = (yes ? "+" : "-") + text; });
    run(0.2f);
    // Typed without touching the input first, so the box must have focused it by itself.
    Finger::type("Autumn");
    Pilot::press("MessagePopup.buttonDatas1.button");
    EXPECT_EQ(entered, "+Autumn");
}

TEST_F(MessageBoxTest, LongMessageBeginsAtItsStart)
{
    std::string text;
    for (int i = 0; i < 60; ++i) text += "line\n";
    MessageBox::Set(text, {});
    run(0.5f);
    const auto view = boxes()[0]->scrollMessage;
    // The text is far longer than the view, whose height stops at 500. The upper edge of the
    // visible part must match the upper edge of the contents, or the message would open in its
    // middle.
    EXPECT_EQ(view->panel()->viewSize().y, 500);
    EXPECT_NEAR(view->panel()->clipRect().y1, view->bounds().y1, 1);
    EXPECT_LE(boxes()[0]->spriteFrame->height(), 720);
}

TEST_F(MessageBoxTest, ShortMessageDoesNotScroll)
{
    MessageBox::Set("Short.", {});
    run(0.5f);
    const auto place = [&] { return boxes().at(0)->labelMessage->object()->worldPosition(); };
    const Vec3 before = place();
    Finger finger;
    // A touch on the text could set a scroll view moving, so the place is compared again after a
    // second and must be exactly the same.
    finger.pressAt(Vec2(before));
    finger.release();
    run(1);
    EXPECT_EQ(place(), before);
}

TEST_F(MessageBoxTest, ShowsErrorCodesAsConfigured)
{
    makeAndOpen("[tb_mobile_errormessage]\ndwID | szText | dwShowType\n7 | Bag full | 0\n8 | Gone | 2\n");
    // Codes are negative while the table holds positive numbers, so -7 finds row 7. No row exists
    // for -9, and INT32_MIN has no positive counterpart in int32_t; neither may open a box.
    for (int32_t code : {-7, -9, INT32_MIN}) TableHelper::ErrorMessage(code, as(std::to_string(code)));
    run(0.1f);
    EXPECT_EQ(texts(), "Bag full ");
    Pilot::press("MessagePopup.buttonDatas0.button");
    // With show type 0 the box only informs, and pressing its button calls nothing. With type 2,
    // used below, the callback receives a yes.
    EXPECT_EQ(answers, "");
    TableHelper::ErrorMessage(-8, as("-8"));
    run(0.1f);
    Pilot::press("MessagePopup.buttonDatas0.button");
    EXPECT_EQ(answers, "-8+ ");
}
