/*
 * Checks the daily battle between two factions on the service: opening, start, victory, results
 * and the next day. The tests move the clock of the service to a chosen time, and then run frames
 * so that the zone notices it. Lin and Mei enter through their clients, while blows are dealt
 * directly in the zone. The outcome is read from the packets that each client has received.
 */
#include "server/world/BattleZone.h"
#include "../server/LinAndMei.h"
#include "net/protocol/packets/World.h"
#include "tables/rows/CreatureRows.h"

namespace server
{
namespace
{
constexpr int32_t plateau = 1601;

/// Fixture with Lin in the order faction, and Mei in the chaos faction. The battle zone is open, and the battle begins in five
/// minutes.
class BattleZoneTest : public LinAndMei
{
protected:
    BattleZoneTest()
    {
        mei.record.eFaction = eFACTION::FACTION_CHAOS;
        setClock(20, 55);
    }
    // Counts from midnight of the current date, so hours above 23 reach the next day: 24 + 20 and
    // 55 give 20:55 tomorrow.
    void setClock(int hour, int minute)
    {
        service.setNow(service.now().date() + TimeSpan::minutes(hour * 60 + minute));
    }
    static int32_t enter(PlainClient& client) { return LinAndMei::enter(client, plateau); }
    // Searches the zone where Lin is, so Lin must have entered the battle. Side 1 is Lin's faction
    // and side 2 is Mei's.
    Creature& bossOf(int32_t side)
    {
        for (auto& [sequence, creature] : lin.zone().creatures)
            if (creature.row->dwGrade == +eNPC_GRADE::eNPC_GRADE_BOSS && creature.row->dwClassifyForce == side)
                return creature;
        throw std::runtime_error("There is no boss");
    }
    static int32_t resultOf(const PlainClient& client)
    {
        const auto results = client.all<_PACKET_SEND_ARENA_GAME_RESULT>();
        // Gives the result only if exactly one has arrived. Otherwise 0 means none and -2 means
        // two, so a result that is sent twice fails the comparison.
        return results.size() == 1 ? results[0]->nResult : -static_cast<int32_t>(results.size());
    }
    // Counts filled item slots, plus one for each packet with gold, and not amounts: one stack of
    // five potions and some gold give 2.
    static size_t goodsOf(const PlainClient& client)
    {
        size_t count = 0;
        for (const auto& result : client.all<_PACKET_BROADCAST_DUNGEON_CLEAR>()) {
            for (const _ITEM_DATA& item : result->RewardData.ItemData) count += item.nItemID != 0;
            count += result->RewardData.nPoint[+ePOINT::GOLD] > 0;
        }
        return count;
    }
};
} // namespace

TEST_F(BattleZoneTest, BattleRunsAtItsHoursUntilABossFalls)
{
    setClock(20, 45);
    EXPECT_NE(enter(linsClient), 1) << "not open yet";
    setClock(20, 55);
    // Set before Mei enters, so that she comes from another channel than Lin.
    mei.channel = 2;
    ASSERT_EQ(enter(linsClient), 1);
    ASSERT_EQ(enter(meisClient), 1);
    ASSERT_EQ(&lin.zone(), &mei.zone()) << "all channels share one battle";
    EXPECT_GT(std::abs(lin.record.Pos.vPos.x - mei.record.Pos.vPos.x), 40) << "each faction has its own start position";
    EXPECT_FALSE(lin.zone().mayAttack(lin, mei)) << "the battle has not started";

    // The strengths are set before the battle starts, because the health of the bosses depends on
    // them. Boss 1 faces Mei with an offence of 1 and gets 7000, while boss 2 faces Lin with 1000
    // and gets 150,000.
    lin.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX] = 1000;
    mei.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX] = 1;
    setClock(21, 0);
    run(1.5);
    EXPECT_EQ(bossOf(1).points[0], 7000);
    EXPECT_EQ(bossOf(2).points[0], 150'000) << "the health depends on the opponents' strength";
    EXPECT_EQ(linsClient.all<_PACKET_SEND_ARENA_START>().size(), 1);
    EXPECT_LT(linsClient.all<_PACKET_SEND_ARENA_PLAYTIME>().back()->fPlayTime, 3)
        << "counted from the start of the battle";
    EXPECT_TRUE(lin.zone().mayAttack(lin, mei));
    EXPECT_FALSE(lin.zone().mayAttack(lin, bossOf(1))) << "bosses cannot be attacked by their own faction";
    EXPECT_TRUE(lin.zone().mayAttack(lin, bossOf(2)));
    // Killing an opponent in the battle must not count as murder.
    lin.zone().murdered(mei, lin);
    EXPECT_EQ(lin.point(ePOINT::BUTCHERPOINT), 0);

    // More than the boss's whole health, so this one blow ends the battle.
    lin.zone().hurt(bossOf(2), 1'000'000, lin);
    EXPECT_EQ(resultOf(linsClient), +eGAME_RESULT::eGAME_WIN);
    EXPECT_EQ(resultOf(meisClient), +eGAME_RESULT::eGAME_LOSE);
    EXPECT_EQ(goodsOf(linsClient), 2);
    EXPECT_EQ(goodsOf(meisClient), 1);
    EXPECT_FALSE(lin.zone().mayAttack(lin, mei));

    // Removes the packets of the first day, so that the count below covers only the new one.
    linsClient.received.clear();
    setClock(24 + 20, 55);
    run(1.5);
    EXPECT_TRUE(bossOf(2).isAlive()) << "the next day has a new battle";
    EXPECT_EQ(linsClient.all<_PACKET_BROADCAST_ARENA_EXIT>().size(), 1)
        << "players leave, as factions may change until the next battle";
}

TEST_F(BattleZoneTest, DisconnectedPlayerReturnsToTheBattleOrReceivesItsResult)
{
    ASSERT_EQ(enter(linsClient), 1);
    ASSERT_EQ(enter(meisClient), 1);
    setClock(21, 0);
    run(1.5);
    // Only the connection ends. Mei's record stays in the service, and the battle goes on for 5
    // seconds without her.
    service.disconnect(meisClient.connection);
    run(5);
    PlainClient again(service);
    again.enter("Mei");
    EXPECT_EQ(&lin.zone(), &mei.zone());
    EXPECT_TRUE(lin.zone().mayAttack(lin, mei));
    EXPECT_EQ(again.all<_PACKET_SEND_ARENA_START>().size(), 1) << "sent again after the reconnect";

    // Mei is offline when the battle ends, so no client of hers can receive the result now.
    service.disconnect(again.connection);
    mei.zone().hurt(bossOf(1), 1'000'000, mei);
    EXPECT_EQ(resultOf(linsClient), +eGAME_RESULT::eGAME_LOSE);
    PlainClient late(service);
    late.enter("Mei");
    // The result and the goods have waited for her, and arrive when she enters again.
    EXPECT_EQ(resultOf(late), +eGAME_RESULT::eGAME_WIN);
    EXPECT_EQ(goodsOf(late), 2);
}
} // namespace server
