/*
 * Checks three kinds of passing messages: the toast, the strip with scrolling notices and stacked
 * error lines, and the field of temporary messages. Each test feeds a window, lets time pass with
 * run() and then reads positions, transparency and label texts, so the expected values depend on
 * the sum of the run() calls before them. NoticesTest builds on MessagesTest and keeps one strip
 * for the whole test, filled by add() and read by text() and texts().
 */
#include "net/protocol/packets/System.h"
#include "player/GameData.h"
#include "ui/InterMessage.h"
#include "ui/InterMessageWhy.h"
#include "ui/TempMessage.h"
#include "Windows.h"

class MessagesTest : public Windows
{
protected:
    template <class Window> Ref<Window> window(NGType type) const { return windows->GetUI<Window>(type, true); }
};

TEST_F(MessagesTest, ToastFadesOutAndIsReplaced)
{
    // Collects the names of the messages whose callback has run, in order. The lambda keeps only
    // the pointer to the name, which is fine for string literals.
    std::string closed;
    const auto note = [&](const char* name) { return Action([&closed, name] { closed += name; }); };
    InterMessage::Set("first", 0.2f, false, note("first "));
    const auto toast = window<InterMessage>(NGType::Message);
    run(0.9f); // shown for at least a second
    EXPECT_EQ(toast->tweenAlpha->value(), 1);
    EXPECT_EQ(toast->labelMessage->object()->position().y, 0);

    // The second toast replaces the first one, and restarts the timer.
    InterMessage::Set("second", 2, true, note("second "), "Title", "iron_sword");
    // The second toast has a title and an icon, and its text and the toast itself sit lower. The
    // third toast below has neither, and is expected back at y 0.
    EXPECT_EQ(toast->labelMessage->object()->position().y, -26);
    EXPECT_EQ(toast->object()->position().y, -120);
    const auto band = toast->labelMessage->object()->find("back");
    // No frame has run since Set, so the anchors are updated by hand before the corners are
    // compared.
    band->get<Widget>()->updateAnchors();
    EXPECT_GT(band->get<Widget>()->worldCorners()[1].y, toast->labelTitle->worldCorners()[1].y);
    // 1.9 of the 2 seconds have passed here. The toast fades at 2.2 seconds and is closed at 2.7,
    // and its callback runs with the closing, not with the start of the fade.
    run(1.9f);
    EXPECT_EQ(toast->tweenAlpha->value(), 1);
    EXPECT_EQ(toast->tweenPosition->value(), Vec3());
    run(0.3f);
    EXPECT_LT(toast->tweenAlpha->value(), 1);
    EXPECT_EQ(closed, "");
    run(0.5f);
    EXPECT_FALSE(toast->IsOpened());
    // The callback of the first toast does not run, as that toast was replaced before it closed.
    EXPECT_EQ(closed, "second ");

    // The next toast is fully visible again.
    InterMessage::Set("third");
    run(0.5f);
    EXPECT_EQ(toast->tweenAlpha->value(), 1);
    EXPECT_EQ(toast->object()->position().y, 0);
    run(2);
    // The third toast has no callback, and the one of the second toast must not run again.
    EXPECT_EQ(closed, "second ");

    // Long messages are shown for longer.
    const std::string looking = "Only the master and the elders of your guild can do this.";
    InterMessage::Set(looking);
    run(3.7f);
    EXPECT_EQ(toast->tweenAlpha->value(), 1);
    // Withdraw closes the toast only if the text is the one on display. "third" was replaced, so
    // this call changes nothing.
    InterMessage::Withdraw("third");
    EXPECT_TRUE(toast->IsOpened());
    InterMessage::Withdraw(looking);
    EXPECT_FALSE(toast->IsOpened());
}

// Tests of the strip. Their timings count from the moment when add() is called.
class NoticesTest : public MessagesTest
{
protected:
    /// Passes a notice to the strip. With `text`, the first of `params` is the sender, if any.
    void add(std::initializer_list<const char*> params, const char* text = "", int32_t id = 0) const
    {
        const auto notice = std::make_shared<_PACKET_BROADCAST_NOTICE>();
        notice->nMessageID = id;
        // The copy does not check bounds: there must not be more `params` than entries in szParam.
        // The entries that are left keep their initial value.
        std::ranges::copy(params, notice->szParam.begin());
        notice->szMessage = FixedText<512>(std::string_view(text));
        strip->AddNotice(notice);
    }
    // A hidden container gives the same result as an empty label.
    std::string text() const { return strip->noticeContainer->isActive() ? strip->noticeAlertLabel->text() : ""; }
    /// Waits until the notice strip closes, for 500 seconds at most. Returns the texts that it shows meanwhile, in order.
    std::string texts() const
    {
        std::string texts;
        // The strip is sampled once a second, and a text that is still the last one is not added
        // again: samples "one", "one", "next" give "one|next|". An empty sample between two
        // notices adds nothing either, because "|" already ends the string.
        for (int i = 0; i < 500 && strip->IsOpened(); ++i, run(1))
            if (!texts.ends_with(text() + "|")) texts += text() + "|";
        return texts;
    }

    // Loaded while the fixture is constructed, so the base class must have set `windows` in its
    // constructor, not in SetUp.
    Ref<InterMessageWhy> strip = window<InterMessageWhy>(NGType::MessageWhy);
};

TEST_F(NoticesTest, NoticesScrollInOrderOfPriority)
{
    add({"Mei"}, "one");
    EXPECT_EQ(text(), "Mei : one");
    const float width = static_cast<float>(strip->noticeAlertLabel->width());
    EXPECT_EQ(strip->noticeAlertLabel->object()->position().x, 300);
    // The text moves left by about 50 units in a second.
    run(1);
    EXPECT_NEAR(strip->noticeAlertLabel->object()->position().x, 250, 6);

    // Added in reverse order of priority. A notice without parameters goes before one with a
    // sender, and one with two parameters comes last, but the notice that already scrolls is not
    // interrupted.
    add({"Tang", "x"}, "from a player");
    add({"Bao"}, "two");
    add({}, "next");
    EXPECT_EQ(texts(), "Mei : one|next|Bao : two|Tang : from a player|");
    // `width` belongs to the first notice, while the label now holds a longer one; the wide
    // tolerance leaves room for that.
    EXPECT_NEAR(strip->noticeAlertLabel->object()->position().x, 300 - 544 - width, 300);
    EXPECT_FALSE(strip->IsOpened());

    // At most ten notices about players are queued.
    for (int i = 0; i < 12; ++i) add({"a", "b"}, std::to_string(i).c_str());
    const std::string shown = texts();
    EXPECT_NE(shown.find("a : 9|"), shown.npos);
    EXPECT_EQ(shown.find("a : 10|"), shown.npos);
}

TEST_F(NoticesTest, NoticesUseTextsOfTheTables)
{
    makeAndOpen("[tb_mobile_item]\ndwID | szItemName | dwGrade\n7 | Jade ring | 3\n"
                "[tb_mobile_errormessage]\ndwID | szText\n10500 | As it is {0}\n10501 | {0} found {1}.\n"
                "10504 | {0} made {1} of {2}, {3} times\n10508 | {0} and {1} beat {2}\n10600 | Bye {0}\n"
                "[tb_mobile_string]\ndwIndex | szText\n30 | Words\n");
    // Grade 3 is the dwGrade of item 7 in the table above.
    const std::string colour(GameData::gradeColor[3]);
    const std::string ring = "[url=ItemID.7][u]" + colour + "Jade ring[-][/u][/url]";
    // Texts 10500 and 10600 keep their placeholder. In 10501 and 10504 the second parameter is an
    // item ID that becomes a link, and 10504 also gives its third parameter the colour of that
    // item's grade.
    struct
    {
        int32_t id;
        std::array<const char*, 4> params;
        std::string shown;
    } const cases[] = {
        {10500, {"", "7"}, "As it is {0}"},
        {10501, {"Mei", "7"}, "Mei found " + ring + "."},
        {10504, {"Mei", "7", "clay", "2"}, "Mei made " + ring + " of " + colour + "clay[-], 2 times"},
        {10508, {"a", "b", "c"}, "a and b beat c"},
        {10600, {"a"}, "Bye {0}"},
        {30, {}, "Words"},
        // Notices without a text are skipped.
        {10501, {"Mei", "8"}, ""},
        {10501, {"Mei", "ring"}, ""},
        {31, {}, ""},
    };
    for (const auto& [id, params, shown] : cases) {
        SCOPED_TRACE(id);
        // Cases with fewer than four parameters leave null pointers in the array. They become
        // empty strings, so that add() does not copy from null.
        add({params[0] ? params[0] : "", params[1] ? params[1] : "", params[2] ? params[2] : "",
             params[3] ? params[3] : ""},
            "", id);
        // A notice appears about four seconds after it was added: not yet at 3.9, but at 4.2.
        run(3.9f);
        EXPECT_EQ(text(), "");
        run(0.3f);
        EXPECT_EQ(text(), shown);
        EXPECT_EQ(strip->IsOpened(), !shown.empty());
        strip->OnClose(true); // closed while scrolling: the next notice is still shown
    }
}

TEST_F(NoticesTest, ErrorLinesStackAndDisappear)
{
    // The newest line is at 0 and pushes the older ones up by 30 each, hence "one60 two30 three0".
    for (const char* line : {"one", "two", "three"}) {
        strip->SetMessage("", line, 4);
        run(0.5f);
    }
    std::string lines;
    for (const auto& line : strip->stateAlertObj->getAllBelow<Label>())
        lines += line->text() + std::to_string(std::lround(line->object()->position().y)) + " ";
    EXPECT_EQ(lines, "one60 two30 three0 ");

    // The window stays open while a notice scrolls, and no notice is lost.
    strip->SetMessage("", "An error", 5);
    run(3);
    EXPECT_TRUE(strip->stateAlertObj->getAllBelow<Label>().empty());
    EXPECT_EQ(text(), "An error");
    run(7);
    // A notice without a text must not hold up the one behind it.
    add({}, "", 0);
    add({"Mei"}, "notice");
    run(3);
    EXPECT_EQ(text(), ""); // the error has left the strip
    run(1.2f);
    EXPECT_EQ(text(), "Mei : notice");
}

TEST_F(MessagesTest, TemporaryMessagesDisappear)
{
    // A message that arrives before the field is open is dropped, not kept: after OnOpen, "one"
    // and "two" make 2 lines, not 3.
    TempMessage::AddMessage("The field does not show yet");
    const auto field = window<TempMessage>(NGType::TempMessage);
    const auto lines = [&] { return field->uiTableCenter->items().size(); };
    EXPECT_EQ(lines(), 0);
    field->OnOpen();
    TempMessage::AddMessage("one");
    run(1);
    TempMessage::AddMessage("two");
    // "one" is now 2.5 seconds old and still there, and is gone at 3.5. "two" follows a second
    // later.
    run(1.5f);
    EXPECT_EQ(lines(), 2);
    run(1);
    // Stops the test on failure, because the next line reads the first item.
    ASSERT_EQ(lines(), 1);
    EXPECT_EQ(field->uiTableCenter->items()[0]->get<Label>()->text(), "two");
    run(1);
    EXPECT_EQ(lines(), 0);
}
