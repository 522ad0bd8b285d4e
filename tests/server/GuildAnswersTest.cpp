/*
 * Checks which return codes guild requests get, who may read a guild's lists, and what is left of
 * a guild when the service starts again. The helpers each send one packet through a PlainClient
 * and hand back the code of its only reply. Service and clients share one process, so a reply is
 * there as soon as the request is sent. The players that enter() returns are the service's own,
 * which lets the tests set gold and read records beside the answers.
 */
#include "../engine/TemporaryFolder.h"
#include "engine/Time.h"
#include "net/protocol/packets/Guild.h"
#include "PlainClient.h"

using namespace server;

namespace
{
// Asks to found a guild of this name, not to find one. Returns 1 on success, otherwise an error
// code.
int32_t found(PlainClient& client, const std::string& name)
{
    return client.ask<_PACKET_SERVER_CLIENT_REGIST_MUNPA>(_PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = name})
        ->nReturnCode;
}
int32_t join(PlainClient& client, uint32_t guild)
{
    return client.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = guild})
        ->nReturnCode;
}
// Serves for members and for those who still wait to be let in.
int32_t remove(PlainClient& client, const Player& player)
{
    return client
        .ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(
            _PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.nMemberID = static_cast<int32_t>(player.record.dwPlayerID)})
        ->nReturnCode;
}
int32_t allow(PlainClient& client, const Player& player)
{
    return client
        .ask<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>(
            _PACKET_CLIENT_SERVER_ALLOW_MUNPA{.nMemberID = player.record.dwPlayerID})
        ->nReturnCode;
}
} // namespace

TEST(GuildAnswersTest, WhoMayDoWhatInAGuildThatIsKept)
{
    const TemporaryFolder folder;
    uint32_t guild = 0;
    {
        // This block ends the first service before another one opens the same folder, so the
        // checks below it read what was stored. The clients are declared after the service and go
        // first, because their destructors still disconnect from it.
        GameService service({.data = folder.path});
        PlainClient hers(service), his(service), third(service);
        Player &mei = hers.enter("Mei"), &lin = his.enter("Lin"), &gao = third.enter("Gao");
        EXPECT_EQ(found(hers, "Cranes"), ErrorCode::ERROR_NEED_GOLD);
        mei.point(ePOINT::GOLD) = lin.point(ePOINT::GOLD) = 9000;
        EXPECT_EQ(found(hers, "  "), ErrorCode::ERROR_REGIST_MUNPA_BANNAME);
        EXPECT_EQ(found(hers, "Red Gate"), ErrorCode::ERROR_REGIST_MUNPA_NICKNAME);
        EXPECT_EQ(found(hers, "Cranes"), 1);
        EXPECT_EQ(found(hers, "Herons2"), ErrorCode::ERROR_MUNPA_JOIN_ALREADY);
        guild = mei.record.MunpaData.dwMunpaID;

        EXPECT_EQ(join(his, 99), ErrorCode::ERROR_MUNPA_JOIN_NOT_EXIST);
        // 1 means only that the request was taken: both now wait for Mei's decision.
        for (PlainClient* const each : {&his, &third}) EXPECT_EQ(join(*each, guild), 1);
        EXPECT_EQ(join(his, guild), ErrorCode::ERROR_MUNPA_JOIN_ALREADY);
        EXPECT_EQ(allow(his, lin), ErrorCode::ERROR_MUNPA_NOT_MUNPAMASTER) << "nobody lets himself in";
        EXPECT_EQ(allow(hers, lin), 1);
        EXPECT_EQ(remove(his, gao), ErrorCode::ERROR_MUNPA_NOT_MUNPAMASTER);
        // Gao was never let in, so this turns down a request. His guild number goes back to 0.
        EXPECT_EQ(remove(hers, gao), 1);
        EXPECT_EQ(remove(hers, mei), ErrorCode::ERROR_CONDITION) << "somebody has to lead it";
        EXPECT_EQ(gao.record.MunpaData.dwMunpaID, 0u);
    }
    GameService service({.data = folder.path});
    PlainClient client(service);
    client.enter("Gao");
    EXPECT_EQ(client.web("munpa", {{"munpaid", guild}})["munpamaster"].toText(), "Mei");
    EXPECT_EQ(client.web("checkmunpamembers", {{"munpaid", guild}})["returncode"].toInt(), 2);
    // An empty name finds every guild: Cranes, and three that nobody in this test has founded.
    EXPECT_EQ(client.web("findmunpas", {{"munpaname", ""}})["munpas"].size(), 4u);
    // Without a match, the reply holds a text where the list would be.
    EXPECT_TRUE(client.web("findmunpas", {{"munpaname", "?"}})["munpas"].isText());
}

TEST(GuildAnswersTest, VillagersLetInWhoWaits)
{
    Time::setFrameStep(0.1);
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient client(service);
    const Player& player = client.enter("Lin");
    EXPECT_EQ(join(client, 2), 1);
    // This update leaves him waiting, so nobody is let in at once.
    service.update();
    EXPECT_EQ(player.record.MunpaMemberData.eMunpaGrade, eMUNPAGRADE::eMUNPAGRADE_AWAITER);
    // Both clocks move before he is let in: the service's time by two minutes, the engine's by 1.1
    // seconds.
    service.setNow(service.now() + TimeSpan::minutes(2));
    Time::advance(1.1);
    service.update();
    EXPECT_EQ(player.record.MunpaMemberData.eMunpaGrade, eMUNPAGRADE::eMUNPAGRADE_NORMAL);
}

TEST(GuildAnswersTest, OnlyItsMembersReadItsLists)
{
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient hers(service), his(service), third(service);
    Player& mei = hers.enter("Mei");
    const Player &lin = his.enter("Lin"), &gao = third.enter("Gao");
    mei.point(ePOINT::GOLD) = 9000;
    ASSERT_EQ(found(hers, "Cranes"), 1);
    const uint32_t guild = mei.record.MunpaData.dwMunpaID;
    for (PlainClient* const each : {&his, &third}) ASSERT_EQ(join(*each, guild), 1);
    ASSERT_EQ(allow(hers, lin), 1);
    const Json::Members request{{"munpaid", guild}, {"state", 0}, {"count", 10}};
    // One flag for each list, true if the client may read it. Gao is the only one who waits, hence
    // the size of 1. Comparing the whole array shows in a failure which list differs.
    const auto lists = [&](PlainClient& client) {
        return std::array{client.web("munpaawaitors", request)["munpamembers"].size() == 1,
                          client.web("munpalog", request)["log"].size() > 0,
                          client.web("munpastoragelog", request)["returncode"].toInt() == 1,
                          client.web("munpawantedplayers", request)["returncode"].isObject(),
                          client.web("munpaenemyranking", request)["returncode"].isObject()};
    };
    for (PlainClient* const each : {&hers, &his}) EXPECT_EQ(lists(*each), (std::array{true, true, true, true, true}));
    EXPECT_EQ(lists(third), (std::array{false, false, false, false, false})) << "he only wants to be let in";
    // His client's window opens only with this one, which members of other guilds read, too.
    EXPECT_EQ(third.web("munpamembers", request)["munpamembers"].size(), 3u);
    // Whoever waits already carries the guild's number, so the number alone does not make him a
    // member.
    EXPECT_NE(gao.record.MunpaData.dwMunpaID, 0u);
}
