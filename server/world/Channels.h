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

/// Selects the channel for a player who logs in. Prefers a party member's channel, then a channel that has friends or guild
/// members online and is not full.
int32_t channelFor(const Player& player);
/// Returns the channel for a player who arrives in a zone. At the party's destination, this is the channel of an online
/// member who is already there. Otherwise, it is the player's current channel.
int32_t channelAtGoal(const Player& player);
/// Returns the channels to offer for selection: those with players, and at least two in total.
std::vector<int32_t> selectableChannels(const GameService& service);
/// Returns the number of players in the channel. `except`: a player who is not counted. A channel that does not exist counts as
/// full.
int32_t playersIn(int32_t channel, const GameService& service, const Player* except = nullptr);
/// Moves the player to another channel. `place`: new position, in the current zone.
void switchChannel(Player& player, int32_t channel, const _POS& place);
} // namespace server
