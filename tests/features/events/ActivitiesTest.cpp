/*
 * Plays through the activity and event windows against the server, from progress on a quest to the
 * claimed reward. Progress is mostly counted on the server directly, and the tests then check that
 * the client's rows, points and buttons follow. Several tests delay or lose a reply, reconnect, or
 * move the clock, because a reward must be given once and the windows must recover. Rows are
 * rebuilt and sorted anew after a claim, so they are looked up by id or by their expected place.
 */
#include "../../world/InZone.h"
#include "../growth/Typing.h"
#include "engine/Localization.h"
#include "engine/ui/Panel.h"
#include "features/events/BonusEventData.h"
#include "features/events/InterActivity.h"
#include "features/events/InterEvent.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Quests.h"
#include "player/User.h"
#include "server/features/quests/Quests.h"
#include "server/world/Dungeons.h"
#include "tables/rows/QuestRows.h"
#include "ui/Windows.h"

using enum eQUESTTRIGGER;

/// Daily activities and events. The character's level unlocks the mine.
class ActivitiesTest : public InZone
{
protected:
    ActivitiesTest()
    {
        player.addExperience(10'000);
        run(0.5);
    }

    void happens(eQUESTTRIGGER what, int32_t times = 1)
    {
        // Progress is counted on the server as if the player had acted. The short run lets the
        // update reach the client before a window is checked.
        server::Quests(player).count(what, 0, times);
        run(0.3);
    }
    // Finds a row by its event id if the row type has one, and otherwise by the id of its quest,
    // which is decided at compile time. Returns null if the list has no such row. Callers use the
    // result unchecked, so the id must be in the list.
    template <class Row> static Ref<Row> row(const Ref<Table>& list, int32_t id)
    {
        for (const auto& object : list->items()) {
            const auto row = object->get<Row>();
            if constexpr (requires { row->EventID; }) {
                if (row->EventID == id) return row;
            } else if (row->quest().nQuestID == id) {
                return row;
            }
        }
        return {};
    }
};

TEST_F(ActivitiesTest, QuestOpensMineAndPointsUnlockRewards)
{
    constexpr int32_t mineTask = 11009, mine = 401;
    Pilot::openWindow("Activity");
    const auto activity = window<InterActivity>(NGType::Activity);
    tap(row<UIActivityItem>(activity->uiTable, mineTask)->buttonAct);
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::DungeonNormal));
    // Counts a cleared mine without playing it, which completes the task.
    server::Dungeons(player).countClear(*service.tables.mTableZone.Find(mine));
    run(0.5);

    NGUIManager::instance()->GetUI(NGType::DungeonNormal, false)->OnClose(true); // back to the list
    run(0.5);
    const auto task = activity->uiTable->items()[0]->get<UIActivityItem>();
    ASSERT_EQ(task->quest().nQuestID, mineTask) << "completed quests come first";
    const int32_t tickets = player.point(ePOINT::ROULETTEPOINT2);
    // The reply arrives after the window was closed and opened again, so it must not depend on the
    // row that was tapped.
    service.lag = 1;
    tap(task->buttonReward);
    activity->OnClose(false);
    activity->OnOpen(); // rebuilds the list items
    run(2);
    service.lag = 0;
    EXPECT_EQ(activity->labelDailyPoint->text(), "40");
    EXPECT_EQ(user().nPoint[+ePOINT::ROULETTEPOINT2], tickets + 1);
    // Open tasks come before claimed ones: the task that was first when completed is now last.
    EXPECT_EQ(activity->uiTable->items().back()->get<UIActivityItem>()->quest().nQuestID, mineTask);

    const auto boxes = activity->object()->getAllBelow<UIActivityItem>();
    // The reward boxes are `UIActivityItem`s too but are no quests, so they are found by their
    // slot and not by a quest id.
    const auto box = std::ranges::find(boxes, InterActivity::firstReward, [](const auto& it) { return it->slotIndex; });
    ASSERT_NE(box, boxes.end());
    EXPECT_TRUE((*box)->spriteReward->object()->isActive());
    // The 40 points of the task are enough for the first box.
    tap((*box)->iconSlot[0]);
    run(1);
    EXPECT_TRUE((*box)->spriteComplete->object()->isActive());
    // One request for the task and one for the box. A repeated request after the delayed reply
    // would make it three.
    EXPECT_EQ(service.count<_PACKET_REQUEST_QUEST_REWARD>(), 2);
}

TEST_F(ActivitiesTest, QuestAsksToLeaveDungeonFirst)
{
    constexpr int32_t mineTask = 11009, grotto = 201;
    MessageBox::Inst(); // as the lobby does
    type({"/warp 201"});
    // Waits for the client to be in the dungeon, since only there does the button ask before it
    // opens the other window.
    ASSERT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == grotto && hasArrived(); }));
    run(1);
    Pilot::openWindow("Activity");
    tap(row<UIActivityItem>(window<InterActivity>(NGType::Activity)->uiTable, mineTask)->buttonAct);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Leave the dungeon?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    // Consent is enough: the player leaves the dungeon, and the window of the mine opens without a
    // second tap.
    EXPECT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::DungeonNormal); }));
    EXPECT_FALSE(GameData::Inst()->isInDungeon());
}

TEST_F(ActivitiesTest, ClaimsEventsOnceAndKeepsProgress)
{
    constexpr int32_t entry = 101, tenMonsters = 103, firstStep = 701;
    happens(QUESTTRIGGER_KILL_MONSTER_ALL, 10);
    happens(QUESTTRIGGER_PLAYTIME, 60);
    Pilot::openWindow("Event");
    const auto events = window<InterEvent>(NGType::Event);
    const auto list = events->uiEventList->uiTable;
    // The layout is measured on the first opening and again on the second, when the window already
    // has its rows.
    for (int opening = 1; opening <= 2; ++opening) {
        run(0.5);
        const auto rows = list->items();
        // Starts at 1 because each row is compared with the one above it. The bottom edge of the
        // upper row minus the top edge of the lower one must equal the padding, within 0.5.
        for (size_t i = 1; i < rows.size(); ++i)
            EXPECT_NEAR(widgetBounds(list->object(), rows[i - 1])->y0 - widgetBounds(list->object(), rows[i])->y1,
                        list->padding.y, 0.5)
                << "no gap above row " << i << ", opening " << opening;
        events->OnClose(true);
        Pilot::openWindow("Event");
    }
    run(0.5);
    EXPECT_EQ(list->items()[0]->get<UIEventListNode>()->EventID, entry);
    // Takes away the inventory slots on both sides, client and server, and keeps them for later. A
    // reward that needed a slot would fail now.
    const auto places = std::exchange(user().nBuySlot, {});
    player.record.nBuySlot = {}; // coins need no space in the inventory
    tap(row<UIEventListNode>(list, tenMonsters)->btnReward);
    run(1);
    // Both sides get their slots back, so later rewards find room again.
    player.record.nBuySlot = user().nBuySlot = places;
    EXPECT_EQ(list->items().back()->get<UIEventListNode>()->EventID, tenMonsters);
    EXPECT_EQ(user().nPoint[+ePOINT::LUCKYCOIN], player.point(ePOINT::LUCKYCOIN));
    EXPECT_EQ(user().nPoint[+ePOINT::SEASONPASS], player.point(ePOINT::SEASONPASS));

    events->OpenTabContinueEvent();
    run(0.5);
    const auto path = events->uiEventContinue;
    EXPECT_EQ(path->uiTable->items().size(), 18);
    service.script<_PACKET_REQUEST_EVENT_REWARD>(
        {.kind = server::ScriptedReply::Kind::Drop}); // loses the connection before the request is handled
    tap(Layouts::part(path->uiTable->items()[0], "OnClick")->get<Button>());
    EXPECT_TRUE(waitFor([&] { return player.connection && hasArrived(); }));
    run(3);
    // The server never handled the claim, so the first step must still be the current one and not
    // count as taken.
    EXPECT_EQ(UIEventContinue::CurrentEventID()->nEventID, firstStep) << "progress is kept";
    events->OpenTabContinueEvent();
    run(0.5);
    path->SelectEvent(firstStep);
    run(1);
    // This time the claim goes through, and the current step moves on from 701 to 702.
    EXPECT_EQ(UIEventContinue::CurrentEventID()->nEventID, firstStep + 1);
}

TEST_F(ActivitiesTest, ResetsDailyQuestsAtMidnight)
{
    constexpr int32_t potions = 11001, customer = 11002, entry = 101;
    // One purchase completes the `customer` quest, whose reward is claimed below for 10 points.
    happens(QUESTTRIGGER_BUY);
    Pilot::openWindow("Event");
    const auto list = window<InterEvent>(NGType::Event)->uiEventList->uiTable;
    tap(row<UIEventListNode>(list, entry)->btnReward);
    run(1);
    EXPECT_FALSE(row<UIEventListNode>(list, entry)->btnReward->object()->isActive());
    Pilot::openWindow("Activity");
    const auto activity = window<InterActivity>(NGType::Activity);
    tap(row<UIActivityItem>(activity->uiTable, customer)->buttonReward);
    run(1);
    EXPECT_EQ(activity->labelDailyPoint->text(), "10");

    // Five potions complete the second quest, and the server pays its reward before the connection
    // drops. The client can learn of it only by reconnecting: 10 points and 10 more make 20.
    server::Quests(player).count(QUESTTRIGGER_DRINK_POTION, 0, 5);
    server::Quests(player).reward(potions); // the reply is lost with the connection
    service.dropConnections();
    run(1);
    EXPECT_TRUE(waitFor([&] { return player.connection && hasArrived(); }));
    run(1);
    EXPECT_EQ(activity->labelDailyPoint->text(), "20");
    EXPECT_FALSE(row<UIActivityItem>(activity->uiTable, potions)->buttonReward->isEnabled());

    const DateTime now = service.now();
    // The date without its time plus one day is the coming midnight. The run of 70 seconds then
    // gives the open window time to notice the new day.
    service.setNow(now.date() + TimeSpan::days(1));
    run(70);
    EXPECT_EQ(activity->labelDailyPoint->text(), "0");
    EXPECT_TRUE(row<UIActivityItem>(activity->uiTable, customer)->buttonAct->object()->isActive());
    activity->OnClose(true);
    run(0.5);
    // The list belongs to the event window opened earlier. It has to offer the claimed entry again
    // as well.
    EXPECT_TRUE(row<UIEventListNode>(list, entry)->btnReward->isEnabled());
}

TEST_F(ActivitiesTest, ReturnsActiveBonusEvent)
{
    const int32_t level = player.point(ePOINT::LEVEL);
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    // Builds the date as one number: 24 December 2026 becomes 20261224.
    const int32_t date = now.year() * 10'000 + now.month() * 100 + now.day();
    // The narrowest event that can be active: it lasts one day and covers one level. The check
    // below holds only if both ends of each range are included.
    const BonusEventData bonus{.startdate = date,
                               .starttime = 0,
                               .enddate = date,
                               .endtime = 235'959,
                               .gold = 50,
                               .minlevel = level,
                               .maxlevel = level};
    EXPECT_TRUE(bonus.IsInEventPeriod() && bonus.IsInLevelScope());
    EXPECT_EQ(bonus.GetStrings().size(), 3);
    // A time before ten o'clock has only five digits: 93'000 is 9:30:00.
    EXPECT_EQ(BonusEventData::GetDateTime(20261224, 93'000), DateTime(2026, 12, 24, 9, 30));
    BonusEventData other = bonus;
    other.maxlevel = other.minlevel = level + 1;
    EXPECT_FALSE(other.IsInLevelScope());

    // Filled by the callback, which runs when the reply arrives. It must outlive the `run` below,
    // because the callback holds a reference to it.
    Held<BonusEventData> told;
    BonusEventData::ReqeustBonusEvent([&](const Held<BonusEventData>& event) { told = event; });
    run(1);
    ASSERT_TRUE(told);
    EXPECT_EQ(told->GetStrings().back(), "Items +25%");
}

TEST_F(ActivitiesTest, ReopenedWindowUsesNewLanguage)
{
    Pilot::openWindow("Activity");
    const auto activity = window<InterActivity>(NGType::Activity);
    activity->OnClose(false);
    Localization::setLanguage("zh-TW");
    // The window object is the same as before, so its title must be read again on opening and not
    // only when it is created.
    activity->OnOpen();
    EXPECT_EQ(activity->uiTitlebar->labelTitle->text(), "活躍任務");
}
