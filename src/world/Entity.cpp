/*
 * Implements what all kinds of entities share: scheduled actions, position and facing, effect
 * states, shadows, texts above the head and ground marks. Where the kinds differ, dynamic casts
 * choose the case, and for arena membership, effect states and shadows a pet is judged by its
 * player. The model, texts and blob can be null, so the methods that change them check first.
 * GetRotation() has no such check and needs a loaded model.
 */
#include "world/Entity.h"

#include "core/LayerManager.h"
#include "core/UserSetting.h"
#include "engine/Guard.h"
#include "engine/Model.h"
#include "engine/Physics.h"
#include "engine/Time.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "world/AnimationMgr.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMyself.h"
#include "world/EntityNpc.h"
#include "world/EntityPet.h"
#include "world/NpcBuild.h"
#include "world/overhead/UIEntityInfo.h"
#include "world/overhead/UIEntityText.h"
#include "world/PlayerBuildChar.h"
#include "world/PoolManager.h"

Entity::Entity(int32_t id) : _ID(id), _animationMgr(std::make_shared<AnimationMgr>()) {}

Entity::~Entity() = default;

bool Entity::isOtherPlayer() const
{
    const auto* const pet = dynamic_cast<const EntityPet*>(this);
    // A pet can lack a player. The casts below accept null, and such a pet counts as another
    // player's.
    const Entity* const player = pet ? pet->_parents.get() : this;
    if (dynamic_cast<const EntityArenaPlayer*>(player)) return false;
    return pet ? !dynamic_cast<const EntityMyself*>(player)
               : dynamic_cast<const EntityPlayer*>(player) && !dynamic_cast<const EntityMyself*>(player);
}

void Entity::RunTask()
{
    // Runs at most one action per call, the earliest, so two due actions take two frames. An
    // action due at exactly the current time still waits.
    if (_TaskQueue.empty() || _TaskQueue.begin()->first >= Time::game()) return;
    // The action leaves the queue before it runs, so it can add tasks, or clear the queue through
    // Dispose(), without destroying itself.
    const Action action = _TaskQueue.extract(_TaskQueue.begin()).mapped();
    action();
}

// Several actions may have the same time; they run in the order in which they were added.
void Entity::AddTask(Action action, double time) { _TaskQueue.emplace(time, std::move(action)); }

void Entity::SetPos(const Vec3& vPos, const Quat& rot, bool braycast)
{
    if (!entityGO) return;
    // The ray below starts 100 above the position and is 1000 long, so it finds ground down to 900
    // below it.
    if (!braycast)
        entityGO->setWorldPosition(vPos);
    else if (const auto ground = Physics::ray({vPos + Vec3(0, 100), {0, -1, 0}}, 1000, LayerManager::DefaultMask))
        entityGO->setWorldPosition(ground->point);
    if (bVisible) entityGO->setWorldRotation(rot);
}

void Entity::SetPos(const _MOVE& move, const Quat& rot)
{
    const Vec3 from = Vector3(move.vFrom), way = Vector3(move.vTo) - from;
    // Height does not count: a move from (0, 0, 0) to (3, 5, 0) faces (3, 0, 0), and a purely
    // vertical move uses `rot`.
    const bool leadsAway = way.x != 0 || way.z != 0;
    SetPos(from, leadsAway ? Quat::looking({way.x, 0, way.z}) : rot, true);
}

void Entity::SetRotation(const Vec3& direction)
{
    // Without a horizontal part there is no direction to look in, so the old rotation stays.
    if (!entityGO || (direction.x == 0 && direction.z == 0)) return;
    entityGO->setWorldRotation(Quat::looking({direction.x, 0, direction.z}));
}

void Entity::SetRotation(float yaw)
{
    if (entityGO) entityGO->setWorldRotation(Quat::euler({0, yaw, 0}));
}

float Entity::GetRotation() const { return entityGO->worldRotation().toEuler().y; }

void Entity::LookAt(const Vec3& vTargetPos)
{
    const auto* npc = dynamic_cast<const EntityNpc*>(this);
    // Only NPCs can be held back here; other entities with a model turn at once.
    if (npc && npc->IsCasting()) return; // a telegraph must not turn with it
    if (npc && npc->npcbuild) {
        const NpcBuild& build = *npc->npcbuild;
        if (build.type == eCREATURETYPE::DEFFENCEOBJECT || build.type == eCREATURETYPE::OFFENSEOBJECT) return;
        if (build._fixed == 2) return;
    }
    if (entityGO) SetRotation(vTargetPos - entityGO->worldPosition());
}

bool Entity::distanceCheck(const Vec3& targetPos, float dis, bool ignoreY) const
{
    // Returns before the model is used, so the zero vector also works while entityGO is null.
    if (targetPos == Vec3()) return true;
    Vec3 way = targetPos - entityGO->worldPosition();
    if (ignoreY) way.y = 0;
    // Compares squares, which needs no root: an offset of (3, 0, 4) is within 5, because 25 <= 25.
    return dot(way, way) <= dis * dis;
}

bool Entity::processAttack() const { return _processTime > Time::game(); }

// Each call replaces the previous end. At game time 10, the default lasts until 10.3; a later call
// can also shorten the attack.
void Entity::processAttackLength(float seconds) { _processTime = Time::game() + seconds; }

void Entity::DeleteAllAbnormalStateFX()
{
    // The map is emptied before the first effect is destroyed, so it never holds a destroyed one.
    // An entry can be null.
    for (const auto& [aura, effect] : std::exchange(dicAbnormalStateFx, {}))
        if (effect) effect->destroy();
}

bool Entity::TriggerEXFxState(int32_t statusValue) const
{
    // A pet's own set is not read. Without a player, a pet has no state.
    if (const auto* pet = dynamic_cast<const EntityPet*>(this))
        return pet->_parents && pet->_parents->TriggerEXFxState(statusValue);
    return dicTriggerEXFxState.contains(statusValue);
}

void Entity::LoadShadow(float scale)
{
    // The blob is loaded once; a later call with another `scale` keeps it and only updates the
    // kind of shadow.
    if (!goShadowBlop) goShadowBlop = PoolManager::instance()->LoadShadow(entityGO, scale);
    ChangeShadow();
}

void Entity::ChangeShadow()
{
    const bool casts = isCastShadow();
    const auto* npc = dynamic_cast<const EntityNpc*>(this);
    // An NPC with a build uses the blob of that build instead of the one from LoadShadow(). The
    // blob and the real shadow exclude each other.
    const Ref<GameObject> blob = npc && npc->npcbuild ? npc->npcbuild->shadowBlopGo : goShadowBlop;
    if (blob) blob->setActive(!casts && (npc || HasFigure())); // the blob of an NPC is hidden with its model
    if (!entityGO) return;
    if (const auto character = entityGO->get<Character>()) character->_castshadow = casts;
    // Only models bent by a skeleton are switched; rigid ones keep their setting.
    for (const auto& model : entityGO->getAllBelow<Model>(true))
        if (model->bentBy()) model->castsShadow = casts;
}

bool Entity::isCastShadow() const
{
    const auto* npc = dynamic_cast<const EntityNpc*>(this);
    const auto* pet = dynamic_cast<const EntityPet*>(this);
    const Entity* const player = pet ? pet->_parents.get() : this;
    // Each setting includes the previous one. 1: the player's character, arena fighters and their
    // pets; 2: everything except NPCs; 3: also NPCs that are not marked `environNpc`. With other
    // values nothing casts a real shadow, and the blob is used.
    switch (GameData::userSetting.shadow) {
    case 1: return dynamic_cast<const EntityMyself*>(player) || dynamic_cast<const EntityArenaPlayer*>(player);
    case 2: return !npc;
    case 3: return !npc || !npc->environNpc;
    default: return false;
    }
}

void Entity::DeleteShadow()
{
    if (goShadowBlop) goShadowBlop->destroy();
    // Allows LoadShadow() to load a new blob later.
    goShadowBlop = nullptr;
}

void Entity::SetnameTextValue(int32_t hp)
{
    if (entityText && entityText->entityInfo) entityText->entityInfo->UpdateHP(hp);
}

void Entity::SetNameText(const std::string& name)
{
    // The name is stored even if there is no text object yet.
    Name = name;
    if (entityText) entityText->SetEntity(this);
}

void Entity::UpdateNameColor()
{
    if (entityText && entityText->entityInfo) entityText->entityInfo->UpdateNameColor();
}

void Entity::SetTitle(int32_t nTitleID)
{
    if (!entityText || !entityText->entityInfo) return;
    if (const auto title = entityText->entityInfo->entityTitle) title->SetData(nTitleID);
}

// Clearing the queue keeps scheduled actions from running on a removed entity. The blob shadow is
// not released here; that is the task of DeleteShadow().
void Entity::Dispose()
{
    if (_AniTrigger) _AniTrigger->Dispose();
    DeleteAllAbnormalStateFX();
    dicTriggerEXFxState.clear();
    _TaskQueue.clear();
}

void Entity::AttackMarkRun(int32_t skillID)
{
    using enum eAttackMark;
    const _TABLE_SKILL* const skill = TableManager::instance()->mTableSkill.Find(skillID);
    if (!skill) return ShowAttackMark(attack);
    const std::array shapes{direct, skill90d, skill180d, skill360d};
    const auto shape = static_cast<size_t>(skill->dwRangeType);
    // The range type is the index: 2 shows skill180d. From 4 on there is no shape and no mark, and
    // a negative value becomes huge in the cast and fails the same check. Target type 0 shows no
    // mark either.
    if (skill->dwTargetType != 0 && shape < shapes.size()) ShowAttackMark(shapes[shape]);
}
