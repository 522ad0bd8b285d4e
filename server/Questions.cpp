#include "server/Questions.h"

#include "engine/Time.h"
#include "server/Answer.h"
#include "server/GameService.h"
#include "server/Names.h"
#include "server/Player.h"

#include <algorithm>

namespace server
{
namespace
{
constexpr double secondsToAnswer = 10; // then clients refuse by themselves: their player may not have seen it
constexpr double secondsToRead = 0.4;  // sooner, they refuse what he never wants to see

std::pair<uint32_t, uint32_t> both(const Player& from, const Player& to)
{
    return {from.record.dwPlayerID, to.record.dwPlayerID};
}
} // namespace

void Questions::ask(const Player& from, const Player& to, int32_t about)
{
    demandReach(from, to);
    auto& [open, refusals, peace] = asked_[both(from, to)];
    const double now = Time::real();
    std::erase_if(open, [now](const auto& question) { return now >= question.second + secondsToAnswer; });
    const bool isOnScreen =
        std::ranges::any_of(open, [about](const auto& question) { return (question.first < 0) == (about < 0); });
    if (now < peace || (about != 0 && isOnScreen)) throw Refusal{ErrorCode::ERROR_PARTY_INVITEFLAG_FALSE};
    if (about != 0) open[about] = now;
    asked_.erase(both(to, from));
}

bool Questions::call(const Player& from, const Player& to) { return countUnlessTooFast(called_[both(from, to)], 5, 3); }

void Questions::refuse(const Player& from, const Player& to)
{
    constexpr int32_t enough = 2; // the first one may have been a mistake
    Asked& last = asked_[both(from, to)];
    double peace = 60;
    if (++last.refusals < enough) return;
    for (int32_t i = enough; i < last.refusals; ++i) peace *= 10;
    last.peace = Time::real() + peace;
}

void Questions::answer(const Player& to, int32_t about, bool agrees)
{
    for (auto& [who, asked] : asked_) {
        const auto question = who.second == to.record.dwPlayerID ? asked.open.find(about) : asked.open.end();
        if (question == asked.open.end()) continue;
        const double taken = Time::real() - question->second;
        asked.open.erase(question);
        const Player* const from = to.service.player(who.first);
        if (agrees) asked.refusals = 0;
        if (from && !agrees && taken > secondsToRead && taken < secondsToAnswer - 0.5) refuse(*from, to);
        return;
    }
}
} // namespace server
