/*
 * Tests the field bosses on the server: when they appear and are announced, whom they attack and
 * reward, and how stuns, deaths and departures change a fight. The fixture sets the clock to a
 * Monday at 11:00 and brings Lin and Mei into the forest. Most tests then move the clock to 12:00,
 * when Frostfur comes, and call run(1) so that the zone can take notice before find() looks for
 * the boss. Damage is mostly dealt directly through the zone, which gives exact amounts, and the
 * results are read from the boss, the players or the packets that a client received.
 */
#include "../SampleIds.h"
#include "../server/Beside.h"
#include "../server/LinAndMei.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"

namespace server
{
namespace
{
constexpr int32_t frostfur = 3005, grandfather = 3007;

// Lin and Mei begin in the forest one hour before the boss 3005 appears. Tests that need it must
// set the clock themselves.
class FieldBossesTest : public LinAndMei
{
protected:
    FieldBossesTest()
    {
        service.setNow(DateTime(2026, 3, 2, 11, 0)); // a Monday
        for (PlainClient* client : {&linsClient, &meisClient}) EXPECT_EQ(enter(*client, forest), 1);
    }

    // Looks in the zone where Lin is at that moment, so Lin must be in the boss's zone. It throws
    // if no creature with this ID is there, which ends the test.
    Creature& find(int32_t boss) const
    {
        for (auto& [sequence, creature] : lin.zone().creatures)
            if (creature.row->dwID == boss) return creature;
        throw std::runtime_error("He does not live there.");
    }
    // Asks the server through a packet instead of searching the creatures, so it can also be used
    // when the boss is absent.
    bool isThere(int32_t boss)
    {
        const auto reply = linsClient.ask<_PACKET_RESPONSE_FIELD_BOSS>(_PACKET_REQUEST_FIELD_BOSS{.nBossID = boss});
        return reply->nExist == 1;
    }
};
} // namespace

TEST_F(FieldBossesTest, ReturnsHomeAfterAnAuraThatPreventedIt)
{
    constexpr int32_t stunned = 1, wu = 3006;
    Creature& boss = find(wu);
    // The boss is put eight metres from home and given a target, as if in a fight. The aura then
    // holds it for three seconds, during which its target leaves. The 30 seconds leave it enough
    // time to walk back once the aura has ended.
    boss.position.x += 8;
    boss.target = lin.sequence;
    lin.zone().restartAura(boss.sequence, stunned, 3);
    lin.zone().leave(lin);
    run(30);
    EXPECT_LT(std::hypot(boss.position.x - boss.home.x, boss.position.z - boss.home.z), 1);
}

TEST_F(FieldBossesTest, EveryAttackerIsRewardedRegardlessOfTheLastHit)
{
    service.setNow(DateTime(2026, 3, 2, 12, 0));
    run(1);
    PlainClient yunsClient(service);
    Player& yun = yunsClient.enter("Yun");
    yun.point(ePOINT::LEVEL) = 30;
    ASSERT_EQ(enter(yunsClient, forest), 1);
    Creature& boss = find(frostfur);
    const auto gold = [](Player& player) { return player.point(ePOINT::GOLD); };
    const int32_t lins = gold(lin), meis = gold(mei), yuns = gold(yun);
    // Lin takes all but one point of the boss's health and Mei takes the last one, so a reward for
    // the last hit alone would leave Lin without gold.
    lin.zone().hurt(boss, boss.points[0] - 1, lin);
    lin.point(ePOINT::HP) = 0;
    // Lin has got up again but has not joined the zone yet when the boss dies. The request to join
    // follows after the reward has been checked.
    linsClient.ask<_PACKET_RESPONSE_PLAYER_RESPAWN>(_PACKET_REQUEST_PLAYER_RESPAWN{});
    mei.zone().hurt(boss, 1, mei);
    EXPECT_EQ(gold(lin) - lins, boss.row->dwGold) << "Lin has died, and the client still loads the forest";
    linsClient.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = forest});
    EXPECT_EQ(gold(mei) - meis, boss.row->dwGold);
    EXPECT_EQ(gold(yun) - yuns, 0) << "Yun did not attack";

    Creature& wolf = find(3003);
    // The same split on a normal monster. Lin's gold must stay where it was after the boss, so the
    // comparison still uses the boss's gold.
    lin.zone().hurt(wolf, wolf.points[0] - 1, lin);
    lin.zone().hurt(wolf, 1, mei);
    EXPECT_EQ(gold(lin) - lins, boss.row->dwGold) << "normal monsters reward the last attacker only";
}

TEST_F(FieldBossesTest, BossSwitchesTargetAfterEachAreaAttack)
{
    service.setNow(DateTime(2026, 3, 2, 12, 0));
    run(1);
    PlainClient yunsClient(service);
    Player& yun = yunsClient.enter("Yun"); // Yun does not attack.
    yun.changeZone(forest);
    yunsClient.send(_PACKET_REQUEST_JOIN_ZONE{});
    Creature& boss = find(frostfur);
    // std::exchange returns the old distance and stores the next one, so Lin stands 2, Yun 5 and
    // Mei 8 metres from the boss. Yun is nearer than Mei, so a boss that chose the nearest player
    // instead of an attacker would be noticed.
    float away = 2;
    for (Player* player : {&lin, &yun, &mei}) {
        player->point(ePOINT::HP) = 1'000'000;
        player->record.Pos.vPos =
            service.terrain->onGround(forest, boss.position.x + std::exchange(away, away + 3), boss.position.z);
    }
    // Packets from before the fight are dropped. Lin attacks first and must be the first target,
    // so that the even entries below are Lin and the odd ones Mei.
    linsClient.received.clear();
    for (Player* player : {&lin, &mei}) player->zone().hurt(boss, 1, *player);
    run(60);
    std::vector<int32_t> targets;
    for (const auto& packet : linsClient.all<_PACKET_BROADCAST_CREATURE_TARGET>())
        if (packet->nAttackID == boss.sequence) targets.push_back(packet->nTargetID);
    ASSERT_GE(targets.size(), 3u);
    for (size_t i = 0; i < targets.size(); ++i) EXPECT_EQ(targets[i], (i % 2 ? mei : lin).sequence);

    // The boss's target leaves before the area attack lands. The other player attacks before or after it.
    const auto isGathering = [&] { return boss.blow && boss.blow->lands > Time::real() + 2; };
    for (const double pause : {0.5, 4.0}) {
        // Waits at most 300 steps of 0.1, that is 30 seconds. The assertion after it tells success
        // from a timeout.
        for (int i = 0; i < 300 && !isGathering(); ++i) run(0.1);
        ASSERT_TRUE(isGathering());
        const bool wasLin = boss.target == lin.sequence;
        // The boss's target leaves, and the attacks are observed through the client that stays, as
        // the other one is in another zone.
        PlainClient &gone = wasLin ? linsClient : meisClient, &client = wasLin ? meisClient : linsClient;
        EXPECT_EQ(enter(gone, village), 1);
        run(pause);
        Player& other = wasLin ? mei : lin;
        other.zone().hurt(boss, 1, other);
        client.received.clear();
        run(6);
        const auto isHis = [&](const auto& blow) { return blow->nAttackID == boss.sequence; };
        EXPECT_TRUE(std::ranges::any_of(client.all<_PACKET_BROADCAST_CREATURE_ATTACK>(), isHis)) << pause;
        // The player who left comes back to the side of the other one, so that the second round
        // starts with both near the boss again.
        EXPECT_EQ(enter(gone, forest), 1);
        (wasLin ? lin : mei).record.Pos.vPos = other.record.Pos.vPos;
    }
}

TEST_F(FieldBossesTest, AlternatingStunsDoNotHoldABossForLong)
{
    constexpr int32_t tigersLeap = 2010201; // stuns for 3 seconds
    service.setNow(DateTime(2026, 3, 2, 12, 0));
    run(1);
    Creature& boss = find(frostfur);
    double held = 0, longest = 0;
    for (Player* player : {&lin, &mei}) player->learn(*service.tables.mTableSkillBook.Find(tigersLeap));
    // Lin strikes on odd and Mei on even rounds, half a second apart. Both are healed and moved to
    // the boss each time, so that wounds or distance do not end the series.
    for (int32_t blow = 1; blow < 30; ++blow) {
        PlainClient& by = blow % 2 ? linsClient : meisClient;
        for (Player* player : {&lin, &mei}) {
            player->heal();
            goBeside(*player, boss.sequence);
        }
        by.strike(boss.sequence, {.nSkillID = tigersLeap});
        run(0.5);
        // Adds half a second for each sample in which the boss is helpless and starts again at
        // zero once it is free, so `longest` is the longest unbroken time.
        held = lin.zone().isIn(boss.auras, Zone::State::Helpless) ? held + 0.5 : 0;
        longest = std::max(longest, held);
    }
    // A dead boss would make the measured times meaningless.
    ASSERT_TRUE(boss.isAlive());
    EXPECT_GE(longest, 2);
    // Two full stuns of three seconds, one right after the other, would add up to six.
    EXPECT_LE(longest, 5);
}

/// A player who pays to revive on the spot must be able to continue the fight.
TEST_F(FieldBossesTest, BossContinuesTheFightWithARevivedPlayer)
{
    constexpr int32_t atTheStart = 0, onTheSpot = 1, wu = 3006;
    Creature& boss = find(wu);
    const int32_t whole = boss.points[0];
    // One row per situation: where Mei is, how many seconds Lin stays dead, and how Lin gets up.
    // The last two fields are the expected results: whether the boss has kept its wounds, and
    // whether it has Lin as its target.
    const struct
    {
        const char* what;
        int32_t meiIsIn;
        double waits;
        int32_t getsUp;
        bool isStillWounded, goesOn;
    } cases[] = {
        {"he pays at once, and Mei looks on", forest, 3, onTheSpot, true, true},
        {"he is alone, thinks about it, and pays", village, 60, onTheSpot, true, true},
        {"he is alone, and gets up at the start", village, 3, atTheStart, false, false},
        {"he thinks about it for too long, and Mei looks on", forest, 20, onTheSpot, false, true},
    };
    for (const auto& [what, meiIsIn, waits, getsUp, isStillWounded, goesOn] : cases) {
        EXPECT_EQ(enter(meisClient, meiIsIn), 1);
        lin.record.Pos.vPos = boss.position;
        lin.point(ePOINT::RUBY) = 100;
        // An earlier case can leave the boss wounded, so its health is restored before half of it
        // is taken.
        boss.points[0] = whole;
        lin.zone().hurt(boss, whole / 2, lin);
        // With one point left, Lin dies from the next blow that hurts. The loop gives the boss up
        // to 30 seconds for it.
        lin.point(ePOINT::HP) = 1;
        for (int i = 0; i < 300 && lin.isAlive(); ++i) run(0.1);
        ASSERT_FALSE(lin.isAlive());
        run(waits);
        linsClient.ask<_PACKET_RESPONSE_PLAYER_RESPAWN>(_PACKET_REQUEST_PLAYER_RESPAWN{.nType = getsUp});
        // Both results are checked right after the answer, before time runs on and the boss can
        // act again.
        EXPECT_EQ(boss.points[0] < whole, isStillWounded) << what;
        EXPECT_EQ(boss.target == lin.sequence, goesOn) << what;
        run(1);
    }
    // Another player can kill the boss while it resets.
    EXPECT_EQ(enter(linsClient, village), 1);
    // The last case left the boss with Lin as its target. Now that Lin is gone, it has five
    // seconds to begin its reset before Mei strikes, and ten more seconds must not bring it back.
    run(5);
    mei.zone().hurt(boss, 1'000'000, mei);
    run(10);
    EXPECT_FALSE(boss.isAlive());
}

TEST_F(FieldBossesTest, StunResistanceGrowsWithTheNumberOfAttackers)
{
    constexpr int32_t tigersLeap = 2010201;
    service.setNow(DateTime(2026, 3, 2, 12, 0));
    run(1);
    Creature& boss = find(frostfur);
    // The boss gets so much health that three minutes of strikes do not kill it, which would end
    // the count of stuns early.
    boss.abilities[+eABILITY::HEALTH_POINT] = 1e9f;
    boss.points[0] = 900'000'000;
    for (Player* player : {&lin, &mei}) player->learn(*service.tables.mTableSkillBook.Find(tigersLeap));
    // Strikes once a second for a minute with each of the given clients and returns how often the
    // boss became helpless.
    const auto stunsInAMinute = [&](std::initializer_list<PlainClient*> clients) {
        int stuns = 0;
        bool wasHeld = false;
        for (int32_t blow = 1; blow <= 60; ++blow) {
            for (Player* player : {&lin, &mei}) {
                player->heal();
                goBeside(*player, boss.sequence);
            }
            for (PlainClient* client : clients) client->strike(boss.sequence, {.nSkillID = tigersLeap});
            run(1);
            const bool isHeld = lin.zone().isIn(boss.auras, Zone::State::Helpless);
            // Counts the change from free to held, not the samples. Held samples of 0 1 1 1 0 1
            // make two stuns. The exchange is skipped while the boss is free, so the next line
            // must store that state.
            stuns += isHeld && !std::exchange(wasHeld, isHeld);
            wasHeld = isHeld;
        }
        return stuns;
    };
    // The variables are initialised from left to right, so the minute with Lin alone comes before
    // the one with both players.
    const int alone = stunsInAMinute({&linsClient}), together = stunsInAMinute({&linsClient, &meisClient});
    EXPECT_GE(alone, 5);
    EXPECT_LE(together, alone - 2);
    EXPECT_GE(together, 3);
    enter(meisClient, village);
    EXPECT_NEAR(stunsInAMinute({&linsClient}), alone, 1) << "players that have left do not count";
}

/// Repeated stuns must not keep the boss on one target for the whole fight.
TEST_F(FieldBossesTest, StunThatInterruptsAnAttackChangesTheTarget)
{
    constexpr int32_t stunned = 1;
    service.setNow(DateTime(2026, 3, 2, 12, 0));
    run(1);
    Creature& boss = find(frostfur);
    for (Player* player : {&lin, &mei}) {
        player->point(ePOINT::HP) = 1'000'000;
        player->record.Pos.vPos = boss.position;
        // Both players attack, so that the boss has someone else to turn to when it is stunned.
        player->zone().hurt(boss, 1, *player);
    }
    const auto drawsCircle = [&] { return boss.blow && boss.blow->lands > Time::real() + 2; };
    // Waits up to 30 seconds for a blow that lands more than two seconds later, since the stun
    // must come while it is still being prepared.
    for (int i = 0; i < 300 && !drawsCircle(); ++i) run(0.1);
    ASSERT_TRUE(drawsCircle());
    const int32_t before = boss.target;
    lin.zone().restartAura(boss.sequence, stunned, 3);
    // No time runs after the aura has started, so the blow must be cancelled and the target
    // changed at once.
    EXPECT_FALSE(boss.blow);
    EXPECT_EQ(boss.target, (before == lin.sequence ? mei : lin).sequence);
}

TEST_F(FieldBossesTest, BossesSpawnAtTheirHours)
{
    struct Case
    {
        int32_t boss;
        DateTime comes, returns;
    };
    for (const auto& [boss, comes, returns] :
         {Case{frostfur, DateTime(2026, 3, 2, 12, 0), DateTime(2026, 3, 2, 16, 0)},
          Case{grandfather, DateTime(2026, 3, 7, 20, 0), DateTime(2026, 3, 8, 20, 0)}})
        for (const DateTime hour : {comes, returns}) {
            // Five seconds before the hour the boss must still be absent. For the second hour this
            // also shows that the one killed below has not come back early.
            service.setNow(hour - TimeSpan::seconds(5));
            run(1);
            EXPECT_FALSE(isThere(boss));
            service.setNow(hour);
            // The question comes before time runs on, so the answer must follow from the clock
            // alone. find() needs the creature itself and is therefore called after run(1).
            EXPECT_TRUE(isThere(boss)) << "the boss spawns in an empty zone, too";
            run(1);
            ASSERT_TRUE(find(boss).isAlive());
            lin.zone().hurt(find(boss), 1'000'000, lin);
        }
}

/// A field boss that is killed while the clock is ahead can get a respawn time months too late.
TEST_F(FieldBossesTest, BossesReturnAfterTheClockIsSetBack)
{
    const DateTime today = service.now();
    // The half day moves the clock from 11:00 to 23:00, after the boss's hours of 12:00 and 16:00,
    // so that it is there to be killed.
    service.setNow(today + TimeSpan::days(154.5));
    run(1);
    lin.zone().hurt(find(frostfur), 1'000'000, lin);
    run(1);
    ASSERT_FALSE(isThere(frostfur));
    service.setNow(today);
    run(1);
    EXPECT_TRUE(isThere(frostfur));
}

TEST_F(FieldBossesTest, AnnouncesFieldBossesToAllPlayers)
{
    // Yun stays outside the forest, so the news must reach players in other zones as well.
    PlainClient yunsClient(service);
    yunsClient.enter("Yun"); // in the village
    // Lets six seconds pass, from three before the moment to three after it, and returns the
    // announcements of that time as text, such as "3005 in 10; ". An empty text means that there
    // were none.
    const auto newsAround = [&](DateTime moment) {
        service.setNow(moment - TimeSpan::seconds(3));
        yunsClient.received.clear();
        run(6);
        std::string news;
        for (const auto& boss : yunsClient.all<_PACKET_BROADCAST_APPEAR_FIELD_BOSS>())
            news += std::to_string(boss->nBossID) + " in " + std::to_string(boss->nRemainTime) + "; ";
        return news;
    };
    const auto on = [](int32_t hour, int32_t minute) { return DateTime(2026, 3, 2, hour, minute); };
    EXPECT_EQ(newsAround(on(11, 40)), "");
    EXPECT_EQ(newsAround(on(11, 50)), "3005 in 10; ");
    EXPECT_EQ(newsAround(on(11, 50)), "") << "the clock was set back a little";
    EXPECT_EQ(newsAround(on(12, 0)), "3005 in 0; ");
    EXPECT_EQ(newsAround(on(15, 50)) + newsAround(on(16, 0)), "") << "the boss is still alive";
    lin.zone().hurt(find(frostfur), 1'000'000, lin);
    // The clock jumps over several hours at once. The announcements that would have belonged to
    // the skipped time must not be made up for later.
    service.setNow(on(20, 5));
    EXPECT_EQ(newsAround(on(20, 9)), "") << "the clock has skipped the time";
}
} // namespace server
