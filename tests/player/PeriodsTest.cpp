/*
 * Checks how the service treats dates when its clock moves: limits per hour or day, mails and
 * deleted players that have run out, and effects that end. Each test changes the service's clock,
 * lets the service run and then looks at it from outside, through packets and web requests of
 * Lin's and Mei's clients. Limits are tested by sending the same requests twice, where the second
 * round must be refused. The last test also saves the data and opens a copy in a second service,
 * to cover time that passes while no service runs.
 */
#include "server/player/Periods.h"
#include "../server/LinAndMei.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Purchases.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/SharedState.h"

namespace server
{
namespace
{
class ServiceDatesTest : public LinAndMei
{
protected:
    const uint32_t linsID = lin.record.dwPlayerID, meisID = mei.record.dwPlayerID;

    // Reply has to be named by the caller, while Request is deduced from the argument. A return
    // code of 1 means accepted.
    template <class Reply, class Request> bool accepts(const Request& request)
    {
        return linsClient.ask<Reply>(request)->nReturnCode == 1;
    }
    bool buys(int32_t goods)
    {
        return accepts<_PACKET_RESPONSE_BUY_ITEM>(_PACKET_REQUEST_BUY_ITEM{.nShopID = goods, .nCount = 1});
    }
    /// Sends several requests that have a rate limit, such as one per day. Returns how many were accepted.
    int doAll()
    {
        constexpr int32_t gift = 3101, friendsGift = 3102, oncePerHour = 2113;
        // Each accepted request adds 1. The sum evaluates all its operands, so a refused request
        // does not keep the others from being sent, as a chain of && would.
        return accepts<_PACKET_RESPONSE_ACHIEVE_DAILY>(_PACKET_REQUEST_ACHIEVE_DAILY()) + buys(gift) +
               buys(friendsGift) + buys(oncePerHour) +
               accepts<_PACKET_RESPONSE_FRIEND_GIFT>(_PACKET_REQUEST_FRIEND_GIFT{.dwFriendID = meisID}) +
               accepts<_PACKET_RESPONSE_COUPLE_HEART>(
                   _PACKET_REQUEST_COUPLE_HEART{.dwPlayerID = linsID, .dwCoupleID = meisID}) +
               (linsClient
                    .web("couplemassage",
                         {{"playerid", linsID}, {"message", "Hi " + std::to_string(++said_)}})["returncode"]
                    .toInt() == 1);
    }

private:
    // Gives each message a new text, "Hi 1" and then "Hi 2", so that a refusal cannot come from a
    // repeated text.
    int said_ = 0;
};
} // namespace

TEST_F(ServiceDatesTest, SettingTheClockBackResetsDailyLimits)
{
    // One achievement, three purchases, one gift to a friend, one heart for the partner and one
    // message to the partner.
    constexpr int all = 7;
    // The relations are written straight into the shared state, because the gift and the heart
    // name Mei as friend and as partner.
    service.sharedState->friendships = {{.players = {linsID, meisID}, .isMutual = true}};
    service.sharedState->couples.bonds = {{.halves = {Bond::Half{.player = linsID}, Bond::Half{.player = meisID}}}};
    const DateTime today = service.now();
    service.setNow(today + TimeSpan::days(154));
    EXPECT_EQ(doAll(), all);
    EXPECT_EQ(doAll(), 0);
    // The accepted requests have left dates 154 days in the future. Unless these are reset, the
    // limits would stay in force until the clock reaches them again.
    service.setNow(today);
    run(1);
    const auto login = linsClient.play("Lin", "Lin");
    const auto& dates = login->UserData.DateTime;
    EXPECT_EQ(dates[+eDATETIME::DATETIME_ACHIEVE].nDate, 0) << "the client would not send the request otherwise";
    EXPECT_EQ(dates[+eDATETIME::DATETIME_SHOP_FREE_PREMIUM].nDate, 0);
    const Json partner = linsClient.web("coupleinfo", {{"playerid", linsID}})["couples"].items()[0];
    // A default DateTime stands for no gift so far.
    EXPECT_EQ(fromJson<DateTime>(partner["gifttime"]), DateTime());
    EXPECT_EQ(doAll(), all);
    EXPECT_EQ(doAll(), 0);
}

/// Hearts must be available again each calendar day, because a daily activity asks for one.
TEST_F(ServiceDatesTest, AllowsOneHeartPerCalendarDay)
{
    service.sharedState->friendships = {{.players = {linsID, meisID}, .isMutual = true}};
    const DateTime today = service.now().date();
    // Hours count from midnight of the first day. Hour 31 is 7:00 on the second day, only 11 hours
    // after the first heart, and is due because the date has changed. Hour 45 is still the second
    // day, and hour 48 begins the third.
    for (const auto& [hour, isDue] : {std::pair(20, true), {23, false}, {24 + 7, true}, {24 + 21, false}, {48, true}}) {
        service.setNow(today + TimeSpan::hours(hour));
        const _PACKET_REQUEST_FRIEND_GIFT heart{.dwFriendID = meisID};
        EXPECT_EQ(accepts<_PACKET_RESPONSE_FRIEND_GIFT>(heart), isDue) << hour;
    }
}

/// Given: the clock was set ahead with /time, and set back again.
TEST_F(ServiceDatesTest, SettingTheClockAheadDeletesNothing)
{
    mei.sendMail({.itemid = 1103, .count = 1});
    const uint32_t yun = service.addPlayer(mei.account, "Yun").record.dwPlayerID;
    const auto mails = [&] {
        const Json reply = meisClient.as(mei).web("loadmail", {{"playerid", meisID}});
        return reply["mails"].items().size();
    };
    const size_t before = mails();
    meisClient.web("unregistplayer", {{"accountid", mei.account}, {"playerid", yun}});
    // Unregistering only marks the record, so the player can still be found and has something to
    // lose when time passes.
    ASSERT_EQ(service.player(yun)->record.eState, eSTATE::STATE_UNREGIST);

    const DateTime today = service.now();
    service.setNow(today + TimeSpan::days(154));
    // The service runs while the clock is ahead, which is when outdated data would be removed. The
    // mails are hidden by then, but must be back once the clock is.
    run(31);
    EXPECT_EQ(mails(), 0);
    service.setNow(today);
    EXPECT_EQ(mails(), before);
    EXPECT_TRUE(service.player(yun));
}

// Sets the clock in its constructor. LastDaysTest names it as the first base, and bases are
// constructed in that order, so the time is in place before the service of the other base starts.
struct TwoDaysBeforeATitleEnds
{
    TwoDaysBeforeATitleEnds() { Time::setUtcNow(DateTime(2099, 9, 29, 12)); }
};
class LastDaysTest : public TwoDaysBeforeATitleEnds, public ServiceDatesTest
{
};

TEST_F(LastDaysTest, ExpiredEffectsLowerTheBattlePower)
{
    constexpr int32_t lotusDream = 5, moonCake = 8205, moonRabbit = 33;
    constexpr int64_t ofLotus = 5, afterwards = 1, ofTitle = 16;
    // Reads the powers by nickname from the ranking, which lists players whether or not they are
    // connected.
    const auto powers = [](PlainClient& client) {
        const Json reply = client.web("playerranking", {{"type", +eRANKING_TYPE::eRANKING_TYPE_BATTLEPOWER}});
        std::map<std::string, int64_t> found;
        for (const Json& row : reply["data"]["ranking"].items())
            found[row["nickname"].toText()] = row["battlepower"].toInt();
        return found;
    };
    for (server::Player* const player : {&lin, &mei}) player->broadcastAbilityUpdate();
    const auto before = powers(linsClient);
    // Compares with the powers from before the effects. Mei counts as offline only after her
    // client is disconnected below; the first call finds both connected.
    const auto are = [&](PlainClient& client, int64_t more) {
        const auto now = powers(client);
        EXPECT_EQ(now.at("Lin") - before.at("Lin"), more) << "online";
        EXPECT_EQ(now.at("Mei") - before.at("Mei"), more) << "offline";
    };
    for (auto& [client, player] : {std::pair(&linsClient, &lin), {&meisClient, &mei}}) {
        player->point(ePOINT::RUBY) = 1;
        client->send(_PACKET_REQUEST_ITEM_USE{.nItemSerial = player->give(moonCake).nSerial, .nCount = 1});
        client->send(_PACKET_REQUEST_TITLE_LEARN{.nTitleID = moonRabbit});
        client->send(_PACKET_REQUEST_BUY_EFFECT{.nEffectID = lotusDream});
    }
    are(linsClient, ofLotus + ofTitle);
    service.disconnect(meisClient.connection);
    // Both players stay at 5 + 16 = 21 through the first run. The second outlasts the temporary
    // part, and 1 + 16 = 17 remain, for the disconnected Mei as well.
    run(330);
    are(linsClient, ofLotus + ofTitle);
    run(61);
    are(linsClient, afterwards + ofTitle);

    // The effects also expire while the service is stopped.
    service.save();
    const TemporaryFolder copy;
    // The first service still exists, so the second one gets its own copy of the saved folder.
    std::filesystem::copy(folder.path, copy.path, std::filesystem::copy_options::recursive);
    // Moves the clock from 29 September to 1 October, past the end of the title. Of the gain only
    // 1 is left.
    Time::advance(2 * 24 * 3600);
    GameService later({.data = copy.path});
    PlainClient linAgain(later);
    linAgain.enter("Lin");
    for (int i = 0; i < 310; ++i) {
        Time::advance(0.1);
        later.update();
    }
    are(linAgain, afterwards);
}
} // namespace server
