/*
 * Tests an NPC's buff window and the event alarm in a running client that talks to a service in
 * the same process. Taps and Pilot steer the client, and checks look at both sides: user() is what
 * the client knows, player is what the service has on record. After each action, run() or
 * waitFor() gives requests, replies and windows time to follow. Some steps act on the service
 * directly, to reach a state that the client has not asked for.
 */
#include "../../world/InZone.h"
#include "features/events/EventAlarm.h"
#include "features/events/InterEvent.h"
#include "features/events/InterEventBox.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Events.h"
#include "player/Effects.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/features/events/Events.h"
#include "server/features/quests/Quests.h"
#include "tables/rows/EventRows.h"
#include "ui/MessageBox.h"
#include "ui/Windows.h"
#include "world/overhead/BalloonMySelf.h"
#include "world/overhead/UIEntityText.h"

/// Tests of an NPC that offers buffs, and of the event alarm beside the minimap.
class EventBoxTest : public InZone
{
protected:
    static constexpr int32_t free = 51, sold = 52, price = 300; // ids of the buffs, and the price in gold
    // Filled by meet(), anew on each visit.
    Ref<InterEventBox> box;

    /// Moves the character to the NPC, and taps the prompt that opens the NPC's window.
    void meet()
    {
        constexpr int32_t villager = 2006;
        const auto own = entities->_MyChar;
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(villager)); }));
        const auto bai = entities->GetEntityFromNPC_ID(villager);
        // Places the character just beside the NPC. Stopping ends any walk in progress, which
        // could carry it away again before the prompt appears.
        own->SetPos(bai->entityGO->worldPosition() + Vec3(0, 0, -2), {}, true);
        own->MoveStop();
        const auto prompt = own->entityText->balloonMySelf;
        ASSERT_TRUE(waitFor([&] { return prompt->object()->isActive(); }, 10));
        tap(prompt->button);
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(shownWindow<InterEventBox>(NGType::EventBox)); }, 10));
        box = shownWindow<InterEventBox>(NGType::EventBox);
        run(0.3);
    }
};

TEST_F(EventBoxTest, GivesFreeBuffAndSellsBetterOne)
{
    constexpr int32_t forest = 102, auntSu = 2004;
    Pilot::goTo(forest);
    // Waits for both sides: the service has the new zone on record, and the client has arrived
    // there.
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
    MessageBox::Inst(); // as the lobby does
    QuestManager::instance()->_mainQeust = std::make_shared<QuestInfo>();
    QuestManager::instance()->_mainQeust->Target = auntSu; // NPCs only show the prompt near the quest target
    player.point(ePOINT::GOLD) = user().nPoint[+ePOINT::GOLD] = 500;
    const int32_t health = user().nPoint[+ePOINT::HP];
    meet();
    // The refusal answers the first tap only. The window must stay open after it, so that the
    // second tap can repeat the request, which is then granted and closes the window.
    service.script<_PACKET_REQUEST_NPC_EVENT_BUFF>(server::refuse(0));
    tap(box->buttonConfirm);
    run(0.5);
    EXPECT_TRUE(box->IsOpened());
    tap(box->buttonConfirm);
    run(0.5);
    EXPECT_FALSE(box->IsOpened());
    EXPECT_TRUE(IsActiveAura(user(), free));
    EXPECT_EQ(user().nPoint[+ePOINT::HP], health);
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], 500);

    meet();
    EXPECT_FALSE(box->buttonConfirm->isEnabled()) << "one at a time";
    tap(box->buttonConfirmCash);
    run(0.3);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "It lasts 30 minutes.\nPay for it with Gold?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_TRUE(IsActiveAura(user(), sold));
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], 500 - price);

    // Of the 500 gold, 200 are left, less than the price of 300. Confirming the purchase again
    // must leave them untouched.
    meet();
    tap(box->buttonConfirmCash);
    run(0.3);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(player.point(ePOINT::GOLD), 500 - price) << "not enough gold";
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);

    // With other table data, the NPC gives an item.
    constexpr int32_t thing = 2, tea = 10002;
    // The table hands out const rows; the cast lets the test change the offer that the service
    // reads.
    auto& offer = const_cast<_TABLE_EVENT_NPC&>(*service.tables.mTableEventNPC.Find(1));
    offer.dwFreeRewardType = thing;
    offer.dwFreeRewardValue = tea;
    // Takes the NPC's id from the last request that the window sent, so that the requests below
    // address the same NPC without its window.
    const int32_t villager = service.last<_PACKET_REQUEST_NPC_EVENT_BUFF>()->nSequenceID;
    // Asks for the free offer directly and returns how many teas the player then has on record.
    const auto take = [&] {
        packets().Send_ReqNPCEventBuff([](const auto& reply) { return reply->nReturnCode; }, villager, 0);
        run(0.5);
        return GetItemData_ItemCount(player.record, tea);
    };
    const int64_t before = GetItemData_ItemCount(player.record, tea);
    EXPECT_EQ(take(), before + 1);
    EXPECT_EQ(take(), before + 1) << "one a day";
    // Moving the clock is followed by a renew, after which the daily limit allows one more: before
    // + 2 in all.
    service.setNow(service.now() + TimeSpan::days(1));
    server::Quests(player).renew();
    EXPECT_EQ(take(), before + 2);
}

TEST_F(EventBoxTest, AlarmCountsDownToReward)
{
    constexpr int32_t firstStep = 701;
    const auto alarm = EventAlarm::Get();
    // The label puts a non-breaking space between number and unit, so an ordinary space would not
    // match. It starts at 0 minutes, so less than a minute is left, and the wait of 70 below
    // covers it.
    EXPECT_TRUE(alarm->labelText->text().starts_with("0\u00a0min")) << alarm->labelText->text();
    const std::string before = alarm->labelText->text();
    run(3);
    EXPECT_NE(alarm->labelText->text(), before);
    EXPECT_TRUE(waitFor([&] { return alarm->labelText->text() == "Event gift ready"; }, 70));
    tap(alarm->btnEvent);
    run(0.5);
    const auto path = window<InterEvent>(NGType::Event)->uiEventContinue;
    ASSERT_TRUE(path->isActive());
    EXPECT_TRUE(path->uiEventContinueInfo->labelTake->isActive());
    // Taking the first step makes 702 the current event. That one is not finished yet, so the
    // label for taking it disappears.
    tap(Layouts::part(path->uiTable->items()[0], "OnClick")->get<Button>());
    run(1);
    EXPECT_EQ(UIEventContinue::CurrentEventID()->nEventID, firstStep + 1);
    EXPECT_FALSE(path->uiEventContinueInfo->labelTake->isActive());
    window<InterEvent>(NGType::Event)->OnClose(false);
    run(0.5);
    // The second step waits for monsters and not for time, so the alarm shows a task in place of
    // the countdown.
    EXPECT_EQ(alarm->labelComment->text(), "Defeat 5 monsters.");
    EXPECT_FALSE(alarm->labelText->object()->isActive());

    // Finishes and claims the second step on the service, so the record moves on to the third.
    server::Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ALL, 0, 5);
    server::Events(player).reward(firstStep + 1); // the reply is lost with the connection
    service.dropConnections();
    run(1);
    EXPECT_TRUE(waitFor([&] { return player.connection && hasArrived(); }));
    // No reply has told the client about the third step; the alarm can only know it from the data
    // that came with the new connection.
    EXPECT_EQ(alarm->labelComment->text(), "Drink 3 potions.");
}
