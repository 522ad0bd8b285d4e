/*
 * Checks helper functions for interface code: texts for numbers, times, colours and chat, then
 * work on object trees, lists and delayed actions. The text helpers are compared with tables of
 * expected results, and the time units come from string rows that the test opens first. The other
 * tests build small object trees and run frames, because removal and delayed actions take effect
 * over time.
 */
#include "ui/UICommon.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIScrollView.h"
#include "Windows.h"

TEST_F(Windows, FormatsNumbersAndTimes)
{
    makeAndOpen("[tb_mobile_string]\ndwIndex | szText\n72 | now\n73 | long ago\n246 | d\n247 | h\n248 | m\n249 | s\n"
                "363 | {0}d {1:00}:{2:00}:{3:00}\n");
    // From ten million on, GetUnitNumber() drops the last three digits without rounding and adds a
    // unit, with the sign kept. Its second argument tells how many thousands steps the number has
    // already been divided by, so 5 with 2 is "5 M".
    const std::pair<std::string, std::string> numbers[] = {
        {UICommon::GetDigitNumber(1'234'567), "1,234,567"},  {UICommon::GetDigitNumber(0), "0"},
        {UICommon::GetDigitNumber(1234.5), "1,234.5"},       {UICommon::GetUnitNumber(9'999'999), "9,999,999"},
        {UICommon::GetUnitNumber(12'345'678), "12,345 k"},   {UICommon::GetUnitNumber(-12'345'678), "-12,345 k"},
        {UICommon::GetUnitNumber(INT32_MAX), "2,147,483 k"}, {UICommon::GetUnitNumber(5, 2), "5 M"},
    };
    for (const auto& [text, expected] : numbers) EXPECT_EQ(text, expected);

    // Half a second is already a time for the simple form but still empty for the forms with
    // units. 6.9 days are 6 days and 21.6 hours, hence 21:36:00. The connection time changes to
    // "long ago" at exactly 7 days. The parts are joined by no-break spaces, which keep them on
    // one line.
    struct
    {
        double seconds;
        const char *simple, *all, *largest, *connected;
    } const times[] = {
        {-1, "", "", "", "now"},
        {0, "", "", "", "now"},
        {0.5, "0:00", "", "", "now"},
        {59, "0:59", "59s", "59s", "59s"},
        {303, "5:03", "05m\u00a003s", "5m", "5m"},
        {3600, "1:00:00", "01h\u00a000m\u00a000s", "1h", "1h"},
        {86700, "1d 00:05:00", "1d\u00a000h\u00a005m\u00a000s", "1d", "1d"},
        {6.9 * 86400, "6d 21:36:00", "6d\u00a021h\u00a036m\u00a000s", "6d", "6d"},
        {7 * 86400, "7d 00:00:00", "7d\u00a000h\u00a000m\u00a000s", "7d", "long ago"},
    };
    for (const auto& [seconds, simple, all, largest, connected] : times) {
        const TimeSpan span = TimeSpan::seconds(seconds);
        EXPECT_EQ(UICommon::GetStringTimeSpanSimple(span), simple) << seconds;
        EXPECT_EQ(UICommon::GetStringTimeSpanAll(span), all) << seconds;
        EXPECT_EQ(UICommon::GetStringTimeSpan(span), largest) << seconds;
        EXPECT_EQ(UICommon::GetStringConnectTime(span), connected) << seconds;
    }
    // The result is the plain difference of the two numbers, and it is negative when the first is
    // smaller.
    EXPECT_EQ(UICommon::d6TimeSpan(103000, 101500), 1500);
    EXPECT_EQ(UICommon::d6TimeSpan(10, 235950), -235940);
}

TEST(UICommon, ConvertsColours)
{
    EXPECT_EQ(UICommon::ColorARGB(0xFFA00000u), (Color{160 / 255.0f, 0, 0, 1}));
    EXPECT_EQ(UICommon::ColorARGB(255, 160, 0, 0), UICommon::ColorARGB(0xFFA00000u));
    // Half opacity becomes 0.5 * 255 = 127.5, cut to 127. ColorCode() cuts 0.5 the same way, to
    // 7f.
    EXPECT_EQ(UICommon::ColorRGB(0x0000FF, 0.5f), (Color{0, 0, 1, 127 / 255.0f}));
    EXPECT_EQ(UICommon::ColorCode({1, 0.5f, 0, 1}), "ff7f00");
}

TEST(UICommon, ChatTextsBreakAndKeepEmoticonsApart)
{
    const std::string die = "⚀", space = "\u2009";
    auto repeat = [](const std::string& text, int times) {
        std::string all;
        while (times-- > 0) all += text;
        return all;
    };
    // A text that begins with an emoticon keeps its emoticons alone; one that begins with a letter
    // loses them.
    EXPECT_EQ(UICommon::GetSpecialEmoticonFilter(die + "abc" + die), die + die);
    EXPECT_EQ(UICommon::GetSpecialEmoticonFilter("a" + die + "bc"), "abc");
    // A thin space is put in where a run gets too long for a line: after 30 narrow letters, 24
    // wide ones or 8 emoticons. The count starts again after each space, so 49 wide letters get
    // two.
    EXPECT_EQ(UICommon::InsertSpace(repeat("a", 31)), repeat("a", 30) + space + "a");
    EXPECT_EQ(UICommon::InsertSpace(repeat("武", 49)), repeat("武", 24) + space + repeat("武", 24) + space + "武");
    EXPECT_EQ(UICommon::InsertSpace(repeat(die, 10)), repeat(die, 8) + space + repeat(die, 2));
    const std::string words = repeat(repeat("a", 20) + " ", 5);
    // Ordinary spaces restart the count as well, so words of 20 letters stay unchanged.
    EXPECT_EQ(UICommon::InsertSpace(words), words);
}

TEST_F(Windows, ClearsRowsButKeepsTemplates)
{
    const auto list = GameObject::create("list", windows->managerCamera);
    // The inactive template is child 0, so the rows start at child 1.
    GameObject::createInactive("template", list);
    for (int i = 0; i < 3; ++i) GameObject::create("row", list);
    EXPECT_EQ(UICommon::GetPath(list->child(1), windows->managerCamera), "/managerCamera/list/row");
    EXPECT_EQ(UICommon::GetPathWithoutTop(list->child(1), windows->managerCamera), "/list/row");
    EXPECT_EQ(UICommon::GetPathWithoutTop(list, list), "");
    UICommon::DestroyActiveChild(list);
    // Rows are hidden at once but removed later, so code that counts children directly after the
    // call still finds them.
    EXPECT_FALSE(list->child(1)->isActive());
    run(0.1f);
    EXPECT_EQ(list->childCount(), 1u);
}

TEST_F(Windows, ScrollsAListToARow)
{
    const auto view = Layouts::make("UI/ScrollView.prefab", windows->managerCamera)->get<UIScrollView>();
    const auto addRow = [&](float top) {
        const auto row = GameObject::create("row", view->object())->add<Widget>();
        // With this pivot, the position of a row is its top edge, and `top` is its distance below
        // the start of the list as a negative number.
        row->setPivot(Pivot::TopLeft);
        row->setSize(100, 50);
        row->object()->setPosition({0, top});
        return row->object();
    };
    const auto first = addRow(0);
    const auto second = addRow(-50);
    UICommon::SetDragContent(view, second, true);
    EXPECT_EQ(view->object()->position().y, 0); // all rows are visible
    const auto last = addRow(-950);
    // The view has to learn of the new row before it can scroll that far.
    view->contentsChanged();
    UICommon::SetDragContent(view, last, true);
    // The last row ends at 950 + 50 = 1000, and scrolling stops when this end reaches the bottom
    // of the view.
    EXPECT_EQ(view->object()->position().y, 1000 - view->panel()->viewSize().y);
    UICommon::SetDragContent(view, first, true);
    EXPECT_EQ(view->object()->position().y, 0);
}

TEST_F(Windows, RunsDelayedActions)
{
    std::string told;
    // Copies `what`, because the returned action runs long after this call has ended.
    auto tell = [&](const std::string& what) { return [&told, what] { told += what; }; };
    auto after = [&](int frames) {
        for (; frames > 0; --frames) Frame::run();
        // Hands over what was told and empties it, so each check sees the new actions only.
        return std::exchange(told, "");
    };
    // One entry is handled per frame, and an empty one still uses up its frame.
    windows->startTask(UICommon::NextFrame({tell("a"), {}, tell("b")}));
    EXPECT_EQ(after(1), "a");
    EXPECT_EQ(after(1), "");
    EXPECT_EQ(after(1), "b");

    windows->startTask(UICommon::WaitSecondsRepeat(
        0.5f, 3, [&](int i) { told += std::to_string(i); }, tell(".")));
    EXPECT_EQ(after(6), "0");
    // The rounds count from 0, and the final action follows the last of them.
    EXPECT_EQ(after(10), "12.");

    bool isTrue = true;
    windows->startTask(UICommon::WaitTrueSeconds([&] { return isTrue; }, tell("now")));
    // Even a condition that is already true is not acted on before the next frame.
    EXPECT_EQ(told, "");
    EXPECT_EQ(after(1), "now");
    isTrue = false;
    windows->startTask(UICommon::WaitTrue([&] { return isTrue; }, tell("then")));
    EXPECT_EQ(after(20), "");
    isTrue = true;
    EXPECT_EQ(after(1), "then");

    const auto button = GameObject::create("button")->add<Button>();
    UICommon::DisableTimer(button, 1);
    // The button is still enabled right after the call and gets disabled while frames run.
    EXPECT_TRUE(button->isEnabled());
    run(0.5f);
    EXPECT_FALSE(button->isEnabled());
    run(1);
    EXPECT_TRUE(button->isEnabled());
}
