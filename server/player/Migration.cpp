#include "server/player/Migration.h"

#include "player/UserItems.h"
#include "server/features/arena/Arenas.h"
#include "server/player/Abilities.h"
#include "server/player/Player.h"

#include <cstring>

namespace server
{
namespace
{
/// Migration: earlier versions gave arena coins as items. Converts them into points.
void changeArenaCoins(Player& player)
{
    constexpr int32_t coin = 38;
    int32_t& purse = player.point(ePOINT::ARENAPOINT);
    for (auto* const place : {&player.record.ItemData, &player.record.StorageData})
        for (_ITEM_DATA& item : *place)
            if (item.nItemID == coin) AddPoint(purse, std::exchange(item, {}).nCount);
    std::erase_if(player.mails, [&](const MailData& mail) {
        if (mail.itemid == coin) AddPoint(purse, mail.count);
        return mail.itemid == coin;
    });
}

/// Migration: in earlier versions, lanterns had no period of use and could not be equipped. Starts their period.
void lightLanterns(Player& player)
{
    for (auto* const place : {&player.record.ItemData, &player.record.StorageData})
        for (_ITEM_DATA& item : *place) player.startPeriod(item);
}

/// Migration: removes records of zones that are not arenas from ArenaData, where earlier versions saved them. Also removes a
/// seventh record, which was written past the end of the array and has overwritten the first purchases.
void forgetOtherArenas(_USER_DATA& record)
{
    for (_ARENA_DATA& arena : record.ArenaData)
        if (!isArena(static_cast<eZONETYPE>(arena.nArenaType))) arena = {};
    _ARENA_DATA seventh;
    std::memcpy(static_cast<void*>(&seventh), &record.ShopData, sizeof seventh);
    if (seventh.nPlayerID != record.dwPlayerID || seventh.nArenaID != seventh.nArenaType) return;
    std::fill_n(record.ShopData.begin(), 7, _SHOP_DATA()); // the overwritten part
}
} // namespace

void migrate(Player& player, int32_t version)
{
    forgetOtherArenas(player.record);
    if (version < 4 && player.record.nArenaDeckPreset == 0)
        player.record.nArenaDeckPreset = noPreset; // the usual value
    int32_t& seasonPoints = player.point(ePOINT::SEASONPASS);
    const auto multiplySeasonPoints = [&] { AddPoint(seasonPoints, int64_t(9) * seasonPoints); };
    if (version < 6) multiplySeasonPoints(); // season steps need ten times as many points since then
    if (version >= 1) return;
    // Season steps had once before become ten times as expensive, shortly before versions were numbered. Records of players who
    // began after that look like older ones, and gain some points.
    multiplySeasonPoints();
    if (player.record.nBuySlot[+eBUYSLOT::BUYSLOT_INVENTORY] < openedPlaces[0]) player.record.nBuySlot = openedPlaces;
    changeArenaCoins(player);
    lightLanterns(player);
}
} // namespace server
