#include "device/desktop/PhoneDialog.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/Veil.h"
#include "engine/UserActivation.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainSubMenu.h"
#include "hud/InterSetting.h"
#include "player/GameData.h"
#include "ui/InterWait.h"
#include "ui/KeyButton.h"
#include "ui/UITitlebar.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

// How keys press buttons, and push the stick. Which key is for what stands in ui/Keys.cpp.

namespace
{
const Keys::Row& rowFor(KeyFor use) { return Keys::all()[+use]; }

/// Then keys are letters, also those that are held. Where the chat has no field, he looks for somebody to write to.
bool isWriting() { return shownWindow<NGUIBehaviour>(NGType::Chatting) || Input::typedIn(); }
bool isHeld(KeyFor use)
{
    return (Touch::isHeld(rowFor(use).place) || Touch::isHeld(rowFor(use).other)) && !isWriting();
}

// ---- Their fingers: each key has its own, whatever it presses

constexpr int walking = Touch::firstKey; // all that walk share it

void tap(int place, const TouchArea& area)
{
    const auto spot = area.reachedAt();
    if (spot) TouchInput::tap(Touch::firstKey + place, UIRoot::find()->toPixels(*spot));
}

// ---- What they do

Ref<EntityMyself> own() { return EntityMgr::Get() ? EntityMgr::Get()->_MyChar : nullptr; }

/// Each row of a list has its own, and so may details that scroll.
bool isInList(Ref<GameObject> object)
{
    while (object && !object->get<UIScrollView>() && !(object->recipe && object->recipe->isTemplate))
        object = object->parent();
    return static_cast<bool>(object);
}

/// That of the uppermost window which shows one, unless there is a choice. Where a KeyButton says what presses it, or what is
/// below it, that holds.
Ref<GameObject> mainButton()
{
    Ref<GameObject> main;
    bool isOnly = true;
    for (const auto& button : NGUIManager::Get()->managerCamera->getAllBelow<Button>()) {
        const auto object = button->object();
        const auto window = object->getAbove<NGUIBehaviour>();
        if (button->spriteName(Control::State::Normal) != "main" || !button->isEnabled() || button.as<Toggle>() ||
            !window || !window->bCloseable || object->getAbove<KeyButton>() || isInList(object) ||
            (main && Panel::depthOf(object) < Panel::depthOf(main)) || !object->get<TouchArea>()->reachedAt())
            continue;
        isOnly = !main || Panel::depthOf(object) > Panel::depthOf(main);
        main = object;
    }
    return isOnly ? main : nullptr;
}

/// The × of the page that it has opened, or else the button for it.
Ref<GameObject> buttonFor(const Keys::Row& row)
{
    const auto page = row.page != NGType::None && NGUIManager::Get() ? shownWindow<NGUIBehaviour>(row.page) : nullptr;
    const auto bar = page ? page->object()->getBelow<UITitlebar>() : nullptr;
    if (bar) return bar->buttonClose ? bar->buttonClose->object() : nullptr;
    const auto button = KeyButton::Reached(row.use);
    const auto marked = button ? button->object() : nullptr;
    const auto main = row.use == KeyFor::Enter && NGUIManager::Get() ? mainButton() : nullptr;
    return main && (!marked || Panel::depthOf(main) > Panel::depthOf(marked)) ? main : marked;
}

/// A menu or a tip that lies over the rest, and that a finger closes wherever it goes down. False when there is none.
bool closeTip()
{
    for (const auto& veil : UIRoot::find()->object()->getAllBelow<Veil>())
        if (const auto area = veil->object()->get<TouchArea>(); area && area->reachedAt()) {
            area->click();
            return true;
        }
    return false;
}

/// A request is under way, or the phone waits for an answer.
bool isKeptAway()
{
    const auto over = TouchArea::topmostAt({});
    return over && (over->getAbove<InterWait>() || over->getAbove<PhoneDialog>());
}

/// A page whose door is in the menu: where a finger gets to that, the key leads on.
void openFromMenu(NGType page)
{
    const auto menu = shownWindow<InterMainMenu>(NGType::MainMenu);
    if (!menu || !menu->uiButtons[InterMainMenu::SubMenu]->object()->get<TouchArea>()->reachedAt()) return;
    const UserActivation activation(true);
    InterMainSubMenu::Take(page);
}

void chooseNextEnemy()
{
    const UserActivation activation(true);
    if (KeyButton::Reached(KeyFor::Strike) && own()) own()->ChooseNextEnemy();
}

/// By the key at this place. False when there is nothing to press now.
bool press(const Keys::Row& row, int place)
{
    const auto me = own();
    if (row.use == KeyFor::Strike && me && me->SkillWaits()) return false; // the blow would take its place
    if (row.use == KeyFor::Quest && me && me->_currentBehaviour() == EntityMyself::CurrentBehaviour::MainQuest)
        return true; // he goes on with it already, and the row would end that
    const auto button = buttonFor(row);
    const auto area = button ? button->get<TouchArea>() : nullptr;
    if (area) tap(place, *area);
    return static_cast<bool>(area);
}

void noteUse()
{
    if (own()) Keys::NoteUse();
}

/// He goes on when a page has closed, or he has come through a gate, with the key still down.
void walk()
{
    const auto both = [](KeyFor more, KeyFor less) { return static_cast<float>(isHeld(more) - isHeld(less)); };
    const Vec2 way{both(KeyFor::Right, KeyFor::Left), both(KeyFor::Forward, KeyFor::Backward)};
    const auto finger = Touch::find(walking);
    if (way == Vec2() && !finger) return;
    const auto stick = shownWindow<InterMainJoystick>(NGType::MainJoystick);
    const bool isFree = stick && (finger ? stick->HeldBy() == walking : stick->HeldBy() == InterMainJoystick::noTouch);
    if (way == Vec2() || !isFree) {
        if (finger) TouchInput::up(walking, finger->pixel());
        return;
    }
    const auto toPixels = [&](Vec2 knob) {
        return UIRoot::find()->toPixels(Vec2(stick->btnTouch->object()->parent()->toWorld(Vec3(knob))));
    };
    if (!finger) {
        const auto place = stick->btnTouch->object()->get<TouchArea>()->reachedAt();
        if (!place) return;
        const auto me = own();
        if (me && me->isTravelling())
            me->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal); // and stays out of it
        TouchInput::down(walking, UIRoot::find()->toPixels(*place));
    }
    TouchInput::move(walking, toPixels(way * (static_cast<float>(stick->nRadiusArea) / way.length())));
}

/// He has got off red ground, and whoever is next stands where the blow is still to land.
bool staysOut(const EntityMyself& me)
{
    const auto enemy = me.StaysOutOfTelegraph() ? me.EnemyAtHand() : nullptr;
    return enemy && !me.distanceCheck(enemy->entityGO->worldPosition(), me.GetActionRange({.target = enemy}));
}

/// As long as the key is held that has begun it, he strikes whoever is next.
void goOnStriking(bool begins)
{
    constexpr double between = 0.3;
    static bool strikes = false;
    static double last = 0;
    if ((!strikes && !begins) || isWriting()) return; // and strikes on afterwards
    strikes = isHeld(KeyFor::Strike);
    if (begins) last = TouchInput::clock();
    const auto me = own();
    if (!strikes || !me || me->processAttack() || me->Opponent()) return;
    if (me->SelectedTarget() && me->curaction.action == EntityPlayer::eAction::_Move) return; // he is to meet him
    if (Touch::find(walking) || me->isUserInputMove() || staysOut(*me)) return;               // he gets away first
    if (TouchInput::clock() - last < between) return;
    last = TouchInput::clock();
    press(rowFor(KeyFor::Strike), rowFor(KeyFor::Strike).place);
}

/// Whatever shows: who fights needs it at once, and who begins to write loses what he types next.
bool isAlwaysMeant(KeyFor use, int place)
{
    return (use < KeyFor::Offer && use != KeyFor::GoOn) || (Input::opensOne && Input::opensOne(place, {}));
}

void pressed(const Keys::Row& row, int place)
{
    if (row.use < KeyFor::Enter && NGUIManager::Get() && isWriting()) return;
    // That was all he meant, unless the key opens the chat.
    if (closeTip() && row.use >= KeyFor::Enter && !isAlwaysMeant(row.use, place)) return;
    if (row.use <= KeyFor::Right) return noteUse(); // these are held
    if (row.use == KeyFor::NextEnemy) return chooseNextEnemy();
    if (TapGuard::hasPageJustChanged() && !isAlwaysMeant(row.use, place)) return;
    if (row.use == KeyFor::Back) TapGuard::pause(); // twice closes two things, however quickly
    const bool isDone = press(row, place);
    if (isDone && row.use == KeyFor::Strike) goOnStriking(true);
    if (!isDone && row.page != NGType::None) openFromMenu(row.page);
    if (!isDone && row.use == KeyFor::Back && !isKeptAway()) Keys::onBack();
    if (row.use < KeyFor::Enter) noteUse();
}

/// The object around all of it.
Ref<GameObject> windowOf(const GameObject& part)
{
    Ref<GameObject> window;
    for (auto at = part.parent(); at && !at->get<UIRoot>(); at = at->parent())
        if (at->get<Panel>()) window = at;
    return window;
}

void start()
{
    Input::onEnter.add([] {
        const auto field = Input::typedIn(); // he is still there, so that was not all
        const auto button = field ? buttonFor(rowFor(KeyFor::Enter)) : nullptr;
        if (!button || button == field->object() || windowOf(*button) != windowOf(*field->object()))
            return;                                                        // such as a question that has come over him
        if (!button->get<KeyButton>() && !field->onSubmit.empty()) return; // the field knows what to do
        tap(rowFor(KeyFor::Enter).place, *button->get<TouchArea>());
    });
    Localization::addListener(KeyButton::ShowLetters);
    Window::onOtherCaptions.add(KeyButton::ShowLetters);
}

void follow()
{
    static bool hasStarted = false;
    if (!std::exchange(hasStarted, true)) start();
    if ((Touch::placesPressed().empty() && !NGUIManager::Get()) || !UIRoot::find()) return;
    const auto settings = NGUIManager::Get() ? shownWindow<InterSetting>(NGType::Setting) : nullptr;
    if (settings && settings->AsksForKey()) return;
    for (const int place : Touch::placesPressed())
        for (const Keys::Row& row : Keys::all())
            if (place == row.place || place == row.other) Guard("a key", [&] { pressed(row, place); });
    if (NGUIManager::Get())
        Guard("a key that is held", [] {
            walk();
            goOnStriking(false);
        });
}
const bool joined = (Frame::join(Frame::Phase::Input, Action(follow)), true);
} // namespace

Ref<GameObject> Keys::Presses(KeyFor use) { return buttonFor(rowFor(use)); }
