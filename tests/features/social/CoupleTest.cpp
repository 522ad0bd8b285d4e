/*
 * Plays the couple features through the game's own windows against a service running in the same
 * test. The fixture's player acts by taps and popups, while Mei acts through a plain client, so
 * her steps reach the player only as notices or reloaded data. Checks compare what the window
 * shows with the service's shared couple state and with the static InterCouple::isCouple. Scripted
 * drops and refusals, lag and clock changes must be set up before the action they are meant to
 * affect. After most actions the game has to run for a while before its reaction can be checked.
 */
#include "../../world/InZone.h"
#include "engine/Json.h"
#include "features/arena/ArenaPlayer.h"
#include "features/items/InterInventory.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterCouple.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "server/accounts/Accounts.h"
#include "server/SharedState.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "ui/MessageBox.h"

using Couple::Tab;

/// Fixture for couples, with a second player, Mei.
class CoupleTest : public WithMei
{
protected:
    const uint32_t me = player.record.dwPlayerID, her = mei.record.dwPlayerID;
    static constexpr int32_t ring = 2311;

    CoupleTest() { MessageBox::Inst(); }

    static Ref<InterCouple> couple() { return window<InterCouple>(NGType::Couple); }
    // Runs the game for a moment after opening, so that the couple state can load and a popup due
    // at opening can appear.
    static Ref<InterCouple> open()
    {
        Pilot::openWindow("Couple");
        run(1);
        return couple();
    }
    // Also checks that exactly one of the two pages is active, so call it only once the couple
    // state has loaded; with both hidden it reports a failure.
    static bool isForTwo()
    {
        EXPECT_NE(couple()->uiCoupleInfo->object()->isActive(), couple()->uiCoupleMatch->object()->isActive());
        return couple()->uiCoupleInfo->object()->isActive();
    }
    // Leaves out inactive rows, which the reuse container may also hand over. The result is a
    // snapshot: call it again after the list has changed.
    static std::vector<Ref<UICoupleItem>> rows()
    {
        std::vector<Ref<UICoupleItem>> rows;
        couple()->uiCoupleMatch->uiReuseContainer->GetData([&](int32_t, const Ref<GameObject>& row) {
            if (row->isActive()) rows.push_back(row->get<UICoupleItem>());
        });
        return rows;
    }
    // Fails if another popup is on top, then presses button 1 for yes or button 0 otherwise. In
    // these tests button 0 closes plain notices; questions are declined with button 2, which needs
    // a separate press.
    static void answer(const std::string& question, bool yes = true)
    {
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), question);
        Pilot::press(yes ? "MessagePopup.buttonDatas1.button" : "MessagePopup.buttonDatas0.button");
        run(1);
    }
    // Adds Mei's ID to the body, so callers pass just the other members. The reply comes back
    // directly, but the player's game needs a run before it shows any effect.
    Json meiAsks(const std::string& action, Json::Members body = {})
    {
        body.emplace_back("playerid", her);
        return client.web(action, std::move(body));
    }
    // Only the proposal is written by hand. Mei accepts it by a real request, so the player's game
    // is notified, which does not happen when a test adds a bond directly.
    void becomeCouple()
    {
        // The proposing player comes first, the recipient second.
        service.sharedState->couples.proposals.push_back({me, her});
        EXPECT_EQ(client.ask<_PACKET_RESPONSE_COUPLE_ALLOW>(_PACKET_REQUEST_COUPLE_ALLOW{.dwPlayerID = {her, me}})
                      ->nReturnCode,
                  1);
        run(1);
    }
    // Moves the service's clock and the game's copy of the server time together. With only one of
    // them moved, the window's waiting times and the service's limits would disagree.
    void later(TimeSpan time)
    {
        service.setNow(service.now() + time);
        _DATETIME date;
        SetDateTime(date, service.now());
        GameData::Inst()->SetServerTime(date);
        run(1); // the server time has full seconds
    }
    // Reads the value the game holds for its own figure, not the service's record, so a change on
    // the service may show up here later.
    float health() const { return own->info->fAbility[+eABILITY::HEALTH_POINT]; }
};

// Follows one couple from a rejected proposal to the separation. The steps build on each other:
// later checks need the calendar days, the level and the break-up request left by earlier ones.
TEST_F(CoupleTest, FindsPartnerSharesPageAndSeparates)
{
    // The rejection must also clear the way for a new proposal, since the player asks Mei again
    // below.
    service.sharedState->couples.proposals.push_back({me, her});
    meiAsks("rejectcouples", {{"couples", toJson(std::vector{me})}});
    run(1);
    ASSERT_FALSE(InterChattingMini::Filtered().empty());
    EXPECT_TRUE(InterChattingMini::Filtered().back()->chatMessage.message.ends_with("The answer is no."));

    const auto match = open()->uiCoupleMatch;
    ASSERT_FALSE(isForTwo());
    // Typed in lower case on purpose: the search has to find "Mei" regardless of case.
    Pilot::type("InterCouple.uiCoupleMatch.inputNickname", "mei");
    tap(match->btnFind);
    ASSERT_EQ(rows().size(), 1u);
    tap(rows()[0]->buttonRequest);
    // Label 0 counts the suggestions and label 1 the sent proposals. The count of suggestions
    // drops to 0 at once, yet Mei's row stays in place with its button disabled.
    EXPECT_EQ(match->labelCount[0]->text() + match->labelCount[1]->text(), "(0)(1)");
    ASSERT_EQ(rows().size(), 1u) << "list items must not move under the finger";
    EXPECT_FALSE(rows()[0]->buttonRequest->isEnabled());
    EXPECT_EQ(meiAsks("recvcouple")["couples"][0]["playerid"].toInt(), me);
    EXPECT_EQ(
        client.ask<_PACKET_RESPONSE_COUPLE_ALLOW>(_PACKET_REQUEST_COUPLE_ALLOW{.dwPlayerID = {her, me}})->nReturnCode,
        1);
    run(1);
    EXPECT_TRUE(InterCouple::isCouple);
    ASSERT_TRUE(isForTwo());
    ASSERT_FALSE(InterChattingMini::Filtered().empty());
    EXPECT_TRUE(
        InterChattingMini::Filtered().back()->chatMessage.message.ends_with("Mei has said yes: you are a couple now."));
    for (const server::Player* each : {&player, &mei}) EXPECT_EQ(each->mails.back().itemid, ring);

    const auto page = couple()->uiCoupleInfo;
    const auto partner = page->playerInfo[1];
    EXPECT_EQ(page->playerInfo[0]->labelNickname->text(), player.record.szNickName.str());
    EXPECT_EQ(partner->labelNickname->text(), "Mei");
    // Waits because the models may take some frames to load. Exactly one child means that each
    // view got its model and none was added twice.
    for (const auto& view : page->playerInfo)
        EXPECT_TRUE(waitFor([&] { return view->texturePlayer->isActive() && view->goModel->childCount() == 1; }));

    // The message can be changed again after ten minutes.
    tap(page->btnMessage);
    Pilot::type("MessagePopup.inputMessage", "Wait for me!");
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(page->playerInfo[0]->labelMessage->text(), "Wait for me!");
    // Joins the messages of both halves, so it does not matter which half is the player's. Mei has
    // written nothing and adds an empty text.
    EXPECT_EQ(meiAsks("coupleinfo")["couples"][0]["message"].toText() +
                  meiAsks("coupleinfo")["couples"][1]["message"].toText(),
              "Wait for me!");
    EXPECT_FALSE(page->btnMessage->isEnabled());
    later(TimeSpan::minutes(10));
    EXPECT_TRUE(page->btnMessage->isEnabled());

    // The second heart raises Mei's couple level.
    EXPECT_EQ(partner->labelCoupleLevel->text(), "Lv. 1");
    // Taken before both hearts, to be compared with Mei's record on the service after her level
    // has risen.
    const float before = mei.record.fAbility[+eABILITY::HEALTH_POINT];
    tap(page->btnSendHeart);
    EXPECT_FALSE(page->btnSendHeart->isEnabled());
    EXPECT_TRUE(page->labelRemaintime->isActive());
    // Joins the labels of the days with a visible heart, each followed by a space: hearts on the
    // 24th and 25th give "24 25 ".
    const auto hearts = [&] {
        std::string days;
        for (const auto& day : page->uiCoupleCalendar->uiTableDay->object()->getAllBelow<UICoupleCalendarDay>())
            if (day->spriteHeart->isActive()) days += day->labelDay->text() + " ";
        return days;
    };
    EXPECT_EQ(hearts(), "24 ");
    later(TimeSpan::days(1));
    EXPECT_FALSE(page->labelRemaintime->isActive());
    tap(page->btnSendHeart);
    EXPECT_EQ(partner->labelCoupleLevel->text(), "Lv. 2");
    EXPECT_EQ(partner->skillSlot->nSkillID, 9021002);
    EXPECT_EQ(hearts(), "24 25 ");
    EXPECT_GT(mei.record.fAbility[+eABILITY::HEALTH_POINT], before);
    EXPECT_EQ(page->uiCoupleCalendar->selectedDay, 25) << "calendar was open at midnight";
    // Months are indexed from 0, so 11 is December. The same toggle is checked again after closing
    // and reopening the window.
    const auto december = page->uiCoupleCalendar->toggleMonth[11]->toggleMonth;
    EXPECT_TRUE(december->activeSprite->isActive());
    couple()->OnClose(false);
    open();
    EXPECT_TRUE(december->activeSprite->isActive());
    EXPECT_EQ(page->uiCoupleCalendar->selectedDay, 25);

    // A separation needs the consent of both, or three days.
    tap(page->btnBreakup);
    answer("Do you really want to part? Without your partner's consent, it takes three days.");
    // The player's request is already pending, so a second tap brings a notice instead of the
    // first question.
    tap(page->btnBreakup);
    answer("You have asked for this already. After three days, you can part without an answer.", false);
    // The result is 2 because the player has asked before her: now both want to part and either
    // can complete it without waiting.
    EXPECT_EQ(meiAsks("couplebreak")["returncode"].toInt(), 2);
    // Declines with button 2, which leaves the couple together. The question has to come back both
    // on opening the window and on tapping the button.
    const auto refuse = [] {
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "You can part now. Are you sure?");
        Pilot::press("MessagePopup.buttonDatas2.button");
        run(1);
    };
    couple()->OnClose(false);
    open();
    refuse();
    tap(page->btnBreakup);
    refuse();
    // Mei completes the separation, so the open window has to change through her notice and not
    // through a reply to the player's own request.
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_COUPLE_BREAKUP>(_PACKET_REQUEST_COUPLE_BREAKUP{.dwPlayerID = {her, me}})
                  ->nReturnCode,
              1);
    run(1);
    EXPECT_FALSE(isForTwo());
    EXPECT_FALSE(InterCouple::isCouple);
    EXPECT_TRUE(
        InterChattingMini::Filtered().back()->chatMessage.message.ends_with("You and your partner have parted."));
}

// The player is the one who answers here, first to Mei's proposals and then to her wish to part.
TEST_F(CoupleTest, AcceptsProposalAndSeparation)
{
    // Clears the chat first, so that a single line naming Mei proves one new announcement. A
    // second line would mean she was announced twice.
    const auto isToldOfProposal = [&] {
        InterChattingMini::ClearChatData();
        meiAsks("invitecouples", {{"couples", toJson(std::vector{me})}});
        run(2);
        const auto lines = InterChattingMini::Filtered();
        return lines.size() == 1 && lines[0]->chatMessage.message.find("Mei") != std::string::npos;
    };
    EXPECT_TRUE(isToldOfProposal());
    const auto match = open()->uiCoupleMatch;
    tap(match->toggleTab[2]);
    tap(rows().at(0)->buttonRefuse);
    run(1);
    // A refused proposal reaches Mei as the same packet as a separation. That is why the count at
    // the end of this test is 2 after just one separation.
    EXPECT_EQ(client.all<_PACKET_SEND_COUPLE_BREAKUP>().size(), 1u) << "notified of the refusal";
    couple()->OnClose(false);
    EXPECT_TRUE(isToldOfProposal()) << "notified of the repeated proposal";
    open();
    // No tab is tapped this time: the reopened window has to show the received proposal by itself.
    ASSERT_EQ(rows().size(), 1u);
    tap(rows()[0]->buttonAccept);
    answer("Do you want to be together with Mei?");
    EXPECT_TRUE(isForTwo());
    EXPECT_EQ(client.all<_PACKET_SEND_COUPLE_ALLOW>().size(), 1u);
    couple()->OnClose(false);
    // Mei asks while the window is closed, so the question must appear on opening it. Her request
    // is the consent, and the player's yes ends the couple at once.
    meiAsks("couplebreak");
    open();
    answer("Your partner wants to part. Do you agree?");
    EXPECT_FALSE(isForTwo());
    EXPECT_EQ(client.all<_PACKET_SEND_COUPLE_BREAKUP>().size(), 2u);
}

// Fills the player's proposals up to the limit, checks that one more is refused, then withdraws
// them all and proposes again.
TEST_F(CoupleTest, WithdrawingProposalsAllowsNewOnes)
{
    // A reference to the service's list, so size() below sees each change.
    auto& proposals = service.sharedState->couples.proposals;
    for (size_t i = 0; i < UICoupleMatch::NUM_REQUEST; ++i)
        proposals.push_back({me, service.addPlayer(7, "Hua" + std::to_string(i)).record.dwPlayerID});
    const auto match = open()->uiCoupleMatch;
    // Proposes to the first suggested player and returns how many proposals are open afterwards.
    // At the limit the number stays at NUM_REQUEST instead of growing by one.
    const auto ask = [&] {
        tap(match->toggleTab[0]);
        tap(rows().at(0)->buttonRequest);
        run(1);
        return proposals.size();
    };
    EXPECT_EQ(ask(), UICoupleMatch::NUM_REQUEST) << "limit of open proposals";
    tap(match->toggleTab[1]);
    // The same button depends on the tab: here, among the sent proposals, it withdraws all of
    // them. The next call then counts 0 + 1 = 1.
    tap(match->btnSendAll);
    EXPECT_EQ(ask(), 1u);
}

// A partner who has been away long enough need not consent, and the three days do not apply.
// Absences of 13 and 15 days are tried, one on each side of the limit.
TEST_F(CoupleTest, SeparatesWithoutConsentOfInactivePartner)
{
    constexpr double day = 86400;
    becomeCouple();
    const auto page = open()->uiCoupleInfo;
    client.service.disconnect(client.connection);
    // Set after the disconnect, so that the disconnect cannot replace the value.
    mei.leftAt = Time::real() - 13 * day;
    tap(page->btnBreakup);
    answer("Do you really want to part? Without your partner's consent, it takes three days.");
    tap(page->btnBreakup);
    answer("You have asked for this already. After three days, you can part without an answer.", false);
    couple()->OnClose(false);

    // 13 + 2 = 15 days away. The player's request from before still stands, so reopening the
    // window asks at once.
    mei.leftAt -= 2 * day;
    open();
    answer("You can part now. Are you sure?");
    EXPECT_FALSE(isForTwo());

    // A new bond with the same partner must not inherit the old request, although Mei is still
    // away.
    service.sharedState->couples.bonds.push_back(
        {.halves = {{{.player = me}, {.player = her}}}, .since = service.now()});
    couple()->OnClose(false);
    open();
    EXPECT_FALSE(MessageBox::top()) << "asked only after the player's own request";
    tap(page->btnBreakup);
    answer("Do you really want to part? Without your partner's consent, it takes three days.");
    // With Mei away this long, the new request leads straight to the second question, without
    // reopening the window.
    answer("You can part now. Are you sure?");
    EXPECT_FALSE(isForTwo());
}

// Losing a reply leaves the game unsure whether its request took effect. It must fetch the state
// again instead of relying on what it showed before.
TEST_F(CoupleTest, LostReplyReloadsStateOfCouple)
{
    meiAsks("invitecouples", {{"couples", toJson(std::vector{me})}});
    const auto match = open()->uiCoupleMatch;
    tap(match->toggleTab[2]);
    tap(rows()[0]->buttonAccept);
    // Added by hand after the list was shown, so the service already has the couple while the
    // scripted drop keeps the answer from the game. Only a reload can reveal it.
    service.sharedState->couples.bonds.push_back(
        {.halves = {{{.player = me}, {.player = her}}}, .since = service.now()});
    service.script<_PACKET_REQUEST_COUPLE_ALLOW>(server::drop());
    answer("Do you want to be together with Mei?");
    EXPECT_TRUE(isForTwo());
    EXPECT_TRUE(InterCouple::isCouple);

    // Let the player arrive again after the lost reply, before the next requests are made.
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    meiAsks("couplebreak");
    couple()->OnClose(false);
    open();
    service.script<_PACKET_REQUEST_COUPLE_BREAKUP>(server::drop());
    answer("Your partner wants to part. Do you agree?");
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    answer("Your partner wants to part. Do you agree?"); // the first reply was lost
    EXPECT_FALSE(isForTwo());
}

// State changed on the service without a notice has to show up after a reconnect, whether a couple
// ended or began meanwhile.
TEST_F(CoupleTest, ShowsStateOfCoupleAfterReconnect)
{
    becomeCouple();
    meiAsks("couplebreak");
    open();
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Your partner wants to part. Do you agree?");
    // Declines, so that the couple and Mei's request both still exist when the line is lost.
    Pilot::press("MessagePopup.buttonDatas2.button");
    // Waits first until the service has taken the player out of the zone; otherwise hasArrived()
    // could still be true from before the loss. A failed ASSERT leaves only this lambda, not the
    // test.
    const auto loseLine = [&] {
        service.dropConnections();
        ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        run(1);
    };
    loseLine();
    EXPECT_TRUE(isForTwo());
    EXPECT_FALSE(MessageBox::top()) << "already answered";
    // Changed directly, so no notice goes out and the game can learn of it only by loading the
    // state again.
    service.sharedState->couples.bonds.clear();
    loseLine();
    EXPECT_FALSE(isForTwo());
    service.sharedState->couples.bonds.push_back(
        {.halves = {{{.player = me}, {.player = her}}}, .since = service.now()});
    loseLine();
    EXPECT_TRUE(isForTwo()) << "proposal was accepted";
}

// Mei withdraws while the confirmation is already open. The yes then comes too late: it brings a
// notice, and the outdated row has to go.
TEST_F(CoupleTest, RemovesWithdrawnProposalFromList)
{
    meiAsks("invitecouples", {{"couples", toJson(std::vector{me})}});
    tap(open()->uiCoupleMatch->toggleTab[2]);
    tap(rows()[0]->buttonAccept);
    meiAsks("cancelcouples", {{"couples", toJson(std::vector{me})}});
    answer("Do you want to be together with Mei?");
    answer("There is no such invitation.", false);
    EXPECT_TRUE(rows().empty());
}

TEST_F(CoupleTest, OnlyCouplesCanEquipRing)
{
    const int32_t serial = player.give(ring).nSerial;
    // The ring was put into the service's record, so the game needs this packet to show it in the
    // bag.
    player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
    // Returns whether the item's first button was offered, and taps it if so. The same button puts
    // the ring on or takes it off, so a true result can mean either, depending on what is worn.
    const auto wear = [&] {
        Pilot::openWindow("Inventory");
        run(1);
        const auto bag = window<InterInventory>(NGType::Inventory);
        tap(bag->uiInventory->GetSlot(serial));
        const auto button = bag->uiInventory->uiItemInfo->buttons[0];
        const bool canWear = button->object()->isActive();
        if (canWear) tap(button);
        run(2);
        bag->OnClose(false);
        return canWear;
    };
    EXPECT_FALSE(wear());
    becomeCouple();
    const float before = health();
    EXPECT_TRUE(wear());
    // The ring must add at least 40 health. The wait is needed because the new value reaches the
    // game after the tap.
    EXPECT_TRUE(waitFor([&] { return health() >= before + 40; }));
    const auto view = open()->uiCoupleInfo->playerInfo[0];
    EXPECT_EQ(view->iconSlot->itemData->nItemID, ring);
    tap(view->iconSlot);
    // The lost list request makes the window reload in the background. Six seconds leave room for
    // that, and the open item info has to survive it.
    service.script("recvcouple", server::drop());
    InterCouple::NotifyRequests();
    run(6);
    EXPECT_TRUE(view->uiItemInfo->isActive()) << "item info stays open after a lost reply";
    couple()->OnClose(false);
    open();
    EXPECT_FALSE(view->uiItemInfo->isActive());
    couple()->OnClose(false);

    // After the separation, the ring can be taken off, but not equipped again.
    server::PlainClient(service).as(player).web("couplebreak", {{"playerid", me}});
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_COUPLE_BREAKUP>(_PACKET_REQUEST_COUPLE_BREAKUP{.dwPlayerID = {her, me}})
                  ->nReturnCode,
              1);
    run(1);
    // The ring is still worn, so this tap takes it off. The next call must return false, because
    // without a partner it cannot be put on again.
    EXPECT_TRUE(wear());
    EXPECT_EQ(player.record.DeckData[0].nEquipCouple[0], 0);
    EXPECT_FALSE(wear());
}

// Goes from near to far: the same zone and channel, another channel, another zone, and finally a
// partner who has left. A refused teleport is tried in between.
TEST_F(CoupleTest, TeleportsToPartnerInAnyChannelOrZone)
{
    becomeCouple();
    const auto go = [&] { tap(open()->uiCoupleInfo->btnTeleport); };
    // The height comes from the terrain, so Mei stands on the ground at (90, 90). The check allows
    // a distance of 3, since the player need not land on the same spot.
    mei.record.Pos.vPos = service.terrain->onGround(player.record.Pos.nZone, 90, 90);
    go();
    EXPECT_FALSE(couple()->IsActive());
    EXPECT_NEAR(own->entityGO->worldPosition().x, 90, 3);

    client.send(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = 2});
    client.send(_PACKET_REQUEST_JOIN_ZONE{});
    ASSERT_TRUE(waitFor([this] { return !figureOf(mei); }));
    run(5);
    // Counts the creatures of a zone on the service for which the game has an entity. This tells
    // whether the game shows that zone or still keeps leftovers of it.
    const auto shown = [this](const server::Zone& zone) {
        return std::ranges::count_if(zone.creatures,
                                     [this](const auto& each) { return entities->FindID(each.first) != nullptr; });
    };
    // A reference to the zone of the old channel. After the teleport player.zone() is another one,
    // so both can be counted: the old must drop to 0 and the new must show as many as before.
    const server::Zone& before = player.zone();
    const ptrdiff_t creatures = shown(before);
    go();
    EXPECT_TRUE(waitFor([this] { return figureOf(mei) && GameData::Inst()->nChannelID == 2; }));
    run(5);
    EXPECT_EQ(shown(before), 0);
    EXPECT_EQ(shown(player.zone()), creatures);

    service.script<_PACKET_REQUEST_COUPLE_TELEPORT>(server::refuse(ErrorCode::ERROR_DONT_TELEPORT_AREA));
    go();
    answer("You cannot follow your partner there.", false);
    client.send(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = 102});
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = 102});
    go();
    // The zone ID alone is not enough, because the new zone also has to finish loading before the
    // next step.
    EXPECT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == 102 && hasArrived(); }));
    EXPECT_EQ(player.record.Pos.nZone, 102);

    client.service.disconnect(client.connection);
    go();
    answer("Your partner is not here.", false);
    EXPECT_FALSE(MessageBox::top()) << "a single message";
}

// A failed request says nothing about the couple, so neither a lost nor a refused reply may turn
// the player into a single.
TEST_F(CoupleTest, FailedRequestKeepsStateOfCouple)
{
    becomeCouple();
    // A successful check first, so that isCouple is known to be true before the failures begin.
    InterCouple::CheckCouple();
    run(1);
    ASSERT_TRUE(InterCouple::isCouple);
    service.script("coupleinfo", server::drop());
    InterCouple::CheckCouple();
    run(1);
    EXPECT_TRUE(InterCouple::isCouple);
    open();
    service.script("coupleinfo", server::refuse(-6));
    couple()->UpdateData();
    run(1);
    EXPECT_TRUE(isForTwo());
    EXPECT_TRUE(InterCouple::isCouple);
}

TEST_F(CoupleTest, ReloadsListAfterLostReply)
{
    meiAsks("invitecouples", {{"couples", toJson(std::vector{me})}});
    run(2); // notified in the chat
    // Must be set before the window opens, because the drop is meant for its first request. The
    // count then stays empty, as "(0)" would claim that there are no proposals.
    service.script("recvcouple", server::drop());
    const auto match = open()->uiCoupleMatch;
    EXPECT_EQ(match->labelCount[2]->text(), "") << "number is still unknown";
    run(5);
    EXPECT_EQ(match->labelCount[2]->text(), "(1)");

    tap(match->toggleTab[2]);
    // Cleared so that the last chat check sees just new lines. The proposal was announced at the
    // start and must not be announced again after lost replies.
    InterChattingMini::ClearChatData();
    service.script("recvcouple", server::drop().again(2));
    InterCouple::NotifyRequests();
    tap(match->btnRefresh);
    EXPECT_EQ(rows().size(), 1u) << "proposal is still open";
    InterCouple::NotifyRequests();
    run(1);
    EXPECT_TRUE(InterChattingMini::Filtered().empty()) << "already announced";

    couple()->OnClose(false);
    // Until the couple state is known, the window must not offer the search for a partner. The
    // page appears once the state has been loaded again.
    service.script("coupleinfo", server::drop());
    open();
    EXPECT_FALSE(match->isActive());
    run(5);
    EXPECT_TRUE(match->isActive());
}

// Reloading the list after a failure must keep the search that was last made, not start one from
// text the player is still typing.
TEST_F(CoupleTest, KeepsSearchResultAfterLostReply)
{
    // Together with Mei these make three suggestions.
    for (const char* name : {"Feng", "Qing"}) service.addPlayer(service.accounts->of(AuthType::Device, name), name);
    const auto match = open()->uiCoupleMatch;
    ASSERT_EQ(rows().size(), 3u);
    Pilot::type("InterCouple.uiCoupleMatch.inputNickname", "mei");
    tap(match->btnFind);
    // Typed but not searched for. If the reload used this text, Mei would vanish from the list, so
    // her row proves that the old search was kept.
    Pilot::type("InterCouple.uiCoupleMatch.inputNickname", "qi");
    service.script("recvcouple", server::drop());
    InterCouple::NotifyRequests();
    run(6);
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_EQ(rows()[0]->playerid, her);
    EXPECT_EQ(match->inputNickname->text(), "qi") << "typed text stays";
    tap(match->btnRefresh);
    EXPECT_EQ(rows().size(), 3u);

    service.lag = 1;
    // The first reply is lost, and 5.5 seconds later the reload may be waiting for its delayed
    // answer while the player starts a search. Whichever reply comes last, the list has to show
    // the search result.
    service.script("recvcouple", server::drop());
    InterCouple::NotifyRequests();
    run(5.5);
    tap(match->btnFind);
    run(3);
    EXPECT_EQ(rows().size(), 1u) << "background reload does not replace the search";
}

/// If the service refuses a proposal, the suggestions do not change. A successful proposal removes its recipient from them,
/// even if another tab is open when the reply arrives.
TEST_F(CoupleTest, RemovesProposedPlayersFromSuggestions)
{
    for (const char* name : {"Feng", "Qing"}) service.addPlayer(service.accounts->of(AuthType::Device, name), name);
    const auto match = open()->uiCoupleMatch;
    ASSERT_EQ(rows().size(), 3u);
    service.script("invitecouples", server::refuse(-6));
    // On the suggestions tab this button proposes to everyone listed. All three rows must remain,
    // since the service refused.
    tap(match->btnSendAll);
    EXPECT_EQ(rows().size(), 3u);

    // The delay lets the tab change before the reply arrives, so the reply has to update the
    // counts of a tab that is no longer shown.
    service.lag = 1;
    const uint32_t asked = rows()[0]->playerid;
    tap(rows()[0]->buttonRequest);
    tap(match->toggleTab[1]);
    run(3);
    service.lag = 0;
    // One of three suggestions has moved to the sent proposals, which leaves 2 and 1.
    EXPECT_EQ(match->labelCount[0]->text() + match->labelCount[1]->text(), "(2)(1)");
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_EQ(rows()[0]->playerid, asked);
    // The open tab holds the sent proposals, so the button now withdraws them, and the service's
    // list must end up empty.
    tap(match->btnSendAll);
    EXPECT_TRUE(service.sharedState->couples.proposals.empty());
}
