// Roulettes of the events: a wheel and a board, with random prizes.

#include "engine/Random.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Events.h"
#include "player/UserItems.h"
#include "server/features/events/Events.h"
#include "server/features/items/Rewards.h"
#include "server/net/Answer.h"
#include "tables/OtherTables.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/KindOfCharacter.h"

#include <algorithm>

using namespace server;

namespace
{
const _TABLE_EVENT_CONTROL& present(const Player& player)
{
    return found(player.service.tables.mTableEventControl.Find(Events::control));
}

/// Pays for a turn, and gives the prize. Rolls back the payment if the prize cannot be given. `pay` also writes the player's
/// points to the reply, before the prize is added: clients get the prize in separate packets.
template <class Pay> void play(Player& player, Reward prize, Pay pay)
{
    // Saves all points, because `pay` decides which currency it takes.
    const auto before = player.record.nPoint;
    try {
        pay();
        payOut(player, std::span(&prize, 1));
    } catch (const Refusal&) {
        player.record.nPoint = before;
        throw;
    }
}

// Returns a random index, weighted by the rates: for 0, 30 and 70, index 1 comes up in 30 of 100
// draws and index 0 never. Works on its own copy, so the caller's rates remain as they are.
size_t draw(std::vector<int32_t> rates)
{
    for (int32_t& rate : rates) rate = std::max(rate, 0); // std::discrete_distribution needs a positive sum
    // Also rejects an empty list, so callers may use the result as an index without a check.
    demand(std::ranges::any_of(rates, [](int32_t rate) { return rate > 0; }));
    return std::discrete_distribution<size_t>(rates.begin(), rates.end())(Random::engine());
}

// ---- Board. Each event control has ten of them, in sequence.
constexpr int32_t boards = 10;

// Board sets are counted from 1: set 1 starts at 1 * 10 - 10 + 1 = 1, set 2 at 11.
int32_t firstBoard(const Player& player) { return present(player).dwEvent_roulette2 * boards - boards + 1; }

const _TABLE_EVENT_ROULETTE2& board(Player& player)
{
    // A reference, so the first board is also stored in the player's points. 0 means that the
    // player has not started a board yet.
    int32_t& board = player.point(ePOINT::ROULETTEPOINT2INDEX);
    if (board == 0) board = firstBoard(player);
    return found(player.service.tables.mTableEventRoulette2.Find(board));
}

void pay(Player& player, eITEMTYPE currency, int32_t price)
{
    // The price is checked against the balance before anything is written, so the balance cannot
    // become negative.
    const int32_t purse = GetPointByItemType(player.record, currency);
    demand(purse >= price);
    SetPointByItemType(player.record, currency, purse - price);
}
} // namespace

ANSWER(_PACKET_REQUEST_ROULETTE_REWARD, _PACKET_RESPONSE_ROULETTE_REWARD)
{
    auto& tables = player.service.tables;
    const OtherTables own(tables);
    const int32_t last = present(player).dwEvent_roulette;
    // The wheel consists of the ten ids that end with `last`: for 20 these are 11 to 20.
    const auto prizes = tables.Query("dwID > {0} and dwID <= {1}", tables.mTableEventRouletteReward, last - 10, last);
    std::vector<int32_t> rates;
    for (const auto* prize : prizes) rates.push_back(prize->dwItemRate);
    // The rates were collected in the order of `prizes`, so the drawn index fits both lists.
    const auto& prize = *prizes[draw(rates)];
    // Looked up before play(), so that a missing reward row is noticed before the player pays.
    const int32_t item =
        itemFor(player.creature(), found(tables.mTableEventReward.Find(prize.dwItemID)).dwClassEventItem);
    play(player, {item, prize.dwItemCount}, [&] {
        player.pay(ePOINT::ROULETTEPOINT,
                   found(tables.mTableRoulettePoint.Find(Define::ROULETTE_USE_POINT_INDEX)).dwPoint);
        reply.nRewardID = prize.dwID;
        reply.nRoulettePoint = player.point(ePOINT::ROULETTEPOINT);
        reply.nRouletteDailyPoint = player.point(ePOINT::ROULETTEDAILYPOINT);
    });
}

ANSWER(_PACKET_REQUEST_ROULETTE_REWARD2, _PACKET_RESPONSE_ROULETTE_REWARD2)
{
    const auto& row = board(player);
    auto& taken = player.record.nRoulette2;
    std::vector<int32_t> rates(taken.size());
    // Prizes already won get rate 0, and the others keep their weights: of 10, 20 and 70 with the
    // last one taken, the chances are 1/3 and 2/3. Once no rate is left, draw() rejects the turn
    // until the board is reset.
    for (size_t i = 0; i < taken.size(); ++i) rates[i] = taken[i] ? 0 : row.dwItemRate[i];
    const size_t won = draw(rates);
    play(player, {row.dwItemID[won], row.dwItemCount[won]}, [&] {
        pay(player, row.dwSpinItem, row.dwSpinItemValue);
        reply.nRoulettePoint2 = player.point(ePOINT::ROULETTEPOINT2);
        reply.nLuckyCoin = player.point(ePOINT::LUCKYCOIN);
    });
    // Marked only after play() has succeeded. If the prize is refused, it stays on the board.
    taken[won] = 1;
    reply.nRewardID = row.dwItemID[won];
    reply.nRouletteReward = taken;
}

ANSWER(_PACKET_REQUEST_ROULETTE_REWARD2_INIT, _PACKET_RESPONSE_ROULETTE_REWARD2_INIT)
{
    const auto& row = board(player);
    // Comes before the changes below, so a player who cannot pay keeps the board and its marks.
    pay(player, row.dwResetItem, row.dwResetValue);
    const int32_t first = firstBoard(player);
    // After the tenth board, or before a gap in the table, the sequence starts again. With a first
    // board of 11, board 14 leads to 15, and board 20 to 11.
    const bool isLast =
        row.dwID == first + boards - 1 || !player.service.tables.mTableEventRoulette2.Find(row.dwID + 1);
    player.point(ePOINT::ROULETTEPOINT2INDEX) = reply.nInitIndex = isLast ? first : row.dwID + 1;
    player.record.nRoulette2 = {};
    // `row` is still the board that was left, so this is the balance of the currency just paid.
    reply.nInitPoint = GetPointByItemType(player.record, row.dwResetItem);
}
