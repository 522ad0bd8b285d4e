#pragma once

// Items, and the stones in their sockets. The records are values: `a = b` copies one, and `a = {}` empties it.
//
// There is an item only where serial, id and count say so. Serial -1: a record that shows an item which nobody owns.
// Another below 0: it shows a stone, and is minus the serial of what the stone sits in.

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
/// Empties it unless there is an item.
void CheckValid(_ITEM_DATA& item);
/// Makes it show so many of an item: a currency, goods, a preview.
void Set(_ITEM_DATA& item, int32_t itemID, int32_t count);
/// In every field.
bool Equals2(const _ITEM_DATA& a, const _ITEM_DATA& b);
/// With those of its stones that are not over at a time.
_ITEM_DATA WithLastingStones(_ITEM_DATA item, DateTime now);
/// What it is to its wearer at a time: the same, and nothing once it is over itself.
_ITEM_DATA AsItCounts(_ITEM_DATA item, DateTime now);

/// All that the abilities of an item depend on, each in a place of its own.
using ItemKey = std::array<int32_t, 18>;
ItemKey ToKey(const _ITEM_DATA& item);

/// The switch of a stone that gathers experience. It stands where other things have a chance, or the number of a socket.
namespace EchoStone
{
constexpr int32_t off = 1, on = 2; // new ones have 0, and are off, too
inline bool gathers(const _ITEM_DATA& stone) { return stone.nPropertyRate == on; }
} // namespace EchoStone

// ---- Stones
/// No socket holds one.
bool IsEmpty(std::span<const _STONE_DATA> stones);
/// The stone in a socket, shown as an item; its property rate is the number of the socket.
_ITEM_DATA GetStoneItem(const _ITEM_DATA& item, int32_t socket);
_ITEM_DATA GetStoneItem(const _GIBO_DATA& treasure, int32_t socket);
_ITEM_DATA ToItemData(const _STONE_DATA& stone, int32_t ownerSerial, int32_t socket);

// ---- Rewards: currencies and items
/// The usual currencies, and whatever has the id of an item.
std::vector<_ITEM_DATA> GetItemData(const _REWARD_DATA& reward);
/// All currencies, and the items that the player has received.
void GetItemData(const _REWARD_DATA& reward, const std::function<void(const _ITEM_DATA&)>& action);

// ---- What the game tables say
/// Of its random options.
void GetRandomAbility(const _ITEM_DATA& item, const TableHelper::AbilityAction& action);
/// Each transcendence raises it by 2. 0 when the tables do not know the item.
int32_t GetMaxLevel(const _ITEM_DATA& item);
/// The experience that it gives as material. `row` is its own, if it is known already.
int32_t GetExpSacrifice(const _ITEM_DATA& item, const _TABLE_ITEM* row = nullptr);

// ---- For the log
std::string ToString_Property(const _ITEM_DATA& item);
std::string ToString_RandomAbility(const _ITEM_DATA& item);
std::string ToString2(const _ITEM_DATA& item);
std::string ToString2(const _STONE_DATA& stone);
std::string ToString2(std::span<const _STONE_DATA> stones);
std::string ToString2(std::span<const int32_t> values);
