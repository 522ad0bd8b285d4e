// Manors (agit) of guilds, and their hired NPCs.

#include "net/protocol/packets/Manor.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "server/net/Answer.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ShopRows.h"

using namespace server;

namespace
{
// Kinds count from 1, while Manor::keepers and Manor::booked count from 0, so kind 2 belongs to
// index 1. The group check stops a valid id of one kind from ending up in the place of another.
const _TABLE_AGIT_ADMIN& keeper(const Player& player, int32_t id, int32_t kind)
{
    const _TABLE_AGIT_ADMIN& row = found(player.service.tables.mTableAgitAdmin.Find(id));
    demand(row.dwAdminGroup == kind);
    return row;
}
} // namespace

ANSWER(_PACKET_REQUEST_MUNPA_AGIT_INFO, _PACKET_RESPONSE_MUNPA_AGIT_INFO)
{
    reply.AgitData = Manor::of(player).record(player.service);
}

ANSWER(_PACKET_REQUEST_MUNPA_AGIT_CREATE, _PACKET_RESPONSE_MUNPA_AGIT_CREATE)
{
    constexpr int32_t building = 10007; // shop id
    Guild& guild = Membership::ofLeader(player).guild;
    Manors& manors = Manors::of(player.service);
    // A guild has at most one manor. This is tested before the payment, so a repeated request
    // costs the guild nothing.
    if (manors.find(guild.id)) throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE};
    guild.pay(player, static_cast<int32_t>(found(player.service.tables.mTableShop.Find(building)).fPriceValue));
    reply.nMunpaAgitLevel = manors.build(player.service, guild).level;
    // Must follow build(), because the auras come from the new manor, and must precede the copies
    // of fAbility and AuraData below, which would otherwise lack them.
    bless(player);
    reply.nMunpaGold = guild.gold;
    reply.fAbility = player.record.fAbility;
    reply.AuraData = player.record.AuraData;
}

ANSWER(_PACKET_REQUEST_MUNPA_AGIT_LEVEL_UP, _PACKET_RESPONSE_MUNPA_AGIT_LEVEL_UP)
{
    Guild& guild = Membership::ofLeader(player).guild;
    Manor& manor = Manor::of(player);
    TableManager& tables = player.service.tables;
    // The inner lookup finds the row of the present level, and its dwNextAgitLevel is the id of
    // the row to reach. Requirements and price are all read from that next row.
    const auto& next =
        found(tables.mTableAgitLevel.Find(found(tables.mTableAgitLevel.Find(manor.level)).dwNextAgitLevel));
    // Guild level and manor experience must both suffice. The experience is compared but not
    // spent, so it carries over to the next level.
    if (guild.level < next.dwCheckGuildLevel || manor.exp < next.dwAgitExp)
        throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE}; // upgraded meanwhile
    guild.pay(player, next.dwConsumeValue);
    manor.level = next.dwID;
    showManor(player.service, manor);
    reply.nMunpaGold = guild.gold;
    reply.nAgitLevel = manor.level;
}

/// Opens or closes the manor to guests. Without effect so far, since only members can enter.
ANSWER(_PACKET_REQUEST_MUNPA_AGIT_OPEN, _PACKET_RESPONSE_MUNPA_AGIT_OPEN)
{
    // Called only for its check of the player's rank; the result is not needed.
    Membership::ofLeader(player);
    Manor& manor = Manor::of(player);
    // Despite the names in the packet, a positive value closes the manor: nAgitOpen = 1 sets
    // isClosed.
    manor.isClosed = request.nAgitOpen > 0;
    manor.isClosedToPartners = request.nAllyOpen > 0;
    showManor(player.service, manor);
    reply.nAgitOpen = manor.isClosed;
    reply.nAllyOpen = manor.isClosedToPartners;
}

// ---- Hired NPCs

/// Hires an NPC for the guild's manor immediately, without waiting for the weekly change of NPCs.
ANSWER(_PACKET_REQUEST_MUNPA_AGIT_ADMIN, _PACKET_RESPONSE_MUNPA_AGIT_ADMIN)
{
    Guild& guild = Membership::ofLeader(player).guild;
    Manor& manor = Manor::of(player);
    const _TABLE_AGIT_ADMIN& wanted = keeper(player, request.nWantAdmin, request.nType);
    // A reference into the manor, so the assignment to `present` below is what hires the NPC.
    // Types outside 1 to 3 make at() throw.
    int32_t& present = manor.keepers.at(request.nType - 1);
    // Only a higher grade than the present one can be hired, which is tested before the guild
    // pays. The bookings for the weekly change stay as they are.
    if (wanted.dwGrade <= found(player.service.tables.mTableAgitAdmin.Find(present)).dwGrade)
        throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE};
    guild.pay(player, wanted.dwConsumeValue);
    present = wanted.dwID;
    showManor(player.service, manor);
    reply.nType = request.nType;
    reply.nAdminID = present;
    reply.nMunpaGold = guild.gold;
}

/// Returns the NPCs that are booked for the weekly change, and their total price for the guild.
ANSWER(_PACKET_REQUEST_MUNPA_AGIT_ADMIN_RESERVE, _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_RESERVE)
{
    const Manor& manor = Manor::of(player);
    reply.AgitAdminReserve = {.nMunpaID = manor.guild,
                              .nQuestNpcID = manor.booked[0],
                              .nFoodNpcID = manor.booked[1],
                              .nPotionNpcID = manor.booked[2]};
    // Only adds up the prices; nothing is paid here.
    for (const int32_t id : manor.booked)
        reply.AgitAdminReserve.nGold += found(player.service.tables.mTableAgitAdmin.Find(id)).dwConsumeValue;
}

ANSWER(_PACKET_REQUEST_MUNPA_AGIT_ADMIN_SETTING, _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_SETTING)
{
    Membership::inMastersPlace(player);
    Manor& manor = Manor::of(player);
    // All three ids are checked before any is stored, so one wrong id leaves the previous bookings
    // intact.
    for (int32_t kind = 1; kind <= 3; ++kind) keeper(player, request.nAdminTableID[kind - 1], kind);
    manor.booked = request.nAdminTableID;
    reply.AgitData = manor.record(player.service);
}
