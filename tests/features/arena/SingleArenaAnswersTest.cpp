/*
 * Checks how the game service answers requests for the single arena, from rankings and results to
 * prices, pets and presets. The fixture runs a GameService on a temporary folder and talks to it
 * through plain clients. A fight takes a fixed course: challenge() enters the arena, finish() lets
 * time pass and reports the result, and leave() returns to zone 101 before the next challenge. The
 * tests compare the answers with the state of the service, which they also read and change
 * directly.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "engine/Time.h"
#include "features/arena/ArenaPlayer.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/Creatures.h"
#include "server/features/arena/SingleArena.h"
#include "server/features/arena/TeamArena.h"
#include "server/SharedState.h"

namespace server
{
namespace
{
/// Fixture with Lin, a character of level 20, and with requests for the single arena.
class SingleArenaTest : public testing::Test
{
protected:
    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    PlainClient client{service}, other{service};
    Player& lin = client.enter("Lin");

    SingleArenaTest()
    {
        Time::setFrameStep(0.1);
        lin.point(ePOINT::LEVEL) = 20;
        lin.updateAbilities();
    }

    Json ask(const std::string& action)
    {
        return client.web(action, {{"playerid", lin.record.dwPlayerID}, {"arenatype", 9}})["data"];
    }
    /// Returns the player id at the position `rank` of the ranking, counted from 1.
    uint32_t master(size_t rank)
    {
        // The ranking is requested anew at each call, so the same rank can give another id after a
        // fight.
        return static_cast<uint32_t>(ask("arenaranking").items()[rank - 1]["playerid"].toInt());
    }
    int32_t challenge(uint32_t opponent) { return client.challenge(lin, opponent); }
    // The clock moves before the result is sent, because the service judges a victory by the
    // length of the fight.
    Held<_PACKET_REPONSE_ARENA_RESULT> finish(bool hasWon, double seconds = 60)
    {
        Time::advance(seconds);
        return client.ask<_PACKET_REPONSE_ARENA_RESULT>(_PACKET_REQUEST_ARENA_RESULT{.nWin = hasWon});
    }
    void leave()
    {
        client.send(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = 101});
        client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = 101});
    }
};
} // namespace

TEST_F(SingleArenaTest, MastersUseTheFirstSkillOfTheirClass)
{
    for (const uint32_t id : service.sharedState->arenas.ranking) {
        const _USER_DATA& master = service.player(id)->record;
        // Dividing by 100 drops the last two digits, which hold the level. For class 1, the skill
        // 1010101 becomes 10101, which is 1 * 10,000 + 101.
        const int32_t first = +master.eClass * 10'000 + 101; // without the level
        EXPECT_EQ(master.DeckData[0].nEquipSkill[0] / 100, first) << master.szNickName.view();
    }
}

TEST_F(SingleArenaTest, VictoryTakesTheRankOfABetterOpponent)
{
    Player& mei = other.enter("Mei");
    mei.point(ePOINT::LEVEL) = 12;
    EXPECT_EQ(finish(true)->nReturnCode, ErrorCode::ERROR_CONDITION); // without a challenge
    // Both ids are read before the fight. Victory puts Lin at rank 3, so the former third must be
    // found at rank 4 and the former fourth at rank 5.
    const uint32_t third = master(3), fourth = master(4);
    const auto opponents = ask("arenalist").items();
    EXPECT_TRUE(std::ranges::any_of(
        opponents, [&](const Json& each) { return each["playerid"].toInt() == mei.record.dwPlayerID; }));

    ASSERT_EQ(challenge(third), 1);
    EXPECT_EQ(lin.record.Pos.nZone, 901);
    const auto won = finish(true);
    EXPECT_EQ(won->ArenaData.nRanking, 3);
    EXPECT_EQ(won->ArenaData.nChallengeCount, 1);
    // The first result stands: a second report, here even a defeat, is answered with the same win
    // count and adds no loss.
    EXPECT_EQ(finish(false)->ArenaData.nWinCount, 1); // repeated result of the same fight
    EXPECT_EQ(arenaRecord(lin, eZONETYPE::ZONETYPE_ARENA).nLoseCount, 0);
    EXPECT_EQ(master(4), third);
    EXPECT_EQ(master(5), fourth);
    leave();

    ASSERT_EQ(challenge(master(1)), 1);
    EXPECT_EQ(finish(false)->ArenaData.nRanking, 3);
    EXPECT_EQ(lin.record.HonorData.nArenacount, 2);
    EXPECT_EQ(lin.record.HonorData.nArenawinstraight, 1) << "the longest winning streak";
    leave();
    const auto log = ask("arenalog").items();
    ASSERT_EQ(log.size(), 2u);
    // The oldest fight comes first. Lin had no rank before it, which is sent as 0.
    EXPECT_EQ(log[0]["ranking"].toInt(), 0);
    EXPECT_EQ(log[0]["postranking"].toInt(), 3);

    // The loser of a rank is notified.
    other.challenge(mei, master(2));
    client.received.clear();
    // Mei has only level 12, and victories over much stronger opponents are refused. With Lin's
    // abilities, hers is plausible.
    mei.record.fAbility = lin.record.fAbility;
    Time::advance(60);
    other.send(_PACKET_REQUEST_ARENA_RESULT{.nWin = 1});
    ASSERT_EQ(client.all<_PACKET_BROADCAST_DAILY_INFO>().size(), 1u);
    const auto& records = client.all<_PACKET_BROADCAST_DAILY_INFO>()[0]->ArenaData;
    // Mei takes rank 2, so the former second moves to 3, and Lin from 3 to 4.
    EXPECT_EQ(std::ranges::find(records, +eZONETYPE::ZONETYPE_ARENA, &_ARENA_DATA::nArenaType)->nRanking, 4);
}

/// Each query would create an arena record, and there is room for six.
TEST_F(SingleArenaTest, RejectsRankingsOfUnknownArenas)
{
    const auto rank = [&](int32_t arena) {
        return client.web("arenaranking", {{"playerid", lin.record.dwPlayerID}, {"arenatype", arena}});
    };
    teamRecord(lin).nWinCount = 1;
    // Serves as a marker that has to survive ten queries, four more than there are places for
    // arena records.
    lin.record.ShopData[0] = {.nShopID = 7, .nCount = 1};
    for (int32_t arena = 100; arena < 110; ++arena)
        EXPECT_EQ(rank(arena)["returncode"].toInt(), ErrorCode::ERROR_CONDITION) << arena;
    EXPECT_EQ(lin.record.ShopData[0].nShopID, 7) << "overwritten by too many arena records";
    for (const auto arena : {eZONETYPE::ZONETYPE_ARENA, eZONETYPE::ZONETYPE_ARENA_3VS3})
        EXPECT_FALSE(rank(+arena)["data"].items().empty());
}

/// The service keeps a player's last hundred challenges, or the whole winning streak if that is longer.
TEST_F(SingleArenaTest, KeepsTheLastHundredFights)
{
    // These victories are planted directly, which saves playing them. One more makes a streak of
    // 151, so a running streak must not be cut at 100. The defeat after it ends the streak, and
    // the log shrinks to a hundred.
    service.sharedState->arenas.singleFights.assign(
        150, {.playerid = static_cast<int32_t>(lin.record.dwPlayerID), .win = 1});
    ASSERT_EQ(challenge(master(3)), 1);
    finish(true);
    EXPECT_EQ(lin.record.HonorData.nArenawinstraight, 151);
    leave();
    ASSERT_EQ(challenge(master(1)), 1);
    finish(false);
    EXPECT_EQ(ask("arenalog").items().size(), 100u);
}

/// The client calculates the fight. The service rejects victories that are too fast, or against much stronger opponents.
TEST_F(SingleArenaTest, RejectsImplausibleVictories)
{
    constexpr int32_t refused = ErrorCode::ERROR_CONDITION;
    // Level 20 beats rank 7 in 30 seconds, but not in 4. At level 10, even 170 seconds do not make
    // a victory over rank 1 plausible. The five rows just use up the free challenges of a day; a
    // sixth would cost rubies.
    const struct
    {
        int32_t level;
        size_t rank;
        double seconds;
        int32_t code;
    } cases[] = {{20, 12, 0, refused}, {45, 12, 10, 1}, {20, 7, 4, refused}, {20, 7, 30, 1}, {10, 1, 170, refused}};
    for (const auto& [level, rank, seconds, code] : cases) {
        SCOPED_TRACE(testing::Message() << "level " << level << ", rank " << rank << ", " << seconds << " s");
        lin.point(ePOINT::LEVEL) = level;
        lin.updateAbilities();
        const int32_t before = arenaRecord(lin, eZONETYPE::ZONETYPE_ARENA).nWinCount;
        // The opponent is read from the current ranking, where Lin moves to rank 12 and later to
        // 7. The order of the cases matters: none may pick the rank that Lin holds by then.
        ASSERT_EQ(challenge(service.sharedState->arenas.ranking.at(rank - 1)), 1);
        EXPECT_EQ(finish(true, seconds)->nReturnCode, code);
        EXPECT_EQ(arenaRecord(lin, eZONETYPE::ZONETYPE_ARENA).nWinCount, before + (code == 1));
        leave();
    }
}

TEST_F(SingleArenaTest, FiveChallengesADayAreFree)
{
    // After five free challenges the prices are 10, 20, 30 and 40 rubies, so 145 falls to 135,
    // 115, 85 and 45. The tenth costs 50: the remaining 45 are too few and stay untouched.
    lin.point(ePOINT::RUBY) = 145;
    const uint32_t opponent = master(12);
    std::vector<int32_t> codes, rubies;
    for (int i = 0; i < 10; ++i) {
        codes.push_back(challenge(opponent));
        rubies.push_back(lin.point(ePOINT::RUBY));
        leave();
    }
    EXPECT_EQ(rubies, std::vector({145, 145, 145, 145, 145, 135, 115, 85, 45, 45}));
    EXPECT_EQ(codes.back(), ErrorCode::ERROR_NEED_RUBY);
    // With 50 rubies the tenth challenge succeeds, since the refused attempt was not counted. The
    // eleventh fails at the daily limit, which has its own code.
    lin.point(ePOINT::RUBY) = 50;
    EXPECT_EQ(challenge(opponent), 1);
    EXPECT_EQ(finish(true)->nReturnCode, 1);
    leave();
    EXPECT_EQ(challenge(opponent), ErrorCode::ERROR_ARENA_CHALLENGE_OVER);

    const size_t mails = lin.mails.size();
    service.setNow(service.now() + TimeSpan::days(1));
    other.enter("Lin");
    EXPECT_EQ(lin.mails.size(), mails + 2); // for the rank, and for the grade
    EXPECT_EQ(arenaRecord(lin, eZONETYPE::ZONETYPE_ARENA).nChallengeCount, 0);
}

/// A disconnect on the way to the arena does not use up a challenge.
TEST_F(SingleArenaTest, ChallengeCountsOnceTheFightStarts)
{
    _ARENA_DATA& record = arenaRecord(lin, eZONETYPE::ZONETYPE_ARENA);
    // With seven challenges used, the next one is the eighth and costs 30, all that Lin has. A
    // challenge counted too early would show in both numbers.
    record.nChallengeCount = 7;
    lin.point(ePOINT::RUBY) = 30;
    const uint32_t opponent = master(12);
    const auto meet = [&](uint32_t fighter) { client.web("loadplayerinfoarena", {{"playerid", fighter}}); };
    // The fight starts once the profiles of both fighters were requested in the arena. Each round
    // asks for just one of them there, so the result is refused. After leave(), requests for both
    // must not count either.
    for (const uint32_t known : {lin.record.dwPlayerID, opponent}) {
        client.send(_PACKET_REQUEST_ENTER_ARENA{.nDuelPlayerID = static_cast<int32_t>(opponent), .nZoneID = 901});
        meet(known);
        EXPECT_EQ(finish(true)->nReturnCode, ErrorCode::ERROR_CONDITION);
        leave();
        meet(lin.record.dwPlayerID); // a request for the profile alone does not start the fight
        meet(opponent);
        EXPECT_EQ(record.nChallengeCount, 7);
        EXPECT_EQ(lin.point(ePOINT::RUBY), 30);
    }
    challenge(opponent);
    meet(opponent); // a repeated request
    EXPECT_EQ(record.nChallengeCount, 8);
    EXPECT_EQ(lin.point(ePOINT::RUBY), 0);
}

TEST_F(SingleArenaTest, MigratesPendingRequestsToArenaMasters)
{
    const uint32_t thunder = service.player("Silent Thunder")->record.dwPlayerID;
    // Both entries are saved as open requests. When a service loads them, the one to the arena
    // master becomes a friendship, and the one to Mei stays open.
    service.sharedState->friendships = {{.players = {lin.record.dwPlayerID, thunder}},
                                        {.players = {lin.record.dwPlayerID, other.enter("Mei").record.dwPlayerID}}};
    service.save();
    const TemporaryFolder copy;
    // The second service works on a copy, because the first one still runs on its own folder.
    // `copy` is declared before `again`, so the folder outlives the service that uses it.
    std::filesystem::copy(folder.path, copy.path, std::filesystem::copy_options::recursive);
    GameService again({.data = copy.path});
    const auto isFriend = [&](const char* name) {
        return again.sharedState->areFriends(*again.player("Lin"), *again.player(name));
    };
    EXPECT_TRUE(isFriend("Silent Thunder"));
    EXPECT_FALSE(isFriend("Mei"));
}

TEST_F(SingleArenaTest, AcceptsOnlyOwnedFightingPets)
{
    const auto choose = [&](int32_t pet) {
        return client.ask<_PACKET_RESPONSE_ARENA_PET>(_PACKET_REQUEST_ARENA_PET{.nPetID = pet})->nReturnCode;
    };
    constexpr int32_t fox = 5010, horse = 5020, nobodys = 5040;
    // Without a pet in the deck, the fox in the profile below can only come from the arena choice.
    // It also has to survive the two refused requests.
    lin.record.DeckData[0].nEquipPet = {};
    EXPECT_EQ(choose(fox), 1);
    EXPECT_EQ(choose(horse), ErrorCode::ERROR_CONDITION);
    EXPECT_EQ(choose(nobodys), ErrorCode::ERROR_CONDITION);
    const Json profile = client.web("loadplayerinfoarena", {{"playerid", lin.record.dwPlayerID}});
    EXPECT_EQ(profile["equippet0"].items()[0].toInt(), fox);
}

/// The arena preset changes a character's equipment in the arena, but not the guild name and title.
TEST_F(SingleArenaTest, ArenaUsesTheSelectedPreset)
{
    const auto profile = [&] {
        const Json all = client.web("loadplayerinfoarena", {{"playerid", lin.record.dwPlayerID}});
        ArenaPlayer player;
        fromJson(all, player);
        return player;
    };
    const auto powerInList = [&] {
        const Json list = other.web("arenalist", {{"playerid", service.player("Mei")->record.dwPlayerID}})["data"];
        for (const Json& each : list.items())
            if (each["playerid"].toInt() == lin.record.dwPlayerID)
                return static_cast<float>(each["battlepower"].toDouble());
        return 0.0f;
    };
    other.enter("Mei").point(ePOINT::LEVEL) = 12;
    // Taken while the first preset is worn, as reference values for the arena after the change to
    // the empty one.
    const float health = lin.record.fAbility[+eABILITY::HEALTH_POINT],
                power = lin.record.fAbility[+eABILITY::BATTLE_POWER];
    const auto wear = [&](int32_t preset) {
        client.ask<_PACKET_RESPONSE_DECK_PRESET_CHANGE>(_PACKET_REQUEST_DECK_PRESET_CHANGE{.nPreset = preset});
    };
    wear(1); // an empty preset
    ASSERT_LT(lin.record.fAbility[+eABILITY::BATTLE_POWER], power);
    EXPECT_EQ(profile().arenadeckpreset, 1) << "no arena preset selected";
    EXPECT_EQ(powerInList(), lin.record.fAbility[+eABILITY::BATTLE_POWER]);
    client.ask<_PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET>(_PACKET_REQUEST_SELECT_ARENA_DECK_PRESET{.nSelectPreset = 0});
    // Lin still wears preset 1, but the arena shows the health and power of preset 0.
    EXPECT_EQ(profile().arenadeckpreset, 0);
    EXPECT_EQ(profile().ability.at(+eABILITY::HEALTH_POINT), health);
    EXPECT_EQ(powerInList(), power);

    EXPECT_TRUE(profile().munpa.empty());
    lin.record.MunpaData.dwMunpaID = 7;
    lin.record.MunpaData.szMunpaName = "Cranes";
    lin.record.szNickNameColor = "FFD200";
    const auto shown = profile().GetCreatureInfo();
    EXPECT_EQ(shown->szMunpaName.view(), "Cranes");
    EXPECT_EQ(shown->szNickNameColor.view(), "FFD200");
    EXPECT_EQ(shown->nTitleID, lin.title());
}
} // namespace server
