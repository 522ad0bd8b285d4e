/*
 * Decides whether a player may enter a dungeon and keeps the daily use in the player's record. The
 * dungeon entered and the first one of its group both get an entry; in() reads the group's entry,
 * and change() writes to all existing entries of the group, which keeps them equal. There are two
 * kinds of limits: nClearCount counts visits, nClearTime counts seconds or gathered items.
 * openOrClose() translates the second kind into the first, so that isUsedUp() can answer for both.
 * enter() has to come before countClear() and use(), since change() creates no entries.
 */
#include "server/world/Dungeons.h"

#include "net/protocol/packets/World.h"
#include "server/features/guild/GuildDungeon.h"
#include "server/features/quests/Quests.h"
#include "server/GameService.h"
#include "server/world/GiantsGrave.h"
#include "server/world/HuntingGround.h"
#include "server/world/Tower.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>

namespace server
{
using enum eZONETYPE;

namespace
{
/// Returns the id of the group's first dungeon, or the dungeon's own id if it has no group.
int32_t groupOf(const _TABLE_ZONE& dungeon) { return dungeon.dw_Group ? dungeon.dw_Group : dungeon.dwID; }

bool isForGuild(const _TABLE_ZONE& dungeon) { return dungeon.dwZoneType == ZONETYPE_MUNPA_DUNGEON; }

// In these dungeons nClearTime counts seconds and dwPlayTime is the daily allowance.
bool isTimed(const _TABLE_ZONE& dungeon)
{
    return dungeon.dwZoneType == ZONETYPE_ELITE_DUNGEON || dungeon.dwZoneType == ZONETYPE_SKULL_DUNGEON ||
           isForGuild(dungeon);
}

bool givesMore(const _TABLE_AURA& aura)
{
    constexpr int32_t moreToGather = 713;
    return std::cmp_equal(aura.dwType, moreToGather);
}

/// Returns the daily limit for the player's nClearCount in the dungeon. 0: no such limit.
int32_t entries(const _TABLE_ZONE& dungeon)
{
    if (isForGuild(dungeon)) return 0; // each opening has another boss
    // For timed dungeons the 1 serves as a flag: openOrClose() sets nClearCount to it once the
    // time is used up.
    return isTimed(dungeon) ? 1 : dungeon.dwClearnumber;
}

/// Returns the quest trigger for clearing this kind of dungeon.
eQUESTTRIGGER clearOf(const _TABLE_ZONE& dungeon)
{
    using enum eQUESTTRIGGER;
    switch (dungeon.dwZoneType) {
    case ZONETYPE_SCHEDULE_DUNGEON: return QUESTTRIGGER_CLEAR_DUNGEON_SCHEDULE;
    case ZONETYPE_EXP_DUNGEON: return QUESTTRIGGER_CLEAR_DUNGEON_EXP;
    case ZONETYPE_GOLD_DUNGEON: return QUESTTRIGGER_CLEAR_DUNGEON_GOLD;
    case ZONETYPE_ENDLESS_DUNGEON: return QUESTTRIGGER_CLEAR_DUNGEON_ENDLESS;
    case ZONETYPE_PARTY_DUNGEON: return QUESTTRIGGER_CLEAR_PARTY_DUNGEON;
    case ZONETYPE_PARTY_RAID_DUNGEON: return QUESTTRIGGER_CLEAR_PARTY_RAID_DUNGEON;
    case ZONETYPE_PARTY_DEFENCE_DUNGEON: return QUESTTRIGGER_CLEAR_PARTY_DEFENCE_DUNGEON;
    case ZONETYPE_PARTY_OFFENCE_DUNGEON: return QUESTTRIGGER_CLEAR_PARTY_OFFENCE_DUNGEON;
    // Makes countClear() count the victory for the honor record itself.
    default: return QUESTTRIGGER_NONE;
    }
}

// Looks for exactly this id. For the shared limits, pass the id of the group.
const _DUNGEON_DATA* find(const Player& player, int32_t dungeon)
{
    for (const _DUNGEON_DATA& record : player.record.DungeonData)
        if (record.nDungeonID == dungeon) return &record;
    return nullptr;
}
} // namespace

// Arenas, battles and guild towns count as dungeons, too.
bool isDungeon(const _TABLE_ZONE& zone) { return zone.dwZoneType != ZONETYPE_FIELD; }

// ---- Entries

void Dungeons::checkEntry(const _TABLE_ZONE& dungeon) const
{
    const GameService& service = player_.service;
    if (player_.record.nPoint[+ePOINT::LEVEL] < dungeon.dwLevelMin) throw Refusal{ErrorCode::ERROR_INVALID_LEVEL};
    // Floors of the tower have their own conditions; of the checks here, only the level applies to
    // them.
    if (Tower::isFloor(dungeon)) return Tower(player_).checkEntry(dungeon);
    // An entry for the required dungeon proves a visit on whatever day, since startDay() keeps
    // entries. Boss dungeons also need a clear, and one that was counted since nClearCount was
    // last reset.
    if (dungeon.dw_Condition) {
        const _DUNGEON_DATA* const before = find(player_, dungeon.dw_Condition);
        if (!before || (isForBosses(dungeon.dwZoneType) && before->nClearCount == 0))
            throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    }
    // Filled by CheckEnable() and not used here. It hides the method left(), hence `this->left`
    // below.
    TimeSpan left;
    const _TABLE_SCHEDULE* const days =
        dungeon.dwScheduleId ? player_.service.tables.mTableSchedule.Find(dungeon.dwScheduleId) : nullptr;
    // A schedule id without a row counts as closed.
    if (dungeon.dwScheduleId && (!days || !days->CheckEnable(service.now(), days->dwServiceStep, left)))
        throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    if (isForGuild(dungeon)) {
        GuildDungeon::checkEntry(player_);
        // isUsedUp() is always false for guild dungeons, so their remaining time is checked here.
        if (this->left(dungeon) == 0) throw Refusal{ErrorCode::ERROR_INVALID_ZONE_ENTER};
    }
    if (dungeon.dwZoneType == ZONETYPE_VIP_DUNGEON && (!player_.prey || !HuntingGround::hasPermit(player_)))
        throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    if (isUsedUp(dungeon)) throw Refusal{ErrorCode::ERROR_INVALID_ZONE_ENTER};
    // health() first starts a new day if one is due, so yesterday's dead giant does not keep
    // players out.
    if (dungeon.dwZoneType == ZONETYPE_SKULL_DUNGEON && GiantsGrave::of(player_.service, dungeon.dwID).health() == 0)
        throw Refusal{ErrorCode::ERROR_INVALID_ZONE_ENTER};
}

void Dungeons::enter(const _TABLE_ZONE& dungeon)
{
    Quests(player_).count(eQUESTTRIGGER::QUESTTRIGGER_ENTER_DUNGEON, +dungeon.dwZoneType);
    if (Tower::isFloor(dungeon)) return;
    // A copy, because the loop may add entries to the record. Entering dungeon 103 of group 101
    // for the first time gives 103 the counts already used in the group. Without a group, both
    // passes write the same entry.
    const _DUNGEON_DATA known = in(dungeon);
    for (const int32_t id : {dungeon.dwID, server::groupOf(dungeon)}) {
        _DUNGEON_DATA& record = player_.dungeon(id);
        record = known;
        // The copy has brought along the id of the group, or 0 on the first visit.
        record.nDungeonID = id;
    }
    tell();
}

_DUNGEON_DATA Dungeons::in(const _TABLE_ZONE& dungeon) const
{
    const _DUNGEON_DATA* const record = find(player_, server::groupOf(dungeon));
    return record ? *record : _DUNGEON_DATA();
}

int32_t Dungeons::groupOf(const _DUNGEON_DATA& record) const
{
    const _TABLE_ZONE* const row =
        record.nDungeonID ? player_.service.tables.mTableZone.Find(record.nDungeonID) : nullptr;
    // 0 stands for an empty entry or a dungeon that is no longer in the table; change() then skips
    // it.
    return row ? server::groupOf(*row) : 0;
}

// Applies `change` to the existing entries of all difficulty levels. The free groupOf() needs
// `server::` here because the method of the same name hides it.
template <class Change> void Dungeons::change(const _TABLE_ZONE& dungeon, Change change)
{
    for (_DUNGEON_DATA& record : player_.record.DungeonData)
        if (groupOf(record) == server::groupOf(dungeon)) change(record);
}

void Dungeons::countClear(const _TABLE_ZONE& dungeon)
{
    if (Tower::isFloor(dungeon))
        Tower(player_).countClear(dungeon);
    else
        change(dungeon, [](_DUNGEON_DATA& record) { ++record.nClearCount; });
    Quests quests(player_);
    const eQUESTTRIGGER what = clearOf(dungeon);
    quests.count(what, 0);
    if (what == eQUESTTRIGGER::QUESTTRIGGER_NONE && !isWar(dungeon.dwZoneType))
        ++player_.record.HonorData.nDungeoncount; // counted here, since no quest does it
    quests.goOnToday();
}

bool Dungeons::isUsedUp(const _TABLE_ZONE& dungeon) const
{
    // Without the first test, a limit of 0, which means no limit, would count as reached at once.
    return entries(dungeon) && in(dungeon).nClearCount >= entries(dungeon);
}

void Dungeons::buyEntries(const _TABLE_ZONE& dungeon, ePOINT currency)
{
    const bool takesRubies = currency == ePOINT::RUBY;
    // Each currency has its own counter, maximum and price, so resets bought with one do not use
    // up those of the other.
    const auto bought = takesRubies ? &_DUNGEON_DATA::nChargeCount : &_DUNGEON_DATA::nChargeCount02;
    const _DUNGEON_DATA record = in(dungeon);
    if (!isUsedUp(dungeon)) throw Refusal{ErrorCode::ERROR_CHANGED}; // the daily reset has happened since
    if (record.*bought >= (takesRubies ? dungeon.dwreset : dungeon.dwreset02))
        throw Refusal{ErrorCode::ERROR_MAX_ROULETTE};
    // Comes after the checks and before the change: if the player cannot pay, the exception leaves
    // the record as it was.
    player_.pay(currency, takesRubies ? dungeon.dwresetCost : dungeon.dwresetCost02);
    change(dungeon, [&](_DUNGEON_DATA& each) {
        ++(each.*bought);
        // nClearTime has to be reset as well, or the next openOrClose() would close a measured
        // dungeon again.
        each.nClearCount = each.nClearTime = 0;
    });
}

void Dungeons::startDay()
{
    // The entries themselves stay, since checkEntry() takes them as proof of an earlier visit.
    for (_DUNGEON_DATA& record : player_.record.DungeonData)
        record.nClearCount = record.nClearTime = record.nChargeCount = record.nChargeCount02 = 0;
}

void Dungeons::tell() const { player_.send(_PACKET_BROADCAST_DUNGEON_INFO{.DungeonData = player_.record.DungeonData}); }

// ---- Dungeons limited by an amount

bool Dungeons::isMeasured(const _TABLE_ZONE& dungeon)
{
    return isTimed(dungeon) || dungeon.dwZoneType == ZONETYPE_COLLECT_DUNGEON;
}

int32_t Dungeons::left(const _TABLE_ZONE& dungeon) const
{
    int32_t most = isTimed(dungeon) ? dungeon.dwPlayTime : dungeon.dwClearnumber;
    for (const _AURA_DATA& aura : player_.record.AuraData) {
        const _TABLE_AURA* const row = aura.nAuraID ? player_.service.tables.mTableAura.Find(aura.nAuraID) : nullptr;
        // Auras raise the limit for items, not for seconds. With a limit of 20, an aura of 5 and
        // 18 items gathered, 7 are left.
        if (row && !isTimed(dungeon) && givesMore(*row)) most += aura.nAuraValue;
    }
    // The result would be negative if an aura ended after the player had gathered more than the
    // plain limit.
    return std::max(0, most - in(dungeon).nClearTime);
}

void Dungeons::use(const _TABLE_ZONE& dungeon)
{
    // Does not check the limit; test left() first.
    change(dungeon, [](_DUNGEON_DATA& record) { ++record.nClearTime; });
    openOrClose(dungeon);
}

void Dungeons::openOrClose(const _TABLE_ZONE& dungeon)
{
    // With a limit of 20 items, nClearCount stays 0 up to the 19th and becomes 20 with the 20th,
    // which makes isUsedUp() true.
    const int32_t clears = left(dungeon) > 0 ? 0 : entries(dungeon);
    change(dungeon, [&](_DUNGEON_DATA& record) { record.nClearCount = clears; });
}

// Call this after AuraData has changed, because left() reads it. A new aura can reopen a dungeon
// that was used up, and a lost one can close it.
void Dungeons::auraChanged(int32_t aura)
{
    auto& tables = player_.service.tables;
    const _TABLE_AURA* const row = tables.mTableAura.Find(aura);
    if (!row || !givesMore(*row)) return;
    for (const _TABLE_ZONE* valley : tables.Query("dwZoneType = {0}", tables.mTableZone, +ZONETYPE_COLLECT_DUNGEON))
        openOrClose(*valley);
    tell();
}
} // namespace server
