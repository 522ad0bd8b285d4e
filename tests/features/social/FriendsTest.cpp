/*
 * Checks the rules of friendship by calling the request functions of FriendItem directly, without
 * opening the friend window. Each test sends a request, lets some time pass, and compares the
 * static lists of UIFriend, the points or the server's mails with what should follow. Callbacks
 * add their results to done, whose order at the end shows which requests worked and that each was
 * reported once.
 */
#include "net/protocol/packets/Friends.h"
#include "../../server/PlainClient.h"
#include "../Playing.h"
#include "features/social/FriendItem.h"
#include "features/social/InterFriend.h"
#include "features/social/UIFriend.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "world/EntityMgr.h"

class FriendsTest : public Playing
{
protected:
    server::PlainClient client{service};
    server::Player& mei = client.enter("Mei");
    const uint32_t own = player.record.dwPlayerID, meisID = mei.record.dwPlayerID;
    std::vector<bool> done; // results of the player's requests
    // Requests made without this callback, as in become(), leave no trace in done.
    const Callback<void(bool)> note = [this](bool hasWorked) { done.push_back(hasWorked); };

    FriendsTest() { MessageBox::Inst(); }

    Json meiAsks(const std::string& action, uint32_t about)
    {
        return client.web(action, {{"playerid", meisID}, {"friendids", "{" + std::to_string(about) + "}"}});
    }
    /// Reloads the friend lists. Returns the number of friends, received requests and sent requests.
    static std::array<size_t, 3> lists()
    {
        EntityMgr::instance()->UpdateFriendList();
        run(0.4); // the first list after a request counts
        const auto& lists = UIFriend::listFriends;
        return {lists[0].size(), lists[1].size(), lists[2].size()};
    }
    using Lists = std::array<size_t, 3>;
    // The invitation needs time to reach the server, because Mei can only accept a request that is
    // already there.
    void become()
    {
        FriendItem::RequestInviteFriend(meisID);
        run(0.2);
        meiAsks("allowfriends", own);
    }
    bool hasBadge()
    {
        // Stays empty until the callback has run, which tells a missing answer from the answer
        // false.
        std::optional<bool> shows;
        InterFriend::CheckBadgePath([&](bool hasNews) { shows = hasNews; });
        EXPECT_TRUE(Pilot::until([&] { return shows.has_value(); }));
        return shows.value_or(false);
    }
};

TEST_F(FriendsTest, RequestMustBeAcceptedByOtherPlayer)
{
    FriendItem::RequestInviteFriend(meisID, note);
    EXPECT_EQ(lists(), (Lists{0, 0, 1}));
    FriendItem::RequestAllowFriend(meisID, note); // only Mei can accept
    EXPECT_EQ(lists(), (Lists{0, 0, 1}));
    ASSERT_TRUE(MessageBox::top());
    EXPECT_EQ(meiAsks("allowfriends", own)["returncode"].toInt(), 1);
    EXPECT_EQ(lists(), (Lists{1, 0, 0}));
    EXPECT_TRUE(EntityMgr::instance()->IsInFriendList(meisID));
    // The lists hold pointers to the base type. The cast is unchecked and fits because list 0
    // holds friends.
    const auto row = std::static_pointer_cast<FriendData>(UIFriend::listFriends[0][0]);
    EXPECT_EQ(row->nickname, "Mei");
    EXPECT_EQ(row->wclass, 2);
    EXPECT_EQ(row->online, 1);

    service.save();
    const TemporaryFolder copy;
    std::filesystem::copy(service.options.data, copy.path, std::filesystem::copy_options::recursive);
    server::GameService again({.data = copy.path});
    EXPECT_EQ(server::PlainClient(again).as(player).web("loadfriend", {{"playerid", own}})["friends"].items().size(),
              1u);

    FriendItem::RequestKickoutFriend(meisID, note);
    EXPECT_EQ(lists(), Lists());
    meiAsks("invitefriends", own);
    EXPECT_EQ(lists(), (Lists{0, 1, 0}));
    EXPECT_TRUE(hasBadge());
    FriendItem::RequestAllowFriend(meisID, note);
    EXPECT_EQ(lists(), (Lists{1, 0, 0}));
    EXPECT_FALSE(hasBadge());
    // In order: the invitation worked, accepting one's own request did not, the removal and
    // accepting Mei's request did.
    EXPECT_EQ(done, (std::vector{true, false, true, true}));
}

TEST_F(FriendsTest, GiftRewardsBothOncePerDay)
{
    service.setNow(DateTime(2030, 5, 4, 12));
    become();
    FriendItem::RequestSocialPointSend(meisID, note);
    run(0.3);
    EXPECT_EQ(user().nPoint[+ePOINT::SOCIALPOINT], 2);
    ASSERT_FALSE(mei.mails.empty());
    EXPECT_TRUE(mei.mails.back().isGift());
    EXPECT_EQ(mei.mails.back().nickname, player.record.szNickName.str());

    meiAsks("kickoutfriends", own); // a new friendship allows no second gift that day
    become();
    FriendItem::RequestSocialPointSend(meisID, note);
    run(0.3);
    ASSERT_TRUE(MessageBox::top());
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.3);
    EXPECT_FALSE(MessageBox::top()) << "one message for one refusal";
    // One minute more than a full day after the first heart, and on the next date.
    service.setNow(DateTime(2030, 5, 5, 12, 1));
    FriendItem::RequestSocialPointSend(meisID, note);
    run(0.3);
    EXPECT_EQ(user().nPoint[+ePOINT::SOCIALPOINT], 4);
    // The scripted reply carries the new total, so the points become 7 and not 4 + 7. Its return
    // code 0 still counts as a failure for the callback.
    service.script<_PACKET_REQUEST_FRIEND_GIFT>(
        server::send(_PACKET_RESPONSE_FRIEND_GIFT{.nReturnCode = 0, .nSocialPoint = 7}));
    FriendItem::RequestSocialPointSend(meisID, note);
    run(0.3);
    EXPECT_EQ(user().nPoint[+ePOINT::SOCIALPOINT], 7);
    EXPECT_EQ(done, (std::vector{true, false, true, false}));
}

TEST_F(FriendsTest, RefusesRequestsAtFriendLimit)
{
    Json friends = Json::array();
    // These 50 friends exist only in the scripted reply, which is enough because the client checks
    // the limit against its own list. The invitation is never sent and the callback never runs.
    for (int id = 1; id <= 50; ++id) friends.add(Json::object({{"playerid", id}, {"state", 1}}));
    service.script("loadfriend", server::send(Json::object({{"friends", friends}}).text()));
    EXPECT_EQ(lists()[0], 50u);
    FriendItem::RequestInviteFriend(meisID, note);
    run(0.3);
    EXPECT_EQ(window<InterMessage>(NGType::Message)->labelMessage->text(), TableHelper::GetString(34));
    EXPECT_TRUE(service.last("invitefriends").isNull());
    EXPECT_TRUE(done.empty());

    // An empty text leaves a row out. The limit 4 counts rows looked at, not ids collected: rows 1
    // to 4 without 2 give three ids, and 5 is not added instead.
    const auto id = [](const BaseData& row) { return row.playerid == 2 ? "" : std::to_string(row.playerid); };
    int32_t count = 0;
    EXPECT_EQ(UIFriend::FindFriendItemString(UIFriend::listFriends[0], 4, id, count), "{1,3,4}");
    EXPECT_EQ(count, 3);
    EXPECT_EQ(UIFriend::FindFriendItemString(UIFriend::listFriends[0], 0, id, count), "");

    int answers = 0;
    // Adds 1 for a full list and 100 for another size, so a sum of 1 proves a single call with all
    // 50 friends.
    const auto hear = [&](const std::vector<uint32_t>& known) { answers += known.size() == 50 ? 1 : 100; };
    service.script("loadfriend", server::drop());
    EntityMgr::instance()->UpdateFriendList(hear);
    run(0.3);
    EXPECT_EQ(answers, 1) << "keeps the known friends without a reply";
}
