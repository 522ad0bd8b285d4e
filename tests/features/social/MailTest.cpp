/*
 * Checks that mails reach the player's wallet and bag, both through the mail window and through
 * the static calls of UIMail. The tests fill player.mails on the service's side, tap buttons or
 * call UIMail, and compare the result on the service with what the client holds and shows. Where a
 * test needs a refusal or a certain order of packets, service.script sets the answer to the next
 * request beforehand. A window that is already open is opened again after new mails were sent, so
 * that its list includes them.
 */
#include "../../world/InZone.h"
#include "features/social/InterMail.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "ui/InterMessage.h"

class MailTest : public Playing
{
protected:
    Ref<UIMail> open() const
    {
        Pilot::openWindow("Mail");
        run(0.2);
        return window<InterMail>(NGType::Mail)->uiMail;
    }
    // Returns the rows in table order as they are at this moment, so call it again after a mail
    // was taken. A Ref from an earlier call can still be used to tap its row.
    static std::vector<Ref<UIMailItem>> rows(const Ref<UIMail>& mail)
    {
        std::vector<Ref<UIMailItem>> rows;
        for (const auto& object : mail->uiTable->items()) rows.push_back(object->get<UIMailItem>());
        return rows;
    }
    static Ref<Button> allButton(const Ref<UIMail>& mail) { return mail->object()->find("OnAllRecive")->get<Button>(); }
    static void takeAll(const Ref<UIMail>& mail)
    {
        tap(allButton(mail));
        run(1); // large numbers need several requests
    }
    static std::string toast() { return window<InterMessage>(NGType::Message)->labelMessage->text(); }
};

TEST_F(MailTest, TakesMailsOneByOne)
{
    player.mails.clear();
    // A titleid takes precedence over the title: the row shows the text of 60011, not "ignored".
    // The next mail has no titleid, and its title is a key that must be looked up before it is
    // shown.
    player.sendMail({.itemid = 2, .count = 500, .titleid = 60011, .title = "ignored", .nickname = "Mei"});
    player.sendMail({.itemid = 10002, .count = 5, .title = "tb_mobile_string_szText60012", .nickname = "Mei"});
    player.mails.back().type = 77; // mail type of a newer service
    const auto mail = open();
    ASSERT_EQ(rows(mail).size(), 2u);
    const auto gold = rows(mail)[0], tea = rows(mail)[1];
    EXPECT_EQ(gold->labelTitle->text() + ": " + gold->labelInfo->text(),
              "Mei: A reward for the first days of your journey");
    EXPECT_EQ(tea->labelInfo->text(), "Welcome! Your coupon: WILLOW");
    EXPECT_EQ(gold->slotReward->labelCount->text(), "500");

    tap(gold->btnRecive);
    // 1500 is the 1000 gold the player starts with plus the 500 of the mail. The title bar must
    // show the new sum without reopening the window.
    EXPECT_EQ(player.point(ePOINT::GOLD), 1500);
    EXPECT_EQ(window<InterMail>(NGType::Mail)->uiTitlebar->GetCounter("Gold")->value, 1500);
    EXPECT_EQ(toast(), "You got Gold.");
    ASSERT_EQ(rows(mail).size(), 1u);
    // Only the next request is refused. The later tap on the same button gets the normal answer
    // and brings the 5 items.
    service.script<_PACKET_REQUEST_RECV_MAIL>(server::refuse(ErrorCode::ERROR_MAX_INVENTORY));
    tap(tea->btnRecive);
    EXPECT_EQ(rows(mail).size(), 1u); // refused: the mail stays
    run(20);
    tap(tea->btnRecive);
    EXPECT_EQ(GetItemData_ItemCount(*GameData::Inst()->_UserData, 10002), 5);
    EXPECT_TRUE(mail->labelNoHave->object()->isActive());
}

TEST_F(MailTest, TakesAllMailsThatFitIntoBag)
{
    player.mails.clear();
    const auto mail = open();
    EXPECT_TRUE(mail->labelNoHave->object()->isActive());
    EXPECT_FALSE(allButton(mail)->isEnabled());

    player.sendMail({.itemid = 5, .count = 1, .nickname = "Mei"}); // gift of a friend
    // The ID is kept because every further sendMail changes player.lastMail.
    const uint32_t gift = player.lastMail;
    player.sendMail({.itemid = 10002, .count = 1, .nickname = "Mei"});
    for (int i = 0; i < 150; ++i) player.sendMail({.itemid = 2, .count = 10, .nickname = "Mei"});
    open();
    // 152 mails were sent, 1 gift, 1 item and 150 times gold. The gift has no row here, which
    // leaves 151.
    ASSERT_EQ(rows(mail).size(), 151u) << "more than one request can hold";
    // Without bought places the bag has no room for item 10002, while gold needs none. So all gold
    // arrives, 1000 + 150 * 10 = 2500, and one row remains. The old value is put back below to let
    // the second try succeed.
    const int32_t places = std::exchange(player.record.nBuySlot[0], 0);
    takeAll(mail);
    EXPECT_EQ(player.point(ePOINT::GOLD), 2500);
    EXPECT_EQ(rows(mail).size(), 1u);
    EXPECT_EQ(toast(), "Your bag is full.");
    player.record.nBuySlot[0] = places;
    takeAll(mail);
    EXPECT_EQ(rows(mail).size(), 0u);
    EXPECT_EQ(toast(), "You have taken all of your mail.");

    // The friend window can take gifts without the mail window.
    window<InterMail>(NGType::Mail)->OnClose(true);
    // With the window gone, IsMailItem and OnRecive must work from the client's data alone. The
    // gift is still there although all mails were taken, as the button leaves out mails that have
    // no row.
    NGUIManager::instance()->RemoveNGUI();
    ASSERT_FALSE(window<InterMail>(NGType::Mail));
    ASSERT_TRUE(UIMail::IsMailItem(gift));
    bool done = false;
    UIMail::OnRecive(gift, [&] { done = true; });
    run(0.5);
    EXPECT_TRUE(done);
    EXPECT_EQ(player.point(ePOINT::SOCIALPOINT), 1);
    EXPECT_FALSE(UIMail::IsMailItem(gift));
}

TEST_F(MailTest, MarksNewMailAndShowsServerTime)
{
    player.mails.resize(1);
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    player.mails[0].expiretime = now + TimeSpan::hours(5.5);
    // Opens the window anew for each check, because the badge has to last while the window stays
    // open and be gone once it was closed and opened again.
    const auto isNew = [&] { return rows(open())[0]->spriteBadge->object()->isActive(); };
    EXPECT_TRUE(isNew());
    const auto row = rows(open())[0];
    // 5.5 hours are shown as 5: the rest of an hour is dropped, and a no-break space keeps number
    // and unit together.
    EXPECT_EQ(row->labelTime->text(), "5\u00a0h");
    const DateTime later = now + TimeSpan::hours(6);
    // Date and time are passed as decimal numbers, so 08:05:09 becomes 80509. Six hours later is
    // half an hour past the end of the mail.
    GameData::Inst()->SetServerTime(
        {.nDate = std::stoi(later.text("yyyyMMdd")), .nTime = std::stoi(later.text("HHmmss"))});
    EXPECT_EQ(row->GetTimeString(), "Expired");

    window<InterMail>(NGType::Mail)->OnClose(true);
    EXPECT_FALSE(isNew());
}

class MailInZoneTest : public InZone
{
};

TEST_F(MailInZoneTest, KeepsGoldUpdateThatFollowsReply)
{
    player.sendMail({.itemid = 2, .count = 500, .nickname = "Mei"});
    auto reply = ProtocolProcessor::Frame(
        _PACKET_RESPONSE_RECV_MAIL{.nReturnCode = 1, .dwMailID = player.lastMail, .nGold = 1500});
    const auto news =
        ProtocolProcessor::Frame(_PACKET_SEND_GOLD_INFO{.nGold = 1700}); // for example a sale at the exchange
    // Both packets arrive in one piece, the reply with 1500 first and the news with 1700 behind
    // it. If the reply were applied after the news, the gold would fall back to 1500.
    reply.insert(reply.end(), news.begin(), news.end());
    service.script<_PACKET_REQUEST_RECV_MAIL>({.kind = server::ScriptedReply::Kind::Send, .frame = reply});
    UIMail::OnRecive(player.lastMail, {});
    run(0.5);
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], 1700);
}

TEST_F(MailInZoneTest, AddsAllStacksOfMailToBag)
{
    constexpr int32_t echoStone = 8702, sword = 1102;
    // Compares the client's count with the service's. The check for more than 0 keeps an item that
    // is missing on both sides from passing as equal.
    const auto isShownAsItIs = [&](int32_t item) {
        const auto count = GetItemData_ItemCount(player.record, item);
        return count > 0 && GetItemData_ItemCount(user(), item) == count;
    };
    player.mails.clear();
    player.sendMail({.itemid = echoStone, .count = 5, .nickname = "Mei"});
    Pilot::openWindow("Mail");
    run(0.2);
    tap(window<InterMail>(NGType::Mail)->uiMail->uiTable->items().at(0)->get<UIMailItem>()->btnRecive);
    EXPECT_TRUE(isShownAsItIs(echoStone));

    player.sendMail({.itemid = echoStone, .count = 5, .nickname = "Mei"});
    player.sendMail({.itemid = sword, .count = 1, .nickname = "Mei"});
    player.sendMail({.itemid = 10002, .count = 3, .nickname = "Mei"});
    Pilot::openWindow("Mail");
    Pilot::press("InterMail.uiMail.OnAllRecive");
    run(1);
    // The second mail adds to the stones already in the bag, 5 + 5 = 10, instead of replacing
    // their count.
    EXPECT_EQ(GetItemData_ItemCount(user(), echoStone), 10);
    for (const int32_t item : {echoStone, sword, 10002}) EXPECT_TRUE(isShownAsItIs(item)) << item;
}

/// Given: a zone change begins between the press and the release of the button that takes all mails.
TEST_F(MailInZoneTest, TakesAllMailsDuringZoneChange)
{
    constexpr int32_t forest = 102;
    Pilot::openWindow("Mail");
    run(1);
    ASSERT_FALSE(player.mails.empty());
    Finger finger;
    // The press begins on the mail window, but the release comes when the loading screen is
    // already active. The mails must still be taken, and the zone change must still finish.
    finger.press(window<InterMail>(NGType::Mail)->uiMail->object()->find("OnAllRecive"));
    entities->_MyChar->ChangeZone(forest, {});
    ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::Loading); }, 1));
    finger.release();
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
    EXPECT_TRUE(player.mails.empty());
}
