#pragma once

#include "player/UserItems.h"
#include "server/Player.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace server
{
struct Reward
{
    int32_t item = 0, count = 0;
};

/// Tells the player what he has gained from its making on.
///
///     const Gains gains(player);
///     player.point(ePOINT::GOLD) += 10;
///     gains.tell({});
class Gains
{
public:
    explicit Gains(Player& player) : player_(player), before_(player.record.nPoint) {}
    /// Of what lies in the bag now, and of all points: it comes from this creature, if from any.
    void tell(std::span<const _ITEM_DATA> items, int32_t creature = 0) const;
    /// Beside a reply that tells of everything but the points for events.
    void tellEventPoints() const;

private:
    bool hasGained(ePOINT point) const { return player_.record.nPoint[+point] != before_[+point]; }
    void tellWheel() const;

    Player& player_;
    const std::array<int32_t, +ePOINT::TOTAL_POINT> before_;
};

/// Gives the player all of it, or nothing when the bag is full: then it refuses the request. He hears of it. Those
/// without an item or a count are none.
void payOut(Player& player, std::span<const Reward> rewards);
/// The same, but it never refuses: what finds no room in the bag comes by mail, from there.
void payOutOrMail(Player& player, std::vector<Reward> rewards, const std::string& sender);
/// The same for what he did not take in time.
void payOutLate(Player& player, std::span<const Reward> rewards);
using Payment = decltype(&payOut);
/// As payOut, for a reply whose goods the client adds to what the player has: no other news may tell it of them.
_REWARD_DATA handOver(Player& player, std::span<const Reward> rewards);
/// Things that find no room in the bag come by mail, from there.
_REWARD_DATA handOverOrMail(Player& player, std::vector<Reward> rewards, const std::string& sender);
/// The same for a client that does not know what was in the bag before: each thing lies by itself, as many as have come.
_REWARD_DATA onlyWhatCame(_REWARD_DATA given, const ItemSlots& before);
} // namespace server
