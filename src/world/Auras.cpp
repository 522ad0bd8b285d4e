/*
 * Applies the server's aura packets to the stored aura lists and shows the result as effects,
 * texts and buff icons. A new aura is written to each list from AuraRecords(), then its effect is
 * loaded and the windows are updated. Removal clears the lists first and then the effect. A slot
 * with nAuraID 0 is free. Effects arrive asynchronously, so the list is checked again at that
 * point. UpdateAuraData() brings the effects of an entity in line with its list.
 */
#include "assets/ResourceManager.h"
#include "combat/Locks.h"
#include "engine/Log.h"
#include "hud/InterBuff.h"
#include "hud/InterTarget.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/overhead/DamageText.h"

// Auras (buffs and debuffs) of creatures, and their effects.

namespace
{
using Auras = std::array<_AURA_DATA, 100>;
constexpr int32_t passivesOff = 1333; // while this aura is active, the buff bar lists no passive skills

// Prefers the list in the entity's info and falls back to the status of an NPC. Null if there is
// neither. The result points into the entity's own record, so writing through it changes the
// entity.
Auras* aurasOf(Entity& entity)
{
    if (entity.info) return &entity.info->AuraData;
    const auto* npc = dynamic_cast<EntityNpc*>(&entity);
    return npc && npc->status ? &npc->status->AuraData : nullptr;
}

/// Returns the slot of an aura, or else the first free slot. Null if there is neither.
_AURA_DATA* FindAuraID(Auras& auras, int32_t nAuraID)
{
    // Searches the whole list for the aura before it accepts a free slot, so that an aura is not
    // stored twice. With the slots {0, 7}, aura 7 gets the second slot and aura 8 the first.
    for (const int32_t wanted : {nAuraID, 0})
        if (const auto slot = std::ranges::find(auras, wanted, &_AURA_DATA::nAuraID); slot != auras.end())
            return &*slot;
    return nullptr;
}

bool has(const Auras& auras, int32_t nAuraID)
{
    // Without the test for 0, any free slot would count as an active aura.
    return nAuraID != 0 && std::ranges::find(auras, nAuraID, &_AURA_DATA::nAuraID) != auras.end();
}

bool isStun(int32_t nAuraID)
{
    const _TABLE_AURA* const row = TableManager::instance()->mTableAura.Find(nAuraID);
    return row && locksAll(row->dwType);
}

void AbnormalStateFxAdd(const Ref<Entity>& entity, int32_t auraID)
{
    const _TABLE_AURA* const row = TableManager::instance()->mTableAura.Find(auraID);
    // The text "null" in the table also means that there is no effect.
    if (!row || row->szFX.empty() || row->szFX == "null" || entity->dicAbnormalStateFx.contains(auraID)) return;
    auto arrived = [entity, auraID, row](const Held<ObjectTemplate>& effect) {
        const Auras* const auras = aurasOf(*entity);
        if (!effect || !entity->entityGO || !auras || !has(*auras, auraID)) return; // the aura may have ended
        // Two loads for the same aura can overlap, because the check before loading sees only
        // effects that have already been made.
        if (entity->dicAbnormalStateFx.contains(auraID))
            return Log::error("EntityMgr.AbnormalStateFxAdd => the same key already exists !");
        const auto* const creature = TableManager::instance()->mTableCreature.Find(entity->_TblID);
        const float size = row->fFXSize * (creature ? creature->fFxsize : 1);
        const Ref<GameObject> made = effect->make(entity->entityGO);
        made->setPosition({});
        made->setRotation({});
        made->setScale({size, size, size});
        entity->dicAbnormalStateFx[auraID] = made;
        if (const auto player = entity.as<EntityPlayer>())
            player->SetVisible(player->bVisible); // the player may be hidden
        constexpr int32_t invincible = 501;
        if (row->dwType == invincible) EntityMgr::instance()->SetInvicibleEffect(entity, auraID);
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(row->szFX, {entity, arrived});
}

void AbnormalStateFxDelete(Entity& entity, int32_t auraID)
{
    // Takes the entry out of the map before destroying the effect. An effect that is still loading
    // has no entry yet. It is dropped on arrival only if the aura has left the list, so callers
    // clear the list first.
    const auto effect = entity.dicAbnormalStateFx.extract(auraID);
    if (effect && effect.mapped()) effect.mapped()->destroy();
}
} // namespace

void EntityMgr::pckResponseAddAura(const Held<_PACKET_BROADCAST_ADD_AURA>& packet)
{
    AddAuraData(packet->nSequenceID, packet->AuraData);
}

void EntityMgr::pckResponseDelAura(const Held<_PACKET_BROADCAST_DEL_AURA>& packet)
{
    const int32_t id = packet->nSequenceID;
    const _AURA_DATA& aura = packet->AuraData;
    // Only the player's own character keeps a reduced aura. For other creatures the aura ends
    // whatever its value.
    if (id == GameData::Inst()->SequenceID && aura.nAuraValue != 0)
        return AddAuraData(id, aura); // a part of the aura remains
    bool hadIt = false;
    for (Auras* auras : AuraRecords(id))
        if (has(*auras, aura.nAuraID)) {
            hadIt = true;
            // Resetting the ID is enough to free the slot. The other fields stay until the slot is
            // overwritten.
            FindAuraID(*auras, aura.nAuraID)->nAuraID = 0;
        }
    if (!hadIt) return;
    if (const Ref<Entity> entity = FindID(id)) AbnormalStateFxDelete(*entity, aura.nAuraID);
    ShowAura(id, aura, &InterBuff::DelAuraData);
}

void EntityMgr::AddAuraData(int32_t id, const _AURA_DATA& AuraData)
{
    const Ref<Entity> entity = FindID(id);
    const auto* const passive = TableManager::instance()->mTablePassive.Find(AuraData.nSkillID);
    // Shown even if no list has room for the aura.
    if (entity && passive) entity->ShowDamageText(eDamageText::Passive, passive->PassiveName());

    bool isStored = false, isNew = false;
    // A full list that lacks the aura yields null and is skipped.
    for (Auras* auras : AuraRecords(id))
        if (_AURA_DATA* const slot = FindAuraID(*auras, AuraData.nAuraID)) {
            isStored = true;
            // Must be read before the slot is overwritten. An aura that is only renewed keeps its
            // effect; one that is new in at least one list starts it.
            isNew |= slot->nAuraID == 0;
            *slot = AuraData;
        }
    if (!isStored) return;
    // Also applies when the stun is only renewed.
    if (const auto npc = entity.as<EntityNpc>(); npc && isStun(AuraData.nAuraID)) npc->BreakSpell();
    if (entity && isNew) AbnormalStateFxAdd(entity, AuraData.nAuraID);
    ShowAura(id, AuraData, &InterBuff::AddAuraData);
}

/// Updates the auras in the target window if that window shows the entity `id`. For the player's character, also calls `change`
/// on the buff bar if the bar is loaded.
void EntityMgr::ShowAura(int32_t id, const _AURA_DATA& aura, void (InterBuff::*change)(const _AURA_DATA&))
{
    const auto windows = NGUIManager::Get();
    if (!windows) return;
    const auto target = windows->GetUI<InterTarget>(NGType::Target, false);
    if (const Ref<Entity> entity = FindID(id); entity && target) target->UpdateBuffData(entity);
    if (id != GameData::Inst()->SequenceID) return;
    if (_MyChar) _MyChar->UpdateActAura();
    const auto buffs = windows->GetUI<InterBuff>(NGType::Buff, false);
    if (!buffs) return;
    (buffs.get()->*change)(aura);
    // This aura decides whether passive skills are listed, so the bar needs new data both when it
    // begins and when it ends.
    if (aura.nAuraID == passivesOff) buffs->SetData();
}

/// Returns the copies of a creature's aura list: in its entity, in the data of creatures that are not built yet, and in the
/// player's record. Empty if there are none.
std::vector<Auras*> EntityMgr::AuraRecords(int32_t id)
{
    // The pointers lead into live records. Use them at once and do not keep them, since the
    // records may go away.
    std::vector<Auras*> records;
    if (const auto entity = FindComing(id))
        if (Auras* const auras = aurasOf(*entity)) records.push_back(auras);
    for (const auto& player : _revPC)
        if (player.data->nSequenceID == id) records.push_back(&player.data->AuraData);
    for (const auto& npc : _revNPC)
        if (npc->nSequenceID == id) records.push_back(&npc->AuraData);
    if (const auto game = GameData::Inst(); id == game->SequenceID) records.push_back(&game->_UserData->AuraData);
    return records;
}

void EntityMgr::UpdateAuraData(int32_t id)
{
    const Ref<Entity> entity = FindID(id);
    const Auras* const auras = entity ? aurasOf(*entity) : nullptr;
    if (!auras) return;
    // Iterates over a copy, because AbnormalStateFxDelete() removes entries from the map.
    for (const auto& [auraID, effect] : std::map(entity->dicAbnormalStateFx))
        if (!has(*auras, auraID)) AbnormalStateFxDelete(*entity, auraID);
    // Auras that already have an effect are skipped in AbnormalStateFxAdd().
    for (const _AURA_DATA& aura : *auras)
        if (aura.nAuraID != 0) AbnormalStateFxAdd(entity, aura.nAuraID);
}
