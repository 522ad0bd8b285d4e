/*
 * Keeps the shared items of each guild as stacks, which are identified by a serial number. Callers
 * get the storage from of() and change it through add(), take() and use(); the first two also log
 * the change through write(), while use() leaves no entry. record() turns the stacks into the
 * fixed-size form for clients. renewRewards() resets the members' reward counters, using the week
 * saved in the storage to notice that a new one has begun.
 */
#include "server/features/guild/GuildStorage.h"

#include "server/features/guild/Guilds.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"
#include "tables/rows/ItemRows.h"

namespace server
{
GuildStorage& GuildStorage::of(const GameService& service, const Guild& guild)
{
    auto& storages = Guilds::of(service).storages;
    const auto known = std::ranges::find(storages, guild.id, &GuildStorage::guild);
    return known != storages.end() ? *known : storages.emplace_back(GuildStorage{.guild = guild.id});
}

// The fixed array is large enough because add() opens no stack beyond its size. Omitted items stay
// in the storage and are only left out of the record.
_MUNPA_STORAGE GuildStorage::record(GameService& service) const
{
    _MUNPA_STORAGE record{.dwMunpaID = guild};
    std::ranges::copy_if(items, record.ItemData.begin(), [&](const _MUNPA_STORAGE_ITEM& stack) {
        return service.tables.mTableItem.Find(stack.nItemID);
    });
    return record;
}

void GuildStorage::add(const Player& player, int32_t item, int32_t count, eMUNPA_STORAGE_GET_STRING from)
{
    const auto most = static_cast<int32_t>(found(player.service.tables.mTableItem.Find(item)).dwMaxOverlapCount);
    // The whole count has to fit into one stack and is never split. With a limit of 100 and 30
    // items to add, a stack of 70 takes them, but a stack of 71 does not.
    const auto place = std::ranges::find_if(
        items, [&](const auto& stack) { return stack.nItemID == item && stack.nCount <= most - count; });
    if (place != items.end())
        place->nCount += count;
    else if (items.size() < _MUNPA_STORAGE().ItemData.size())
        items.push_back({.nItemID = item, .nCount = count, .nSerial = ++lastSerial});
    else
        throw Refusal{ErrorCode::ERROR_MUNPA_STORAGE_FULL};
    write({.playerid = player.record.dwPlayerID,
           .nickname = player.record.szNickName.str(),
           .type = +eMUNPA_STORAGE_LOG::eMUNPA_STORAGE_LOG_GET,
           .getstring = +from,
           .itemid = item,
           .count = count,
           .logtime = player.service.now()});
}

void GuildStorage::take(int32_t serial, int32_t count, uint32_t receiver, const std::string& name, DateTime now)
{
    const auto stack = std::ranges::find(items, serial, &_MUNPA_STORAGE_ITEM::nSerial);
    // All checks come before the first change. A negative count would otherwise enlarge the stack.
    if (stack == items.end() || count < 1 || stack->nCount < count) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    // Logged first, because the entry reads the item id from the stack, which may be erased below.
    write({.playerid = receiver,
           .nickname = name,
           .type = +eMUNPA_STORAGE_LOG::eMUNPA_STORAGE_LOG_REWARD,
           .itemid = stack->nItemID,
           .count = count,
           .logtime = now});
    stack->nCount -= count;
    if (stack->nCount == 0) items.erase(stack);
}

void GuildStorage::use(int32_t item, int32_t count)
{
    for (_MUNPA_STORAGE_ITEM& stack : items)
        if (stack.nItemID == item) {
            // Takes from the stacks in order. Using 8 from stacks of 5 and 10 takes 5 and then 3,
            // which leaves 0 and 7. Emptied stacks are erased after the loop, since erasing inside
            // it would invalidate the iteration.
            const int32_t used = std::min(stack.nCount, count);
            stack.nCount -= used;
            count -= used;
        }
    if (count > 0) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    std::erase_if(items, [](const _MUNPA_STORAGE_ITEM& stack) { return stack.nCount == 0; });
}

void GuildStorage::write(MunpaStorageLog entry)
{
    constexpr ptrdiff_t remembered = 100; // entries of each type
    entry.munpaid = guild;
    log.push_back(std::move(entry));
    // The type is read from the stored entry, because `entry` has been moved from. Limiting each
    // type separately keeps frequent additions from pushing out the gifts.
    keepLast(remembered, log, [type = log.back().type](const MunpaStorageLog& other) { return other.type == type; });
}

void renewRewards(const GameService& service, Guild& guild)
{
    // Weeks begin on Sunday, which is day 0. On a Wednesday (3), three days are subtracted.
    const DateTime today = service.now().date(), week = today - TimeSpan::days(today.dayOfWeek());
    GuildStorage& storage = GuildStorage::of(service, guild);
    if (storage.week == week) return;
    storage.week = week;
    for (Guild::Member& member : guild.members) member.rewards = 0;
}
} // namespace server
