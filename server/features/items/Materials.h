#pragma once

// Materials that players consume to improve items, stones and treasures.

#include "server/net/Answer.h"
#include "tables/rows/ItemRows.h"

#include <algorithm>
#include <functional>
#include <map>
#include <span>

namespace server
{
/// Deducts gold from the player, and sends the new balances to the client. Throws Refusal if the player has too little gold.
void payGold(Player& player, int64_t gold);
/// Returns the amount by which the player's auras raise the success chance of enchantments. Negative if they lower it.
int32_t chanceOfAuras(const Player& player);

/// Items that a player uses up, for example as materials of an upgrade. Refuses locked and equipped items, and more items than
/// the player has.
class Materials
{
public:
    explicit Materials(Player& player, int32_t target = 0) : player_(player), target_(target) {}
    const _ITEM_DATA& add(int32_t serial, int32_t count = 1);
    /// Adds items of this kind from as many stacks as needed. Takes improved items last.
    void addKind(int32_t itemID, int32_t count);
    /// Removes the materials from the inventory. `left`: receives the changed stacks with their remaining counts, as far as
    /// there is room. `loss`: see Player::take().
    void use(std::span<_ITEM_DATA> left, std::string_view loss = "used up");
    void use(_ITEM_DATA& left) { use({&left, 1}); }

private:
    Player& player_;
    const int32_t target_;              // the item to improve, which cannot be a material
    std::map<int32_t, int32_t> counts_; // by serial
};

struct Gain
{
    int64_t experience = 0, gold = 0;
};
/// Adds the selected items to `materials`. Returns their experience and the cost. Throws Refusal for items
/// that do not fit or give no experience. `experienceOf`: default GetExpSacrifice().
Gain choose(Player& player, std::span<const int32_t> serials, Materials& materials,
            const std::function<bool(const _TABLE_ITEM&)>& fits,
            const std::function<int32_t(const _ITEM_DATA&)>& experienceOf = {});

/// Adds experience, and raises the level up to `highest`. `steps`: total experience at which each level begins, and at which
/// the last one ends.
template <class Thing> void raise(Thing& thing, const std::vector<uint64_t>& steps, int32_t highest, int64_t experience)
{
    const auto last = std::min<size_t>(static_cast<size_t>(highest), steps.size() - 1);
    demand(thing.nLevel < highest && steps.size() > 2);
    const auto total = std::min<uint64_t>(static_cast<uint64_t>(thing.nExp + experience), steps[last - 1]);
    thing.nExp = static_cast<int32_t>(total);
    thing.nLevel = static_cast<int32_t>(std::ranges::upper_bound(steps, total) - steps.begin());
}
} // namespace server
