/*
 * Turns one touch into movement of the player's character and switches automatic play. A press
 * stores the id of the touch, each update places the knob and passes a direction to the
 * PlayerController, and the release clears the id and stops the character. The joystick code looks
 * the touch up by this id, so a second finger cannot take over. The toggle works apart from this:
 * a click saves its state, and a long press opens the options.
 */
#include "hud/InterMainJoystick.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Scene.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchEvents.h"
#include "features/arena/ArenaManager.h"
#include "hud/PlayerController.h"
#include "player/GameData.h"
#include "ui/TempMessage.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterMainJoystick.prefab", InterMainJoystick)

/// Whether automatic play has no target.
bool isAlone(const EntityMyself& me)
{
    return me.assailant == 0 && !EntityMgr::instance()->FindNearEnemyEntity(0, true);
}
} // namespace

void InterMainJoystick::created()
{
    btnTouch->onPress.add({this, &InterMainJoystick::OnTouchStart});
    // Another finger may also be released on the knob; only the touch that holds the joystick ends
    // the movement.
    btnTouch->onRelease.add({this, [this] {
                                 if (Touch::current()->id == currentTouchID) OnTouchEnd();
                             }});
    toggleAuto->onClick.add({this, &InterMainJoystick::OnSaveAutoKey});
    TouchEvents::of(toggleAuto->object())->onLongPress.add({this, &InterMainJoystick::InvokePopupAutoAttack});
}

void InterMainJoystick::enabled()
{
    UICommon::Show(toggleAuto, ArenaManager::arenaType != ArenaManager::ARENATYPE::SINGLE);
}

void InterMainJoystick::started() { SetPlayerController(); }

void InterMainJoystick::updated() { JoystickUpdate(); }

/// Releases the joystick, because a hidden one receives no touch end.
void InterMainJoystick::disabled()
{
    if (currentTouchID != noTouch) OnTouchEnd();
}

// ---- Joystick

void InterMainJoystick::SetPlayerController() { controller = Scenes::findComponent<PlayerController>(); }

int InterMainJoystick::HeldBy() const { return Touch::find(currentTouchID) ? currentTouchID : noTouch; }

/// Lets the current touch control the joystick, unless another touch holds it.
void InterMainJoystick::OnTouchStart()
{
    // An id whose touch no longer exists counts as free, so a release that was never received does
    // not block the joystick.
    if (!Touch::find(currentTouchID)) currentTouchID = Touch::current()->id;
}

void InterMainJoystick::OnTouchEnd()
{
    currentTouchID = noTouch;
    btnTouch->object()->setPosition({});
    if (controller) controller->JoystickStop();
}

void InterMainJoystick::JoystickUpdate()
{
    const auto touch = Touch::find(currentTouchID);
    if (!touch || !controller || GameData::Inst()->isMyCharZoneEntering) return;
    constexpr float rest = 5;
    const auto radius = static_cast<float>(nRadiusArea);
    Vec2 place(btnTouch->object()->parent()->fromWorld(Vec3(touch->world())));
    const float distance = place.length();
    // Keeps the knob inside its range. With a radius of 80, a touch at (120, 160) is 200 away and
    // is scaled by 0.4 to (48, 64).
    if (distance > radius) place = place * (radius / distance);
    btnTouch->object()->setPosition(Vec3(place));
    // The direction has length 1: (48, 64) becomes (0.6, 0.8), so the controller does not learn
    // how far the knob is pulled. Stopping near the centre also avoids a division by zero.
    if (distance > rest)
        controller->JoystickMove(place * (1 / place.length()));
    else
        controller->JoystickStop();
}

// ---- Automatic play

void InterMainJoystick::OnAuto()
{
    using enum EntityMyself::CurrentBehaviour;
    const auto me = ownCharacter();
    const auto now = me ? me->_currentBehaviour() : DungeonReady;
    // Without a character, the state counts as DungeonReady too, so `me` is not null below this
    // line.
    if (now == DungeonReady) return;
    if (GetAuto()) {
        me->SetCurrentBehaviour(AutoPlay);
        const auto game = GameData::Inst(); // other dungeons spawn more monsters
        const bool staysAlone = !game->isInDungeon() || game->curZoneType == eZONETYPE::ZONETYPE_COLLECT_DUNGEON;
        if (staysAlone && isAlone(*me)) TempMessage::AddMessage(Localization::text("NobodyNear"));
    } else if (now == AutoPlay || now == AutoPlayReturn)
        me->SetCurrentBehaviour(Normal);
}

void InterMainJoystick::SetAuto(bool on)
{
    toggleAuto->setValue(on);
    if (const auto me = ownCharacter(); me && on) me->SetAutoAttackReturnPos();
}

void InterMainJoystick::OnSaveAutoKey() { EntityMgr::instance()->SetDungeonAutoKey(GetAuto()); }

void InterMainJoystick::InvokePopupAutoAttack()
{
    if (uiAutoAttackRange->object()->isOn()) return;
    Touch::current()->cancelClick(); // keeps the toggle's state
    uiAutoAttackRange->OnOpen();
}
