/*
 * Lets a pet follow its player and fight at his side. Tick decides whether to follow, WalkTo
 * stores a destination with an optional action, and MoveTick takes the steps and runs that action
 * on arrival. Attacks take the same path: AttackMove brings the pet into range and then starts the
 * attack, while busyUntil_ keeps Tick from calling the pet back. A mount is built the same way,
 * but does not follow by itself.
 */
#include "world/EntityPet.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/TagManager.h"
#include "engine/Layout.h"
#include "engine/Model.h"
#include "engine/Random.h"
#include "engine/Skeleton.h"
#include "engine/Time.h"
#include "features/social/InterChattingMini.h"
#include "hud/InterMainQuickSlot.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/SkillSlot.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/Character.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityMgr.h"

namespace
{
constexpr float near = 1.2f,
                tooFar = 10; // metres from the player: where the pet stops, and from where it teleports back

// Drops the height, so that slopes do not count as distance.
Vec3 onMap(Vec3 way) { return {way.x, 0, way.z}; }
} // namespace

// The pet carries its player's ID, or 0 without a player.
EntityPet::EntityPet(const _PET_DATA& PetData, bool ride, const Ref<EntityPlayer>& owner)
    : Entity(owner ? owner->_ID : 0), _PetData(PetData), _ride(ride), _parents(owner)
{
}

// ---- Model

void EntityPet::EntityBuild(Action done)
{
    TableManager* const tables = TableManager::instance();
    const _TABLE_Pet* const pet = tables->mTablePet.Find(_PetData.nPetID);
    const int32_t look = pet ? pet->petinfo[static_cast<size_t>(_PetData.nLevel)].creatureID : 0;
    const _TABLE_CREATURE* const creature = tables->mTableCreature.Find(look);
    // `done` runs in every outcome, also without a creature or a model, so a caller can wait for
    // it. With a model, Arrived comes first and entityGO is ready by then.
    if (!creature) return done();
    const auto arrived = [=, this](const Held<ObjectTemplate>& model) {
        if (model) Arrived(*creature, *model);
        done();
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(creature->szMonsterLook + ".prefab", {this, arrived});
}

void EntityPet::Arrived(const _TABLE_CREATURE& creature, const ObjectTemplate& look)
{
    entityGO = look.make();
    entityGO->name = Name = creature.Name();
    entityGO->tag = TagManager::NPC;
    entityGO->layer = LayerManager::Entity;
    entityGO->setScale(Vec3(1, 1, 1) * creature.fUnitsize);
    EntityMgr::instance()->TransformChildAdd(*this);
    models_ = entityGO->getAllBelow<Model>(true);
    for (const auto& skeleton : entityGO->getAllBelow<Skeleton>(true)) skeleton->show();
    // Measured after setScale, so it includes the unit size: a saddle 1 high in the model gives
    // 1.5 at a unit size of 1.5. A model without this node keeps 0.
    if (const auto saddle = Character::FindChildByName("Dummy_Ride", entityGO))
        attachHeight = saddle->worldPosition().y - entityGO->worldPosition().y;

    _TblID = creature.dwID;
    _UnitRadius = creature.fRadius;
    _3dAudioSrc = creature.dw3DAudio;
    _animationMgr->Init(entityGO);
    _AniTrigger = entityGO->getOrAdd<AniEventTrigger>();
    _AniTrigger->SetOwner(this);
    skillSetting(creature);
    LoadShadow(creature.fShadowsize);
}

void EntityPet::Summon_UseFx() { _AniTrigger->funcFireFx("fx/1_common/FX_Summon_Use.prefab", 3); }

void EntityPet::SetVisible(bool visible)
{
    bVisible = visible;
    // Only the pet's own models are switched, not entityGO, because that would also hide a rider
    // attached to it.
    for (const auto& model : models_)
        if (model) model->setEnabled(HasFigure());
    ChangeShadow();
}

bool EntityPet::HasFigure() const { return Entity::HasFigure() && _parents && _parents->HasFigure(); }

void EntityPet::Dispose()
{
    Entity::Dispose();
    DeleteShadow();
    if (entityGO) entityGO->destroy();
}

// ---- Following the player

void EntityPet::StandBeside()
{
    // At yaw 0 the pet stands 0.7 to the side and 0.7 behind, and the offset turns with the
    // player. That is about 0.99 away, less than `near`, so the pet does not set off again at
    // once.
    const Quat yaw = Quat::euler({0, _parents->GetRotation(), 0});
    SetPos(_parents->entityGO->worldPosition() + yaw * Vec3(0.7f, 0, -0.7f), yaw, true);
}

void EntityPet::Tick()
{
    if (_ride || !entityGO || !_parents || !_parents->entityGO || Time::game() < busyUntil_) return;
    const Held<EntityPet>& mount = _parents->_ride;
    // While the player rides, the mount is followed, and its radius widens the stopping distance:
    // a radius of 0.8 makes it 2.
    const Vec3 place = (mount ? mount->entityGO : _parents->entityGO)->worldPosition();
    if (!distanceCheck(place, near + (mount ? mount->_UnitRadius : 0)))
        MoveToPos(place);
    else if (isWalking_)
        Stop();
}

void EntityPet::MoveToPos(const Vec3& vDest)
{
    if (!entityGO) return;
    const float way = onMap(vDest - entityGO->worldPosition()).length();
    if (way > tooFar) StandBeside();
    // The distance was taken before StandBeside, so a pet 12 away jumps and then stops here,
    // instead of walking to a place it has already reached.
    if (way < near || way > tooFar) return Stop();
    WalkTo(vDest);
    LookAt(vDest);
}

void EntityPet::WalkTo(const Vec3& place, Action arrived)
{
    _vTargetPos = place;
    // Replaces the action of an earlier walk, which then never runs.
    _arriveCallback = std::move(arrived);
    // Tick asks for a walk again and again while following, so the animation starts only on the
    // change from standing.
    if (!std::exchange(isWalking_, true)) _animationMgr->SetNPCMove(true, true);
}

void EntityPet::MoveTick()
{
    if (!isWalking_ || !entityGO || !_parents) return;
    const Vec3 here = entityGO->worldPosition(), way = onMap(_vTargetPos - here);
    const float length = way.length();
    if (length < 1) {
        // Stop clears the callback, so it is taken out first. It runs after Stop because it may
        // start an attack or another walk, which Stop would end.
        const Action arrived = std::exchange(_arriveCallback, {});
        Stop();
        return arrived();
    }
    // The pet runs at its player's speed, so it keeps up. Speed 6 and a frame of 0.05 give a step
    // of 0.3, a tenth of a way of 3; the cap of 1 prevents overshooting.
    const float step = _parents->info->fAbility[+eABILITY::RUN_SPEED] * Time::step();
    SetPos(here + way * std::min(1.0f, step / length), entityGO->worldRotation(), true);
}

void EntityPet::Stop()
{
    if (entityGO) _vTargetPos = entityGO->worldPosition();
    isWalking_ = false;
    _arriveCallback = {};
    _animationMgr->SetNPCMove(false, false);
}

// ---- Combat

void EntityPet::skillSetting(const _TABLE_CREATURE& creature)
{
    const auto motionOf = [](int32_t skill) {
        const _TABLE_SKILL* const row = TableManager::instance()->mTableSkill.Find(skill);
        return row ? row->dwMotion_index : 0;
    };
    for (const int32_t skill : creature.dwSkill_index) {
        userSkill_ = {skill, motionOf(skill)}; // keeps the last skill of the list
        if (skill < 1) continue;
        // Each skill comes with an empty entry, which stands for a basic attack. Two skills make
        // four entries, two of them basic.
        petSkill_.push_back({});
        petSkill_.push_back(userSkill_);
    }
}

EntityPet::PetAttackInfo EntityPet::GetAttackMotion() const
{
    if (petSkill_.empty()) return {};
    return petSkill_[static_cast<size_t>(Random::range(0, static_cast<int>(petSkill_.size())))];
}

void EntityPet::AttackReq()
{
    const PetAttackInfo attack = GetAttackMotion();
    if (GameData::Inst()->IsCoolTime(std::to_string(attack._ID))) return;
    const Ref<Entity> target = _parents->curaction.target;
    if (!target || target == _parents) return;
    // The target is read again on arrival, so the pet hits what the player has chosen by then.
    // UseUserSkill instead keeps the target found at the start.
    AttackMove(target, {this, [=, this] { SendPetAttack(_parents->curaction.target, attack._Motion, attack._ID); }});
}

void EntityPet::UseUserSkill()
{
    constexpr float within = 5;
    Ref<Entity> target = _parents->curaction.target;
    if (!target || !target->IsAttackable()) target = EntityMgr::instance()->FindEnemy(within);
    if (!target || target == _parents) {
        InterChattingMini::AddNotice(TableHelper::GetString(1108));
        return;
    }
    AttackMove(target, {this, [=, this] { SendPetAttack(target, userSkill_._Motion, userSkill_._ID); }});
}

void EntityPet::AttackMove(const Ref<Entity>& en, Action func)
{
    constexpr double longest = 3; // seconds; then it follows its player again
    if (!entityGO || !en->entityGO) return;
    // Once this time is over, Tick may follow the player again. The walk it starts replaces this
    // one together with its attack, so an unreachable target does not hold the pet.
    busyUntil_ = Time::game() + longest;
    const Vec3 here = entityGO->worldPosition(), way = onMap(en->entityGO->worldPosition() - here);
    // Stops short of the target by the attack range plus the target's radius: at a distance of 6,
    // with 1.5 and 0.5, the pet walks 4.
    const Vec3 place = here + way - way.normalized() * (_OffenceRange + en->_UnitRadius);
    LookAt(en->entityGO->worldPosition());
    // MoveTick counts less than 1 as arrived, so for such a short way the pet attacks from where
    // it stands.
    if ((place - here).length() > 1) return WalkTo(place, std::move(func));
    Stop();
    func();
}

void EntityPet::SendPetAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID)
{
    const auto entities = EntityMgr::instance();
    const auto own = entities->_MyChar;
    // Tested here, not only when the attack was ordered, because either side may have died during
    // the walk.
    if (!target || !own || entities->CheckDeadList(target->_ID) || entities->CheckDeadList(own->_ID)) return;
    if (!target->IsAttackable()) return;

    std::array<int32_t, 10> victims{};
    if (skillID > 0) {
        const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
        const Ref<SkillSlot> slot = slots ? slots->summonSkillItem : nullptr;
        // A skill in the quick slot has its cooldown tested and started there. For another skill
        // it is started in GameData, under the key that AttackReq asks for.
        if (slot && slot->nSkillID == skillID) {
            if (slot->IsCoolTime()) return;
            slot->SetCoolTime();
        } else if (const _TABLE_SKILL* const row = TableManager::instance()->mTableSkill.Find(skillID)) {
            GameData::Inst()->AddCoolTime(std::to_string(skillID), static_cast<float>(row->dwCoolTime),
                                          row->dwCoolTime);
        }
        victims = entities->SkillTargetArr(skillID, target->_ID);
    }
    // Basic attacks search for no further victims, and a search may find none; the report then
    // names at least the target.
    if (victims[0] == 0) victims[0] = target->_ID;

    SetAttackState(motion, skillID, target);
    // The report goes out from the callback, which supplies the hits. The serial number is raised
    // first, and the same value goes into _attackKey and the packet. The ID is copied, so the
    // target itself is not needed by then.
    const auto begun = [=, this, id = target->_ID](int32_t hits, float) {
        _AniTrigger->_attackKey = ++own->attackSerialID;
        packets().Send_ReqPlayerAttack(id, motion, skillID, victims, own->attackSerialID, hits, 1);
    };
    _AniTrigger->AttackEndCallBack(target->_ID, {this, begun});
}

void EntityPet::PetAttackState(int32_t ani, int32_t mugong, int32_t targetID)
{
    const Ref<Entity> target = EntityMgr::instance()->FindID(targetID);
    if (target) AttackMove(target, {this, [=, this] { SetAttackState(ani, mugong, target); }});
}

void EntityPet::SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target)
{
    if (target && target->entityGO) LookAt(target->entityGO->worldPosition());
    _animationMgr->SetNPCMove(false, true);
    _animationMgr->SetNPCAttack(ani, mugong, *this);
}
