#pragma once

// Items, and the stones in their sockets. Records are values: `a = b` copies an item, and `a = {}` clears it.
//
// A record contains an item only if serial, id and count are valid. Serial -1: displays an item that no player owns. Below -1:
// displays a stone; the value is the negated serial of the item that contains the stone.

#include "net/protocol/records/Items.h"
#include "tables/TableHelper.h"

#include <array>
#include <functional>
#include <span>
#include <string>
#include <vector>

struct _GIBO_DATA;
struct _TABLE_ITEM;
struct DateTime;

inline bool IsValid(const _ITEM_DATA& item) { return item.nSerial > 0 && item.nItemID != 0 && item.nCount != 0; }
/// Clears the record if it contains no valid item.
void CheckValid(_ITEM_DATA& item);
/// Fills the record with an item that no player owns, for example to display a currency or an offer.
void Set(_ITEM_DATA& item, int32_t itemID, int32_t count);
/// Whether all fields are equal.
bool Equals2(const _ITEM_DATA& a, const _ITEM_DATA& b);
/// Returns the item without the stones that have expired at `now`.
_ITEM_DATA WithLastingStones(_ITEM_DATA item, DateTime now);
/// Returns the effective item at `now`: without expired stones, or an empty record if the item itself has expired.
_ITEM_DATA AsItCounts(_ITEM_DATA item, DateTime now);

/// Key for comparing items: the serial, and the values that determine the abilities.
using ItemKey = std::array<int32_t, 18>;
ItemKey ToKey(const _ITEM_DATA& item);

/// On/off switch of a stone that collects experience. Stored in nPropertyRate, which has other meanings for other items.
namespace EchoStone
{
constexpr int32_t off = 1, on = 2; // new stones have 0, which is off, too
inline bool gathers(const _ITEM_DATA& stone) { return stone.nPropertyRate == on; }
} // namespace EchoStone

// ---- Stones
/// Whether all sockets are empty.
bool IsEmpty(std::span<const _STONE_DATA> stones);
/// Returns the stone in a socket as an item, with the socket's index in nPropertyRate. Returns an empty record for an empty
/// socket.
_ITEM_DATA GetStoneItem(const _ITEM_DATA& item, int32_t socket);
_ITEM_DATA GetStoneItem(const _GIBO_DATA& treasure, int32_t socket);
_ITEM_DATA ToItemData(const _STONE_DATA& stone, int32_t ownerSerial, int32_t socket);

// ---- Rewards: currencies and items
/// Returns the most common currencies of a reward, each as an item, followed by the reward's items.
std::vector<_ITEM_DATA> GetItemData(const _REWARD_DATA& reward);
/// Calls `action` for most currencies of a reward, each as an item, and then for the items that the player has received (serial
/// above 0).
void GetItemData(const _REWARD_DATA& reward, const std::function<void(const _ITEM_DATA&)>& action);

// ---- Game table lookups
/// Calls `action` for each ability of the item's random options.
void GetRandomAbility(const _ITEM_DATA& item, const TableHelper::AbilityAction& action);
/// Returns the maximum level, which each transcendence raises by 2; 0 for an unknown item.
int32_t GetMaxLevel(const _ITEM_DATA& item);
/// Returns the experience that the item gives as upgrade material. `row`: its table row, if known already.
int32_t GetExpSacrifice(const _ITEM_DATA& item, const _TABLE_ITEM* row = nullptr);

// ---- Formatting for the log
std::string ToString_Property(const _ITEM_DATA& item);
std::string ToString_RandomAbility(const _ITEM_DATA& item);
std::string ToString2(const _ITEM_DATA& item);
std::string ToString2(const _STONE_DATA& stone);
std::string ToString2(std::span<const _STONE_DATA> stones);
std::string ToString2(std::span<const int32_t> values);
