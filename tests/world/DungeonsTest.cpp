/*
 * Tests the service's rules for dungeons: entry, waves, rewards, purchases, time limits,
 * gathering, instances and the way back. A plain client sends requests as Lin, and the tests
 * compare the answers and broadcasts with the player's record, which they also change directly to
 * set up a case. `run` moves the clock and updates the service, so waves, despawns and deadlines
 * show only after a run. Received packets are kept since the last request, so they have to be
 * checked before the next one is sent.
 */
#include "net/protocol/packets/Dungeons.h"
#include "../engine/TemporaryFolder.h"
#include "../SampleIds.h"
#include "../server/Beside.h"
#include "../server/PlainClient.h"
#include "engine/Time.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"

namespace server
{
namespace
{
constexpr int32_t mondays = 201, court = 301, deepMine = 402, masters = 601;

/// Fixture with Lin, a character of level 35 who defeats monsters with one hit. The date is a Thursday.
class DungeonsTest : public testing::Test
{
protected:
    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    PlainClient client{service};
    Player& lin = client.enter("Lin");

    DungeonsTest()
    {
        Time::setFrameStep(0.1);
        run(0.1);
        lin.point(ePOINT::LEVEL) = 35;
        lin.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN] = lin.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX] =
            1e6;
        lin.point(ePOINT::HP) = 1'000'000;
    }

    void run(double seconds)
    {
        // The service is updated after each tenth of a second, so that its timers expire one after
        // the other. For a long gap without updates, a test calls Time::advance itself.
        for (double end = Time::real() + seconds; Time::real() < end;) {
            Time::advance(0.1);
            service.update();
        }
    }
    int32_t enter(int32_t zone)
    {
        const int32_t code =
            client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = zone})->nReturnCode;
        // The zone changes in two steps, and the client joins only after a positive answer. After
        // a refusal Lin stays in the old zone.
        if (code == 1) client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = zone});
        return code;
    }
    void strike(int32_t creature)
    {
        goBeside(lin, creature);
        client.strike(creature);
    }
    // Returns a copy of the ids, so that callers may kill creatures while they go through it. With
    // `bossesFirst`, creatures of grade 6 are inserted at the front, and a boss is found at index
    // 0.
    std::vector<int32_t> monsters(bool bossesFirst = false)
    {
        std::vector<int32_t> alive;
        for (const auto& [sequence, creature] : lin.zone().creatures)
            if (creature.isAlive())
                alive.insert(bossesFirst && creature.row->dwGrade == 6 ? alive.begin() : alive.end(), sequence);
        return alive;
    }
    void defeatWave()
    {
        // The list is made once, before the first strike. Monsters that appear later are left for
        // the next call.
        for (const int32_t monster : monsters()) strike(monster);
    }
    void defeatAll()
    {
        // Stops when nobody is left alive after the pause, in which the next wave can appear. The
        // limit of 6 keeps the loop finite where monsters come back.
        for (int wave = 0; wave < 6 && !monsters().empty(); ++wave) {
            defeatWave();
            run(3);
        }
    }
    /// Returns the latest packet of this type since the last request, or null.
    template <class Packet> Held<Packet> heard()
    {
        const auto all = client.all<Packet>();
        return all.empty() ? nullptr : all.back();
    }
    // Returns the index of the first packet of this type, or the number of received packets if
    // there is none. Two missing packets therefore compare as equal, and a test for "less than"
    // fails.
    template <class Packet> size_t positionOf() const
    {
        return std::ranges::find(client.received, Packet().nID, [](const auto& entry) { return entry.first; }) -
               client.received.begin();
    }
    int32_t clears(int32_t dungeon) { return lin.dungeon(dungeon).nClearCount; }
    int32_t count(int32_t item)
    {
        // An item can lie in several places of the bag, so their counts are added up.
        int32_t all = 0;
        for (const _ITEM_DATA& each : lin.record.ItemData)
            if (each.nItemID == item) all += each.nCount;
        return all;
    }
    int32_t buy(int32_t dungeon, int32_t type)
    {
        return client
            .ask<_PACKET_RESPONSE_DUNGEON_INIT>(_PACKET_REQUEST_DUNGEON_INIT{.nDungeonID = dungeon, .nType = type})
            ->nReturnCode;
    }
};
} // namespace

TEST_F(DungeonsTest, ChecksLevelAndDayOnEntry)
{
    const DateTime thursday(2026, 12, 24, 12, 0), monday(2026, 12, 28, 0, 0, 1);
    // The cases build on each other. The deep mine is refused at first and accepted with the same
    // level and day once Lin has been in the mine. The Monday begins one second after midnight,
    // which tests the change of day closely.
    const struct
    {
        int32_t zone, level;
        DateTime day;
        int32_t code;
    } cases[] = {{mine, 7, thursday, ErrorCode::ERROR_INVALID_LEVEL},
                 {deepMine, 35, thursday, ErrorCode::ERROR_INVALID_ZONE},
                 {mine, 8, thursday, 1},
                 {deepMine, 35, thursday, 1},
                 {mondays, 35, thursday, ErrorCode::ERROR_INVALID_ZONE},
                 {mondays, 35, monday, 1},
                 {999, 35, monday, ErrorCode::ERROR_ZONE_NOT_EXIST}};
    for (const auto& [zone, level, day, code] : cases) {
        lin.point(ePOINT::LEVEL) = level;
        service.setNow(day);
        EXPECT_EQ(enter(zone), code) << zone << " with level " << level;
        EXPECT_EQ(lin.record.Pos.nZone, code == 1 ? zone : village);
        // The next case expects to start in the village, where a refused Lin has to remain.
        if (code == 1) enter(village);
    }
    // One record for each dungeon, without gaps.
    for (size_t i = 0; const int32_t dungeon : {mine, deepMine, mondays, 0})
        EXPECT_EQ(lin.record.DungeonData[i++].nDungeonID, dungeon);
}

TEST_F(DungeonsTest, DefeatingAllWavesAndTheBossBringsTheReward)
{
    constexpr int32_t copper = 4004;
    enter(mine);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_WAVE>()->nWaveCount, 1);
    const auto first = monsters();
    // The play time is announced once a second, so this is just long enough for the first
    // announcement.
    run(1.1);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_PLAY>()->nPlayTime, 1);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_PLAY>()->nNPCCount, std::ssize(first));
    defeatWave();
    run(3);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_WAVE>()->nWaveCount, 2);
    // The packets of the first wave are gone by now, as the strikes were newer requests. Only the
    // creatures of the second wave are counted.
    EXPECT_EQ(client.all<_PACKET_BROADCAST_CREATURE_ADD>().size(), monsters().size());
    defeatWave();
    run(3);
    const auto last = monsters(true);
    // More than the boss must be alive, or the check that the others despawn would prove nothing.
    ASSERT_GT(last.size(), 1u);
    const int32_t gold = lin.point(ePOINT::GOLD), had = count(copper);
    strike(last[0]);
    EXPECT_TRUE(heard<_PACKET_BROADCAST_CREATURE_DIE>());
    EXPECT_FALSE(heard<_PACKET_BROADCAST_DUNGEON_CLEAR>());
    // Leaves only the packets of the next second, whose order is compared below.
    client.received.clear();
    run(1);
    EXPECT_TRUE(monsters().empty()) << "the other monsters despawn";
    EXPECT_LT(positionOf<_PACKET_BROADCAST_PLAYER_REWARD>(), positionOf<_PACKET_BROADCAST_DUNGEON_CLEAR>());
    const auto result = heard<_PACKET_BROADCAST_DUNGEON_CLEAR>();
    ASSERT_TRUE(result);
    EXPECT_EQ(result->RewardData.ItemData[0].nItemID, copper);
    // The packet holds the whole count in the bag after the reward, not the increase: with 3
    // pieces before, it would say 8. The repeated result below holds just the 5.
    EXPECT_EQ(result->RewardData.ItemData[0].nCount, count(copper));
    EXPECT_GE(count(copper), had + 5);
    EXPECT_EQ(result->RewardData.nPoint[+ePOINT::GOLD], 2500);
    EXPECT_GE(lin.point(ePOINT::GOLD), gold + 2500);
    EXPECT_EQ(result->DungeonData[0].nClearCount, 1);
    EXPECT_NEAR(result->nClearTime, 10, 1);
    // This goes beyond the time limit of the mine. A dungeon that has been won must neither time
    // out nor send its result again.
    run(700);
    EXPECT_FALSE(heard<_PACKET_BROADCAST_DUNGEON_TIMEOUT>());
    EXPECT_EQ(client.all<_PACKET_BROADCAST_DUNGEON_CLEAR>().size(), 1u);

    service.dropConnections();
    PlainClient again(service);
    again.enter("Lin");
    const auto missed = again.all<_PACKET_BROADCAST_DUNGEON_CLEAR>();
    ASSERT_EQ(missed.size(), 1u) << "sent again, as the first one may have been lost";
    EXPECT_EQ(missed[0]->RewardData.ItemData[0].nCount, 5) << "contains only the reward";
    EXPECT_EQ(lin.dungeon(mine).nClearCount, 1);
}

TEST_F(DungeonsTest, LevelUpByTheRewardEnablesSelfDefence)
{
    lin.point(ePOINT::LEVEL) = fightingLevel - 1;
    // Leaves 1500 points to the next level. The reward is more than that, and the monsters alone
    // have to bring less, which the loop checks after each wave.
    lin.record.llExp = service.tables.mTableExp.Find(fightingLevel - 1)->dwExp_max - 1500;
    EXPECT_EQ(enter(court), 1);
    while (!monsters().empty()) {
        defeatWave();
        ASSERT_LT(lin.point(ePOINT::LEVEL), fightingLevel);
        run(3);
    }
    EXPECT_EQ(lin.point(ePOINT::LEVEL), fightingLevel);
    const auto told = heard<_PACKET_BROADCAST_PLAYER_EXP>();
    ASSERT_TRUE(told);
    EXPECT_EQ(told->nPoint[+ePOINT::PVPMODE], +ePVPMODE::PVPMODE_DEFENCE);
}

TEST_F(DungeonsTest, SendsRewardsByMailWhenTheBagIsFull)
{
    constexpr int32_t copper = 4004;
    enter(mine);
    // Fills the free places, each item with a serial number of its own, so that the copper has to
    // go by mail. Gold needs no place and is still paid directly.
    for (_ITEM_DATA& place : lin.record.ItemData)
        if (place.nItemID == 0) place = {.nSerial = ++lin.record.nSerial, .nItemID = 1001, .nCount = 1};
    const int32_t gold = lin.point(ePOINT::GOLD);
    const size_t mails = lin.mails.size();
    defeatAll();
    EXPECT_EQ(clears(mine), 1);
    EXPECT_GE(lin.point(ePOINT::GOLD), gold + 2500);
    ASSERT_EQ(lin.mails.size(), mails + 1);
    EXPECT_EQ(lin.mails.back().itemid, copper);
    EXPECT_EQ(lin.mails.back().count, 5);
}

TEST_F(DungeonsTest, EntriesAreUsedUpAndBought)
{
    constexpr int32_t byRubies = 0, byDiamonds = 2;
    lin.point(ePOINT::RUBY) = 15;
    // A visit without a victory costs no entry, as the two victories below are still possible.
    enter(mine);
    enter(village);
    for (const int32_t dungeon : {mine, deepMine}) { // both share one limit
        EXPECT_EQ(buy(dungeon, byRubies), ErrorCode::ERROR_CHANGED) << "entries are left";
        EXPECT_EQ(enter(dungeon), 1);
        defeatAll();
        EXPECT_EQ(enter(village), 1);
    }
    // Each mine was won once, but both records say 2, because a victory counts for the whole
    // group.
    EXPECT_EQ(clears(mine), 2);
    EXPECT_EQ(clears(deepMine), 2);
    EXPECT_EQ(enter(mine), ErrorCode::ERROR_INVALID_ZONE_ENTER);
    EXPECT_EQ(buy(mine, byRubies), 1);
    EXPECT_EQ(lin.point(ePOINT::RUBY), 5);
    // The purchase was for the mine, and the shared limit resets the deep mine as well.
    EXPECT_EQ(clears(deepMine), 0);
    EXPECT_EQ(buy(mine, byRubies), ErrorCode::ERROR_CHANGED);

    // Sets the count of two victories directly, which spares the fights.
    const auto useUp = [&] { lin.dungeon(mine).nClearCount = 2; };
    useUp();
    // The first purchase has cost 10 of the 15 rubies, and the remaining 5 are not enough.
    EXPECT_EQ(buy(mine, byRubies), ErrorCode::ERROR_NEED_RUBY);
    lin.point(ePOINT::CASH) = 100;
    EXPECT_EQ(buy(mine, byDiamonds), 1);
    EXPECT_EQ(lin.point(ePOINT::CASH), 96);
    useUp();
    EXPECT_EQ(buy(mine, byDiamonds), ErrorCode::ERROR_MAX_ROULETTE) << "one purchase a day";

    service.setNow(service.now() + TimeSpan::days(1));
    // Gives the service time to notice the new date and to announce it.
    run(31);
    const auto day = heard<_PACKET_BROADCAST_DAILY_INFO>();
    ASSERT_TRUE(day);
    EXPECT_EQ(day->DungeonData[0].nDungeonID, mine);
    EXPECT_EQ(day->DungeonData[0].nClearCount + day->DungeonData[0].nChargeCount + day->DungeonData[0].nChargeCount02,
              0);
}

TEST_F(DungeonsTest, FirstVictoryOfTheDayBringsDiamonds)
{
    constexpr int32_t boss = 2401, byRubies = 0, first = 15, forBoss = 3;
    const auto win = [&](int32_t dungeon) {
        const int32_t before = lin.point(ePOINT::CASH);
        EXPECT_EQ(enter(dungeon), 1);
        defeatAll();
        const auto result = heard<_PACKET_BROADCAST_DUNGEON_CLEAR>();
        // A missing result gives -1, so it cannot be mistaken for a victory without diamonds.
        const int32_t shown = result ? result->RewardData.nPoint[+ePOINT::CASH] : -1;
        EXPECT_EQ(shown, lin.point(ePOINT::CASH) - before) << dungeon;
        enter(village);
        return shown;
    };
    lin.point(ePOINT::RUBY) = 100;
    // This visit ends without a victory. It must neither use up the daily bonus nor raise the
    // count of won dungeons.
    enter(masters);
    run(901); // the time limit, which is no victory
    enter(village);
    const int32_t cleared = lin.record.HonorData.nDungeoncount;
    // The boss brings a reward of its own, 3 diamonds, and leaves the daily bonus alone. The court
    // still gets the 15 afterwards, and then the mine gets none.
    EXPECT_EQ(win(boss), forBoss);
    EXPECT_EQ(lin.record.HonorData.nDungeoncount, cleared + 1);
    EXPECT_EQ(win(court), first) << "graded dungeons count, too";
    EXPECT_EQ(win(mine), 0);
    EXPECT_EQ(win(mine), 0);
    EXPECT_EQ(buy(mine, byRubies), 1);
    // Now the record of the mine is the only one left to show that the bonus is taken, although
    // the purchase has just reset its count.
    for (_DUNGEON_DATA& record : lin.record.DungeonData)
        if (record.nDungeonID != mine) record = {};
    EXPECT_EQ(win(mine), 0) << "additional entries do not repeat the bonus";

    // The fights take longer than these 5 seconds, since `defeatAll` waits 3 seconds after each
    // wave and the boss is in the third.
    service.setNow(service.now().date() + TimeSpan::days(1) - TimeSpan::seconds(5));
    EXPECT_EQ(win(mine), first) << "entered before midnight, won after it";
    // The daily reset falls into this time. It must not bring back the bonus that was already paid
    // after midnight.
    run(31);
    EXPECT_EQ(win(court), 0);
}

TEST_F(DungeonsTest, TrainingIsGradedByTime)
{
    enter(court);
    run(1.1);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_RANK>()->nClearRank, 0);
    defeatWave();
    run(1.1);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_RANK>()->nClearRank, 1);
    // Lin stands idle until the grade of the first wave has expired.
    run(140);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_RANK>()->nClearRank, 0) << "the time for this grade is over";
    const int64_t experience = lin.record.llExp;
    defeatAll();
    const auto result = heard<_PACKET_BROADCAST_DUNGEON_CLEAR>();
    ASSERT_TRUE(result);
    EXPECT_EQ(result->nClearRank, 4);
    EXPECT_EQ(result->RewardData.nPoint[+ePOINT::EXP], 3050);
    // Monsters bring experience, too, so the reward is only the least that must have been added.
    EXPECT_GE(lin.record.llExp, experience + 3050);
}

TEST_F(DungeonsTest, DungeonEndsAtItsTimeLimit)
{
    enter(mine);
    // Five seconds more than the limit of 600, so that the end has been handled.
    run(605);
    EXPECT_EQ(client.all<_PACKET_BROADCAST_DUNGEON_TIMEOUT>().size(), 1u);
    EXPECT_TRUE(monsters().empty());
    // Running out of time uses up no entry, and the next visit is allowed at once.
    EXPECT_EQ(clears(mine), 0);
    enter(village);
    EXPECT_EQ(enter(mine), 1);
    EXPECT_FALSE(monsters().empty()) << "a new instance";

    // The boss falls in the last second.
    defeatWave();
    run(3);
    defeatWave();
    run(3);
    while (heard<_PACKET_BROADCAST_DUNGEON_PLAY>()->nPlayTime < 599) run(0.1);
    // The clock now stands at about 599.8 seconds. The boss falls before the limit, but the result
    // follows after it, and the victory has to count.
    run(0.8);
    strike(monsters(true)[0]);
    run(2);
    EXPECT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_CLEAR>());
    EXPECT_FALSE(heard<_PACKET_BROADCAST_DUNGEON_TIMEOUT>());
    enter(village);

    // This dungeon has a daily time limit for all visits together.
    enter(masters);
    run(400);
    enter(village);
    run(60);
    enter(masters);
    // The expected time consists of 400 seconds in the first visit and about one in this one. The
    // minute in the village does not count.
    run(1.1);
    EXPECT_NEAR(heard<_PACKET_BROADCAST_DUNGEON_PLAY>()->nPlayTime, 401, 2);
    // Together that would be about 1001 seconds, but the clock stops at the limit of 900, and the
    // entry is used up.
    run(600);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_PLAY>()->nPlayTime, 900);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_PLAY>()->nClearCount, 1);
    EXPECT_FALSE(heard<_PACKET_BROADCAST_DUNGEON_TIMEOUT>()) << "the client leaves on its own";
    enter(village);
    EXPECT_EQ(enter(masters), ErrorCode::ERROR_INVALID_ZONE_ENTER);
}

TEST_F(DungeonsTest, BasketRaisesTheGatheringLimit)
{
    // Returns the number of herbs gathered on this day, which nClearTime holds. With the default
    // of 100, the service's limit ends the gathering, not `most`.
    const auto gather = [&](int32_t most = 100) {
        for (const int32_t herb : monsters()) {
            if (lin.dungeon(valley).nClearTime == most) break;
            goBeside(lin, herb);
            client.send(_PACKET_REQUEST_PLAYER_COLLECT{.nTargetID = herb});
        }
        return lin.dungeon(valley).nClearTime;
    };
    enter(valley);
    EXPECT_EQ(gather(), 10);
    EXPECT_EQ(clears(valley), 10) << "no entries are left";
    const int32_t basket = lin.give(8901).nSerial;
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_ITEM_USE>(_PACKET_REQUEST_ITEM_USE{.nItemSerial = basket, .nCount = 1})
                  ->nReturnCode,
              1);
    // The count was at 10 to block the entry. With the basket there is room for more herbs, so it
    // returns to 0.
    EXPECT_EQ(clears(valley), 0);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_INFO>()->DungeonData[0].nClearCount, 0);
    run(31);
    // This is the total of the day: 10 from before the basket and 10 more.
    EXPECT_EQ(gather(), 20);

    // The basket expires on the next day, while Lin is offline.
    Time::advance(24 * 3600 - 90);
    // Since the basket was used, 31 seconds, a day less 90 seconds, and these 31 have passed. That
    // is 28 seconds short of a day, so the basket still works in the next visit and expires during
    // the 62 seconds offline.
    run(31);
    enter(village);
    enter(valley);
    // Stops at the normal limit, which is only half of what the basket allows. The entry therefore
    // stays open until the basket is gone.
    gather(10);
    EXPECT_EQ(clears(valley), 0);
    service.dropConnections();
    run(62);
    EXPECT_EQ(clears(valley), 10) << "the normal limit counts again";
}

TEST_F(DungeonsTest, EachPlayerHasAnInstanceOfTheDungeon)
{
    PlainClient other(service);
    Player& gao = other.enter("Gao");
    gao.changeZone(mine);
    other.send(_PACKET_REQUEST_JOIN_ZONE{});
    // Remembers where Lin stood before entering, for the return at the end of the test.
    const _VECTOR3 before = lin.record.Pos.vPos;
    enter(mine);
    defeatWave();
    EXPECT_FALSE(gao.zone().creatures.empty());
    EXPECT_EQ(gao.zone().players().size(), 1u);
    // Lin has defeated a wave of the same dungeon, and none of Gao's monsters may be hurt by it.
    EXPECT_TRUE(std::ranges::all_of(gao.zone().creatures, [](const auto& entry) { return entry.second.isAlive(); }));
    run(3);

    // The instance is kept for a minute after a disconnect.
    service.dropConnections();
    // Just short of the minute, so the instance must still be there with its second wave. The
    // second disconnect lasts 62 seconds and ends it.
    run(58);
    PlainClient again(service);
    again.enter("Lin");
    EXPECT_EQ(lin.record.Pos.nZone, mine);
    ASSERT_EQ(again.all<_PACKET_BROADCAST_DUNGEON_WAVE>().size(), 1u);
    EXPECT_EQ(again.all<_PACKET_BROADCAST_DUNGEON_WAVE>()[0]->nWaveCount, 2);
    // A timer that had kept running would already show more than 58 seconds.
    EXPECT_LT(again.all<_PACKET_BROADCAST_DUNGEON_PLAY>()[0]->nPlayTime, 5) << "the timer was paused";

    service.dropConnections();
    run(62);
    PlainClient late(service);
    late.enter("Lin");
    EXPECT_EQ(lin.record.Pos.nZone, village);
    EXPECT_EQ(lin.record.Pos.vPos.x, before.x);
}

TEST_F(DungeonsTest, LeavingReturnsToThePreviousPosition)
{
    // `x` and `z` are the place in `zone` from which Lin enters the dungeon. `backX` and `backZ`
    // are where Lin has to stand after leaving it, which differs only at gates.
    struct Case
    {
        int32_t zone;
        float x, z;
        int32_t dungeon;
        float backX, backZ;
    };
    for (const auto& [zone, x, z, dungeon, backX, backZ] :
         {Case{forest, 60, 80, mine, 60, 80}, Case{forest, 90, 133, mine, 90, 133},
          Case{forest, 60, 80, valley, 60, 80}, Case{forest, 132, 29.2f, valley, 132, 38}, // beside a gate
          Case{village, 100, 187.2f, mine, 100, 100}}) // in a gate, which would lead to the forest
    {
        if (lin.record.Pos.nZone != zone) enter(zone);
        // The place is set after the change of zone, which would replace it. The terrain adds the
        // height.
        lin.record.Pos.vPos = service.terrain->onGround(zone, x, z);
        EXPECT_EQ(enter(dungeon), 1);
        EXPECT_EQ(enter(zone), 1);
        EXPECT_NEAR(lin.record.Pos.vPos.x, backX, 0.1f) << dungeon << " from " << x << ", " << z;
        EXPECT_NEAR(lin.record.Pos.vPos.z, backZ, 0.1f) << dungeon << " from " << x << ", " << z;
    }
}

TEST_F(DungeonsTest, HuntingGroundSpawnsTheChosenMonster)
{
    constexpr int32_t ground = 4001, wolf = 3003, wu = 3006;
    const auto choose = [&](int32_t monster) {
        return client
            .ask<_PACKET_RESPONSE_REGIST_VIP_DUNGEON>(_PACKET_REQUEST_REGIST_VIP_DUNGEON{.nMonsterBookIndex = monster})
            ->nReturnCode;
    };
    // The steps have a fixed order: a permit, a chosen monster, then the entry. Each missing step
    // is refused with its own code.
    EXPECT_EQ(choose(wolf), ErrorCode::ERROR_EXPIRATION_OVER) << "no permit";
    client.send(_PACKET_REQUEST_ITEM_USE{.nItemSerial = lin.give(8902).nSerial, .nCount = 1});
    EXPECT_EQ(enter(ground), ErrorCode::ERROR_INVALID_ZONE) << "no monster chosen";
    EXPECT_EQ(choose(wolf), 1);
    EXPECT_EQ(enter(ground), 1);
    const size_t all = lin.zone().creatures.size();
    EXPECT_GT(all, 20u);
    for (const auto& [sequence, creature] : lin.zone().creatures) EXPECT_EQ(creature.row->dwID, wolf);
    defeatWave();
    // Long enough for ordinary monsters to come back. The check for a boss below waits only 15
    // seconds and expects none.
    run(95);
    EXPECT_EQ(monsters().size(), all) << "the monsters respawn";
    enter(village);
    EXPECT_EQ(choose(wu), 1);
    EXPECT_EQ(enter(ground), 1);
    EXPECT_EQ(lin.zone().creatures.size(), 1u) << "a boss is alone";
    defeatWave();
    run(15);
    EXPECT_TRUE(monsters().empty()) << "a boss respawns later";
    EXPECT_FALSE(heard<_PACKET_BROADCAST_DUNGEON_EXIT>());
    // The permit expires in this half hour. The service then tells the client to leave, and a new
    // entry is refused although a monster is still chosen.
    run(1800);
    EXPECT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_EXIT>());
    enter(village);
    EXPECT_EQ(enter(ground), ErrorCode::ERROR_INVALID_ZONE);
}
} // namespace server
