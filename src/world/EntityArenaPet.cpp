/*
 * Starts the pet's attack on a living target and lets the arena fighter compute the result,
 * keeping the fighter's key on the trigger for the hits that follow.
 */
#include "world/EntityArenaPet.h"

#include "world/effects/AniEventTrigger.h"
#include "world/EntityArenaPlayer.h"

void EntityArenaPet::SendPetAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID)
{
    const auto fighter = _parents.as<EntityArenaPlayer>();
    if (!fighter || !target || target->_bIsDead) return;
    SetAttackState(motion, skillID, target);
    const auto begun = [=, this](int32_t hits, float) {
        if (fighter) _AniTrigger->_attackKey = fighter->Send_ReqPlayerAttack(motion, skillID, hits, 1);
    };
    _AniTrigger->AttackEndCallBack(target->_ID, {this, begun});
}
