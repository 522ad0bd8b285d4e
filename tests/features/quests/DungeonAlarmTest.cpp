/*
 * Checks what the player sees during a dungeon visit: remaining time, monsters, grade, waves, and
 * the windows that end the visit. Some tests only pretend to enter, by rewriting the mine's table
 * row and the client's current zone, and then send server broadcasts. Others travel to a dungeon
 * and let its timer run. Broadcasts need some running time before they show, so the helpers call
 * run() after sending, and expectations come after that.
 */
#include "features/quests/DungeonAlarm.h"
#include "../../SampleIds.h"

#include "../../world/InZone.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "hud/InterMiniMap.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Progress.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"

namespace
{
using enum eZONETYPE;

/// The dungeon status panel. enter() simulates a dungeon type by changing the type of one dungeon, the mine.
class DungeonAlarmTest : public InZone
{
protected:
    const Ref<DungeonAlarm> alarm = DungeonAlarm::Get();
    // The cast gives write access to the row inside the table, not to a copy, so a change made
    // here is seen by other code that looks up the mine.
    _TABLE_ZONE& zone = const_cast<_TABLE_ZONE&>(*TableManager::instance()->mTableZone.Find(mine));
    _USER_DATA& user = *GameData::Inst()->_UserData;

    DungeonAlarmTest()
    {
        MessageBox::Inst();
        player.point(ePOINT::LEVEL) = 35;
        zone.dw_Group = 0;
        zone.dwClearnumber = 20;
    }
    // Nobody travels here: only the table row and the client's idea of the current zone change.
    // Both must be set before SetDungeonInfo(), which makes the panel start again for the new
    // type.
    void enter(eZONETYPE type, int32_t playTime)
    {
        zone.dwZoneType = type;
        zone.dwPlayTime = playTime;
        GameData::Inst()->SetZoneID(mine);
        GameData::Inst()->curZoneType = type;
        alarm->SetDungeonInfo();
        run(0.1);
    }
    // `seconds` is the time used so far, not the time left. The packet carries seven monsters for
    // every type, so a test can see which types show them.
    void play(int32_t seconds)
    {
        player.send(
            _PACKET_BROADCAST_DUNGEON_PLAY{.nDungeonID = mine, .nPlayTime = seconds, .nClearCount = 1, .nNPCCount = 7});
        run(0.2);
    }
    // `used` becomes the clear time of the first record. Compared with the limit in the row, it
    // tells whether the player's own time ran out.
    void timeOut(int32_t used)
    {
        _PACKET_BROADCAST_DUNGEON_TIMEOUT packet{.nDungeonID = mine};
        packet.DungeonData[0] = {.nDungeonID = mine, .nClearTime = used};
        player.send(packet);
        run(0.3);
    }
    // Joins the texts with ", " and skips empty labels, so a panel without any text gives an empty
    // string.
    std::string shown() const
    {
        std::string text;
        for (const auto& label : alarm->object()->getAllBelow<Label>())
            if (!label->text().empty()) text += (text.empty() ? "" : ", ") + label->processedText();
        return text;
    }
    // Gives an empty string both when the window was never loaded and when it is closed, so
    // callers need no null check.
    static std::string asked()
    {
        const auto revive = window<InterRevive>(NGType::Revive);
        return revive && revive->IsOpened() ? revive->_labelTitle->text() : "";
    }
};
} // namespace

TEST_F(DungeonAlarmTest, ShowsStatusByDungeonType)
{
    // 90 seconds are used at first: 600 - 90 = 510, or 8 min 30 s. The broadcast then replaces
    // this value instead of adding to it: 600 - 500 = 100, or 1 min 40 s. Minutes are not turned
    // into hours, and a result below zero is shown as 0, as with 60 - 90. The gathering type
    // counts against dwClearnumber instead: 20 - 90 also gives 0.
    const struct
    {
        eZONETYPE type;
        int32_t playTime;
        std::string atFirst, later;
    } cases[] = {
        {ZONETYPE_GOLD_DUNGEON, 600, "8 min 30 s left", "1 min 40 s left"},
        {ZONETYPE_GOLD_DUNGEON, 0, "", ""},
        {ZONETYPE_GOLD_DUNGEON, 7290, "120 min 0 s left", "113 min 10 s left"},
        {ZONETYPE_ENDLESS_DUNGEON, 60, "0 min 0 s left", "0 min 0 s left, Monsters: 7"},
        {ZONETYPE_PARTY_DUNGEON, 0, "", "Monsters: 7"},
        {ZONETYPE_COLLECT_DUNGEON, 0, "0 to gather", "0 to gather"},
        {ZONETYPE_FIELD, 600, "", ""},
    };
    for (const auto& [type, playTime, atFirst, later] : cases) {
        user.DungeonData = {};
        // The record is not in the first place, so the panel has to find it by dungeon ID.
        user.DungeonData[3] = {.nDungeonID = mine, .nClearTime = 90};
        enter(type, playTime);
        EXPECT_EQ(shown(), atFirst) << playTime;
        play(500);
        EXPECT_EQ(shown(), later) << playTime;
    }

    player.send(_PACKET_BROADCAST_DUNGEON_RANK{.nClearRank = 4});
    run(0.2);
    EXPECT_EQ(alarm->uiDungeonGrade->spriteGrade->spriteName(), "Grade_S02");
    EXPECT_TRUE(alarm->uiDungeonGrade->object()->isActive());
    enter(ZONETYPE_GOLD_DUNGEON, 600);
    EXPECT_FALSE(alarm->uiDungeonGrade->object()->isActive()) << "grade belongs to the previous dungeon";
}

TEST_F(DungeonAlarmTest, WarnsOfTimeLimitAndEndsVisit)
{
    constexpr int32_t hall = 601;
    player.point(ePOINT::LEVEL) = 35;
    player.point(ePOINT::HP) = 100'000;
    // Leaves 28 seconds, enough to travel and still see the warning at 20.
    player.dungeon(hall).nClearTime = 872; // of 900
    Pilot::goTo(hall);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == hall && hasArrived(); }));
    run(1);
    // Only the tens digit is compared, because the exact second depends on how long the arrival
    // took.
    EXPECT_EQ(shown().substr(0, 7), "0 min 2");
    // The message is replaced as time goes on, so the warnings must be awaited in the order in
    // which they appear.
    const auto says = [](const std::string& text) {
        return waitFor(
            [&] {
                const auto message = window<InterMessage>(NGType::Message);
                return message && message->IsOpened() && message->labelMessage->text() == text;
            },
            30);
    };
    EXPECT_TRUE(says("Seconds left: 20"));
    EXPECT_TRUE(says("Seconds left: 3"));
    // Three seconds left of 900 means that the client has counted at least 897 itself.
    EXPECT_GE(GetDungeonData(user, hall)->nClearTime, 897);

    // 902 is beyond the limit of 900, so the visit must also end when the exact last second is
    // never reported.
    player.send(_PACKET_BROADCAST_DUNGEON_PLAY{.nDungeonID = hall, .nPlayTime = 902}); // simulates a missed last update
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != hall && hasArrived(); }));
    run(1);
    EXPECT_EQ(shown(), "");
}

TEST_F(DungeonAlarmTest, DailyTimeIsSharedByVisits)
{
    constexpr int32_t masters = 601;
    player.point(ePOINT::HP) = 100'000;
    // Hides the fixture's enter(): this one really travels, so the server counts the time.
    const auto enter = [&] {
        entities->_MyChar->ChangeZone(masters, {});
        return waitFor([&] { return player.record.Pos.nZone == masters && hasArrived(); });
    };
    const auto isOutside = [&] { return player.record.Pos.nZone != masters && hasArrived(); };
    ASSERT_TRUE(enter());
    run(5);
    EXPECT_EQ(shown().substr(0, 6), "14 min");
    EXPECT_TRUE(entities->_MyChar->curaction.target) << "character has a target";
    Pilot::press("InterMainMenu.uiButtons6");
    Pilot::press("MessagePopup.buttonDatas1.button");
    ASSERT_TRUE(waitFor(isOutside));

    // One second less than the run is accepted, since the count need not start exactly on arrival.
    const int32_t used = player.dungeon(masters).nClearTime;
    EXPECT_GE(used, 4);
    // Only 10 of 900 seconds remain, so the second visit ends by itself within the wait below.
    player.dungeon(masters).nClearTime = 890;
    ASSERT_TRUE(enter());
    run(2);
    EXPECT_EQ(shown().substr(0, 6), "0 min ");
    ASSERT_TRUE(waitFor(isOutside, 30)) << "time is used up";
    EXPECT_EQ(player.dungeon(masters).nClearCount, 1);
    // With no time left the journey is refused. isOutside() also requires an arrived character, so
    // a journey in progress would not pass.
    entities->_MyChar->ChangeZone(masters, {});
    run(1);
    EXPECT_TRUE(isOutside());
}

TEST_F(DungeonAlarmTest, AsksToLeaveWhenTimeIsUp)
{
    enter(ZONETYPE_GOLD_DUNGEON, 600);
    timeOut(600);
    EXPECT_EQ(asked(), "Time is up");
    // The record in the packet also replaces the client's own, so later displays start from the
    // right time.
    EXPECT_EQ(user.DungeonData[0].nClearTime, 600);

    enter(ZONETYPE_PARTY_DEFENCE_DUNGEON, 600);
    timeOut(100);
    EXPECT_EQ(asked(), "The gate has fallen");

    // The giant's grave closes, or the player's time is used up. The player is then taken out automatically.
    enter(ZONETYPE_SKULL_DUNGEON, 600);
    const auto revive = window<InterRevive>(NGType::Revive);
    // 599 of 600 seconds means that the grave closed while the player still had time; 600 means
    // that the player's time is used up.
    timeOut(599);
    EXPECT_EQ(revive->_labelText1->text(), "That is all for now. Come again another time.");
    timeOut(600);
    EXPECT_EQ(revive->_labelText1->text(), "You were too slow this time.");
    EXPECT_EQ(revive->_btnExit->label->text().substr(0, 5), "Leave");
    player.send(_PACKET_BROADCAST_DUNGEON_CLEAR{.nDungeonID = mine});
    run(0.3);
    EXPECT_NE(asked().find("The Old Gold Mine"), std::string::npos);
}

/// Given: the time limit ends while the player is writing or is asked whether to leave. The player then leaves the dungeon.
TEST_F(DungeonAlarmTest, NoTimeoutMessageAfterLeaving)
{
    player.point(ePOINT::HP) = 100'000;
    for (const bool writes : {true, false}) {
        Pilot::goTo(mine);
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == mine && hasArrived(); }));
        run(1);
        if (writes) {
            tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
            tap(window<InterChatting>(NGType::Chatting)->uiInput);
            Finger::type("Wait for");
        } else {
            Pilot::press("InterMainMenu.uiButtons6");
        }
        run(0.3);
        // The time limit ends while the chat input or the popup is open. The question must not
        // cover either of them.
        timeOut(600);
        EXPECT_EQ(asked(), "");
        // In the other case the popup is already open from before the timeout, so pressing the
        // button again is not needed.
        if (writes) Pilot::press("InterMainMenu.uiButtons6");
        Pilot::press("MessagePopup.buttonDatas1.button");
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != mine && hasArrived(); }));
        // The held back question must be dropped on leaving, not shown later. Success means that
        // the full wait passes without it.
        EXPECT_FALSE(waitFor([] { return !asked().empty(); }, 90)) << "writes: " << writes;
    }
}

TEST_F(DungeonAlarmTest, ShowsWavesOfFort)
{
    const auto& waves = *alarm->uiDungeonWaveInfo;
    zone.dw_WaveMax = 5;
    using Question = _PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA;
    // Time broadcasts hold only a phase and its seconds. Wave 3 and the two bosses can only come
    // from this answer.
    service.script<Question>(server::send(_PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA{
        .nReturnCode = 1, .nDungeonID = mine, .nBossCount = 2, .nWave = 3}));
    const auto second = [&](eDUNGEON_TIME type, int32_t left) {
        player.send(_PACKET_BROADCAST_DUNGEON_WAVE_TIME{.eTimeType = type, .nTime = left});
        run(0.3);
    };
    const auto bosses = [&] { return std::ranges::count_if(waves.goRemainMonster, &GameObject::isActive); };
    using enum eDUNGEON_TIME;
    enter(ZONETYPE_PARTY_OFFENCE_DUNGEON, 0);
    EXPECT_EQ(shown(), "");
    // While waiting, the panel names the coming wave and shows neither time nor bosses.
    second(eDUNGEON_TIME_WAVE_WAIT, 2);
    EXPECT_EQ(shown(), "Next wave, 3");
    // 3724 seconds are 1 hour, 2 minutes and 4 seconds. A second broadcast of the same phase must
    // update the time without asking the server again.
    second(eDUNGEON_TIME_WAVE_PLAY, 3725);
    second(eDUNGEON_TIME_WAVE_PLAY, 3724);
    EXPECT_EQ(shown(), "Wave, 3 / 5, Time, 01:02:04, Bosses 2");
    EXPECT_EQ(service.count<Question>(), 1);
    EXPECT_EQ(bosses(), 2);
    // These broadcasts change bosses and wave separately. The time stays as last reported.
    player.send(_PACKET_BROADCAST_DUNGEON_BOSS_COUNT{.nBossCount = 1});
    player.send(_PACKET_BROADCAST_DUNGEON_WAVE{.nDungeonID = mine, .nWaveCount = 4});
    run(0.3);
    EXPECT_EQ(shown(), "Wave, 4 / 5, Time, 01:02:04, Bosses 1");
    EXPECT_EQ(bosses(), 1);

    enter(ZONETYPE_PARTY_OFFENCE_DUNGEON, 0);
    second(eDUNGEON_TIME_WAVE_PLAY, 10);
    EXPECT_EQ(service.count<Question>(), 2) << "a new visit has other bosses";
}
