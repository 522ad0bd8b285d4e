// Keys as the window gets them from the system: by their place, whatever letters are on them.

#include "ui/Keys.h"
#include "../frontend/WholeGame.h"
#include "../world/InZone.h"
#include "core/LayerManager.h"
#include "engine/Physics.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"
#include "engine/ui/Panel.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/TutorialManager.h"
#include "features/social/InterChatting.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterSetting.h"
#include "hud/InterTarget.h"
#include "player/User.h"
#include "ui/MessageOffer.h"
#include "ui/NameValue.h"
#include "ui/SkillSlot.h"
#include "ui/UITitlebar.h"
#include "world/CameraManager.h"
#include "world/EntityNpc.h"
#include "world/GameMain.h"

#include <SDL.h>

namespace
{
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

class KeysTest : public InZone
{
protected:
    static constexpr int32_t wildBoar = 3001;
    const Ref<EntityMyself> own = entities->_MyChar;

    KeysTest() { own->info->nLevel = 9; } // skills are open to him

    static void press(SDL_Scancode place)
    {
        tellKey(place, true);
        tellKey(place, false);
        run(0.6);
    }
    /// How far it comes, as the player sees it: to the right, and forwards.
    Vec2 walks(double seconds = 0.5) const
    {
        const Vec3 start = own->entityGO->worldPosition();
        run(seconds);
        const float yaw = GameData::Inst()->gamemain->cameramanager->object()->rotation().toEuler().y;
        const Vec3 way = Quat::euler({0, -yaw, 0}) * (own->entityGO->worldPosition() - start);
        return {way.x, way.z};
    }
    bool stands() const { return walks().length() < 0.01f; }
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

TEST_F(KeysTest, AKeyWalksWhereverItLies)
{
    EXPECT_TRUE(stands());
    tellKey(SDL_SCANCODE_W, true, SDLK_z); // a French keyboard
    EXPECT_GT(walks().y, 0.5f);
    tellKey(SDL_SCANCODE_RIGHT, true);
    const Vec2 aside = walks();
    EXPECT_GT(aside.x, 0.3f);
    EXPECT_GT(aside.y, 0.3f);
    tellKey(SDL_SCANCODE_RIGHT, false);

    press(SDL_SCANCODE_I);
    EXPECT_TRUE(shows(NGType::Inventory));
    EXPECT_TRUE(stands());
    press(SDL_SCANCODE_B);
    EXPECT_FALSE(shows(NGType::Inventory));
    EXPECT_GT(walks().y, 0.5f) << "the key is still held";

    SDL_Event away{};
    away.type = SDL_WINDOWEVENT;
    away.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    Window::tell(away);
    run(0.3);
    EXPECT_TRUE(stands());
    EXPECT_TRUE(Touch::all().empty());
}

TEST_F(KeysTest, WhoWritesMovesNobody)
{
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
    tellKey(SDL_SCANCODE_S, true); // it repeats itself
    Window::tell(text);
    run(0.2);
    EXPECT_EQ(chat->uiInput->text(), "");
    tellKey(SDL_SCANCODE_I, true);
    SDL_strlcpy(text.text.text, "i", sizeof text.text.text);
    Window::tell(text);
    tellKey(SDL_SCANCODE_I, false);
    run(0.5);
    EXPECT_EQ(chat->uiInput->text(), "i");
    EXPECT_FALSE(shows(NGType::Inventory));
    press(SDL_SCANCODE_RETURN);
    EXPECT_TRUE(shows(NGType::Chatting)) << "he may write on";
    press(SDL_SCANCODE_RETURN);
    EXPECT_FALSE(shows(NGType::Chatting)) << "an empty line";
    EXPECT_LT(walks().y, -0.5f) << "the key is still held";
}

TEST_F(KeysTest, EachPageClosesByTheKeyThatHasOpenedIt)
{
    const std::pair<SDL_Scancode, NGType> pages[] = {{SDL_SCANCODE_B, NGType::Inventory},
                                                     {SDL_SCANCODE_K, NGType::SkillList},
                                                     {SDL_SCANCODE_M, NGType::Map},
                                                     {SDL_SCANCODE_C, NGType::CharacterInfoMine},
                                                     {SDL_SCANCODE_J, NGType::Quest}};
    for (const auto& [key, page] : pages) {
        press(key);
        EXPECT_TRUE(waitFor([&] { return shows(page); }, 5)) << enumName(page);
        run(0.5);
        press(key);
        EXPECT_FALSE(shows(page)) << enumName(page);
        run(0.5);
    }
}

TEST_F(KeysTest, SpaceStrikesWhomTabHasChosenAndGoesOn)
{
    goToBoars();
    const auto frame = window<InterTarget>(NGType::Target);
    press(SDL_SCANCODE_TAB);
    const Ref<Entity> first = own->EnemyAtHand();
    ASSERT_TRUE(first);
    EXPECT_TRUE(frame->goRoot->isActive());
    EXPECT_TRUE(stands()) << "he is only chosen";
    press(SDL_SCANCODE_TAB);
    const Ref<Entity> second = own->EnemyAtHand();
    EXPECT_NE(second, first);

    tellKey(SDL_SCANCODE_SPACE, true);
    ASSERT_TRUE(waitFor([&] { return own->SelectedTarget() == second; }, 5));
    ASSERT_TRUE(waitFor([&] { return own->processAttack(); }));
    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    press(SDL_SCANCODE_1);
    EXPECT_TRUE(waitFor([&] { return slots->skillItem[0]->IsCoolTime(); }, 5)) << "the sword leaves it its turn";
    ASSERT_TRUE(waitFor([&] { return !second || second->_bIsDead; }));
    EXPECT_TRUE(waitFor([&] { return own->SelectedTarget() && own->SelectedTarget() != second; }, 10));
    tellKey(SDL_SCANCODE_SPACE, false);
}

TEST_F(KeysTest, WhoWalksClicksMeanwhileAndSpaceStrikesWhomHeHasClicked)
{
    goToBoars();
    const auto middleOf = [](const Entity& one) { return one.entityGO->worldPosition() + Vec3(0, 0.4f, 0); };
    const auto isSeen = [&](const Entity& one) {
        const auto camera = Camera::main();
        const auto pixel = camera->toScreen(middleOf(one));
        constexpr float near = 20; // he walks on, and must not lose sight of him
        if (!pixel || Touch::objectAt(*pixel) || !own->distanceCheck(middleOf(one), near)) return false;
        const auto hit = Physics::ray(camera->ray(*pixel), camera->farthest, LayerManager::EntityMask);
        return hit && hit->collider == one._collider;
    };
    /// How far it is on the screen to the next one, which could come before it.
    const auto room = [&](const Entity& one) {
        float least = INFINITY;
        for (const Held<Entity>& other : entities->EntityList)
            if (const auto there = Camera::main()->toScreen(middleOf(*other)); there && other.get() != &one)
                least = std::min(least, (*there - *Camera::main()->toScreen(middleOf(one))).length());
        return least;
    };
    tellKey(SDL_SCANCODE_S, true);
    Ref<Entity> meant;
    for (const Held<Entity>& one : entities->EntityList)
        if (one->_TblID == wildBoar && isSeen(*one) && entities->FindNearEnemyEntity(0, true) != one.get() &&
            (!meant || room(*one) > room(*meant)))
            meant = one.get();
    ASSERT_TRUE(meant);
    touch(middleOf(*meant), 0);
    EXPECT_FALSE(stands()) << "he goes on";
    tellKey(SDL_SCANCODE_S, false);
    tellKey(SDL_SCANCODE_SPACE, true);
    EXPECT_TRUE(waitFor([&] { return static_cast<bool>(own->SelectedTarget()); }, 5));
    EXPECT_EQ(own->SelectedTarget(), meant);
    tellKey(SDL_SCANCODE_SPACE, false);
}

TEST_F(KeysTest, ALessonTakesThePageThatAKeyHasOpened)
{
    constexpr int32_t aboutSkills = 421, atOnce = 2;
    player.record.nTutorial = user().nTutorial = {};
    press(SDL_SCANCODE_W); // from now on, lessons name keys
    TutorialManager::CheckTutorialButtonClick(aboutSkills, atOnce, nullptr);
    const auto lesson = [] { return window<InterTutorial>(NGType::Tutorial); };
    ASSERT_TRUE(waitFor([&] { return lesson() && lesson()->contents->isActive(); }, 10)) << "it points to the menu";
    press(SDL_SCANCODE_I);
    EXPECT_FALSE(shows(NGType::Inventory)) << "it leads elsewhere";
    press(SDL_SCANCODE_K);
    EXPECT_TRUE(waitFor([&] { return shows(NGType::SkillList); }, 5));
    EXPECT_FALSE(lesson()->IsOpened());
}

TEST_F(KeysTest, EnterPressesTheButtonThatIsMeant)
{
    MessageBox::Inst();
    int agreed = 0;
    const auto agree = [&] { ++agreed; };
    const auto isAsked = [] { return static_cast<bool>(MessageBox::top()); };
    MessageBox::Ask("Sell it?", agree);
    run(1.5);
    press(SDL_SCANCODE_RETURN);
    EXPECT_EQ(agreed, 0) << "that might lose something";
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

    const auto over = GameObject::create("over", UIRoot::find()->object());
    over->add<Panel>()->setDepth(1'000'000); // before all windows
    over->add<Input>()->setSelected(true);
    press(SDL_SCANCODE_RETURN); // it is for this field
    EXPECT_FALSE(shows(NGType::Chatting));
}

TEST_F(KeysTest, WhoSteersAwayFromAWayStaysAway)
{
    constexpr int32_t elder = 2001;
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(elder)); }));
    own->Warp(entities->GetEntityFromNPC_ID(elder)->entityGO->worldPosition() + Vec3(0, 0, -12));
    run(1);
    press(SDL_SCANCODE_V);
    ASSERT_TRUE(waitFor([&] { return own->isTravelling(); }, 5)) << "he goes on with the story";
    tellKey(SDL_SCANCODE_D, true);
    EXPECT_GT(walks().x, 0.5f);
    tellKey(SDL_SCANCODE_D, false);
    run(0.2);
    EXPECT_TRUE(stands());
    EXPECT_FALSE(own->isTravelling());
}

TEST_F(KeysTest, OnlyWhoUsesKeysSeesTheirLetters)
{
    const auto letter = [](const char* button) {
        const auto sign = Pilot::find(button)->find("key");
        return sign ? sign->get<Label>()->text() : "";
    };
    const char* const bag = "InterMainMenu.uiButtons1";
    Pilot::press(bag);
    run(1);
    tap(NGUIManager::instance()->GetUI(NGType::Inventory, false)->object()->getBelow<UITitlebar>()->buttonClose);
    run(1);
    EXPECT_EQ(letter(bag), "");
    press(SDL_SCANCODE_W);
    EXPECT_EQ(letter(bag), "I");
    EXPECT_EQ(letter("InterMainJoystick.btnTouch"), "W");

    NGUIManager::instance()->GetUI(NGType::Setting, true)->OnOpen();
    run(1);
    Pilot::press("InterSetting.OnClickTab05");
    const auto lines = Pilot::find("InterSetting.uiTableKeys")->getAllBelow<NameValue>();
    ASSERT_GT(lines.size(), 10u);
    EXPECT_EQ(lines[0]->labelName->text(), "W A S D");
    EXPECT_EQ(lines[0]->labelValue->text(), "Walk (also: arrow keys)");
    Pilot::press("InterSetting.OnClickTab01");
    InterSetting::ChangeLanguage("Chinese (Traditional)");
    Pilot::press("InterSetting.OnClickTab05");
    EXPECT_EQ(Pilot::find("InterSetting.uiTableKeys")->getAllBelow<NameValue>().size(), lines.size());
}

using KeysStartTest = WholeGame;

TEST_F(KeysStartTest, EnterLeadsIntoTheGameAndEscapeBack)
{
    const auto press = [](SDL_Scancode place) {
        tellKey(place, true);
        tellKey(place, false);
        after(1);
    };
    const auto comes = [](const std::string& control) {
        return Pilot::until([&] { return static_cast<bool>(Pilot::find(control)); }, 100);
    };
    const std::string creation = "InterCharacterSelect.viewcreatechar.", lobby = "Lobby.labelServer";
    const std::string list = "InterCharacterSelect.viewselectchar.btnStart";
    ASSERT_TRUE(play("lobby"));
    after(1);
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
    ASSERT_TRUE(toSides());
    const auto writeName = [&] {
        Pilot::press(creation + "goSelectFaction.order");
        ASSERT_TRUE(comes(creation + "inputnick"));
        Pilot::type(creation + "inputnick", "Wei");
    };
    writeName();
    ASSERT_TRUE(backToLobby()) << "also from the middle of a name";
    ASSERT_TRUE(toSides());
    writeName();
    press(SDL_SCANCODE_RETURN);
    ASSERT_TRUE(comes(list));
    after(3);
    ASSERT_TRUE(backToLobby());
    press(SDL_SCANCODE_RETURN);
    ASSERT_TRUE(comes(list));
    after(3);
    press(SDL_SCANCODE_RETURN);
    EXPECT_TRUE(Pilot::until([] { return static_cast<bool>(GameData::Inst()->_UserData); }, 100));
}
