#include "hud/PlayerController.h"

#include "core/UserSetting.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Terrain.h"
#include "engine/Time.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchInput.h"
#include "features/arena/ArenaManager.h"
#include "features/quests/QuestManager.h"
#include "player/GameData.h"
#include "ui/NGUIBehaviour.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"

#include <cmath>

namespace
{
COMPONENT(PlayerController)

/// Whether the player is in a duel of the single arena. Taps and the joystick then move EntityArenaPlayer::Own() instead of
/// ownCharacter().
bool isInSingleArena() { return ArenaManager::arenaType == ArenaManager::ARENATYPE::SINGLE; }

/// Whether the misclick protection (see `threatened`) applies to the window of the object, for example to the main menu.
bool leadsToPages(const GameObject& object)
{
    using enum NGType;
    constexpr std::array doors{MainMenu, MainStatus, MiniMap, ChattingMini, QuickQuest, Target};
    const auto window = object.getAbove<NGUIBehaviour>();
    return window && std::ranges::find(doors, window->ngType) != doors.end();
}

/// Last time at which the character was in or near a telegraphed area. Shortly afterwards, taps on some HUD buttons can go to
/// the game world instead (misclick protection).
double threatened = -INFINITY; // time of the last threat
[[maybe_unused]] const bool tells = (TouchInput::givesWayToWorld = [](const GameObject& object) {
    return GameData::userSetting.touchMove && std::abs(Time::game() - threatened) < TapGuard::toSee &&
           leadsToPages(object);
});

void noteThreat(const EntityMyself& own)
{
    constexpr float leaving = 1; // metres per second
    if (!own._bIsDead && own.entityGO &&
        EntityMgr::instance()->IsNearTelegraph(own.entityGO->worldPosition(), leaving, true))
        threatened = Time::game();
}
} // namespace

void PlayerController::updated()
{
    if (!ownCharacter() || GameData::Inst()->isMyCharZoneEntering || !Camera::main()) return;
    noteThreat(*ownCharacter());
    InputMouse();
}

void PlayerController::InputMouse()
{
    constexpr float longestTap = 0.5f;
    auto touches = Touch::all();
    std::erase_if(touches,
                  [](const Ref<Touch>& touch) { return touch->isKey(); }); // movement keys do not block clicking
    const auto liesStill = [this] { return (Touch::lastWorld() - start).length() <= Touch::moveThreshold; };
    if (touches.size() == 1 && !touches[0]->pressed() && !touches[0]->object()) {
        const bool isNew = std::exchange(finger, touches[0]) != touches[0];
        if (isNew) start = touches[0]->world();
        clicked = (isNew || clicked) && touches[0]->clicks() && touches[0]->seconds() <= longestTap && liesStill();
    } else if (touches.empty() && std::exchange(clicked, false) && liesStill()) {
        Tapped();
    }
}

void PlayerController::Tapped()
{
    const auto camera = Camera::main();
    const Ray ray = camera->ray(Touch::lastPixel());
    const auto ground = Terrain::pick(ray, *camera);
    const bool walks = GameData::userSetting.touchMove && ground;
    if (isInSingleArena()) {
        if (const auto mine = EntityArenaPlayer::Own(); mine && walks) mine->MoveToPos(ground->point, true);
        return;
    }
    if (ownCharacter()->_bIsDead) return;
    const float sight = walks ? ground->distance : camera->farthest; // not through hills
    const auto entity = EntityMgr::instance()->GetPickingEntity(ray, sight);
    if (!entity && !walks) return;
    ownCharacter()->BehaviourCheck(static_cast<bool>(entity));
    if (entity) return EntityPickProcess(entity);
    ownCharacter()->MoveToPos(ground->point, true);
}

void PlayerController::EntityPickProcess(const Ref<Entity>& en)
{
    if (QuestManager::instance()->HasJustTalked(en)) return;
    const auto quest = QuestManager::instance()->_mainQeust;
    if (!quest || quest->GetQuestTarget() != en->_TblID) EntityMgr::instance()->SoundNPCTalk(en); // no quest dialogue
    ownCharacter()->InitTargetSearch();
    ownCharacter()->MoveToPosAndTarget(en);
}

// ---- Joystick

void PlayerController::JoystickMove(const Vec2& value)
{
    if (isInSingleArena()) {
        if (const auto mine = EntityArenaPlayer::Own()) mine->JoystickMove(value);
    } else if (ownCharacter()) {
        ownCharacter()->JoystickMove(value);
    }
}

void PlayerController::JoystickStop()
{
    if (isInSingleArena()) {
        if (const auto mine = EntityArenaPlayer::Own()) mine->JoystickStop();
    } else if (ownCharacter()) {
        ownCharacter()->JoystickStop();
    }
}
