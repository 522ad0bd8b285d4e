#include "engine/Asked.h"
#include "engine/Frame.h"
#include "engine/Localization.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainSubMenu.h"
#include "player/GameData.h"
#include "ui/KeyButton.h"
#include "ui/UITitlebar.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

// How keys press buttons, and push the stick. Which key is for what stands in ui/Keys.cpp.

namespace
{
const Keys::Row& rowFor(KeyFor use) { return Keys::all()[+use]; }
bool isHeld(KeyFor use) { return Touch::isHeld(rowFor(use).place) || Touch::isHeld(rowFor(use).other); }

// ---- Their fingers

constexpr int fingerOf(KeyFor use) { return Touch::firstKey + +use; }
constexpr int walking = fingerOf(KeyFor::Forward);

void tap(KeyFor use, const TouchArea& area)
{
    const auto place = area.reachedAt();
    if (!place) return;
    const Vec2 pixel = UIRoot::find()->toPixels(*place);
    TouchInput::tap(fingerOf(use), pixel);
}

/// A second press of a key that follows so quickly was meant for the first one's button.
bool isMeant(int place, const Ref<GameObject>& button)
{
    static struct
    {
        int place;
        Ref<GameObject> button;
        double time;
    } last{};
    const double now = TouchInput::clock();
    const bool isNew = place != last.place || now - last.time >= TapGuard::doubleTap;
    last = {place, isNew ? button : last.button, now};
    return button == last.button;
}

// ---- What they do

Ref<EntityMyself> own() { return EntityMgr::Get() ? EntityMgr::Get()->_MyChar : nullptr; }

/// The × of the page that it has opened, or else the button for it.
Ref<GameObject> buttonFor(const Keys::Row& row)
{
    const auto page = row.page != NGType::None && NGUIManager::Get() ? shownWindow<NGUIBehaviour>(row.page) : nullptr;
    const auto bar = page ? page->object()->getBelow<UITitlebar>() : nullptr;
    if (bar) return bar->buttonClose ? bar->buttonClose->object() : nullptr;
    const auto button = KeyButton::Reached(row.use);
    return button ? button->object() : nullptr;
}

/// A page whose door is in the menu: where a finger gets to that, the key leads on.
void openFromMenu(NGType page)
{
    const auto menu = shownWindow<InterMainMenu>(NGType::MainMenu);
    if (!menu || !menu->uiButtons[InterMainMenu::SubMenu]->object()->get<TouchArea>()->reachedAt()) return;
    const Asked asked(true);
    InterMainSubMenu::Take(page);
}

void chooseNextEnemy()
{
    const Asked asked(true);
    if (KeyButton::Reached(KeyFor::Strike) && own()) own()->ChooseNextEnemy();
}

/// By the key at this place. False when there is nothing to press now.
bool press(const Keys::Row& row, int place)
{
    const auto me = own();
    if (row.use == KeyFor::Strike && me && me->SkillWaits()) return false; // the blow would take its place
    const auto button = buttonFor(row);
    const auto area = button ? button->get<TouchArea>() : nullptr;
    if (!area || !isMeant(place, button)) return false;
    tap(row.use, *area);
    return true;
}

void noteUse()
{
    if (own()) Keys::NoteUse();
}

/// Also where the chat has no field, since he looks for somebody to write to.
bool isWriting() { return Input::typedIn() || shownWindow<NGUIBehaviour>(NGType::Chatting); }

/// He goes on when a page has closed, or he has come through a gate, with the key still down.
void walk()
{
    const auto both = [](KeyFor more, KeyFor less) { return static_cast<float>(isHeld(more) - isHeld(less)); };
    const Vec2 way{both(KeyFor::Right, KeyFor::Left), both(KeyFor::Forward, KeyFor::Backward)};
    const auto finger = Touch::find(walking);
    if (way == Vec2() && !finger) return;
    const auto stick = shownWindow<InterMainJoystick>(NGType::MainJoystick);
    const bool isFree = stick && (finger ? stick->HeldBy() == walking : stick->HeldBy() == InterMainJoystick::noTouch);
    if (way == Vec2() || !isFree || isWriting()) {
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

/// As long as the key is held that has begun it, he strikes whoever is next.
void goOnStriking(bool begins)
{
    constexpr double between = 0.3;
    static bool strikes = false;
    static double last = 0;
    strikes = isHeld(KeyFor::Strike) && (strikes || begins);
    if (begins) last = TouchInput::clock();
    const auto me = own();
    if (!strikes || !me || me->processAttack() || me->SelectedTarget() || Touch::find(walking)) return;
    if (TouchInput::clock() - last < between) return;
    last = TouchInput::clock();
    press(rowFor(KeyFor::Strike), rowFor(KeyFor::Strike).place);
}

void pressed(const Keys::Row& row, int place)
{
    if (row.use < KeyFor::Enter && NGUIManager::Get() && isWriting()) return;
    if (row.use <= KeyFor::Right) return noteUse(); // these are held
    if (row.use == KeyFor::NextEnemy) return chooseNextEnemy();
    const bool isDone = press(row, place);
    if (isDone && row.use == KeyFor::Strike) goOnStriking(true);
    if (!isDone && row.page != NGType::None) openFromMenu(row.page);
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
        const auto button = field ? KeyButton::Reached(KeyFor::Enter) : nullptr;
        if (!button || button->object() == field->object() || windowOf(*button->object()) != windowOf(*field->object()))
            return; // such as a question that has come over him
        press(rowFor(KeyFor::Enter), rowFor(KeyFor::Enter).place);
    });
    Localization::addListener(KeyButton::ShowLetters);
}

void follow()
{
    static bool hasStarted = false;
    if (!std::exchange(hasStarted, true)) start();
    if ((Touch::placesPressed().empty() && !NGUIManager::Get()) || !UIRoot::find()) return;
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
