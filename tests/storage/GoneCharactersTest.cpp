/*
 * Checks what is left of characters that are deleted or stay away: couples, parties, guilds, chat
 * blocks and ids. The tests start from Lin and Mei of the base class, and move the clock by days
 * instead of waiting. remove takes a character through the whole deletion, after which references
 * to that player must not be used. The guild tests look at the grades on both sides of a limit
 * between 13 and 15 days, and the id tests start further services on saved data.
 */
#include "../server/EarlierData.h"
#include "../server/LinAndMei.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"

namespace server
{
namespace
{
/// Fixture for tests of deleted and inactive characters.
class GoneCharactersTest : public LinAndMei
{
protected:
    /// Requests the deletion of the character, and waits until it takes effect.
    void remove(PlainClient& client, const Player& player)
    {
        // Copied first, since the player no longer exists at the check below.
        const uint32_t id = player.record.dwPlayerID;
        service.disconnect(client.connection);
        client.as(player).web("unregistplayer", {{"accountid", player.account}, {"playerid", id}});
        // The deletion is not immediate. The days let its delay run out, and the run after them
        // gives the service time to carry it out.
        passDays(8);
        run(31);
        // A failed ASSERT returns only from this helper, and the test itself goes on.
        ASSERT_FALSE(service.player(id));
    }
    void passDays(int days)
    {
        // One jump of the clock; the run after it lets the service act on the new time.
        Time::advance(days * 86400.0);
        run(2);
    }
    /// Creates a guild that players can join without approval.
    Guild& found(PlainClient& client, Player& master)
    {
        master.point(ePOINT::GOLD) = 9000;
        client.send(_PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = "Cranes", .nJoinType = 1});
        return Guilds::of(service).guilds.back();
    }
    // Looks the character up anew at each call, and also works for those who are offline.
    eMUNPAGRADE grade(const char* name) { return service.player(name)->record.MunpaMemberData.eMunpaGrade; }
    // Called with a name that no character has yet, so the id is newly assigned. The service is a
    // parameter, as the tests compare several.
    static uint32_t numberOf(GameService& service, const char* name)
    {
        PlainClient client(service);
        return client.enter(name).record.dwPlayerID;
    }
};
} // namespace

TEST_F(GoneCharactersTest, DeletionEndsCouplePartyAndGuild)
{
    const uint32_t gone = mei.record.dwPlayerID;
    // Both register a guild in this test, Mei now and Lin at the end, so both get gold first.
    mei.point(ePOINT::GOLD) = lin.point(ePOINT::GOLD) = 9000;
    meisClient.send(_PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = "Cranes"});
    Guilds& guilds = Guilds::of(service);
    linsClient.send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = guilds.last});
    ASSERT_EQ(lin.record.MunpaMemberData.eMunpaGrade, eMUNPAGRADE::eMUNPAGRADE_AWAITER);
    // Puts Mei's id on the guild's list, which must not keep it after the deletion.
    guilds.guilds[0].wanted = {{.player = gone}};
    service.parties->join(service.parties->create(mei, 0), lin);

    const auto strength = [this] { return lin.record.fAbility; };
    const auto alone = strength();
    // Mei's proposal is put in place directly, and Lin's consent then makes the bond.
    service.sharedState->couples.proposals = {{gone, lin.record.dwPlayerID}};
    linsClient.send(_PACKET_REQUEST_COUPLE_ALLOW{.dwPlayerID = {lin.record.dwPlayerID, gone}});
    // Raises the bond far enough for a bonus. The assertion below makes sure of it, as otherwise
    // the comparison after the deletion would prove nothing.
    for (Bond::Half& half : service.sharedState->couples.bonds.at(0).halves) half.points = 100'000;
    lin.updateAbilities();
    ASSERT_NE(strength(), alone);

    // Only what arrives from here on counts, so the one breakup message must come from the
    // deletion.
    linsClient.received.clear();
    remove(meisClient, mei);
    EXPECT_EQ(service.parties->of(lin)->members, std::vector{lin.record.dwPlayerID});
    EXPECT_EQ(strength(), alone) << "the couple's bonus has ended";
    EXPECT_EQ(linsClient.all<_PACKET_SEND_COUPLE_BREAKUP>().size(), 1);
    EXPECT_TRUE(guilds.guilds[0].wanted.empty());
    const auto reply =
        linsClient.ask<_PACKET_SERVER_CLIENT_REGIST_MUNPA>(_PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = "Cranes"});
    EXPECT_EQ(reply->nReturnCode, 1) << "the guild has ended with its master, and with it Lin's application";
}

TEST_F(GoneCharactersTest, InactiveOrDeletedGuildMasterIsReplaced)
{
    using enum eMUNPAGRADE;
    PlainClient gaosClient(service), huasClient(service);
    Player &gao = gaosClient.enter("Gao"), &hua = huasClient.enter("Hua");
    Guild& guild = found(meisClient, mei);
    for (PlainClient* const each : {&linsClient, &gaosClient, &huasClient})
        each->send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = guild.id});
    // The grades are set directly. Lin stays an ordinary member, and comes after the seniors in
    // the succession.
    for (const Player* const elder : {&gao, &hua}) guild.find(elder->record.dwPlayerID)->grade = eMUNPAGRADE_SENIOR;

    // All members were inactive. The master is not the first to return.
    for (const PlainClient* const client : {&linsClient, &meisClient, &gaosClient, &huasClient})
        service.disconnect(client->connection);
    passDays(20);
    PlainClient huasNext(service), linsNext(service);
    huasNext.enter("Hua");
    linsNext.enter("Lin");
    // Mei has been away for 20 days, but so had the others until now, so she is not replaced yet.
    run(2);
    EXPECT_EQ(grade("Mei"), eMUNPAGRADE_MASTER);

    // Hua is the only senior member that was online since.
    passDays(13);
    EXPECT_EQ(grade("Mei"), eMUNPAGRADE_MASTER);
    // 13 days after Hua's return were too few, and 13 + 2 = 15 are enough.
    passDays(2);
    EXPECT_EQ(grade("Mei"), eMUNPAGRADE_NORMAL);
    EXPECT_EQ(grade("Hua"), eMUNPAGRADE_MASTER);
    EXPECT_EQ(guild.log.back().type, +eMUNPA_LOG::MUNPA_LOG_AUTO_DELEGATE);
    EXPECT_EQ(guild.log.back().values, std::vector<std::string>{"Hua"});

    // After Hua's deletion, the active member becomes master, as the other senior member is inactive.
    remove(huasNext, *service.player("Hua"));
    // Gao is a senior, but has been away for 20 + 15 + 8 = 43 days, while Lin has stayed online
    // since returning.
    EXPECT_EQ(grade("Lin"), eMUNPAGRADE_MASTER);
    EXPECT_EQ(guild.log.back().type, +eMUNPA_LOG::MUNPA_LOG_DELEGATE);
}

TEST_F(GoneCharactersTest, GuildKeepsItsMasterWhileAllMembersAreInactive)
{
    using enum eMUNPAGRADE;
    const Guild& guild = found(meisClient, mei);
    linsClient.send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = guild.id});
    service.disconnect(meisClient.connection);
    passDays(2);
    service.disconnect(linsClient.connection);
    // Mei has now been away for 15 days and Lin for 13.
    passDays(13);
    EXPECT_EQ(grade("Mei"), eMUNPAGRADE_MASTER) << "no member is active";
    PlainClient linsNext(service);
    linsNext.enter("Lin");
    run(2);
    EXPECT_EQ(grade("Mei"), eMUNPAGRADE_MASTER) << "no member was active";

    // Lin leaves again. Other players are active, and one of them joins.
    passDays(2);
    service.disconnect(linsNext.connection);
    PlainClient gaosClient(service);
    gaosClient.enter("Gao");
    // Mei has now been away for 15 + 2 + 13 = 30 days. Gao was online all the time, but is not a
    // member yet.
    passDays(13);
    gaosClient.send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = guild.id});
    // Checks right after joining and two days later; the days that Gao played before joining do
    // not count.
    for (const int days : {0, 2}) {
        passDays(days);
        EXPECT_EQ(grade("Gao"), eMUNPAGRADE_NORMAL);
        EXPECT_EQ(grade("Mei"), eMUNPAGRADE_MASTER) << "the only active member has just joined";
    }
    // Makes 2 + 13 = 15 days in the guild.
    passDays(13);
    EXPECT_EQ(grade("Gao"), eMUNPAGRADE_MASTER) << "the new member has been in the guild for long enough";
}

/// Chat blocks refer to characters by name.
TEST_F(GoneCharactersTest, BlockFollowsARenamedCharacterAndEndsWithIt)
{
    const auto blocked = [this] { return lin.record.ChatBlock[0].szNickName.str(); };
    linsClient.send(_PACKET_REQUEST_CHAT_BLOCK{.szNickName = "Mei"});
    ASSERT_EQ(blocked(), "Mei");
    constexpr int32_t brush = 6501;
    // The request names an item by its serial, so Mei is given a brush first.
    meisClient.send(_PACKET_REQUEST_NICKNAME_CHANGE{.nItemSerial = mei.give(brush).nSerial, .szChangeNickName = "Hua"});
    EXPECT_EQ(blocked(), "Hua");
    linsClient.received.clear();
    meisClient.send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "It is me."});
    meisClient.send(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = "Lin", .szMessage = "Me again."});
    EXPECT_TRUE(linsClient.all<_PACKET_BROADCAST_PLAYER_CHAT>().empty()) << "Lin's client still has the old name";
    remove(meisClient, mei);
    EXPECT_EQ(blocked(), "") << "another character may take the name";
}

/// Remaining references to a deleted character must not point to a new character.
TEST_F(GoneCharactersTest, IdsOfDeletedCharactersAreNotReused)
{
    const uint32_t gone = mei.record.dwPlayerID;
    remove(meisClient, mei);
    const TemporaryFolder killed;
    service.save(); // ends a running save before the copy
    copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
    EXPECT_GT(numberOf(service, "Gao"), gone);
    // The copy was taken while the first service still ran, so the last id must already be in the
    // saved data.
    GameService again({.data = killed.path});
    EXPECT_GT(numberOf(again, "Gao"), gone);
}

/// Earlier versions did not save the last character id that was assigned.
TEST_F(GoneCharactersTest, AvoidsIdsDeletedByEarlierVersions)
{
    constexpr uint32_t gone = 1500;
    const std::string before = gunzip(playersWithoutVersion());
    Json saved = Json::parseBson({reinterpret_cast<const uint8_t*>(before.data()), before.size()});
    // The heart is the trace that the deleted character 1500 leaves in the old data. New ids must
    // lie above it.
    saved.set("hearts", Json::array({toJson(Heart{.from = gone, .to = 1001})}));
    const auto bytes = saved.bson();
    const TemporaryFolder data;
    SafeFile file(data.path / "players");
    file.write(gzip({reinterpret_cast<const char*>(bytes.data()), bytes.size()}));
    file.commit();
    uint32_t first = 0;
    {
        // Hides the service of the fixture, which has another folder.
        GameService service({.data = data.path});
        first = numberOf(service, "Hua");
        EXPECT_GT(first, gone);
    }
    GameService service({.data = data.path});
    // The last id is saved by now: if Hua got 1501, Bo gets 1502.
    EXPECT_EQ(numberOf(service, "Bo"), first + 1);
}
} // namespace server
