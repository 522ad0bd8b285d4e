// Companions and mounts.

#include "net/protocol/packets/Pets.h"
#include "player/Pets.h"
#include "server/Answer.h"
#include "tables/rows/GrowthRows.h"

using namespace server;

/// Where a pet is when it is out: one companion and one mount can be.
static int32_t& summoned(Player& player, int32_t petID)
{
    // `row` stays null for an id that the table does not know. That case and a pet the player does
    // not own end in the same refusal.
    const _TABLE_Pet* row = player.service.tables.mTablePet.Find(petID);
    if (!row || !GetPet(player.record, petID)) throw Refusal{ErrorCode::ERROR_OWN};
    const bool isMount = ePETTYPE(row->dwpet_Type) == ePETTYPE::PETTYPE_RIDE;
    // The result refers into the player's record, so both answers below change the summoned pet by
    // assigning to it.
    return player.record.nSummonPet[+(isMount ? ePETSLOT::PETSLOT_RIDE : ePETSLOT::PETSLOT_SPAWN)];
}

ANSWER(_PACKET_REQUEST_PET_SUMMON, _PACKET_RESPONSE_PET_SUMMON)
{
    int32_t& place = summoned(player, request.nPetID);
    // A pet must be equipped in the current preset before it can come out, and the player must be
    // alive.
    const auto& preset = player.record.DeckData.at(player.record.nDeckPreset).nEquipPet;
    if (std::ranges::find(preset, request.nPetID) == preset.end() || player.point(ePOINT::HP) <= 0)
        throw Refusal{ErrorCode::ERROR_CONDITION};
    // Overwrites whatever was out in this place: a second companion replaces the first, while a
    // mount is left alone.
    place = request.nPetID;
    reply.nPetID = request.nPetID;
    reply.nSummonPet = player.record.nSummonPet;
    player.changeLooks(true);
}

ANSWER(_PACKET_REQUEST_PET_DESUMMON, _PACKET_RESPONSE_PET_DESUMMON)
{
    int32_t& place = summoned(player, request.nPetID);
    // The place may hold another pet of the same kind, which must not be put away by mistake.
    if (place != request.nPetID) throw Refusal{ErrorCode::ERROR_OWN};
    place = 0;
    reply.nPetID = request.nPetID;
    reply.nSummonPet = player.record.nSummonPet;
    player.changeLooks(true);
}
