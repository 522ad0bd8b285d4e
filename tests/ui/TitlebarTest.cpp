/*
 * Opens windows with a title bar from small test layouts and checks the counters, tooltip and
 * buttons of that bar. The fixture gives GameData a user record and keeps a reference to it, so a
 * test changes an amount there and the bar picks it up, either by itself while frames run or at
 * once through a call such as UpdateData(). The windows record how they were closed and how often
 * the bar reported a change. The item rows and the layout must be in place before the first window
 * opens, which the constructor takes care of.
 */
#include "engine/Files.h"
#include "engine/ui/Finger.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "ui/InterToolTip.h"
#include "ui/InterWait.h"
#include "ui/UITitlebar.h"
#include "Windows.h"

namespace
{
class TitledWindow : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    std::string closed;
    // The bar calls UpdateRubyGold() on its window when it has noticed a change, so this counts
    // reports and not changed amounts.
    int changes = 0; // calls of UpdateRubyGold()
    void OnClose(bool bBack) override
    {
        closed += bBack ? "back " : "close ";
        NGUIBehaviour::OnClose(bBack);
    }
    void UpdateRubyGold() override { ++changes; }
    LAYOUT_FIELDS(uiTitlebar)
};
TEMPLATE("Test/Usual.prefab", TitledWindow)
TEMPLATE("Test/Titled.prefab", TitledWindow)

const char* const pointRows = R"(
[tb_mobile_item]
dwID | szItemName | szItemComment | dwItemType
2    | Gold       | It shines.    | ITEMTYPE_GOLD
7    | Rope       | null          | ITEMTYPE_MATERIAL
4    | Diamond    | null          | ITEMTYPE_CASH
8    | Star       | null          | ITEMTYPE_STAR_PIECE
82   | Lucky coin | null          | ITEMTYPE_MATERIAL
)";
} // namespace

class TitlebarTest : public Windows
{
protected:
    TitlebarTest()
    {
        makeAndOpen(pointRows);
        // Supplies the layout with the listed counters and passes other paths on to the content
        // folder, as the windows still need their usual files. ArenaPoint is left out of the list
        // on purpose: tests use it as a counter that a window lacks.
        Assets::setFiles([program = App::contentPath()](const std::string& path) -> std::optional<std::string> {
            if (path == "Test/Titled.json")
                return R"({"uiTitlebar": {"counters": [
                "Ruby", "RubyBind", "Gold", "Skill", "Social", "Star", "Star2", "Mileage", "MunpaPoint", "MunpaGold",
                "GuildMunpaPoint", "GuildMunpaGold", "RoulettePoint2", "LuckyCoin", "Item", "RemainTimer"]}})";
            return exists(program / path) ? std::optional(readFile(program / path)) : std::nullopt;
        });
        user = std::make_shared<_USER_DATA>();
        GameData::Inst()->SetUserData(user);
        window = open(NGType::Mail, "Test/Titled.prefab");
        bar = window->uiTitlebar;
    }
    // The file source is global, so it has to be reset before the next test.
    ~TitlebarTest() override { Assets::setFiles(nullptr); }

    Ref<TitledWindow> open(NGType type, const std::string& file)
    {
        // Redirects the entry of this window type to the test layout. This must precede GetUI(),
        // which creates the window from it.
        entry(type).fileName = file;
        const auto opened = windows->GetUI<TitledWindow>(type, true);
        opened->OnOpen();
        // Lets the bar and its layout settle before a test reads texts or positions.
        run(0.1f);
        return opened;
    }
    std::string text(const std::string& name) const { return bar->GetCounter(name)->label->text(); }
    /// Whether the counter's label is enlarged to highlight it.
    static bool moves(const Ref<UITitlebar>& bar, const std::string& name)
    {
        return bar->GetCounter(name)->label->object()->scale().x > 1;
    }
    // Joins the non-empty texts of the open tooltip, each followed by "; ", and closes it so that
    // the next tap starts afresh. Without a tooltip the result is empty.
    std::string tooltip() const
    {
        std::string texts;
        if (const auto shown = windows->GetUI(NGType::ToolTip, false); shown && shown->IsActive())
            for (const auto& label : shown->object()->getAllBelow<Label>())
                if (!label->text().empty()) texts += label->text() + "; ";
        windows->CloseLastUI();
        return texts;
    }

    Held<_USER_DATA> user;
    Ref<TitledWindow> window;
    Ref<UITitlebar> bar;
};

TEST_F(TitlebarTest, EachCounterShowsItsCurrency)
{
    // Every entry gets a different amount, so a text reveals which entry its counter reads: "106"
    // can only come from index 6.
    for (size_t i = 0; i < user->nPoint.size(); ++i) user->nPoint[i] = static_cast<int32_t>(100 + i);
    user->MunpaData.nPoint = 9'999'999;
    user->MunpaData.nGold = INT32_MAX;
    // Item 8 lies in two slots, and its counter has to add them: 7 + 5 = 12.
    user->ItemData[0] = {.nSerial = 1, .nItemID = 8, .nCount = 7};
    user->ItemData[3] = {.nSerial = 2, .nItemID = 8, .nCount = 5};
    user->ItemData[4] = {.nSerial = 3, .nItemID = 14, .nCount = 3};
    bar->UpdateData();
    const std::pair<const char*, const char*> counters[] = {
        {"Ruby", "106"},
        {"RubyBind", "105"},
        {"Gold", "107"},
        {"Skill", "109"},
        {"Social", "108"},
        {"Star", "12"},
        {"Star2", "3"},
        {"Mileage", "110"},
        {"MunpaPoint", "117"},
        {"MunpaGold", "118"},
        {"LuckyCoin", "133"},
        {"GuildMunpaPoint", "9,999,999"},
        {"RoulettePoint2", "130"},
        {"ArenaPoint", ""},
        {"GuildMunpaGold", "2,147,483 k"},
        {"Item", ""},
        {"RemainTimer", ""},
    };
    // Amounts up to 9,999,999 are written out, larger ones in thousands. The missing ArenaPoint
    // counter can still be read and yields an empty text.
    for (const auto& [name, expected] : counters) {
        EXPECT_EQ(text(name), expected) << name;
        EXPECT_LT(bar->GetCounter(name)->label->printedSize().y, 40) << name << " has more than one line";
    }
}

TEST_F(TitlebarTest, ChangedCounterIsHighlightedOnce)
{
    const auto hidden = open(NGType::Friend, "Test/Usual.prefab"); // closed, so that the first window is on top again
    hidden->OnClose(true);
    run(1);
    window->changes = 0;
    // Nobody calls UpdateData() here: the bar has to find the change by itself while frames run.
    user->nPoint[+ePOINT::GOLD] = 500;
    run(0.2f);
    EXPECT_EQ(text("Gold"), "500");
    EXPECT_TRUE(moves(bar, "Gold"));
    EXPECT_FALSE(moves(bar, "Star"));
    run(1);
    EXPECT_FALSE(moves(bar, "Gold"));
    EXPECT_EQ(window->changes, 1);

    // Changes are shown after the reply.
    InterWait::Show(true);
    user->nPoint[+ePOINT::GOLD] = 700;
    // While the wait display is shown, the bar keeps the old amount, however many frames pass.
    run(0.5f);
    EXPECT_EQ(text("Gold"), "500");
    InterWait::Show(false);
    run(0.2f);
    EXPECT_EQ(text("Gold"), "700");
    EXPECT_EQ(window->changes, 2);

    // Changes while a window was hidden are reported, but not highlighted.
    hidden->changes = 0;
    hidden->OnOpen();
    run(0.2f);
    EXPECT_EQ(hidden->uiTitlebar->GetCounter("Gold")->label->text(), "700");
    EXPECT_FALSE(moves(hidden->uiTitlebar, "Gold"));
    EXPECT_EQ(hidden->changes, 1);
    hidden->OnClose(true);

    bar->Attention(8);
    EXPECT_TRUE(moves(bar, "Star"));
    // Item 82 has a counter of its own, but Attention() does not enlarge it. The general Item
    // counter reacts once ShowItem() has assigned item 82 to it.
    bar->Attention(82);
    EXPECT_FALSE(moves(bar, "LuckyCoin") || moves(bar, "Item"));
    bar->ShowItem(true, 82, "gold");
    bar->Attention(82);
    EXPECT_TRUE(moves(bar, "Item"));
}

TEST_F(TitlebarTest, CountersCanBeShownAndHidden)
{
    user->ItemData[0] = {.nSerial = 1, .nItemID = 7, .nCount = 4};
    const auto item = bar->GetCounter("Item"), star = bar->GetCounter("Star");
    EXPECT_FALSE(item->object()->isActive());
    // Runs frames before reading the position, because counters are rearranged after the call that
    // shows or hides one.
    const auto place = [&](const Opt<TitlebarCounter>& counter) {
        run(0.1f);
        return counter->object()->position().x;
    };
    const float before = place(star);
    bar->ShowItem(true, 7, "rope");
    EXPECT_EQ(text("Item"), "4");
    EXPECT_EQ(item->spriteIcon->spriteName(), "rope");
    EXPECT_LT(place(star), before); // the other counters make room
    // Item number 0 clears the amount, though the counter is still shown.
    bar->ShowItem(true, 0, "rope");
    EXPECT_EQ(text("Item"), "");
    bar->ShowItem(false, 0, "rope");
    // Hiding the counter closes the gap, so the star returns to exactly its old place.
    EXPECT_EQ(place(star), before);

    user->nPoint[+ePOINT::MILEAGE] = 30;
    // No frame runs between the change and the check, so showing the counter has to read the
    // current amount itself.
    bar->ShowMileage(false);
    bar->ShowMileage(true);
    EXPECT_EQ(text("Mileage"), "30");
    bar->ShowArenaPoint(true); // not in this window
    bar->Attention(38);
    EXPECT_FALSE(bar->GetCounter("ArenaPoint"));
}

TEST_F(TitlebarTest, ShowsACountdownBetweenTwoDates)
{
    GameData::Inst()->SetServerTime({20240110, 120000});
    const auto counter = bar->GetCounter("RemainTimer");
    // The time shown runs from the later of now and the start up to the expiry: 10 to 70 gives 60
    // minutes, less the frame that has passed. The order of the cases matters, as the last two
    // leave the countdown of the fourth, 90 minutes, in place.
    struct
    {
        int start, expiry; // `start`, `expiry`: minutes from now
        const char* text;
    } const cases[] = {
        {-10, 30, "29:59"},   {10, 70, "59:59"},   {-20, -10, ""},
        {-20, 90, "1:29:59"}, {70, 10, "1:29:59"}, // ends before its start: ignored
        {0, 10, "1:29:59"},
    };
    for (const auto& [start, expiry, text] : cases) {
        // Read again for each case, because the server time moves on with the frames.
        const DateTime now = GameData::Inst()->GetServerDateTimeNow();
        bar->ShowRemainTimer(true, now + TimeSpan::minutes(start), now + TimeSpan::minutes(expiry));
        run(0.1f);
        EXPECT_EQ(counter->label->text(), text) << start << " " << expiry;
    }
    EXPECT_TRUE(counter->object()->isActive());
    bar->ShowRemainTimer(false, {}, {});
    EXPECT_FALSE(counter->object()->isActive());
}

TEST_F(TitlebarTest, TappedCounterShowsATooltip)
{
    user->nPoint[+ePOINT::GOLD] = 12'345'678;
    user->nPoint[+ePOINT::LUCKYCOIN] = 3;
    bar->UpdateData();
    // A tooltip has the name and the full amount, then the comment if the row has one. Mileage has
    // no row in the table and so gets no tooltip.
    const std::pair<const char*, const char*> counters[] = {
        {"Gold", "Gold : 12,345,678; It shines.; "}, {"LuckyCoin", "Lucky coin : 3; "}, {"Mileage", ""}};
    for (const auto& [name, expected] : counters) {
        bar->GetCounter(name)->clicked();
        EXPECT_EQ(tooltip(), expected) << name;
    }

    // At the edge of the screen, the tooltip is completely visible.
    const auto usual = open(NGType::Friend, "Test/Usual.prefab");
    Finger().tap(usual->uiTitlebar->GetCounter("RubyBind")->object());
    const auto shown = windows->GetUI<InterToolTip>(NGType::ToolTip, false)->styleWindow.widgetBG;
    // Corner 0 is on the left and corner 2 on the right.
    EXPECT_GT(shown->worldCorners()[0].x, 0);
    EXPECT_LT(shown->worldCorners()[2].x, 640);
}

TEST_F(TitlebarTest, BackAndCloseButtonsCloseTheWindow)
{
    const auto usual = open(NGType::Friend, "Test/Usual.prefab");
    Finger finger;
    finger.tap(usual->uiTitlebar->buttonBack->object());
    // Only the window on top closes; the one below stays active.
    EXPECT_TRUE(window->IsActive());
    usual->OnOpen();
    run(0.1f);
    finger.tap(usual->uiTitlebar->buttonClose->object());
    EXPECT_EQ(usual->closed, "back close ");

    // The shortcut to the endless dungeon also closes it.
    window->OnOpen();
    bar->OnAddStar();
    EXPECT_TRUE(windows->IsLoadedOpened(NGType::DungeonEndless));
    // Forgets what the first call recorded, so that the check sees the second call alone.
    window->closed.clear();
    bar->OnAddStar();
    EXPECT_EQ(window->closed, "back ");
}
