/*
 * Drives a non-player entity from its record to its removal. The model comes asynchronously from a
 * pool, so work that needs it waits for ModelArrived or first tests entityGO or npcbuild. Movement
 * and attacks run through _behaviour, which Tick advances: MoveTo sets the destination and the
 * gait, the _Init methods choose speed and animation, and the _Proc methods take the steps. Casts
 * size, show and hide the area marks kept in npcbuild. Dispose gives the model back, so it must
 * first undo what this entity switched on or attached.
 */
#include "world/EntityNpc.h"

#include "assets/ResourceManager.h"
#include "combat/AttackJudge.h"
#include "core/LayerManager.h"
#include "engine/Layout.h"
#include "engine/Physics.h"
#include "engine/Time.h"
#include "engine/ui/TweenScale.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "world/AnimationMgr.h"
#include "world/AttackMark.h"
#include "world/CompTriggerCollect.h"
#include "world/effects/AniEventTrigger.h"
#include "world/effects/ModelFxData.h"
#include "world/EntityMgr.h"
#include "world/NpcBuild.h"
#include "world/overhead/Exclamation.h"
#include "world/overhead/UICanvas.h"
#include "world/overhead/UIEntityText.h"
#include "world/PoolManager.h"
#include "world/TriggerObstacle.h"

namespace
{
// Creatures of this type get a TriggerObstacle when their model arrives, and SetSelectFx leaves
// them out.
constexpr auto obstacle = eCREATURETYPE(7);

// An entity exists before its model does, so both are tested before its position is read.
bool isThere(const Ref<Entity>& entity) { return entity && entity->entityGO; }

void show(const Ref<GameObject>& effect, bool shows)
{
    if (effect) effect->setActive(shows);
}

/// Adapts the size and the duration of an area mark to a skill.
void fit(const GameObject& mark, const _TABLE_SKILL& skill)
{
    // The size animation lasts as long as the channelling, the other tweens also through the blow.
    // A channelling duration of 2 gives 2 and 2 + secondsOfBlow; a skill with nChannelingType 0
    // gives 0 and secondsOfBlow.
    const float spell = static_cast<float>(skill.nChannelingType ? skill.dwChannelingDuration : 0);
    for (const auto& tween : mark.getAllBelow<Tweener>(true))
        tween->duration = tween.as<TweenScale>() ? spell : spell + secondsOfBlow;
    FitToRange(mark, skill);
}
} // namespace

EntityNpc::EntityNpc(int32_t id, int32_t tid) : Entity(id) { _TblID = tid; }

// ---- Model

void EntityNpc::EntityBuild(const Held<_CREATURE_NPC>& data)
{
    // Stored before the request, because ModelArrived reads it. If SetData replaces it while the
    // model loads, the newer record is used.
    status = data;
    PoolManager::instance()->PopNpc(_TblID, {this, &EntityNpc::ModelArrived});
}

void EntityNpc::ModelArrived(const Held<NpcBuild>& model)
{
    const auto entities = EntityMgr::instance();
    // The manager is told in this case too, with entityGO still null.
    if (!model) return entities->Loaded(*this);

    npcbuild = model;
    entityGO = model->entityGo;
    _AniTrigger = model->aniTrigger;
    _AniTrigger->SetOwner(this);
    // The player may have changed the language since a pooled model was created.
    if (const auto* const row = TableManager::instance()->mTableCreature.Find(_TblID)) entityGO->name = row->Name();
    Name = entityGO->name;
    _type = model->type;
    _3dAudioSrc = model->audio3d;
    _OffenceRange = model->fOffenceRange;
    // The radius grows with the unit size: 1.5 and 0.4 give 0.6.
    _UnitRadius = model->fUnitSize * model->fRadius;
    environNpc = _type == eCREATURETYPE::ENVIRONMENT;
    entities->TransformChildAdd(*this);
    // Must come before TakeRecord, whose Stop and MoveTo start movement animations.
    _animationMgr->Init(entityGO);
    TakeRecord();

    if (!environNpc) {
        _collider = model->boxCollider;
        entityText = UICanvas::instance()->AddUIEntityText(this);
        CheckExclamation();
    }
    if (_type == eCREATURETYPE::COLLECT) {
        Ref<GameObject> place = entityGO->find("triggerCollect"); // pooled models have one
        if (!place) place = GameObject::create("triggerCollect", entityGO);
        place->layer = LayerManager::PXCX;
        place->getOrAdd<CompTriggerCollect>()->SetEntity(_ID);
    }
    if (_type == obstacle) entityGO->getOrAdd<TriggerObstacle>()->Init(+status->eFaction, _collider);

    entities->Loaded(*this);
    const std::string effects = model->path + ".asset";
    // The effects are optional: a model without such an asset simply has none. Otherwise they
    // arrive later, in ModelFxArrived.
    if (ResourceManager::instance()->Exists(effects))
        ResourceManager::instance()->LoadAsync<ModelFxData>(effects, {this, &EntityNpc::ModelFxArrived});
    entities->CheckVisible(this);
    entities->UpdateAuraData(_ID);
    ChangeShadow();
    LoadEventQuestFx();
}

void EntityNpc::SetData(const Held<_CREATURE_NPC>& data)
{
    status = data;
    // Without a model the record is just kept; ModelArrived calls TakeRecord once there is
    // something to place.
    if (entityGO) TakeRecord();
}

void EntityNpc::TakeRecord()
{
    curHp = status->nPoint[0];
    curMP = status->nPoint[1];
    SetnameTextValue(curHp);
    // Ends a walk towards an older destination. A new one starts below only if the record says
    // that the NPC is moving.
    Stop();
    SetPos(status->Move, Quat::euler({0, status->vFace.y, 0}));
    if (status->Move.eMoveType != eMOVETYPE::MOVETYPE_STOP) MoveTo(status->Move);
}

void EntityNpc::ModelFxArrived(const Held<ModelFxData>& data)
{
    // entityGO is null again if Dispose ran while the asset was loading.
    if (!data || !entityGO) return;
    for (const ModelFxInfo& effect : data->listModelfxInfo) {
        if (effect._type != 0) {
            // The first effect of a casting number stays; later ones with the same number are
            // ignored. RotationCheck looks them up by a skill's nChannelingType.
            _castingInfo.try_emplace(effect._castingNum, part(data, effect));
            continue;
        }
        SetVisible(true); // hidden entities get no effects
        _AniTrigger->modelFx(effect);
    }
}

void EntityNpc::SetVisible(bool visible)
{
    bVisible = visible;
    if (entityGO) entityGO->setActive(HasFigure());
}

void EntityNpc::Dispose()
{
    Entity::Dispose();
    if (const auto own = EntityMgr::instance()->_MyChar) own->NpcDisposeNotify(_ID);
    if (!entityGO || !npcbuild) return;
    // The event quest marks are shared by all NPCs through QuestManager, so a mark is destroyed
    // only if it hangs on this NPC's model.
    if (const auto quests = QuestManager::Get())
        for (const auto& mark : {quests->_eventQuestFX, quests->_eventQuestRewardFX})
            if (mark && mark->parent() == entityGO) mark->destroy(); // the pooled model must not keep it
    // A pooled model goes back with effects and marks hidden, since another NPC will take it over
    // as it is. This has to happen before the two members are cleared, because SetVisible needs
    // entityGO and HideAttackMarks needs npcbuild.
    if (PoolManager::_npcPoolUse) {
        show(npcbuild->_targetfx, false);
        show(npcbuild->_selectfx, false);
        HideAttackMarks();
        SetVisible(false);
        PoolManager::instance()->PushNpc(_TblID, npcbuild);
    } else {
        DeleteShadow();
        entityGO->destroy();
    }
    // Loads that finish later find null here and do nothing, and a second Dispose returns before
    // it touches the pool.
    entityGO = nullptr;
    npcbuild = nullptr;
}

// ---- Movement

void EntityNpc::Tick()
{
    // The _Proc methods use entityGO without testing it, so the states advance only while there is
    // a model.
    if (entityGO) _behaviour.Proc();
}

void EntityNpc::MoveTo(const _MOVE& move)
{
    _vTargetPos = Vector3(move.vTo);
    if (IsCasting())
        SetRotation(_vTargetPos - Vector3(move.vFrom)); // turns the telegraph in the direction of the attack
    // Replaces the height of the record by that of the ground. For a target at height 20 the ray
    // starts at 120 and reaches down to -880; if it hits nothing, the height of the record stays.
    const Ray down{_vTargetPos + Vec3(0, 100, 0), {0, -1, 0}};
    if (const auto ground = Physics::ray(down, 1000, LayerManager::DefaultMask)) _vTargetPos = ground->point;
    // Must be set before MoveToPos, which picks Walk or Run by it. With another move type the
    // destination is stored, but no movement state starts.
    _nMoveStatus = move.eMoveType;
    MoveToPos(_vTargetPos);
}

// vDest is only compared with the present place. The movement itself heads for _vTargetPos, so
// that has to be set first, as MoveTo does. During an attack the call is refused, and Attack_Proc
// takes up the stored destination.
void EntityNpc::MoveToPos(const Vec3& vDest)
{
    if (_bIsDead || !entityGO || processAttack()) return;
    if ((entityGO->worldPosition() - vDest).length() < 0.1f) return;
    if (_nMoveStatus == eMOVETYPE::MOVETYPE_WALK) _behaviour.Set(State::Walk);
    if (_nMoveStatus == eMOVETYPE::MOVETYPE_RUN) _behaviour.Set(State::Run);
}

void EntityNpc::Stop() { _behaviour.Set(State::Stand); }

void EntityNpc::Stand_Init()
{
    // Makes the present place the destination, so that an attack begun while standing does not
    // resume an older way in Attack_Proc.
    _vTargetPos = entityGO->worldPosition();
    _animationMgr->SetNPCMove(false, false);
}

void EntityNpc::Walk_Init()
{
    // Read on entering the state: a changed speed counts from the next entry, which TakeRecord
    // brings about by stopping and moving again.
    _fSpeed = status->fAbility[+eABILITY::WALK_SPEED];
    _animationMgr->SetNPCMove(true, false);
}

void EntityNpc::Run_Init()
{
    _fSpeed = status->fAbility[+eABILITY::RUN_SPEED];
    _animationMgr->SetNPCMove(true, true);
}

void EntityNpc::Walk_Proc()
{
    const Vec3 way = _vTargetPos - entityGO->worldPosition();
    // Compares a squared distance, so the NPC stops about 0.45 from its destination: offsets of
    // 0.3 and 0.3 give 0.18 and end the walk, 0.4 and 0.3 give 0.25 and do not. Height is left
    // out, as a difference in it could keep the NPC from ever arriving.
    if (way.x * way.x + way.z * way.z < 0.2f) return Stop();
    // An NPC with a target keeps facing it while it moves, even sideways or backwards, because
    // Approach ignores the facing.
    LookAt(isThere(_CreatureTarget) ? _CreatureTarget->entityGO->worldPosition() : _vTargetPos);
    Approach();
}

/// Moves the NPC a step straight towards its destination, and onto the ground if there is any close by.
void EntityNpc::Approach()
{
    const Vec3 place = entityGO->worldPosition(), way = _vTargetPos - place;
    // The step is capped by the remaining way, so it cannot overshoot: speed 6 and a frame of 0.05
    // give 0.3, but with 0.1 left it is 0.1.
    const Vec3 next = place + way.normalized() * std::min(_fSpeed * Time::step(), way.length());
    // Looks for ground from 1 above the next point to 2 below it. Over a deeper drop the NPC stays
    // on the straight line.
    const auto ground = Physics::ray({next + Vec3(0, 1, 0), {0, -1, 0}}, 3, LayerManager::DefaultMask);
    entityGO->setWorldPosition(ground ? ground->point : next);
}

// ---- Combat

bool EntityNpc::IsAttackable() const
{
    const auto own = EntityMgr::instance()->_MyChar;
    const _TABLE_CREATURE* const row = TableManager::instance()->mTableCreature.Find(_TblID);
    // In battle types 3 and 4 the sides decide, whatever the creature's type: in type 3, force 2
    // against faction 1 is attackable. Other zones, or a missing row or player record, leave only
    // monsters attackable.
    if (row && own && own->info) {
        const int32_t mode = GameData::Inst()->ZoneBattleType;
        if (mode == 3) return row->dwClassifyForce != +own->info->eFaction;
        if (mode == 4) return row->dwClassifyForce != own->info->nClassify;
    }
    return _type == eCREATURETYPE::MONSTER;
}

eFACTION EntityNpc::_faction() const { return status ? status->eFaction : eFACTION(); }

bool EntityNpc::RotationCheck(int32_t skillID) const
{
    const _TABLE_SKILL* const skill = TableManager::instance()->mTableSkill.Find(skillID);
    const auto casting = _castingInfo.find(skill ? skill->nChannelingType : 0);
    // Turning is allowed unless a known casting effect locks it; an unknown skill or one without a
    // casting effect leaves the NPC free to turn.
    return !skill || casting == _castingInfo.end() || !casting->second->_rotationLock;
}

void EntityNpc::SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target)
{
    if (_bIsDead || !entityGO) return;
    _animationMgr->SetNPCMove(false, false);
    if (isThere(target) && RotationCheck(mugong)) LookAt(target->entityGO->worldPosition());
    _animationMgr->SetNPCAttack(ani, mugong, *this);
    processAttackLength();
    _behaviour.Set(State::Attack);
}

/// Continues the NPC's movement to its destination, during an attack and after it.
void EntityNpc::Attack_Proc()
{
    // MoveToPos refuses to start while the attack runs, so Approach moves the NPC directly and the
    // state stays Attack. Once the attack is over, MoveToPos switches to Walk or Run for the rest
    // of the way.
    if (distanceCheck(_vTargetPos, 0.2f)) return;
    if (processAttack())
        Approach();
    else
        MoveToPos(_vTargetPos);
}

void EntityNpc::SetHurt(const Vec3& pos, int32_t attackID)
{
    // Bosses, dead NPCs and those in the middle of an attack neither turn nor play the hurt
    // animation.
    if (!npcbuild || isBoss(npcbuild->grade) || _bIsDead || processAttack()) return;
    LookAt(pos);
    _animationMgr->SetNPCHurt();
}

void EntityNpc::CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data)
{
    if (_bIsDead || !status) return;
    // The record is updated as well, because a heal can come before the model: ModelArrived then
    // takes the points from status.
    std::copy_n(data->nPoint.begin(), status->nPoint.size(), status->nPoint.begin());
    curHp = data->nPoint[+ePOINT::HP];
    curMP = data->nPoint[+ePOINT::MP];
    SetnameTextValue(curHp);
}

void EntityNpc::SetCreatueTarget(int32_t id)
{
    _CreatureTarget = EntityMgr::instance()->FindID(id);
    if (isThere(_CreatureTarget) && entityGO) LookAt(_CreatureTarget->entityGO->worldPosition());
    // Shows only while the NPC targets the entity in SequenceID. The test for 0 keeps a cleared
    // target from matching a SequenceID of 0.
    if (npcbuild) show(npcbuild->_targetfx, id != 0 && id == GameData::Inst()->SequenceID);
}

void EntityNpc::Dead()
{
    SetCreatueTarget(0);
    if (const auto own = EntityMgr::instance()->_MyChar) own->NpcDisposeNotify(_ID);
    Entity::Dead();
}

// ---- Effects and marks

void EntityNpc::SetSelectFx(bool bActive)
{
    if (npcbuild && _type != obstacle) show(npcbuild->_selectfx, bActive);
}

void EntityNpc::ShowAttackMark(eAttackMark eMark)
{
    const auto mark = npcbuild->_listAttakMark.find(+eMark);
    if (mark == npcbuild->_listAttakMark.end() || !mark->second) return;
    show(mark->second, true);
    // Plays the tweens with the durations that fit gave them, so AttackMarkRun has to come before
    // a mark is shown.
    Tweener::replay(mark->second);
}

void EntityNpc::AttackMarkRun(int32_t skillID, int32_t targetID)
{
    if (!npcbuild) return;
    HideAttackMarks();
    const auto* const skill = TableManager::instance()->mTableSkill.Find(skillID);
    if (!skill) return;
    // Every kind of mark is fitted before the base class goes on with the skill, so whichever is
    // shown has the right size.
    for (const auto& [kind, mark] : npcbuild->_listAttakMark)
        if (mark) fit(*mark, *skill);
    Entity::AttackMarkRun(skillID);
}

void EntityNpc::HideAttackMarks()
{
    for (const auto& [kind, mark] : npcbuild->_listAttakMark) show(mark, false);
}

// A telegraph whose time is over counts as no cast, even if it is still set.
bool EntityNpc::IsCasting() const { return telegraph && Time::game() < telegraph->ends; }

void EntityNpc::BreakSpell()
{
    // Cleared even without a model, so that IsCasting is false at once and MoveTo no longer turns
    // the NPC.
    telegraph.reset();
    if (!npcbuild) return;
    HideAttackMarks();
    _AniTrigger->EndCastingFx();
    _animationMgr->BreakCasting();
}

void EntityNpc::LeaveTrace(const _TABLE_SKILL& spell)
{
    constexpr std::array shapes{"", "_90d", "_180d", "_360d"};
    const auto* const aura = spell.GetAuraTable(0);
    // Types 1, 2 and 3 choose _90d, _180d and _360d. Type 0 and larger ones leave no trace, nor
    // does a negative one, which becomes a huge size_t.
    const auto shape = static_cast<size_t>(spell.dwRangeType);
    if (!aura || !_AniTrigger || shape == 0 || shape >= shapes.size()) return;
    const size_t ending = aura->szFX.rfind('.');
    if (ending == std::string::npos) return; // the aura has no effect
    // Puts the shape before the extension: "fx/burn.prefab" with type 2 becomes
    // "fx/burn_180d.prefab".
    const std::string path = std::string(aura->szFX).insert(ending, shapes.at(shape));
    if (!Layouts::has(path) && !ResourceManager::instance()->Exists(path)) return;
    const auto seconds = static_cast<float>(spell.aura_infos[0].fTime);
    const auto trace = _AniTrigger->LeaveFx(path, seconds);
    if (!trace) return;
    // The range serves as the scale, so a range of 5 shows the effect at five times its own size.
    // Its tweens are stretched to the aura's duration.
    trace->setScale(Vec3(1, 1, 1) * static_cast<float>(spell.dwRangeValue1_1));
    for (const auto& tween : trace->getAllBelow<Tweener>(true)) tween->duration = seconds;
}

void EntityNpc::CheckExclamation()
{
    const auto quest = QuestManager::instance()->_mainQeust;
    if (!quest) return;
    const bool isDone = quest->eQuestState == eQUESTSTATE::QUESTSTATE_REWARD;
    // A finished quest points to the NPC that gives the reward, any other state to its target.
    // Other NPCs leave here, before they could hide a mark that is not theirs. The right one hides
    // it even if the quest is under way and needs none.
    if (_TblID != (isDone ? quest->rewardTarget : quest->Target)) return;
    EntityMgr::instance()->HideExclamation();
    const bool waits = isDone || quest->eQuestState == eQUESTSTATE::QUESTSTATE_NONE;
    if (waits && entityText && entityText->exclamation) entityText->exclamation->Show();
}

void EntityNpc::LoadEventQuestRewardFx()
{
    const auto quests = QuestManager::instance();
    const auto quest = quests->_eventQeust;
    if (!quest || quest->rewardTarget != _TblID || quest->eQuestState != eQUESTSTATE::QUESTSTATE_REWARD) return;
    LoadMark("fx/1_common/FX_Status_questionmark.prefab", quests->_eventQuestRewardFX);
}

void EntityNpc::LoadEventQuestFx()
{
    // At most one of the two marks is requested, since one needs the state REWARD and the other
    // NONE.
    LoadEventQuestRewardFx();
    const auto quests = QuestManager::instance();
    const auto quest = quests->_eventQeust;
    if (!quest || !npcbuild || npcbuild->_eventQuest != quest->QuestID) return;
    if (quest->eQuestState != eQUESTSTATE::QUESTSTATE_NONE) return;
    LoadMark("fx/1_common/FX_Status_exclamationmark.prefab", quests->_eventQuestFX);
}

void EntityNpc::LoadMark(const std::string& path, Ref<GameObject>& mark)
{
    if (mark) return;
    auto arrived = [this, &mark](const Held<ObjectTemplate>& look) {
        // Several requests for the same mark can be under way, so the first to arrive fills the
        // shared slot and later ones do nothing.
        if (!look || mark || !entityGO) return;
        mark = look->make(entityGO);
        // A collider 1.8 high puts the mark at 2.1; without a collider it floats at 0.3.
        mark->setPosition({0, (_collider ? _collider->size.y : 0) + 0.3f, 0});
        mark->setRotation({});
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(path, {this, arrived});
}
