#pragma once

#include "features/arena/ArenaPlayer.h"
#include "world/EntityPlayer.h"

struct _TABLE_SKILL;

/// Fighter of the single arena. The client simulates the fight: each fighter attacks automatically, and computes the results of
/// its attacks. These results are handled like packets from the server.
class EntityArenaPlayer : public EntityPlayer
{
public:
    using EntityPlayer::EntityPlayer;

    /// Returns the player's fighter; null outside a match.
    static Ref<EntityArenaPlayer> Own();
    Ref<EntityArenaPlayer> Opponent() const;

    // ---- Skills
    /// Adds skills, and puts all skills of the fighter in a random order. Automatic combat uses the first available skill in
    /// this order.
    void SetSkill(const std::vector<ArenaPlayer::skill>& skills);
    /// Sets the skill that the player has selected for the next attack.
    void UseMugong(int32_t skillid) { selectedSkill = skillid; }

    // ---- Movement by the player
    void JoystickMove(const Vec2& value);
    void JoystickStop() { MoveStop(); }
    using EntityPlayer::MoveToPos;
    /// Requests a movement to a position. Returns false if it is refused, for example because the fighter is dead or already
    /// there. `pick`: marks the position.
    bool MoveToPos(const Vec3& position, bool pick);

    // ---- In place of requests to the server. `type` 1: by the pet
    /// Simulates the server's handling of an attack, after a short delay. Returns the key of the attack, for
    /// Send_ReqPlayerHit().
    int32_t Send_ReqPlayerAttack(int32_t motion, int32_t skillID, int32_t hitCount, int32_t type);
    void Send_ReqPlayerHit(int32_t attackKey, int32_t type);
    /// Updates MP after an attack by the fighter or its pet. If the fighter itself has used a skill, starts the skill's
    /// cooldown.
    void HasStruck(const _PACKET_BROADCAST_CREATURE_ATTACK& attack);

    void Tick() override;
    void MoveStop() override;
    void Stop() override;
    void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) override;

private:
    struct PlayerSkill
    {
        int32_t id = 0;
        bool autolock = false; // used only by the player, not automatically
        float remaintime = 0;  // seconds of cooldown left
    };
    std::vector<PlayerSkill> listSkill;
    int32_t selectedSkill = 0;
    double normalAttackTime = 0; // game time of the next decision
    void Decide();
    bool EnablePlayerSkill(const PlayerSkill& skill, bool checkLock);
    void Strike(int32_t motion, int32_t skill);
    void UseSkill(int32_t skillid);

    // ---- Results of attacks: ArenaCombat.cpp
    struct HitData
    {
        int32_t nSkillID = 0, nType = 0, nHitCount = 0, nNextHitIndex = 0;
        int32_t nTargetID = 0;
        eJUDGE eJudge{};
        std::array<_TARGET, 10> hits; // damage and additional damage, by hit
    };
    struct HealEffect
    {
        int32_t nValue = 0;
        double until = 0, next = 0, every = 0; // game time; `every`: seconds
    };
    enum eDIRECT_EFFECT { eDE_ADDINATIONAL_DAMAGE, eDE_ABSORB_DAMAGE, eDE_MAX }; // for one attack

    int32_t attackSerialID = 0;
    std::map<int32_t, HitData> hitData_; // by attack key, until the last hit
    std::array<int32_t, eDE_MAX> directEffects_{};
    std::array<HealEffect, 4> healEffects_{}; // HP, HP in 0.01 %, MP, MP in 0.01 %

    void Attack(int32_t key, int32_t skillID, int32_t animation, int32_t type, int32_t hitCount);
    void Resolve(HitData& attack, const EntityArenaPlayer& target);
    void Hit(int32_t type, int32_t attackKey);
    void ApplyHit(const HitData& attack, int32_t type, EntityArenaPlayer& target);
    void HealSkill(const _TABLE_SKILL& skill);
    void Heal(size_t kind, int32_t value, bool isPeriodic);
    void RunHealEffects();
    void Die(const EntityArenaPlayer& murderer);
    void AddDirectEffects(const _TABLE_SKILL& skill, eTARGETTYPE target);

    float GetAbility(eABILITY ability, int32_t type) const;
    eJUDGE GetAttackJudge(const EntityArenaPlayer& target, int32_t type) const;
    float GetDefence() const;
    int32_t GetPower(ePOINT point) const { return info->nPoint[+point]; }
    void SetPower(ePOINT point, int32_t power);
    std::array<int32_t, 50> Points() const;
    void BroadCastHit(int32_t attackKey, int32_t type, const _TARGET& victim);
};
