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

// Keyboard controls: key presses become taps on buttons and joystick movement. Key bindings: ui/Keys.cpp.

namespace
{
const Keys::Row& rowFor(KeyFor use) { return Keys::all()[+use]; }

/// Whether pressed and held keys are text input. Always true while the chat window is open, even without a focused input.
bool isWriting() { return shownWindow<NGUIBehaviour>(NGType::Chatting) || Input::typedIn(); }
bool isHeld(KeyFor use)
{
    return (Touch::isHeld(rowFor(use).place) || Touch::isHeld(rowFor(use).other)) && !isWriting();
}

// ---- Simulated touches: one for each key

constexpr int walking = Touch::firstKey; // shared by all movement keys

void tap(int place, const TouchArea& area)
{
    const auto spot = area.reachedAt();
    if (spot) TouchInput::tap(Touch::firstKey + place, UIRoot::find()->toPixels(*spot));
}

// ---- Key functions

Ref<EntityMyself> own() { return EntityMgr::Get() ? EntityMgr::Get()->_MyChar : nullptr; }

/// Whether the object is in a list or scroll view, where several buttons may have the same function.
bool isInList(Ref<GameObject> object)
{
    while (object && !object->get<UIScrollView>() && !(object->recipe && object->recipe->isTemplate))
        object = object->parent();
    return static_cast<bool>(object);
}

/// Returns the topmost main button that Enter presses by default, that is, without a KeyButton binding. Null if there is none,
/// or if several share the highest depth.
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

/// Returns the button that the key presses now, such as the close button of an open window. Null if there is none.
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

/// Closes an open tooltip, menu or similar window by a tap on the overlay (Veil) behind it. False if there is none.
bool closeTip()
{
    for (const auto& veil : UIRoot::find()->object()->getAllBelow<Veil>())
        if (const auto area = veil->object()->get<TouchArea>(); area && area->reachedAt()) {
            area->click();
            return true;
        }
    return false;
}

/// Whether a pending request or a system dialog blocks the input.
bool isKeptAway()
{
    const auto over = TouchArea::topmostAt({});
    return over && (over->getAbove<InterWait>() || over->getAbove<PhoneDialog>());
}

/// Opens a window of the submenu, if the menu button can be tapped.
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

/// Presses the button that buttonFor() returns. False if there is none, or if a basic attack would replace a queued skill.
/// Skips a press that would stop the main quest, and returns true.
bool press(const Keys::Row& row, int place)
{
    const auto me = own();
    if (row.use == KeyFor::Strike && me && me->SkillWaits()) return false; // keeps the queued skill
    if (row.use == KeyFor::Quest && me && me->_currentBehaviour() == EntityMyself::CurrentBehaviour::MainQuest)
        return true; // already active; a tap would stop it
    const auto button = buttonFor(row);
    const auto area = button ? button->get<TouchArea>() : nullptr;
    if (area) tap(place, *area);
    return static_cast<bool>(area);
}

void noteUse()
{
    if (own()) Keys::NoteUse();
}

/// Moves the joystick with the movement keys. A held key continues after a window has closed, or after a change of zone.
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
            me->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal); // cancels the journey
        TouchInput::down(walking, UIRoot::find()->toPixels(*place));
    }
    TouchInput::move(walking, toPixels(way * (static_cast<float>(stick->nRadiusArea) / way.length())));
}

/// Whether the character stays outside of a telegraphed area, and cannot reach the enemy that it would attack.
bool staysOut(const EntityMyself& me)
{
    const auto enemy = me.StaysOutOfTelegraph() ? me.EnemyAtHand() : nullptr;
    return enemy && !me.distanceCheck(enemy->entityGO->worldPosition(), me.GetActionRange({.target = enemy}));
}

/// While the attack key is held, repeatedly presses the attack button if the character is free to attack. `begins`: whether the
/// key has just been pressed.
void goOnStriking(bool begins)
{
    constexpr double between = 0.3;
    static bool strikes = false;
    static double last = 0;
    if ((!strikes && !begins) || isWriting()) return; // continues after typing
    strikes = isHeld(KeyFor::Strike);
    if (begins) last = TouchInput::clock();
    const auto me = own();
    if (!strikes || !me || me->processAttack() || me->Opponent()) return;
    if (me->SelectedTarget() && me->curaction.action == EntityPlayer::eAction::_Move) return; // approaches a target
    if (Touch::find(walking) || me->isUserInputMove() || staysOut(*me)) return;               // moves away first
    if (TouchInput::clock() - last < between) return;
    last = TouchInput::clock();
    press(rowFor(KeyFor::Strike), rowFor(KeyFor::Strike).place);
}

/// Whether the key is for movement, attacks, skills, potions or the mount, or opens the chat. Such a key works even just after
/// a window has changed.
bool isAlwaysMeant(KeyFor use, int place)
{
    return (use < KeyFor::Offer && use != KeyFor::GoOn) || (Input::opensOne && Input::opensOne(place, {}));
}

/// Whether the key presses a button above the open chat instead of being text input.
bool closesNotice(KeyFor use) { return use == KeyFor::GoOn && !Input::typedIn() && KeyButton::Reached(use); }

void pressed(const Keys::Row& row, int place)
{
    if (row.use < KeyFor::Enter && NGUIManager::Get() && isWriting() && !closesNotice(row.use)) return;
    // The key only closes the tooltip, unless it is for combat or opens the chat.
    if (closeTip() && row.use >= KeyFor::Enter && !isAlwaysMeant(row.use, place)) return;
    if (row.use <= KeyFor::Right) return noteUse(); // held keys
    if (row.use == KeyFor::NextEnemy) return chooseNextEnemy();
    if (TapGuard::hasPageJustChanged() && !isAlwaysMeant(row.use, place)) return;
    if (row.use == KeyFor::Back) TapGuard::pause(); // a double press closes only one window
    const bool isDone = press(row, place);
    if (isDone && row.use == KeyFor::Strike) goOnStriking(true);
    if (!isDone && row.page != NGType::None) openFromMenu(row.page);
    if (!isDone && row.use == KeyFor::Back && !isKeptAway()) Keys::onBack();
    if (row.use < KeyFor::Enter) noteUse();
}

/// Returns the outermost parent with a panel below the UIRoot; null if there is none.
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
        const auto field = Input::typedIn(); // still focused: the input has not handled the key
        const auto button = field ? buttonFor(rowFor(KeyFor::Enter)) : nullptr;
        if (!button || button == field->object() || windowOf(*button) != windowOf(*field->object()))
            return;                                                        // such as a dialog above it
        if (!button->get<KeyButton>() && !field->onSubmit.empty()) return; // the input handles it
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
