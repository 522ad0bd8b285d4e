#pragma once

#include "features/arena/ArenaPlayer.h"
#include "world/EntityPlayer.h"

struct _TABLE_SKILL;

/// A fighter of the single arena. Both sides are played on this device: a fighter decides by itself what it does, and
/// works out what its blows do, as the server does elsewhere. Then it tells the client so in the server's own packets,
/// which show the fight.
class EntityArenaPlayer : public EntityPlayer
{
public:
    using EntityPlayer::EntityPlayer;

    /// The player's own one; none outside of a match.
    static Ref<EntityArenaPlayer> Own();
    Ref<EntityArenaPlayer> Opponent() const;

    // ---- Its skills
    /// Adds them, and mixes them all: it tries them in this order.
    void SetSkill(const std::vector<ArenaPlayer::skill>& skills);
    /// The player chooses the next one.
    void UseMugong(int32_t skillid) { selectedSkill = skillid; }

    // ---- The player moves his own one
    void JoystickMove(const Vec2& value);
    void JoystickStop() { MoveStop(); }
    using EntityPlayer::MoveToPos;
    /// False when it cannot, or is there. `pick`: marks the place.
    bool MoveToPos(const Vec3& position, bool pick);

    // ---- What others ask of the server. Type 1: by its pet
    /// The attack's key.
    int32_t Send_ReqPlayerAttack(int32_t motion, int32_t skillID, int32_t hitCount, int32_t type);
    void Send_ReqPlayerHit(int32_t attackKey, int32_t type);
    /// As the packet says.
    void HasStruck(const _PACKET_BROADCAST_CREATURE_ATTACK& attack);

    void Tick() override;
    void MoveStop() override;
    void Stop() override;
    void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) override;

private:
    struct PlayerSkill
    {
        int32_t id = 0;
        bool autolock = false; // it is only used by hand
        float remaintime = 0;  // seconds until it is ready
    };
    std::vector<PlayerSkill> listSkill;
    int32_t selectedSkill = 0;
    double normalAttackTime = 0; // of the next decision
    void Decide();
    bool EnablePlayerSkill(const PlayerSkill& skill, bool checkLock);
    void Strike(int32_t motion, int32_t skill);
    void UseSkill(int32_t skillid);

    // ---- What its blows do: ArenaCombat.cpp
    struct HitData
    {
        int32_t nSkillID = 0, nType = 0, nHitCount = 0, nNextHitIndex = 0;
        int32_t nTargetID = 0;
        eJUDGE eJudge{};
        std::array<_TARGET, 10> hits; // by hit: damage and additional damage
    };
    struct HealEffect
    {
        int32_t nValue = 0;
        double until = 0, next = 0, every = 0; // by Time::game()
    };
    enum eDIRECT_EFFECT { eDE_ADDINATIONAL_DAMAGE, eDE_ABSORB_DAMAGE, eDE_MAX }; // for one attack

    int32_t attackSerialID = 0;
    std::map<int32_t, HitData> hitData_; // by the attack's key, until its last hit
    std::array<int32_t, eDE_MAX> directEffects_{};
    std::array<HealEffect, 4> healEffects_{}; // HP, HP in ten thousandths, MP, MP in ten thousandths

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
