/*
 * Runs couple requests through a GameService with PlainClient players and checks return codes,
 * notices, mails and stored state. A couple starts as a proposal, becomes a bond when the other
 * player accepts it, and ends by consent or after a waiting time. Some tests walk that whole path,
 * others write proposals or bonds straight into sharedState to start from a known point. Time
 * limits are tested by moving the clock, so each test depends on the order of its requests and
 * clock steps.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "engine/Time.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "server/SharedState.h"

namespace server
{
namespace
{
// Reply comes first because it must be named by the caller, while Request is deduced from the
// argument. A result of 1 is success in these tests; other values are compared with ErrorCode
// constants.
template <class Reply, class Request> int32_t ask(PlainClient& client, const Request& request)
{
    return client.ask<Reply>(request)->nReturnCode;
}

// The client must belong to the player given as from. Swapping both IDs sends the partner's heart,
// which is not a repeat of the first one.
int32_t sendHeart(PlainClient& client, uint32_t from, uint32_t to)
{
    return ask<_PACKET_RESPONSE_COUPLE_HEART>(client,
                                              _PACKET_REQUEST_COUPLE_HEART{.dwPlayerID = from, .dwCoupleID = to});
}
} // namespace

// Runs two services one after the other on the same folder. The inner block ends the first before
// the second starts, so the bond and hearts checked afterwards must have been stored there.
TEST(CoupleAnswersTest, KeepsHeartsOfACoupleUntilBothAgreeToPart)
{
    // Declared before both services, so it is destroyed after them and the folder outlives its
    // users.
    const TemporaryFolder folder;
    // Kept outside the inner block because the second service is queried with the same IDs, so
    // entering by the same name has to lead to the same player.
    uint32_t lin = 0, mei = 0;
    {
        GameService service({.data = folder.path});
        PlainClient hers(service), his(service);
        mei = hers.enter("Mei").record.dwPlayerID;
        lin = his.enter("Lin").record.dwPlayerID;
        // The sending player's ID stands first and the partner's second, as in the other accept
        // and break-up packets here.
        const _PACKET_REQUEST_COUPLE_ALLOW accept{.dwPlayerID = {mei, lin}};
        EXPECT_EQ(ask<_PACKET_RESPONSE_COUPLE_ALLOW>(hers, accept), ErrorCode::ERROR_COUPLE_INVITE_NOT_EXIST);
        EXPECT_EQ(sendHeart(his, lin, mei), ErrorCode::ERROR_INVALID_COUPLE);
        // The list also holds Lin's own ID and 99, which the test gives to nobody. Mei's
        // acceptance on the next line shows that such entries do not spoil the valid one.
        his.web("invitecouples", {{"playerid", lin}, {"couples", toJson(std::vector{mei, lin, 99u})}});
        EXPECT_EQ(ask<_PACKET_RESPONSE_COUPLE_ALLOW>(hers, accept), 1);
        EXPECT_EQ(his.all<_PACKET_SEND_COUPLE_ALLOW>().size(), 1u);
        EXPECT_EQ(sendHeart(his, lin, mei), 1);
        EXPECT_EQ(sendHeart(his, lin, mei), ErrorCode::ERROR_NEED_TIME) << "one heart a day";
        // The daily limit counts per sender: Mei's heart still passes after Lin's second was
        // refused.
        EXPECT_EQ(sendHeart(hers, mei, lin), 1);
    }
    GameService service({.data = folder.path});
    PlainClient hers(service), his(service);
    hers.enter("Mei");
    his.enter("Lin");
    // Two hearts were accepted, one in each direction, but a query for one playerid returns one of
    // them.
    const auto hearts = his.web("couplehearlist", {{"playerid", mei}})["heart"];
    EXPECT_EQ(hearts.size(), 1u);
    PlainClient another(service);
    another.enter("Gao");
    EXPECT_EQ(another.web("couplehearlist", {{"playerid", mei}})["heart"].size(), 0u)
        << "only the couple can read its hearts";
    const _PACKET_REQUEST_COUPLE_BREAKUP part{.dwPlayerID = {lin, mei}};
    EXPECT_EQ(ask<_PACKET_RESPONSE_COUPLE_BREAKUP>(his, part), ErrorCode::ERROR_COUPLE_STAYS) << "Mei has not agreed";
    // Lin's refused attempt did not count as a wish to part, so this is the first request and
    // returns 1. When the partner has already asked, CoupleTest expects 2.
    EXPECT_EQ(hers.web("couplebreak", {{"playerid", mei}})["returncode"].toInt(), 1);
    EXPECT_EQ(ask<_PACKET_RESPONSE_COUPLE_BREAKUP>(his, part), 1);
    EXPECT_EQ(hers.all<_PACKET_SEND_COUPLE_BREAKUP>().size(), 1u);
    EXPECT_EQ(hers.web("coupleinfo", {{"playerid", mei}})["couples"].size(), 0u);
}

// Mei asks alone and Lin never answers. The limit is checked on both sides: 71 hours are too few,
// and one more hour makes 72, exactly three days, which is enough.
TEST(CoupleAnswersTest, AllowsPartingThreeDaysAfterTheRequest)
{
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient hers(service), his(service);
    Player &mei = hers.enter("Mei"), &lin = his.enter("Lin");
    const uint32_t meis = mei.record.dwPlayerID, lins = lin.record.dwPlayerID;
    // Lin is half 0 and Mei half 1. The wishes lambda relies on this order when it returns the
    // flags as a pair.
    service.sharedState->couples.bonds.push_back({.halves = {{{.player = lins}, {.player = meis}}}});
    const auto part = [&] {
        return ask<_PACKET_RESPONSE_COUPLE_BREAKUP>(hers, _PACKET_REQUEST_COUPLE_BREAKUP{.dwPlayerID = {meis, lins}});
    };
    /// Returns the separation flags of Lin and Mei, as the client receives them.
    const auto wishes = [](PlainClient& client, uint32_t player) {
        const Json couple = client.web("coupleinfo", {{"playerid", player}})["couples"];
        return std::pair(couple[0]["breakup"].toInt(), couple[1]["breakup"].toInt());
    };
    // Mails are counted from here, so any that Lin got on entering do not matter.
    const size_t mails = lin.mails.size();
    for (int times = 0; times < 2; ++times) hers.web("couplebreak", {{"playerid", meis}});
    // A fatal check, because back() on the next line needs a mail in the list.
    ASSERT_EQ(lin.mails.size(), mails + 1) << "one mail for repeated requests";
    EXPECT_EQ(lin.mails.back().nickname, "Mei");
    service.setNow(service.now() + TimeSpan::hours(71));
    EXPECT_EQ(part(), ErrorCode::ERROR_COUPLE_STAYS);
    EXPECT_EQ(wishes(hers, meis), std::pair(int64_t(0), int64_t(1)));

    service.setNow(service.now() + TimeSpan::hours(1));
    // Lin's flag now reads 1 for Mei although he never asked, while his own view still shows 0.
    // The flags therefore depend on who requests them.
    EXPECT_EQ(wishes(hers, meis), std::pair(int64_t(1), int64_t(1))) << "her client can offer to part";
    EXPECT_EQ(wishes(his, lins), std::pair(int64_t(0), int64_t(1))) << "Lin has not asked to part";
    EXPECT_EQ(part(), 1);
    EXPECT_EQ(his.all<_PACKET_SEND_COUPLE_BREAKUP>().size(), 1u);
    // One mail came with the request and one with the separation.
    EXPECT_EQ(lin.mails.size(), mails + 2) << "Lin may be offline";
}

// Lin tries to part, not Mei: had her request survived the heart, it would count as consent and
// his packet would return 1.
TEST(CoupleAnswersTest, SendingAHeartWithdrawsTheRequestToPart)
{
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient hers(service), his(service);
    const uint32_t mei = hers.enter("Mei").record.dwPlayerID, lin = his.enter("Lin").record.dwPlayerID;
    service.sharedState->couples.bonds.push_back({.halves = {{{.player = lin}, {.player = mei}}}});
    hers.web("couplebreak", {{"playerid", mei}});
    EXPECT_EQ(sendHeart(hers, mei, lin), 1);
    EXPECT_EQ(his.web("couplehearlist", {{"playerid", lin}})["heart"].size(), 1u);
    // Crossing into a new year matters for the last check: taken as a day of the new year, the
    // heart's date has not come yet.
    service.setNow(DateTime(service.now().year() + 1, 1, 1));
    EXPECT_EQ(ask<_PACKET_RESPONSE_COUPLE_BREAKUP>(his, _PACKET_REQUEST_COUPLE_BREAKUP{.dwPlayerID = {lin, mei}}),
              ErrorCode::ERROR_COUPLE_STAYS);
    EXPECT_EQ(his.web("couplehearlist", {{"playerid", lin}})["heart"].size(), 0u)
        << "the heart's date is in the future";
}

/// After a lost reply, the player can send the message again.
TEST(CoupleAnswersTest, RepeatedMessageIsAcceptedOnce)
{
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient hers(service), his(service);
    const uint32_t mei = hers.enter("Mei").record.dwPlayerID, lin = his.enter("Lin").record.dwPlayerID;
    service.sharedState->couples.bonds.push_back({.halves = {{{.player = lin}, {.player = mei}}}});
    const auto say = [&](const char* message) {
        return his.web("couplemassage", {{"playerid", lin}, {"message", message}});
    };
    const Json first = say("Good night");
    service.setNow(service.now() + TimeSpan::seconds(5));
    // Compares the whole reply, including messagetime. A repeat must return the time of the first
    // message, not that of five seconds later.
    EXPECT_EQ(say("Good night").text(), first.text());
    EXPECT_EQ(say("Good morning")["returncode"].toInt(), ErrorCode::ERROR_CONDITION) << "one message in ten minutes";
    // The clock is now 10 minutes and 5 seconds past the first message, so the same text counts as
    // new and gets another time.
    service.setNow(service.now() + TimeSpan::minutes(10));
    EXPECT_NE(say("Good night")["messagetime"].text(), first["messagetime"].text()) << "sent as a new message";
}

/// Each wedding brings gifts by mail.
TEST(CoupleAnswersTest, LimitsWeddingsPerDay)
{
    Time::setFrameStep(0.1);
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient hers(service), his(service), gaos(service);
    Player &mei = hers.enter("Mei"), &lin = his.enter("Lin"), &gao = gaos.enter("Gao");
    // Clears old bonds and leaves a single proposal, so that an existing couple cannot be the
    // reason for a refusal. The client must belong to the player given as to, who accepts.
    const auto marries = [&](Player& from, PlainClient& client, const Player& to) {
        service.sharedState->couples.bonds.clear();
        service.sharedState->couples.proposals = {{from.record.dwPlayerID, to.record.dwPlayerID}};
        return ask<_PACKET_RESPONSE_COUPLE_ALLOW>(
            client, _PACKET_REQUEST_COUPLE_ALLOW{.dwPlayerID = {to.record.dwPlayerID, from.record.dwPlayerID}});
    };
    const size_t mails = lin.mails.size();
    for (const int32_t code : {1, 1, 1, ErrorCode::ERROR_NEED_TIME}) EXPECT_EQ(marries(lin, hers, mei), code);
    // Three weddings brought three mails; the refused fourth brought none.
    EXPECT_EQ(lin.mails.size(), mails + 3);
    // Another partner does not get Lin around his limit. Gao's three refused attempts must not use
    // up Gao's own weddings, which the wedding with Hua confirms.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(marries(lin, gaos, gao), ErrorCode::ERROR_NEED_TIME);
    PlainClient huas(service);
    Player& hua = huas.enter("Hua");
    EXPECT_EQ(marries(hua, gaos, gao), 1) << "the limit counts for Lin, not for Gao";
    Time::advance(86400);
    EXPECT_EQ(marries(lin, hers, mei), 1);
}

TEST(CoupleAnswersTest, PartyShowsTheChannelAfterATeleport)
{
    constexpr int32_t forest = 102, otherChannel = 2;
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient hers(service), his(service);
    Player &mei = hers.enter("Mei"), &lin = his.enter("Lin");
    const uint32_t meisID = mei.record.dwPlayerID, linsID = lin.record.dwPlayerID;
    his.web("invitecouples", {{"playerid", linsID}, {"couples", toJson(std::vector{meisID})}});
    ASSERT_EQ(ask<_PACKET_RESPONSE_COUPLE_ALLOW>(hers, _PACKET_REQUEST_COUPLE_ALLOW{.dwPlayerID = {meisID, linsID}}),
              1);
    // Mei first changes the zone, then joins it, then switches the channel, so she differs from
    // Lin in both when he follows her.
    hers.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = forest});
    hers.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = forest});
    hers.send(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = otherChannel});
    // The party has to exist before the teleport, as the last check reads the newest party update.
    // Lin has just created it, so he is member 0.
    his.send(_PACKET_REQUEST_PARTY_CREATE{});
    EXPECT_EQ(ask<_PACKET_RESPONSE_COUPLE_TELEPORT>(his, _PACKET_REQUEST_COUPLE_TELEPORT{.dwCoupleID = meisID}), 1);
    EXPECT_EQ(lin.channel, otherChannel);
    EXPECT_EQ(his.all<_PACKET_BROADCAST_PARTY_UPDATE>().back()->PartyInfo.PartyMember[0].PCInfo.nChannelID,
              otherChannel);
}
} // namespace server
