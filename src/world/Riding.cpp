/*
 * Brings a player's pet and mount in line with info->SummonPet. PetEuipUpdate decides what should
 * exist; InsertPet starts building it in a loading slot, and PetArrived moves it on to _pet, or
 * through RideOn to _ride. Mounting hangs the character below the mount's object, and UseMover
 * points _navmove and _navAgent at whichever object moves. Leaving a mount takes two steps:
 * DeleteRide sets a flag, and FixedUpdateDeleteRide does the work. Quick slots, collider and
 * camera are touched only for an EntityMyself.
 */
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "hud/InterMainQuickSlot.h"
#include "player/GameData.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/ArenaMatch.h"
#include "world/Character.h"
#include "world/EntityArenaPet.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/GameMain.h"
#include "world/NavMove.h"
#include "world/overhead/UIEntityText.h"
#include "world/PickFX.h"

// Pets and mounts of a player.

namespace
{
Ref<InterMainQuickSlot> quickSlots() { return window<InterMainQuickSlot>(NGType::MainQuickSlot); }

// Empties the slot before disposing, so code that runs during Dispose no longer finds the pet
// there. An empty slot is allowed.
void dismiss(Held<EntityPet>& pet)
{
    if (const auto gone = std::exchange(pet, nullptr)) gone->Dispose();
}

void hang(const Ref<GameObject>& mark, const Ref<GameObject>& below)
{
    if (!mark) return;
    mark->setParent(below);
    mark->setPosition({0, 0.1f, 0});
    mark->setRotation({});
}
} // namespace

// ---- Summoning and dismissing

void EntityPlayer::PetLoad() { PetEuipUpdate(); }

void EntityPlayer::PetEuipUpdate()
{
    const auto& [pet, mount] = info->SummonPet;
    if (pet.nPetID > 0)
        InsertPet(pet, false);
    else
        DeletePet();

    auto* const own = dynamic_cast<EntityMyself*>(this);
    // Death and arenas end riding here, whereas in battle the player's own character only sends a
    // desummon request.
    if (mount.nPetID < 1 || _bIsDead || ArenaMatch::arenaType != ArenaMatch::ARENATYPE::NONE)
        DeleteRide();
    else if (own && own->bIsBattle())
        quickSlots()->ReqPetDeSummon(mount.nPetID);
    else
        InsertPet(mount, true);
}

void EntityPlayer::InsertPet(const _PET_DATA& PetData, bool bRider)
{
    Held<EntityPet>&here = bRider ? _ride : _pet, &coming = bRider ? loadingRide_ : loadingPet_;
    // The same pet at the same level only receives the new data, whether it is still loading or
    // already present, so repeated updates do not rebuild it. A change of level, say from 3 to 4,
    // builds it anew.
    for (const auto& known : {coming, here}) {
        if (!known || known->_PetData.nPetID != PetData.nPetID || known->_PetData.nLevel != PetData.nLevel) continue;
        known->_PetData = PetData;
        return;
    }
    if (bRider)
        FixedUpdateDeleteRide();
    else
        DeletePet();
    dismiss(coming);
    if (dynamic_cast<EntityArenaPlayer*>(this))
        coming = std::make_shared<EntityArenaPet>(PetData, bRider, this);
    else
        coming = std::make_shared<EntityPet>(PetData, bRider, this);
    // If EntityBuild calls back at once, PetArrived empties the loading slot, and this copy keeps
    // the pet alive until the call returns. The icon effect is switched on before the build
    // because PetArrived may have to switch it off.
    const Held<EntityPet> pet = coming;
    SetPetIconFX(bRider, true);
    pet->EntityBuild({pet.get(), [this, bRider] { PetArrived(bRider); }});
}

void EntityPlayer::PetArrived(bool bRider)
{
    const Held<EntityPet> pet = std::exchange(bRider ? loadingRide_ : loadingPet_, nullptr);
    auto* const own = dynamic_cast<EntityMyself*>(this);
    // Combat may have begun while the mount was loading, after the check in PetEuipUpdate.
    const bool isLate = bRider && own && own->bIsBattle(); // no mounting in combat
    if (isLate) quickSlots()->ReqPetDeSummon(pet->_PetData.nPetID);
    if (!pet->entityGO || !entityGO || isLate) {
        pet->Dispose();
        return SetPetIconFX(bRider, false);
    }
    if (bRider) {
        // The mount must stand at the character's place before RideOn, which makes the character
        // follow the mount's position.
        pet->SetPos(entityGO->worldPosition(), entityGO->worldRotation(), true);
        RideOn(pet);
    } else {
        pet->StandBeside();
        _pet = pet;
        if (own && pet->userSkillID() > 0) quickSlots()->SetSummonSkillItem(pet->userSkillID());
    }
    pet->SetVisible(bVisible);
    if (pet->HasFigure()) pet->Summon_UseFx();
}

void EntityPlayer::SetPetIconFX(bool bRider, bool active) const
{
    if (dynamic_cast<const EntityMyself*>(this)) quickSlots()->SetPetIconFX(bRider, active);
}

void EntityPlayer::DeletePet()
{
    if (!_pet && !loadingPet_) return;
    dismiss(_pet);
    dismiss(loadingPet_);
    SetPetIconFX(false, false);
    if (dynamic_cast<EntityMyself*>(this)) quickSlots()->SetSummonSkillItem(0);
}

// A mount that is still loading is disposed at once, but one being ridden stays in _ride until
// FixedUpdateDeleteRide runs.
void EntityPlayer::DeleteRide()
{
    if (!_ride && !loadingRide_) return;
    dismiss(loadingRide_);
    isDeleteRide = true;
    SetPetIconFX(true, false);
}

// ---- Riding

bool EntityPlayer::RideOn(const Held<EntityPet>& pet)
{
    auto* const own = dynamic_cast<EntityMyself*>(this);
    // Null asks to dismount. The result tells whether there was a mount; for other players it is
    // true although nothing has changed yet.
    if (!pet) {
        if (!_ride) return false;
        if (own) { // others wait for the server
            quickSlots()->ReqPetDeSummon(_ride->_PetData.nPetID);
            if (!own->isTravelling()) MoveStop(); // auto-travel continues on foot
            DeleteRide();
        }
        return true;
    }
    // Leaves an earlier mount first, so that _navAgent and _navmove belong to the character again.
    // This also clears a pending isDeleteRide, which would otherwise apply to the new mount.
    FixedUpdateDeleteRide();
    const bool walks = _navAgent->isEnabled();
    _navmove->Stop();
    _navmove->SetNavEnable(false);
    const bool runs = curaction.action == eAction::_Move;
    _animationMgr->SetMove(false);
    _animationMgr->SetRide(true);

    // The rider keeps its size on mounts of any scale.
    if (const auto saddle = Character::FindChildByName("Dummy_Ride", pet->entityGO)) entityGO->setParent(saddle);
    entityGO->setPosition({});
    entityGO->setRotation({});

    // Must be set before UseMover, which passes on whether _ride is set.
    _ride = pet;
    // UseMover replaces _navAgent, so the character's height is carried over to the agent of the
    // mount.
    const float height = _navAgent->height;
    UseMover(pet->entityGO, walks);
    _navAgent->height = height;
    if (runs) {
        _animationMgr->SetMove(true, pet);
        _animationMgr->syncRide(*pet);
    }
    return true;
}

/// Dismounts.
void EntityPlayer::FixedUpdateDeleteRide()
{
    isDeleteRide = false;
    if (!_ride) return;
    const Held<EntityPet> mount = std::exchange(_ride, nullptr);
    const bool walks = _navAgent && _navAgent->isEnabled();
    // Read while the character still hangs below the mount: it is set down where the mount stands,
    // not at saddle height, and keeps its world scale under the new parent.
    const Vec3 place = mount->entityGO->worldPosition(), scale = entityGO->worldScale();
    const Quat facing = mount->entityGO->worldRotation();
    EntityMgr::instance()->TransformChildAdd(*this);
    entityGO->setScale(scale);
    SetPos(place, facing, false);
    _animationMgr->SetMove(false, mount);
    _animationMgr->SetRide(false);
    UseMover(entityGO, walks);
    // Comes last, when the character has left the mount's object and moves by its own components
    // again.
    mount->Dispose();
}

/// Makes `mover` the object that moves through the zone: the character's own object, or the object of its mount. Continues the
/// current movement. `walks`: whether `mover` moves on the navmesh.
void EntityPlayer::UseMover(const Ref<GameObject>& mover, bool walks)
{
    _navmove = mover->getOrAdd<NavMove>();
    _navAgent = mover->getOrAdd<NavAgent>();
    _navmove->_player = this;
    _navmove->_moveException = {this, &EntityPlayer::moveExceptionCallBack};
    _navmove->SetSpeed(info->fAbility[+eABILITY::RUN_SPEED]);
    _navmove->SetNavEnable(walks);
    curaction.level = 0;

    hang(_selectfx, mover);
    RideEffectGood(_ride != nullptr);
    if (entityText) entityText->UpdateHeight(_ride != nullptr);
    auto* const own = dynamic_cast<EntityMyself*>(this);
    if (!own) return;
    // Keeps the collider on the ground, so that triggers there react to riders.
    const float saddle = entityGO->worldPosition().y - mover->worldPosition().y;
    // With a collider height of 2 and a saddle 1.2 above the mover, the center is 1 - 1.2 = -0.2,
    // so at scale 1 the collider's lower end is 1.2 below the character, level with the mover. On
    // foot the saddle is 0 and the center 1.
    own->colliderMine->center.y = own->colliderMine->height / 2 - saddle;
    own->AttachArrow(mover);
    if (own->_pickFx) own->_pickFx->hideClickFX();
    if (const auto field = GameData::Inst()->gamemain) field->ChangeFollowCameraObject(mover);
}
