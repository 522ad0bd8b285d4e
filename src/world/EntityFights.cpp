/*
 * Applies the outcome of attacks to entities and shows it. Attack() starts the attacker's motion,
 * unless the attack was already shown locally; PlayDamage() takes over the victim's HP and MP, and
 * adds the hurt reaction, flash and numbers; Dead() ends the entity's activity. Values are stored
 * before the checks on visibility, so a hidden entity stays up to date although nothing is drawn.
 * The numbers pass through ShowDamageText(), which places them relative to the target and either
 * the camera or the attacker.
 */
#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "engine/Camera.h"
#include "engine/Physics.h"
#include "engine/Time.h"
#include "hud/InterCombo.h"
#include "net/protocol/packets/World.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "world/AnimationMgr.h"
#include "world/ArenaMatch.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/EntityPet.h"
#include "world/overhead/DamageText.h"

// Results of attacks on entities: damage, hit effects, death.

namespace
{
/// Returns the height of the collider.
float heightOf(const Entity& entity)
{
    if (const auto* own = dynamic_cast<const EntityMyself*>(&entity))
        return own->colliderMine ? own->colliderMine->height : 0;
    return entity._collider ? entity._collider->size.y : 0;
}

/// Returns the offset for a type of damage text, in camera coordinates. The offsets keep simultaneous texts apart, such as
/// damage and additional damage.
Vec3 besides(eDamageText type, bool isLower)
{
    switch (type) {
    case eDamageText::Heal:
    case eDamageText::MP:
    case eDamageText::HPGain:
    case eDamageText::HPLoss: return {0.5f, 0, 0};
    case eDamageText::Miss: return {-0.5f, 0, 0};
    case eDamageText::Additional: return {1, isLower ? -0.5f : 0, 0};
    case eDamageText::Passive: return {0, 0.5f, 0};
    default: return {};
    }
}
} // namespace

void Entity::Attack(const Held<_PACKET_BROADCAST_CREATURE_ATTACK>& attackresult)
{
    // The names bind by position, so their order must follow the members of the packet.
    const auto& [nID, nAttackKey, nAttackID, nTargetID, nSkillID, nType, nMP, nAnimation] = *attackresult;
    auto* const own = dynamic_cast<EntityMyself*>(this);
    auto* const player = dynamic_cast<EntityPlayer*>(this);
    constexpr int32_t byPet = 1;
    // An arena fighter has already started its motion before this result comes back, so only MP
    // and cooldown remain to be updated.
    if (auto* const fighter = dynamic_cast<EntityArenaPlayer*>(this)) return fighter->HasStruck(*attackresult);
    if (nType == byPet) {
        if (player && !own && player->_pet) player->_pet->PetAttackState(nAnimation, nSkillID, nTargetID);
        return;
    }
    if (own)
        curMP = nMP; // the attack was shown when the player sent it
    else if (player)
        player->PlayerAttackState(nAnimation, nSkillID, nTargetID);
    else
        SetAttackState(nAnimation, nSkillID, EntityMgr::instance()->FindID(nTargetID));
    if (nAttackID != nTargetID) AttackPlayer(nSkillID, nTargetID);
    AttackMarkRun(nSkillID, nTargetID);
}

/// Makes the model flash, at most three times a second: more flashes can trigger epileptic seizures. Does nothing if attack
/// effects are off.
void Entity::FlashAfterHit()
{
    constexpr int32_t noEffects = 0;
    constexpr double interval = 0.35;
    if (GameData::userSetting.fx == noEffects || Time::real() < nextFlash_) return;
    // The interval counts in real time: flashes at 0, 0.35 and 0.70 s leave the next for 1.05 s,
    // so three fit in a second.
    nextFlash_ = Time::real() + interval;
    EntityMgr::instance()->SetDamageEffect(entityGO);
}

void Entity::PlayDamage(int32_t nAttackerID, const _TARGET& tar)
{
    const auto entities = EntityMgr::instance();
    curHp = _bIsDead ? 0 : tar.nPoint[+ePOINT::HP]; // an earlier hit may arrive after its death
    curMP = tar.nPoint[+ePOINT::MP];
    const bool isFighter =
        dynamic_cast<EntityArenaPlayer*>(this) != nullptr; // its record is ahead of the visible state
    if (info && !isFighter) info->nPoint[+ePOINT::HP] = curHp;
    SetnameTextValue(curHp);

    const Ref<Entity> attacker = entities->FindID(nAttackerID);
    if (!entityGO || !attacker || !attacker->entityGO || !attacker->bVisible) return;
    auto* const player = dynamic_cast<EntityPlayer*>(this);
    if (player) player->RideOn({});
    const bool isDot = tar.eDamage == eDAMAGE::HEAL_HP_DOT, heals = isDot || tar.eDamage == eDAMAGE::HEAL_HP;
    if (!heals && tar.eJudge != eJUDGE::JUDGE_MISS && curHp > 0)
        SetHurt(attacker->entityGO->worldPosition(), nAttackerID);

    std::string text = std::to_string(tar.nDamage);
    eDamageText type{};
    if (heals) {
        // A heal of 0 still updates HP and MP above, but shows no effect, text or additional
        // damage.
        if (tar.nDamage == 0) return;
        type = eDamageText::Heal;
        const std::string effect = isDot ? "Jang_AMCE0317_30" : "Jang_AMCE0311_20";
        if (_AniTrigger) _AniTrigger->funcFireFx("fx/2_player/Jang/Special/" + effect + ".prefab", 3, {}, true);
    } else {
        FlashAfterHit();
        const Ref<Entity> own = entities->_MyChar;
        // In the arena the player is represented by the fighter with MYID, which is a different
        // entity from _MyChar, so both are tested.
        const bool isOwn = own.get() == this || _ID == ArenaMatch::MYID;
        type = isOwn ? eDamageText::MyHit : eDamageText::Hit;
        if (tar.eJudge == eJUDGE::JUDGE_CRITICAL) type = eDamageText::Critical;
        if (tar.eJudge == eJUDGE::JUDGE_MISS) {
            constexpr int32_t missed = 238;
            type = eDamageText::Miss;
            text = TableHelper::GetString(missed);
        }
        if (!player && attacker == own) InterCombo::AddCombo();
    }
    ShowDamageText(type, text, attacker);
    for (size_t kind = 0; kind < tar.nAddDamage.size(); ++kind)
        if (tar.nAddDamage[kind] > 0) SetAddDamage(kind, tar.nAddDamage[kind], attacker);
}

/// Shows additional damage, with the name of its kind.
void Entity::SetAddDamage(size_t kind, int32_t damage, const Ref<Entity>& attacker)
{
    // Kinds 5 to 8 reuse the names of kinds 1 to 4. The index must stay below 9, as at() throws
    // beyond the table. Only kind 0 keeps the upper position; the others are drawn lower.
    constexpr std::array<uint32_t, 9> names{10110, 10111, 10112, 10113, 10114, 10111, 10112, 10113, 10114};
    const std::string text = TableHelper::GetString(names.at(kind)) + StringMng::Format("\n+{0}", damage);
    ShowDamageText(eDamageText::Additional, text, attacker, kind != 0);
}

void Entity::AttakerHPUpdate(const std::array<int32_t, 50>& nPoint)
{
    curMP = nPoint[+ePOINT::MP];
    // With curHp 800 and 950 in the record, gained is 150 and shown as a gain; 700 gives -100 and
    // a loss. Equal values show nothing, and a dead entity keeps its 0 HP.
    const int32_t gained = nPoint[+ePOINT::HP] - curHp;
    if (gained == 0 || _bIsDead) return;
    curHp += gained;
    SetnameTextValue(curHp);
    constexpr uint32_t gain = 520, loss = 521;
    ShowDamageText(gained > 0 ? eDamageText::HPGain : eDamageText::HPLoss,
                   StringMng::Format(TableHelper::GetString(gained > 0 ? gain : loss), gained));
}

void Entity::Dead()
{
    // A second call has no effect, so mount, motion and animation are ended once per life.
    // EntityMgr::Revive() clears the flag again.
    if (_bIsDead) return;
    curHp = 0;
    SetnameTextValue(0);
    _bIsDead = true;
    Stop();
    if (auto* const player = dynamic_cast<EntityPlayer*>(this))
        player->DeleteRide(); // dismounts, and falls to the ground
    _animationMgr->SetDie(true);
}

// ---- Numbers

void Entity::ShowDamageText(eDamageText type, const std::string& strDamage, const Ref<Entity>& attacker, bool addDamage)
{
    if (!entityGO || !HasFigure()) return;
    constexpr float large = 3;
    Vec3 offset;
    if (_collider && _collider->size.y > large && attacker && attacker->entityGO) {
        // The middle of a large entity is far from the hit, and its head is out of sight.
        const Vec3 way = attacker->entityGO->worldPosition() - entityGO->worldPosition();
        // The number moves from the centre toward the attacker by the collider's scaled width; y
        // is then replaced by the level difference plus the attacker's height. Width 4, scale 1
        // and an attacker 2 high, 10 units away on level ground, give 4 units sideways and 2 up.
        offset = way.normalized() * (_collider->size.x * entityGO->scale().x);
        offset.y = way.y + heightOf(*attacker);
    } else {
        // Turned with the camera, an offset to the side stays to the side on screen from any view.
        // Without a main camera only the height applies.
        if (const auto camera = Camera::main()) offset = camera->object()->worldRotation() * besides(type, addDamage);
        offset.y += heightOf(*this) + 0.2f;
    }
    DamageText::Add(entityGO, offset, strDamage, type);
}
