/*
 * Hands out presents for attendance and playing time, and exchanges rest points earned offline.
 * The slots of AttendData before ATTEND_WEEK hold the daily presents, followed by one for the week
 * and one for the month. startDay() fills them, played() makes daily ones claimable, and reward()
 * mails a claimable one and marks it complete. Rest points bypass the slots: enter() adds them and
 * restReward() spends them.
 */
#include "server/features/events/Attendance.h"

#include "engine/Time.h"
#include "net/protocol/packets/Events.h"
#include "server/features/items/Rewards.h"
#include "server/net/Answer.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/KindOfCharacter.h"
#include "tables/rows/Periods.h"

#include <algorithm>
#include <cmath>

namespace server
{
using enum eATTEND;
using enum eATTENDSTATE;
using enum eATTENDTYPE;

std::vector<const _TABLE_ATTEND*> Attendance::rows(eATTENDTYPE type) const
{
    return player_.service.tables.Query("dwAttendType = {0}", player_.service.tables.mTableAttend, +type);
}

int32_t Attendance::itemOf(const _TABLE_ATTEND& row) const
{
    const auto* const reward = player_.service.tables.mTableAttendReward.Find(row.dwCompensationReward);
    return itemFor(player_.creature(), found(reward).dwClassAttendItem);
}

// ---- Available rewards

void Attendance::enter()
{
    constexpr double most = 100, secondsForPoint = 6 * 60;
    int32_t& rest = player_.point(ePOINT::RESTTIME);
    const double away = std::max(0.0, Time::real() - player_.leftAt);
    // One point for each full six minutes, up to 100 in total. With 10 points and 3000 seconds
    // away, 3000 / 360 is rounded down to 8, which makes 18.
    rest = static_cast<int32_t>(std::min(most, rest + std::floor(away / secondsForPoint)));
}

void Attendance::startDay()
{
    auto& attend = player_.record.AttendData;
    if (hasNone() && player_.record.HonorData.nQuestcount == 0 && player_.point(ePOINT::LEVEL) == 1) {
        // Sets the state but no id. hasNone() therefore stays true, and begin() can still start
        // the rewards later.
        attend.fill({.eAttendState = ATTENDSTATE_COMPLETE});
        return;
    }
    // Must run before the slots are refilled below, or presents that were earned but not collected
    // would be lost.
    for (const _ATTEND_DATA& present : std::span(attend).first(+ATTEND_WEEK))
        if (present.eAttendState == ATTENDSTATE_REWARD)
            Guard("a present that was not taken", [&] { reward(present.nAttendID); });
    const auto daily = rows(eATTENDTYPE_DAY);
    for (size_t i = 0; i < std::min<size_t>(+ATTEND_WEEK, daily.size()); ++i) attend[i] = {.nAttendID = daily[i]->dwID};
    for (const auto& [slot, type] : {std::pair(ATTEND_WEEK, eATTENDTYPE_WEEK), {ATTEND_MONTH, eATTENDTYPE_MONTH}}) {
        _ATTEND_DATA& present = attend[+slot];
        const auto* row = player_.service.tables.mTableAttend.Find(present.nAttendID);
        if (row && present.eAttendState != ATTENDSTATE_COMPLETE) continue; // not claimed yet
        // Moves on to the next row of the series. An empty slot, or a row without a successor,
        // leads to the first row of that type instead.
        if (row) row = player_.service.tables.mTableAttend.Find(row->dwAttendNextID);
        if (const auto all = rows(type); !row && !all.empty()) row = all[0];
        if (row) present = {.nAttendID = row->dwID, .eAttendState = ATTENDSTATE_REWARD};
    }
}

bool Attendance::hasNone() const
{
    return std::ranges::all_of(player_.record.AttendData, [](const auto& present) { return present.nAttendID == 0; });
}

bool Attendance::begin()
{
    // Calling this again once presents exist changes nothing. For a level-1 player the quest must
    // already be in nQuestcount, or startDay() gives no rewards.
    if (!hasNone()) return false;
    startDay();
    return true;
}

void Attendance::played()
{
    for (_ATTEND_DATA& attend : std::span(player_.record.AttendData).first(+ATTEND_WEEK)) {
        if (attend.nAttendID == 0 || attend.eAttendState != ATTENDSTATE_REGIST) continue;
        const auto* const row = player_.service.tables.mTableAttend.Find(attend.nAttendID);
        // The table value is multiplied by 60 before the comparison, so a row with 30 needs a
        // PLAYTIME of 1800.
        if (!row || player_.point(ePOINT::PLAYTIME) < row->dwAttendTime * 60) continue;
        // Leaving the registered state means that later calls skip this present and the client is
        // told once.
        attend.eAttendState = ATTENDSTATE_REWARD;
        player_.send(_PACKET_BROADCAST_ATTEND_UPDATE{.AttendData = attend});
    }
}

// ---- Claiming

void Attendance::reward(int32_t attendID)
{
    const auto attend = std::ranges::find(player_.record.AttendData, attendID, &_ATTEND_DATA::nAttendID);
    // Id 0 marks an empty slot, so the search could find one; it is refused explicitly.
    if (attendID == 0 || attend == player_.record.AttendData.end() || attend->eAttendState != ATTENDSTATE_REWARD)
        throw Refusal{ErrorCode::ERROR_CHANGED}; // the daily reset has happened since
    const _TABLE_ATTEND& row = found(player_.service.tables.mTableAttend.Find(attendID));
    // The period applies to the weekly and monthly presents, while daily ones are exempt.
    if (row.dwAttendType != +eATTENDTYPE_DAY && !isRunning(row, player_.service.now()))
        throw Refusal{ErrorCode::ERROR_EXPIRATION_OVER};
    constexpr int32_t forComing = 60022;
    player_.sendMail({.itemid = itemOf(row),
                      .count = row.dwCompensationCount,
                      .titleid = forComing,
                      .nickname = "tb_mobile_string_szText60002"});
    // Marked after the mail, so that a present whose mail fails with an exception can still be
    // claimed.
    attend->eAttendState = ATTENDSTATE_COMPLETE;
}

void Attendance::restReward(int32_t attendID, bool isMultiple)
{
    TableManager& tables = player_.service.tables;
    const _TABLE_ATTEND& row = found(tables.mTableAttend.Find(attendID));
    int32_t& rest = player_.point(ePOINT::RESTTIME);
    // Requiring a positive need also protects the division below from zero.
    demand(row.dwAttendType == +eATTENDTYPE_RESTTIME && row.dwNeedRestPoint > 0 && rest >= row.dwNeedRestPoint);
    // With 75 points and a need of 30, this gives 2 portions, and 15 points remain at the end.
    const int32_t portions = rest / row.dwNeedRestPoint;
    const int32_t price = isMultiple ? row.dwRestPointCash * portions : 0;

    const int32_t item = itemOf(row);
    const bool isExperience = found(tables.mTableItem.Find(item)).dwItemType == eITEMTYPE::ITEMTYPE_EXP;
    // For experience, the amount comes from the player's level and not from the attendance row.
    const int32_t portion =
        isExperience ? found(tables.mTableExp.Find(player_.point(ePOINT::LEVEL))).dwRestEXP : row.dwCompensationCount;
    const std::array gift{Reward{item, portion * portions * (isMultiple ? row.dwRestPointAdd : 1)}};
    // Rubies are taken before the payout, so a player who cannot pay gets nothing. If the payout
    // is refused, they are returned, and the rest points are still untouched because they are
    // deducted last.
    player_.pay(ePOINT::RUBY, price);
    try {
        payOut(player_, gift);
    } catch (const Refusal&) {
        player_.point(ePOINT::RUBY) += price;
        throw;
    }
    rest -= portions * row.dwNeedRestPoint;
}
} // namespace server
