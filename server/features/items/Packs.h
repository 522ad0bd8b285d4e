#pragma once

#include "server/features/items/Rewards.h"

#include <cstdint>
#include <span>

struct _TABLE_ITEM_PACK_CLASS_01;
struct _TABLE_ITEM_PACK_CLASS_02;
class TableManager;

namespace server
{
/// Returns a random index. `weights` are the relative probabilities of the indices.
size_t chooseByWeight(std::span<const int32_t> weights);
/// Returns a random group of a loot box.
const _TABLE_ITEM_PACK_CLASS_02& chooseGroup(TableManager& tables, const _TABLE_ITEM_PACK_CLASS_01& pack);
/// Draws a random item from a loot box (gacha, `_TABLE_ITEM_PACK_CLASS`). Throws Refusal for an unknown id.
Reward drawFrom(int32_t pack);
} // namespace server
