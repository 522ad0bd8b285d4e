/*
 * Decides whether one player may ask another something, and remembers what came of it. Open
 * questions, refusals and peace are kept by the ordered pair of asker and asked, so each direction
 * stands alone. ask() throws a Refusal or notes the question; answer() finds it again, removes it
 * and passes a deliberate no on to refuse(), whose peace the next ask() obeys.
 */
#include "server/Questions.h"

#include "engine/Time.h"
#include "server/Answer.h"
#include "server/GameService.h"
#include "server/Guests.h"
#include "server/Names.h"
#include "server/Player.h"
#include "server/TeamArena.h"

#include <algorithm>

namespace server
{
namespace
{
constexpr double secondsToAnswer = 10; // once he sees it
constexpr double secondsToRead = 0.4;  // sooner, clients refuse what he never wants to see

/// Earlier clients show it at once, and do not say that nobody has answered.
bool mayBeSilence(double seconds) { return seconds > secondsToAnswer - 0.5 && seconds < secondsToAnswer + 2; }

std::pair<uint32_t, uint32_t> both(const Player& from, const Player& to)
{
    return {from.record.dwPlayerID, to.record.dwPlayerID};
}

std::tuple<std::string, uint32_t, bool> householdOf(const Player& from, const Player& to, int32_t about)
{
    return {from.service.guests->lastFrom(from.account), to.record.dwPlayerID, about != 0};
}

/// He can still answer, as soon as he can see it.
bool isInvited(const Player& player, int32_t about)
{
    const uint32_t id = player.record.dwPlayerID;
    const ArenaParty* const team = about < 0 ? TeamArena::of(player.service).find(-about) : nullptr;
    const Party* const party = player.service.parties.find(about);
    return team ? team->invited.contains(id) : party && party->invited.contains(id);
}
} // namespace

void Questions::ask(const Player& from, const Player& to, int32_t about)
{
    demandReach(from, to);
    const double now = Time::real();
    const auto isOver = [now](const auto& question) { return now >= question.second + secondsForInvitations; };
    for (auto& [who, asked] : asked_) std::erase_if(asked.open, isOver);
    // An entry with refusals stays after its peace has ended, so that the next refusal counts on
    // from there.
    std::erase_if(asked_, [](const auto& each) { return each.second.open.empty() && each.second.refusals == 0; });
    auto& [open, refusals, peace] = asked_[both(from, to)];
    // Asked at 100, a question blocks another at 107; at 111 only if its invitation still stands.
    const bool hasAnother = std::ranges::any_of(open, [&](const auto& question) {
        return now < question.second + secondsToAnswer || isInvited(to, question.first);
    });
    if (now < peace || (about != 0 && hasAnother)) throw Refusal{ErrorCode::ERROR_PARTY_INVITEFLAG_FALSE};
    std::erase_if(byHousehold_, [now](const auto& asked) { return asked.second < now; });
    // Counted only after the test above, so a question turned down there uses up nothing of the
    // household's limit.
    if (!countUnlessTooFast(byHousehold_[householdOf(from, to, about)], 30, about != 0 ? 5 : mostOpen))
        throw Refusal{ErrorCode::ERROR_VERSION_WAITING};
    // Questions about 0 are never noted here, so answer() finds none of them.
    if (about != 0) open[about] = now;
    // Asking him ends the peace from him, and drops his own open questions to the asker.
    asked_.erase(both(to, from));
}

bool Questions::call(const Player& from, const Player& to)
{
    std::erase_if(called_, [](const auto& calls) { return calls.second < Time::real(); });
    return countUnlessTooFast(called_[both(from, to)], 5, 3);
}

void Questions::refuse(const Player& from, const Player& to)
{
    constexpr int32_t enough = 2; // the first one may have been a mistake
    constexpr double minute = 60;
    Asked& last = asked_[both(from, to)];
    // The first refusal sets no peace, the second 60 seconds, the third and later ones 600, each
    // from now.
    if (++last.refusals >= enough) last.peace = Time::real() + (last.refusals == enough ? 1 : 10) * minute;
}

// Searches all pairs, because the asker is not given, and ends at the first match. Without an
// answer the question is removed, but no count changes.
void Questions::answer(const Player& to, int32_t about, std::optional<bool> agrees)
{
    for (auto& [who, asked] : asked_) {
        const auto question = who.second == to.record.dwPlayerID ? asked.open.find(about) : asked.open.end();
        if (question == asked.open.end()) continue;
        const double taken = Time::real() - question->second;
        asked.open.erase(question);
        const Player* const from = to.service.player(who.first);
        if (agrees == true) asked.refusals = 0;
        if (from && agrees == true) byHousehold_.erase(householdOf(*from, to, about));
        // A no after 3 seconds counts; after 0.2 or 10.3 it may be the client's own, and does not.
        if (from && agrees == false && taken > secondsToRead && !mayBeSilence(taken)) refuse(*from, to);
        return;
    }
}

void Questions::forget(const Player& to)
{
    // Refusals and peace remain, so signing in again does not let askers start afresh.
    for (auto& [who, asked] : asked_)
        if (who.second == to.record.dwPlayerID) asked.open.clear();
}
} // namespace server
