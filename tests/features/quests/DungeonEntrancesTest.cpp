/*
 * Checks the windows through which a player picks, unlocks and enters dungeons, and the limits on
 * doing so. The fixture raises the level, sets the date and supplies dungeon records, either
 * through a server packet or by writing them into the client's user data. Its helpers then reduce
 * a window to plain values, such as the order of types, the marked types or the enabled buttons.
 * Clock and level should be set before a window is opened, because an open window may need a
 * refresh to follow them.
 */
#include "../../world/InZone.h"
#include "features/quests/InterDungeonCollection.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterDungeonNormal.h"
#include "features/quests/InterDungeonWeek.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainSubMenu.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Player.h"
#include "server/world/Dungeons.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/BadgeItem.h"
#include "ui/MessageBox.h"

namespace
{
class DungeonEntrancesTest : public InZone
{
protected:
    using enum eZONETYPE;
    static constexpr int32_t week = 201, training = 301, mine = 401, herbs = 501, masters = 601;

    DungeonEntrancesTest() { MessageBox::Inst(); }

    // Experience is given on the server in large steps until the level is reached, so the final
    // level can be above `level` but not below it. The short run lets the client hear of it.
    void becomeLevel(int32_t level)
    {
        while (player.point(ePOINT::LEVEL) < level) player.addExperience(100'000);
        run(0.5);
    }
    /// Sends `records` as today's dungeon records.
    void hasDone(std::initializer_list<_DUNGEON_DATA> records)
    {
        // The packet keeps the player's own date, so the client takes the records as belonging to
        // the current day and not to a new one.
        _PACKET_BROADCAST_DAILY_INFO news{.DateTime = player.record.DateTime};
        size_t i = 0;
        // Places that are not filled stay empty, so each call replaces the earlier records instead
        // of adding to them. The list must fit into the packet's fixed array.
        for (const _DUNGEON_DATA& record : records) news.DungeonData[i++] = record;
        player.send(news);
        run(0.5);
    }
    // Server and client keep separate clocks, and both must move together. The client's date is
    // packed into digits: day 2 gives 20260302, and 120000 is noon.
    void isDay(int32_t day) // of March 2026
    {
        service.setNow(DateTime(2026, 3, day, 12));
        GameData::Inst()->SetServerTime({.nDate = 20260300 + day, .nTime = 120000});
    }

    Ref<InterDungeonList> openList()
    {
        Pilot::openWindow("DungeonList");
        run(0.5);
        return window<InterDungeonList>(NGType::DungeonList);
    }
    // The result is used without a check, so the list must contain a row of this type.
    static Ref<UIDungeonListInfo> rowOf(const Ref<InterDungeonList>& list, eZONETYPE type)
    {
        const auto row =
            std::ranges::find(list->dungeonInfos, type, [](const auto& info) { return info->dungeonType; });
        return *row;
    }
    // Works for locked rows as well; the window then explains the lock instead of opening the
    // dungeon.
    static void touch(const Ref<UIDungeonListInfo>& row)
    {
        tap(Layouts::part(row->object(), "OnClick")->get<Button>());
    }
    /// Returns the dungeon types from left to right.
    static std::vector<eZONETYPE> typesInOrder(const Ref<InterDungeonList>& list)
    {
        // Sorts a copy, so the window's own list keeps its order. Positions are compared because
        // the order in the list need not be the order on screen.
        auto rows = list->dungeonInfos;
        std::ranges::sort(rows, {}, [](const auto& row) { return row->object()->position().x; });
        std::vector<eZONETYPE> types;
        for (const auto& row : rows) types.push_back(row->dungeonType);
        return types;
    }
    /// Returns the dungeon types with a badge.
    static std::set<eZONETYPE> marked(const Ref<InterDungeonList>& list)
    {
        std::set<eZONETYPE> marked;
        for (const auto& info : list->dungeonInfos)
            if (list->GetBadgeTabItem(+info->dungeonType)->object()->get<Sprite>()->isEnabled())
                marked.insert(info->dungeonType);
        return marked;
    }
    /// Returns the enabled buttons: "enter", "ruby", "diamond".
    static std::string choices(const Ref<UIDungeonEnteranceInfo>& panel)
    {
        // Each name ends with a space, so expected values do too, as in "ruby diamond ". Both
        // start buttons add "enter ", so a single "enter " also proves that only one of them can
        // be used. A panel may lack some of the buttons, hence the null check.
        std::string choices;
        for (const auto& [button, name] : {std::pair(panel->buttonStart, "enter "),
                                           {panel->buttonStart2, "enter "},
                                           {panel->buttonInitRuby, "ruby "},
                                           {panel->buttonInitCash, "diamond "}})
            if (button && button->isActive() && button->isEnabled()) choices += name;
        return choices;
    }
};
} // namespace

TEST_F(DungeonEntrancesTest, MarksRemainingRewardsAndLocksDungeons)
{
    // A new player has only the gathering dungeon open, so it is the only type that can have a
    // badge.
    auto list = openList();
    EXPECT_EQ(marked(list), std::set{ZONETYPE_COLLECT_DUNGEON});
    EXPECT_TRUE(rowOf(list, ZONETYPE_GOLD_DUNGEON)->spriteLock->isOn());
    EXPECT_EQ(rowOf(list, ZONETYPE_GOLD_DUNGEON)->labelLock->text(), "Opens at level 8.");
    EXPECT_EQ(typesInOrder(list).front(), ZONETYPE_COLLECT_DUNGEON) << "the only unlocked type";
    EXPECT_EQ(typesInOrder(list).back(), ZONETYPE_BOSS_DUNGEON_NOTIME);
    // Touching a locked type must not open its window, only a popup with the reason.
    touch(rowOf(list, ZONETYPE_GOLD_DUNGEON));
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::DungeonNormal));
    Pilot::press("MessagePopup.buttonDatas0.button"); // closes the explanation
    list->OnClose(false);

    Pilot::press("InterMainMenu.uiButtons0");
    run(1);
    const auto icons = window<InterMainSubMenu>(NGType::MainSubMenu)->object()->getAllBelow<SubMenuIcon>();
    const auto icon =
        std::ranges::find(icons, "ui_icon_Dungeon_normal", [](auto& each) { return each->object()->name; });
    // The badge in the menu does not follow at once, hence the long wait.
    EXPECT_TRUE(waitFor([&] { return (*icon)->badge->IsBadgePath(NGType::DungeonList); }, 70)) << "herbs are left";
    window<InterMainSubMenu>(NGType::MainSubMenu)->OnClose(false);
    run(0.5);

    becomeLevel(31);
    // The date is set before the list is opened, because the dungeon of the day depends on it.
    isDay(1); // a Sunday
    list = openList();
    EXPECT_FALSE(rowOf(list, ZONETYPE_GOLD_DUNGEON)->spriteLock->isOn());
    EXPECT_EQ(typesInOrder(list).front(), ZONETYPE_ENDLESS_DUNGEON);
    EXPECT_EQ(typesInOrder(list).back(), ZONETYPE_VIP_DUNGEON) << "needs a ticket";
    EXPECT_EQ(marked(list), (std::set{ZONETYPE_SCHEDULE_DUNGEON, ZONETYPE_EXP_DUNGEON, ZONETYPE_GOLD_DUNGEON,
                                      ZONETYPE_COLLECT_DUNGEON, ZONETYPE_ELITE_DUNGEON, ZONETYPE_BOSS_DUNGEON_NOTIME}));
    // Uses up the Sunday dungeon, the mine and the herbs, so these three types lose their badge.
    // One visit to the training does not use it up, and the masters still have 1 of 900 seconds.
    hasDone({{.nDungeonID = 261, .nClearCount = 2},
             {.nDungeonID = mine, .nClearCount = 2},
             {.nDungeonID = training, .nClearCount = 1},
             {.nDungeonID = herbs, .nClearTime = 10},
             {.nDungeonID = masters, .nClearTime = 899}});
    EXPECT_EQ(marked(list), (std::set{ZONETYPE_EXP_DUNGEON, ZONETYPE_ELITE_DUNGEON, ZONETYPE_BOSS_DUNGEON_NOTIME}))
        << "one second is left";
    isDay(2);
    // The list is already open, so it has to be told to look again. The record of Sunday's dungeon
    // must not count for Monday's.
    list->CheckNewContent(false);
    EXPECT_TRUE(marked(list).contains(ZONETYPE_SCHEDULE_DUNGEON)) << "Monday has its own dungeon";
}

TEST_F(DungeonEntrancesTest, ShowsEntriesAndAvailableActions)
{
    // One line of the table below. An empty `entries` means that the count is not compared, as for
    // dungeons limited by time.
    struct Case
    {
        const char* what;
        int32_t zone;
        std::vector<_DUNGEON_DATA> done;
        std::string choices, entries;
    };
    becomeLevel(31);
    touch(rowOf(openList(), ZONETYPE_GOLD_DUNGEON));
    const auto panel = window<InterDungeonNormal>(NGType::DungeonNormal)->uiDungeonEnteranceInfo;
    // The mine allows two entries, and its harder variant shares them: one clear of the mine gives
    // "1/2" there too. The variant opens only after the first was cleared. Rubies can buy entries
    // twice (nChargeCount) and diamonds once (nChargeCount02); a button goes off when its own
    // limit is reached. An unknown ID must give an empty panel, not a crash.
    for (const auto& [what, zone, done, expected, entries] : {
             Case{"never there", mine, {}, "enter ", "2/2"},
             Case{"one entry left", mine, {{.nDungeonID = mine, .nClearCount = 1}}, "enter ", "1/2"},
             Case{"none left", mine, {{.nDungeonID = mine, .nClearCount = 2}}, "ruby diamond ", "0/2"},
             Case{"bought for rubies",
                  mine,
                  {{.nDungeonID = mine, .nClearCount = 2, .nChargeCount = 2}},
                  "diamond ",
                  "0/2"},
             Case{"all bought",
                  mine,
                  {{.nDungeonID = mine, .nClearCount = 2, .nChargeCount = 2, .nChargeCount02 = 1}},
                  "",
                  "0/2"},
             Case{"the harder one, before the first", mine + 1, {}, "", "2/2"},
             Case{"the harder one", mine + 1, {{.nDungeonID = mine, .nClearCount = 1}}, "enter ", "1/2"},
             Case{"masters, until they are cleared",
                  masters,
                  {{.nDungeonID = masters, .nClearTime = 880}},
                  "enter ",
                  ""},
             Case{"no such dungeon", 999, {}, "", "0"},
         })
    {
        auto& records = GameData::Inst()->_UserData->DungeonData;
        // Removes what the previous case left, since a case lists only the records it needs.
        records = {};
        for (size_t i = 0; i < done.size(); ++i) records[i] = done[i];
        panel->Init(zone, false);
        EXPECT_EQ(choices(panel), expected) << what;
        // The first victory counts as open as long as the day has no record. Dungeons limited by
        // time and the unknown ID are left out here.
        if (zone < masters) {
            EXPECT_EQ(panel->rewardList->labelFirst->isActive(), done.empty()) << what << ": first victory of the day";
        }
        if (entries.empty()) continue;
        EXPECT_EQ(panel->labelCountEnter->text(), entries) << what;
    }
    // Custom dungeons of a host can have no grades.
    constexpr int32_t ungraded = 398, forNothing = 399;
    // One row is added twice. The first time it has no rewards yet; then it gets those of the mine
    // and is added under the other ID. The order matters, because the first entry must stay
    // without rewards.
    _TABLE_ZONE own{.dwID = ungraded, .dwZoneType = ZONETYPE_EXP_DUNGEON};
    auto& zones = TableManager::instance()->mTableZone;
    zones.Add(forNothing, own);
    own.dungeon_reward = zones.Find(mine)->dungeon_reward;
    zones.Add(ungraded, own);
    hasDone({{.nDungeonID = mine, .nClearCount = 1}});
    for (const auto& [zone, rewards] : {std::pair(training, 1u), {forNothing, 0u}, {ungraded, 2u}}) {
        panel->Init(zone, false);
        EXPECT_EQ(panel->rewardList->uiTable->items().size(), rewards) << zone;
    }

    panel->Init(masters, false);
    // The server does not answer, so the first request is still open when the second tap comes.
    service.script<_PACKET_REQUEST_CHANGE_ZONE>(server::silent().again());
    Finger().tap(panel->buttonStart2->object());
    Finger().tap(panel->buttonStart2->object());
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 1) << "a second tap does not enter again";
}

TEST_F(DungeonEntrancesTest, ShowsRemainingTimeAndHerbs)
{
    constexpr int32_t basket = 31;
    auto& user = *GameData::Inst()->_UserData;
    Pilot::openWindow("DungeonNormal");
    const auto times = window<InterDungeonNormal>(NGType::DungeonNormal)->uiDungeonEnteranceInfo;
    constexpr int32_t longest = 699;
    // The limit is 7200 seconds. After 65 of them 7135 remain, which is 118 minutes and 55
    // seconds; hours are not shown separately.
    TableManager::instance()->mTableZone.Add(
        longest, {.dwID = longest, .dwZoneType = ZONETYPE_ELITE_DUNGEON, .dwPlayTime = 2 * 3600});
    user.DungeonData[0] = {.nDungeonID = longest, .nClearTime = 65};
    times->Init(longest, false);
    EXPECT_EQ(times->labelRemain->text(), "118 min 55 s left");

    Pilot::openWindow("DungeonCollection");
    const auto collection = window<InterDungeonCollection>(NGType::DungeonCollection);
    // Sets the number of gathered herbs, refreshes the window and returns its text, with the bonus
    // added only if that label is visible.
    const auto left = [&](int32_t gathered) {
        user.DungeonData[0] = {.nDungeonID = herbs, .nClearTime = gathered};
        collection->UpdateData();
        const auto panel = collection->uiDungeonEnteranceInfo;
        return panel->labelRemain->text() +
               (panel->labelRemainAdd->isActive() ? " " + panel->labelRemainAdd->text() : "");
    };
    // Ten herbs a day are allowed: 10 - 3 = 7.
    EXPECT_EQ(left(3), "7 to gather");
    user.AuraData[0] = {.nAuraID = basket, .nAuraValue = 10};
    // The effect must not have ended, so its end lies far in the future.
    user.AuraData[0].DateTime = {.nDate = 20991231, .nTime = 0};
    // The basket adds 10. Four gathered herbs are taken from the bonus, so 6 of it remain and the
    // usual 10 are untouched.
    EXPECT_EQ(left(4), "10 to gather (+6)") << "the bonus from the basket is used first";
    // Twelve use up the bonus and two of the usual ten. The bonus label stays visible, with 0.
    EXPECT_EQ(left(12), "8 to gather (+0)");
    // Twelve herbs are more than the usual limit, so the badge is right only if the list counts
    // the bonus too.
    EXPECT_TRUE(marked(openList()).contains(ZONETYPE_COLLECT_DUNGEON));
}

TEST_F(DungeonEntrancesTest, ShowsDungeonOfSelectedDay)
{
    becomeLevel(31);
    isDay(1);
    Pilot::openWindow("DungeonWeek");
    run(0.5);
    const auto days = window<InterDungeonWeek>(NGType::DungeonWeek);
    const auto& panel = days->uiDungeonEnteranceInfo;
    // The days start with Monday at 0, so Sunday is 6. The window opens on the current day.
    EXPECT_TRUE(days->uiDayOfWeek[6]->value());
    EXPECT_EQ(panel->zoneid, 261);
    EXPECT_EQ(choices(panel), "enter ");

    // Another day can be looked at, but its dungeon cannot be entered, so no button is enabled.
    tap(days->uiDayOfWeek[0]);
    EXPECT_EQ(panel->zoneid, week);
    EXPECT_EQ(panel->labelBlock->text(), "Open on Mondays");
    EXPECT_EQ(choices(panel), "");
    EXPECT_TRUE(days->uiImageOfDay[0]->object()->isOn());
    EXPECT_FALSE(days->uiImageOfDay[6]->object()->isOn());

    // The selected day stays while another window covers this one.
    Pilot::openWindow("Mail");
    Pilot::press("InterMail.uiTitlebar.buttonBack");
    run(0.5);
    // Coming back must not select the current day again, which would show 261.
    EXPECT_EQ(panel->zoneid, week);
    EXPECT_EQ(choices(panel), "");
}

TEST_F(DungeonEntrancesTest, BuysEntriesForChosenDungeon)
{
    becomeLevel(31);
    hasDone({{.nDungeonID = mine, .nClearCount = 2}});
    touch(rowOf(openList(), ZONETYPE_GOLD_DUNGEON));
    const auto dungeon = window<InterDungeonNormal>(NGType::DungeonNormal);
    const auto& panel = dungeon->uiDungeonEnteranceInfo;
    tap(dungeon->uiDifficultTab[0]);
    // Without diamonds the button is still enabled, but leads to an explanation instead of a
    // request.
    tap(panel->buttonInitCash);
    EXPECT_TRUE(Pilot::text("MessagePopup.labelMessage").starts_with("You do not have enough diamonds. Each day,"));
    Pilot::press("MessagePopup.buttonDatas0.button");
    for (const ePOINT point : {ePOINT::RUBY, ePOINT::CASH}) player.point(point) = 100;
    // The points were changed on the server only; this tells the client.
    player.tellCurrencies();
    run(0.5);
    // Without an answer the first purchase stays open. Until then neither another purchase with
    // rubies nor one with diamonds may be sent.
    service.script<_PACKET_REQUEST_DUNGEON_INIT>(server::silent().again());
    Finger().tap(panel->buttonInitRuby->object());
    Finger().tap(panel->buttonInitRuby->object());
    Finger().tap(panel->buttonInitCash->object());
    run(0.5);
    EXPECT_EQ(service.count<_PACKET_REQUEST_DUNGEON_INIT>(), 1) << "one request at a time";

    tap(dungeon->uiDifficultTab[1]);
    EXPECT_EQ(choices(panel), "ruby diamond ") << "both difficulties share their entries";
    // The answer names the mine while its harder variant is selected. The panel must take over the
    // shared entries and still keep the selection. The record has one purchase and no clears, and
    // the harder variant can be entered nevertheless.
    _PACKET_RESPONSE_DUNGEON_INIT reply{.nReturnCode = 1, .nDungeonID = mine, .nRuby = 77, .nCash = 5};
    reply.DungeonData[0] = {.nDungeonID = mine, .nChargeCount = 1};
    player.send(reply);
    run(0.5);
    // 77 differs from the 100 set above, so it can only come from the answer.
    EXPECT_EQ(GameData::Inst()->_UserData->nPoint[+ePOINT::RUBY], 77);
    EXPECT_EQ(dungeon->uiTitlebar->GetCounter("Ruby")->value, 77);
    EXPECT_EQ(panel->zoneid, mine + 1);
    EXPECT_EQ(choices(panel), "enter ");
    EXPECT_EQ(panel->labelCountInitRuby->text(), "1/2");
}

TEST_F(DungeonEntrancesTest, LeavesAndReturnsUntilEntriesAreUsed)
{
    becomeLevel(12);
    player.point(ePOINT::RUBY) = 100;
    player.tellCurrencies();
    touch(rowOf(openList(), ZONETYPE_GOLD_DUNGEON));
    // A function instead of a stored panel, because the window is closed by each journey and
    // opened again afterwards.
    const auto panel = [] { return window<InterDungeonNormal>(NGType::DungeonNormal)->uiDungeonEnteranceInfo; };
    // The expected count after each of the two visits, starting from two entries.
    for (const char* const left : {"1/2", "0/2"}) {
        tap(panel()->buttonStart);
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == mine && hasArrived(); }));
        EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::DungeonNormal));
        // Counts a clear on the server without a fight and then sends the new records. Leaving
        // without this would not use up an entry.
        server::Dungeons(player).countClear(*service.tables.mTableZone.Find(mine));
        server::Dungeons(player).tell();
        run(2);
        tap(window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::ExitDungeon]);
        Pilot::press("MessagePopup.buttonDatas1.button");
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != mine && hasArrived(); }));
        // The window from which the player went in opens by itself after leaving.
        ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::DungeonNormal); }, 5));
        EXPECT_EQ(panel()->labelCountEnter->text(), left);
    }
    // The server answers here, so the purchase is complete: both entries are back and 10 of 100
    // rubies are spent.
    tap(panel()->buttonInitRuby);
    EXPECT_EQ(panel()->labelCountEnter->text(), "2/2");
    EXPECT_EQ(choices(panel()), "enter ");
    EXPECT_EQ(GameData::Inst()->_UserData->nPoint[+ePOINT::RUBY], 90);
}
