/*
 * Checks how the server judges the names of characters and guilds, and what a chat block keeps
 * from the player who set it. The name tests submit spellings by web or packet request and compare
 * the return code, where 1 is acceptance and an ErrorCode value tells the kind of refusal. The
 * block tests let one client act and then count the packets that reached another. Some steps write
 * to player records directly to prepare the next request.
 */
#include "../server/LinAndMei.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "server/features/arena/SingleArena.h"
#include "server/features/arena/TeamArena.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "tables/rows/TextRows.h"

namespace server
{
namespace
{
class NamesTest : public LinAndMei
{
protected:
    // Asks about a name without claiming it: Lin2 gets 1 here and can still be taken by a new
    // character later in the same test.
    int32_t nameCode(const char* name)
    {
        return static_cast<int32_t>(linsClient.web("nickname", {{"nickname", name}})["returncode"].toInt());
    }
    int32_t found(const char* guild)
    {
        mei.point(ePOINT::GOLD) = 9000;
        return meisClient
            .ask<_PACKET_SERVER_CLIENT_REGIST_MUNPA>(_PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = guild})
            ->nReturnCode;
    }
};
} // namespace

TEST_F(NamesTest, RejectsReservedNamesAndThoseThatLookLikeAnother)
{
    constexpr int32_t taken = ErrorCode::ERROR_REGIST_NICKNAME, banned = ErrorCode::ERROR_REGIST_BANNAME;
    PlainClient client(service);
    client.enter("Lin1");
    // An empty text is contained in every string. If the search did not skip this row, even Lin2
    // would be refused.
    service.tables.mTableBannedWord.Add(99'999, {.dwID = 99'999, .dwType = 1}); // without a text
    for (const auto& [name, code] : {std::pair("L\u0456n1", taken),
                                     {"LinI", taken},
                                     {"Lin2", 1},
                                     {"Lin Mei", 1},
                                     {"Lin  Mei", banned},
                                     {"Lin \u3000M", banned},
                                     {"lIN1", taken},
                                     {"mei", taken},
                                     {"Host", banned},
                                     {"H0st", banned},
                                     {"ＧＭ", banned},
                                     {"Sys tem", banned},
                                     {"客服", banned},
                                     {"Ghost", 1},
                                     {"--help", banned},
                                     {"a\u0301\u0302b", 1},
                                     {"a\u0301\u0302\u0303b", banned}})
        EXPECT_EQ(nameCode(name), code) << name;

    // Existing characters with confusable names keep them.
    Player& double_ = service.addPlayer(99, "L\u0456n1");
    // The lookup has to prefer the exact spelling, or a request meant for Lin1 could reach the
    // confusable character.
    EXPECT_NE(&double_, service.player("Lin1"));
    EXPECT_EQ(PlainClient(service).play("again", "Lin2")->nReturnCode, 1);
    const auto reply = linsClient.ask<_PACKET_RESPONSE_CHAT_BLOCK>(
        _PACKET_REQUEST_CHAT_BLOCK{.eChatBlock = eCHATBLOCK::eCHATBLOCK_ADD, .szNickName = "L\u0456n1"});
    EXPECT_EQ(reply->ChatBlock[0].szNickName, "L\u0456n1");

    EXPECT_EQ(found("Cranes"), 1);
    // Mei leaves her guild only in her own record. Cranes still occupies its name, so the
    // lookalike with a Cyrillic letter is refused.
    mei.record.MunpaData = {};
    EXPECT_EQ(found("Cr\u0430nes"), ErrorCode::ERROR_REGIST_MUNPA_NICKNAME);
}

TEST_F(NamesTest, OwnersCanChangeTheCaseOfTheirNames)
{
    constexpr int32_t brush = 6501, taken = ErrorCode::ERROR_REGIST_NICKNAME;
    // The order matters, because an accepted name becomes the current one. The unchanged name Mei
    // is refused, MEI is accepted, and mei is then compared with MEI and accepted as well.
    for (const auto& [name, code] : {std::pair("Mei", taken), {"lin", taken}, {"MEI", 1}, {"mei", 1}}) {
        const _PACKET_REQUEST_NICKNAME_CHANGE request{.nItemSerial = mei.give(brush).nSerial, .szChangeNickName = name};
        EXPECT_EQ(meisClient.ask<_PACKET_RESPONSE_NICKNAME_CHANGE>(request)->nReturnCode, code) << name;
    }

    constexpr int32_t takenByGuild = ErrorCode::ERROR_REGIST_MUNPA_NICKNAME;
    ASSERT_EQ(found("Cranes"), 1);
    mei.point(ePOINT::CASH) = mei.point(ePOINT::RUBY) = 10'000;
    for (const auto& [name, code] :
         {std::pair("Cranes", takenByGuild), {"herons", takenByGuild}, {"CRANES", 1}, {"cranes", 1}})
    {
        const _PACKET_CLIENT_SERVER_MODIFY_MUNPA_NAME request{.dwMunpaID = mei.record.MunpaData.dwMunpaID,
                                                              .szMunpaName = name};
        EXPECT_EQ(meisClient.ask<_PACKET_SERVER_CLIENT_MODIFY_MUNPA_NAME>(request)->nReturnCode, code) << name;
    }
}

TEST_F(NamesTest, ArenaMastersAvoidNamesOfPlayers)
{
    // This is a reference to the live list. The loop ends only because removing a player also
    // takes its id out of the ranking.
    const std::vector<uint32_t>& ranking = service.sharedState->arenas.ranking;
    while (!ranking.empty()) service.removePlayer(ranking.front());
    service.addPlayer(99, "竹葉青");
    // Player 99 already has the name when the masters are created, so none of the 11 ranked
    // players may carry it, and player 99 must not be ranked.
    SingleArena(service).invite();
    EXPECT_EQ(ranking.size(), 11);
    for (const uint32_t id : ranking) EXPECT_NE(service.player(id)->record.szNickName, "竹葉青");
}

/// Tests each request twice: while Lin blocks Mei, and after the block has ended.
TEST_F(NamesTest, BlockedPlayerCannotContactTheBlocker)
{
    const uint32_t lins = lin.record.dwPlayerID, meis = mei.record.dwPlayerID;
    for (Player* player : {&lin, &mei}) teamRecord(*player).nWinCount = TeamArena::soloFights;
    meisClient.send(_PACKET_REQUEST_PARTY_CREATE{});
    meisClient.send(_PACKET_REQUEST_ARENA_PARTY_CREATE{});
    const int32_t speaker = mei.give(5005, 9).nSerial;
    const Json::Members toLin{
        {"playerid", meis}, {"couples", toJson(std::vector{lins})}, {"friendids", std::to_string(lins)}};
    for (const bool isBlocked : {true, false}) {
        SCOPED_TRACE(isBlocked);
        // The entry goes into slot 3 while the test leaves the slots before it alone, so a search
        // that looks at the first slot only would fail.
        if (isBlocked)
            lin.record.ChatBlock[3].szNickName = "Mei";
        else
            lin.record.ChatBlock[3] = {};
        linsClient.received.clear();
        meisClient.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = lins});
        const size_t invitations = linsClient.all<_PACKET_SEND_PARTY_INVITE>().size();
        linsClient.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = service.parties->of(mei)->id, .nAllow = 1});
        meisClient.send(_PACKET_REQUEST_ARENA_PARTY_INVITE{.dwPlayerID = lins});
        meisClient.send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "hey"});
        meisClient.send(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = "Lin", .szMessage = "hey"});
        meisClient.send(_PACKET_REQUEST_USE_SPEAKER{.nItemSerial = speaker, .szMessage = "hey"});
        meisClient.web("invitecouples", toLin);
        meisClient.web("invitefriends", toLin);
        const size_t all = isBlocked ? 0 : 1;
        EXPECT_EQ(invitations, all);
        EXPECT_EQ(linsClient.all<_PACKET_SEND_ARENA_PARTY_INVITE>().size(), all);
        EXPECT_EQ(linsClient.all<_PACKET_BROADCAST_PLAYER_CHAT>().size(), 4 * all)
            << "two messages, and one for each of two requests";
        EXPECT_EQ(linsClient.all<_PACKET_BROADCAST_NOTICE>().size(), all);
        // The lists are read too, because a request from a blocked player must not be stored and
        // turn up later.
        EXPECT_EQ(linsClient.web("recvcouple", {{"playerid", lins}})["couples"].size(), all);
        EXPECT_EQ(linsClient.web("loadfriend", {{"playerid", lins}})["friends"].size(), all);
        // Lets the limit on announcements run out. The test of that limit has a further call
        // accepted after 15 + 40 = 55, so 60 is enough for the next round.
        run(60);
    }
}

TEST_F(NamesTest, BlockAppliesToAllCharactersOfAnAccount)
{
    const auto hears = [&](PlainClient& client, const char* message) {
        linsClient.received.clear();
        client.send(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = "Lin", .szMessage = message});
        return !linsClient.all<_PACKET_BROADCAST_PLAYER_CHAT>().empty();
    };
    // Before exists when the block is set, and After is first played afterwards. Both belong to
    // Mei's account and must be silenced.
    service.addPlayer(mei.account, "Before");
    linsClient.send(_PACKET_REQUEST_CHAT_BLOCK{.eChatBlock = eCHATBLOCK::eCHATBLOCK_ADD, .szNickName = "Mei"});
    PlainClient next(service), other(service);
    for (const char* name : {"Before", "After"}) {
        next.play("Mei", name);
        EXPECT_FALSE(hears(next, "It is me.")) << name;
    }
    // The name in the block entry now belongs to a deleted character, so the block must hold
    // without finding her.
    service.removePlayer(mei.record.dwPlayerID);
    EXPECT_FALSE(hears(next, "And now?")) << "the blocked character is deleted";
    other.enter("Hua");
    EXPECT_TRUE(hears(other, "Hello."));

    service.addPlayer(lin.account, "Own");
    linsClient.send(_PACKET_REQUEST_CHAT_BLOCK{.eChatBlock = eCHATBLOCK::eCHATBLOCK_ADD, .szNickName = "Own"});
    linsClient.send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "Hello."});
    EXPECT_EQ(linsClient.all<_PACKET_BROADCAST_PLAYER_CHAT>().size(), 1) << "players see their own messages";
}

TEST_F(NamesTest, MatchmakingKeepsBlockedPlayersApart)
{
    // Just one side blocks the other, and that has to suffice to keep both apart.
    lin.record.ChatBlock[0].szNickName = "Mei";
    const auto search = [](PlainClient& client) { client.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{}); };
    search(linsClient);
    search(meisClient);
    EXPECT_FALSE(service.parties->of(lin) || service.parties->of(mei));
    PlainClient yunsClient(service);
    const Player& yun = yunsClient.enter("Yun");
    search(yunsClient);
    ASSERT_TRUE(service.parties->of(yun));
    // Two players without a party would compare equal, so this also requires that one of them was
    // matched.
    EXPECT_NE(service.parties->of(lin), service.parties->of(mei));
}

TEST_F(NamesTest, LimitsTheRateOfAnnouncements)
{
    const int32_t speaker = mei.give(5005, 9).nSerial;
    const auto call = [&] {
        return meisClient
            .ask<_PACKET_RESPONSE_USE_SPEAKER>(
                _PACKET_REQUEST_USE_SPEAKER{.nItemSerial = speaker, .szMessage = "Everybody come to the bridge!"})
            ->nReturnCode;
    };
    EXPECT_EQ(call(), 1);
    run(15);
    EXPECT_EQ(call(), ErrorCode::ERROR_VERSION_WAITING);
    // Nine minus one: the refused call must not use up a speaker.
    EXPECT_EQ(mei.item(speaker).nCount, 8);
    run(40);
    EXPECT_EQ(call(), 1);
}
} // namespace server
