#pragma once

#include "core/Mode.h"
#include "world/Entity.h"

#include <optional>

class ModelFxData;
class ObjectTemplate;
struct ModelFxInfo;
struct NpcBuild;
struct _TABLE_SKILL;

/// Non-player entity of a zone, such as an NPC, a monster or a herb.
class EntityNpc : public Entity
{
public:
    EntityNpc() = default;
    EntityNpc(int32_t id, int32_t tid);

    Held<_CREATURE_NPC> status;
    Held<NpcBuild> npcbuild;
    bool environNpc = false;                                 // scenery: no name, no collider
    std::map<int32_t, Held<const ModelFxInfo>> _castingInfo; // effects of casts, by nChannelingType
    /// Telegraph (area warning) of an area skill that the NPC is casting.
    struct Telegraph
    {
        const _TABLE_SKILL* skill = nullptr;
        double ends = 0; // game time by which the attack has landed
    };
    std::optional<Telegraph> telegraph;
    bool IsCasting() const;

    /// Loads the model. An NPC without a model is removed.
    void EntityBuild(const Held<_CREATURE_NPC>& data);
    /// Updates the NPC from a newer record.
    void SetData(const Held<_CREATURE_NPC>& data);
    void LoadEventQuestFx();
    void LoadEventQuestRewardFx();

    eFACTION _faction() const override;
    void Tick() override;
    void MoveToPos(const Vec3& vDest) override;
    void MoveTo(const _MOVE& move) override;
    void Stop() override;
    bool IsAttackable() const override;
    void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) override;
    void SetHurt(const Vec3& pos, int32_t attackID) override;
    void CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data) override;
    void SetCreatueTarget(int32_t id) override;
    void Dead() override;
    void SetVisible(bool visible) override;
    void SetSelectFx(bool bActive) override;
    void ShowAttackMark(eAttackMark eMark) override;
    void AttackMarkRun(int32_t skillID, int32_t targetID) override;
    /// Removes the telegraph and the effects of the NPC's current cast.
    void BreakSpell();
    /// Shows the ground effect of a skill's aura in the attacked area, for the duration of the aura.
    void LeaveTrace(const _TABLE_SKILL& spell);
    void CheckExclamation() override;
    void Dispose() override;

private:
    void ModelArrived(const Held<NpcBuild>& model);
    void TakeRecord();
    void ModelFxArrived(const Held<ModelFxData>& data);
    void HideAttackMarks();
    /// Whether a skill allows the NPC to turn to its target.
    bool RotationCheck(int32_t skillID) const;
    /// Loads a quest mark, then shows it above the NPC's head and stores it in `mark`. Does nothing if `mark` is already set.
    void LoadMark(const std::string& path, Ref<GameObject>& mark);

    MODE_STATES(State, Stand, Walk, Run, Attack)
    Mode<EntityNpc, State> _behaviour{this};
    void Stand_Init();
    void Walk_Init();
    void Walk_Proc();
    void Run_Init();
    void Run_Proc() { Walk_Proc(); }
    void Attack_Proc();
    void Approach();

    eMOVETYPE _nMoveStatus{};
    Ref<Entity> _CreatureTarget; // current target
};
