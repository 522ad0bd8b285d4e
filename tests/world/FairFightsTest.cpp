/*
 * Tests how the server limits attacks, skills and potions when one player fights another. The
 * fixture puts Lin beside Mei in the forest and waits until attacks are accepted. A strike then
 * refills Mei's health, sends an attack and its hit under one key, and reads the health again to
 * see whether the server let it through. The tests vary the time between strikes with run() and
 * count how many are felt.
 */
#include "../server/Beside.h"
#include "../server/LinAndMei.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "tables/rows/SkillRows.h"

namespace server
{
namespace
{
/// PvP fixture: Lin attacks Mei in the forest.
class FairFightsTest : public LinAndMei
{
protected:
    static constexpr int32_t forest = 102, leap = 2010201; // a skill with a cooldown of ten seconds
    // Read from the table, so that the waiting times in the tests follow the skill's data. It is
    // used as a number of seconds.
    const int32_t coolTime = service.tables.mTableSkill.Find(leap)->dwCoolTime;

    FairFightsTest()
    {
        // strike() judges by Mei's health alone, so a random miss would look like an attack that
        // the server refused. The destructor switches this off again.
        attacksAlwaysHit = true;
        for (Player* player : {&lin, &mei}) {
            player->point(ePOINT::LEVEL) = fightingLevel;
            player->changeZone(forest);
        }
        lin.point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_BUTCHER;
        lin.learn(*service.tables.mTableSkillBook.Find(leap));
        meisClient.send(join);
        linsClient.send(join);
        goBeside(lin, mei.sequence);
        // Attacks are refused shortly after arrival, so this wait must come after both players
        // have joined.
        run(10);
    }
    ~FairFightsTest() override { attacksAlwaysHit = false; }

    /// Attacks Mei as Lin or, with `byPet`, as Lin's pet. Returns whether Mei loses health.
    bool strike(int32_t skill = 0, bool byPet = false)
    {
        // Health and mana are refilled for each strike, so that neither Mei's death nor a lack of
        // mana can end a long series.
        const int32_t health = mei.point(ePOINT::HP) = 1'000'000;
        lin.point(ePOINT::MP) = 1'000;
        linsClient.send(_PACKET_REQUEST_PLAYER_ATTACK{
            .nAttackKey = ++key_, .nTargetID = mei.sequence, .nSkillID = skill, .nType = byPet, .nHitCount = 1});
        // The hit must carry the key of the attack just sent. Each attack takes a new key, and Lin
        // and the pet share the counter.
        linsClient.send(_PACKET_REQUEST_PLAYER_HIT{.nAttackKey = key_, .nType = byPet});
        return mei.point(ePOINT::HP) < health;
    }
    int strikes(int count, int32_t skill = 0)
    {
        int felt = 0;
        for (int i = 0; i < count; ++i) felt += strike(skill);
        return felt;
    }

    const _PACKET_REQUEST_JOIN_ZONE join{.nZoneID = forest};

private:
    int32_t key_ = 0;
};
} // namespace

TEST_F(FairFightsTest, ArrivingPlayerCannotAttackAtOnce)
{
    // Each new arrival must start the waiting time again, so the test repeats it five times.
    for (int i = 0; i < 5; ++i) {
        linsClient.send(_PACKET_REQUEST_LOGOUT{});
        run(1);
        linsClient.send(join);
        EXPECT_FALSE(strike()) << "Mei's client does not show Lin yet";
    }
    run(1.1);
    EXPECT_TRUE(strike());
    linsClient.send(join); // as after reviving: Lin never left the zone
    EXPECT_TRUE(strike());
}

TEST_F(FairFightsTest, LimitsAttacksSkillsAndPotionsByTheirCooldowns)
{
    // No time passes between these strikes. Ten of the sixty are accepted as a burst, and the
    // pause below lets that allowance recover, so that the next check measures the skill's
    // cooldown alone.
    EXPECT_EQ(strikes(60), 10);
    run(20);
    EXPECT_EQ(strikes(5, leap), 1);
    run(coolTime);
    EXPECT_EQ(strikes(5, leap), 1);

    lin.learn(*service.tables.mTableSkillBook.Find(leap + 1));
    EXPECT_TRUE(strike(leap + 1)) << "another skill has its own cooldown";

    constexpr int32_t tea = 10001, water = 11001;
    for (const int32_t potion : {tea, water}) {
        const int32_t serial = lin.give(potion, 20).nSerial;
        const auto drink = [&] {
            return linsClient.ask<_PACKET_RESPONSE_DRINK_POTION>(_PACKET_REQUEST_DRINK_POTION{.nPotionSerial = serial})
                ->nReturnCode;
        };
        EXPECT_EQ(drink(), 1);
        // The count after the first drink is kept, to show that a refused drink uses up no potion.
        const int32_t left = lin.item(serial).nCount;
        EXPECT_EQ(drink(), 0) << "rejected without a message, as the client may not know the cooldown yet";
        EXPECT_EQ(lin.item(serial).nCount, left);
        run(15);
        EXPECT_EQ(drink(), 1);
    }
}

/// A modified client could attack faster than the attack animations allow.
TEST_F(FairFightsTest, LimitsAttackRateWithoutLosingAttacksOfPlayerOrPet)
{
    constexpr int seconds = 30;
    constexpr double shortest = 0.6;
    int felt = 0, feltByPet = 0;
    // This makes 30 / 0.6 = 50 rounds. Lin and the pet strike at the same moment in each, and all
    // of these attacks must count, so one may not use up the allowance of the other.
    for (int i = 0; i < seconds / shortest; ++i, run(shortest)) {
        felt += strike();
        feltByPet += strike(0, true);
    }
    EXPECT_EQ(felt, seconds / shortest);
    EXPECT_EQ(feltByPet, seconds / shortest);
    felt = 0;
    // Ten strikes a second for 30 seconds make 300, of which at most 2 · 30 + 10 = 70 may be felt:
    // two a second, and the burst of ten.
    for (int i = 0; i < 10 * seconds; ++i, run(0.1)) felt += strike();
    EXPECT_LE(felt, 2 * seconds + 10);
}

/// Simulates a connection that at times holds all attacks back for two seconds, and then delivers them together.
TEST_F(FairFightsTest, AcceptsAttacksDelayedByTheConnection)
{
    constexpr double blow = 0.88, hangs = 2; // `blow`: the shortest attack animation
    std::vector<int32_t> kept;
    // Times in seconds: when the client can make its next blow, when it may use the skill again,
    // and when the connection delivers again.
    double nextBlow = 0, ready = 0, flows = 0;
    for (double now = 0; now < 120; now += 0.1) {
        run(0.1);
        if (now >= nextBlow) {
            nextBlow = now + blow;
            const bool isReady = now >= ready;
            kept.push_back(isReady ? leap : 0);
            // The client counts the cooldown from the moment of the blow, not from its delivery. A
            // skill that was held back can therefore reach the server less than a full cooldown
            // before the next one, and both must be accepted.
            if (isReady) ready = now + coolTime;
        }
        if (now < flows) continue;
        // The blows held back arrive without time between them. In the first seconds, those made
        // at 0.9 and 1.8 both arrive at about 2.
        for (const int32_t skill : std::exchange(kept, {})) EXPECT_TRUE(strike(skill)) << now << ": " << skill;
        if (static_cast<int>(now) % 7 == 0) flows = now + hangs;
    }
}
} // namespace server
