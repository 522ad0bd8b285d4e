/*
 * Drives the friend window with taps and button paths, then compares its rows, toasts and message
 * boxes with what a server in the same process holds. The usual pattern is to put friendships,
 * mails or kills into the server's records, open the window, turn to a tab so that its list is
 * loaded, and act on a row. A second player, Mei, acts through a plain client, so the server can
 * change behind a list that is already on screen. Replies can be scripted, dropped, delayed or
 * reordered, which has to be set up before the request is sent.
 */
#include "../../world/InZone.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterFriend.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "player/CharacterScope.h"
#include "player/User.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"

// Members are initialised in the order of their declaration: Mei enters through client, and the
// ids are read from the records of both players. So client has to stay above mei, and mei above
// the ids.
class FriendWindowTest : public Playing
{
protected:
    server::PlainClient client{service};
    server::Player& mei = client.enter("Mei");
    const uint32_t own = player.record.dwPlayerID, meisID = mei.record.dwPlayerID;

    FriendWindowTest() { MessageBox::Inst(); }

    // Lets 0.3 seconds pass so that the first list is in before a test reads its rows. That is
    // enough only without a lag, which is why service.lag is raised after the window is open.
    Ref<UIFriend> open()
    {
        Pilot::openWindow("Friend");
        run(0.3);
        return window<InterFriend>(NGType::Friend)->uiFriend;
    }
    // Adds no waiting of its own, so with a lag the caller has to run() before the rows show the
    // reply. To load the current tab again, tests turn to another tab and back.
    static void turnTo(const Ref<UIFriend>& friends, UIFriend::Tab tab) { tap(friends->toggleTab[tab]); }
    // Collects the rows on screen, not the whole list, because the container reuses its rows and
    // inactive ones are skipped. Call it again after a change, since a row kept from before may
    // stand for another entry.
    static std::vector<Ref<FriendItem>> rows(const Ref<UIFriend>& friends)
    {
        std::vector<Ref<FriendItem>> rows;
        friends->uiReuseContainer->GetData([&](int32_t, const Ref<GameObject>& row) {
            if (row->isActive()) rows.push_back(row->get<FriendItem>());
        });
        return rows;
    }
    // Puts a space after each name, so one friend gives "Mei " and an empty list gives "". The
    // order on screen is part of the comparison.
    static std::string names(const Ref<UIFriend>& friends)
    {
        std::string names;
        for (const auto& row : rows(friends)) names += row->labelName->text() + " ";
        return names;
    }
    static std::string toast() { return window<InterMessage>(NGType::Message)->labelMessage->text(); }
    // A wrong text fails the test, but EXPECT_EQ goes on and the box is still closed.
    static void close(const std::string& notice)
    {
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), notice);
        Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.5);
    }
    // Confirms a question with the second button; close() uses the first. A removal is requested
    // only after this.
    static void agree()
    {
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(0.5);
    }
    // Acts for Mei without touching the window, which goes on showing its old list. The ids travel
    // as a list in braces: id 12 becomes "{12}".
    Json meiAsks(const std::string& action, uint32_t about)
    {
        return client.web(action, {{"playerid", meisID}, {"friendids", "{" + std::to_string(about) + "}"}});
    }
    // Writes a finished friendship straight into the server's records. The window is not told, so
    // the entry appears with the next load. Without isMutual the same record is an open request
    // from the first player to the second.
    void befriend(uint32_t other)
    {
        service.sharedState->friendships.push_back({.players = {own, other}, .isMutual = true});
    }
};

TEST_F(FriendWindowTest, AllowsNewHeartsAfterMidnight)
{
    befriend(meisID);
    const auto friends = open();
    turnTo(friends, UIFriend::Friends);
    tap(rows(friends)[0]->uiButtonSend);
    // Has to hold first, otherwise the last check would pass even if the button had never been
    // switched off.
    ASSERT_FALSE(rows(friends)[0]->uiButtonSend->isEnabled());
    service.setNow(service.now() + TimeSpan::hours(13));
    // A little more than a minute passes without a tap or a change of tab, so the window itself
    // has to notice the new day.
    run(61);
    EXPECT_TRUE(rows(friends)[0]->uiButtonSend->isEnabled());
}

TEST_F(FriendWindowTest, TakesAllHeartsOfAFriend)
{
    befriend(meisID);
    // Three mails with one heart each from the same sender give 1 + 1 + 1 = 3 points. A button
    // that took one mail per friend would stop at 1.
    for (int days = 0; days < 3; ++days)
        player.sendMail({.type = +eREWARDTYPE::REWARDTYPE_SOCIALPOINT,
                         .itemid = 5,
                         .count = 1,
                         .nickname = "Mei",
                         .senderid = meisID});
    const auto friends = open();
    turnTo(friends, UIFriend::Friends);
    Pilot::press("InterFriend.uiFriend.friends.take");
    run(1);
    EXPECT_EQ(user().nPoint[+ePOINT::SOCIALPOINT], 3);
    EXPECT_FALSE(friends->spriteReceiveMail->object()->isActive());
}

TEST_F(FriendWindowTest, FindsFriendAndExchangesHearts)
{
    // checkmail must find nothing further down, so mails the character already has are removed
    // first.
    player.mails.clear();
    Pilot::openWindow("FriendList");
    Pilot::press("InterFriendList.btnFriend");
    run(0.5);
    const auto friends = window<InterFriend>(NGType::Friend)->uiFriend;
    EXPECT_EQ(friends->labelEmptyMessage->text(), "You have no friends yet. Ask somebody!");
    turnTo(friends, UIFriend::Found);
    Pilot::press("InterFriend.uiFriend.found.find");
    run(0.3);
    EXPECT_TRUE(service.last("findfriend").isNull()) << "no search text";
    EXPECT_FALSE(friends->labelEmptyMessage->isActive()) << "no search yet";
    friends->uiInput->setText("mEi "); // phone keyboards add spaces
    Pilot::press("InterFriend.uiFriend.found.find");
    run(0.3);
    ASSERT_EQ(names(friends), "Mei ");
    tap(rows(friends)[0]->uiButtonRequest);
    EXPECT_EQ(toast(), "You have asked Mei to be your friend.");
    // The row stays in the search result; its disabled button shows that the request is out.
    ASSERT_EQ(names(friends), "Mei ");
    EXPECT_FALSE(rows(friends)[0]->uiButtonRequest->isEnabled());

    EXPECT_EQ(meiAsks("allowfriends", own)["returncode"].toInt(), 1);
    turnTo(friends, UIFriend::Friends);
    ASSERT_EQ(names(friends), "Mei ");
    EXPECT_FALSE(rows(friends)[0]->uiButtonGet->isEnabled());
    tap(rows(friends)[0]->uiButtonSend);
    EXPECT_EQ(toast(), "Mei gets a heart, and you get 2 friendship points.");
    EXPECT_FALSE(rows(friends)[0]->uiButtonSend->isEnabled());
    EXPECT_FALSE(friends->spriteSendGift->object()->isActive());

    // Mei's heart goes out through her own client, so the row on screen does not know of it until
    // the list is loaded again.
    client.send(_PACKET_REQUEST_FRIEND_GIFT{.dwFriendID = own});
    server::PlainClient asPlayer(service);
    asPlayer.as(player);
    const auto hasNewMail = [&] { return asPlayer.web("checkmail", {{"playerid", own}})["returncode"].toInt() == 1; };
    EXPECT_FALSE(hasNewMail()) << "hearts are not shown in the mail";
    // A mail with another item and no sender, as a contrast: it makes checkmail return 1 where the
    // heart did not.
    player.sendMail({.itemid = 2, .count = 5});
    for (const auto tab : {UIFriend::HaveAsked, UIFriend::Friends}) turnTo(friends, tab);
    EXPECT_TRUE(hasNewMail()) << "new mail";
    EXPECT_TRUE(friends->spriteReceiveMail->object()->isActive());
    tap(rows(friends)[0]->uiButtonGet);
    EXPECT_EQ(toast(), "You got 1 friendship point from Mei.");
    // 2 points for the heart sent plus 1 for the heart taken.
    EXPECT_EQ(user().nPoint[+ePOINT::SOCIALPOINT], 3);
    EXPECT_FALSE(rows(friends)[0]->uiButtonGet->isEnabled());

    tap(rows(friends)[0]->uiButtonRemove);
    // The tap has only opened the question. The request leaves with agree(), so the refusal can
    // still be scripted here.
    service.script("kickoutfriends", server::send(R"({"returncode": -6})"));
    agree();
    EXPECT_EQ(names(friends), "Mei ") << "request was refused";
    close("You do not meet the conditions.");
    tap(rows(friends)[0]->uiButtonRemove);
    // Arrives while the question is open, so the server holds one unread heart at the moment of
    // the removal.
    player.sendMail({.itemid = 5, .count = 1, .nickname = "Mei", .senderid = meisID});
    const auto newHearts = [&] { return asPlayer.web("checkfriendmail", {{"playerid", own}})["returncode"].toInt(); };
    EXPECT_EQ(newHearts(), 1);
    agree();
    EXPECT_EQ(names(friends), "");
    EXPECT_FALSE(EntityMgr::instance()->IsInFriendList(meisID));
    EXPECT_EQ(newHearts(), 0) << "hearts of removed friends expire";
}

TEST_F(FriendWindowTest, KeepsNpcFriendsButSuggestsNone)
{
    constexpr int32_t greetingsToAll = 11003;
    const uint32_t heron = service.GameService::player("The Heron")->record.dwPlayerID;
    player.mails.clear();
    const auto friends = open();
    turnTo(friends, UIFriend::Suggested);
    EXPECT_EQ(names(friends), "Mei ");
    turnTo(friends, UIFriend::Found);
    friends->uiInput->setText("Heron");
    Pilot::press("InterFriend.uiFriend.found.find");
    run(0.3);
    EXPECT_EQ(names(friends), "");
    // The search is not the only barrier: the server also refuses a direct invitation to the NPC.
    EXPECT_NE(meiAsks("invitefriends", heron)["returncode"].toInt(), 1);

    befriend(heron); // possible in an earlier version
    turnTo(friends, UIFriend::Friends);
    ASSERT_EQ(names(friends), "The Heron ");
    EXPECT_EQ(rows(friends)[0]->labelLasttime->text(), "Arena master");
    tap(rows(friends)[0]->uiButtonSend);
    EXPECT_EQ(std::ranges::find(player.record.QuestData, greetingsToAll, &_QUEST_DATA::nQuestID)->eQuestState,
              eQUESTSTATE::QUESTSTATE_REWARD);
    // No step of the test sends a heart for the NPC. The one taken after this reload comes from
    // the server's side.
    for (const auto tab : {UIFriend::HaveAsked, UIFriend::Friends}) turnTo(friends, tab);
    tap(rows(friends)[0]->uiButtonGet);
    EXPECT_EQ(toast(), "You got 1 friendship point from The Heron.");

    // Rankings and suggestions of players do not list NPCs.
    constexpr int32_t level = +eRANKING_TYPE::eRANKING_TYPE_LEVEL, power = +eRANKING_TYPE::eRANKING_TYPE_BATTLEPOWER;
    for (const auto& [list, type] : {std::pair("randomcouple", 0), {"playerranking", level}, {"playerranking", power}})
    {
        const std::string people = client.web(list, {{"playerid", meisID}, {"type", type}}).text();
        // The player's name has to be there, because an empty or failed answer would not contain
        // the NPC either. Mei asks, so the player is one of the others.
        EXPECT_NE(people.find(player.record.szNickName.str()), std::string::npos) << people;
        EXPECT_EQ(people.find("The Heron"), std::string::npos) << people;
    }
}

TEST_F(FriendWindowTest, KeepsKnownListsUntilReplyArrives)
{
    // Removes the characters without isPerson, so that Mei is the only one left to suggest once
    // Gao and Qing are friends.
    for (const server::Character* other : service.everybody())
        if (!other->isPerson) service.removePlayer(other->id);
    for (const char* name : {"Gao", "Qing"}) befriend(service.addPlayer(7, name).record.dwPlayerID);
    service.GameService::player("Qing")->point(ePOINT::LEVEL) = 9;
    player.sendMail({.itemid = 5,
                     .count = 1,
                     .nickname = "Gao",
                     .senderid = service.GameService::player("Gao")->record.dwPlayerID});
    // Has to be set before open(), which asks for the mails too. Losing that reply must not hold
    // back the names.
    service.script("loadmail", server::drop());
    const auto friends = open();
    EXPECT_EQ(names(friends), "Qing Gao ") << "no reply for the mail";
    Pilot::press("InterFriend.uiFriend.friends.level");
    run(0.2);
    EXPECT_EQ(names(friends), "Gao Qing ");

    // From here on replies come late, so those for tabs already left arrive after another tab was
    // chosen. Once they are all in, only the list of the last tab may be on screen.
    service.lag = 1;
    for (const auto tab : {UIFriend::Suggested, UIFriend::HaveAsked, UIFriend::Suggested}) turnTo(friends, tab);
    run(4);
    EXPECT_EQ(names(friends), "Mei ");
    tap(rows(friends)[0]->uiButtonRequest);
    turnTo(friends, UIFriend::Friends); // while the request is pending
    run(4);
    EXPECT_EQ(names(friends), "Gao Qing ");
    turnTo(friends, UIFriend::WereAsked);
    EXPECT_EQ(names(friends), "Mei ");
    // A reload without a reply has to keep the known rows instead of emptying the tab.
    service.script("loadfriend", server::drop());
    Pilot::press("InterFriend.uiFriend.sent.refresh");
    run(4);
    EXPECT_EQ(names(friends), "Mei ");

    service.lag = 0;
    turnTo(friends, UIFriend::Friends);
    Pilot::press("InterFriend.uiFriend.friends.send");
    run(0.5);
    // Two friends at 2 points each make 4.
    EXPECT_EQ(toast(), "Hearts sent: 2. Friendship points: +4.");
    EXPECT_EQ(service.GameService::player("Gao")->mails.back().count, 1);
    Pilot::press("InterFriend.uiFriend.friends.send");
    close("Everybody has had a heart from you today.");
    // The second press is answered without the server: one packet has been sent in total.
    EXPECT_EQ(service.count<_PACKET_REQUEST_FRIENDS_GIFT>(), 1);

    // The lag keeps the removal pending while the character leaves. The pending mark and the lists
    // are static and belong to no window, so they would pass to the next character unless leave()
    // cleared them.
    service.lag = 1;
    FriendItem::RequestKickoutFriend(meisID, {}, 0);
    EXPECT_TRUE(FriendItem::IsRequesting());
    CharacterScope::leave();
    EXPECT_FALSE(FriendItem::IsRequesting()) << "a pending request must not block the next character";
    EXPECT_TRUE(std::ranges::all_of(UIFriend::listFriends, &UIFriend::List::empty));
}

TEST_F(FriendWindowTest, KeepsFriendsWhoAcceptedMeanwhile)
{
    const auto friends = open();
    auto& friendships = service.sharedState->friendships;
    server::PlainClient asPlayer(service);
    asPlayer.as(player);
    // One direction of an open request: the tab that lists it, its two players with the asking one
    // first, and the button that ends all requests of that tab.
    struct Case
    {
        UIFriend::Tab tab;
        std::array<uint32_t, 2> players;
        const char* all;
    };
    for (const Case& each : {Case{UIFriend::WereAsked, {own, meisID}, "InterFriend.uiFriend.sent.cancel"},
                             {UIFriend::HaveAsked, {meisID, own}, "InterFriend.uiFriend.asked.reject"}})
        for (const bool all : {false, true}) {
            // Replaces all records with one open request, which also undoes the friendship made by
            // the previous pass.
            friendships = {{.players = each.players}};
            // The tab may still be open from the previous pass, so leaving it first makes sure
            // that the new request is loaded.
            turnTo(friends, UIFriend::Friends);
            turnTo(friends, each.tab);
            ASSERT_EQ(names(friends), "Mei ");
            friendships[0].isMutual = true; // the request was accepted in the meantime
            const auto row = rows(friends)[0];
            all ? Pilot::press(each.all)
                : tap(row->uiButtonCancel->isActive() ? row->uiButtonCancel : row->uiButtonReject);
            run(0.5);
            close("You are friends already.");
            EXPECT_EQ(friendships.size(), 1u);
            EXPECT_FALSE(rows(friends)[0]->uiButtonCancel->isEnabled() ||
                         rows(friends)[0]->uiButtonReject->isEnabled());
        }
    turnTo(friends, UIFriend::Friends);
    EXPECT_EQ(names(friends), "Mei ");
    // The last pass left a mutual friendship. A removal that names no type has to end it.
    EXPECT_EQ(
        asPlayer
            .web("kickoutfriends", {{"playerid", own}, {"friendids", "{" + std::to_string(meisID) + "}"}})["returncode"]
            .toInt(),
        1)
        << "requests of earlier clients have no type";
    EXPECT_TRUE(friendships.empty());
}

TEST_F(FriendWindowTest, RejectsAllRequestsAboveFriendLimit)
{
    // Two requests more than MAX_FRIEND: a rejection capped at the limit would leave two records
    // behind.
    for (int32_t i = 0; i < Define::MAX_FRIEND + 2; ++i) {
        const auto& guest = service.addPlayer(9, "Guest" + std::to_string(i));
        service.sharedState->friendships.push_back({.players = {guest.record.dwPlayerID, own}});
    }
    const auto friends = open();
    turnTo(friends, UIFriend::HaveAsked);
    Pilot::press("InterFriend.uiFriend.asked.reject");
    run(0.5);
    EXPECT_TRUE(service.sharedState->friendships.empty());
    EXPECT_TRUE(UIFriend::listFriends[UIFriend::HaveAsked].empty());
}

TEST_F(FriendWindowTest, DisablesActionRefusedForOutdatedList)
{
    befriend(meisID);
    const auto friends = open();
    ASSERT_EQ(names(friends), "Mei ");
    // Ends the friendship on the server while the window still shows Mei. The refused heart is
    // what makes her row go away.
    meiAsks("kickoutfriends", own);
    tap(rows(friends)[0]->uiButtonSend);
    close("You are no longer friends.");
    EXPECT_EQ(names(friends), "");

    turnTo(friends, UIFriend::Found);
    friends->uiInput->setText("Mei");
    Pilot::press("InterFriend.uiFriend.found.find");
    run(0.3);
    // The reverse case: the row found before still offers a request although the friendship exists
    // by now.
    befriend(meisID);
    tap(rows(friends)[0]->uiButtonRequest);
    close("You are friends already.");
    EXPECT_FALSE(rows(friends)[0]->uiButtonRequest->isEnabled());
}

TEST_F(FriendWindowTest, KeepsScrollPositionAfterRemoval)
{
    // The numbers 10 to 39 have the same length, so no name is part of another. shows() looks for
    // plain text and would find "Friend3" inside "Friend39".
    for (int i = 10; i < 40; ++i) befriend(service.addPlayer(7, "Friend" + std::to_string(i)).record.dwPlayerID);
    const auto friends = open();
    friends->uiReuseContainer->uiScrollView->LastPosition();
    run(0.3);
    const auto shows = [&](const std::string& name) { return names(friends).find(name) != std::string::npos; };
    ASSERT_TRUE(shows("Friend39") && !shows("Friend10")) << names(friends);
    const auto all = rows(friends);
    // The assertion above has shown that Friend39 is on screen, so the result can be dereferenced.
    const auto last = std::ranges::find(all, "Friend39", [](const auto& row) { return row->labelName->text(); });
    tap((*last)->uiButtonRemove);
    agree();
    // Friend38 in view without Friend10 means that the list stayed near its end instead of jumping
    // to the top.
    EXPECT_TRUE(shows("Friend38") && !shows("Friend39") && !shows("Friend10")) << names(friends);
}

// A rejected request keeps its row until the list is loaded again. If the row vanished at once,
// the next request would move up under the finger and the second or third tap would reject it too.
TEST_F(FriendWindowTest, TripleTapRejectsOneRequest)
{
    for (const uint32_t id : {meisID, service.addPlayer(7, "Gao").record.dwPlayerID})
        service.sharedState->friendships.push_back({.players = {id, own}});
    const auto friends = open();
    turnTo(friends, UIFriend::HaveAsked);
    ASSERT_EQ(rows(friends).size(), 2u);
    tapThrice(rows(friends)[0]->uiButtonReject);
    run(1);
    // Hits the finished row once more, which must change nothing: two rows on screen, one record
    // on the server.
    tap(rows(friends)[0]->uiButtonReject);
    ASSERT_EQ(rows(friends).size(), 2u);
    EXPECT_EQ(service.sharedState->friendships.size(), 1u);
    turnTo(friends, UIFriend::Friends);
    turnTo(friends, UIFriend::HaveAsked);
    ASSERT_EQ(rows(friends).size(), 1u);
    tap(rows(friends)[0]->uiButtonReject);
    EXPECT_EQ(rows(friends).size(), 1u);
    Pilot::press("InterFriend.uiFriend.asked.refresh");
    run(0.5);
    EXPECT_EQ(rows(friends).size(), 0u);
}

/// HTTP replies arrive in any order.
TEST_F(FriendWindowTest, OutdatedListDoesNotRestoreRemovedEntries)
{
    // Lets the service answer as usual but, while isSlow is set, holds the finished replies back
    // so that the test decides when each one arrives.
    struct Web : HttpTransport
    {
        server::GameService& service;
        bool isSlow = false;
        std::map<std::string, std::deque<std::function<void()>>> answers; // pending replies by action
        explicit Web(server::GameService& s) : service(s) {}
        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            const server::WebRequest request = server::toWebRequest(exchange->request());
            // The reply is computed here, when the request is sent, not when it is delivered. A
            // held loadfriend reply therefore shows the server as it was then and can be outdated
            // on arrival. The exchange becomes a shared pointer because std::function needs a
            // callable that can be copied.
            const auto answer = [exchange = std::shared_ptr(std::move(exchange)), reply = service.answer(request)] {
                exchange->answer(reply.status, reply.headers, reply.content());
            };
            if (!isSlow) return answer();
            // The key is the last part of the path, so ".../loadfriend" is kept under
            // "loadfriend". Without a slash, rfind gives npos, and npos + 1 is 0, which keeps the
            // whole path.
            answers[request.path.substr(request.path.rfind('/') + 1)].push_back(answer);
        }
    };
    const auto web = std::make_shared<Web>(service);
    Http::setTransport(web);
    const auto deliver = [&](const std::string& action) {
        ASSERT_FALSE(web->answers[action].empty()) << action;
        // Runs the oldest reply before removing it. The client may send a new request meanwhile;
        // push_back on a deque leaves references to its elements valid, so the running function is
        // not disturbed.
        web->answers[action].front()();
        web->answers[action].pop_front();
        run(0.5);
    };
    const uint32_t gaosID = service.addPlayer(7, "Gao").record.dwPlayerID;
    const auto friends = open();
    for (const auto tab : {UIFriend::WereAsked, UIFriend::HaveAsked})
        for (const bool comesFirst : {false, true}) {
            SCOPED_TRACE(comesFirst ? "before the answer" : "after it");
            // The previous pass ended with slow replies. Preparation needs prompt ones, or the two
            // rows would not be there to tap.
            web->isSlow = false;
            service.sharedState->friendships.clear();
            for (const uint32_t id : {meisID, gaosID})
                service.sharedState->friendships.push_back(
                    {.players = tab == UIFriend::WereAsked ? std::array{own, id} : std::array{id, own}});
            turnTo(friends, UIFriend::Friends);
            turnTo(friends, tab);
            ASSERT_EQ(rows(friends).size(), 2u);
            // Empties the chat so that lines found at the end of the pass can only come from the
            // removals.
            InterChattingMini::ClearChatData();
            web->isSlow = true;

            const auto end = [&](size_t row) {
                const auto item = rows(friends)[row];
                tap(tab == UIFriend::WereAsked ? item->uiButtonCancel : item->uiButtonReject);
            };
            const auto& listed = UIFriend::listFriends[tab];
            end(0);
            // Without comesFirst, each removal is answered before the reload's reply is handed
            // over. With it, the reload's reply overtakes both removal replies. Neither order may
            // bring an ended request back.
            if (!comesFirst) deliver("kickoutfriends");
            end(1);
            if (comesFirst) EntityMgr::instance()->UpdateFriendList(); // periodic reload
            if (!comesFirst) deliver("kickoutfriends");
            deliver("loadfriend");
            if (comesFirst)
                for (int i = 0; i < 2; ++i) deliver("kickoutfriends");
            EXPECT_TRUE(listed.empty());
            while (!web->answers["loadfriend"].empty()) deliver("loadfriend");
            // Checked again after the remaining reloads, since a late one could still restore an
            // entry.
            EXPECT_TRUE(listed.empty());
            for (const auto& line : InterChattingMini::Filtered()) ADD_FAILURE() << line->chatMessage.message;
        }

    // Replies are still held back here. The second loadfriend can only be delivered if the client
    // asks for the list again after the invitation was lost, as deliver() fails without a waiting
    // reply.
    service.script("invitefriends", server::drop());
    FriendItem::RequestInviteFriend(meisID, {});
    befriend(gaosID);
    EntityMgr::instance()->UpdateFriendList();
    deliver("loadfriend");
    deliver("invitefriends");
    deliver("loadfriend");
    EXPECT_EQ(UIFriend::listFriends[UIFriend::Friends].size(), 1u) << "also after a lost reply";
}

TEST_F(FriendWindowTest, ListsKillersAsEnemiesUntilForgiven)
{
    server::Guilds::of(service).guilds.push_back(
        {.id = 7,
         .name = "Iron Hall",
         .level = 3,
         .members = {{.player = mei.record.dwPlayerID, .grade = eMUNPAGRADE::eMUNPAGRADE_MASTER}}});
    readGuild(mei);
    // The victim comes first and the killer second. Two kills give one row among the enemies but
    // two entries in the history.
    service.zone(102).murdered(player, mei);
    service.zone(102).murdered(player, mei);
    const auto friends = open();
    turnTo(friends, UIFriend::EnemyGuilds);
    EXPECT_EQ(names(friends), "Iron Hall ");
    turnTo(friends, UIFriend::Enemies);
    ASSERT_EQ(names(friends), "Mei ") << "listed once";
    EXPECT_EQ(friends->labelCountValue->text(), "Enemies: 1");
    EXPECT_EQ(rows(friends)[0]->labelMunpaName->text(), "Iron Hall");

    // The player is in no guild, so this action is refused after the question and Mei stays
    // listed.
    tap(rows(friends)[0]->uiButtonEnemyMunpa);
    agree();
    close("This is only for members of a guild.");
    EXPECT_EQ(names(friends), "Mei ");
    tap(rows(friends)[0]->uiButtonCancelEnemy);
    agree();
    EXPECT_EQ(names(friends), "");

    // Forgiving removes the enemy but not the history. It is closed once by its button and once
    // with the back key, which must leave the friend window open.
    for (int i = 0; i < 2; ++i) {
        Pilot::press("InterFriend.uiFriend.enemies.history");
        run(0.5);
        const auto defeats = friends->deathHistory->uiTable->items();
        ASSERT_EQ(defeats.size(), 2u);
        EXPECT_EQ(defeats[0]->get<UIDeathHistoryItem>()->labelContent->text(), "Mei of Iron Hall defeated you");
        if (i == 0)
            tap(friends->deathHistory->_btnClose);
        else
            Finger::key(Key::Back);
        EXPECT_FALSE(friends->deathHistory->isActive());
        EXPECT_TRUE(friends->isActive());
    }

    service.zone(102).murdered(player, mei);
    server::Player& gao = service.addPlayer(7, "Gao");
    for (int i = 0; i < 60; ++i)
        service.zone(102).murdered(player, gao); // many later kills do not remove Mei from the list
    service.save();
    const DateTime meiWasThere = service.now();
    // Two hours pass between saving and loading. If loading replaced Mei's last time with the
    // current one, the difference would be about 7200 seconds instead of at most 2.
    Time::advance(7200);
    const TemporaryFolder copy;
    std::filesystem::copy(service.options.data, copy.path, std::filesystem::copy_options::recursive);
    // Reads a copy of the data folder, so the second service does not share files with the running
    // one.
    server::GameService again({.data = copy.path});
    const Json enemy =
        server::PlainClient(again).as(player).web("enemys", {{"playerid", own}})["returncode"]["enemys"][1];
    EXPECT_EQ(enemy["nickname"].toText(), "Mei");
    EXPECT_NEAR((DateTime(enemy["lasttime"].toInt()) - meiWasThere).totalSeconds(), 0, 2);
}

TEST_F(InZone, MatchmakerNpcOpensFriendWindow)
{
    constexpr int32_t madamQiao = 2005;
    // The NPC may appear some time after the start, and the next line dereferences it, so the test
    // has to stop if it is missing.
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(madamQiao)); }));
    touch(entities->GetEntityFromNPC_ID(madamQiao)->entityGO->worldPosition() + Vec3(0, 0.8f, 0));
    EXPECT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::Friend); }));
}

TEST_F(FriendWindowTest, SuggestsPartyMembersFirst)
{
    // The party has to exist before the suggestions are loaded. Others may follow Mei, so only the
    // start of the list is compared.
    service.parties->join(service.parties->create(player, 0), mei);
    const auto friends = open();
    turnTo(friends, UIFriend::Suggested);
    EXPECT_TRUE(names(friends).starts_with("Mei ")) << names(friends);
}
