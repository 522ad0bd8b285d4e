// Event NPCs: each gives a blessing or an item, and sells a better one.

#include "net/protocol/packets/Events.h"
#include "server/net/Answer.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/SkillRows.h"

#include <algorithm>

using namespace server;

ANSWER(_PACKET_REQUEST_NPC_EVENT_BUFF, _PACKET_RESPONSE_NPC_EVENT_BUFF)
{
    constexpr int32_t blessing = 1, item = 2;
    auto& tables = player.service.tables;
    const auto& creatures = player.zone().creatures;
    // The client names a creature in its own zone, and the offer comes from the table row of that
    // creature.
    const auto villager = creatures.find(request.nSequenceID);
    if (villager == creatures.end()) throw Refusal{ErrorCode::ERROR_NULL}; // the event is over
    const auto& offer = found(tables.mTableEventNPC.Find(villager->second.row->dwEventNPC));
    const bool isSold = request.nGetType != 0;
    const int32_t type = isSold ? offer.dwChargeRewardType : offer.dwFreeRewardType,
                  value = isSold ? offer.dwChargeRewardValue : offer.dwFreeRewardValue;
    const ePOINT currency = currencyOf(offer.dwPriceType);
    // `aura` is null for items, so the rest of the handler uses it to tell blessings from items.
    const _TABLE_AURA* const aura = type == blessing ? &found(tables.mTableAura.Find(value)) : nullptr;
    demand(aura || type == item);
    const auto& auras = player.record.AuraData;
    // A free blessing is refused while the player still has it. A bought one may be added to a
    // running one.
    if (!isSold && aura && std::ranges::count(auras, value, &_AURA_DATA::nAuraID))
        throw Refusal{ErrorCode::ERROR_ALREADY_USE_ITEM};
    // Items are free once a day. Each NPC has a bit.
    int32_t& taken = player.record.nQuestCount[+eQUESTCOUNT::QUESTCOUNT_RESERVE_10];
    // Dividing by 31 keeps the bit below the sign bit: NPC 33 gives 33 % 31 = 2, so the bit is 4.
    // NPC ids must differ modulo 31 to have separate bits. For sales and blessings `gift` is 0,
    // which turns both the test and the marking below into no-ops.
    const int32_t gift = isSold || aura ? 0 : 1 << static_cast<uint32_t>(offer.dwID) % 31;
    if (taken & gift) throw Refusal{ErrorCode::ERROR_MUNPA_ATTEND_DONT_GET};

    const auto before = player.record.nPoint;
    if (isSold) player.pay(currency, offer.dwPriceValue);
    try {
        if (!aura) reply.ItemData = player.give(value);
    } catch (const Refusal&) {
        player.record.nPoint = before;
        throw;
    }
    // Marked only after give() has succeeded, so that a refused item can still be claimed later
    // that day.
    taken |= gift;
    if (aura) player.zone().lengthenAura(player, value, aura->dwShopbuffTime);
    reply.nGetType = request.nGetType;
    reply.nPointType = +currency;
    reply.nPointValue = player.point(currency);
}
