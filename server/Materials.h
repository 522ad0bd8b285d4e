#pragma once

// What players use up to improve something: an item, a stone, a treasure.

#include "server/Answer.h"
#include "tables/rows/ItemRows.h"

#include <algorithm>
#include <functional>
#include <map>
#include <span>

namespace server
{
/// And tells the player what is left.
void payGold(Player& player, int64_t gold);
/// What the player's auras add to the chance of an enchantment.
int32_t chanceOfAuras(const Player& player);

/// What the player gives for it: nothing that he has locked or wears, and no more than there is.
class Materials
{
public:
    explicit Materials(Player& player, int32_t target = 0) : player_(player), target_(target) {}
    const _ITEM_DATA& add(int32_t serial, int32_t count = 1);
    /// From as many places as it takes, of improved ones last.
    void addKind(int32_t itemID, int32_t count);
    /// Takes them. `left` hears what there is of each now.
    void use(std::span<_ITEM_DATA> left);
    void use(_ITEM_DATA& left) { use({&left, 1}); }

private:
    Player& player_;
    const int32_t target_;              // the item that is improved is no material
    std::map<int32_t, int32_t> counts_; // by serial
};

struct Gain
{
    int64_t experience = 0, gold = 0;
};
/// What the chosen units give, and what it costs to use them. Without another rule, they give what the smithy says.
Gain choose(Player& player, std::span<const int32_t> serials, Materials& materials,
            const std::function<bool(const _TABLE_ITEM&)>& fits,
            const std::function<int32_t(const _ITEM_DATA&)>& experienceOf = {});

/// Gains experience, and the levels that come with it, up to the highest one. `steps`: where each level begins.
template <class Thing> void raise(Thing& thing, const std::vector<uint64_t>& steps, int32_t highest, int64_t experience)
{
    const auto last = std::min<size_t>(static_cast<size_t>(highest), steps.size() - 1);
    demand(thing.nLevel < highest && steps.size() > 2);
    const auto total = std::min<uint64_t>(static_cast<uint64_t>(thing.nExp + experience), steps[last - 1]);
    thing.nExp = static_cast<int32_t>(total);
    thing.nLevel = static_cast<int32_t>(std::ranges::upper_bound(steps, total) - steps.begin());
}
} // namespace server
