/*
 * Advances a player's achievements along their chains, and pays for finished steps. Each slot of
 * the player record has the current step of a chain; id 0 means free. Progress comes in two ways:
 * count() adds up events, and check() measures values such as the level, while reached() decides
 * which way applies to a condition. Both end in reach(), which makes the reward claimable.
 * reward() then pays, replaces the step by the next one and adds points, from which the grade
 * follows.
 */
#include "server/features/growth/Achievements.h"

#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/Dates.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "server/GameService.h"
#include "server/player/Periods.h"
#include "tables/rows/GrowthRows.h"

#include <algorithm>
#include <set>

namespace server
{
using enum eACHIEVESTATE;

namespace
{
/// Returns the player's current value for the condition `what` (an eQUESTTRIGGER), such as the level. Empty for conditions that
/// count events instead.
std::optional<int32_t> reached(const Player& player, int32_t what)
{
    // Folds `measure` over the items of the current deck, starting from 0. Empty slots and serials
    // without an item are skipped.
    const auto worn = [&](auto measure) {
        int32_t all = 0;
        for (const int32_t serial : CurrentDeck(player.record).nEquipItem)
            if (const auto item = serial ? GetItemData(player.record, serial) : nullptr) all = measure(all, *item);
        return all;
    };
    switch (static_cast<eQUESTTRIGGER>(what)) {
    case eQUESTTRIGGER::QUESTTRIGGER_LEVELUP_PC: return player.record.nPoint[+ePOINT::LEVEL];
    // The number of items worn.
    case eQUESTTRIGGER::QUESTTRIGGER_GET_ITEM_EQUIPSLOT:
        return worn([](int32_t all, const _ITEM_DATA&) { return all + 1; });
    // The highest enchantment, not the sum: +3, +7 and +5 give 7.
    case eQUESTTRIGGER::QUESTTRIGGER_ITEM_ENCHANT:
        return worn([](int32_t all, const _ITEM_DATA& item) { return std::max(all, item.nEnchant); });
    default: return std::nullopt;
    }
}

_ACHIEVE_DATA at(const _TABLE_Achieve& row, int32_t count)
{
    // The state follows from the count alone: with a goal of 10, a count of 9 is in progress and
    // 10 is claimable. The count is not limited to the goal.
    return {.nAchieveID = static_cast<int32_t>(row.dwID),
            .eAchieveState = count < row.dwAchieveClearCount_1 ? ACHIEVESTATE_REGIST : ACHIEVESTATE_REWARD,
            .nCount = count};
}

/// Whether the player's achievements include a step after `step` in its chain. The chain may be circular.
bool isFurther(TableManager& tables, std::span<const _ACHIEVE_DATA> achievements, const _TABLE_Achieve& step)
{
    // Contains the visited ids, beginning with the step itself. In a circle 3, 4, 3 the second
    // insertion of 3 fails, which ends the loop, so a step never counts as its own successor.
    std::set<int32_t> passed{static_cast<int32_t>(step.dwID)};
    for (int32_t next = step.dwAchieveNextID; next != 0 && passed.insert(next).second;) {
        if (std::ranges::count(achievements, next, &_ACHIEVE_DATA::nAchieveID) > 0) return true;
        const _TABLE_Achieve* const row = tables.mTableAchieve.Find(next);
        next = row ? row->dwAchieveNextID : 0;
    }
    return false;
}

/// Returns the highest achievement grade for these points.
int32_t gradeFor(TableManager& tables, int32_t points)
{
    int32_t grade = 0;
    // A grade is reached when the points are at least its dwAchieveExp_Max: with limits of 100 and
    // 300, 250 points give the grade of the first. Below all limits the result is 0. Row order
    // does not matter.
    for (const _TABLE_AchieveGrade* row : tables.Query("dwID != 0", tables.mTableAchieveGrade))
        if (std::cmp_less_equal(row->dwAchieveExp_Max, points)) grade = std::max<int32_t>(grade, row->dwID);
    return grade;
}
} // namespace

void Achievements::renew()
{
    if (!waitsForGift())
        player_.record.DateTime[+eDATETIME::DATETIME_ACHIEVE] = {}; // clients show the reward by this date
    TableManager& tables = player_.service.tables;
    auto& achievements = player_.record.AchieveData;
    // Compares groups and not ids, because a chain that has advanced is known by a later step.
    // Otherwise the loop below would start it again.
    const auto isOf = [&](int32_t group) {
        return [&tables, group](const _ACHIEVE_DATA& known) {
            const _TABLE_Achieve* const row = known.nAchieveID ? tables.mTableAchieve.Find(known.nAchieveID) : nullptr;
            return row && row->dwAchieveGroup == group;
        };
    };
    for (const _TABLE_Achieve* row : tables.Query("dwStartAchieve = 1", tables.mTableAchieve)) {
        if (std::ranges::any_of(achievements, isOf(row->dwAchieveGroup))) continue;
        // If all slots are taken, the chain is left out until a later call finds a free one.
        const auto place = std::ranges::find(achievements, 0, &_ACHIEVE_DATA::nAchieveID);
        if (place != achievements.end()) *place = at(*row, 0);
    }
    // Steps and titles may have been added to a completed chain.
    const auto before = achievements;
    // isFurther() gets the copy `before`, because this loop replaces slots while it runs.
    for (_ACHIEVE_DATA& known : achievements) {
        const auto* const row = tables.mTableAchieve.Find(known.nAchieveID);
        if (!row || known.eAchieveState != ACHIEVESTATE_COMPLETE) continue;
        const auto* const next = row->dwAchieveNextID ? tables.mTableAchieve.Find(row->dwAchieveNextID) : nullptr;
        // At the end of a chain only titles can be missing. If a next step exists and no later
        // step is known, the slot continues with it and takes over the count where follow() allows
        // it. Otherwise the slot is freed.
        if (!next)
            earnTitles(row->dwAchieveGroup);
        else if (!isFurther(tables, before, *row))
            known = follow(*row, *next, known.nCount);
        else
            known = {}; // the player already has a later step
    }
    // Clients stop reading at the first free slot.
    std::ranges::stable_partition(achievements, [](const _ACHIEVE_DATA& known) { return known.nAchieveID != 0; });
    // Calculated anew from the points, so that changed limits in the table take effect.
    player_.point(ePOINT::ACHIEVEGRADE) = gradeFor(tables, player_.point(ePOINT::ACHIEVEPOINT));
    // New chains started with a count of 0 above. check() raises the measured ones to the player's
    // present values at once.
    check();
}

// ---- Progress

void Achievements::count(eQUESTTRIGGER what, int32_t value, int32_t times)
{
    // Without this, conditions such as the level would be counted as events in addition to being
    // measured.
    if (reached(player_, +what)) return; // measured by check()
    for (_ACHIEVE_DATA& achievement : player_.record.AchieveData) {
        const auto* const row = player_.service.tables.mTableAchieve.Find(achievement.nAchieveID);
        if (row && row->dwAchieveClearType_1 == +what && row->dwAchieveValue_1 == value)
            reach(achievement, *row, achievement.nCount + times);
    }
}

void Achievements::check()
{
    for (_ACHIEVE_DATA& achievement : player_.record.AchieveData)
        if (const auto* const row = player_.service.tables.mTableAchieve.Find(achievement.nAchieveID))
            if (const auto count = reached(player_, row->dwAchieveClearType_1)) reach(achievement, *row, *count);
}

/// Raises the count of an achievement to `count`. Also counts while the reward is pending, since the next step of the chain may
/// keep the count. Does nothing if the chain is completed.
void Achievements::reach(_ACHIEVE_DATA& achievement, const _TABLE_Achieve& row, int32_t count)
{
    // The count only rises: a player who wore five items and takes off two keeps a count of 5, and
    // clients get no update.
    if (achievement.eAchieveState == ACHIEVESTATE_COMPLETE || count <= achievement.nCount) return;
    // at() derives the state again, so this is where a step becomes claimable.
    achievement = at(row, count);
    player_.send(_PACKET_BROADCAST_ACHIEVE_UPDATE{.AchieveData = achievement});
}

// ---- Requests of the player

_ACHIEVE_DATA Achievements::reward(int32_t id)
{
    TableManager& tables = player_.service.tables;
    const auto achievement = std::ranges::find(player_.record.AchieveData, id, &_ACHIEVE_DATA::nAchieveID);
    const _TABLE_Achieve* const row = id ? tables.mTableAchieve.Find(id) : nullptr;
    // Id 0 would find a free slot, but it has no row and is refused here.
    if (!row || achievement == player_.record.AchieveData.end() || achievement->eAchieveState != ACHIEVESTATE_REWARD)
        throw Refusal{ErrorCode::ERROR_CONDITION};
    // Paid first: if this throws, the step remains claimable, and neither the points nor the chain
    // have moved.
    payOut(player_, std::array{Reward{row->dwCompensationReward_1, row->dwCompensationCount_1},
                               Reward{row->dwCompensationReward_2, row->dwCompensationCount_2}});

    ++player_.record.HonorData.nAchievementcount;
    const _TABLE_Achieve* const next = row->dwAchieveNextID ? tables.mTableAchieve.Find(row->dwAchieveNextID) : nullptr;
    if (next) {
        *achievement = follow(*row, *next, achievement->nCount);
    } else {
        // The slot is kept as completed, so that renew() does not start the chain again and can
        // add steps or titles later.
        achievement->eAchieveState = ACHIEVESTATE_COMPLETE;
        earnTitles(row->dwAchieveGroup);
    }
    const _ACHIEVE_DATA follows = next ? *achievement : _ACHIEVE_DATA();
    addPoints(row->dwAchieveClearPoint);
    return follows;
}

_ACHIEVE_DATA Achievements::follow(const _TABLE_Achieve& row, const _TABLE_Achieve& next, int32_t count) const
{
    // Steps with the same condition and value continue the count: after a goal of 10 reached with
    // 12, a next goal of 30 starts at 12. For a different condition, the count starts from the
    // measured value, or from 0 if events are counted. The new step may be claimable immediately.
    const bool asksForMore =
        next.dwAchieveClearType_1 == row.dwAchieveClearType_1 && next.dwAchieveValue_1 == row.dwAchieveValue_1;
    return at(next, asksForMore ? count : reached(player_, next.dwAchieveClearType_1).value_or(0));
}

void Achievements::addPoints(int32_t points)
{
    int32_t& all = player_.point(ePOINT::ACHIEVEPOINT);
    all += points;
    const int32_t grade = gradeFor(player_.service.tables, all);
    // Stores the new grade and compares it with the old one. Other players and the abilities are
    // only updated if the grade has changed.
    if (std::exchange(player_.point(ePOINT::ACHIEVEGRADE), grade) == grade) return;
    player_.broadcastUpdate();
    player_.send(_PACKET_SEND_ABILITY_UPDATE{.fAbility = player_.record.fAbility});
}

/// Awards the titles for completing a chain.
void Achievements::earnTitles(int32_t group)
{
    TableManager& tables = player_.service.tables;
    // renew() comes here again for chains that are already finished, hence the test before each
    // title.
    for (const _TABLE_TITLE* row : tables.Query("dwMoveTarget = {0}", tables.mTableTitle, group))
        if (player_.canEarnTitle(row->dwID)) player_.earnTitle(row->dwID);
}

bool Achievements::waitsForGift() const
{
    const _DATETIME& next = player_.record.DateTime[+eDATETIME::DATETIME_ACHIEVE];
    // Date 0 means that no claim is on record, so there is nothing to wait for.
    return next.nDate != 0 && goesOn(player_.service.now(), GetDateTime(next), TimeSpan::days(1));
}

_DATETIME Achievements::rewardDaily()
{
    const DateTime now = player_.service.now();
    _DATETIME& next = player_.record.DateTime[+eDATETIME::DATETIME_ACHIEVE];
    if (waitsForGift()) throw Refusal{ErrorCode::ERROR_ALEADY_REWARD};
    // Players without a grade get the reward of the first one.
    const int32_t grade = std::max(player_.point(ePOINT::ACHIEVEGRADE), 1);
    const _TABLE_AchieveGrade* const row = player_.service.tables.mTableAchieveGrade.Find(grade);
    if (!row) throw Refusal{ErrorCode::ERROR_TABLE};
    // The table has unsigned columns, while Reward takes signed numbers.
    const auto reward = [](uint32_t item, uint32_t count) {
        return Reward{static_cast<int32_t>(item), static_cast<int32_t>(count)};
    };
    payOut(player_, std::array{reward(row->dwAchieveReward_1, row->dwAchieveRewardCount_1),
                               reward(row->dwAchieveReward_2, row->dwAchieveRewardCount_2)});
    // date() drops the time, so the next claim is dated to the start of tomorrow: one made on 5
    // March at 18:00 gives 6 March, 0:00. Set after the payment, so a refusal does not use up the
    // day.
    SetDateTime(next, now.date() + TimeSpan::days(1));
    return next;
}
} // namespace server
