#pragma once

#include <cstdint>
#include <vector>

struct _POS;

namespace server
{
class GameService;
class Player;

/// Number of players at which a channel counts as full. Each channel is a copy of the open field.
constexpr int32_t playersInFullChannel = 200;

/// Selects the channel for an arriving player: that of the party, else the one with most companions, such as friends and guild
/// members, else the first one that is less than half full, else the emptiest.
int32_t channelFor(const Player& player);
/// Returns the channels that players can select: those in use, and at least two.
std::vector<int32_t> selectableChannels(const GameService& service);
/// Returns the number of players in the channel. `except`: a player who is not counted. A channel that does not exist counts as
/// full.
int32_t playersIn(int32_t channel, const GameService& service, const Player* except = nullptr);
/// Moves the player to `place` in another channel. If the zone stays the same, the client need not join it again.
void switchChannel(Player& player, int32_t channel, const _POS& place);
} // namespace server
