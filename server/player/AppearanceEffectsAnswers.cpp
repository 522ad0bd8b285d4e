// Appearance effects: purchase, expiry, extension. EquipmentAnswers.cpp equips them.

#include "server/player/AppearanceEffects.h"

#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "player/Effects.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "tables/rows/ShopRows.h"

using namespace server;

namespace
{
// Takes the price in the currency that the table names, then sends the player's points. Call it
// after all checks that can refuse the request.
void payFor(Player& player, uint32_t priceType, uint32_t price)
{
    player.pay(currencyOf(static_cast<eSHOP_PRICE_TYPE>(priceType)), static_cast<int32_t>(price));
    // The reply contains three currencies, this packet all of them.
    player.send(_PACKET_BROADCAST_PLAYER_EXP{.nPoint = player.record.nPoint, .llExp = player.record.llExp});
}

// Must be called after the payment, so that the reply contains the new amounts.
template <class Reply> void tellCurrencies(Player& player, Reply& reply)
{
    reply.nCash = player.point(ePOINT::CASH);
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nRuby = player.point(ePOINT::RUBY);
}
} // namespace

ANSWER(_PACKET_REQUEST_BUY_EFFECT, _PACKET_RESPONSE_BUY_EFFECT)
{
    const _TABLE_EFFECTGOODS& goods = found(player.service.tables.mTableEffectGoods.Find(request.nEffectID));
    demand(goods.dwVisible == 1 && !GetEffect_ID(player.record, request.nEffectID));
    // beginEffect() would refuse this as well, but only after the player has paid.
    if (!GetEffect_ID(player.record, 0)) throw Refusal{ErrorCode::ERROR_MAX_EFFECT};
    payFor(player, goods.dwBuyType, goods.BuyPrice());
    reply.EffectData = beginEffect(player, goods);
    tellCurrencies(player, reply);
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_BUY, 0);
}

ANSWER(_PACKET_REQUEST_ADDTIME_EFFECT, _PACKET_RESPONSE_ADDTIME_EFFECT)
{
    const _TABLE_EFFECTGOODS& goods = found(player.service.tables.mTableEffectGoods.Find(request.nEffectID));
    const _EFFECT_DATA* const effect = GetEffect_ID(player.record, request.nEffectID);
    // Only an effect that has ended can be extended, so restarting its time from now loses
    // nothing. It must be owned already, which means that beginEffect() reuses its slot and needs
    // no free one.
    demand(effect && effect->nSerial == request.nSerial && !isRunning(*effect, player.service.now()));
    payFor(player, goods.dwExtensionType, goods.ExtensionPrice());
    reply.nSerial = beginEffect(player, goods).nSerial;
    tellCurrencies(player, reply);
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_BUY, 0);
}
