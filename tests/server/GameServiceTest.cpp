/*
 * Runs a whole game service in a temporary folder and plays on it with simple clients that send
 * packets and web requests. Most tests follow one pattern: they let players enter, set points,
 * abilities or positions directly in the service's records, send a request, and compare the
 * packets received with the state in the service. Time passes only as far as a test advances the
 * clock, and creatures act when update() is called. The restart tests open a second service on the
 * folder of the first. The tests with navmeshes use real terrain.
 */
#include "../engine/TemporaryFolder.h"
#include "../SampleIds.h"
#include "Beside.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "local/ScriptedService.h"
#include "net/AuthType.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Purchases.h"
#include "net/protocol/packets/Skills.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "PlainClient.h"
#include "player/Presets.h"
#include "server/SharedState.h"
#include "server/world/GiantsGrave.h"
#include "server/world/Parties.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ZoneRows.h"

#include <fstream>
#include <gtest/gtest.h>
#include <thread>

using namespace server;

namespace
{
// Gives each test its own service on an empty folder. The folder is declared first, so it is
// created before the service that reads it and is deleted only after the service is gone.
class GameServiceTest : public testing::Test
{
protected:
    const TemporaryFolder folder;
    ScriptedService service{{.data = folder.path}};
};
} // namespace

/// Level 40 is the minimum for PvP in the field.
TEST(GameServiceRestartTest, SelfDefenceIsTheDefaultModeFromLevel40)
{
    using enum ePVPMODE;
    const TemporaryFolder folder;
    const auto modeOf = [](Player& player) { return static_cast<ePVPMODE>(player.point(ePOINT::PVPMODE)); };
    // Gives exactly the experience that is missing. The row of the level before holds the total at
    // which `level` begins, and llExp is a total, too, so the difference of the two is what must
    // be added.
    const auto reach = [](Player& player, int32_t level) {
        const auto& before = *player.service.tables.mTableExp.Find(level - 1);
        player.addExperience(static_cast<int32_t>(before.dwExp_max - player.record.llExp));
    };
    {
        // The first service ends with this block, before another one opens the same folder. The
        // checks at the end therefore see only what was saved.
        GameService service({.data = folder.path});
        PlainClient client(service), other(service);
        Player &lin = client.enter("Lin"), &mei = other.enter("Mei");
        reach(lin, 39);
        EXPECT_EQ(modeOf(lin), PVPMODE_PEACE);
        reach(lin, 40);
        EXPECT_EQ(modeOf(lin), PVPMODE_DEFENCE);
        // The change of the mode has to reach the client with the packet about the experience, as
        // the player has not asked for it.
        EXPECT_EQ(client.all<_PACKET_BROADCAST_PLAYER_EXP>().back()->nPoint[+ePOINT::PVPMODE], +PVPMODE_DEFENCE);
        lin.record.Pos.nZone = 102;
        client.ask<_PACKET_RESPONSE_PVP_MODE>(_PACKET_REQUEST_PVP_MODE{.ePVPMode = PVPMODE_PEACE});
        reach(lin, 41);
        EXPECT_EQ(modeOf(lin), PVPMODE_PEACE) << "the player has chosen this mode";
        mei.point(ePOINT::LEVEL) = 45; // as in data of earlier versions
    }
    GameService service({.data = folder.path});
    EXPECT_EQ(modeOf(*service.player("Lin")), PVPMODE_PEACE);
    // Mei's level was set without addExperience(), so nothing had changed her mode before the
    // restart. Loading has to do it, but must leave Lin's mode alone: he is above level 40 as well
    // and has chosen peace.
    EXPECT_EQ(modeOf(*service.player("Mei")), PVPMODE_DEFENCE);
}

TEST(GameServiceRestartTest, CharactersSurviveARestart)
{
    const TemporaryFolder folder;
    {
        GameService service({.data = folder.path});
        PlainClient client(service);
        // The first argument is the account and the second the character. The reply to the login
        // already carries the whole record, so the next checks need no further request.
        const auto login = client.play("me", "Lin");
        ASSERT_EQ(login->nReturnCode, 1);
        EXPECT_EQ(login->UserData.szNickName, "Lin");
        EXPECT_EQ(login->UserData.nPoint[+ePOINT::LEVEL], 1);
        EXPECT_GT(login->UserData.fAbility[+eABILITY::HEALTH_POINT], 300);
        EXPECT_EQ(login->UserData.ItemData[0].nItemID, 1201) << "the first weapon of the class";

        EXPECT_EQ(client.ask<_PACKET_RESPONSE_MYPC_INFO>(_PACKET_REQUEST_MYPC_INFO())->CreaturePC.nSequenceID,
                  login->nSequenceID);
        EXPECT_EQ(client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = 101})->nReturnCode, 1);
        const auto creatures = client.all<_PACKET_BROADCAST_CREATURE_ADD>();
        ASSERT_GT(creatures.size(), 10);
        // The creatures arrive in a fixed order, and the first one is a villager. Its sequence id
        // belongs to this run of the service, while nTableID names its row in the tables.
        const auto npc =
            client.ask<_PACKET_RESPONSE_NPC_INFO>(_PACKET_REQUEST_NPC_INFO{.nSequenceID = creatures[0]->nSequenceID});
        EXPECT_EQ(npc->CreatureNPC.nTableID, 2001);
        EXPECT_GT(npc->CreatureNPC.Move.vFrom.x, 1);

        // Lin is put one unit away from the goal, so the move is a short step. The z of 60 is what
        // the test looks for after the restart.
        service.player("Lin")->record.Pos.vPos = {51, 0, 60};
        client.send(_PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = 101, .vTo = {50, 0, 60}}});
    }
    GameService service({.data = folder.path});
    PlainClient client(service);
    // A new account gets number 2, which shows that the account "me" was saved along with its
    // number. If only the characters were loaded, the newcomer could get number 1 and with it Lin.
    EXPECT_EQ(client.web("login", {{"authtype", 1}, {"account", "somebody else"}})["accountid"].toInt(), 2);
    const auto login = client.play("me", "Lin");
    EXPECT_EQ(login->nReturnCode, 1);
    EXPECT_EQ(login->UserData.Pos.vPos.z, 60);
    EXPECT_EQ(login->UserData.eClass, eCLASS::CLASS_2);
}

TEST(GameServiceRestartTest, DoesNotOverwriteUnreadableData)
{
    const TemporaryFolder folder;
    std::ofstream(folder.path / "players") << "damaged";
    // The constructor has to fail instead of starting with no characters, since the next save
    // would then replace the file. The check below makes sure that the failed start has not
    // written anything either.
    EXPECT_THROW(GameService({.data = folder.path}), std::runtime_error);
    EXPECT_EQ(readFile(folder.path / "players"), "damaged");
}

/// Earlier versions saved the health of each giant, a raid boss, in a file of its own.
TEST(GameServiceRestartTest, GiantKeepsItsDamageAcrossRestarts)
{
    constexpr int32_t grave = 1501;
    const DateTime isOpen(2026, 12, 22, 12, 0);
    const TemporaryFolder folder;
    // Runs one service from start to end and returns the giant's health as it was at the start,
    // before the `lost` points are taken. A loss therefore shows only in the result of the next
    // call. The clock is set first, as the dungeon depends on the date.
    const auto healthNow = [&](int32_t lost) {
        GameService service({.data = folder.path});
        service.setNow(isOpen);
        GiantsGrave& dungeon = GiantsGrave::of(service, grave);
        const int32_t health = dungeon.health();
        PlainClient client(service);
        if (lost > 0) dungeon.hurt(dungeon.creatures.begin()->second, lost, client.enter("Lin"));
        service.update();
        return health;
    };
    std::ofstream(folder.path / "giant1501") << "damaged";
    // The unreadable file of the giant must not stop the service: the giant starts with full
    // health instead.
    const int32_t full = healthNow(0);
    EXPECT_GT(full, 1000);
    // Without the "players" file the next start has only the giant's own file to take the health
    // from.
    std::filesystem::remove(folder.path / "players");
    std::ofstream(folder.path / "giant1501") << Json::object({{"day", isOpen.date().ticks}, {"health", 1000}}).text();
    // This start finds 1000 and takes 300 away. The last one has to find 700, and not the 1000
    // that the test has written.
    EXPECT_EQ(healthNow(300), 1000);
    EXPECT_EQ(healthNow(0), 700);
}

TEST_F(GameServiceTest, RejectsInvalidLoginTokens)
{
    PlainClient client(service);
    const auto first = client.play("me", "Lin");
    // Logs in again as the same character with any token. Each accepted login is answered with a
    // further token, which the later checks pick from the received replies.
    const auto enter = [&](std::string_view password) {
        return client
            .ask<_PACKET_RESPONSE_LOGIN>(
                _PACKET_REQUEST_LOGIN{.dwPlayerID = first->UserData.dwPlayerID, .szOTP = password})
            ->nReturnCode;
    };
    EXPECT_EQ(enter("guess"), ErrorCode::ERROR_INVALID_OTP);
    EXPECT_EQ(enter(""), ErrorCode::ERROR_INVALID_OTP);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(enter(first->szOTP), 1)
            << "repeated logins are accepted, as the reply with the next token may be lost";
    // Using the token from a reply proves that the reply has arrived. From then on the token
    // before it is no longer needed and is refused, as the next check shows.
    EXPECT_EQ(enter(client.all<_PACKET_RESPONSE_LOGIN>().at(0)->szOTP), 1);
    EXPECT_EQ(enter(first->szOTP), ErrorCode::ERROR_INVALID_OTP);
}

TEST_F(GameServiceTest, SecondLoginEndsTheFirst)
{
    PlainClient first(service), second(service);
    first.play("me", "Lin");
    first.received.clear();
    // Gao is a different character of the same account "me". The limit is one connection per
    // account, not per character.
    EXPECT_EQ(second.play("me", "Gao")->nReturnCode, 1);
    ASSERT_EQ(first.all<_PACKET_BROADCAST_CLOSE>().size(), 1);
    EXPECT_EQ(first.all<_PACKET_BROADCAST_CLOSE>()[0]->nErrorCode, ErrorCode::ERROR_LOGIN_ALREADY_CLOSE);
    EXPECT_FALSE(first.isOpen);
    EXPECT_TRUE(second.isOpen);
}

TEST_F(GameServiceTest, PlayersSeeEachOther)
{
    PlainClient lin(service), gao(service);
    const int32_t linId = lin.play("one", "Lin")->nSequenceID, gaoId = gao.play("two", "Gao")->nSequenceID;
    // Lin joins first, and his packets are cleared before Gao joins. The single creature that he
    // is told about afterwards can then only be Gao, while Gao finds Lin in the zone on arrival.
    lin.send(_PACKET_REQUEST_JOIN_ZONE());
    lin.received.clear();
    gao.send(_PACKET_REQUEST_JOIN_ZONE());
    ASSERT_EQ(lin.all<_PACKET_BROADCAST_CREATURE_ADD>().size(), 1);
    EXPECT_EQ(lin.all<_PACKET_BROADCAST_CREATURE_ADD>()[0]->nSequenceID, gaoId);
    EXPECT_EQ(gao.all<_PACKET_BROADCAST_CREATURE_ADD>()[0]->nSequenceID, linId);
    EXPECT_EQ(gao.ask<_PACKET_RESPONSE_PC_INFO>(_PACKET_REQUEST_PC_INFO{.nSequenceID = linId})->CreaturePC.szName,
              "Lin");

    lin.received.clear();
    // Gao starts one unit from the goal, so that the step is short enough for a single move.
    service.player("Gao")->record.Pos.vPos = {31, 0, 30};
    gao.send(_PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = 101, .vTo = {30, 0, 30}}});
    ASSERT_EQ(lin.all<_PACKET_BROADCAST_CREATURE_MOVE>().size(), 1);
    EXPECT_EQ(lin.all<_PACKET_BROADCAST_CREATURE_MOVE>()[0]->Move.vTo.x, 30);

    EXPECT_EQ(gao.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = 102})->Pos.nZone, 102);
    // The entry point of the new zone is kept for comparison. The late move names zone 101, and
    // its x of 40 must not be applied to a player who is in zone 102 by now.
    const _VECTOR3 entry = service.player("Gao")->record.Pos.vPos;
    gao.send(
        _PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = 101, .vTo = {40, 0, 40}}}); // sent before the change of the zone
    EXPECT_EQ(service.player("Gao")->record.Pos.vPos.x, entry.x);
    EXPECT_EQ(lin.all<_PACKET_BROADCAST_CREATURE_REMOVE>().size(), 1);
    EXPECT_EQ(gao.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = 101})->Pos.vPos.z, 184)
        << "beside the gate";
    EXPECT_EQ(gao.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = 99})->nReturnCode,
              ErrorCode::ERROR_ZONE_NOT_EXIST);
}

TEST_F(GameServiceTest, DefeatedMonstersGiveRewardsAndRespawn)
{
    Time::setFrameStep(0.1);
    PlainClient client(service);
    client.play("me", "Lin");
    client.send(_PACKET_REQUEST_JOIN_ZONE());
    const auto creatures = client.all<_PACKET_BROADCAST_CREATURE_ADD>();
    Zone& zone = service.zone(101);
    // The map is sorted by sequence id, so its first creature is the village elder. The boar is
    // the fourth creature that the client is told about, and the assertion below checks that it
    // really is one.
    const int32_t elder = zone.creatures.begin()->first, boar = creatures.at(3)->nSequenceID;
    ASSERT_EQ(zone.creatures.at(boar).row->dwID, 3001);

    Player& lin = *service.player("Lin");
    const int32_t gold = lin.point(ePOINT::GOLD);
    int blows = 0, hardest = 0;
    // Normal attacks and the skill take turns. The limit of 20 blows ends the loop if the boar
    // cannot be defeated. Lin is moved beside it before each blow, since the boar may have moved.
    for (; zone.creatures.at(boar).isAlive() && blows < 20; ++blows) {
        const int32_t skill = blows % 2 ? 2010101 : 0; // 0: a normal attack
        goBeside(lin, boar);
        // The client names the elder as a victim, too, in each attack. The check after the loop
        // needs this, as it shows that the elder was not hurt.
        client.attack(boar, {.nSkillID = skill, .nComboCount = blows, .nVictimID = {boar, elder}});
        ASSERT_EQ(client.all<_PACKET_BROADCAST_CREATURE_ATTACK>().size(), 1)
            << "the attacker receives the notification, too";
        EXPECT_EQ(client.all<_PACKET_BROADCAST_CREATURE_ATTACK>()[0]->nMP, lin.point(ePOINT::MP));
        client.hit();
        ASSERT_EQ(client.all<_PACKET_BROADCAST_HIT>().size(), 1);
        EXPECT_GT(client.all<_PACKET_BROADCAST_HIT>()[0]->Victim[0].nDamage, 0);
        hardest = std::max(hardest, client.all<_PACKET_BROADCAST_HIT>()[0]->Victim[0].nDamage);
    }
    EXPECT_GT(blows, 1);
    EXPECT_EQ(client.all<_PACKET_BROADCAST_CREATURE_DIE>().at(0)->nDeadID, boar);
    const auto reward = client.all<_PACKET_BROADCAST_PLAYER_REWARD>().at(0);
    EXPECT_EQ(reward->nExp, 12);
    // nGold is the new total, while nExp is only the amount gained.
    EXPECT_EQ(reward->nGold, gold + 3);
    EXPECT_EQ(reward->nTargetID, boar);
    EXPECT_TRUE(zone.creatures.at(elder).isAlive()) << "villagers cannot be attacked";

    client.received.clear();
    // The boar returns in update() and not by the passing of time alone. It keeps its sequence id,
    // so the same entry of the map is alive again.
    Time::advance(21);
    service.update();
    EXPECT_TRUE(zone.creatures.at(boar).isAlive());
    // 1'000 points on top of the 12 for the boar make 1'012. The whole gain is reported with one
    // packet about the level.
    lin.addExperience(1'000);
    EXPECT_EQ(lin.point(ePOINT::LEVEL), 4);
    EXPECT_EQ(lin.record.llExp, 1'012) << "includes the experience of earlier levels";
    EXPECT_EQ(client.all<_PACKET_BROADCAST_PLAYER_LEVEL>().size(), 1);

    const auto info = client.ask<_PACKET_RESPONSE_CHARACTER_INFO>(_PACKET_REQUEST_CHARACTER_INFO());
    EXPECT_EQ(info->CharacterInfo.nGameLog[+eGAME_LOG::eGAME_LOG_MAX_DAMAGE], hardest);
    // The first blow is sent with a combo count of 0, so after five blows the highest count is 4.
    EXPECT_EQ(info->CharacterInfo.nGameLog[+eGAME_LOG::eGAME_LOG_MAX_COMBO_COUNT], blows - 1);
}

TEST_F(GameServiceTest, CharacterInfoShowsFullPointsForMaximumProgress)
{
    PlainClient client(service);
    Player& lin = client.enter("Lin");
    _USER_DATA& user = lin.record;
    lin.point(ePOINT::ACHIEVEGRADE) = 3;
    size_t signs = 0, monsters = 0;
    // Fills one entry for each star sign of type 1 and below one for each monster in the book, all
    // at the highest level. at() throws if the tables ever have more rows than the record has
    // entries, instead of writing past its end.
    for (const auto* const row : service.tables.Query("dwType == 1", service.tables.mTableStar))
        user.StarSign.at(signs++) = {.nStarCategory = static_cast<int32_t>(row->dwID), .nStarSignLevel = 5};
    for (const auto* const row : service.tables.Query("dwID != 0", service.tables.mTableMonsterBook))
        user.MonsterBook[0].MonsterBookData.at(monsters++) = {.nMonsterID = static_cast<int32_t>(row->dwID),
                                                              .nLevel = 10};
    constexpr int32_t hat = 2902, robe = 2901;
    // The costume slots hold serials of owned items, not ids from the table. Both items are given
    // here in order, as the parts of a braced list are evaluated from left to right.
    CurrentDeck(user).nEquipCostume = {lin.give(hat).nSerial, lin.give(robe).nSerial};
    const auto info = client.ask<_PACKET_RESPONSE_CHARACTER_INFO>(_PACKET_REQUEST_CHARACTER_INFO())->CharacterInfo;
    EXPECT_EQ(info.CharacterPoint.nStarSignPoint, 5);
    EXPECT_EQ(info.ItemPoint.nWingPoint, 5);
    EXPECT_EQ(info.ChallengePoint.nBookPoint, 5);
    EXPECT_EQ(info.ChallengePoint.nAchivePoint, 5);
}

TEST_F(GameServiceTest, DamageFollowsHitRateCriticalsAndInnerForce)
{
    using enum eABILITY;
    using enum eJUDGE;
    constexpr int32_t skill = 2010101; // 150 % of a normal attack's damage
    // Hits and criticals are rolled in this test. The cases use rates of 0 or 10'000, which stands
    // for 100 %, so that the outcome is certain all the same.
    attacksAlwaysHit = false;
    Time::setFrameStep(0.1);
    PlainClient client(service);
    Player& lin = client.enter("Lin");
    Creature& boar = std::ranges::find_if(lin.zone().creatures, [](const auto& creature) {
                         return creature.second.row->dwID == 3001;
                     })->second;
    using Values = std::map<eABILITY, float>;
    // The figures follow from an offence of 100 and a defence of 20, of which half counts: 100 -
    // 10 = 90. A critical with 5000 adds 50 %, which makes 135. The skill deals 150 - 10 = 140.
    // Inner force counts only with a skill: 30 more make 170, and a magical defence of 40 takes
    // away 20, which leaves 120.
    const struct
    {
        Values lins, boars;
        int32_t skill;
        eJUDGE judge;
        int32_t damage;
    } cases[] = {
        {{{HITRATE, 0}}, {}, 0, JUDGE_MISS, 0},
        {{}, {{AVOIDRATE, 10'000}}, 0, JUDGE_MISS, 0},
        {{}, {}, 0, JUDGE_SUCCESS, 90},
        {{{CRITICAL_HITRATE, 10'000}, {CRITICAL_DAMAGE, 5000}}, {}, 0, JUDGE_CRITICAL, 135},
        {{{CRITICAL_HITRATE, 10'000}}, {{CRITICAL_AVOIDRATE, 10'000}}, 0, JUDGE_SUCCESS, 90},
        {{}, {}, skill, JUDGE_SUCCESS, 140},
        {{{MAGICAL_OFFENCE_MIN, 30}, {MAGICAL_OFFENCE_MAX, 30}}, {{MAGICAL_DEFENCE, 40}}, 0, JUDGE_SUCCESS, 90},
        {{{MAGICAL_OFFENCE_MIN, 30}, {MAGICAL_OFFENCE_MAX, 30}}, {}, skill, JUDGE_SUCCESS, 170},
        {{}, {{MAGICAL_DEFENCE, 40}}, skill, JUDGE_SUCCESS, 120}};
    const auto set = [](Abilities& abilities, const Values& values) {
        for (const auto& [ability, value] : values) abilities[+ability] = value;
    };
    for (int32_t key = 0; const auto& [lins, boars, used, judge, damage] : cases) {
        SCOPED_TRACE(++key);
        // Clears the values of the last case first. Then come the common values and after them
        // those of the case, which may replace a common one, such as the hit rate of 0 in the
        // first case.
        lin.record.fAbility = boar.abilities = {};
        set(lin.record.fAbility, {{HITRATE, 10'000}, {PHYSICAL_OFFENCE_MIN, 100}, {PHYSICAL_OFFENCE_MAX, 100}});
        set(boar.abilities, {{PHYSICAL_DEFENCE, 20}});
        set(lin.record.fAbility, lins);
        set(boar.abilities, boars);
        Time::advance(10); // ends the skill's cooldown
        // The hardest blow deals 170, so the boar survives each case and its loss can be read from
        // its points.
        boar.points[0] = 1000;
        goBeside(lin, boar.sequence);
        client.strike(boar.sequence, {.nSkillID = used});
        const _TARGET& victim = client.all<_PACKET_BROADCAST_HIT>().at(0)->Victim[0];
        EXPECT_EQ(victim.eJudge, judge);
        EXPECT_EQ(victim.nDamage, damage);
        EXPECT_EQ(boar.points[0], 1000 - damage);
    }
}

/// Three defeated boars are enough to register the boar in the monster book.
TEST_F(GameServiceTest, HuntingFillsTheMonsterBookAndTheStone)
{
    constexpr int32_t boar = 3001, stone = 8701, gathers = 2;
    Time::setFrameStep(0.1);
    PlainClient client(service);
    Player& lin = client.enter("Lin");
    // One blow is enough for each boar with this strength, which the loop below relies on.
    lin.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN] = lin.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX] = 1e6;
    lin.give(stone).nPropertyRate = gathers;

    int defeated = 0;
    // Defeated creatures stay in the map until they respawn, so the loop can go on over it while
    // Lin strikes, and can ask the creature afterwards whether it is alive.
    for (const auto& [id, creature] : lin.zone().creatures) {
        if (creature.row->dwID != boar || defeated == 3) continue;
        goBeside(lin, id);
        client.strike(id);
        EXPECT_FALSE(creature.isAlive());
        ++defeated;
    }
    ASSERT_EQ(defeated, 3);
    const auto book =
        client.ask<_PACKET_RESPONSE_MONSTER_BOOK_REGIST>(_PACKET_REQUEST_MONSTER_BOOK_REGIST{.nMonsterBookID = boar});
    EXPECT_EQ(book->nReturnCode, 1);
    const auto isStone = [](const _ITEM_DATA& item) { return item.nItemID == stone; };
    // The stone was given above, so the search finds it. Its experience comes only from the three
    // boars.
    EXPECT_GT(std::ranges::find_if(lin.record.ItemData, isStone)->nExp, 0);
}

TEST_F(GameServiceTest, MonstersFightBackAndCanKill)
{
    Time::setFrameStep(0.1);
    PlainClient client(service);
    client.play("me", "Lin");
    Player& lin = *service.player("Lin");
    client.send(_PACKET_REQUEST_JOIN_ZONE());
    const int32_t boar = client.all<_PACKET_BROADCAST_CREATURE_ADD>().at(3)->nSequenceID;
    _VECTOR3 place = service.zone(101).creatures.at(boar).position;
    // Lin stands ten units away, so that the boar has to walk to him before it can strike. The
    // later check for movement needs this.
    place.x += 10;
    lin.record.Pos.vPos = place;
    client.strike(boar, {.nSkillID = 2010101});
    // The health is lowered only after Lin's strike, so that a few blows of the boar are enough to
    // kill him.
    lin.point(ePOINT::HP) = 20;
    const auto call = [&] {
        return client.ask<_PACKET_RESPONSE_PET_SUMMON>(_PACKET_REQUEST_PET_SUMMON{.nPetID = horse})->nReturnCode;
    };
    EXPECT_EQ(call(), 1);
    // Lets up to 1000 * 0.1 = 100 seconds pass in small steps and stops as soon as Lin is dead. If
    // the boar never kills him, the checks below fail instead of the loop running on.
    for (int i = 0; i < 1000 && lin.point(ePOINT::HP) > 0; ++i) {
        Time::advance(0.1);
        service.update();
    }
    EXPECT_EQ(lin.creature().SummonPet[+ePETSLOT::PETSLOT_RIDE].nPetID, 0) << "dead players dismount";
    const int32_t me = lin.sequence;
    EXPECT_GT(client.all<_PACKET_BROADCAST_CREATURE_MOVE>().size(), 0);
    // The last blow is the deadly one. It carries the points that its victim has left, so the
    // client learns of the 0 from the same packet.
    const auto hit = client.all<_PACKET_BROADCAST_HIT>().back();
    EXPECT_EQ(hit->nAttackerID, boar);
    EXPECT_EQ(hit->Victim[0].nTargetID, me);
    EXPECT_EQ(hit->Victim[0].nPoint[+ePOINT::HP], 0);
    ASSERT_EQ(client.all<_PACKET_BROADCAST_CREATURE_DIE>().size(), 1);
    EXPECT_EQ(client.all<_PACKET_BROADCAST_CREATURE_DIE>()[0]->nDeadID, me);
    // The dead cannot summon the horse, but the request to dismiss it succeeds even though the
    // server has done so already. The client sends it on its own and should get no error for it.
    EXPECT_EQ(call(), ErrorCode::ERROR_NOT_PLAYSTATE);
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_PET_DESUMMON>(_PACKET_REQUEST_PET_DESUMMON{.nPetID = horse})->nReturnCode, 1)
        << "the client dismisses the horse, too";
    EXPECT_GT(client.ask<_PACKET_RESPONSE_PLAYER_RESPAWN>(_PACKET_REQUEST_PLAYER_RESPAWN())->nPoint[+ePOINT::HP], 0);

    // Find() returns a constant row, so the cast is needed to change the price. It affects the
    // table that the service itself reads when Lin asks to revive.
    const_cast<_TABLE_ZONE*>(service.tables.mTableZone.Find(lin.record.Pos.nZone))->dwRevivalCost = 0;
    lin.point(ePOINT::HP) = 0;
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_PLAYER_RESPAWN>(_PACKET_REQUEST_PLAYER_RESPAWN{.nType = 1})->nReturnCode, 1)
        << "reviving on the spot is free in zones without a price";
}

namespace
{
/// PvP fixture with two players, Lin and Mei.
class DuelTest : public GameServiceTest
{
protected:
    // The service belongs to the base class and exists before the clients that connect to it. The
    // clients in turn must be declared before Lin and Mei, as these references come from entering
    // the game through them.
    PlainClient first{service}, second{service};
    Player &lin = first.enter("Lin"), &mei = second.enter("Mei");

    DuelTest()
    {
        Time::setFrameStep(0.1);
        Time::advance(2); // ends the protection after arrival
    }
    /// Attacks `victim` with the client's player. Returns whether the attack deals damage.
    bool strikes(PlainClient& client, const Player& victim)
    {
        // at(0) throws if no hit packet arrives. A refused attack therefore has to be answered
        // with a blow without damage, and not with silence.
        client.strike(victim.sequence);
        return client.all<_PACKET_BROADCAST_HIT>().at(0)->Victim[0].nDamage > 0;
    }
};
} // namespace

/// Other players are notified of the health that a healing skill restores.
TEST_F(DuelTest, HealingAndLifeStealingSkillsRestoreHealth)
{
    constexpr int32_t forest = 102, heals = 5010701, drinks = 6010601;
    // Both players have to be in the same zone, as Mei's client is the one that counts the packets
    // about Lin's skills.
    for (Player* const player : {&lin, &mei}) player->changeZone(forest);
    for (PlainClient* const client : {&first, &second}) client->send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = forest});
    for (const int32_t skill : {heals, drinks}) lin.learn(*service.tables.mTableSkillBook.Find(skill));
    const auto most = static_cast<int32_t>(lin.record.fAbility[+eABILITY::HEALTH_POINT]);
    // Uses a skill with an exaggerated count of 20 hits and asks for three blows. Mei's packets
    // are cleared after the start of the attack, so that only what the blows cause is counted.
    const auto use = [&](int32_t skill, int32_t target) {
        first.attack(target, {.nSkillID = skill, .nHitCount = 20});
        second.received.clear();
        for (int i = 0; i < 3; ++i) first.hit();
    };
    lin.point(ePOINT::HP) = 10;
    lin.point(ePOINT::MP) = 200;
    use(heals, lin.sequence);
    // The skill heals 12 % of the maximum: with a maximum of 350 that is 42, and Lin ends with
    // about 52. He starts at 10, so that the maximum does not cut the healing short.
    const int32_t healed = most * 12 / 100;
    EXPECT_NEAR(lin.point(ePOINT::HP), 10 + healed, 1) << "heals once, whatever hit count the client sends";
    const auto news = second.all<_PACKET_BROADCAST_HIT>();
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0]->Victim[0].eDamage, eDAMAGE::HEAL_HP);
    EXPECT_NEAR(news[0]->Victim[0].nDamage, healed, 1);
    EXPECT_TRUE(second.all<_PACKET_BROADCAST_ADD_AURA>().empty());

    // Level 40 and this mode allow Lin to attack Mei in the forest. She gets 10'000 points below,
    // so that she survives the blows and her whole loss can be measured.
    for (Player* const player : {&lin, &mei}) player->point(ePOINT::LEVEL) = 40;
    lin.point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_BUTCHER;
    lin.record.fAbility[+eABILITY::ADDITIONAL_PVP_DAMAGE_PERCENT] = 5000;
    lin.record.fAbility[+eABILITY::HITRATE] = 20'000;
    lin.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN] = lin.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX] = 4000;
    mei.point(ePOINT::HP) = 10'000;
    lin.point(ePOINT::HP) = 10;
    Time::advance(2); // ends the protection after arrival
    use(drinks, mei.sequence);
    int32_t lost = 0;
    for (const auto& hit : second.all<_PACKET_BROADCAST_HIT>()) {
        const _TARGET& blow = hit->Victim[0];
        // With the 5000 set above, the extra part comes to half of nDamage, for example 50 for
        // 100.
        EXPECT_NEAR(blow.nAddDamage[+eADD_DAMAGE::ADD_DAMAGE_PVP_P], blow.nDamage / 2, 1)
            << "the extra damage is part of the total";
        lost += lossBy(blow);
    }
    EXPECT_GT(lost, 100);
    EXPECT_EQ(mei.point(ePOINT::HP), 10'000 - lost);
    // Lin gets back 15 % of what Mei loses: 60 points for 400. The tolerance leaves room for
    // rounding at each blow.
    EXPECT_NEAR(lin.point(ePOINT::HP), 10 + lost * 15 / 100, 3);
    EXPECT_TRUE(second.all<_PACKET_BROADCAST_ADD_AURA>().empty());
}

TEST_F(DuelTest, PlayersCanBeAttackedByTheRulesOfZoneModeAndLevel)
{
    using enum ePVPMODE;
    constexpr int32_t village = 101, forest = 102;
    // Butchers can attack from level 40 on, and only others of level 40 or more. A difference of
    // 20 levels is allowed, 21 is not. Justice ignores the difference, but needs a victim with at
    // least 10 murders. Hostile players hit members of other guilds only: Lin is in guild 7, so 1
    // can be attacked and 7 cannot. Peace and defence never start a fight.
    const struct
    {
        int32_t zone;
        ePVPMODE mode;
        int32_t level, otherLevel, murders, guild;
        bool isHit;
    } cases[] = {{forest, PVPMODE_BUTCHER, 40, 60, 0, 1, true},   {village, PVPMODE_BUTCHER, 40, 60, 0, 1, false},
                 {forest, PVPMODE_BUTCHER, 39, 40, 0, 1, false},  {forest, PVPMODE_BUTCHER, 40, 39, 0, 1, false},
                 {forest, PVPMODE_BUTCHER, 40, 61, 10, 1, false}, {forest, PVPMODE_JUSTICE, 40, 61, 10, 1, true},
                 {forest, PVPMODE_JUSTICE, 40, 40, 9, 1, false},  {forest, PVPMODE_HOSTILE, 40, 40, 0, 1, true},
                 {forest, PVPMODE_HOSTILE, 40, 40, 0, 7, false},  {forest, PVPMODE_PEACE, 40, 40, 10, 1, false},
                 {forest, PVPMODE_DEFENCE, 40, 40, 10, 1, false}};
    for (const auto& [zone, mode, level, otherLevel, murders, guild, isHit] : cases) {
        // The zone is written straight into both records, which is enough for the rules and spares
        // a change of the zone in each case.
        lin.record.Pos.nZone = mei.record.Pos.nZone = zone;
        lin.point(ePOINT::PVPMODE) = +mode;
        lin.point(ePOINT::LEVEL) = level;
        mei.point(ePOINT::LEVEL) = otherLevel;
        mei.point(ePOINT::BUTCHERPOINT) = murders;
        lin.record.MunpaData.dwMunpaID = 7;
        mei.record.MunpaData.dwMunpaID = static_cast<uint32_t>(guild);
        EXPECT_EQ(strikes(first, mei), isHit) << zone << " " << +mode << " " << level << " " << otherLevel;
    }

    mei.record.Pos.nZone = lin.record.Pos.nZone = forest;
    // Mode, levels and guilds are the same as in the hostile case that hits, so only the
    // friendship can stop the attack.
    lin.point(ePOINT::PVPMODE) = +PVPMODE_HOSTILE;
    mei.point(ePOINT::LEVEL) = 40;
    service.sharedState->friendships.push_back(
        {.players = {mei.record.dwPlayerID, lin.record.dwPlayerID}, .isMutual = true});
    EXPECT_FALSE(strikes(first, mei)) << "friends cannot be attacked";
    lin.point(ePOINT::PVPMODE) = +PVPMODE_KILLING;
    Guild& guild = Guilds::of(service).guilds.front();
    lin.record.MunpaData.dwMunpaID = guild.id;
    // An entry on the list of wanted players is not enough by itself. Only isHunted, set two lines
    // on, opens the hunt. It then counts for more than the friendship, which still exists.
    guild.wanted = {{.player = mei.record.dwPlayerID}};
    EXPECT_FALSE(strikes(first, mei)) << "the guild's leaders have not approved the hunt";
    guild.wanted.front().isHunted = true;
    EXPECT_TRUE(strikes(first, mei));

    // Attacked players can fight back for a while.
    Time::advance(51);
    mei.point(ePOINT::PVPMODE) = +PVPMODE_DEFENCE;
    mei.point(ePOINT::LEVEL) = 70;
    // 51 seconds after Lin's last blow Mei can no longer strike back. In defence mode she has no
    // other right to attack.
    EXPECT_FALSE(strikes(second, lin));
    // Lin's record notes for each victim until when the victim may strike back. One more second is
    // enough for the next blow, although Mei is in defence mode and 30 levels above him.
    lin.attacked[mei.record.dwPlayerID] = Time::real() + 1;
    EXPECT_TRUE(strikes(second, lin));
    // The party is left again right after the check, since it would also stop the fight below.
    service.parties->join(service.parties->create(lin, 0), mei);
    EXPECT_FALSE(strikes(second, lin)) << "party members cannot be attacked";
    service.parties->leave(mei);

    // Murders are counted, and change the colour of the murderer's name.
    lin.attacked.clear();
    mei.point(ePOINT::PVPMODE) = +PVPMODE_BUTCHER;
    mei.point(ePOINT::LEVEL) = 40;
    // Nine murders and this one make ten, the number from which players in justice mode can attack
    // her. The lines below expect the new colour and the warning at this point.
    mei.point(ePOINT::BUTCHERPOINT) = 9;
    lin.point(ePOINT::HP) = 1;
    first.received.clear();
    EXPECT_TRUE(strikes(second, lin));
    ASSERT_EQ(first.all<_PACKET_BROADCAST_CREATURE_DIE>().size(), 1u);
    EXPECT_EQ(first.all<_PACKET_BROADCAST_CREATURE_DIE>()[0]->szNickName, "Mei");
    EXPECT_EQ(first.all<_PACKET_BROADCAST_BUTCHER_POINT>().at(0)->nPoint, 10);
    EXPECT_EQ(first.all<_PACKET_BROADCAST_NICKNAME_COLOR_CHANGE>().size(), 1u);
    EXPECT_EQ(first.all<_PACKET_BROADCAST_APPEAR_BUTCHER>().size(), 1u) << "players are warned of the murderer";
    EXPECT_FALSE(mei.creature().szNickNameColor.empty());
    EXPECT_FALSE(strikes(second, lin)) << "dead players cannot be attacked";
}

TEST_F(DuelTest, SelfDefenceDoesNotCountAsMurder)
{
    // Both could attack each other at any time by their modes. Whether a kill is a murder then
    // depends only on who has started the fight.
    for (Player* player : {&lin, &mei}) {
        player->record.Pos.nZone = 102;
        player->point(ePOINT::LEVEL) = 40;
        player->point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_BUTCHER;
    }
    const auto murders = [](Player& player) { return player.point(ePOINT::BUTCHERPOINT); };
    const auto enemies = [&] {
        return first.web("enemys", {{"playerid", lin.record.dwPlayerID}})["returncode"]["enemys"].items().size();
    };
    // Lin begins. Mei's two answers come 40 and 80 seconds later, while the right to strike back
    // was gone after 51 seconds in the test above. Each answer in time must therefore extend her
    // right, or the kill would count as a murder.
    strikes(first, mei);
    for (int minutes = 0; minutes < 2; ++minutes) {
        Time::advance(40);
        strikes(second, lin); // a late response to the attack
    }
    lin.point(ePOINT::HP) = 1;
    strikes(second, lin);
    ASSERT_FALSE(lin.isAlive());
    EXPECT_EQ(murders(mei), 0);
    EXPECT_EQ(enemies(), 0) << "the killer is no enemy that the guild could hunt";

    // Lin is back, and does not attack.
    lin.point(ePOINT::HP) = 1;
    // The clock has not been advanced since the kill, yet the next one counts. The death has ended
    // the fight in which Mei was defending herself.
    strikes(second, lin);
    EXPECT_EQ(murders(mei), 1);
    EXPECT_EQ(enemies(), 1);
    // Now the roles are reversed: Mei's last blow was an attack, so Lin may answer with a deadly
    // one and stays without a murder.
    lin.heal();
    mei.point(ePOINT::HP) = 1;
    strikes(first, mei);
    ASSERT_FALSE(mei.isAlive());
    EXPECT_EQ(murders(lin), 0) << "Mei had attacked again";
}

TEST_F(GameServiceTest, DamageToPlayersFollowsAbilitiesAndLevel)
{
    using enum eABILITY;
    PlainClient first(service), second(service);
    Player &lin = first.enter("Lin"), &mei = second.enter("Mei");
    lin.record.Pos.nZone = mei.record.Pos.nZone = 102;
    lin.point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_BUTCHER;
    mei.point(ePOINT::LEVEL) = 40;
    lin.record.fAbility[+PHYSICAL_OFFENCE_MIN] = lin.record.fAbility[+PHYSICAL_OFFENCE_MAX] = 1000;
    mei.record.fAbility[+PHYSICAL_DEFENCE] = 0;
    Time::setFrameStep(0.1);
    Time::advance(2); // ends the protection after arrival
    // At equal levels 1000 points of offence deal 175. 2500 more make 175 * 1.25 = 218, rounded
    // down, and 2500 less make 131. Both effects are multiplied: twice the damage, halved again,
    // is 175. A reduction never takes more than 80 %, so 35 remain. At level 56 against 40 the
    // damage drops to 125, which is 175 * 40 / 56.
    const struct
    {
        int32_t level;
        float more, less;
        int32_t damage;
    } cases[] = {{40, 0, 0, 175},         {40, 2500, 0, 218},  {40, 0, 2500, 131},
                 {40, 10'000, 5000, 175}, {40, 0, 30'000, 35}, {56, 0, 0, 125}};
    for (const auto& [level, more, less, damage] : cases) {
        lin.point(ePOINT::LEVEL) = level;
        lin.record.fAbility[+ADDITIONAL_PVP_DAMAGE_PERCENT] = more;
        mei.record.fAbility[+REDUCE_PVP_DAMAGE_PERCENT] = less;
        // Mei gets her health back for each case, so the loss can be compared with this one
        // number.
        const int32_t health = mei.point(ePOINT::HP) = 1000;
        first.strike(mei.sequence);
        EXPECT_EQ(lossBy(first.all<_PACKET_BROADCAST_HIT>().at(0)->Victim[0]), damage)
            << level << " " << more << " " << less;
        EXPECT_EQ(mei.point(ePOINT::HP), health - damage);
    }
}

TEST_F(GameServiceTest, LearningSkillsChecksClassLevelAndPrice)
{
    PlainClient client(service);
    client.play("me", "Lin"); // class 2
    Player& lin = *service.player("Lin");
    // Learns a skill and returns the code of the reply. A serial of 0 means that no item is
    // offered.
    const auto learn = [&](int32_t skill, int32_t serial = 0) {
        return client
            .ask<_PACKET_RESPONSE_SKILL_LEARN>(
                _PACKET_REQUEST_SKILL_LEARN{.nSkillBookID = skill, .nItemSerial = serial})
            ->nReturnCode;
    };
    using namespace ErrorCode;
    EXPECT_EQ(learn(2010201), ERROR_CONDITION) << "the level is too low";
    lin.point(ePOINT::LEVEL) = 9;
    lin.point(ePOINT::SKILLPOINT) = 2;
    // The tea is an item that Lin owns, but not the book that the skill asks for. It shows that
    // the server looks at the kind of item and not just at whether the serial exists.
    const int32_t tea = lin.give(10001).nSerial, book = lin.give(5102).nSerial;
    const struct
    {
        int32_t skill, serial, code;
    } refused[] = {{99, 0, ERROR_TABLE},           {1010101, 0, ERROR_CONDITION}, {2010101, 0, ERROR_CONDITION},
                   {2010301, 0, ERROR_CONDITION},  {2020101, 0, ERROR_CONDITION}, {2030101, 0, ERROR_NEED_ITEM},
                   {2030101, tea, ERROR_NEED_ITEM}};
    for (const auto& [skill, serial, code] : refused) EXPECT_EQ(learn(skill, serial), code) << skill;
    EXPECT_EQ(learn(2030101, book), 1);
    // One point is left after the skill from the book, and this skill costs more than that.
    EXPECT_EQ(learn(2010102), ERROR_NEED_SKILLPOINT);
    lin.point(ePOINT::GOLD) = 199;
    EXPECT_EQ(learn(2010201), ERROR_NEED_GOLD);
    // Of the two points only the one for the learned skill is gone. The refused requests have
    // taken none.
    EXPECT_EQ(lin.point(ePOINT::SKILLPOINT), 1);

    const auto equip = [&](int32_t skill, int32_t slot, int32_t preset) {
        return client
            .ask<_PACKET_RESPONSE_SKILL_EQUIP>(
                _PACKET_REQUEST_SKILL_EQUIP{.nSkillID = skill, .nSkillSlot = slot, .nPreset = preset})
            ->nReturnCode;
    };
    // Lin must have learned the skill before he can put it in a slot. The next lines try the first
    // numbers outside the ranges, while slot 4 and preset 2 are the last valid ones.
    EXPECT_EQ(equip(2010201, 0, 0), ERROR_OWN);
    EXPECT_EQ(equip(2030101, 5, 0), ERROR_CONDITION);
    EXPECT_EQ(equip(2030101, 0, -1), ERROR_CONDITION);
    EXPECT_EQ(equip(2030101, 4, 2), 1);
    for (const int32_t preset : {-1, 3})
        EXPECT_EQ(client.ask<_PACKET_RESPONSE_AUTO_SKILL>(_PACKET_REQUEST_AUTO_SKILL{.nPreset = preset})->nReturnCode,
                  ERROR_CONDITION);
}

TEST_F(GameServiceTest, SkillsHitTargetsWithinTheirArea)
{
    Time::setFrameStep(0.1);
    PlainClient client(service);
    client.play("me", "Lin");
    Player& lin = *service.player("Lin");
    client.send(_PACKET_REQUEST_JOIN_ZONE());
    std::array<int32_t, 10> boars{};
    // The first three creatures that the client hears of are no boars, so the ten boars start at
    // index 3.
    for (size_t i = 0; i < boars.size(); ++i)
        boars[i] = client.all<_PACKET_BROADCAST_CREATURE_ADD>().at(i + 3)->nSequenceID;
    for (const int32_t skill : {2010301, 3010101}) lin.learn(*service.tables.mTableSkillBook.Find(skill));
    lin.point(ePOINT::HP) = 100'000; // enough to survive the boars' attacks
    const int32_t mana = lin.point(ePOINT::MP);
    // The client names all boars as victims. The second one is far away, and every second of the others is behind Lin.
    const struct
    {
        int32_t skill, hits, damage;
        std::vector<int32_t> victims;
    } cases[] = {{0, 1, 40, {0}},
                 {0, 4, 10, {0}},
                 {2010101, 1, 61, {0}},
                 {2010301, 1, 61, {0, 2, 3, 4, 5, 6}}, // around the player
                 {3010101, 1, 61, {0, 2, 4, 6}}};      // in front of the player
    for (const auto& [skill, hits, damage, victims] : cases) {
        auto& strength = lin.record.fAbility; // changed by the fourth case
        strength[+eABILITY::PHYSICAL_OFFENCE_MIN] = strength[+eABILITY::PHYSICAL_OFFENCE_MAX] = 42;
        for (int32_t i = 0; i < 10; ++i) {
            Creature& creature = lin.zone().creatures.at(boars.at(static_cast<size_t>(i)));
            creature.points[0] = 1000;
            creature.position = lin.record.Pos.vPos;
            // Boar 1 goes 20 units away, the other odd ones 3 units behind Lin and the even ones 3
            // units in front of him.
            creature.position.z += i == 1 ? 20 : i % 2 ? -3 : 3;
        }
        client.strike(boars[0], {.nSkillID = skill, .nHitCount = hits, .nVictimID = boars});
        const auto& hit = client.all<_PACKET_BROADCAST_HIT>().at(0)->Victim;
        // Turns the sequence ids back into positions in the list of boars, so that they can be
        // compared with the table. A target id of 0 marks an unused entry.
        std::vector<int32_t> hurt;
        for (const _TARGET& victim : hit)
            if (victim.nTargetID != 0)
                hurt.push_back(static_cast<int32_t>(std::ranges::find(boars, victim.nTargetID) - boars.begin()));
        EXPECT_EQ(hurt, victims) << skill;
        EXPECT_EQ(hit[0].nDamage, damage) << skill;
    }
    // Normal attacks cost no mana. The three skills cost 12, 22 and 12, together 46.
    EXPECT_EQ(lin.point(ePOINT::MP), mana - 12 - 22 - 12);
    // One minute is more than enough for the missing 46 points, so the check also shows that the
    // mana stops at its maximum.
    for (int seconds = 0; seconds < 60; ++seconds) {
        Time::advance(1);
        service.update();
    }
    EXPECT_EQ(lin.point(ePOINT::MP), mana) << "mana regenerates up to its maximum";
}

TEST_F(GameServiceTest, BossAreaAttackHitsAllPlayersNearby)
{
    Time::setFrameStep(0.1);
    constexpr int32_t forest = 102, frostfur = 3005, stunned = 1;
    PlainClient lin(service), gao(service);
    lin.play("one", "Lin");
    gao.play("two", "Gao");
    auto& creatures = service.zone(forest).creatures;
    const auto boss =
        std::ranges::find_if(creatures, [](const auto& entry) { return entry.second.row->dwID == frostfur; });
    ASSERT_NE(boss, creatures.end());
    for (const char* name : {"Lin", "Gao"}) {
        Player& player = *service.player(name);
        // Both are put at the boss's home before they join the zone, so that they are within its
        // reach when it appears. The 100'000 points keep them alive for the 20 seconds of the
        // fight.
        player.record.Pos = {forest, boss->second.home, {}};
        player.point(ePOINT::HP) = 100'000;
    }
    gao.send(_PACKET_REQUEST_JOIN_ZONE());
    lin.send(_PACKET_REQUEST_JOIN_ZONE());
    // The clock only makes the boss due. The update after it brings the boss into the zone, and
    // this has to happen before Lin can strike it.
    service.setNow(service.now().date() + TimeSpan::hours(16)); // the time at which the boss spawns
    service.update();
    lin.strike(boss->first);
    for (int i = 0; i < 200; ++i) {
        Time::advance(0.1);
        service.update();
    }
    const auto hits = gao.all<_PACKET_BROADCAST_HIT>();
    EXPECT_EQ(hits.at(2)->Victim[1].nTargetID, 0) << "a normal attack has one target";
    EXPECT_TRUE(std::ranges::any_of(hits, [](const auto& hit) { return hit->Victim[1].nDamage > 0; }));
    const auto auras = gao.all<_PACKET_BROADCAST_ADD_AURA>();
    // The first two auras must belong to different sequence ids, since the attack has to affect
    // both players and not one of them twice.
    ASSERT_GE(auras.size(), 2);
    EXPECT_EQ(auras[0]->AuraData.nAuraID, stunned);
    EXPECT_NE(auras[0]->nSequenceID, auras[1]->nSequenceID);
}

TEST(GameServiceWaysTest, CreaturesGoRoundHousesAndPillars)
{
    Time::setFrameStep(0.1);
    const TemporaryFolder folder;
    GameService service{{.data = folder.path, .usesNavmesh = true}};
    struct Obstacle
    {
        int32_t zone;
        float x, z, radius;
    };
    // Start and goal lie on opposite sides of the obstacle, 7 units away in x and 4 in z, so the
    // straight line between them runs through its centre. A path that ignores the obstacle fails
    // the check.
    for (const auto& [zone, x, z, radius] : {Obstacle{101, 86, 113, 2.5f}, {701, 18, 24, 0.5f}}) {
        _VECTOR3 from = service.terrain->onGround(zone, x - 7, z - 4);
        const _VECTOR3 to = service.terrain->onGround(zone, x + 7, z + 4);
        for (const _VECTOR3& corner : service.terrain->findPath(zone, from, to)) {
            // Checks 5 % steps along each leg and not just the corners, since a leg between two
            // valid corners could still cut through the obstacle.
            for (float part = 0; part <= 1; part += 0.05f)
                EXPECT_GT(std::hypot(std::lerp(from.x, corner.x, part) - x, std::lerp(from.z, corner.z, part) - z),
                          radius)
                    << zone;
            from = corner;
        }
        // `from` is the last corner here. Without this check a path that stops in front of the
        // obstacle would pass.
        EXPECT_NEAR(from.x, to.x, 0.5f);
        EXPECT_NEAR(from.z, to.z, 0.5f);
    }
}

TEST(GameServiceWaysTest, ZonesWithTheSameSceneShareANavmesh)
{
    constexpr int32_t raid = 1201, harderRaid = 1202;
    const TemporaryFolder folder;
    GameService service{{.data = folder.path, .usesNavmesh = true}};
    const _VECTOR3 from = service.terrain->entryOf(raid), outside = service.terrain->onGround(raid, 100, 190);
    // This call waits for the navmesh of the first raid. Only then does the path in the other raid
    // show whether it is shared: it has to end short of the goal, which lies outside, without any
    // waiting for a navmesh of its own.
    EXPECT_FALSE(service.terrain->isReachable(raid, outside));
    EXPECT_NE(service.terrain->findPath(harderRaid, from, outside).back().z, outside.z) << "has a navmesh at once";
}

/// The service begins to build the navmeshes of field zones at its first update.
TEST(GameServiceWaysTest, NavmeshesAreReadyWhenPlayersArrive)
{
    constexpr int32_t forest = 102;
    const TemporaryFolder folder;
    // Measures how long the first question about the forest takes on a new service. With a wait of
    // 0 there is no update, so nothing is prepared and the time includes building the navmesh.
    // Otherwise the update starts the building, and the wait gives it time to finish.
    const auto secondsOfArrival = [&](double wait) {
        GameService service{{.data = folder.path, .usesNavmesh = true}};
        const _VECTOR3 outside = service.terrain->onGround(forest, 100, 190);
        if (wait > 0) service.update();
        std::this_thread::sleep_for(std::chrono::duration<double>(wait));
        const double begin = Time::real();
        EXPECT_FALSE(service.terrain->isReachable(forest, outside));
        return Time::real() - begin;
    };
    const double unprepared = secondsOfArrival(0);
    double prepared = unprepared;
    // The wait doubles until the answer comes in a quarter of the time, so that a busy machine
    // gets further chances. If an unprepared arrival takes 0.2 seconds, the waits are 0.4, 0.8,
    // 1.6, 3.2 and 6.4 seconds, and then the loop gives up.
    for (double wait = 2 * unprepared; prepared > unprepared / 4 && wait < 50 * unprepared; wait *= 2)
        prepared = secondsOfArrival(wait);
    EXPECT_LT(prepared, unprepared / 4);
}

/// Terrain::isReachable() waits until the navmesh is built.
TEST(GameServiceWaysTest, DetectsUnreachablePositions)
{
    const TemporaryFolder folder;
    GameService service{{.data = folder.path, .usesNavmesh = true}};
    // Both points have the same x, but the first lies outside the area that can be walked on.
    EXPECT_FALSE(service.terrain->isReachable(102, service.terrain->onGround(102, 100, 190)));
    EXPECT_TRUE(service.terrain->isReachable(102, service.terrain->onGround(102, 100, 60)));
}

TEST_F(GameServiceTest, DeliversWhispersAndZoneChat)
{
    PlainClient lin(service), gao(service);
    lin.play("one", "Lin");
    lin.send(_PACKET_REQUEST_JOIN_ZONE());
    const auto whisper = [&](const char* to) {
        return lin
            .ask<_PACKET_RESPONSE_PLAYER_WHISPER>(
                _PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = to, .szMessage = "psst"})
            ->nReturnCode;
    };
    // Nobody of this name exists yet, so the sender gets an error instead of silence. The same
    // whisper succeeds as soon as Gao has been created.
    EXPECT_EQ(whisper("Gao"), ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
    gao.play("two", "Gao");
    gao.received.clear();
    EXPECT_EQ(whisper("Gao"), 1);
    lin.send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "hello"});
    EXPECT_EQ(lin.all<_PACKET_BROADCAST_PLAYER_CHAT>().size(), 1) << "senders receive their own message";
    ASSERT_EQ(gao.all<_PACKET_BROADCAST_PLAYER_CHAT>().size(), 1)
        << "only the whisper, as Gao has not joined a zone yet";
    EXPECT_EQ(gao.all<_PACKET_BROADCAST_PLAYER_CHAT>()[0]->szMessage, "psst");
}

TEST_F(GameServiceTest, EquipsDrinksAndSellsItems)
{
    PlainClient client(service);
    const auto login = client.play("me", "Lin");
    Player& lin = *service.player("Lin");
    const int32_t weapon = login->UserData.ItemData[0].nSerial;
    const float strength = login->UserData.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX];
    // The server sends new abilities after each change of the equipment. This reads them from the
    // packet, as a client would, and not from the record.
    const auto strengthNow = [&] {
        return client.all<_PACKET_BROADCAST_PLAYER_ABILITY>().at(0)->fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX];
    };
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_ITEM_UNEQUIP>(_PACKET_REQUEST_ITEM_UNEQUIP{.nSerial = weapon})->nReturnCode,
              1);
    EXPECT_LT(strengthNow(), strength);
    const auto equip = [&](eEQUIPSLOT slot, int32_t preset) {
        return client
            .ask<_PACKET_RESPONSE_ITEM_EQUIP>(
                _PACKET_REQUEST_ITEM_EQUIP{.nSerial = weapon, .nEquipPreset = preset, .eEquipSlot = slot})
            ->nReturnCode;
    };
    // A weapon does not fit in the slot for armour, and 3 is no valid preset. Neither attempt may
    // change anything, as the weapon then has to give exactly the old strength in its own slot.
    EXPECT_LT(equip(eEQUIPSLOT::EQUIPSLOT_ARMOR, 0), 0);
    EXPECT_LT(equip(eEQUIPSLOT::EQUIPSLOT_WEAPON, 3), 0);
    EXPECT_EQ(equip(eEQUIPSLOT::EQUIPSLOT_WEAPON, 0), 1);
    EXPECT_EQ(strengthNow(), strength);

    const int32_t tea = lin.give(10002, 5).nSerial, health = lin.point(ePOINT::HP);
    lin.point(ePOINT::HP) -= 30;
    const auto drunk = client.ask<_PACKET_RESPONSE_DRINK_POTION>(_PACKET_REQUEST_DRINK_POTION{.nPotionSerial = tea});
    EXPECT_EQ(drunk->nCount, 4);
    EXPECT_EQ(drunk->nPoint[+ePOINT::HP], health) << "limited to the maximum";

    const int32_t gold = lin.point(ePOINT::GOLD);
    // The request has room for 250 entries, and the unused ones are 0. The lists of serials and
    // counts belong together by position.
    const auto sell = [&](std::array<int32_t, 250> serials, std::array<int32_t, 250> counts) {
        return client.ask<_PACKET_RESPONSE_ITEM_SELL>(_PACKET_REQUEST_ITEM_SELL{.nSerial = serials, .nCount = counts});
    };
    // Four cups are left after drinking one, so five are too many. The next request names the
    // stack twice with four each: every entry would do by itself, but together they are eight, so
    // the counts have to be added up per item.
    EXPECT_LT(sell({tea}, {5})->nReturnCode, 0) << "more than the stack holds";
    EXPECT_LT(sell({tea, tea}, {4, 4})->nReturnCode, 0);
    EXPECT_LT(sell({tea, weapon}, {1, 1})->nReturnCode, 0) << "equipped items cannot be sold";
    // Three cups at 6 gold each bring 18. One cup is left of the four, which also shows that the
    // refused sales have taken none.
    EXPECT_EQ(sell({tea}, {3})->nGold, gold + 18);
    EXPECT_EQ(lin.item(tea).nCount, 1);

    const auto command = [&](const char* text) {
        return client.ask<_PACKET_RESPONSE_COMMAND>(_PACKET_REQUEST_COMMAND{.szCommand = text});
    };
    EXPECT_EQ(command("gold 77")->UserData.nPoint[+ePOINT::GOLD], 77);
    EXPECT_EQ(command("item 4001 3")->nReturnCode, 1);
    // Missing or unreadable numbers, an unknown item and unknown commands must all lead to an
    // error code and not to an exception.
    for (const char* text : {"", "gold", "gold much", "item 99999", "time now", "fly"})
        EXPECT_LT(command(text)->nReturnCode, 0) << text;
}

TEST_F(GameServiceTest, ScriptedRepliesReplaceTheNextAnswers)
{
    PlainClient client(service);
    client.play("me", "Lin");
    // Sends one heartbeat and returns the codes of all replies to it. An empty list means no
    // readable reply, and two entries mean that the reply came twice.
    const auto codes = [&] {
        client.send(_PACKET_REQUEST_HEARTBEAT());
        std::vector<int32_t> all;
        for (const auto& reply : client.all<_PACKET_RESPONSE_HEARTBEAT>()) all.push_back(reply->nReturnCode);
        return all;
    };
    using Codes = std::vector<int32_t>;
    service.script<_PACKET_REQUEST_HEARTBEAT>(refuse(-12));
    EXPECT_EQ(codes(), Codes{-12});
    EXPECT_EQ(codes(), Codes{1}) << "only the next reply is replaced";
    // The script covers this many requests in a row, so both of the next heartbeats stay without a
    // reply.
    service.script<_PACKET_REQUEST_HEARTBEAT>(silent().again(2));
    EXPECT_EQ(codes(), Codes{});
    EXPECT_EQ(codes(), Codes{});
    service.script<_PACKET_REQUEST_HEARTBEAT>(twice());
    EXPECT_EQ(codes(), (Codes{1, 1}));
    service.script<_PACKET_REQUEST_HEARTBEAT>(send(_PACKET_RESPONSE_HEARTBEAT{.nReturnCode = 7}));
    EXPECT_EQ(codes(), Codes{7});
    service.script<_PACKET_REQUEST_HEARTBEAT>(rubbish());
    EXPECT_EQ(codes(), Codes{});
    EXPECT_EQ(codes(), Codes{1}) << "the next frame is found after invalid bytes";
    // Requests are counted and not replies: those without an answer count as well, and the one
    // that was answered twice counts once.
    EXPECT_EQ(service.count<_PACKET_REQUEST_HEARTBEAT>(), 8);

    service.setNow(DateTime(2030, 1, 2, 3, 4, 5));
    // The date is one number made of year, month and day: 2030 * 10000 + 1 * 100 + 2 = 20300102.
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_HEARTBEAT>(_PACKET_REQUEST_HEARTBEAT())->ServerTime.nDate, 20300102);

    service.push(_PACKET_BROADCAST_ERRORCODE{.nErrorCode = -4});
    EXPECT_EQ(client.all<_PACKET_BROADCAST_ERRORCODE>().size(), 1);

    // Web requests are scripted by the name of the action instead of a packet type. The service
    // still records the request itself, so a test can check what the client has sent.
    service.script("nickname", refuse(-152));
    EXPECT_EQ(client.web("nickname", {{"nickname", "Mei"}})["returncode"].toInt(), -152);
    EXPECT_EQ(service.last("nickname")["nickname"].toText(), "Mei");

    // This comes last, as the client has no connection after it.
    service.script<_PACKET_REQUEST_HEARTBEAT>(drop());
    codes();
    EXPECT_FALSE(client.isOpen);
}

TEST_F(GameServiceTest, RefusesRequestsWithoutAHandler)
{
    PlainClient client(service);
    client.play("me", "Lin");
    // The code 0 is not the 1 that stands for success. A client that waits for the reply gets one
    // and does not hang.
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_APPSTORE_PURCHASE>(_PACKET_REQUEST_APPSTORE_PURCHASE())->nReturnCode, 0);
    client.send(_PACKET_REQUEST_PLAYER_COLLECT()); // a request without a reply
    EXPECT_TRUE(client.received.empty());
}

TEST_F(GameServiceTest, ChecksNamesAndRestoresDeletedCharactersOnLogin)
{
    PlainClient client(service);
    const auto player = client.play("me", "Lin")->UserData.dwPlayerID;
    for (const auto& [name, code] : {std::pair("Lin", ErrorCode::ERROR_REGIST_NICKNAME),
                                     std::pair("", ErrorCode::ERROR_REGIST_BANNAME), std::pair("Mei", 1)})
        EXPECT_EQ(client.web("nickname", {{"nickname", name}})["returncode"].toInt(), code) << name;

    // Reads the state as the list of characters shows it: 0 for a normal character, negative for a
    // deleted one.
    const auto state = [&] { return client.web("getplayerlist", {{"accountid", 1}})["players"][0]["state"].toInt(); };
    EXPECT_EQ(client.web("unregistplayer", {{"accountid", 2}, {"playerid", player}})["returncode"].toInt(),
              ErrorCode::ERROR_INVALID_OTP)
        << "another account's character";
    EXPECT_EQ(state(), 0);
    // The connection has to end first, since a character that is in the game cannot be deleted.
    // Web requests still work without it.
    service.disconnect(client.connection);
    client.web("unregistplayer", {{"accountid", 1}, {"playerid", player}});
    EXPECT_LT(state(), 0);
    // Logging in brings the character back. The temporary client is gone at the end of this
    // statement, so the deletion below finds Lin out of the game again.
    PlainClient(service).play("me", "Lin");
    EXPECT_EQ(state(), 0);

    client.web("unregistplayer", {{"accountid", 1}, {"playerid", player}});
    service.dropConnections();
    Time::setFrameStep(0.1);
    // Eight days are longer than the week for which a deleted character is kept. The character
    // then disappears in the update.
    Time::advance(8 * 86400.0);
    service.update();
    EXPECT_EQ(service.player("Lin"), nullptr);
}

/// Given: the first reply was lost, or the request arrived twice.
TEST_F(GameServiceTest, RepeatedCharacterCreationMakesOneCharacter)
{
    PlainClient client(service), other(service);
    const auto signIn = [](PlainClient& who, const char* account) {
        return who.web("login", {{"authtype", 1}, {"account", account}})["accountid"].toInt();
    };
    const int64_t own = signIn(client, "me"), others = signIn(other, "somebody else");
    // Takes the two steps of a client: it asks whether the name is free and then registers the
    // character. It returns the first code that is not 1, so a refusal can come from either step.
    const auto make = [](PlainClient& who, int64_t account, int wclass, int hair) {
        const int64_t code = who.web("nickname", {{"nickname", "Lin"}})["returncode"].toInt();
        if (code != 1) return code;
        return who
            .web("registplayer", {{"accountid", account},
                                  {"nickname", "Lin"},
                                  {"class", wclass},
                                  {"faction", 1},
                                  {"gender", 2},
                                  {"hairstyle", hair}})["returncode"]
            .toInt();
    };
    EXPECT_EQ(make(client, own, 2, 1), 1);
    // The name is taken by now, but by a new character of this account that has the same class.
    // Both steps have to accept it, or a player whose first reply was lost could not go on.
    EXPECT_EQ(make(client, own, 2, 3), 1);
    ASSERT_EQ(service.players(static_cast<int32_t>(own)).size(), 1u);
    EXPECT_EQ(service.player("Lin")->record.nHairStyle, 3) << "the second request changes the appearance";
    EXPECT_EQ(make(client, own, 4, 3), ErrorCode::ERROR_REGIST_NICKNAME)
        << "a different class is a different character";
    EXPECT_EQ(make(other, others, 2, 1), ErrorCode::ERROR_REGIST_NICKNAME);

    const uint32_t lin = service.player("Lin")->record.dwPlayerID;
    const auto remove = [&] {
        return client.web("unregistplayer", {{"accountid", own}, {"playerid", lin}})["returncode"].toInt();
    };
    remove();
    // The deleted character still owns the name, even against its own account. The way back is to
    // log in with it, as the next line does.
    EXPECT_EQ(make(client, own, 2, 1), ErrorCode::ERROR_REGIST_NICKNAME)
        << "deleted characters keep their name for a week";
    client.play("me", "Lin");
    // Lin has been played now, so the same request no longer passes as a repetition of the first
    // one.
    EXPECT_EQ(make(client, own, 2, 1), ErrorCode::ERROR_REGIST_NICKNAME);

    EXPECT_EQ(remove(), ErrorCode::ERROR_LOGIN_ALREADY)
        << "the late request is rejected, as the character is in the game";
    EXPECT_EQ(service.player("Lin")->record.eState, eSTATE::STATE_NORMAL);
    service.disconnect(client.connection);
    EXPECT_EQ(remove(), 1);
}

/// Given: a guest links a Google sign-in that already belongs to another account.
TEST_F(GameServiceTest, LinksASignInUnlessItsAccountWasPlayed)
{
    PlainClient client(service);
    const auto signIn = [&](AuthType type) {
        return client.web("login", {{"authtype", +type}, {"account", "me"}})["accountid"].toInt();
    };
    // The same text gives two accounts, as the kind of sign-in is part of the identity.
    const int64_t google = signIn(AuthType::Google), guest = signIn(AuthType::Device);
    const auto link = [&] {
        return client
            .web("auth", {{"accountid", guest}, {"authtype", +AuthType::Google}, {"account", "me"}})["returncode"]
            .toInt();
    };
    _USER_DATA& mei = service.addPlayer(static_cast<int32_t>(google), "Mei").record;
    mei.nPoint[+ePOINT::LEVEL] = 12; // earlier versions created characters of this level
    // Makes the character look played in one way at a time and expects a refusal each time. The
    // old value is put back afterwards, so that the second round tests the level alone and the
    // character counts as unplayed in the end.
    for (int32_t* const played : {&mei.HonorData.nAttendcount, &mei.nPoint[+ePOINT::LEVEL]}) {
        const int32_t before = std::exchange(*played, 1); // a visit on one day, or level 1
        EXPECT_EQ(link(), ErrorCode::ERROR_REGIST_ACCOUT);
        *played = before;
    }
    for (int i = 0; i < 2; ++i) EXPECT_EQ(link(), 1) << "accepted again, as the first reply may be lost";
    // The sign-in now leads to the guest's account, and the account it had before can no longer be
    // reached with it.
    EXPECT_EQ(signIn(AuthType::Google), guest);
    EXPECT_EQ(service.players(static_cast<int32_t>(google)).size(), 1)
        << "the character is kept, as other players may know it";

    // The unreachable character is in no ranking, and is not suggested as a partner.
    const Player& lin = PlainClient(service).enter("Lin");
    const auto isListed = [&](const char* list, eRANKING_TYPE type) {
        const Json people = client.as(lin).web(list, {{"playerid", lin.record.dwPlayerID}, {"type", +type}});
        return people.text().find("Mei") != std::string::npos;
    };
    // The second round marks the character as played and expects it in both lists. This shows that
    // it was missing in the first round for that reason alone.
    for (const bool wasPlayed : {false, true}) {
        mei.HonorData.nAttendcount = wasPlayed;
        EXPECT_EQ(isListed("playerranking", eRANKING_TYPE::eRANKING_TYPE_LEVEL), wasPlayed);
        EXPECT_EQ(isListed("randomcouple", {}), wasPlayed);
    }
}

/// A character's abilities increase with the levels of all characters of the account, even while the character is offline.
TEST_F(GameServiceTest, OtherCharactersOfTheAccountRaiseAbilities)
{
    PlainClient client(service);
    // All characters belong to the account "Lin". Playing the next one sends the one before it
    // offline, but its record stays in the service, so the reference to it remains usable.
    const auto play = [&](const std::string& name) -> Player& {
        client.play("Lin", name);
        Player& player = *service.player(name);
        client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = player.record.Pos.nZone});
        return player;
    };
    constexpr int32_t muchExperience = 1'000'000;
    Player& lin = play("Lin");
    lin.addExperience(muchExperience);
    const auto health = [&] { return lin.record.fAbility[+eABILITY::HEALTH_POINT]; };
    const float alone = health();
    Player& bao = play("Bao");
    bao.addExperience(muchExperience);
    EXPECT_GT(health(), alone);
    // Without Bao the bonus has to go away completely, so Lin's health is compared with the exact
    // value from before.
    service.removePlayer(bao.record.dwPlayerID);
    EXPECT_EQ(health(), alone);
}

TEST_F(GameServiceTest, FailedSaveCreatesNoCharacterAndFreesItsName)
{
    const auto saved = service.options.data / "players";
    std::filesystem::remove(saved);
    // A folder that is not empty takes the place of the file, so the service cannot write it.
    std::filesystem::create_directories(saved / "in the way");
    PlainClient client(service);
    const auto id = client.web("login", {{"authtype", 1}, {"account", "me"}})["accountid"];
    const auto make = [&](const char* name) { return client.createCharacter(id, name); };
    EXPECT_EQ(make("Lin"), ErrorCode::ERROR_INSERT_FAIL);
    std::filesystem::remove_all(saved);
    // The same name works as soon as saving does. The failed attempt must not have left a
    // character behind that owns it.
    EXPECT_EQ(make("Lin"), 1);

    // The content lacks a potion that new characters receive.
    service.tables.mTableItem.Remove(10001);
    service.tables.mTableItem.SetQueryFunction(nullptr);
    EXPECT_EQ(make("Mei"), ErrorCode::ERROR_TABLE);
    // The creation fails while the character is being equipped. It must not stay in the service
    // half made, with its name taken.
    EXPECT_EQ(service.player("Mei"), nullptr);
}

TEST_F(GameServiceTest, ServesOnlyFilesOfThePatchFolder)
{
    EXPECT_EQ(service.answer({"/Table.db.gz", "host", ""}).status, 200);
    // Common file systems allow 255 bytes for a name. Looking for this one can fail with an error
    // other than "not found", which has to end in a 404 as well.
    const std::string tooLong(300, 'a');
    // The paths with ".." lead out of the folder. "//etc/passwd" is still absolute after its first
    // slash is cut, and std::filesystem::path drops the folder when an absolute path is appended
    // to it. "/" and the empty path name the folder itself, which is no file.
    for (const std::string path :
         {"/../Table.db", "//etc/passwd", "/", "", "/nothing", "/x/../../Table.db", tooLong.c_str()})
        EXPECT_EQ(service.answer({path, "host", ""}).status, 404) << path;
}
