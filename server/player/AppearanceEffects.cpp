/*
 * Manages the appearance effects in a player's record: starting them, checking their time, ending
 * them and adding up their abilities. An effect that ends stays in its slot with its time cleared,
 * so it is still owned and can be started again. Changes of time are followed by an ability
 * update, because running and ended effects give different abilities.
 */
#include "server/player/AppearanceEffects.h"

#include "net/protocol/packets/Items.h"
#include "player/Dates.h"
#include "player/Effects.h"
#include "player/Presets.h"
#include "server/net/Answer.h"
#include "server/world/Zone.h"
#include "tables/rows/ShopRows.h"

using namespace server;

// A date of 0 means that the effect has been ended. At the exact moment of expiry, it no longer
// runs.
bool server::isRunning(const _EFFECT_DATA& effect, DateTime now)
{
    return effect.DateTime.nDate != 0 && GetDateTime(effect.DateTime) > now;
}

_ABILITY_INFO server::abilitiesOfEffects(const Player& player)
{
    TableManager& tables = player.service.tables;
    _ABILITY_INFO all;
    for (const _EFFECT_DATA& effect : player.record.Effect) {
        const auto* const goods = effect.nEffectID ? tables.mTableEffectGoods.Find(effect.nEffectID) : nullptr;
        if (!goods) continue;
        // dwAbility_01 applies while the effect runs, dwAbility_02 after its end. Whether the
        // effect is worn does not matter.
        const uint32_t abilities = isRunning(effect, player.service.now()) ? goods->dwAbility_01 : goods->dwAbility_02;
        if (const auto* const row = tables.mTableEffectGoodsAbility.Find(abilities)) all.Add(row->info);
    }
    return all;
}

void server::showEffects(Player& player)
{
    player.zone().send(_PACKET_BROADCAST_UPDATE_EFFECT{.nSequenceID = player.sequence,
                                                       .nPreset = player.record.nDeckPreset,
                                                       .EffectData = player.creature().EffectData});
}

void server::endEffects(Player& player)
{
    const DateTime now = player.service.now();
    bool hasEnded = false, wasWorn = false;
    for (_EFFECT_DATA& effect : player.record.Effect) {
        // Skipping effects that were already ended makes each expiry cause only one ability
        // update, however often this is called.
        if (effect.DateTime.nDate == 0 || isRunning(effect, now)) continue;
        effect.DateTime = {}; // marks it as ended
        hasEnded = true;
    }
    // Checks the worn effects independently of the loop above, since that one finds an expiry only
    // once. A preset that was not current at that time is thus cleaned by the first call after the
    // player switches to it. Serials of effects no longer owned are removed too.
    for (int32_t& serial : CurrentDeck(player.record).nEquipEffect) {
        const _EFFECT_DATA* const worn = serial ? GetEffect_Serial(player.record, serial) : nullptr;
        if (serial == 0 || (worn && isRunning(*worn, now))) continue;
        serial = 0;
        wasWorn = true;
    }
    if (wasWorn) showEffects(player);
    if (hasEnded) player.broadcastAbilityUpdate(true);
}

_EFFECT_DATA& server::beginEffect(Player& player, const _TABLE_EFFECTGOODS& goods)
{
    const auto id = static_cast<int32_t>(goods.dwID);
    _EFFECT_DATA* effect = GetEffect_ID(player.record, id);
    // A slot with id 0 is free. An owned effect is looked up first, so that it keeps its slot and
    // serial.
    if (!effect) effect = GetEffect_ID(player.record, 0);
    if (!effect) throw Refusal{ErrorCode::ERROR_MAX_EFFECT};
    if (effect->nEffectID == 0) *effect = {.nSerial = ++player.record.nSerial, .nEffectID = id};
    // The time counts from now and replaces the old one; time that was left is not added.
    SetDateTime(effect->DateTime, player.service.now() + TimeSpan::seconds(goods.dwTime));
    player.broadcastAbilityUpdate(true);
    return *effect;
}

const _TABLE_EFFECTGOODS& server::runningEffect(Player& player, int32_t serial)
{
    const _EFFECT_DATA* const effect = serial ? GetEffect_Serial(player.record, serial) : nullptr;
    demand(effect);
    if (!isRunning(*effect, player.service.now())) throw Refusal{ErrorCode::ERROR_EXPIRATION_OVER};
    return found(player.service.tables.mTableEffectGoods.Find(effect->nEffectID));
}
