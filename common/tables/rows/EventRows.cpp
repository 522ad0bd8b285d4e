/*
 * Collects the events of an event control by following its root row to the groups and their event
 * ids. It also tests whether a moment lies within a period, and selects event texts by language.
 */
#include "tables/rows/EventRows.h"

#include "tables/rows/Languages.h"
#include "tables/TableManager.h"

namespace
{
/// A period from a first to a last moment, each a date (yyyymmdd) and a time (hhmmss).
struct Period
{
    int32_t startDate, startTime, endDate, endTime;

    bool contains(int32_t date, int32_t time) const
    {
        // Pairs compare the date first and the time only if the dates are equal. In a period from
        // day 1 at 100000 to day 3 at 90000, day 2 at 80000 is inside, although its time is before
        // the start time. Both ends are included.
        const std::pair now(date, time);
        return now >= std::pair(startDate, startTime) && now <= std::pair(endDate, endTime);
    }
};
} // namespace

std::vector<int32_t> _TABLE_EVENT_CONTROL::GetEventList() const
{
    const auto* root = TableManager::instance()->mTableEventRoot.TryGetValue(dwEvent_root);
    // A control whose root row does not exist has no events.
    return root ? root->GetEventList() : std::vector<int32_t>();
}

std::vector<int32_t> _TABLE_EVENT_ROOT::GetEventList() const
{
    std::vector<int32_t> events;
    for (int32_t id : info.value) {
        if (!id) break;
        // A group id without a row is skipped, and the later groups still count. An event listed
        // in two groups appears twice in the result.
        if (const auto* group = TableManager::instance()->mTableEventGroup.TryGetValue(id))
            std::ranges::copy(group->GetEventList(), std::back_inserter(events));
    }
    return events;
}

std::vector<int32_t> _TABLE_EVENT_GROUP::GetEventList() const
{
    std::vector<int32_t> events;
    // Unlike in a root row, a 0 does not end the list here; ids after it are kept.
    std::ranges::copy_if(dwEventID, std::back_inserter(events), [](int32_t id) { return id != 0; });
    return events;
}

bool _TABLE_EVENT::IsEnable(int32_t date, int32_t time) const
{
    return Period{dwEventStartData, dwEventStartTime, dwEventEndData, dwEventEndTime}.contains(date, time);
}

bool _TABLE_ATTEND::IsEnable(int32_t date, int32_t time) const
{
    return Period{dwAttendStartDate, dwAttendStartTime, dwAttendEndDate, dwAttendEndTime}.contains(date, time);
}

void _TABLE_EVENT_STRING::GetLanguage(std::string_view code, std::string& mainGroupTitle, std::string& titleName,
                                      std::string& eventComment) const
{
    // The texts go in the order English, Korea, Taiwan, Thailand, Vietnam, which is not the order
    // of the fields. All are strings, so the compiler would not notice a swap.
    mainGroupTitle = byLanguage(code, szMainGroupTitleEnglish, szMainGroupTitleKorea, szMainGroupTitleTaiwan,
                                szMainGroupTitleThailand, szMainGroupTitleVietnam);
    titleName = byLanguage(code, szTitleNameEnglish, szTitleNameKorea, szTitleNameTaiwan, szTitleNameThailand,
                           szTitleNameVietnam);
    eventComment = byLanguage(code, szEventCommentEnglish, szEventCommentKorea, szEventCommentTaiwan,
                              szEventCommentThailand, szEventCommentVietnam);
}
