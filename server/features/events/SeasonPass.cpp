/*
 * Tracks which rewards of a season a player has earned, bought and claimed. The points and marks
 * in the player record belong to the season stored with them, while take() looks for steps of the
 * present season, so renew() has to bring the record up to date first. Both use isDue() to decide
 * what is owed, and mark() to find the claim flag of a step.
 */
#include "server/features/events/SeasonPass.h"

#include "net/protocol/packets/Events.h"
#include "server/features/events/Events.h"
#include "server/features/items/Rewards.h"
#include "server/GameService.h"
#include "tables/rows/EventRows.h"

namespace server
{
int32_t SeasonPass::season() const
{
    const auto* const events = player_.service.tables.mTableEventControl.Find(Events::control);
    return events ? events->dwEventSeasonpass : 0;
}

void SeasonPass::renew()
{
    _SEASON_PASS& pass = player_.record.SeasonPass;
    if (pass.nID == season()) return;
    // Has to precede the reset below: the query needs the id of the old season, and isDue() reads
    // its points, marks and premium purchase.
    Guard("what was left of a season", [&] {
        std::vector<Reward> left;
        TableManager& tables = player_.service.tables;
        for (const auto* step : tables.Query("dwEventSeasonpass = {0}", tables.mTableSeasonPass, pass.nID))
            for (const bool premium : {false, true})
                if (isDue(*step, premium)) left.push_back({step->dwItemID[premium], step->dwCount[premium]});
        payOutLate(player_, left);
    });
    pass = {.nID = season()};
    player_.point(ePOINT::SEASONPASS) = 0;
}

int32_t& SeasonPass::mark(const _TABLE_SEASONPASS& step, bool premium) const
{
    _SEASON_PASS& pass = player_.record.SeasonPass;
    // The last two digits of the row id are the step, counted from 1: row 305 uses index 4. at()
    // throws for a step outside the array.
    return (premium ? pass.nPremiumReward : pass.nNormalReward).at(static_cast<size_t>(step.dwID % 100 - 1));
}

bool SeasonPass::isDue(const _TABLE_SEASONPASS& step, bool premium) const
{
    return (!premium || player_.record.SeasonPass.nPremium == 1) && step.dwItemID[premium] != 0 &&
           player_.point(ePOINT::SEASONPASS) >= step.dwPoint && mark(step, premium) == 0;
}

void SeasonPass::buy(int32_t what)
{
    constexpr int32_t royalBounty = 2, percent = 150;
    _SEASON_PASS& pass = player_.record.SeasonPass;
    // Any value other than 2 selects the premium pass.
    int32_t& bought = what == royalBounty ? pass.nRoyalBounty : pass.nPremium;
    if (bought != 0) throw Refusal{ErrorCode::ERROR_ALREADY_USE_ITEM};
    bought = 1;
    if (what == royalBounty) pass.nRate = percent;
    player_.send(
        _PACKET_SEND_SEASON_PASS_INFO{.nSeasonPassPoint = player_.point(ePOINT::SEASONPASS), .SeasonPass = pass});
}

_REWARD_DATA SeasonPass::take(int32_t step, bool premium)
{
    TableManager& tables = player_.service.tables;
    const auto rows =
        tables.Query("dwEventSeasonpass = {0} and dwID % 100 = {1}", tables.mTableSeasonPass, season(), step);
    // Tested apart from isDue(), so that a player without the premium pass gets a different error.
    if (premium && player_.record.SeasonPass.nPremium != 1) throw Refusal{ErrorCode::ERROR_IS_LOCK};
    if (rows.empty() || !isDue(*rows[0], premium)) throw Refusal{ErrorCode::ERROR_CHANGED}; // another season has begun
    const Reward reward{rows[0]->dwItemID[premium], rows[0]->dwCount[premium]};
    const _REWARD_DATA goods = handOver(player_, std::span(&reward, 1));
    // Marked after the goods are handed over, so that a failure leaves the reward claimable.
    mark(*rows[0], premium) = 1;
    return goods;
}

int32_t SeasonPass::withBounty(int32_t count) const
{
    const int32_t percent = player_.record.SeasonPass.nRate;
    // A rate below 1 means no bounty. With 150, a count of 25 gives 3750 / 100 = 37, rounded down.
    return percent < 1 ? count : count * percent / 100;
}
} // namespace server
