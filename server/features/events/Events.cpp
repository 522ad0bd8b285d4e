/*
 * Moves a player's events through the slots of the player record, from EVENTSTATE_REGIST through
 * EVENTSTATE_REWARD to EVENTSTATE_COMPLETE. A slot with event id 0 is free. renew() clears slots
 * whose event is over and fills free ones from the event control row, count() raises the progress
 * until the reward is due, and reward() pays it and puts the next step of a chain in the same
 * slot. renew() and startDay() also call reward(), with late payment, before they wipe a reward
 * that nobody claimed.
 */
#include "server/features/events/Events.h"

#include "net/protocol/Constants.h"
#include "net/protocol/packets/Events.h"
#include "player/Dates.h"
#include "server/GameService.h"
#include "server/SharedState.h"
#include "tables/OtherTables.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/KindOfCharacter.h"
#include "tables/rows/Periods.h"

#include <algorithm>

namespace server
{
using enum eEVENTSTATE;

namespace
{
constexpr int32_t chain = 7;      // group of events that follow each other
constexpr int32_t everyDay = 100; // event type

/// Whether the event has conditions to fulfil.
bool isTask(const _TABLE_EVENT& event) { return event.eventInfo[0].dwEventClearType != 0; }
} // namespace

// Null for a free slot as well as for an id that is no longer in the table, so callers handle both
// alike.
const _TABLE_EVENT* Events::rowOf(const _EVENT_DATA& event) const
{
    return event.nEventID ? player_.service.tables.mTableEvent.Find(event.nEventID) : nullptr;
}

int32_t Events::itemOf(int32_t reward) const
{
    const auto* const row = reward ? player_.service.tables.mTableEventReward.Find(reward) : nullptr;
    return row ? itemFor(player_.creature(), row->dwClassEventItem) : 0;
}

void Events::renew()
{
    TableManager& tables = player_.service.tables;
    const OtherTables own(tables);
    auto& known = player_.record.EventData;
    const _TABLE_EVENT_CONTROL* const present = tables.mTableEventControl.Find(control);
    // Without a control row the list is empty, and all known events count as over.
    const auto events = present ? present->GetEventList() : std::vector<int32_t>();
    const DateTime now = player_.service.now();
    _DATETIME today;
    SetDateTime(today, now);
    // Progress of last year's event does not count. A step of a chain may start later.
    const auto isCurrent = [&](const _EVENT_DATA& event) {
        const _TABLE_EVENT* const row = rowOf(event);
        if (!row || std::ranges::find(events, event.nEventID) == events.end()) return false;
        // Other events, and chain steps with progress beyond EVENTSTATE_REGIST, must be running
        // now and must also have been running when the player was last seen.
        if (row->dwMainEventGroup != chain || event.eEventState != EVENTSTATE_REGIST)
            return isRunning(*row, now) && isRunning(*row, lastSeen(player_));
        // The pairs compare the dates first, and the times only if the dates are equal.
        return isRunning(*row, now) ||
               std::pair(row->dwEventStartData, row->dwEventStartTime) > std::pair(today.nDate, today.nTime);
    };
    for (_EVENT_DATA& event : known) {
        const _TABLE_EVENT* const row = rowOf(event);
        if (row && event.eEventState == EVENTSTATE_COMPLETE)
            goOn(event, *row); // the next step may be new in the tables
        if (isCurrent(event)) continue;
        // reward() below may replace the contents of the slot, but clients must be told about the
        // old event.
        const _EVENT_DATA before = event;
        if (before.eEventState == EVENTSTATE_REWARD)
            Guard("a reward that was not taken", [&] { reward(event.nEventID, payOutLate); });
        if (before.eEventState != EVENTSTATE_REGIST)
            player_.send(_PACKET_BROADCAST_EVENT_UPDATE{.EventData = {.nEventID = before.nEventID}});
        // Tested again because reward() may have put the next step of the chain here. That step
        // stays if it is running or starts later.
        if (!isCurrent(event)) event = {}; // unless the same event has started again
    }

    const auto isOfChain = [this](const _EVENT_DATA& event) {
        const _TABLE_EVENT* const row = rowOf(event);
        return row && row->dwMainEventGroup == chain;
    };
    for (const int32_t id : events) {
        const _TABLE_EVENT* const row = tables.mTableEvent.Find(id);
        if (!row || !isTask(*row) || std::ranges::find(known, id, &_EVENT_DATA::nEventID) != known.end()) continue;
        // A chain gets one slot at a time. Its last step also blocks a new start while it remains
        // there as completed.
        if (row->dwMainEventGroup == chain && std::ranges::any_of(known, isOfChain)) continue;
        // If no slot is free, the event is left out until a later call finds one.
        const auto place = std::ranges::find(known, 0, &_EVENT_DATA::nEventID);
        if (place != known.end()) *place = {.nEventID = id};
    }
}

void Events::startDay()
{
    const auto* const most = player_.service.tables.mTableRoulettePoint.Find(Define::MAX_DAILY_ROULETTE_INDEX);
    // Sets the allowance instead of adding to it, so what was not earned yesterday is lost.
    player_.point(ePOINT::ROULETTEDAILYPOINT) = most ? most->dwPoint : 0;
    player_.send(
        _PACKET_BROADCAST_ROULETTEPOINT_UPDATE{.nRoulettePoint = player_.point(ePOINT::ROULETTEPOINT),
                                               .nRouletteDailyPoint = player_.point(ePOINT::ROULETTEDAILYPOINT)});
    for (_EVENT_DATA& event : player_.record.EventData) {
        const _TABLE_EVENT* const row = rowOf(event);
        if (!row || row->dwEventType != everyDay) continue;
        // Has to come before the reset below, which wipes the state that reward() checks.
        if (event.eEventState == EVENTSTATE_REWARD)
            Guard("a reward that was not taken", [&] { reward(event.nEventID, payOutLate); });
        // Keeps only the id: state and counts return to their defaults, and the event can be
        // fulfilled again today.
        event = {.nEventID = event.nEventID};
        player_.send(_PACKET_BROADCAST_EVENT_UPDATE{.EventData = event});
    }
}

void Events::count(eQUESTTRIGGER what, int32_t value, int32_t times)
{
    const DateTime now = player_.service.now();
    for (_EVENT_DATA& event : player_.record.EventData) {
        // Slots whose reward is pending or already claimed do not count any further.
        const _TABLE_EVENT* const row = event.eEventState == EVENTSTATE_REGIST ? rowOf(event) : nullptr;
        if (!row) continue;
        // `changes` decides whether clients get an update. `isDone` stays true only if all
        // conditions of the event are fulfilled, not just the one that was counted now.
        bool changes = false, isDone = true;
        for (size_t i = 0; i < event.nCount.size(); ++i) {
            const auto& goal = row->eventInfo[i];
            int32_t& count = event.nCount[i];
            // A condition that has reached its number is skipped. For collected items the goal
            // names a reward row, which itemOf() turns into the item for this player's class
            // before the comparison.
            const bool isMeant = goal.dwEventClearType == +what && count < goal.dwEventClearCount &&
                                 (what == eQUESTTRIGGER::QUESTTRIGGER_COLLECT_ITEM_ID ? itemOf(goal.dwEventValue)
                                                                                      : goal.dwEventValue) == value;
            if (isMeant) {
                // Nothing has been changed at this point, since the first matching condition
                // already makes this test. `changes` is still false, and the event is skipped.
                if (!isRunning(*row, now)) break;
                // Limited to the goal: with a count of 8, a goal of 10 and `times` 5, the count
                // becomes 10.
                count = std::min(count + times, goal.dwEventClearCount);
                changes = true;
            }
            // Unused conditions have type 0 and count as fulfilled.
            isDone &= goal.dwEventClearType == 0 || count >= goal.dwEventClearCount;
        }
        if (!changes) continue;
        if (isDone) event.eEventState = EVENTSTATE_REWARD;
        player_.send(_PACKET_BROADCAST_EVENT_UPDATE{.EventData = event});
    }
}

void Events::addPointsOfHunt()
{
    // Season points have no daily limit here. A roulette point is only moved from today's
    // allowance to the balance, so at 0 a kill gives none.
    ++player_.point(ePOINT::SEASONPASS);
    if (player_.point(ePOINT::ROULETTEDAILYPOINT) < 1) return;
    --player_.point(ePOINT::ROULETTEDAILYPOINT);
    ++player_.point(ePOINT::ROULETTEPOINT);
}

_EVENT_DATA Events::reward(int32_t eventID, Payment payment)
{
    const auto event = std::ranges::find(player_.record.EventData, eventID, &_EVENT_DATA::nEventID);
    // Id 0 would match a free slot in the search above, so it gets no row and is refused below.
    const _TABLE_EVENT* const row = eventID ? player_.service.tables.mTableEvent.Find(eventID) : nullptr;
    if (!row || event == player_.record.EventData.end() || event->eEventState != EVENTSTATE_REWARD)
        throw Refusal{ErrorCode::ERROR_ALEADY_REWARD}; // claimed already, and started anew
    std::vector<Reward> rewards;
    for (const auto& reward : row->rewardInfo)
        rewards.push_back({itemOf(reward.dwCompensationReward), reward.dwCompensationCount});
    // Paid before the state changes: if the payment throws, the reward remains claimable.
    payment(player_, rewards);

    event->eEventState = EVENTSTATE_COMPLETE;
    // Without a next step the slot stays completed, which prevents a second claim, and the caller
    // gets an empty event.
    return goOn(*event, *row) ? *event : _EVENT_DATA();
}

bool Events::goOn(_EVENT_DATA& event, const _TABLE_EVENT& row) const
{
    // If dwEventNextID is 0 or its row is missing, rowOf() returns null and the event remains
    // unchanged, so renew() can try again later.
    const _EVENT_DATA next{.nEventID = row.dwEventNextID};
    if (row.dwMainEventGroup != chain || !rowOf(next)) return false;
    event = next;
    return true;
}
} // namespace server
