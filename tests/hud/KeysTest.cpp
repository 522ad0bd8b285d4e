// Keyboard input as the window receives it from SDL: by scancode, independent of the keyboard layout.

#include "ui/Keys.h"
#include "../frontend/WholeGame.h"
#include "../world/InZone.h"
#include "core/LayerManager.h"
#include "engine/Physics.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchInput.h"
#include "features/items/InterInventory.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/TutorialManager.h"
#include "features/shop/InterPriceMessage.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterParty.h"
#include "features/social/UIChatNameList.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterRevive.h"
#include "hud/InterSetting.h"
#include "hud/InterTarget.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "player/User.h"
#include "server/world/Zone.h"
#include "ui/InterToolTip.h"
#include "ui/InterWait.h"
#include "ui/KeyButton.h"
#include "ui/MessageOffer.h"
#include "ui/NameValue.h"
#include "ui/SkillSlot.h"
#include "ui/UITitlebar.h"
#include "world/CameraManager.h"
#include "world/EntityNpc.h"
#include "world/GameMain.h"
#include "world/NavMove.h"

#include <SDL.h>

namespace
{
// Sends a single key event to the window and runs one frame, so that a press and its release are
// handled in different frames. Unless `letter` is given, the key code is derived from the
// scancode: for C this is SDL_SCANCODE_C - SDL_SCANCODE_A + 'a' = 'c'. Return and Escape are
// picked out first, and for keys such as the arrows SDL's own mask gives the code.
void tellKey(SDL_Scancode place, bool down, SDL_Keycode letter = 0)
{
    SDL_Event event{};
    event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
    event.key.keysym.scancode = place;
    event.key.keysym.sym = letter != 0                    ? letter
                           : place == SDL_SCANCODE_RETURN ? SDLK_RETURN
                           : place == SDL_SCANCODE_ESCAPE ? SDLK_ESCAPE
                           : place <= SDL_SCANCODE_Z      ? place - SDL_SCANCODE_A + 'a'
                                                          : SDL_SCANCODE_TO_KEYCODE(place);
    Window::tell(event);
    Frame::run();
}

// Fixture for keyboard tests inside a zone. Keys go through the window's event handling, as real
// ones do, and the helpers judge the result by the character's movement and the open pages.
class KeysTest : public InZone
{
protected:
    static constexpr int32_t wildBoar = 3001;
    const Ref<EntityMyself> own = entities->_MyChar;

    KeysTest()
    {
        own->info->nLevel = 9; // unlocks skills
        run(1);                // time to see that the greeting window has closed
    }

    // Presses and releases a key. The wait afterwards is longer than the time for which keys are
    // ignored after a window change, so the next press counts even if this one has opened or
    // closed a window.
    static void press(SDL_Scancode place)
    {
        tellKey(place, true);
        tellKey(place, false);
        run(0.6);
    }
    /// Runs the game for `seconds`. Returns the character's movement relative to the camera: x to the right, y forwards.
    Vec2 walks(double seconds = 0.5) const
    {
        const Vec3 start = own->entityGO->worldPosition();
        run(seconds);
        const float yaw = GameData::Inst()->gamemain->cameramanager->object()->rotation().toEuler().y;
        // Undoing the camera's yaw turns its forward direction into z. Two metres in the direction
        // the camera faces thus become (0, 2), whichever way it looks. Height is dropped.
        const Vec3 way = Quat::euler({0, -yaw, 0}) * (own->entityGO->worldPosition() - start);
        return {way.x, way.z};
    }
    // Takes half a second of game time, as it measures movement and does not ask for a state.
    bool stands() const { return walks().length() < 0.01f; }
    // Walks to the place where a boar was found and stops 6 m before it. The distance is measured
    // to the fixed destination, because the boar itself may wander. Stopping matters to callers
    // that check afterwards whether the character stands.
    void goToBoars() const
    {
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindTblID(wildBoar)); }));
        own->MoveToPos(entities->FindTblID(wildBoar)->entityGO->worldPosition(), false);
        ASSERT_TRUE(waitFor([&] { return own->distanceCheck(own->curaction.destination, 6); }));
        own->JoystickStop();
    }
    static bool shows(NGType page) { return NGUIManager::instance()->IsLoadedActive(page); }
};
} // namespace

TEST_F(KeysTest, WalksByScancodeOnAnyKeyboardLayout)
{
    EXPECT_TRUE(stands());
    // The key at the place of W produces Z on a French layout. The character must still walk
    // forwards, as the scancode decides.
    tellKey(SDL_SCANCODE_W, true, SDLK_z); // French keyboard
    EXPECT_GT(walks().y, 0.5f);
    // W is still down, so the two directions add up to a diagonal.
    tellKey(SDL_SCANCODE_RIGHT, true);
    const Vec2 aside = walks();
    EXPECT_GT(aside.x, 0.3f);
    EXPECT_GT(aside.y, 0.3f);
    tellKey(SDL_SCANCODE_RIGHT, false);

    press(SDL_SCANCODE_I);
    EXPECT_TRUE(shows(NGType::Inventory));
    // The open bag stops the character although no release of W was sent.
    EXPECT_TRUE(stands());
    // B is the second key of the bag and closes it as well. The walk then resumes without a new
    // press of W.
    press(SDL_SCANCODE_B);
    EXPECT_FALSE(shows(NGType::Inventory));
    EXPECT_GT(walks().y, 0.5f) << "key is still held";

    // W is not released by an event here. Losing the focus has to end the held key by itself, and
    // no touch may remain either.
    SDL_Event away{};
    away.type = SDL_WINDOWEVENT;
    away.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    Window::tell(away);
    run(0.3);
    EXPECT_TRUE(stands());
    EXPECT_TRUE(Touch::all().empty());
}

TEST_F(KeysTest, TypingInChatDoesNotMoveCharacter)
{
    // S stays down for the whole test: no release is sent, so the walk can be checked again after
    // the chat has closed.
    tellKey(SDL_SCANCODE_S, true);
    EXPECT_LT(walks().y, -0.5f);
    press(SDL_SCANCODE_RETURN);
    ASSERT_TRUE(shows(NGType::Chatting));
    const auto chat = window<InterChatting>(NGType::Chatting);
    EXPECT_TRUE(chat->uiInput->isSelected());
    EXPECT_TRUE(stands());
    SDL_Event text{};
    text.type = SDL_TEXTINPUT;
    SDL_strlcpy(text.text.text, "s", sizeof text.text.text);
    // A held key repeats, and SDL delivers text with it. This "s" belongs to the walk that began
    // before the chat opened and must not appear in the field.
    tellKey(SDL_SCANCODE_S, true); // key repeat
    Window::tell(text);
    run(0.2);
    EXPECT_EQ(chat->uiInput->text(), "");
    // A key first pressed while the chat is open is text. The order is that of SDL: key down,
    // text, key up. The same key must not open the bag.
    tellKey(SDL_SCANCODE_I, true);
    SDL_strlcpy(text.text.text, "i", sizeof text.text.text);
    Window::tell(text);
    tellKey(SDL_SCANCODE_I, false);
    run(0.5);
    EXPECT_EQ(chat->uiInput->text(), "i");
    EXPECT_FALSE(shows(NGType::Inventory));
    // The first Enter sends "i" and empties the field; the second finds it empty and closes the
    // chat.
    press(SDL_SCANCODE_RETURN);
    EXPECT_TRUE(shows(NGType::Chatting)) << "chat stays open for the next message";
    press(SDL_SCANCODE_RETURN);
    EXPECT_FALSE(shows(NGType::Chatting)) << "an empty message closes the chat";
    EXPECT_LT(walks().y, -0.5f) << "key is still held";
}

/// Given: a slow computer, on which all key events of a typed chat message arrive in one frame.
TEST_F(KeysTest, KeepsTextTypedWhileChatOpens)
{
    // Sends key down, text and key up for each character without running a frame in between. It
    // handles lower-case letters, space and "?"; for 'h' the scancode is 'h' - 'a' +
    // SDL_SCANCODE_A, which is SDL_SCANCODE_H.
    const auto push = [](const std::string& line) {
        for (const char c : line) {
            SDL_Event event{};
            event.key.keysym.sym = c;
            event.key.keysym.scancode = c == ' '   ? SDL_SCANCODE_SPACE
                                        : c == '?' ? SDL_SCANCODE_SLASH
                                                   : static_cast<SDL_Scancode>(c - 'a' + SDL_SCANCODE_A);
            event.type = SDL_KEYDOWN;
            Window::tell(event);
            SDL_Event text{};
            text.type = SDL_TEXTINPUT;
            text.text.text[0] = c;
            Window::tell(text);
            event.type = SDL_KEYUP;
            Window::tell(event);
        }
    };
    const auto chat = [] { return window<InterChatting>(NGType::Chatting); };
    // Presses and releases at the button's reachable point without running a frame, so that the
    // typing that follows arrives before the click has been handled. The finger defaults to the
    // mouse; another number stands for a touch.
    const auto click = [](const Ref<GameObject>& button, int finger = Touch::mouse) {
        const Vec2 pixel = UIRoot::find()->toPixels(*button->get<TouchArea>()->reachedAt());
        TouchInput::down(finger, pixel);
        TouchInput::up(finger, pixel);
    };
    const auto mini = window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer->object();
    // Ways to start a message, each followed at once by typing. The first three open the chat. The
    // last two open it beforehand and then click a control inside it, after which the text must
    // still end up in the field.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"Enter",
         [] {
             SDL_Event enter{};
             enter.key.keysym = {SDL_SCANCODE_RETURN, SDLK_RETURN, 0, 0};
             for (const auto type : {SDL_KEYDOWN, SDL_KEYUP}) {
                 enter.type = type;
                 Window::tell(enter);
             }
         }},
        {"a click on the small chat", [&] { click(mini); }},
        {"a finger, and then keys", [&] { click(mini, 1); }},
        {"a channel",
         [&] {
             tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
             click(chat()->toggleTab[1]->object());
         }},
        {"an empty \"Send\"",
         [&] {
             tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
             click(chat()->uiInput->object()->find("send"));
         }},
    };
    for (const auto& [way, begin] : ways) {
        // Despite its name this holds the character's health. It must be unchanged after the
        // typing, just as the letter "i" in the text must not open the bag.
        const int potions = own->curHp;
        begin();
        push("hi who is here?");
        run(6);
        ASSERT_TRUE(shows(NGType::Chatting)) << way;
        EXPECT_EQ(chat()->uiInput->text(), "hi who is here?") << way;
        EXPECT_FALSE(shows(NGType::Inventory)) << way;
        EXPECT_EQ(own->curHp, potions) << way;
        // Empties the field before Escape, so that the next way starts without text.
        chat()->uiInput->setText("");
        press(SDL_SCANCODE_ESCAPE);
        EXPECT_FALSE(shows(NGType::Chatting)) << way;
        // Uses tellKey without a wait after the chat has closed, since the keys must steer the
        // character again immediately.
        tellKey(SDL_SCANCODE_W, true);
        EXPECT_GT(walks(0.3).y, 0.2f) << way << ": keys control the game again at once";
        tellKey(SDL_SCANCODE_W, false);
        run(1);
    }
}

/// A key that the player presses for a chat message must not revive the character.
TEST_F(KeysTest, ReviveWindowWaitsWhileChatIsOpen)
{
    const auto board = [] { return shows(NGType::Revive); };
    press(SDL_SCANCODE_RETURN);
    Finger::type("wait for m");
    // Kills the character on the server and sends the news of it to the zone, because setting the
    // health alone tells the client nothing.
    player.point(ePOINT::HP) = 0;
    service.zone(player.record.Pos.nZone).send(_PACKET_BROADCAST_CREATURE_DIE{.nDeadID = player.sequence});
    ASSERT_TRUE(waitFor([&] { return own->_bIsDead; }));
    // Eight seconds pass with an unfinished message in the chat, and the revive window must stay
    // away.
    run(8);
    EXPECT_FALSE(board());
    Finger::type("e");
    // Sends the message but leaves the chat open, so the revive window still has to wait.
    press(SDL_SCANCODE_RETURN);
    run(2);
    press(SDL_SCANCODE_F); // the revive key, now part of the next message
    Finger::type("find me");
    EXPECT_FALSE(board());
    EXPECT_FALSE(player.isAlive());
    // The first Enter sends the text, and the second closes the chat because the field is empty.
    // Only then may the revive window appear.
    press(SDL_SCANCODE_RETURN);
    press(SDL_SCANCODE_RETURN);
    ASSERT_TRUE(waitFor(board, 3)) << "chat is closed";
    run(2);
    // Enter opens the chat from the revive window, which steps aside without reviving the
    // character and returns after Escape.
    press(SDL_SCANCODE_RETURN);
    EXPECT_TRUE(shows(NGType::Chatting)) << "dead characters can chat";
    EXPECT_FALSE(board());
    EXPECT_FALSE(player.isAlive());
    press(SDL_SCANCODE_ESCAPE);
    EXPECT_TRUE(board());

    // The countdown of the revive window continues while the player types.
    window<InterRevive>(NGType::Revive)->OnOpen(InterRevive::Death, "", 10);
    // Of the 10 seconds, 2 pass here, about 0.6 after the key press and 6 after the text. At that
    // point the character must still be dead, and the rest of the countdown runs out within the
    // next 4.
    run(2);
    press(SDL_SCANCODE_RETURN);
    Finger::type("I am coming back");
    run(6);
    EXPECT_FALSE(player.isAlive());
    EXPECT_TRUE(waitFor([&] { return player.isAlive(); }, 4));
}

TEST_F(KeysTest, ClosesWindowWithTheKeyThatOpenedIt)
{
    const std::pair<SDL_Scancode, NGType> pages[] = {{SDL_SCANCODE_B, NGType::Inventory},
                                                     {SDL_SCANCODE_K, NGType::SkillList},
                                                     {SDL_SCANCODE_M, NGType::Map},
                                                     {SDL_SCANCODE_C, NGType::CharacterInfoMine},
                                                     {SDL_SCANCODE_J, NGType::Quest}};
    // Each key is pressed twice. The page may need some time to load, so opening is awaited, while
    // closing must be done when the second press returns.
    for (const auto& [key, page] : pages) {
        press(key);
        EXPECT_TRUE(waitFor([&] { return shows(page); }, 5)) << enumName(page);
        run(0.5);
        press(key);
        EXPECT_FALSE(shows(page)) << enumName(page);
        run(0.5);
    }
}

TEST_F(KeysTest, TabSelectsTargetAndSpaceAttacksIt)
{
    goToBoars();
    const auto frame = window<InterTarget>(NGType::Target);
    press(SDL_SCANCODE_TAB);
    // Tab only marks an enemy. The frame shows it, but the character stays where it is until an
    // attack key is used.
    const Ref<Entity> first = own->EnemyAtHand();
    ASSERT_TRUE(first);
    EXPECT_TRUE(frame->goRoot->isActive());
    EXPECT_TRUE(stands()) << "selected, not attacked";
    press(SDL_SCANCODE_TAB);
    const Ref<Entity> second = own->EnemyAtHand();
    // Another Tab must move on to a different enemy. This one becomes the target of the held
    // attack key below.
    EXPECT_NE(second, first);

    // Space stays down until the end of the test, also while the skill is used and the chat opens
    // and closes.
    tellKey(SDL_SCANCODE_SPACE, true);
    ASSERT_TRUE(waitFor([&] { return own->SelectedTarget() == second; }, 5));
    ASSERT_TRUE(waitFor([&] { return own->processAttack(); }));
    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    press(SDL_SCANCODE_1);
    // The cooldown of the first slot proves that the skill was carried out between the basic
    // attacks.
    EXPECT_TRUE(waitFor([&] { return slots->skillItem[0]->IsCoolTime(); }, 5))
        << "basic attacks leave time for the skill";
    press(SDL_SCANCODE_RETURN);
    press(SDL_SCANCODE_ESCAPE); // opening the chat does not stop the attack
    // The reference may already be empty when the dead enemy has been removed, which counts as
    // dead too.
    ASSERT_TRUE(waitFor([&] { return !second || second->_bIsDead; }));
    // With the key still held, the character must go on to another enemy by itself.
    EXPECT_TRUE(waitFor([&] { return own->SelectedTarget() && own->SelectedTarget() != second; }, 10));
    tellKey(SDL_SCANCODE_SPACE, false);
}

TEST_F(KeysTest, HeldAttackKeyWorksAfterTalkingToNpc)
{
    // The first number is the ID of the new entity and the second the table ID of the creature it
    // shows.
    constexpr int32_t somebody = 1'000'000, elder = 2001;
    goToBoars();
    GameData::userSetting.evadeMonster = true;
    entities->InsertNPC(somebody, elder);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(somebody)); }));
    const auto him = entities->FindID(somebody);
    him->SetPos(own->entityGO->worldPosition() + Vec3(0.8f, 0, 0), {}, true);
    // Makes the NPC the selected target, as after a talk. The attack key must then look for an
    // enemy instead of holding on to a target that cannot be fought.
    own->MoveToTarget(him, EntityPlayer::eActType::_None);
    run(1);
    ASSERT_EQ(own->SelectedTarget(), him);
    tellKey(SDL_SCANCODE_SPACE, true);
    EXPECT_TRUE(waitFor([&] { return own->processAttack(); }, 10));
    tellKey(SDL_SCANCODE_SPACE, false);
}

TEST_F(KeysTest, ClickToMoveInterruptsHeldAttackKey)
{
    // The starting point is kept to give the later walk a direction that leads away from the
    // boars.
    const Vec3 start = own->entityGO->worldPosition();
    goToBoars();
    // A very high health value, so that the boars cannot kill the character during the test.
    own->info->fAbility[+eABILITY::HEALTH_POINT] = 1e6f;
    tellKey(SDL_SCANCODE_SPACE, true);
    ASSERT_TRUE(waitFor([&] { return own->processAttack(); }, 10));
    constexpr float far = 9;
    // The goal lies 9 m from here on the line back to the start. If the start is 30 m away, that
    // is three tenths of the way.
    const Vec3 here = own->entityGO->worldPosition(), away = here + (start - here).normalized() * far;
    own->MoveToPos(away, true); // as a click on the ground does
    // The attack must stop although Space is still down: a click on the ground takes priority
    // until the character arrives.
    ASSERT_TRUE(waitFor([&] { return !own->processAttack(); }, 5));
    // A hit on the way must not turn the character back to the fight before it has reached the
    // goal.
    own->SetHurt(here, entities->FindTblID(wildBoar)->_ID); // hit on the way
    EXPECT_TRUE(waitFor([&] { return own->distanceCheck(away, 1); }, 5));
    EXPECT_TRUE(waitFor([&] { return own->processAttack(); }, 10)) << "attacks again on arrival";
    tellKey(SDL_SCANCODE_SPACE, false);
}

TEST_F(KeysTest, KeepsSelectedTargetUntilPlayerRunsAway)
{
    goToBoars();
    press(SDL_SCANCODE_TAB);
    press(SDL_SCANCODE_TAB);
    const Ref<Entity> chosen = own->EnemyAtHand();
    // Tells whether the chosen enemy is also the one that a search for the nearest enemy returns.
    // The last checks need this to tell a kept choice from a new one.
    const auto isNext = [&] { return chosen == entities->FindNearEnemyEntity(0, true); };
    ASSERT_TRUE(chosen);
    tellKey(SDL_SCANCODE_SPACE, true);
    ASSERT_TRUE(waitFor([&] { return own->processAttack() && own->SelectedTarget() == chosen; }, 10));
    tellKey(SDL_SCANCODE_SPACE, false);
    // Walks backwards for the given time. The assailant is cleared first, so that an enemy's
    // attack does not influence which target is at hand afterwards.
    const auto stepsAside = [&](double seconds) {
        own->assailant = 0;
        tellKey(SDL_SCANCODE_S, true);
        run(seconds);
        tellKey(SDL_SCANCODE_S, false);
        run(0.1);
    };
    own->info->fAbility[+eABILITY::HEALTH_POINT] = 1e6f;
    // A short retreat keeps the choice and its frame.
    stepsAside(1.2);
    EXPECT_EQ(own->EnemyAtHand(), chosen);
    EXPECT_TRUE(window<InterTarget>(NGType::Target)->goRoot->isActive());
    // Puts the character 14 m away from the enemy, and a short step then lets go of the choice.
    own->_navmove->Warp(chosen->entityGO->worldPosition() + Vec3(0, 0, -14));
    stepsAside(0.3);
    // The same enemy may still be at hand, but only because the search finds it anew as the
    // nearest one.
    EXPECT_TRUE(own->EnemyAtHand() != chosen || isNext());
    EXPECT_FALSE(own->SelectedTarget());
}

TEST_F(KeysTest, SpaceAttacksTargetClickedWhileWalking)
{
    goToBoars();
    // Aims 0.4 m above the entity's position, since a point on the ground might miss its collider.
    const auto middleOf = [](const Entity& one) { return one.entityGO->worldPosition() + Vec3(0, 0.4f, 0); };
    // Tells whether a click on the entity's middle would reach it: the point must be on screen,
    // not under a control, and near enough. The ray through that pixel must also hit the entity's
    // own collider first, so that nothing stands in front of it.
    const auto isSeen = [&](const Entity& one) {
        const auto camera = Camera::main();
        const auto pixel = camera->toScreen(middleOf(one));
        constexpr float near = 20; // in m: the monster must stay in sight while the character walks on
        if (!pixel || Touch::objectAt(*pixel) || !own->distanceCheck(middleOf(one), near)) return false;
        const auto hit = Physics::ray(camera->ray(*pixel), camera->farthest, LayerManager::EntityMask);
        return hit && hit->collider == one._collider;
    };
    /// Returns the screen distance from `one` to its nearest neighbour, which might cover it.
    const auto room = [&](const Entity& one) {
        // Stays infinite if no other entity is on screen; with neighbours 30 and 80 pixels away,
        // the result is 30. The position of `one` is read without a check, so callers test isSeen
        // first.
        float least = INFINITY;
        for (const Held<Entity>& other : entities->EntityList)
            if (const auto there = Camera::main()->toScreen(middleOf(*other)); there && other.get() != &one)
                least = std::min(least, (*there - *Camera::main()->toScreen(middleOf(one))).length());
        return least;
    };
    // Walking starts before the target is chosen, as the click has to happen during the walk.
    tellKey(SDL_SCANCODE_S, true);
    // Picks the visible boar with the most room around it. The nearest enemy is left out: Space
    // would attack that one even if the click had no effect.
    Ref<Entity> meant;
    for (const Held<Entity>& one : entities->EntityList)
        if (one->_TblID == wildBoar && isSeen(*one) && entities->FindNearEnemyEntity(0, true) != one.get() &&
            (!meant || room(*one) > room(*meant)))
            meant = one.get();
    ASSERT_TRUE(meant);
    touch(middleOf(*meant), 0);
    // The click selects the boar without stopping the held walk.
    EXPECT_FALSE(stands()) << "character walks on";
    tellKey(SDL_SCANCODE_S, false);
    tellKey(SDL_SCANCODE_SPACE, true);
    EXPECT_TRUE(waitFor([&] { return static_cast<bool>(own->SelectedTarget()); }, 5));
    EXPECT_EQ(own->SelectedTarget(), meant);
    tellKey(SDL_SCANCODE_SPACE, false);
}

TEST_F(KeysTest, TutorialAcceptsWindowOpenedByKey)
{
    constexpr int32_t aboutSkills = 421, atOnce = 2;
    // Clears the tutorials on the server and on the client, so that this one counts as not yet
    // seen.
    player.record.nTutorial = user().nTutorial = {};
    press(SDL_SCANCODE_W); // from now on, tutorials name keys
    TutorialManager::CheckTutorialButtonClick(aboutSkills, atOnce, nullptr);
    const auto lesson = [] { return window<InterTutorial>(NGType::Tutorial); };
    ASSERT_TRUE(waitFor([&] { return lesson() && lesson()->contents->isActive(); }, 10))
        << "tutorial points to the menu";
    // While the tutorial points to the menu, the key of another window does nothing. The key of
    // the window it asks for opens that window and ends the tutorial, just like a tap on the
    // button.
    press(SDL_SCANCODE_I);
    EXPECT_FALSE(shows(NGType::Inventory)) << "wrong window for this tutorial";
    press(SDL_SCANCODE_K);
    EXPECT_TRUE(waitFor([&] { return shows(NGType::SkillList); }, 5));
    EXPECT_FALSE(lesson()->IsOpened());
}

// Three kinds of boxes are tried. Enter leaves a question from MessageBox::Ask open, agrees to one
// from MessageOffer::Ask, and closes a plain notice from MessageBox::Set. The pauses before the
// key presses let each box become ready for keys.
TEST_F(KeysTest, EnterConfirmsOnlyHarmlessQuestions)
{
    MessageBox::Inst();
    int agreed = 0;
    const auto agree = [&] { ++agreed; };
    const auto isAsked = [] { return static_cast<bool>(MessageBox::top()); };
    MessageBox::Ask("Sell it?", agree);
    run(1.5);
    press(SDL_SCANCODE_RETURN);
    EXPECT_EQ(agreed, 0) << "Enter must not confirm a loss";
    EXPECT_TRUE(isAsked());
    press(SDL_SCANCODE_ESCAPE);
    EXPECT_FALSE(isAsked());
    MessageOffer::Ask("Open the bag?", agree);
    run(1.5);
    press(SDL_SCANCODE_RETURN);
    EXPECT_EQ(agreed, 1);
    EXPECT_FALSE(isAsked());
    MessageBox::Set("Your bag is full.");
    run(1.5);
    press(SDL_SCANCODE_RETURN);
    EXPECT_FALSE(isAsked());
    // Two questions are now open, with the risky one appearing last. Enter must confirm neither
    // the loss nor count another agreement, so the counter stays at 1.
    MessageOffer::Ask("Open the bag?", [] {});
    run(1.5);
    MessageBox::Ask("Sell it?", agree); // appears while the key is pressed
    press(SDL_SCANCODE_RETURN);
    EXPECT_EQ(agreed, 1);
    MessageBox::Clear();
    run(1);

    // Creates a selected text field on a panel far above the rest. Enter belongs to that field and
    // must not open the chat.
    const auto over = GameObject::create("over", UIRoot::find()->object());
    over->add<Panel>()->setDepth(1'000'000);
    over->add<Input>()->setSelected(true);
    press(SDL_SCANCODE_RETURN);
    EXPECT_FALSE(shows(NGType::Chatting));
}

TEST_F(KeysTest, EnterPressesMainButtonOfWindow)
{
    constexpr int32_t sword = 1103, training = 301;
    MessageBox::Inst();
    // Gives two swords on the server; the packet after them tells the client about the new items.
    player.give(sword);
    player.give(sword);
    player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
    run(0.2);
    press(SDL_SCANCODE_I);
    const auto& items = window<InterInventory>(NGType::Inventory)->uiInventory;
    // Looks up the first sword in the server's record, waits for its slot in the bag and taps it.
    // The comma expression makes the result true once the tap is done. A sword must be present, as
    // the search result is used without a check.
    const auto chooses = [&] {
        const auto found = std::ranges::find(player.record.ItemData, sword, &_ITEM_DATA::nItemID);
        return Pilot::until([&] { return static_cast<bool>(items->GetSlot(found->nSerial)); }) &&
               (tap(items->GetSlot(found->nSerial)), true);
    };
    ASSERT_TRUE(chooses());
    press(SDL_SCANCODE_RETURN);
    EXPECT_TRUE(waitFor([&] { return own->info->EquipItem[0].nItemID == sword; }, 5));
    press(SDL_SCANCODE_I);

    // Counts how often the question about travelling is accepted. Inside this test the name hides
    // the fixture's method.
    int walks = 0;
    own->CheckTeleport(player.record.Pos.nZone + 1, {}, {}, [&](int32_t) { ++walks; });
    // After 0.3 s the question is too new for Enter, which may have been meant for something else.
    // After another second the same key is accepted.
    run(0.3);
    press(SDL_SCANCODE_RETURN);
    EXPECT_EQ(walks, 0) << "question has only just appeared";
    run(1);
    press(SDL_SCANCODE_RETURN);
    EXPECT_EQ(walks, 1);
    // Tries Space and F on questions that the player has asked for and on questions that come up
    // by themselves.
    for (const bool isAsked : {true, false})
        for (const auto key : {SDL_SCANCODE_SPACE, SDL_SCANCODE_F}) {
            const int before = walks;
            {
                // Marks whether the question results from the player's own action. The block ends
                // the mark before the key is pressed, so it applies only to the moment of asking.
                const UserActivation activation(isAsked);
                own->CheckTeleport(player.record.Pos.nZone + 1, {}, {}, [&](int32_t) { ++walks; });
            }
            run(1.5);
            EXPECT_TRUE(Pilot::find("MessagePopup.buttonDatas1.button.key")) << "button shows its key";
            press(key);
            // Space is also the attack key. With a question that comes up by itself it must not
            // count as consent, so the expected number is 0; the other three combinations give 1.
            const bool strikes = key == SDL_SCANCODE_SPACE && !isAsked;
            EXPECT_EQ(walks - before, strikes ? 0 : 1) << isAsked;
            MessageBox::Clear();
            run(1);
        }

    // Raises the level far enough for the dungeon used below.
    player.addExperience(20'000);
    run(3);
    open(NGType::DungeonList);
    Pilot::press("InterDungeonList.dungeonInfos2.OnClick");
    // The tooltip lies above the dungeon window. The first Enter closes only the tooltip, and the
    // second presses the window's main button and leads into the dungeon.
    InterToolTip::ShowTextCenter("One of the rewards");
    run(1);
    press(SDL_SCANCODE_RETURN);
    run(1);
    EXPECT_FALSE(shows(NGType::ToolTip));
    EXPECT_NE(player.record.Pos.nZone, training) << "Enter closed the tooltip";
    press(SDL_SCANCODE_RETURN);
    EXPECT_TRUE(waitFor([&] { return player.record.Pos.nZone == training; }, 10));
}

TEST_F(KeysTest, KeysRespectOverlaysAndMessageBoxes)
{
    MessageBox::Inst();
    press(SDL_SCANCODE_I);
    // While a request is pending, Escape must not close the window below the overlay. Once the
    // overlay is gone, the same key works.
    InterWait::Show(true);
    press(SDL_SCANCODE_ESCAPE);
    EXPECT_TRUE(shows(NGType::Inventory)) << "request is pending";
    InterWait::Close();
    press(SDL_SCANCODE_ESCAPE);
    EXPECT_FALSE(shows(NGType::Inventory));

    press(SDL_SCANCODE_RETURN);
    Finger::type("hello");
    MessageBox::Set("Your bag is full.");
    run(1.5);
    // The box now covers the chat. Text must not reach the field, M must not open the map, and
    // Enter must close the box instead of sending the message.
    Finger::type(" there");
    press(SDL_SCANCODE_M);
    press(SDL_SCANCODE_RETURN);
    EXPECT_FALSE(MessageBox::top());
    const auto chat = window<InterChatting>(NGType::Chatting);
    EXPECT_EQ(chat->uiInput->text(), "hello") << "input behind a message box is ignored";
    // Empties the field, so that Escape closes the chat without text left in it.
    chat->uiInput->setText("");
    press(SDL_SCANCODE_ESCAPE);
    EXPECT_FALSE(shows(NGType::Chatting));
    EXPECT_FALSE(shows(NGType::Map));
}

/// A key that is pressed right after a window has opened or closed may be meant for the previous window.
TEST_F(KeysTest, IgnoresKeysRightAfterWindowChange)
{
    // Sends the key 0.4 s after a window change, when it must still be ignored. The second
    // afterwards gives a wrongly accepted key time to show its effect.
    const auto atOnce = [](SDL_Scancode key) {
        run(0.4);
        for (const bool down : {true, false}) tellKey(key, down);
        run(1);
    };
    for (const NGType type : {NGType::Inventory, NGType::NpcQuest}) {
        const auto page = NGUIManager::instance()->GetUI(type, true);
        // The qualified call skips the page's own OnOpen and runs the one of the base class, so
        // the page appears without the data it would normally be opened with.
        page->NGUIBehaviour::OnOpen();
        atOnce(SDL_SCANCODE_ESCAPE);
        EXPECT_TRUE(shows(type)) << enumName(type);
        page->NGUIBehaviour::OnClose(false);
        atOnce(SDL_SCANCODE_I);
        EXPECT_FALSE(shows(NGType::Inventory)) << enumName(type);
    }
    const auto page = NGUIManager::instance()->GetUI(NGType::NpcQuest, true);
    page->NGUIBehaviour::OnOpen();
    page->NGUIBehaviour::OnClose(false);
    // A little longer than the 0.4 s used above, and the keys count again.
    run(0.6);
    // Takes away some health, so that there is a reason to drink a potion. The request found on
    // the server proves that the key was accepted.
    own->curHp -= 20;
    press(SDL_SCANCODE_Q);
    EXPECT_TRUE(service.last<_PACKET_REQUEST_DRINK_POTION>()) << "potion keys work at once";
}

TEST_F(KeysTest, TwoQuickEscapesCloseTwoWindows)
{
    press(SDL_SCANCODE_I);
    const auto& bag = window<InterInventory>(NGType::Inventory)->uiInventory;
    // Tapping an item opens its details inside the bag, which gives Escape two things to close,
    // one after the other.
    tap(bag->GetSlot(user().ItemData[0].nSerial));
    ASSERT_TRUE(bag->uiItemInfo->object()->isActive());
    // The first Escape may close only the details: the second round begins by checking that the
    // bag is still open. Just 0.1 s lies between the two, yet the second Escape must count as
    // well.
    for (const bool isLast : {false, true}) {
        EXPECT_TRUE(shows(NGType::Inventory));
        for (const bool down : {true, false}) tellKey(SDL_SCANCODE_ESCAPE, down);
        run(isLast ? 1 : 0.1);
    }
    EXPECT_FALSE(shows(NGType::Inventory));
}

TEST_F(KeysTest, GameKeysDoNotFillPartyName)
{
    const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
    tap(tracker->tab[1]);
    tap(tracker->uiQuickParty->_btnCreate);
    ASSERT_TRUE(waitFor([] { return shows(NGType::Party); }, 5));
    run(1);
    // The name field is not selected, so these letters are game keys and must not be written into
    // it, even though some of them belong to windows.
    Finger::type("vmv");
    EXPECT_EQ(window<InterParty>(NGType::Party)->_uiPartyManagement->_inputName->text(), "");
    press(SDL_SCANCODE_RETURN);
    EXPECT_FALSE(MessageBox::top()) << "Enter does not create the party either";
}

TEST_F(KeysTest, ChatShowsKeyHintOnlyWhileKeyOpensIt)
{
    // The hint consists of a holder and a letter inside it, both called "key". Both must be
    // active, and the letter must read "Enter".
    const auto names = [] {
        const auto hint = window<InterChattingMini>(NGType::ChattingMini)->object()->find("key");
        const auto letter = hint->find("key");
        return hint->isActive() && letter && letter->isActive() && letter->get<Label>()->text() == "Enter";
    };
    press(SDL_SCANCODE_W); // key hints appear with the first key
    run(0.5);
    EXPECT_TRUE(names());
    MessageBox::Inst();
    MessageBox::Set("Your bag is full.");
    run(1.5);
    // Enter now belongs to the message box, so the chat must not advertise it. The next press
    // closes the box and the hint returns.
    EXPECT_FALSE(names());
    press(SDL_SCANCODE_RETURN);
    run(0.5);
    EXPECT_TRUE(names());
}

TEST_F(KeysTest, SpaceClosesNoticeAboveOpenChat)
{
    MessageBox::Inst();
    PlainClient client(service);
    client.enter("Mei");
    // The whisper puts Mei on the list of partners, from which she is chosen below.
    client.send(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = player.record.szNickName, .szMessage = "Psst"});
    run(0.3);
    press(SDL_SCANCODE_RETURN);
    const auto chat = window<InterChatting>(NGType::Chatting);
    tap(chat->toggleTab[4]);
    tap(chat->chatNameList_Whisper->uiTable->items().at(0)->get<ChatNameItem>()->buttonSelect);
    // Mei leaves before the answer is sent. The server therefore refuses it, and the notice
    // appears above the open chat with the text still in its field.
    service.disconnect(client.connection);
    Finger::type("Where are you?");
    press(SDL_SCANCODE_RETURN);
    run(1.5);
    ASSERT_EQ(Pilot::text("MessagePopup.labelMessage"), "This player is not here.");
    press(SDL_SCANCODE_SPACE);
    run(1);
    EXPECT_FALSE(MessageBox::top());
    EXPECT_TRUE(shows(NGType::Chatting));
    // With the notice gone, the space is typed into the field. The key press after it carries no
    // text event, so exactly one space is added.
    Finger::type(" ");
    press(SDL_SCANCODE_SPACE);
    EXPECT_EQ(chat->uiInput->text(), "Where are you? ") << "the next space is text again";
}

// Enter must not spend anything. The callback runs only after a tap on the button itself.
TEST_F(KeysTest, EnterDoesNotConfirmPayment)
{
    const auto question = NGUIManager::instance()->GetUI<InterPriceMessage>(NGType::PriceMessage, true);
    int paid = 0;
    question->OnOpen(1, 0, "Pay?");
    question->onDone = [&](int32_t) { ++paid; };
    run(1.5);
    press(SDL_SCANCODE_RETURN);
    EXPECT_EQ(paid, 0);
    tap(question->buttonOk);
    EXPECT_EQ(paid, 1);
}

TEST_F(KeysTest, KeysCloseMenuAndKeepTheirFunction)
{
    PlainClient client(service);
    const server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->entityGO; }));
    const auto frame = window<InterTarget>(NGType::Target);
    // Selects Mei again and opens her menu. The parts of this test call it anew, because the keys
    // they try close the menu.
    const auto opens = [&] {
        frame->SetEntity(figureOf(mei));
        run(0.1);
        Pilot::press("InterTarget.goRoot.frame");
        run(0.3);
        return frame->uiTable->object()->isActive();
    };
    ASSERT_TRUE(opens());
    // The key does two things at once: it opens the bag and closes the menu. This is checked after
    // the bag has closed again.
    press(SDL_SCANCODE_I);
    EXPECT_TRUE(shows(NGType::Inventory));
    press(SDL_SCANCODE_I);
    EXPECT_FALSE(frame->uiTable->object()->isActive());
    ASSERT_TRUE(opens());
    // Walking works at once, without a first key press that merely closes the menu.
    tellKey(SDL_SCANCODE_S, true);
    EXPECT_FALSE(stands());
    tellKey(SDL_SCANCODE_S, false);

    const auto channels = [] {
        NGUIManager::instance()->GetUI(NGType::Channel, true)->OnOpen();
        run(1.5);
        return shows(NGType::Channel);
    };
    // Enter is tried with the player menu and with the channel window. In both cases it closes
    // what is open and opens the chat, and the text typed next reaches the field.
    for (const bool isMenu : {true, false}) {
        ASSERT_TRUE(isMenu ? opens() : channels());
        press(SDL_SCANCODE_RETURN);
        EXPECT_TRUE(shows(NGType::Chatting)) << isMenu;
        EXPECT_FALSE(frame->uiTable->object()->isActive() || shows(NGType::Channel));
        Finger::type("hi");
        EXPECT_EQ(window<InterChatting>(NGType::Chatting)->uiInput->text(), "hi");
        window<InterChatting>(NGType::Chatting)->uiInput->setText("");
        press(SDL_SCANCODE_ESCAPE);
        run(1);
    }

    MessageBox::Inst();
    ASSERT_TRUE(opens());
    MessageBox::Ask("Go with Mei?", [] {});
    run(1.5);
    // Escape goes to the topmost item first. The question closes and the menu behind it stays,
    // until a second Escape closes the menu too.
    press(SDL_SCANCODE_ESCAPE);
    EXPECT_FALSE(MessageBox::top());
    EXPECT_TRUE(frame->uiTable->object()->isActive()) << "menu is behind the question";
    press(SDL_SCANCODE_ESCAPE);
    EXPECT_FALSE(frame->uiTable->object()->isActive());
}

TEST_F(KeysTest, SteeringCancelsAutomaticTravel)
{
    constexpr int32_t elder = 2001;
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(elder)); }));
    // Starts 12 m away from the elder, so that the journey is still under way during the checks
    // below.
    own->Warp(entities->GetEntityFromNPC_ID(elder)->entityGO->worldPosition() + Vec3(0, 0, -12));
    run(1);
    press(SDL_SCANCODE_V);
    ASSERT_TRUE(waitFor([&] { return own->isTravelling(); }, 5)) << "travels to the next quest goal";
    run(0.5);
    press(SDL_SCANCODE_V);
    EXPECT_TRUE(own->isTravelling()) << "a second press does not stop the character";
    // Steering by hand replaces the journey. After the key is released the character stands still
    // and does not take the journey up again.
    tellKey(SDL_SCANCODE_D, true);
    EXPECT_GT(walks().x, 0.5f);
    tellKey(SDL_SCANCODE_D, false);
    run(0.2);
    EXPECT_TRUE(stands());
    EXPECT_FALSE(own->isTravelling());
}

TEST_F(KeysTest, ShowsKeyHintOnTopmostButtonOnly)
{
    press(SDL_SCANCODE_W);
    // Builds a button with its own panel depth and the key for offers. The object is created
    // inactive and switched on last, so that the keys and the place of the letter are set before
    // the button starts to work.
    const auto add = [](float x, int depth) {
        const auto object = GameObject::createInactive("Offer");
        object->setPosition({x, 0});
        object->add<Panel>()->setDepth(depth);
        object->add<Filling>()->setSize(60, 60);
        TouchArea::on(object);
        const auto button = object->add<KeyButton>();
        button->keys = {KeyFor::Offer};
        button->letter = {20, 20};
        object->setActive(true);
        run(0.2);
        return object;
    };
    // Tells whether the button displays its key. The name hides the fixture's method inside this
    // test.
    const auto shows = [](const Ref<GameObject>& button) {
        const auto letter = button->find("key");
        return letter && letter->isActive();
    };
    const auto lower = add(0, 5000);
    EXPECT_TRUE(shows(lower));
    const auto upper = add(80, 5001);
    // Both buttons want the same key. The one on the higher panel, 5001 against 5000, gets the key
    // and the hint; when it is switched off, the lower one takes over.
    EXPECT_EQ(Keys::Presses(KeyFor::Offer), upper);
    EXPECT_TRUE(shows(upper) && !shows(lower));
    upper->setActive(false);
    run(0.2);
    EXPECT_TRUE(shows(lower));
}

TEST_F(KeysTest, ShowsKeyHintsOnlyAfterKeyboardUse)
{
    // Returns "" both for a button without a hint object and for a hint without text, so the
    // callers need not tell the two apart.
    const auto letter = [](const char* button) {
        const auto sign = Pilot::find(button)->find("key");
        return sign ? sign->get<Label>()->text() : "";
    };
    const char* const bag = "InterMainMenu.uiButtons1";
    // Opens and closes the bag by taps alone. This must not bring up any key hints, whereas a
    // single key press below does.
    Pilot::press(bag);
    run(1);
    tap(NGUIManager::instance()->GetUI(NGType::Inventory, false)->object()->getBelow<UITitlebar>()->buttonClose);
    run(1);
    EXPECT_EQ(letter(bag), "");
    press(SDL_SCANCODE_W);
    EXPECT_EQ(letter(bag), "I");
    EXPECT_EQ(letter("InterMainJoystick.btnTouch"), "W");
    EXPECT_EQ(letter("InterMainQuickSlot.skillItem0"), "1");
    EXPECT_EQ(letter("InterMainQuickSlot.skillItem1"), "") << "slot is empty";

    NGUIManager::instance()->GetUI(NGType::Setting, true)->OnOpen();
    run(1);
    Pilot::press("InterSetting.OnClickTab05");
    const auto lines = Pilot::find("InterSetting.uiTableKeys")->getAllBelow<NameValue>();
    // The first line is read next, so the list must not be empty. Its length is also compared
    // after the language change, when the list is filled again and must not contain rows twice or
    // lose some.
    ASSERT_GT(lines.size(), 10u);
    EXPECT_EQ(lines[0]->labelName->text(), "W, Up");
    EXPECT_EQ(lines[0]->labelValue->text(), "Walk forwards");
    Pilot::press("InterSetting.OnClickTab01");
    InterSetting::ChangeLanguage("Chinese (Traditional)");
    Pilot::press("InterSetting.OnClickTab05");
    EXPECT_EQ(Pilot::find("InterSetting.uiTableKeys")->getAllBelow<NameValue>().size(), lines.size());
}

TEST_F(KeysTest, RebindsKeysAndRestoresDefaults)
{
    press(SDL_SCANCODE_W); // makes key hints visible
    // The loop ends as soon as the exit window is open and gives up after three presses.
    for (int i = 0; i < 3 && !shows(NGType::ExitMessage); ++i)
        press(SDL_SCANCODE_ESCAPE); // the first press may close a notice
    Pilot::press("InterExitMessage.cards.question.answers.settings");
    run(1);
    Pilot::press("InterSetting.OnClickTab05");
    // Finds the row by the beginning of its description, which stands in labelValue, while
    // labelName holds the keys. A missing row throws with the text that was searched for, so the
    // test fails with a useful message.
    const auto rowOf = [](const std::string& use) {
        for (const auto& row : Pilot::find("InterSetting.uiTableKeys")->getAllBelow<NameValue>())
            if (row->labelValue->text().starts_with(use)) return row;
        throw std::runtime_error("No row says " + use);
    };
    const auto keyOf = [&](const std::string& use) { return rowOf(use)->labelName->text(); };
    // Tapping a row makes it wait for a key, and the next press is taken as the new key instead of
    // being carried out.
    const auto choose = [&](const std::string& use, SDL_Scancode key) {
        tap(rowOf(use));
        EXPECT_EQ(keyOf(use), "Press a key");
        press(key);
    };
    choose("Strike", SDL_SCANCODE_I);
    EXPECT_EQ(keyOf("Strike"), "I");
    EXPECT_EQ(keyOf("Bag"), "B") << "second key of the bag remains";
    EXPECT_EQ(keyOf("Go on in a talk, agree"), "I, F");
    // Takes the bag's remaining key as well, which leaves it with none.
    choose("Mount", SDL_SCANCODE_B);
    EXPECT_EQ(keyOf("Bag"), "None");
    choose("Walk forwards", SDL_SCANCODE_E);
    choose("Pet", SDL_SCANCODE_RETURN);
    // The row keeps waiting, since Enter cannot be assigned. The first Escape ends the waiting
    // with the old key unchanged, and the next one closes the window.
    EXPECT_EQ(keyOf("Pet"), "Press a key") << "Enter is reserved for windows and text";
    press(SDL_SCANCODE_ESCAPE);
    EXPECT_EQ(keyOf("Pet"), "G");
    press(SDL_SCANCODE_ESCAPE);
    ASSERT_FALSE(shows(NGType::Setting));

    EXPECT_TRUE(Settings::save());
    // B now belongs to the mount, so the bag must stay closed. The movement with E below proves
    // that the new keys work in the game and not just in the list.
    press(SDL_SCANCODE_B);
    EXPECT_FALSE(shows(NGType::Inventory));
    tellKey(SDL_SCANCODE_E, true);
    EXPECT_GT(walks().y, 0.5f);
    tellKey(SDL_SCANCODE_E, false);
    EXPECT_EQ(Pilot::find("InterMainJoystick.btnTouch")->find("key")->get<Label>()->text(), "E");
    // The bag has no key left, so its button must not show a hint.
    EXPECT_FALSE(Pilot::find("InterMainMenu.uiButtons1")->find("key")->isActive());
    // The joystick's hint names the four walking keys, with E in the place of W.
    EXPECT_TRUE(KeyButton::Hint(Pilot::find("InterMainJoystick.btnTouch")).find("E A S D") != std::string::npos);

    NGUIManager::instance()->GetUI(NGType::Setting, true)->OnOpen();
    run(1);
    Pilot::press("InterSetting.OnClickTab05");
    // Restores the usual keys. The bag gets both of its keys back, including the one that had been
    // given to the mount.
    Pilot::press("InterSetting.btnUsualKeys");
    EXPECT_EQ(keyOf("Bag"), "I, B");
    EXPECT_EQ(keyOf("Strike"), "Space");
}

using KeysStartTest = WholeGame;

// Walks through the screens before the game by Enter and Escape: from the lobby to the creation of
// a character, back, and forward again. It then creates a character, returns to the lobby once
// more and finally enters the game.
TEST_F(KeysStartTest, EnterAndEscapeNavigateStartScreens)
{
    // Variant of the fixture's press for the start screens, where the waiting is done by `after`.
    const auto press = [](SDL_Scancode place) {
        tellKey(place, true);
        tellKey(place, false);
        after(1);
    };
    // Waits until the control exists, as the change between these screens takes a while. The
    // result is false if it does not appear within the limit.
    const auto comes = [](const std::string& control) {
        return Pilot::until([&] { return static_cast<bool>(Pilot::find(control)); }, 100);
    };
    const std::string creation = "InterCharacterSelect.viewcreatechar.", lobby = "Lobby.labelServer";
    const std::string list = "InterCharacterSelect.viewselectchar.btnStart";
    ASSERT_TRUE(play("lobby"));
    after(1);
    // Goes from the lobby to the choice of a side. The pause after the arrival is needed before
    // the next key, since keys right after a window change are ignored.
    const auto toSides = [&] {
        press(SDL_SCANCODE_RETURN);
        const bool isThere = comes(creation + "goSelectFaction.order");
        after(1);
        return isThere;
    };
    const auto backToLobby = [&] {
        press(SDL_SCANCODE_ESCAPE);
        const bool isThere = comes(lobby);
        after(1);
        return isThere;
    };
    ASSERT_TRUE(toSides());
    ASSERT_TRUE(backToLobby());
    // Enters the creation a second time, to show that going back leaves the screens usable.
    ASSERT_TRUE(toSides());
    // An ASSERT inside a lambda leaves only the lambda, so the checks after each call still run if
    // the name field does not appear.
    const auto writeName = [&] {
        Pilot::press(creation + "goSelectFaction.order");
        ASSERT_TRUE(comes(creation + "inputnick"));
        Pilot::type(creation + "inputnick", "Wei");
    };
    writeName();
    ASSERT_TRUE(backToLobby()) << "also while entering a name";
    ASSERT_TRUE(toSides());
    // The name was given up with the return to the lobby, so it is written again before Enter
    // submits it.
    writeName();
    press(SDL_SCANCODE_RETURN);
    ASSERT_TRUE(comes("MessagePopup")) << "asks to confirm the name";
    after(1);
    press(SDL_SCANCODE_RETURN);
    ASSERT_TRUE(comes(list));
    after(3);
    ASSERT_TRUE(backToLobby());
    // The account has a character now, so Enter leads to the list of characters and no longer to
    // the choice of a side.
    press(SDL_SCANCODE_RETURN);
    ASSERT_TRUE(comes(list));
    after(3);
    press(SDL_SCANCODE_RETURN);
    EXPECT_TRUE(Pilot::until([] { return static_cast<bool>(GameData::Inst()->_UserData); }, 100));
}
