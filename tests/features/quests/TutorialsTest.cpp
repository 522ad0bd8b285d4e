/*
 * Plays the tutorials as a player would, by touching the gap that the tutorial leaves around a
 * control, and checks what the touches achieve. The fixture waits for loading, clears the marks of
 * seen tutorials and then makes a quest the main quest, which starts its tutorial. Those marks
 * exist in the service's record and in the client's user data, and both have to match. Further
 * tests cover what a tutorial holds back, such as automatic play, rewards and offers of better
 * items, and what must keep working while it waits.
 */
#include "engine/ui/Typewriter.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/TutorialManager.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Items.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/CreatureRows.h"
#include "WithQuests.h"

/// Tutorials, mainly those of the main quests.
class TutorialsTest : public WithQuestWindow
{
protected:
    // The same window serves all tutorials, so this reference stays in use for the whole test,
    // even after a new login.
    const Ref<InterTutorial> tutorial = window<InterTutorial>(NGType::Tutorial);
    static constexpr _QUEST_DATA aboutBells{.nQuestID = 1008, .eQuestState = QUESTSTATE_REWARD};

    /// Makes `quest` the main quest, with no tutorial seen yet, and waits for its tutorial.
    void begin(const _QUEST_DATA& quest)
    {
        MessageBox::Inst();
        ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
        // Both sides keep these marks. They are cleared together so that neither counts a tutorial
        // as seen, and before beginWith(), which starts the tutorial.
        player.record.nTutorial = {};
        GameData::Inst()->_UserData->nTutorial = {};
        beginWith(quest);
        ASSERT_TRUE(waitFor([&] { return tutorial->IsActive(); }, 5));
    }
    void follow()
    {
        // Looks twice a second and touches whatever the tutorial points to. The limit of 60 looks
        // ends the loop if a step never completes, and the check below then names that step.
        for (int looks = 0; looks < 60 && tutorial->IsActive(); ++looks) {
            run(0.5);
            if (MessageBox::top()) Pilot::press("MessagePopup.buttonDatas1.button"); // confirms a price
            // Between two steps nothing is visible yet, and a touch would have no target.
            if (!tutorial->contents->isActive() && !tutorial->npcTalk->isActive()) continue;
            Finger finger;
            finger.pressAt(Vec2(tutorial->gap->object()->worldPosition()));
            finger.release();
        }
        EXPECT_FALSE(tutorial->IsActive()) << "at step " << tutorial->currentTutorialIndex;
    }
    /// Accepts `quest` after its dialogue. The tutorials about travel and equipment count as seen.
    void accept(int32_t quest)
    {
        MessageBox::Inst();
        ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
        // Index 1 and 2 are marked on both sides, so these two tutorials do not interrupt the way
        // to the NPC.
        for (auto* const seen : {&player.record.nTutorial, &GameData::Inst()->_UserData->nTutorial}) {
            *seen = {};
            (*seen)[1] = (*seen)[2] = 1;
        }
        beginWith({.nQuestID = quest});
        run(1);
        touch(tracker->mainQuestItem());
        Pilot::tryPress("MessagePopup.buttonDatas1.button"); // on foot
        // The long limit covers the walk to the NPC.
        ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 100));
        for (int taps = 0; taps < 20 && shows(NGType::NpcTalk); ++taps) Pilot::press("InterNpcTalk.OnNext");
        Pilot::press("InterNpcQuest.btnAccept");
    }
    bool playsByItself() const { return own->_currentBehaviour() == EntityMyself::CurrentBehaviour::MainQuest; }
    // Waits up to 5 seconds for the step to become visible, then compares positions, since the gap
    // lies over the control it explains. The control must exist, because its position is read.
    bool pointsTo(const Ref<GameObject>& control) const
    {
        return waitFor([&] { return tutorial->contents->isActive(); }, 5) &&
               (tutorial->gap->object()->worldPosition() - control->worldPosition()).length() < 5;
    }
    // Touches once and does not check that a step is visible, so the caller waits for that first.
    void touchIt() const
    {
        Finger finger;
        finger.pressAt(Vec2(tutorial->gap->object()->worldPosition()));
        finger.release();
        run(0.5);
    }
    /// Marks the reward of the first zone as claimed.
    void isInTheForest()
    {
        // With the next zone quest in the slot, no reward window interrupts the tutorial.
        // ZoneRewardWaitsForTutorial leaves this call out because it needs that window.
        recordOf(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR) = {.nQuestID = 1902, .eQuestState = QUESTSTATE_REGIST};
    }
};

TEST_F(TutorialsTest, LeadsToQuest)
{
    begin({.nQuestID = 1001});
    follow();
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); })) << "character travels to the NPC";
}

TEST_F(TutorialsTest, LeadsToRingInBagAndEquipsIt)
{
    constexpr int32_t ring = 2301;
    reachLevel(player, 2);
    // give() changes the service's record and tell() informs the client, which needs to know the
    // ring before the tutorial can point to it.
    server::Gains(player).tell(std::array{player.give(ring)});
    begin({.nQuestID = 1004});
    follow();
    EXPECT_EQ(std::ranges::count(player.creature().EquipItem, ring, &_ITEM_DATA::nItemID), 1);
}

TEST_F(TutorialsTest, LeadsToBothItemsFromSmith)
{
    constexpr int32_t shoes = 2101, bands = 2201;
    reachLevel(player, 2);
    server::Gains(player).tell(std::array{player.give(shoes), player.give(bands)});
    // The answer to the first request arrives late. The tutorial must still go on to the second
    // item.
    service.lag = 0.5;
    begin({.nQuestID = 1004});
    follow();
    for (const int32_t item : {shoes, bands})
        EXPECT_EQ(std::ranges::count(player.creature().EquipItem, item, &_ITEM_DATA::nItemID), 1) << item;
}

TEST_F(TutorialsTest, LeadsToOneOfTwoEqualItems)
{
    constexpr int32_t shoes = 2101;
    reachLevel(player, 2);
    server::Gains(player).tell(std::array{player.give(shoes), player.give(shoes)});
    // Longer than the half second between two looks of follow(), so another touch can come before
    // the answer. It must not equip the second pair too.
    service.lag = 1;
    begin({.nQuestID = 1004});
    follow();
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_EQUIP>(), 1);
}

TEST_F(TutorialsTest, KeepsItemThatIsAlreadyEquipped)
{
    constexpr int32_t ring = 2301;
    reachLevel(player, 2);
    server::Gains(player).tell(std::array{player.give(ring)});
    const auto isWorn = [&] {
        return std::ranges::count(player.creature().EquipItem, ring, &_ITEM_DATA::nItemID) == 1;
    };
    // Presses the button of the offer as soon as it exists and then allows a second for the item
    // to be worn. If either fails, the outer wait tries again.
    ASSERT_TRUE(waitFor([&] { return Pilot::tryPress("InterBetterItem.btnEquip") && waitFor(isWorn, 1); }));
    begin({.nQuestID = 1004});
    // The ring is already in place, so the tutorial has to end without taking it off.
    follow();
    EXPECT_TRUE(isWorn());
}

/// Checks that the character does not go to the monsters before the player taps the quest.
TEST_F(TutorialsTest, FirstFightNeedsInputOfPlayer)
{
    constexpr int32_t boars = 1003, seen = 10;
    reachLevel(player, 3);
    service.lag = 0.3;
    accept(boars);
    // Compared with the position at the end, to prove that the character stayed where it accepted
    // the quest.
    const Vec3 start = own->entityGO->worldPosition();
    const auto stick = Pilot::find("InterMainJoystick.btnTouch");
    ASSERT_TRUE(pointsTo(Pilot::find("InterMainQuickSlot.attack")));
    touchIt();
    ASSERT_TRUE(pointsTo(stick));
    // The attack button is done but the joystick step is not, so nothing may be saved yet.
    EXPECT_EQ(player.record.nTutorial[seen], 0) << "unfinished tutorial shows again after a login";
    enterAgain();
    // After the login the tutorial begins again at its first step, not at the joystick where it
    // was interrupted.
    ASSERT_TRUE(pointsTo(Pilot::find("InterMainQuickSlot.attack")));
    touchIt();
    ASSERT_TRUE(pointsTo(Pilot::find("InterMainJoystick.btnTouch")));
    touchIt();
    run(5);
    EXPECT_FALSE(tutorial->IsActive());
    EXPECT_NE(player.record.nTutorial[seen], 0);
    // The character and the quest list are looked up anew, because the fixture's references were
    // taken before the second login.
    const auto now = entities->_MyChar;
    EXPECT_LT((now->entityGO->worldPosition() - start).length(), 4);
    touch(window<InterQuickQuest>(NGType::QuickQuest)->mainQuestItem());
    EXPECT_TRUE(waitFor([&] { return recordOf(eQUESTSLOT::QUESTSLOT_EPIC).nCount[0] > 0; }, 60)) << "automatic again";
}

TEST_F(TutorialsTest, SkippedFightTutorialStaysSkipped)
{
    reachLevel(player, 3);
    accept(1003);
    ASSERT_TRUE(pointsTo(Pilot::find("InterMainQuickSlot.attack")));
    // The first answer declines, so the tutorial must still be active when the loop comes round.
    // The second one confirms the skip.
    for (const char* const answer : {"MessagePopup.buttonDatas2.button", "MessagePopup.buttonDatas1.button"}) {
        EXPECT_TRUE(tutorial->IsActive());
        Finger::key(Key::Back); // acts as the Skip button
        Pilot::press(answer);
        run(1);
    }
    EXPECT_FALSE(tutorial->IsActive());
    // A kill for the quest brings progress, which must neither bring the tutorial back nor start
    // automatic play.
    server::Quests(player).defeated(*service.tables.mTableCreature.Find(boar));
    run(5);
    EXPECT_FALSE(tutorial->IsActive());
    EXPECT_FALSE(playsByItself());
}

TEST_F(TutorialsTest, StoryWaitsUntilSkillWindowCloses)
{
    reachLevel(player, 4);
    isInTheForest();
    service.lag = 0.3; // the tutorial starts just before the travel
    accept(1005);
    ASSERT_TRUE(pointsTo(window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::SubMenu]->object()));
    // The story must not set off while the step waits for a touch.
    run(10);
    EXPECT_FALSE(own->isTravelling());
    touchIt();
    ASSERT_TRUE(waitFor([&] { return tutorial->contents->isActive(); }, 5));
    touchIt();
    ASSERT_TRUE(waitFor([] { return shows(NGType::SkillList); }, 5));
    // The tutorial is over by now, so it is the open skill window that holds the story back,
    // however long the player reads.
    run(150); // reads the skills
    EXPECT_FALSE(tutorial->IsActive());
    EXPECT_FALSE(playsByItself());
    Pilot::press("InterSkillList.uiTitlebar.buttonClose");
    EXPECT_TRUE(waitFor([&] { return playsByItself(); }, 3));
}

TEST_F(TutorialsTest, QuickTapsKeepSkillWindowUncovered)
{
    reachLevel(player, 4);
    isInTheForest();
    accept(1005);
    // Touches both steps as soon as they are visible. No remaining step may cover the window
    // afterwards, or its close button could not be pressed.
    for (int touches = 0; touches < 2; ++touches) {
        ASSERT_TRUE(waitFor([&] { return tutorial->contents->isActive(); }, 5));
        touchIt();
    }
    ASSERT_TRUE(waitFor([] { return shows(NGType::SkillList); }, 5));
    run(10);
    Pilot::press("InterSkillList.uiTitlebar.buttonClose");
    EXPECT_TRUE(waitFor([&] { return playsByItself(); }, 3));
}

TEST_F(TutorialsTest, StartsAfterLevelUpEffect)
{
    ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
    player.record.nTutorial = {};
    GameData::Inst()->_UserData->nTutorial = {};
    // Directly before the quest, so that the level-up effect is still running. begin() is not
    // used, because it would already wait for the tutorial.
    reachLevel(player, 3);
    beginWith({.nQuestID = 1004});
    // After 2 seconds the effect still delays the tutorial. It has to start within the next 3.
    run(2);
    EXPECT_FALSE(tutorial->IsActive());
    EXPECT_TRUE(waitFor([&] { return tutorial->IsActive(); }, 3));
}

TEST_F(TutorialsTest, NextTutorialStartsAfterIdleOne)
{
    ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
    player.record.nTutorial = {};
    GameData::Inst()->_UserData->nTutorial = {};
    reachLevel(player, 3);
    beginWith({.nQuestID = 1004}); // the level-up effect is visible
    // Opens another tutorial while that of the quest is still waiting for the effect to end.
    TutorialManager::CheckTutorialButtonClick(2600, 2, nullptr);
    ASSERT_TRUE(waitFor([] { return InterTutorial::IsExplaining(); }, 1));
    run(90);
    // Even after 90 idle seconds the waiting tutorial may not replace the visible one. It must not
    // be lost either, and follows when the window closes.
    EXPECT_EQ(tutorial->questID, 0);
    tutorial->OnClose(false);
    EXPECT_TRUE(waitFor([&] { return tutorial->questID == 1004; }, 3));
}

TEST_F(TutorialsTest, LeadsToFirstAchievement)
{
    constexpr int32_t firstHunt = 10001;
    reachLevel(player, 7);
    isInTheForest();
    server::Quests(player).defeated(*service.tables.mTableCreature.Find(boar));
    begin(aboutBells);
    follow();
    const auto& known = player.record.AchieveData;
    const auto found = std::ranges::find(known, firstHunt, &_ACHIEVE_DATA::nAchieveID);
    // An achievement whose reward can be claimed has the state REWARD. COMPLETE shows that the
    // tutorial led all the way to the claim.
    EXPECT_EQ(found->eAchieveState, eACHIEVESTATE::ACHIEVESTATE_COMPLETE);
}

TEST_F(TutorialsTest, LeadsToClaimOfAllAchievements)
{
    reachLevel(player, 7);
    isInTheForest();
    // A single kill would complete too few achievements: the test needs more than one unclaimed
    // reward.
    for (int i = 0; i < 10; ++i) server::Quests(player).defeated(*service.tables.mTableCreature.Find(boar));
    begin(aboutBells);
    const auto takeAll = [] { return Pilot::find("InterAchievement.buttonRewardAll"); };
    // Goes on until the tutorial points to the button that claims everything. The button is
    // checked first because it does not exist before its window opens, and pointsTo() reads its
    // position.
    for (int touches = 0; touches < 20 && !(takeAll() && pointsTo(takeAll())); ++touches) touchIt();
    const auto left = [this] {
        return std::ranges::count(player.record.AchieveData, eACHIEVESTATE::ACHIEVESTATE_REWARD,
                                  &_ACHIEVE_DATA::eAchieveState);
    };
    // With only one reward left, the touch could not show that it claims all of them.
    ASSERT_GT(left(), 1);
    touchIt();
    run(1);
    EXPECT_EQ(left(), 0);
    EXPECT_TRUE(shows(NGType::Achievement));
}

TEST_F(TutorialsTest, ZoneRewardWaitsForTutorial)
{
    reachLevel(player, 7);
    server::Quests(player).defeated(*service.tables.mTableCreature.Find(boar));
    begin(aboutBells);
    run(5);
    // The reward is held back twice: first by the tutorial, then by the achievement window that it
    // leaves open.
    EXPECT_FALSE(shows(NGType::QuestResult));
    follow();
    run(5);
    EXPECT_FALSE(shows(NGType::QuestResult)) << "achievement window is open";
    Pilot::press("InterAchievement.uiTitlebar.buttonClose");
    EXPECT_TRUE(waitFor([] { return shows(NGType::QuestResult); }, 3));
}

TEST_F(TutorialsTest, SkipsStepsThatAreAlreadyDone)
{
    reachLevel(player, 7);
    isInTheForest();
    server::Quests(player).defeated(*service.tables.mTableCreature.Find(boar));
    Pilot::openWindow("Achievement");
    // Claims the reward before the tutorial starts, so the step for it has nothing left to do. The
    // tutorial must still end with the window open.
    Pilot::press("InterAchievement.buttonRewardAll");
    run(1);
    NGUIManager::instance()->GetUI(NGType::Achievement, false)->OnClose(false);
    begin(aboutBells);
    follow();
    EXPECT_TRUE(shows(NGType::Achievement));
}

TEST_F(TutorialsTest, LeadsToDailyQuest)
{
    reachLevel(player, 5);
    isInTheForest();
    begin({.nQuestID = 1006, .eQuestState = QUESTSTATE_REGIST});
    follow();
    // The tutorial ends once the daily quest is accepted. The character must not start on it
    // automatically.
    EXPECT_EQ(recordOf(eQUESTSLOT::QUESTSLOT_DAILY_1).eQuestState, QUESTSTATE_REGIST) << "the player does the quest";
    EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::Normal);
}

TEST_F(TutorialsTest, WaitingTutorialBlocksNothing)
{
    reachLevel(player, 5);
    isInTheForest();
    begin({.nQuestID = 1006, .eQuestState = QUESTSTATE_REGIST});
    // Hides the control that the tutorial wants to point to, so the tutorial stays active without
    // anything to touch.
    window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::Quest]->object()->setActive(false);
    run(3);
    Pilot::openWindow("Mail");
    run(0.5);
    // Back has to close the mail and leave the waiting tutorial alone.
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(shows(NGType::Mail));
    EXPECT_TRUE(tutorial->IsActive());
    touch(tracker->mainQuestItem());
    run(0.5);
    EXPECT_TRUE(shows(NGType::Quest)) << "opens the daily quests";
    Finger::key(Key::Back);
    const int32_t today = recordOf(eQUESTSLOT::QUESTSLOT_DAILY_1).nQuestID; // without the tutorial
    // Does the daily quest on the service's side, in the order in which a player would. This
    // completes the main quest, so the next touch on it leads to the NPC.
    server::Quests work(player);
    work.accept(today);
    work.finish(today);
    work.reward(today);
    run(0.5);
    touch(tracker->mainQuestItem());
    Pilot::press("MessagePopup.buttonDatas1.button"); // on foot
    ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 200)) << "character travels to the reward";
    EXPECT_FALSE(tutorial->IsActive());
    for (int taps = 0; taps < 10 && shows(NGType::NpcTalk); ++taps) Pilot::press("InterNpcTalk.OnNext");
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcQuest); }, 3));
}

TEST_F(TutorialsTest, TouchDuringPetTutorialKeepsPet)
{
    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    // A reference, so later checks see the current state. Index 0 is the companion and index 1 the
    // mount; 0 means that none is out.
    const auto& out = GameData::Inst()->_UserData->nSummonPet;
    std::string button = "InterMainQuickSlot.goPetSlot.companion";
    ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
    Pilot::press(button);
    ASSERT_TRUE(waitFor([&] { return out[0] != 0; }, 5));
    player.record.nTutorial = {};
    GameData::Inst()->_UserData->nTutorial = {};
    QuestManager::instance()->_isNpcTalking = true; // simulates a dialogue
    // This would start the pet tutorial, but the dialogue holds it back.
    slots->UpdatePet();
    run(1);
    EXPECT_FALSE(tutorial->IsActive());
    constexpr int32_t whyNot = 2600, atOnce = 2;
    TutorialManager::CheckTutorialButtonClick(whyNot, atOnce, nullptr);
    ASSERT_TRUE(waitFor([] { return InterTutorial::IsExplaining(); }, 2));
    // The pet tutorial could start now, but the other one is still open. It has to wait for that
    // window to close.
    QuestManager::instance()->_isNpcTalking = false;
    run(2);
    EXPECT_EQ(tutorial->currentTutorialIndex, whyNot);
    tutorial->OnClose(false);
    // Replaces the fixture's method here: it touches the pet button itself instead of the gap. The
    // name is read at each call, so assigning `button` later changes the target.
    const auto touchIt = [&] {
        Finger finger;
        finger.pressAt(Vec2(Pilot::find(button)->worldPosition()));
        finger.release();
        run(0.5);
    };
    // The tutorial blocks input before its text appears. A touch in this phase must not reach the
    // button, which would send the companion away.
    ASSERT_TRUE(waitFor([&] { return tutorial->blocking->isActive(); }, 5));
    touchIt(); // text is not visible yet
    ASSERT_TRUE(waitFor([&] { return tutorial->contents->isActive(); }, 5));
    touchIt(); // completes the text
    EXPECT_TRUE(tutorial->contents->isActive());
    EXPECT_EQ(tutorial->currentTutorialIndex, 2400);
    const auto byKey = Keys::Presses(KeyFor::Companion);
    ASSERT_TRUE(byKey) << "key named by the tutorial";
    Finger().tap(byKey);
    // The key completes the step, as the next tutorial shows, but the companion must stay out.
    EXPECT_NE(out[0], 0);

    constexpr int32_t aboutMounts = 2800;
    ASSERT_TRUE(waitFor([&] { return tutorial->contents->isActive(); }, 5));
    EXPECT_EQ(tutorial->currentTutorialIndex, aboutMounts);
    button = "InterMainQuickSlot.goPetSlot.mount";
    touchIt();
    EXPECT_TRUE(waitFor([&] { return out[1] != 0; }, 5)) << "no mount is active: the touch summons one";
    EXPECT_FALSE(tutorial->IsActive());
}

TEST_F(TutorialsTest, BetterItemIsOfferedAfterPendingTutorial)
{
    reachLevel(player, 3);
    ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
    run(5);
    player.record.nTutorial = {};
    GameData::Inst()->_UserData->nTutorial = {};
    // Holds the pet tutorial back until the item has arrived, so that the tutorial and the offer
    // are both pending when the dialogue ends.
    quests->_isNpcTalking = true;
    window<InterMainQuickSlot>(NGType::MainQuickSlot)->UpdatePet();
    constexpr int32_t strawShoes = 2101;
    server::Gains(player).tell(std::array{player.give(strawShoes)});
    run(1);
    quests->_isNpcTalking = false;
    bool flashes = false;
    const auto explains = [&] {
        // Remembers whether the offer was visible at any look, so one that appears briefly before
        // the tutorial is noticed too.
        flashes |= shows(NGType::BetterItem);
        return InterTutorial::IsExplaining();
    };
    ASSERT_TRUE(waitFor(explains, 5));
    EXPECT_FALSE(flashes);
    follow();
    EXPECT_TRUE(waitFor([] { return shows(NGType::BetterItem); }, 3));
}

TEST_F(TutorialsTest, BetterItemIsOfferedInNextZone)
{
    constexpr int32_t strawShoes = 2101;
    Pilot::openWindow("Map");
    server::Gains(player).tell(std::array{player.give(strawShoes)});
    run(1);
    EXPECT_FALSE(shows(NGType::BetterItem)) << "map is open";
    constexpr int32_t forest = 102;
    Pilot::goTo(forest);
    // The offer was held back by the map and has to survive the change of zone until the map is
    // closed.
    NGUIManager::instance()->GetUI(NGType::Map, true)->OnClose(false);
    EXPECT_TRUE(waitFor([] { return shows(NGType::BetterItem); }, 5));
}

/// Given: an earlier version of the service, whose tutorial points to a skill button that is not visible.
TEST_F(TutorialsTest, HiddenTargetDoesNotBlockFight)
{
    constexpr int32_t ofTheBoss = 701, skill = 100203;
    const auto* const step = TableManager::instance()->mTableTutorial.Find(ofTheBoss);
    // Must happen before begin(), so that the tutorial starts with the changed row.
    const_cast<_TABLE_TUTORIAL*>(step)->dwCheckTrigger = skill;
    isInTheForest();
    begin({.nQuestID = 1007, .eQuestState = QUESTSTATE_REGIST});
    const bool waits = TutorialManager::instance()->HoldBack();
    EXPECT_TRUE(waits) << "control may still appear";
    // The hold is only temporary: when the control does not appear, the tutorial gives way and the
    // fight starts.
    EXPECT_TRUE(waitFor([&] { return own->_currentBehaviour() == EntityMyself::CurrentBehaviour::MainQuest; }, 3));
}

TEST_F(TutorialsTest, TelegraphTutorialShowsBeforeBossFight)
{
    reachLevel(player, 6);
    isInTheForest();
    begin({.nQuestID = 1007, .eQuestState = QUESTSTATE_REGIST});
    ASSERT_TRUE(waitFor([&] { return tutorial->contents->isActive(); }, 3));
    EXPECT_FALSE(tutorial->labelBoard->object()->get<Typewriter>()->isTyping()) << "whole text at once";
    const bool waits = TutorialManager::instance()->HoldBack();
    EXPECT_TRUE(waits);
    run(20);
    // Touches the quest while the tutorial is visible. Neither 20 seconds of waiting nor this
    // touch may start the fight.
    Finger finger;
    finger.pressAt(Vec2(tracker->mainQuestItem()->object()->worldPosition()));
    finger.release();
    run(1);
    EXPECT_TRUE(tutorial->contents->isActive()) << "stays until the player has moved";
    // A reference to the service's record, so the check after the movement reads the new value.
    const int32_t& isSeen = player.record.nTutorial[4];
    EXPECT_EQ(isSeen, 0) << "unfinished tutorial shows again after a login";
    EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::Normal);
    finger.pressAt(Vec2(tutorial->gap->object()->worldPosition()));
    // The step needs a drag, not just a touch. It counts as done while the finger is still down,
    // and the fight may begin after the release.
    finger.moveBy({0, 50});
    run(0.5);
    EXPECT_FALSE(tutorial->IsActive());
    EXPECT_NE(isSeen, 0);
    finger.release();
    EXPECT_TRUE(waitFor([&] { return own->_currentBehaviour() == EntityMyself::CurrentBehaviour::MainQuest; }, 3));
}
