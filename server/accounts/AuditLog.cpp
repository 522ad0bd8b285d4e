/*
 * Writes lines about players to the log and keeps floods from filling it. Events of a player pass
 * a limiter for the account, and those over the limit go to countAs(), which also serves count().
 * There, floods_ holds a counter per source and kind of event; the first line appears when the
 * counter reaches its threshold. update() calls sumUp() about once a minute to report how logged
 * floods went on, and to drop the quiet ones.
 */
#include "server/accounts/AuditLog.h"

#include "engine/Log.h"
#include "engine/Time.h"
#include "player/Presets.h"
#include "server/accounts/Names.h"
#include "server/GameService.h"
#include "server/player/Character.h"
#include "tables/rows/ItemRows.h"

#include <algorithm>
#include <vector>

namespace server
{
static std::string nameForLog(std::string_view name, int32_t account)
{
    return readable(name) + ", account " + std::to_string(account);
}

std::string nameForLog(const Player& player) { return nameForLog(player.record.szNickName.view(), player.account); }
std::string nameForLog(const Character& character) { return nameForLog(character.name.view(), character.account); }

void AuditLog::add(const Player& player, std::string_view event)
{
    constexpr double interval = 20;
    constexpr int32_t burst = 20;
    if (limiters_[player.account].allow(interval, burst))
        Log::information(nameForLog(player) + ": " + std::string(event));
    else
        countAs("account " + std::to_string(player.account), "many events", 1);
}

void AuditLog::addLoss(const Player& player, const _ITEM_DATA& item, std::string_view loss)
{
    const _TABLE_ITEM* const row = player.service.tables.mTableItem.Find(item.nItemID);
    const bool isEquipment = !row || row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP || // null: removed from the tables
                             row->dwItemType == eITEMTYPE::ITEMTYPE_COSTUME;
    // A missing row counts as equipment but has no grade, so such an item is logged only if it is
    // improved. A known piece of grade 2 is logged even without improvement.
    if (!isEquipment || !(IsImproved(item) || (row && row->dwGrade > 1))) return;
    constexpr double interval = 20;
    constexpr int32_t burst = 250; // a full inventory
    if (lossLimiters_[player.account].allow(interval, burst))
        Log::information(nameForLog(player) + ": " + std::string(loss) + " item " + std::to_string(item.nItemID) +
                         ", level " + std::to_string(item.nLevel));
    else
        countAs("account " + std::to_string(player.account), "many lost items", 1);
}

void AuditLog::addByHost(const Character& character, std::string_view event)
{
    Log::information(nameForLog(character) + ": " + std::string(event) + " by the host");
}

void AuditLog::count(const std::string& from, std::string_view events, int32_t least)
{
    countAs(from.empty() ? "this machine, or a tunnel" : from, events, least);
}

void AuditLog::countAs(const std::string& source, std::string_view events, int32_t least)
{
    constexpr size_t mostSources = 10'000; // limits the memory
    std::string name = source + ": " + std::string(events);
    // When the map is full, new sources share one entry per kind of event. Sources already in the
    // map keep their own.
    if (floods_.size() >= mostSources && !floods_.contains(name)) name = "other sources: " + std::string(events);
    Flood& flood = floods_[name];
    flood.least = least;
    if (++flood.count < least || flood.isLogged) return;
    // The count restarts at 0 here. With `least` 100, the 100th event writes the line, and 30
    // later ones are summed up as 30 more.
    flood = {.least = least, .isLogged = true};
    if (++newFloods_ <= mostLines) Log::information(name);
}

void AuditLog::update()
{
    constexpr double minute = 60;
    if (Time::real() < nextMinute_) return;
    nextMinute_ = Time::real() + minute;
    sumUp();
    for (auto* limiters : {&limiters_, &lossLimiters_})
        std::erase_if(*limiters, [](const auto& limiter) { return limiter.second.isIdle(); });
}

void AuditLog::sumUp()
{
    newFloods_ = 0;
    // Must run before the counts are reset: an entry stays only if it was logged and has reached
    // its threshold again since then.
    std::erase_if(floods_,
                  [](const auto& flood) { return !flood.second.isLogged || flood.second.count < flood.second.least; });
    std::vector<std::pair<int32_t, std::string>> counts;
    for (auto& [name, flood] : floods_) counts.emplace_back(std::exchange(flood.count, 0), name);
    // Largest counts first, so that the cut to mostLines keeps the biggest floods.
    std::ranges::sort(counts, std::greater());
    if (counts.size() > mostLines) counts.resize(mostLines);
    for (const auto& [count, name] : counts)
        Log::information(name + " (" + std::to_string(count) + " more within a minute)");
}
} // namespace server
