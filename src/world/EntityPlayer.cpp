/*
 * Builds a player's figure and keeps it in step with his record. EntityBuild starts
 * PlayerBuildChar, whose callback funcCharacterLoadAfterJob sets up what needs the finished
 * object; until then entityGO is null. Both classes hold the same record, so points and abilities
 * changed here are seen by both. SetVisible passes a change on to the figure, its shadow, effects,
 * pet and mount, and is run again when the figure is dressed.
 */
#include "world/EntityPlayer.h"

#include "assets/AudioManager.h"
#include "core/LayerManager.h"
#include "core/UserSetting.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "ui/Interruptions.h"
#include "world/ArenaIdentifyFX.h"
#include "world/ArenaMatch.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/NavMove.h"
#include "world/overhead/UICanvas.h"
#include "world/overhead/UIEntityInfo.h"
#include "world/overhead/UIEntityText.h"
#include "world/PlayerBuildChar.h"
#include "world/PoolManager.h"

EntityPlayer::EntityPlayer(int32_t id) : Entity(id), _PBC(std::make_shared<PlayerBuildChar>())
{
    // Shared, so that animations started through the entity move the figure that _PBC builds.
    _PBC->_animationMgr = _animationMgr;
}

EntityPlayer::~EntityPlayer() = default;

void EntityPlayer::EntityBuild(const Held<_CREATURE_PC>& data)
{
    const auto game = GameData::Inst();
    const bool isOwn = dynamic_cast<EntityMyself*>(this) != nullptr;
    // Applies to other players in a faction dungeon, never to the own character.
    const bool isLowLevel = !isOwn && game->curZoneType == eZONETYPE::ZONETYPE_FACTION_DUNGEON;
    info = _PBC->_info = data;
    RecallAttacks();
    gender = data->eGender;
    _type = eCREATURETYPE::CHARACTER;
    _PBC->SetEffectGood(data->EffectData);
    _PBC->PlayerBuild({this, &EntityPlayer::funcCharacterLoadAfterJob}, false, {}, isLowLevel);
    // The build may finish within the call, and entityGO is then already set. Otherwise the
    // unfinished object has to survive a change of scene.
    if (!entityGO) _PBC->_Object->keepAcrossScenes(); // the zone may change while it is loading
}

void EntityPlayer::SetData(const Held<_CREATURE_PC>& data)
{
    info = _PBC->_info = data;
    curHp = data->nPoint[+ePOINT::HP];
    curMP = data->nPoint[+ePOINT::MP];
    _PBC->UpdateGrade(data->eGrade);
    _PBC->UserEquipment(data->EquipItem, data->EquipCostume, data->nHideCostume);
    // The rest needs components that the load callback creates. That callback reads the newest
    // record itself, so an early update is not lost.
    if (!entityGO) return;
    if (entityText) entityText->SetEntity(this);
    CheckPvpMark();
    _navmove->SetSpeed(data->fAbility[+eABILITY::RUN_SPEED]);
    _OffenceRange = data->fAbility[+eABILITY::OFFENCE_RANGE];
    UpdateEffectData(data->EffectData, false);
    PetEuipUpdate();
}

eFACTION EntityPlayer::_faction() const { return info ? info->eFaction : eFACTION::FACTION_NONE; }

void EntityPlayer::Dispose()
{
    Entity::Dispose();
    DeleteAllEffectGood();
    // Companions that are still loading are removed too. Each member is emptied before its Dispose
    // runs, so nobody finds a pet that is being removed.
    for (Held<EntityPet>* pet : {&_pet, &_ride, &loadingPet_, &loadingRide_})
        if (const auto gone = std::exchange(*pet, nullptr)) gone->Dispose();
    DeleteShadow();
    // Goes through _PBC because entityGO is still null while the figure is loading.
    if (_PBC->_Object) _PBC->_Object->destroy();
}

void EntityPlayer::funcCharacterLoadAfterJob()
{
    const auto entities = EntityMgr::instance();
    const bool isOwn = dynamic_cast<EntityMyself*>(this) != nullptr;
    entityGO = _PBC->_Object;
    entityGO->tag = "Player";
    entityGO->layer = isOwn ? LayerManager::EntityMine : LayerManager::Entity;
    entities->TransformChildAdd(*this);
    Place(*info);
    // Keeps the figure hidden until ShowDressed runs.
    if (!isDressed_) _PBC->_character->SetVisible(false);

    _AniTrigger = (_PBC->_Object_child ? _PBC->_Object_child : entityGO)->getOrAdd<AniEventTrigger>();
    _AniTrigger->SetOwner(this);
    _navAgent = entityGO->getOrAdd<NavAgent>();
    _navmove = entityGO->getOrAdd<NavMove>();
    _navmove->_player = this;
    _navmove->_moveException = {this, &EntityPlayer::moveExceptionCallBack};
    _navmove->SetSpeed(info->fAbility[+eABILITY::RUN_SPEED]);
    _navmove->SetNavEnable(true);
    curHp = info->nPoint[+ePOINT::HP];
    curMP = info->nPoint[+ePOINT::MP];
    _OffenceRange = info->fAbility[+eABILITY::OFFENCE_RANGE];
    Name = info->szName.ToString();
    entities->Loaded(*this);
    // The own character gets a capsule, others a box. _collider is set here only for the others,
    // and SetVisible switches it. Both shapes are 1 high with their centre at 0.5, so they reach
    // from the feet at 0 up to 1.
    if (isOwn) {
        const auto capsule = entityGO->get<CapsuleCollider>();
        capsule->radius = 0.2f;
        capsule->height = 1;
        capsule->center = {0, 0.5f, 0};
    } else {
        _collider = entityGO->get<BoxCollider>();
        _collider->size = {0.4f, 1, 0.5f};
        _collider->center = {0, 0.5f, 0};
        // A player who is on his way when he appears goes on to his destination, unless he is
        // within 0.2 of it.
        if (const Vec3 goal = Vector3(info->Move.vTo); !distanceCheck(goal, 0.2f)) MoveToPos(goal);
    }
    CharacterLoadAfterJob();

    if (!entityText) entityText = UICanvas::instance()->AddUIEntityText(this);
    CheckPvpMark();
    LoadShadow(1);
    LoadAttackMark();
    LoadSelectFx();
    if (ArenaMatch::arenaType == ArenaMatch::ARENATYPE::TEAM)
        entityGO->getOrAdd<ArenaIdentifyFX>()->SetFX(info->dwPlayerID);
    PetLoad();
    entities->UpdateAuraData(_ID);
    UpdateEffectData(info->EffectData, false);
    // Comes after the text, shadow and effects have been requested, so that the result can reach
    // them.
    entities->CheckVisible(this);
}

void EntityPlayer::LoadSelectFx()
{
    const auto arrived = [this](const Ref<GameObject>& ring) {
        _selectfx = ring;
        // The player may have mounted while the ring was loading; it then belongs under the mount.
        if (_ride) ring->setParent(_ride->entityGO, false);
    };
    PoolManager::instance()->LoadbaseFx("fx/1_common/Fx_monster_Select.prefab", entityGO, {this, arrived});
}

void EntityPlayer::ShowDressed()
{
    isDressed_ = true;
    // Applies the stored wish again instead of simply showing the figure, so a player who is meant
    // to be hidden stays so.
    SetVisible(bVisible);
}

// ---- Abilities

int32_t EntityPlayer::nfightingPower() const
{
    return info ? static_cast<int32_t>(info->fAbility[+eABILITY::BATTLE_POWER]) : 0;
}

void EntityPlayer::SetPoints(int32_t hp, int32_t mp)
{
    // Writes the record too, so that it does not fall behind the current points.
    curHp = info->nPoint[+ePOINT::HP] = hp;
    curMP = info->nPoint[+ePOINT::MP] = mp;
    SetnameTextValue(hp);
}

void EntityPlayer::UpdateAbility(const std::array<float, 110>& fAbility)
{
    if (!info) return;
    info->fAbility = fAbility;
    _OffenceRange = fAbility[+eABILITY::OFFENCE_RANGE];
    if (_navmove) _navmove->SetSpeed(fAbility[+eABILITY::RUN_SPEED]);
    // A lower maximum cuts the points, a higher one does not heal: 900 HP become 800 under a
    // maximum of 800 and stay 900 under 1000.
    SetPoints(std::min(curHp, static_cast<int32_t>(fAbility[+eABILITY::HEALTH_POINT])),
              std::min(curMP, static_cast<int32_t>(fAbility[+eABILITY::MANA_POINT])));
}

void EntityPlayer::LevelUp()
{
    _AniTrigger->funcFireFx("fx/1_common/FX_Levelup.prefab", 5, _ride ? _ride->entityGO : nullptr);
    if (!isOtherPlayer()) {
        ShineForNewLevel();
        AudioManager::instance()->Play("Sounds/Effects/levelup_01.wav");
    }
    // Fills the points to the maxima in info, so the new level's abilities must be there already
    // for the new maxima to count. A dead player keeps his points.
    if (!_bIsDead)
        SetPoints(static_cast<int32_t>(info->fAbility[+eABILITY::HEALTH_POINT]),
                  static_cast<int32_t>(info->fAbility[+eABILITY::MANA_POINT]));
}

void EntityPlayer::CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data)
{
    if (!_bIsDead) SetPoints(data->nPoint[+ePOINT::HP], data->nPoint[+ePOINT::MP]);
}

void EntityPlayer::PlayFx_HP() { _AniTrigger->funcFireFx("fx/1_common/Fx_Player_Hp01.prefab", 3, {}, true); }
void EntityPlayer::PlayFx_MP() { _AniTrigger->funcFireFx("fx/1_common/Fx_Player_Mp01.prefab", 3, {}, true); }

// ---- Appearance

void EntityPlayer::UpdateEquipItem(const _CREATURE_PC& creaturePC)
{
    // Only the stored equipment changes here, and _PBC gets it even before there is a record.
    _PBC->_EquipItem = creaturePC.EquipItem;
    if (!info) return;
    info->EquipItem = creaturePC.EquipItem;
    info->EquipCostume = creaturePC.EquipCostume;
}

void EntityPlayer::GenderChange() { _PBC->GenderChange(info); }

void EntityPlayer::SetVisible(bool visible)
{
    bVisible = visible;
    if (_collider) _collider->setEnabled(visible); // players that show only a name can be selected
    if (entityText && entityText->entityInfo) entityText->entityInfo->object()->setActive(visible);
    const bool hasFigure = HasFigure();
    _PBC->_character->SetVisible(hasFigure);
    ChangeShadow();
    // The ring depends on HasFigure, so it is set again from the remembered selection and returns
    // when the figure does.
    SetSelectFx(isSelected_);
    for (const auto& [aura, effect] : dicAbnormalStateFx)
        if (effect) effect->setActive(hasFigure);
    // These also depend on whether costume effects are shown, so they can stay hidden on a visible
    // figure.
    for (const auto& [type, good] : dicEffectGood)
        if (good.fxObject) good.fxObject->setActive(hasFigure && _PBC->_character->IsVisibleCostumeFx());
    for (const auto& companion : {_pet, _ride})
        if (companion) companion->SetVisible(hasFigure);
}

void EntityPlayer::SetSelectFx(bool bActive)
{
    // Remembered even without a ring or a figure, for SetVisible to apply later.
    isSelected_ = bActive;
    if (_selectfx) _selectfx->setActive(bActive && HasFigure());
}
