/*
 * Fetches the list of bonus events as JSON and hands the caller the first one whose period and
 * level range both fit the player now. Dates and times are kept as plain integers, and GetDateTime
 * joins them wherever a comparison or a text needs them.
 */
#include "features/events/BonusEventData.h"

#include "core/StringMng.h"
#include "engine/Json.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"

#include <algorithm>

void BonusEventData::ReqeustBonusEvent(Callback<void(const Held<BonusEventData>&)> ret)
{
    Leaderboard::instance()->Request("bonusevent", {}, [ret](ReturnCode code, const Json& reply) {
        const Json& all = reply["data"]["bonusevent"];
        // An empty list is not a failure: it passes this check, and `ret` then receives null.
        if (code != ReturnCode::OK || all.isNull()) return;
        const auto events = fromJson<std::vector<BonusEventData>>(all);
        const auto found = std::ranges::find_if(
            events, [](const BonusEventData& event) { return event.IsInEventPeriod() && event.IsInLevelScope(); });
        ret(found == events.end() ? nullptr : std::make_shared<BonusEventData>(*found));
    });
}

DateTime BonusEventData::GetDateTime(int32_t date, int32_t time)
{
    // The zero padding keeps the fixed width that the pattern expects: the time 90500 becomes
    // "090500". Numbers that don't form a valid date give a default DateTime.
    return DateTime::parse(StringMng::Format("{0:00000000}{1:000000}", date, time), "yyyyMMddHHmmss")
        .value_or(DateTime());
}

bool BonusEventData::IsInEventPeriod() const
{
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    // Both ends belong to the period.
    return GetDateTime(startdate, starttime) <= now && now <= GetDateTime(enddate, endtime);
}

bool BonusEventData::IsInLevelScope() const
{
    const int32_t level = user().nPoint[+ePOINT::LEVEL];
    return minlevel <= level && level <= maxlevel;
}

std::vector<std::string> BonusEventData::GetStrings() const
{
    constexpr uint32_t levels = 131, period = 132, moreExp = 133, moreGold = 134, moreDrops = 135;
    const auto date = [](int32_t day, int32_t time) { return GetDateTime(day, time).text("yyyy/MM/dd HH:mm:ss"); };
    std::vector<std::string> lines{text(levels, minlevel, maxlevel),
                                   text(period, date(startdate, starttime), "", date(enddate, endtime), "")};
    // A bonus of 0 gets no line, so the result has between two and five lines.
    if (exp > 0) lines.push_back(text(moreExp, exp));
    if (gold > 0) lines.push_back(text(moreGold, gold));
    if (drop > 0) lines.push_back(text(moreDrops, drop));
    return lines;
}
