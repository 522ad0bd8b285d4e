/*
 * Plays quests the way a player does: tap the tracker, walk to the NPC, read the dialogue, answer
 * the offer, hunt and collect the reward. Quest records come from tell() or from the player's
 * record, and replies to accept and reward requests can be scripted with answer() before the
 * button is pressed. Several tests disturb this course with open windows, lost connections, other
 * journeys or a return to the character selection. They then check that each dialogue, window and
 * request comes once, in turn, or not at all.
 */
#include "core/StringMng.h"
#include "features/growth/MonsterArea.h"
#include "features/quests/InterNpcQuest.h"
#include "features/quests/InterNpcTalk.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterMail.h"
#include "hud/InterMap.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "ui/MessagePopup.h"
#include "WithQuests.h"
#include "world/CameraManager.h"
#include "world/GameMain.h"

namespace
{
using Behaviour = EntityMyself::CurrentBehaviour;

class QuestPlayTest : public WithQuests
{
protected:
    QuestPlayTest() { MessageBox::Inst(); }

    static Ref<InterNpcTalk> talking() { return window<InterNpcTalk>(NGType::NpcTalk); }
    static Ref<InterNpcQuest> offer() { return window<InterNpcQuest>(NGType::NpcQuest); }
    // False as long as the NPC is not in the zone, so it can be polled during the journey.
    bool isNear(int32_t npc) const
    {
        const auto entity = entities->GetEntityFromNPC_ID(npc);
        return entity && own->distanceCheck(entity->entityGO->worldPosition(), 3);
    }
    /// Reads the whole dialogue, and waits until the NPC offers the quest or its reward.
    static void listen()
    {
        // A failed ASSERT leaves only this helper. The calling test carries on and may fail again
        // further down.
        ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }));
        run(0.5);
        // The number of pages is not fixed, so it taps until the talk window is gone, but ten
        // times at most.
        for (int taps = 0; taps < 10 && shows(NGType::NpcTalk); ++taps) Pilot::press("InterNpcTalk.OnNext");
        ASSERT_TRUE(waitFor([] { return shows(NGType::NpcQuest); }, 3));
    }
    // Must be called before the request is sent. For a registration the record is the accepted
    // quest and the id goes unused. For a reward the id names the finished quest and the record is
    // the next one, or empty if none follows.
    template <class Request> void answer(int32_t quest, const _QUEST_DATA& record)
    {
        if constexpr (std::same_as<Request, _PACKET_REQUEST_QUEST_REGIST>)
            service.script<Request>(server::send(_PACKET_RESPONSE_QUEST_REGIST{.nReturnCode = 1, .QuestData = record}));
        else
            service.script<Request>(server::send(
                _PACKET_RESPONSE_QUEST_REWARD{.nReturnCode = 1, .nQuestID = quest, .NextQuestData = record}));
    }
    // Counts all requests since the service started counting, not just those of the latest offer.
    int accepted() const { return service.count<_PACKET_REQUEST_QUEST_REGIST>(); }
    int rewarded() const { return service.count<_PACKET_REQUEST_QUEST_REWARD>(); }
};
} // namespace

TEST_F(QuestPlayTest, LeadsThroughDialogueHuntAndReward)
{
    tell({hunt});
    touch(tracker->mainQuestItem());
    ASSERT_TRUE(waitFor([] { return shows(NGType::Distance); }, 2));
    EXPECT_EQ(Pilot::text("InterDistance.labelInfo"), "On the way to the quest");
    listen();
    EXPECT_TRUE(isNear(elder));
    EXPECT_FALSE(shows(NGType::Distance)) << "arrived";
    EXPECT_EQ(offer()->slotRewards[0]->tblItem->dwID, cup);
    EXPECT_FALSE(offer()->slotRewards[1]->isActive());

    answer<_PACKET_REQUEST_QUEST_REGIST>(hunt, {hunt, QUESTSTATE_REGIST});
    Pilot::press("InterNpcQuest.btnAccept");
    run(0.5);
    EXPECT_FALSE(shows(NGType::NpcQuest));
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::MainQuest);
    // Counts boars by experience, at 12 for each: 11 still gives 0, 12 gives 1 and 24 gives 2.
    const auto boars = [&] { return player.record.llExp / 12; };
    ASSERT_TRUE(waitFor([&] { return boars() >= 1; }));
    EXPECT_FALSE(shows(NGType::Distance)) << "character fights";
    // The kill is real, but the quest's progress is sent by hand, since the sample quest is known
    // only through tell().
    tell({hunt, QUESTSTATE_REGIST, {1}});
    EXPECT_EQ(tracker->mainQuestItem()->labelCount->text(), "1/2");
    ASSERT_TRUE(waitFor([&] { return boars() >= 2; }));
    tell({hunt, QUESTSTATE_REWARD, {2}});

    // There is no tap before this: with the reward state the character has to walk to the seller
    // by itself.
    listen();
    EXPECT_TRUE(isNear(seller));
    answer<_PACKET_REQUEST_QUEST_REWARD>(hunt, {talk});
    Pilot::press("InterNpcQuest.btnOk");
    run(1);
    EXPECT_FALSE(shows(NGType::NpcQuest));
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::Normal);
    EXPECT_EQ(quests->_mainQeust->QuestID, talk);
    run(10);
    EXPECT_FALSE(shows(NGType::NpcTalk)) << "next quest needs a tap";
}

/// Given: a monster that attacked the character was defeated, and has respawned. It no longer counts as an attacker.
TEST_F(QuestPlayTest, IgnoresRespawnedAttackerDuringTravel)
{
    // Enough health to outlast the fight, set both in the player's record and in the client's
    // entity.
    player.point(ePOINT::HP) = own->curHp = own->info->nPoint[+ePOINT::HP] = 100'000;
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindTblID(boar)); }));
    // The id is kept because a second search by table id could find another boar, while the test
    // needs the same one to return.
    const int32_t id = entities->FindTblID(boar)->_ID;
    own->Warp(entities->FindID(id)->entityGO->worldPosition() + Vec3(-2, 0, 0));
    run(0.5);
    _PACKET_BROADCAST_HIT hit{.nAttackerID = id};
    hit.Victim[0] = {.nTargetID = own->_ID, .eJudge = eJUDGE::JUDGE_SUCCESS, .eDamage = eDAMAGE::DAMAGE_HP};
    // Sends the player's present points, so the hit makes the boar an attacker without changing
    // the health.
    hit.Victim[0].nPoint = player.record.nPoint;
    player.send(hit);
    const auto isThere = [&] { return entities->FindID(id) && !entities->FindID(id)->_bIsDead; };
    ASSERT_TRUE(waitFor([&] { return !isThere(); })) << "character defends itself";
    // Waits for the respawn and for the character to be idle again. Otherwise blows of the first
    // fight could fall into the count taken below.
    ASSERT_TRUE(waitFor([&] { return isThere() && own->_currentBehaviour() == Behaviour::Normal; }, 200));

    tell({hunt});
    const int blows = service.count<_PACKET_REQUEST_PLAYER_ATTACK>();
    touch(tracker->mainQuestItem());
    listen();
    // An equal count means the character passed the boar without striking it.
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_ATTACK>(), blows);
}

TEST_F(QuestPlayTest, RemoteDialogueOpensOnce)
{
    tell({hunt});
    // With target type 0 the dialogue opens at once, away from the NPC. The character walks there
    // afterwards, and its arrival must not open the dialogue again.
    quests->_mainQeust->TargetType = 0;
    touch(tracker->mainQuestItem());
    ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 3));
    EXPECT_FALSE(isNear(elder));
    listen();
    ASSERT_TRUE(waitFor([&] { return isNear(elder); }, 4));
    run(0.5);
    EXPECT_FALSE(shows(NGType::NpcTalk));
}

TEST_F(QuestPlayTest, DialoguesAndRewardsWaitForOpenWindow)
{
    const auto page = [](NGType type) { return NGUIManager::instance()->GetUI(type, true); };
    tell({hunt});
    touch(tracker->mainQuestItem());
    // Opened while the character is still walking. Arrival may neither close this window nor open
    // the dialogue over it, but the dialogue has to follow once the window is closed.
    Pilot::openWindow("FieldBoss");
    ASSERT_TRUE(waitFor([&] { return isNear(elder); }));
    run(3);
    EXPECT_TRUE(page(NGType::FieldBoss)->IsActive());
    page(NGType::FieldBoss)->OnClose(true);
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 2));
    Pilot::press("InterNpcTalk.skipButton");
    run(0.5);
    // Dismisses the offer, so the second half starts with no quest window open.
    offer()->OnClose(true);

    // The reward is also put into the player's record, because the notification sent after the
    // reconnect is taken from there.
    auto& reward = player.record.QuestData[+eQUESTSLOT::QUESTSLOT_ZONE_CLEAR] = {1901, QUESTSTATE_REWARD};
    tell(reward);
    Pilot::openWindow("Attend");
    run(6);
    service.dropConnections();
    run(15); // the notification is repeated
    EXPECT_TRUE(page(NGType::Attend)->IsActive());
    page(NGType::Attend)->OnClose(true);
    ASSERT_TRUE(waitFor([] { return shows(NGType::QuestResult); }, 2));
    Pilot::press("InterQuestResult.btnContinue");
    run(2);
    EXPECT_FALSE(shows(NGType::QuestResult));
    // The reward was announced twice, before and after the lost connection, but may be claimed
    // only once.
    EXPECT_EQ(rewarded(), 1);
}

TEST_F(QuestPlayTest, OpensQuestWindowsOneByOne)
{
    tell({hunt});
    touch(tracker->mainQuestItem());
    // Holds the dialogue back on arrival, so that it is still due when the zone reward is
    // announced.
    Pilot::openWindow("Mail");
    ASSERT_TRUE(waitFor([&] { return isNear(elder); }));
    run(3);
    window<InterMail>(NGType::Mail)->OnClose(true);
    tell({zone, QUESTSTATE_REWARD});
    answer<_PACKET_REQUEST_QUEST_REGIST>(hunt, {hunt, QUESTSTATE_REGIST});
    answer<_PACKET_REQUEST_QUEST_REWARD>(zone, {});
    std::string seen;
    // Looks 150 times at steps of 0.1, and presses buttons on every 30th look only: 29, 59, 89,
    // 119 and 149. Each window thus stays open for a while, in which a second one would be
    // noticed.
    for (int looks = 0; looks < 150; ++looks) {
        const std::pair<NGType, std::string> windows[] = {{NGType::QuestResult, "InterQuestResult.btnContinue"},
                                                          {NGType::NpcTalk, "InterNpcTalk.skipButton"},
                                                          {NGType::NpcQuest, "InterNpcQuest.btnAccept"}};
        const auto isOpen = [](const auto& each) { return NGUIManager::instance()->IsLoadedOpened(each.first); };
        EXPECT_LE(std::ranges::count_if(windows, isOpen), 1) << "after " << seen;
        for (const auto& [type, button] : windows)
            if (looks % 30 == 29 && Pilot::tryPress(button)) seen += enumName(type) + ' ';
        run(0.1);
    }
    // The zone reward has to wait until the dialogue and the offer that follows it are done.
    EXPECT_EQ(seen, "NpcTalk NpcQuest QuestResult ");
}

TEST_F(QuestPlayTest, LeavingCancelsPendingDialogue)
{
    tell({hunt});
    touch(tracker->mainQuestItem());
    Pilot::openWindow("Mail");
    ASSERT_TRUE(waitFor([&] { return isNear(elder); }));
    run(1);
    Pilot::openWindow("Map");
    run(1);
    const auto map = window<InterMap>(NGType::Map);
    tap(map->uiMapLocal->toggleTab[2]);
    // Sends the character to the first hunting ground in the list. This new journey must cancel
    // the dialogue that was waiting at the elder.
    tap(map->uiMapLocal->uiTableType->items().at(0)->get<MonsterArea>()->subButton);
    map->OnClose(false);
    run(3);
    EXPECT_TRUE(own->isTravelling());
    EXPECT_FALSE(shows(NGType::NpcTalk));
}

TEST_F(QuestPlayTest, NoRewardWindowInCharacterSelection)
{
    tell({hunt});
    tell({zone, QUESTSTATE_REWARD});
    // Leaves while the zone message is showing, when the reward window is still to come.
    ASSERT_TRUE(waitFor([] { return shows(NGType::QuestAZMessage); }, 5));
    returnToCharacters();
    run(5);
    EXPECT_FALSE(shows(NGType::QuestResult));
}

TEST_F(QuestPlayTest, StartsDialogueAtShortDistance)
{
    tell({hunt});
    ASSERT_TRUE(waitFor([this] { return entities->CheckNotNullNPC(elder); }));
    // At 1.1 from the elder there is hardly any way to go, so the dialogue must not depend on a
    // real walk.
    own->Warp(entities->GetEntityFromNPC_ID(elder)->entityGO->worldPosition() + Vec3(1.1f, 0, 0));
    own->MoveStop();
    run(0.2);
    touch(tracker->mainQuestItem());
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 3));
}

TEST_F(QuestPlayTest, CharacterDoesNotCoverNpcInDialogue)
{
    tell({hunt});
    quests->_mainQeust->Target = seller;
    ASSERT_TRUE(waitFor([this] { return entities->CheckNotNullNPC(seller); }));
    own->Warp(entities->GetEntityFromNPC_ID(seller)->entityGO->worldPosition() +
              Vec3(0, 0, -0.9f)); // as after teleporting
    run(0.2);
    touch(tracker->mainQuestItem());
    ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 3));
    run(1);
    const auto pixel = [](const Ref<Entity>& who) {
        return Camera::main()->toScreen(who->entityGO->worldPosition() + Vec3(0, 1.5f, 0)).value();
    };
    EXPECT_TRUE(own->bVisible);
    // Compares the screen positions of points 1.5 above both figures. More than 60 apart sideways
    // means the character was moved out of the NPC's way, and bVisible rules out that it was just
    // hidden.
    EXPECT_GT(std::abs(pixel(own).x - pixel(entities->GetEntityFromNPC_ID(seller)).x), 60);
}

TEST_F(QuestPlayTest, CompletedEventQuestStartsNoDialogue)
{
    tell({event});
    quests->_eventQeust->Target = 3004; // NPC is in another zone
    // With its NPC absent the quest can only wait. Its state then changes before the NPC appears,
    // so the waiting dialogue has to be dropped.
    quests->RunEventQuest(event);
    run(1);
    quests->_eventQeust->ChangeResist();
    entities->InsertNPC(-7, 3004);
    run(3);
    // Without this check, a missing NPC would also explain why no dialogue opens.
    ASSERT_TRUE(entities->GetEntityFromNPC_ID(3004));
    EXPECT_FALSE(shows(NGType::NpcTalk));
}

TEST_F(QuestPlayTest, CameraReturnsAfterReconnectDuringDialogue)
{
    tell({event});
    quests->_eventQeust->Target = elder;
    quests->RunEventQuest(event);
    ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }));
    service.dropConnections();
    run(10); // the quest record has changed or is gone
    // The dialogue may or may not have outlived the reconnect, so a missing button is no failure
    // here.
    Pilot::tryPress("InterNpcTalk.skipButton");
    // Moves the character 8 away. A camera still held by the dialogue would stay behind, and the
    // distance below would be far above 2.
    own->SetPos(own->entityGO->worldPosition() + Vec3(0, 0, 8), {}, true);
    run(1);
    const Vec3 seen = GameData::Inst()->gamemain->cameramanager->object()->worldPosition();
    EXPECT_LT((seen - own->entityGO->worldPosition()).length(), 2);
}

TEST_F(QuestPlayTest, SendsOneRequestPerOffer)
{
    tell({hunt});
    const auto open = [&] {
        offer()->OnOpen(quests->_mainQeust);
        run(0.2);
    };
    NGUIManager::instance()->GetUI<InterNpcQuest>(NGType::NpcQuest, true);
    open();
    // Leaves the request unanswered, so the window is still open when its time runs out.
    service.script<_PACKET_REQUEST_QUEST_REGIST>(server::silent());
    // The offer accepts by itself after about 5. With the 0.2 from opening, the button is pressed
    // at 4.7, and the following run(1) passes the limit during the request.
    run(4.5);
    Pilot::press("InterNpcQuest.btnAccept");
    run(1);
    EXPECT_EQ(accepted(), 1) << "the time limit of the window ends during the request";

    offer()->OnClose(true);
    open();
    service.script<_PACKET_REQUEST_QUEST_REGIST>(server::refuse(-1));
    // Nothing is pressed this time: 0.2 and 5 together exceed the limit, so the timer sends the
    // second request.
    run(5);
    EXPECT_EQ(accepted(), 2) << "no answer counts as consent";
    EXPECT_FALSE(shows(NGType::NpcQuest));
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::Normal) << "request was refused";
}

TEST_F(QuestPlayTest, OfferTimerPausesWhilePlayerWrites)
{
    tell({hunt});
    NGUIManager::instance()->GetUI<InterNpcQuest>(NGType::NpcQuest, true);
    offer()->OnOpen(quests->_mainQeust);
    run(2.5);
    // Half of the bar is left after 2.5, so the whole limit is 5.
    EXPECT_NEAR(offer()->barTimer->value(), 0.5f, 0.1f);
    window<InterChattingMini>(NGType::ChattingMini)->OnOpenMain();
    window<InterChatting>(NGType::Chatting)->uiInput->setSelected(true);
    Finger::type("One moment");
    // Longer than the 2.5 that remain. Without the pause the offer would be accepted here.
    run(6);
    EXPECT_EQ(accepted(), 0);
    window<InterChatting>(NGType::Chatting)->OnClose(true);
    // Makes 4.5 of counted time, just short of the limit. The next 1.5 bring it to 6, and the
    // request goes out once.
    run(2);
    EXPECT_EQ(accepted(), 0);
    run(1.5);
    EXPECT_EQ(accepted(), 1);
}

TEST_F(QuestPlayTest, ShowsActionsForStateAndZone)
{
    NGUIManager::instance()->GetUI<InterNpcQuest>(NGType::NpcQuest, true);
    // Opens the offer for one state and zone type and returns the names of the visible buttons. It
    // sets the zone type back to field afterwards, as that value is shared by the whole game.
    const auto buttons = [&](const Held<QuestInfo>& quest, eQUESTSTATE state, eZONETYPE zone) {
        GameData::Inst()->curZoneType = zone;
        quest->eQuestState = state;
        offer()->OnOpen(quest);
        std::string shown;
        for (const auto& [button, name] :
             {std::pair(offer()->btnAccept, "accept "), std::pair(offer()->btnEnter, "enter "),
              std::pair(offer()->btnOk, "reward ")})
            if (button->isActive()) shown += name;
        offer()->OnClose(true);
        GameData::Inst()->curZoneType = eZONETYPE::ZONETYPE_FIELD;
        return shown;
    };
    own->info->nLevel = 30;
    tell({scroll});
    tell({event});
    using enum eZONETYPE;
    // A sub quest not yet taken offers the way into its dungeon, and accepting is possible only
    // inside. The event quest, in the same state and zone, can be accepted on the spot.
    EXPECT_EQ(buttons(quests->_subQeust, QUESTSTATE_NONE, ZONETYPE_FIELD), "enter ");
    EXPECT_EQ(buttons(quests->_subQeust, QUESTSTATE_REGIST, ZONETYPE_QUEST_DUNGEON), "accept ");
    EXPECT_EQ(buttons(quests->_subQeust, QUESTSTATE_REWARD, ZONETYPE_QUEST_DUNGEON), "reward ");
    EXPECT_EQ(buttons(quests->_eventQeust, QUESTSTATE_NONE, ZONETYPE_FIELD), "accept ");

    quests->_eventQeust->eQuestState = QUESTSTATE_REWARD;
    offer()->OnOpen(quests->_eventQeust);
    // The empty record means that no quest follows, so the event quest has to disappear from the
    // manager.
    answer<_PACKET_REQUEST_QUEST_REWARD>(event, {});
    Pilot::press("InterNpcQuest.btnOk");
    run(0.5);
    EXPECT_FALSE(quests->_eventQeust);
    EXPECT_FALSE(shows(NGType::NpcQuest));
}

TEST_F(QuestPlayTest, QuestTravelReplacesTravelFromMap)
{
    tell({hunt});
    NGUIManager::instance()->GetUI(NGType::Map, true)->OnOpen();
    const auto map = window<InterMap>(NGType::Map);
    run(1);
    tap(map->uiMapLocal->toggleTab[2]);
    const auto way = map->uiMapLocal->uiTableType->items()[0]->get<MonsterArea>()->subButton;
    tap(way);
    EXPECT_EQ(way->label->text(), "On the way");
    tracker->mainQuestItem()->OnClick(); // the map covers the button
    run(0.5);
    // The label changes back because the quest's journey has replaced the one started from the
    // map.
    EXPECT_EQ(way->label->text(), "Go there");
}

TEST_F(QuestPlayTest, ContinuesStoryAfterLeavingAndReconnect)
{
    constexpr int32_t boars = 1003, letter = 1004, shirt = 2101; // quests of the real story
    player.point(ePOINT::LEVEL) = 2;
    player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC] = {.nQuestID = boars};
    // Looks the window up on each call instead of keeping the row, since the test enters the game
    // several times.
    const auto row = [] { return window<InterQuickQuest>(NGType::QuickQuest)->mainQuestItem(); };
    // Reads the count in the player's record, not the one on the screen, so both can be compared
    // later.
    const auto done = [&] { return player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC].nCount[0]; };

    enterAgain();
    touch(row());
    // Keeps the dialogue waiting at the NPC, so that the connection is lost in exactly that state.
    Pilot::openWindow("Mail");
    run(20);
    service.dropConnections(); // an NPC is waiting for the player
    run(10);
    window<InterMail>(NGType::Mail)->OnClose(true);
    listen();
    enterAgain(); // the quest was offered, but not accepted
    EXPECT_FALSE(shows(NGType::NpcQuest));
    touch(row());
    listen();
    Pilot::press("InterNpcQuest.btnAccept");
    ASSERT_TRUE(waitFor([&] { return done() == 2; }));
    // The quest is not tapped again after this, so the third kill shows that the hunt resumed
    // without the player.
    service.dropConnections();
    ASSERT_TRUE(waitFor([&] { return done() == 3; })) << "continues automatically";

    enterAgain();
    EXPECT_EQ(row()->labelCount->text(), StringMng::Format("{0}/5", done()));
    // One tap covers the rest of the hunt and the way to the NPC, where listen() waits for the
    // dialogue.
    touch(row());
    listen();
    enterAgain(); // the quest is complete, its reward is not claimed
    EXPECT_TRUE(row()->objComplete->isActive());
    touch(row());
    listen();
    Pilot::press("InterNpcQuest.btnOk");
    run(1);
    EXPECT_EQ(quests->_mainQeust->QuestID, letter);
    // One shirt in the bag: the interruptions have neither lost the reward nor doubled it.
    EXPECT_EQ(GetItemData_ItemCount(*GameData::Inst()->_UserData, shirt), 1);
}
