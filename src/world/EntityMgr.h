#pragma once

#include "core/MonoSingleton.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Creatures.h"
#include "world/EntityMyself.h"
#include "world/EntityUIChar.h"

#include <array>
#include <vector>

struct _PACKET_BROADCAST_ADD_AURA;
struct _PACKET_BROADCAST_CREATURE_CASTING;
struct _PACKET_BROADCAST_CREATURE_DIE;
struct _PACKET_BROADCAST_CREATURE_DIE_FACTION;
struct _PACKET_BROADCAST_DEL_AURA;
struct _PACKET_BROADCAST_HIT;

/// All that stands in the zone, by the id that the server gave it.
class EntityMgr : public MonoSingleton<EntityMgr>
{
public:
    Ref<EntityMyself> _MyChar;
    Ref<EntityUIChar> uiCharacter;
    Action loadMyCharComplete;             // once, when the own character has been loaded, or stands in a new zone
    std::vector<int32_t> _unsolved_remove; // removed by the server before they were there

    Ref<Entity> FindID(int32_t id) { UNBUILT(); }
    Ref<Entity> GetEntityFromNPC_ID(int32_t id) { UNBUILT(); }
    void SendReqCreatureInfo(int32_t sequenceID, const _MOVE& move, Vantor::Enum::eCREATURETYPE type) { UNBUILT(); }
    void InsertPlayer(const Held<_CREATURE_PC>& data, bool arenaPlayer);
    void InsertNPC(const Held<_CREATURE_NPC>& data) { UNBUILT(); }
    void revPckCreatureRemove(int32_t id) { UNBUILT(); }
    void UpdateCreatureMove(int32_t sequenceID, const _MOVE& move, const std::array<int32_t, 50>& point) { UNBUILT(); }
    void revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE>& data) { UNBUILT(); }
    void revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE_FACTION>& data) { UNBUILT(); }
    void CreatureCasting(const Held<_PACKET_BROADCAST_CREATURE_CASTING>& data) { UNBUILT(); }
    void pckResponseAddAura(const Held<_PACKET_BROADCAST_ADD_AURA>& packet) { UNBUILT(); }
    void pckResponseDelAura(const Held<_PACKET_BROADCAST_DEL_AURA>& packet) { UNBUILT(); }
    void pckResponseHit(const Held<_PACKET_BROADCAST_HIT>& packet) { UNBUILT(); }
    void UpdateButcherPoint(int32_t playerID, int32_t point) { UNBUILT(); }
    void PartyMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move) { UNBUILT(); }
    void GuildMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move) { UNBUILT(); }
    void Recv_PARTY_START(int32_t zoneID) { UNBUILT(); }
    void RemoveAll() { UNBUILT(); }
    /// Makes `uiCharacter` look like the record.
    void UpdateUICharacter(const Held<_CREATURE_PC>& info, Action actionComplete = {}) { UNBUILT(actionComplete); }
    void StartCoroutines() { UNBUILT(); }
    /// The same character under the id that the server gave it at a new login.
    void ChangeID(int32_t oldID, int32_t newID) { UNBUILT(); }
    float _playerVisibleDist = 256; // square metres: as far as this, other players are shown
    /// By the player's filter.
    void CheckVisiblePlayerAll() { UNBUILT(); }
    void UpdateCostumeFX() { UNBUILT(); }
    /// Of the renderer; ChangeShadow() tells all that is there already, too.
    void SetCastShadow(int32_t quality) { UNBUILT(); }
    /// Starts fighting by itself, or not, as the player last did in this dungeon.
    void GetDungeonAutoKey() { UNBUILT(); }
    void ChangeShadow(int32_t level) { UNBUILT(); }
    /// All names and texts above heads.
    void ShowEntityText(bool show) { UNBUILT(); }
};
