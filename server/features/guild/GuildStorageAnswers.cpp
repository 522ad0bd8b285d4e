// Guild storage: purchases, and rewards for members.

#include "server/features/guild/GuildStorage.h"

#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Manor.h"
#include "server/features/guild/Guilds.h"
#include "server/features/items/Rewards.h"
#include "server/features/quests/Quests.h"
#include "server/features/shop/Shop.h"
#include "server/net/Answer.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"

#include <map>
#include <ranges>

using namespace server;

ANSWER(_PACKET_REQUEST_BUY_MUNPA_ITEM, _PACKET_RESPONSE_BUY_MUNPA_ITEM)
{
    constexpr int32_t forMaster = 1, intoStorage = 2;
    const auto [guild, own] = Membership::ofMember(player);
    const _TABLE_GUILD_STORE& goods = found(player.service.tables.mTableGuildStore.Find(request.nShopID));
    // One purchase per request. The number of items comes from dwBuyCount in the table row.
    demand(request.nCount == 1);
    if (guild.level < goods.dwMunpaLV) throw Refusal{ErrorCode::ERROR_NEED_MUNPALEVEL};
    // Called for its check only; the result is not needed.
    if (goods.dwBuyer == forMaster) Membership::inMastersPlace(player);
    GuildStorage& storage = GuildStorage::of(player.service, guild);
    // The items are added before the payment, so that a full storage refuses the purchase before
    // it costs anything. This copy undoes the addition if the payment fails.
    const GuildStorage before = storage;
    if (goods.dwToSend == intoStorage)
        storage.add(player, goods.dwItemID, goods.dwBuyCount,
                    eMUNPA_STORAGE_GET_STRING::eMUNPA_STORAGE_GET_STRING_SHOP);
    Shop shop(player);
    try {
        reply.ItemData = shop.buy(goodsOf(goods), 1).item;
    } catch (...) {
        // Restores the items, the log and the last serial together, then passes the original
        // exception on. For goods that do not go into the storage, this changes nothing.
        storage = before;
        throw;
    }
    shop.tell(reply);
    reply.nShopID = request.nShopID;
    reply.MunpaStorage = storage.record(player.service);
    player.tellCurrencies(); // the reply has no guild coins
    // Reached only after a successful purchase, so refused ones do not count for quests.
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_BUY, 0);
}

ANSWER(_PACKET_REQUEST_MUNPA_STORAGE_INFO, _PACKET_RESPONSE_MUNPA_STORAGE_INFO)
{
    reply.MunpaStorage = GuildStorage::of(player.service, Membership::ofMember(player).guild).record(player.service);
}

/// Returns the log of the guild's storage, the latest entry first. The request's "count" limits the number of entries of each
/// type.
WEB_ANSWER(munpastoragelog)
{
    const Guild& guild = Guilds::of(service).getOwn(service, call, request);
    Json rows = Json::array();
    std::map<int32_t, int64_t> counts;
    // A new type starts at 0 in the map. With a "count" of 2, the two latest entries of each type
    // are returned, because the log is read from its end.
    for (const MunpaStorageLog& entry : std::views::reverse(GuildStorage::of(service, guild).log))
        if (++counts[entry.type] <= request["count"].toInt()) rows.add(toJson(entry));
    reply.set("log", rows);
}

/// Gives items from the guild's storage to a member, who may be offline. Sends them by mail if the member's inventory has no
/// room.
ANSWER(_PACKET_REQUEST_MUNPA_REWARD_ITEM, _PACKET_RESPONSE_MUNPA_REWARD_ITEM)
{
    constexpr int32_t needsNothing = -21035;
    GameService& service = player.service;
    Guild& guild = Membership::inMastersPlace(player).guild;
    Guild::Member* const member = guild.find(static_cast<uint32_t>(request.nRewardPlayerID));
    // The list of members also holds applicants, so finding an entry is not enough.
    if (!member || !member->isMember()) throw Refusal{memberIsGone};
    if (member->isVillager()) throw Refusal{needsNothing};
    demand(found(service.tables.mTableItem.Find(request.nItemID)).dwagitreward == 1);
    // Has to run before the comparison below. Otherwise the rewards of a past week would still
    // count against the member.
    renewRewards(service, guild);
    // The guild's level sets the weekly limit. std::cmp_greater_equal compares the values
    // correctly even if their types differ in sign.
    if (std::cmp_greater_equal(member->rewards, found(service.tables.mTableGuild.Find(guild.level)).dwReward))
        throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE};
    GuildStorage& storage = GuildStorage::of(service, guild);
    const auto stack = std::ranges::find(storage.items, request.nSerial, &_MUNPA_STORAGE_ITEM::nSerial);
    if (stack == storage.items.end()) throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE};
    // take() looks only at the serial and the count. This check ties the stack to the item id that
    // was tested for being a permitted reward above and that is paid out below.
    demand(stack->nItemID == request.nItemID);

    Player& receiver = *service.player(member->player);
    // Throws if the count is below 1 or larger than the stack. As it comes before the counter and
    // the payout, a refused request neither uses up a reward nor hands out items.
    storage.take(request.nSerial, request.nCount, member->player, receiver.record.szNickName.str(), service.now());
    // Counts gifts, not items: five items given in one request are one reward.
    ++member->rewards;
    payOutOrMail(receiver, {{request.nItemID, request.nCount}}, guild.name);
    guild.tell(receiver, +eMUNPA_LOG::MUNPA_LOG_GIFT);
}
