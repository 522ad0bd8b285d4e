/*
 * Plays tutorials in a running client and checks them through taps, key presses and hit tests
 * rather than by reading the overlay's logic. Each test adds its own rows to the tutorial table,
 * linked by dwNextIndex, and then starts the first. From there a tap on the control a row names, a
 * timeout or an exit button moves the overlay on, and a row without a next index ends it. Seen
 * tutorials are marked in nTutorial, which the server's record and the client's user data both
 * hold, so the fixture clears both before a test begins. Rows have to be added before the step
 * that leads to them is reached.
 */
#include "features/quests/InterTutorial.h"
#include "../../world/InZone.h"
#include "engine/ui/Touch.h"
#include "features/items/InterInventory.h"
#include "features/quests/CTutorial.h"
#include "features/quests/InterDungeonCollection.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "features/quests/TutorialManager.h"
#include "hud/InterMainMenu.h"
#include "net/protocol/packets/Items.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"
#include "ui/MessagePopup.h"

namespace
{
// Values for dwMessageType. Rows that leave the field out are expected to point at a control, so
// the tests name a type just for dialogues and timed messages.
enum MessageType : int32_t { Points, Talks, Tells };
enum Start : int32_t { asksFirst = 1, alsoAgain, atOnce, whenShown };
// Trigger ids for dwCheckTrigger. A row with bagButton has to highlight the button held in bag,
// and one with questButton the button held in quests.
constexpr int32_t bagButton = 100201, questButton = 100202;
} // namespace

/// The tutorial overlay. The character has not seen any tutorial.
class InterTutorialTest : public InZone
{
protected:
    // Members are initialised in the order of declaration, before the constructor's body. The menu
    // therefore has to stand above the buttons, which are read from it.
    const Ref<InterTutorial> tutorial = window<InterTutorial>(NGType::Tutorial);
    const Ref<InterMainMenu> menu = window<InterMainMenu>(NGType::MainMenu);
    // No row in these tests points to shop. That makes it the probe for blocked input: while a
    // target is highlighted, a tap on shop must not get through.
    const Ref<Button> bag = menu->uiButtons[InterMainMenu::Inven], quests = menu->uiButtons[InterMainMenu::Quest],
                      shop = menu->uiButtons[InterMainMenu::Shop];

    InterTutorialTest()
    {
        MessageBox::Inst();
        player.addExperience(5000); // unlocks all controls that tutorials point to
        EXPECT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
        run(1);
        // Both copies are cleared after loading and a second of play, so that marks set while
        // entering the game are wiped too. A leftover mark could keep a tutorial from starting.
        player.record.nTutorial = {};
        GameData::Inst()->_UserData->nTutorial = {};
        // The placeholder is filled with the character's name, so the tests expect "Hello, Lin!"
        // on the screen.
        Localization::loadText("language en = English\n[SampleHello]\nen = Hello, {0}!\n[SampleBye]\nen = Bye.",
                               "a test");
        // The two talk rows have adjacent ids, so a step with dwTalkStart 9901 and dwTalkEnd 9902
        // covers both lines.
        TableManager::instance()->mTableQuestTalk.Add(9901, {.dwID = 9901, .szStoryText = Term("SampleHello")});
        TableManager::instance()->mTableQuestTalk.Add(9902, {.dwID = 9902, .szStoryText = Term("SampleBye")});
    }

    // Takes the row by value and fills in what the tests don't care about. A step without a text
    // gets talk row 9901, so it has a line to show.
    static void add(_TABLE_TUTORIAL step)
    {
        step.fSpineScale = 1;
        step.dwCreatureIndex = 2001;
        if (step.dwTalkStart == 0) step.dwTalkStart = 9901;
        TableManager::instance()->mTableTutorial.Add(step.dwID, step);
    }
    // Starts a step and gives the overlay half a second to react. The object matters to tutorials
    // that wait for something to be shown; the other calls leave it null. A test that must act
    // sooner calls CheckTutorialButtonClick itself.
    static void start(int32_t step, int32_t type = atOnce, const Ref<GameObject>& object = nullptr)
    {
        TutorialManager::CheckTutorialButtonClick(step, type, object);
        run(0.5);
    }
    /// Whether a tap on `control` reaches it.
    static bool isFree(const Ref<Component>& control)
    {
        // Asks which object would receive a touch at the centre of the control. Anything lying on
        // top, such as the overlay or another window, gives a different object and so false.
        const auto place = Vec2(control->object()->worldPosition());
        return Touch::objectAt(UIRoot::find()->toPixels(place)) == control->object();
    }
    // Waits up to five seconds for the overlay to show and the control to be reachable, then
    // requires shop to be blocked. The second half is needed because without a working overlay
    // both controls would be free.
    bool pointsTo(const Ref<Component>& control) const
    {
        return waitFor([&] { return tutorial->contents->isActive() && isFree(control); }, 5) && !isFree(shop);
    }
    bool canLeave() const { return isFree(tutorial->buttonExit[0]) || isFree(tutorial->buttonExit[1]); }
    // Looks at the window and not at its contents. A tutorial whose target is out of reach hides
    // its contents but is still running, so the two differ.
    bool isOver() const { return !tutorial->IsActive(); }
    // Button 1 of the message box confirms and button 2 declines. The short run gives the box time
    // to open. A failed assertion here leaves this helper, and the calling test goes on.
    static void answer(bool yes)
    {
        run(0.3);
        ASSERT_TRUE(MessageBox::top());
        const auto& buttons = *MessageBox::top();
        tap(yes ? buttons.buttonDatas[1].button : buttons.buttonDatas[2].button);
    }
};

TEST_F(InterTutorialTest, LeadsToRingInBagAndEquipsIt)
{
    constexpr int32_t ring = 2301, newestItem = 200102, wear = 200103, closeBag = 200104;
    // The order comes from dwNextIndex and not from the ids: 9401, 402, 9403, 9404, and then the
    // end. The key value 77 is the slot of nTutorial that is checked below.
    add({.dwID = 9401, .dwNextIndex = 402, .dwClickCheck = 1, .dwCheckTrigger = bagButton, .dwKeyValue = 77});
    add({.dwID = 402, .dwNextIndex = 9403, .dwCheckTrigger = newestItem});
    add({.dwID = 9403, .dwNextIndex = 9404, .dwCheckTrigger = wear});
    add({.dwID = 9404, .dwCheckTrigger = closeBag});
    server::SampleGame::fillBag(player); // fills the inventory, so that the ring is out of view
    // The serial identifies this one ring, and is used to find its slot once the inventory is
    // open.
    const int32_t serial = player.give(ring).nSerial;
    player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});

    start(9401);
    ASSERT_TRUE(pointsTo(bag));
    EXPECT_EQ(tutorial->labelBoard->text(), "Hello, Lin!");
    EXPECT_FALSE(isFree(quests));
    tap(bag);
    ASSERT_TRUE(waitFor([&] { return window<InterInventory>(NGType::Inventory) != nullptr; }));
    const auto inventory = window<InterInventory>(NGType::Inventory)->uiInventory;
    // The slot has to exist before it is handed to pointsTo, because isFree dereferences the
    // control.
    ASSERT_TRUE(waitFor([&] { return inventory->GetSlot(serial) && tutorial->contents->isActive(); }));
    EXPECT_TRUE(pointsTo(inventory->GetSlot(serial)));
    tap(inventory->GetSlot(serial));
    ASSERT_TRUE(pointsTo(inventory->uiItemInfo->buttons[0]));
    tap(inventory->uiItemInfo->buttons[0]);
    // Looks at the server's creature and expects exactly one ring there, so the tap must have
    // reached the server and equipped the item once.
    EXPECT_TRUE(
        waitFor([&] { return std::ranges::count(player.creature().EquipItem, ring, &_ITEM_DATA::nItemID) == 1; }));
    const auto close = window<InterInventory>(NGType::Inventory)->uiTitlebar->buttonClose;
    ASSERT_TRUE(waitFor([&] { return tutorial->contents->isActive() && isFree(close); }));
    Finger::key(Key::Escape); // activates the highlighted control instead of Skip
    run(0.5);
    EXPECT_TRUE(isOver());
    EXPECT_NE(player.record.nTutorial[77], 0);
    EXPECT_TRUE(isFree(shop));
    // Slot 77 is marked by now, so a second start of the same tutorial must not open it.
    start(9401);
    EXPECT_TRUE(isOver()) << "already seen";
}

TEST_F(InterTutorialTest, KeepsListStillWhileLeadingToDungeon)
{
    constexpr int32_t dungeons = 100207, herbs = 300505, enter = 300530;
    add({.dwID = 9501, .dwNextIndex = 1103, .dwCheckTrigger = dungeons});
    add({.dwID = 1103, .dwNextIndex = 9503, .dwCheckTrigger = herbs});
    add({.dwID = 9503, .dwCheckTrigger = enter});
    start(9501);
    ASSERT_TRUE(pointsTo(menu->uiButtons[InterMainMenu::Dungeon]));
    tap(menu->uiButtons[InterMainMenu::Dungeon]);
    ASSERT_TRUE(waitFor([&] { return window<InterDungeonList>(NGType::DungeonList) != nullptr; }));
    const auto list = window<InterDungeonList>(NGType::DungeonList);
    // The tap target is the child named OnClick, not the card's own object.
    const auto card = Layouts::part(list->dungeonInfos[5]->object(), "OnClick")->get<Button>();
    ASSERT_TRUE(pointsTo(card)) << "scrolled into view";
    // Taken after pointsTo has succeeded, when the list has finished scrolling to the card. The
    // exact comparison after the drag then shows any movement at all.
    const Vec3 place = card->object()->worldPosition();
    Finger().drag(card->object(), {300, 0});
    run(0.5);
    EXPECT_EQ(card->object()->worldPosition(), place);

    tap(card);
    ASSERT_TRUE(waitFor([&] { return window<InterDungeonCollection>(NGType::DungeonCollection) != nullptr; }));
    const auto panel = window<InterDungeonCollection>(NGType::DungeonCollection)->uiDungeonEnteranceInfo;
    ASSERT_TRUE(pointsTo(panel->buttonStart));
    tap(panel->buttonStart);
    EXPECT_TRUE(isOver());
    EXPECT_TRUE(waitFor([&] { return player.record.Pos.nZone == 501; }));
    // The list was locked for the tutorial, so its scroll view has to work again once the tutorial
    // is over.
    EXPECT_TRUE(list->dungeonTable->object()->getAbove<UIScrollView>()->isEnabled());
}

TEST_F(InterTutorialTest, BlocksInputOnlyWhileTargetIsReachable)
{
    add({.dwID = 9001, .dwCheckTrigger = bagButton});
    add({.dwID = 9002, .dwCheckTrigger = questButton});
    // A tutorial without a reachable target must leave the game usable: other buttons are free and
    // no exit button is in the way. It waits because the overlay may need a moment to withdraw.
    const auto isHarmless = [&] { return waitFor([&] { return isFree(shop) && isFree(quests) && !canLeave(); }, 3); };
    bag->object()->setActive(false);
    start(9001, alsoAgain);
    EXPECT_TRUE(isHarmless()) << "control is not visible yet";
    tap(quests);
    EXPECT_FALSE(isOver()) << "another tutorial control was tapped";
    // The tap has opened the quest window, which would otherwise lie over the controls checked
    // next.
    NGUIManager::instance()->GetUI(NGType::Quest, false)->OnClose(false);

    bag->object()->setActive(true);
    ASSERT_TRUE(pointsTo(bag));
    EXPECT_FALSE(canLeave()) << "this type has no Skip button while its target is reachable";
    // A press of the bag button would end this one-step tutorial, so Escape must neither skip it
    // nor act as that press here.
    Finger::key(Key::Escape);
    EXPECT_FALSE(isOver());
    bag->setEnabled(false);
    EXPECT_TRUE(isHarmless()) << "control is disabled";
    bag->setEnabled(true);
    ASSERT_TRUE(pointsTo(bag));
    Pilot::openWindow("Mail");
    const auto back = NGUIManager::instance()->GetUI(NGType::Mail, false)->object()->getBelow<UITitlebar>()->buttonBack;
    EXPECT_TRUE(waitFor([&] { return isFree(back); }, 2)) << "another window covers the control";
    EXPECT_FALSE(canLeave()) << "Skip button would cover the title";
    tap(back);
    ASSERT_TRUE(pointsTo(bag));
    // The overlay has to follow the button while it is shown, and not keep the place it had at the
    // start.
    bag->object()->setPosition(bag->object()->position() + Vec3{-500, -200, 0});
    EXPECT_TRUE(pointsTo(bag)) << "follows the moved control";

    // The button is gone for good from here on, so the rest of the test works with the quest
    // button.
    bag->object()->destroy();
    EXPECT_TRUE(isHarmless()) << "control is destroyed";
    run(2);
    start(9002);
    ASSERT_TRUE(pointsTo(quests)) << "next tutorial starts without delay";
    // Unlike the first tutorial, this one was started with atOnce and has an exit button. It asks
    // before leaving: declining keeps the tutorial open, and confirming ends it.
    tap(tutorial->buttonExit[0]);
    answer(false);
    EXPECT_FALSE(isOver());
    tap(tutorial->buttonExit[0]);
    answer(true);
    EXPECT_TRUE(isOver());
}

TEST_F(InterTutorialTest, DialoguesWaitForTapsAndMessagesTimeOut)
{
    // Covers the three message types in one chain: a dialogue of two lines, a pointer that gives
    // up after a second, a pointer that would wait a minute, and a timed message that ends it.
    add({.dwID = 9001, .dwNextIndex = 9002, .dwMessageType = Talks, .dwTalkStart = 9901, .dwTalkEnd = 9902});
    add({.dwID = 9002, .dwNextIndex = 9003, .fWaitTime = 1, .dwCheckTrigger = bagButton});
    add({.dwID = 9003, .dwNextIndex = 9004, .fWaitTime = 60, .dwCheckTrigger = questButton});
    add({.dwID = 9004, .fWaitTime = 1, .dwMessageType = Tells});
    // Touches a spot away from the highlighted buttons, so that the tap can't count as a press of
    // the target.
    const auto touchAnywhere = [] {
        Finger finger;
        finger.pressAt({0, -100});
        finger.release();
    };
    // Called directly, because the half second in start would use up the time in which the first
    // tap must be ignored.
    TutorialManager::CheckTutorialButtonClick(9001, atOnce, nullptr);
    run(0.2);
    EXPECT_EQ(tutorial->labelTalk->text(), "Hello, Lin!");
    EXPECT_TRUE(canLeave());
    touchAnywhere(); // a late tap, meant for the field
    run(0.5);
    EXPECT_EQ(tutorial->labelTalk->text(), "Hello, Lin!");
    touchAnywhere();
    EXPECT_EQ(tutorial->labelTalk->text(), "Bye.");
    touchAnywhere();
    touchAnywhere();
    EXPECT_FALSE(tutorial->npcTalk->isActive());

    ASSERT_TRUE(pointsTo(bag));
    EXPECT_TRUE(waitFor([&] { return tutorial->currentTutorialIndex == 9003; }, 2)) << "timeout";
    // This step would wait 60 seconds, so when the index changes shortly afterwards, the tap
    // outside must be the cause.
    ASSERT_TRUE(pointsTo(quests));
    run(0.5);        // minimum reading time
    touchAnywhere(); // outside the highlighted control
    EXPECT_EQ(tutorial->currentTutorialIndex, 9004);
    EXPECT_TRUE(waitFor([&] { return isOver(); }, 3)) << "message was the last step";
}

TEST_F(InterTutorialTest, StartsWhenConditionsAreMet)
{
    constexpr int32_t party = 2000;
    using Behaviour = EntityMyself::CurrentBehaviour;
    const auto own = entities->_MyChar;
    const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
    const auto book = QuestManager::instance();
    add({.dwID = party, .dwClickCheck = 1, .dwCheckTrigger = bagButton, .dwKeyValue = 20});
    add({.dwID = 9001, .dwClickCheck = 1, .dwCheckTrigger = bagButton, .dwKeyValue = 1});
    add({.dwID = 9002, .dwClickCheck = 1, .dwCheckTrigger = questButton, .dwKeyValue = 2});

    // The question pauses the character's current activity.
    book->_mainQeust = std::make_shared<QuestInfo>();
    book->_mainQeust->eQuestState = eQUESTSTATE::QUESTSTATE_REGIST;
    own->SetCurrentBehaviour(Behaviour::MainQuest);
    // This tab starts tutorial 2000, which asks first. The character falls back to Normal while
    // the question is open, and returns to the main quest after the answer.
    tap(tracker->tab[1]);
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::Normal);
    answer(false);
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::MainQuest);
    EXPECT_TRUE(isOver());
    EXPECT_NE(player.record.nTutorial[20], 0) << "declined tutorials count as seen";
    own->SetCurrentBehaviour(Behaviour::Normal);

    // The tutorial of the main quest starts in its state. A waiting tutorial does not replace it.
    book->_mainQeust->dwTutorialTime = +eQUESTSTATE::QUESTSTATE_REGIST;
    book->_mainQeust->dwTutorialIndex = 9001;
    // While this flag is false no tutorial may open. The quest's 9001 is requested first and 9002
    // second, so 9001 has to be the one that appears when the flag is set again.
    SceneChanger::Inst()->allDoneAfterLoading = false;
    tracker->UpdateMainItem();
    start(9002);
    EXPECT_TRUE(isOver());
    SceneChanger::Inst()->allDoneAfterLoading = true;
    ASSERT_TRUE(pointsTo(bag));
    start(9002);
    EXPECT_EQ(tutorial->currentTutorialIndex, 9001);
    tap(bag);
    EXPECT_TRUE(isOver());
    NGUIManager::instance()->GetUI(NGType::Inventory, false)->OnClose(false);
    // The quest is still in the state that starts its tutorial, but slot 1 is marked now, so the
    // update must not open it again.
    tracker->UpdateMainItem();
    run(0.5);
    EXPECT_TRUE(isOver()) << "progress of the quest does not start it again";

    // Two tutorials wait for a control to show. The first one starts, and the other counts as seen.
    const auto first = GameObject::createInactive("first", menu->object()),
               second = GameObject::createInactive("second", menu->object());
    // Tutorial 9001 was seen above. Without clearing both copies, slot 1 would already be set and
    // the check below would prove nothing.
    GameData::Inst()->_UserData->nTutorial = {};
    player.record.nTutorial = {};
    start(9002, whenShown, first);
    start(9001, whenShown, second);
    EXPECT_TRUE(isOver());
    EXPECT_NE(player.record.nTutorial[1], 0);
    // The later call replaces the object that is waited for but not the tutorial: showing second
    // opens 9002, which was requested together with first.
    second->setActive(true);
    ASSERT_TRUE(pointsTo(quests));
    first->setActive(true);
    run(1);
    EXPECT_EQ(tutorial->currentTutorialIndex, 9002);
    ASSERT_TRUE(pointsTo(quests)) << "the other wait has ended";
}

TEST_F(InterTutorialTest, FindsControlsByKey)
{
    const auto known = TutorialManager::instance();
    // The chain is menu, grandparent, parent, control. Each marked control is created under
    // parent.
    const auto grandparent = GameObject::create("grandparent", menu->object()),
               parent = GameObject::create("parent", grandparent);
    // Creates a control with key 5 and registers it. The key and the parent's name are set before
    // SetTutorialTrigger, which needs them to file the control.
    const auto mark = [&](const std::string& parentName) {
        const auto object = GameObject::create("control", parent);
        const auto made = object->add<CTutorial>();
        made->keyValue = 5;
        made->parentName = parentName;
        InterTutorial::SetTutorialTrigger(object);
        return object;
    };
    // The menu is three levels above the control, while a parent named one or two levels up is
    // found below.
    mark(menu->object()->name);
    EXPECT_FALSE(known->PickTrigger(5)) << "parent is too far up";
    const auto older = mark("grandparent"), newer = mark("parent");
    EXPECT_EQ(known->PickTrigger(5), newer);
    // Both controls used key 5, and the newer one holds it. Destroying the older must not clear
    // the entry. The short run lets the destruction take effect.
    older->destroy();
    run(0.1);
    EXPECT_EQ(known->PickTrigger(5), newer) << "the newer control keeps the key";
    newer->destroy();
    run(0.1);
    EXPECT_FALSE(known->PickTrigger(5));
}
