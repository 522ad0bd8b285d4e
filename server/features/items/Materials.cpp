/*
 * Collects the items that a player spends as materials, and handles gold and chances that go with
 * them. add(), addKind() and choose() only check items and note the counts per serial in counts_;
 * use() later takes them all from the inventory. A refusal during the collection therefore leaves
 * the inventory unchanged, and callers should finish their other checks before use().
 */
#include "server/features/items/Materials.h"

#include "player/Items.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "server/GameService.h"
#include "tables/rows/SkillRows.h"

namespace server
{
void payGold(Player& player, int64_t gold)
{
    // Limits the price before the cast, which would otherwise turn a larger sum into a wrong,
    // possibly negative one.
    player.pay(ePOINT::GOLD, static_cast<int32_t>(std::min<int64_t>(gold, INT32_MAX)));
    player.tellCurrencies();
}

int32_t chanceOfAuras(const Player& player)
{
    constexpr int32_t raises = 703, lowers = 704;
    int32_t chance = 0;
    for (const _AURA_DATA& aura : player.record.AuraData) {
        const _TABLE_AURA* const row = aura.nAuraID ? player.service.tables.mTableAura.Find(aura.nAuraID) : nullptr;
        // Raising auras keep their amount in dwValue, lowering ones in dwProbability. With 5 and 3
        // the result is 2; it can also be negative.
        if (row && std::cmp_equal(row->dwType, raises)) chance += static_cast<int32_t>(row->dwValue);
        if (row && std::cmp_equal(row->dwType, lowers)) chance -= static_cast<int32_t>(row->dwProbability);
    }
    return chance;
}

// ---- Materials

const _ITEM_DATA& Materials::add(int32_t serial, int32_t count)
{
    const _ITEM_DATA& item = player_.item(serial);
    demand(serial != target_ && !item.nLock && !IsWorn(player_.record, serial));
    // Counts add up over several calls: 3 and then 4 pieces from a stack of 5 make 7 and are
    // refused.
    if ((counts_[serial] += count) > item.nCount) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    return item;
}

void Materials::addKind(int32_t itemID, int32_t count)
{
    for (const Held<_ITEM_DATA>& item : UsableItems(player_.record, itemID)) {
        if (count == 0) return;
        // Spreads the need over several stacks: 12 pieces from stacks of 5 and 10 become 5 and 7.
        const int32_t part = std::min(count, item->nCount);
        add(item->nSerial, part);
        count -= part;
    }
    if (count > 0) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
}

void Materials::use(std::span<_ITEM_DATA> left, std::string_view loss)
{
    for (size_t i = 0; const auto& [serial, count] : counts_) {
        _ITEM_DATA& item = player_.item(serial);
        // Copies the item before take() changes it. `left` may be shorter than the list; further
        // items are taken without a copy.
        if (i < left.size()) (left[i] = item).nCount -= count;
        player_.take(item, count, loss);
        ++i;
    }
}

Gain choose(Player& player, std::span<const int32_t> serials, Materials& materials,
            const std::function<bool(const _TABLE_ITEM&)>& fits,
            const std::function<int32_t(const _ITEM_DATA&)>& experienceOf)
{
    Gain gain;
    for (const int32_t serial : serials) {
        if (serial == 0) continue;
        const _ITEM_DATA& item = materials.add(serial);
        const _TABLE_ITEM& row = player.rowOf(item);
        // Without an experienceOf function, the usual sacrifice value counts.
        const int32_t experience = experienceOf ? experienceOf(item) : GetExpSacrifice(item, &row);
        demand(fits(row) && experience > 0); // would be wasted
        gain.experience += experience;
        gain.gold += row.dwUpgradeGold;
    }
    demand(gain.experience > 0);
    return gain;
}
} // namespace server
