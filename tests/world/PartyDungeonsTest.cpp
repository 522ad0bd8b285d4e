/*
 * Plays party dungeons through from the search for a partner to the result, with Lin and Mei as
 * clients of a server that runs inside the test. Requests go out as packets, while health, levels,
 * positions and clear counts are written straight into the server's objects to set the scene. Time
 * passes in `run`, so a test acts, lets some seconds go by and then looks at the packets that its
 * clients have collected. The tests share a path: both players search, a party forms, both enter,
 * and the waves are defeated one after another until the dungeon reports its end.
 */
#include "../SampleIds.h"
#include "../server/LinAndMei.h"
#include "features/social/PartyHindrance.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "server/world/Parties.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"

namespace server
{
namespace
{
using enum eDUNGEON_TIME;

// The tests rely on the content of these zones: the gallery ends after three waves and the raid
// after two with a boss, the gate has an object to defend, and the fort reports its time and its
// remaining bosses.
constexpr int32_t gallery = 1101, raid = 1231, gate = 1301, fort = 1401;

/// Fixture for party dungeons.
class PartyDungeonsTest : public LinAndMei
{
protected:
    PartyDungeonsTest()
    {
        // This much health carries both players through the long waits among monsters. A test that
        // needs a dead player sets the health to 0 itself.
        for (Player* player : {&lin, &mei}) player->point(ePOINT::HP) = 1'000'000;
    }

    // Returns the code of the reply, which is 1 as soon as the search is accepted, even if nobody
    // else is searching yet. Whether a party has formed must be read from `service.parties`.
    int32_t look(PlainClient& client, int32_t zone)
    {
        return client
            .ask<_PACKET_RESPONSE_PARTY_AUTO_MATCH>(_PACKET_REQUEST_PARTY_AUTO_MATCH{.nPartyID = -1, .nZoneID = zone})
            ->nReturnCode;
    }
    /// Enters the dungeon with both players, and waits until it starts.
    void enterTogether(int32_t zone)
    {
        // The second search completes the first and forms the party. Both searches must come
        // before the entries, because a party dungeon turns away a player without a party.
        look(linsClient, zone);
        look(meisClient, zone);
        EXPECT_EQ(enter(linsClient, zone), 1);
        EXPECT_EQ(enter(meisClient, zone), 1);
        // The first wave comes a moment after the last member has entered, so callers find the
        // monsters in place.
        run(1.5);
    }
    /// Returns the latest packet of this type in `client.received`, or null.
    template <class Packet> static Held<Packet> heard(const PlainClient& client)
    {
        // Nothing is removed here, so the packet found may stem from an earlier step. Tests empty
        // `received` first where an older packet would mislead them.
        const auto all = client.all<Packet>();
        return all.empty() ? nullptr : all.back();
    }
    // Kills the living monsters in the zone of `by`, with `by` as the attacker who earns the
    // victory. Creatures of other types, such as objects to defend, are left alone.
    void defeatWave(Player& by)
    {
        std::vector<int32_t> monsters;
        for (const auto& [sequence, creature] : by.zone().creatures)
            if (creature.row->dwType == eCREATURETYPE::MONSTER && creature.isAlive()) monsters.push_back(sequence);
        // A blow can change the creature map, for example when it ends the wave. Therefore the
        // sequences were collected beforehand, and each one is looked up again; a creature that
        // has gone in the meantime is skipped.
        for (const int32_t monster : monsters) {
            auto& creatures = by.zone().creatures;
            if (const auto found = creatures.find(monster); found != creatures.end())
                by.zone().hurt(found->second, 1'000'000, by);
        }
    }
};
} // namespace

TEST_F(PartyDungeonsTest, MatchesPlayersWhoWantTheSameDungeon)
{
    // The first operand matters: without it, two players without a party would count as matched,
    // since null equals null.
    const auto isMatched = [&] {
        return service.parties->of(mei) && service.parties->of(mei) == service.parties->of(lin);
    };
    EXPECT_EQ(look(linsClient, gallery), 1);
    // Mei's later search for the gallery replaces this one, while Lin's search stays open and
    // needs no repetition.
    EXPECT_EQ(look(meisClient, raid), 1);
    EXPECT_FALSE(isMatched()) << "the players search for different dungeons";
    EXPECT_EQ(look(meisClient, gallery), 1);
    ASSERT_TRUE(isMatched());
    EXPECT_FALSE(heard<_PACKET_RESPONSE_PARTY_START>(meisClient)) << "the leader starts the dungeon";
    EXPECT_EQ(heard<_PACKET_BROADCAST_PARTY_UPDATE>(linsClient)->PartyInfo.PartyMember[1].PCInfo.szName, "Mei");

    service.parties->leave(mei);
    service.parties->leave(lin);
    look(linsClient, gallery);
    // A search lasts less than 13 seconds. Mei's search then finds nobody, although Lin asked for
    // the same dungeon.
    run(13);
    look(meisClient, gallery);
    EXPECT_FALSE(isMatched()) << "Lin's search has timed out";
    // Lin does not search again. A party created for the gallery is itself open to players who
    // search for it.
    linsClient.send(_PACKET_REQUEST_PARTY_CREATE{.nZoneID = gallery});
    look(meisClient, gallery);
    EXPECT_TRUE(isMatched()) << "Lin's party is open for this dungeon";

    service.parties->leave(mei);
    service.disconnect(linsClient.connection);
    look(meisClient, gallery);
    EXPECT_FALSE(isMatched()) << "Lin is offline";
    EXPECT_EQ(enter(meisClient, gallery), ErrorCode::ERROR_PARTY_NULL) << "this dungeon requires a party";
    // Mei has no party here either, yet the entry now fails with the level error and no longer
    // with ERROR_PARTY_NULL, so the level is checked before the party.
    mei.point(ePOINT::LEVEL) = 9;
    EXPECT_EQ(look(meisClient, gallery), ErrorCode::ERROR_INVALID_LEVEL);
    EXPECT_EQ(enter(meisClient, gallery), ErrorCode::ERROR_INVALID_LEVEL);
}

/// In the single arena or in a dungeon for one player, each party member would be alone.
TEST_F(PartyDungeonsTest, PartiesStartOnlyDungeonsForParties)
{
    constexpr int32_t court = 301, arena = 901;
    const auto lead = [&](int32_t zone) {
        return linsClient.ask<_PACKET_RESPONSE_PARTY_ZONE>(_PACKET_REQUEST_PARTY_ZONE{.nZoneID = zone})->nReturnCode;
    };
    // Lin creates the party from inside the court, so the zone in the request is where he really
    // is. The reply has to show zone 0, which means that the party has no dungeon yet.
    EXPECT_EQ(enter(linsClient, court), 1);
    const auto founded = linsClient.ask<_PACKET_RESPONSE_PARTY_CREATE>(_PACKET_REQUEST_PARTY_CREATE{.nZoneID = court});
    EXPECT_EQ(founded->nReturnCode, 1) << "clients send the zone of the player, which is ignored";
    EXPECT_EQ(founded->PartyInfo.nZoneID, 0);
    EXPECT_EQ(enter(linsClient, village), 1);
    // Mei joins directly on the server, as a search could not bring the two together without
    // choosing a dungeon.
    service.parties->join(*service.parties->of(lin), mei);
    for (const int32_t zone : {arena, court}) {
        EXPECT_EQ(lead(zone), ErrorCode::ERROR_CONDITION);
        // A start that is refused must not reach the other members, so Mei's packets are checked
        // here and not Lin's reply.
        linsClient.send(_PACKET_REQUEST_PARTY_START{.nZoneID = zone});
        EXPECT_TRUE(meisClient.all<_PACKET_RESPONSE_PARTY_START>().empty()) << zone;
        EXPECT_EQ(look(linsClient, zone), ErrorCode::ERROR_CONDITION);
    }
    // The gallery comes last, so it is the party's zone when Lin starts. Exactly one packet then
    // reaches Mei, which also shows that the four refused attempts before it left nothing behind.
    for (const int32_t zone : {village, gallery}) EXPECT_EQ(lead(zone), 1);
    linsClient.send(_PACKET_REQUEST_PARTY_START{.nZoneID = gallery});
    EXPECT_EQ(meisClient.all<_PACKET_RESPONSE_PARTY_START>().size(), 1);
}

TEST_F(PartyDungeonsTest, OnlyMembersInTheDungeonAreRewarded)
{
    look(linsClient, gallery);
    look(meisClient, gallery);
    enter(linsClient, gallery);
    // With both members inside, 1.5 seconds are enough for the first wave. Five seconds without
    // one therefore show that the dungeon is waiting.
    run(5);
    EXPECT_FALSE(heard<_PACKET_BROADCAST_DUNGEON_WAVE>(linsClient)) << "the dungeon waits for Mei";
    enter(meisClient, gallery);
    // Zones are compared by address, because two instances of one dungeon are separate objects
    // with the same zone ID. Equal addresses mean that the players really meet.
    EXPECT_EQ(&lin.zone(), &mei.zone());
    run(1.5);
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_WAVE>(linsClient)->nWaveCount, 1);

    defeatWave(lin);
    // Mei takes part in the first wave, dies and goes to the village, where she is alive again.
    // She is still in the party but not in the dungeon when it is won.
    mei.point(ePOINT::HP) = 0;
    EXPECT_EQ(enter(meisClient, village), 1);
    EXPECT_TRUE(mei.isAlive());
    run(3);
    // Each round checks the wave that has just come and defeats it: wave 2, then wave 3. The wait
    // at the end of the second round brings the result instead of a fourth wave.
    for (int wave = 2; wave <= 3; ++wave) {
        EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_WAVE>(linsClient)->nWaveCount, wave);
        defeatWave(lin);
        run(3);
    }
    const auto result = heard<_PACKET_BROADCAST_DUNGEON_CLEAR>(linsClient);
    ASSERT_TRUE(result);
    EXPECT_EQ(result->RewardData.nPoint[+ePOINT::CASH], 15) << "the first victory of the day";
    EXPECT_EQ(lin.dungeon(gallery).nClearCount, 1);
    EXPECT_FALSE(heard<_PACKET_BROADCAST_DUNGEON_CLEAR>(meisClient));
    EXPECT_EQ(mei.dungeon(gallery).nClearCount, 0);

    // The party cannot start again until Lin's client has closed the result.
    const _PACKET_REQUEST_PARTY_START follow{.nPartyID = service.parties->of(mei)->id, .nZoneID = gallery};
    EXPECT_EQ(meisClient.ask<_PACKET_RESPONSE_PARTY_START>(follow)->nReturnCode,
              ErrorCode::ERROR_NOT_CONDITION_PARTY_MEMBER);
    // The web request tells Mei who keeps the party from starting. Lin alone is listed, with the
    // open result as the reason; Mei, who has left the dungeon, is no hindrance.
    const Json hindrances = meisClient.web("partyhindrances", {{"playerid", mei.record.dwPlayerID}});
    const auto& players = hindrances["returncode"]["players"];
    ASSERT_EQ(players.items().size(), 1u);
    EXPECT_EQ(players[0]["nickname"].toText(), "Lin");
    EXPECT_EQ(players[0]["why"].toInt(), PartyHindrance::Result);
}

TEST_F(PartyDungeonsTest, DeadMembersShareTheExperience)
{
    enterTogether(gallery);
    // Mei stays in the instance, and that is what counts: a member who has left gets nothing.
    mei.point(ePOINT::HP) = 0;
    const int64_t lins = lin.record.llExp, meis = mei.record.llExp;
    defeatWave(lin);
    // Equal gains alone would prove little, as both could be 0. Hence Mei's gain must be positive
    // first.
    EXPECT_GT(mei.record.llExp, meis);
    EXPECT_EQ(mei.record.llExp - meis, lin.record.llExp - lins);
    EXPECT_FALSE(mei.isAlive()) << "experience does not revive the player";
}

TEST_F(PartyDungeonsTest, DungeonStartsWithoutOfflineMembers)
{
    PlainClient yunsClient(service);
    Player& yun = yunsClient.enter("Yun");
    look(linsClient, gallery);
    look(meisClient, gallery);
    service.parties->join(*service.parties->of(lin), yun);
    // Yun belongs to the party but can no longer enter. If the dungeon waited for each member, as
    // it does for Mei while she is online, the first wave would never come.
    service.disconnect(yunsClient.connection);
    enter(linsClient, gallery);
    enter(meisClient, gallery);
    run(1.5);
    EXPECT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_WAVE>(linsClient));
}

// A request to start means different things: while a member is inside the raid, it is a way back
// into the running instance, which each member may use. Once the raid is empty, it starts a new
// one, which is up to the leader and needs all members to meet the conditions.
TEST_F(PartyDungeonsTest, MemberThatLeftCanRejoinTheDungeon)
{
    const auto setOut = [&](PlainClient& client) {
        const int32_t party = service.parties->of(lin)->id;
        return client
            .ask<_PACKET_RESPONSE_PARTY_START>(_PACKET_REQUEST_PARTY_START{.nPartyID = party, .nZoneID = raid})
            ->nReturnCode;
    };
    enterTogether(raid);
    PlainClient gaosClient(service);
    // Level 30 is enough for the raid. Gao joins the party but never enters, and so can show who
    // gets an invitation.
    gaosClient.enter("Gao").point(ePOINT::LEVEL) = 30;
    gaosClient.ask<_PACKET_RESPONSE_PARTY_JOIN>(_PACKET_REQUEST_PARTY_JOIN{.nPartyID = service.parties->of(lin)->id});
    // Lin leaves and returns first, then Mei, while the other one keeps the instance alive. Gao
    // hears of Lin's request because Lin leads the party, but not of Mei's.
    for (PlainClient* client : {&linsClient, &meisClient}) {
        const bool leads = client == &linsClient;
        PlainClient& other = leads ? meisClient : linsClient;
        enter(*client, village);
        other.received.clear();
        gaosClient.received.clear();
        EXPECT_EQ(setOut(*client), 1);
        EXPECT_FALSE(heard<_PACKET_RESPONSE_PARTY_START>(other)) << "the other player is in the dungeon already";
        EXPECT_EQ(heard<_PACKET_RESPONSE_PARTY_START>(gaosClient) != nullptr, leads)
            << "only the leader invites the other members";
        enter(*client, raid);
        EXPECT_EQ(&lin.zone(), &mei.zone());
    }
    const auto takesAlong = [&](const PlainClient& client) {
        return heard<_PACKET_RESPONSE_PARTY_START>(client) != nullptr;
    };
    enter(linsClient, village);
    gaosClient.received.clear();
    EXPECT_EQ(setOut(linsClient), 1);
    EXPECT_FALSE(takesAlong(gaosClient)) << "Gao was invited before";
    // Lin has asked to return but has not entered, so Mei's departure empties the raid.
    enter(meisClient, village);
    EXPECT_EQ(setOut(meisClient), ErrorCode::ERROR_PARTY_NOT_LEADER)
        << "the dungeon is empty, and only the leader can start it";
    int32_t& gaosLevel = service.player("Gao")->point(ePOINT::LEVEL);
    // Gao drops to level 1, and the old level is kept in `enough`. As the raid is empty, Lin's
    // request is a new start, and a single member below the required level stops it.
    const int32_t enough = std::exchange(gaosLevel, 1);
    EXPECT_EQ(setOut(linsClient), ErrorCode::ERROR_NOT_CONDITION_PARTY_MEMBER);
    gaosLevel = enough;
    // With Mei inside, Lin's request is a return again. The failed start must not have erased that
    // Gao was already invited to this instance.
    enter(meisClient, raid);
    gaosClient.received.clear();
    EXPECT_EQ(setOut(linsClient), 1);
    EXPECT_FALSE(takesAlong(gaosClient)) << "Gao was invited before the failed start";
    // The raid is empty once more, so this start invites everybody anew, including those who knew
    // the last instance.
    enter(meisClient, village);
    meisClient.received.clear();
    EXPECT_EQ(setOut(linsClient), 1);
    EXPECT_TRUE(takesAlong(meisClient) && takesAlong(gaosClient)) << "a new dungeon starts";
}

TEST_F(PartyDungeonsTest, PlayersShareAnInstanceOnlyWhileItIsContested)
{
    enterTogether(raid);
    // The raid has two waves, so it is won after this loop, but both players are still inside.
    for (int wave = 1; wave <= 2; ++wave) {
        defeatWave(lin);
        run(3);
    }
    ASSERT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_CLEAR>(meisClient));
    enter(meisClient, village);
    // The count goes back to 0, so that the next entry is judged as if the raid had not been
    // cleared yet.
    mei.dungeon(raid).nClearCount = 0;
    EXPECT_EQ(enter(meisClient, raid), 1);
    EXPECT_NE(&lin.zone(), &mei.zone()) << "Lin is still in the finished instance";
    EXPECT_FALSE(heard<_PACKET_BROADCAST_DUNGEON_CLEAR>(meisClient));
    // Lin has to leave the finished instance first. His next entry leads to Mei's new instance,
    // where the fight is still open.
    enter(linsClient, village);
    lin.dungeon(raid).nClearCount = 0;
    EXPECT_EQ(enter(linsClient, raid), 1);
    EXPECT_EQ(&lin.zone(), &mei.zone());

    for (PlainClient* client : {&linsClient, &meisClient}) EXPECT_EQ(enter(*client, mine), 1);
    EXPECT_NE(&lin.zone(), &mei.zone()) << "a dungeon for single players";
}

TEST_F(PartyDungeonsTest, DisconnectedMemberReturnsToTheSameWave)
{
    enterTogether(raid);
    defeatWave(lin);
    run(3);
    service.disconnect(meisClient.connection);
    // Mei is away for 20 seconds while Lin stays. The instance must keep both its wave and her
    // place in it.
    run(20);
    EXPECT_FALSE(lin.zone().players().empty());
    // The old connection is gone, so Mei comes back through a new client. `mei` remains usable,
    // since the server goes on with the same player object.
    PlainClient again(service);
    again.enter("Mei");
    EXPECT_EQ(&lin.zone(), &mei.zone());
    EXPECT_EQ(heard<_PACKET_BROADCAST_DUNGEON_WAVE>(again)->nWaveCount, 2);
    EXPECT_EQ(service.parties->describe(mei).PartyMember[0].PCInfo.szName, "Lin");

    // Mei disconnects again, and Lin wins alone. Health is restored after the dungeon.
    service.disconnect(again.connection);
    // With 1 point left, full health after the victory can only come from the dungeon's end. Mei
    // is offline then and must be healed too.
    for (Player* player : {&lin, &mei}) player->point(ePOINT::HP) = 1;
    defeatWave(lin);
    run(1);
    ASSERT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_CLEAR>(linsClient));
    for (Player* player : {&lin, &mei})
        EXPECT_EQ(player->point(ePOINT::HP), static_cast<int32_t>(player->record.fAbility[+eABILITY::HEALTH_POINT]));
    PlainClient late(service);
    late.enter("Mei");
    EXPECT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_CLEAR>(late)) << "Mei was a member until the end";
}

/// If all players in a party dungeon are dead, a revival at the entrance restores the boss's full health.
TEST_F(PartyDungeonsTest, BossKeepsItsDamageOnlyWhileAPlayerHoldsOut)
{
    // The boss, recognised by grade 6, belongs to the second wave, so the first has to be defeated
    // before he can be found.
    enterTogether(raid);
    defeatWave(lin);
    run(3);
    // The cases share this instance and its boss by reference. Lin must therefore not leave the
    // dungeon, and no case may kill the boss.
    Zone& dungeon = lin.zone();
    Creature& boss = std::ranges::find_if(dungeon.creatures, [](const auto& entry) {
                         return entry.second.row->dwGrade == 6;
                     })->second;
    const int32_t whole = boss.points[0];
    const auto fall = [](Player& player) { player.point(ePOINT::HP) = 0; };
    // Type 0 gets up at the entrance, type 1 on the spot. Only the first gives the boss his health
    // back.
    const auto respawn = [](PlainClient& client, int32_t type) {
        return client.ask<_PACKET_RESPONSE_PLAYER_RESPAWN>(_PACKET_REQUEST_PLAYER_RESPAWN{.nType = type})->nReturnCode;
    };
    // The trip to the village revives a dead player, so the return to the raid amounts to a
    // revival at the entrance.
    const auto comeBack = [](PlainClient& client) {
        EXPECT_EQ(enter(client, village), 1);
        EXPECT_EQ(enter(client, raid), 1);
    };
    // Declared outside the cases, because a client created within the last one would be gone again
    // before the boss's health is checked.
    std::unique_ptr<PlainClient> again;
    // A case begins with two living players next to a boss at half health. `happens` plays the
    // story, and `isStillWounded` tells whether the boss must be below his full health afterwards.
    struct Case
    {
        std::string what;
        bool isStillWounded;
        std::function<void()> happens;
    };
    for (const auto& [what, isStillWounded, happens] : {
             Case{"Lin holds out, and Mei comes back", true,
                  [&] {
                      fall(mei);
                      run(20);
                      comeBack(meisClient);
                  }},
             Case{"nobody fights him any more", false,
                  [&] {
                      // Both are alive but far from the boss, and after 14 seconds he has
                      // recovered. Living players who keep away do not hold the damage.
                      lin.record.Pos.vPos = mei.record.Pos.vPos = dungeon.service.terrain->entryOf(raid);
                      run(14);
                  }},
             Case{"both have fallen, and Mei comes back", false,
                  [&] {
                      for (Player* player : {&lin, &mei}) fall(*player);
                      comeBack(meisClient);
                  }},
             Case{"both have fallen, and Mei gets up at the gate", false,
                  [&] {
                      for (Player* player : {&lin, &mei}) fall(*player);
                      EXPECT_EQ(respawn(meisClient, 0), 1);
                  }},
             Case{"both have fallen, and Mei thinks about it, and gets up where she lies", true,
                  [&] {
                      for (Player* player : {&lin, &mei}) fall(*player);
                      // Half a minute passes with nobody alive, and the boss still keeps his
                      // wounds. It is the revival at the entrance that heals him, not the time.
                      run(30);
                      mei.point(ePOINT::RUBY) = 10;
                      EXPECT_EQ(respawn(meisClient, 1), 1);
                      run(10);
                  }},
             Case{"Lin is alone, and his line drops for a moment", true,
                  [&] {
                      comeBack(meisClient);
                      enter(meisClient, village);
                      service.disconnect(linsClient.connection);
                      // For five seconds no player is connected to the dungeon, which must not
                      // count as giving up.
                      run(5);
                      again = std::make_unique<PlainClient>(service);
                      again->enter("Lin");
                      run(3);
                  }},
         })
    {
        // The case before may have left the players dead or at the entrance. Setting health and
        // position directly revives them and avoids a respawn, which could itself heal the boss.
        for (Player* player : {&lin, &mei}) {
            player->point(ePOINT::HP) = 1'000'000;
            player->record.Pos.vPos = boss.position;
        }
        boss.points[0] = whole;
        // Half of the full health, rounded down, is far from deadly and leaves a clear gap: a boss
        // with 1000 points would stand at 500.
        dungeon.hurt(boss, whole / 2, lin);
        run(1);
        happens();
        EXPECT_EQ(boss.points[0] < whole, isStillWounded) << what;
    }
}

TEST_F(PartyDungeonsTest, UndefendedGateFalls)
{
    enterTogether(gate);
    const auto find = [&](eCREATURETYPE type) -> Creature& {
        return std::ranges::find_if(lin.zone().creatures,
                                    [type](const auto& entry) { return entry.second.row->dwType == type; })
            ->second;
    };
    Creature& wall = find(eCREATURETYPE::DEFFENCEOBJECT);
    const int32_t whole = wall.points[0];
    // The players do nothing for 30 seconds, so the damage shows that the monsters attack the wall
    // of their own accord.
    run(30);
    EXPECT_LT(wall.points[0], whole);
    Creature& besieger = find(eCREATURETYPE::MONSTER);
    EXPECT_EQ(besieger.target, wall.sequence);
    // One point of damage draws the monster away from the wall without killing it.
    lin.zone().hurt(besieger, 1, lin);
    EXPECT_EQ(besieger.target, lin.sequence) << "the monster attacks the player that hit it";

    // The next blow now fells the wall. The dungeon is then lost for both players, and the clear
    // count stays at 0.
    wall.points[0] = 1;
    run(5);
    ASSERT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_TIMEOUT>(linsClient));
    EXPECT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_TIMEOUT>(meisClient));
    EXPECT_EQ(lin.dungeon(gate).nClearCount, 0);
}

TEST_F(PartyDungeonsTest, FortReportsTimeAndRemainingBosses)
{
    // Collects the reported seconds of one kind in the order of arrival, so a missing, doubled or
    // late report changes the list.
    const auto times = [&](eDUNGEON_TIME type) {
        std::vector<int32_t> times;
        for (const auto& packet : meisClient.all<_PACKET_BROADCAST_DUNGEON_WAVE_TIME>())
            if (packet->eTimeType == type) times.push_back(packet->nTime);
        return times;
    };
    const auto bosses = [&] { return heard<_PACKET_BROADCAST_DUNGEON_BOSS_COUNT>(meisClient)->nBossCount; };
    enterTogether(fort);
    // Together with `enterTogether`, 4.5 seconds have passed. The wave starts about a second after
    // the entry, which leaves time for three reports, one per second.
    run(3);
    EXPECT_EQ(times(eDUNGEON_TIME_WAVE_PLAY), (std::vector{899, 898, 897}));
    EXPECT_EQ(bosses(), 1);
    defeatWave(lin);
    // No time passes after the blow, so the new count must be sent at once.
    EXPECT_EQ(bosses(), 0);
    meisClient.received.clear();
    // The pause counts down from 4 to 0 within these six seconds, and then the second wave arrives
    // with two bosses.
    run(6);
    EXPECT_EQ(times(eDUNGEON_TIME_WAVE_WAIT), (std::vector{4, 3, 2, 1, 0}));
    EXPECT_EQ(bosses(), 2);
    // The same state can be asked for at any time and must agree with the broadcasts: the fort,
    // wave 2, two bosses.
    const auto reply =
        meisClient.ask<_PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA>(_PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA{});
    EXPECT_EQ(std::tuple(reply->nDungeonID, reply->nWave, reply->nBossCount), std::tuple(fort, 2, 2));

    defeatWave(lin);
    run(7);
    // The loop runs over a copy, because `hurt` and `run` can change the real map. Other monsters
    // are spared, so the victory depends on the bosses alone, and after it no further creature is
    // touched.
    for (auto& [sequence, creature] : std::map(lin.zone().creatures))
        if (creature.row->dwGrade == 6 && !heard<_PACKET_BROADCAST_DUNGEON_CLEAR>(meisClient)) {
            lin.zone().hurt(lin.zone().creatures.at(sequence), 1'000'000, lin);
            run(0.2);
        }
    run(1);
    EXPECT_TRUE(heard<_PACKET_BROADCAST_DUNGEON_CLEAR>(meisClient)) << "all bosses are dead";
}
} // namespace server
