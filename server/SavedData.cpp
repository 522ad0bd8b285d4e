#include "server/SavedData.h"

#include "engine/Files.h"
#include "engine/Gzip.h"
#include "player/UserItems.h"
#include "server/Player.h"

#include <stdexcept>

namespace server
{
namespace
{
/// The team arena gave them as things, which its shop does not take.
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

/// They had no time, and nobody could wear them.
void lightLanterns(Player& player)
{
    for (auto* const place : {&player.record.ItemData, &player.record.StorageData})
        for (_ITEM_DATA& item : *place)
            if (item.dtExpireTime.nDate == 0) player.startPeriod(item);
}
} // namespace

Json readSaved(const std::filesystem::path& data)
{
    const auto file = data / "players";
    if (!exists(file)) return {};
    try {
        const std::string bytes = gunzip(readFile(file));
        Json saved = Json::parseBson({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
        if (saved["version"].toInt() > dataVersion)
            throw std::runtime_error("a later version of the game has saved it. It stays as it is: play with that "
                                     "version, or with another folder (--data).");
        return saved;
    } catch (const std::exception& error) { // going on without them would overwrite them
        throw std::runtime_error(file.string() + " cannot be read: " + error.what());
    }
}

void bringUpToDate(Player& player, int32_t version)
{
    if (version >= 1) return;
    // Each step takes ten times as many. That began in the last version without a number: who started only then gets some
    // for nothing, since the record does not tell him from the others.
    int32_t& seasonPoints = player.point(ePOINT::SEASONPASS);
    AddPoint(seasonPoints, int64_t(9) * seasonPoints);
    if (player.record.nBuySlot[+eBUYSLOT::BUYSLOT_INVENTORY] < openedPlaces[0]) player.record.nBuySlot = openedPlaces;
    changeArenaCoins(player);
    lightLanterns(player);
}
} // namespace server
