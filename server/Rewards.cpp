#include "server/Rewards.h"

#include "server/Player.h"

#include <algorithm>

namespace server
{
namespace
{
/// Returns what lies in the bag now, each stack once.
std::vector<_ITEM_DATA> bring(Player& player, std::span<const Reward> rewards)
{
    auto& bag = player.record.ItemData;
    const auto before = bag;
    std::vector<_ITEM_DATA> things;
    std::vector<Reward> currencies;
    try {
        for (const Reward& reward : rewards) {
            if (reward.item == 0 || reward.count < 1) continue;
            if (player.isCurrency(reward.item)) {
                currencies.push_back(reward);
                continue;
            }
            const _ITEM_DATA& thing = player.give(reward.item, reward.count);
            const auto known = std::ranges::find(things, thing.nSerial, &_ITEM_DATA::nSerial);
            if (known == things.end())
                things.push_back(thing);
            else
                *known = thing;
        }
    } catch (const Refusal&) {
        bag = before;
        throw;
    }
    for (const Reward& reward : currencies) player.receive(reward.item, reward.count);
    return things;
}
} // namespace

void payOut(Player& player, std::span<const Reward> rewards) { player.reward(bring(player, rewards)); }

_REWARD_DATA handOver(Player& player, std::span<const Reward> rewards)
{
    const auto before = player.record.nPoint;
    _REWARD_DATA goods;
    std::ranges::copy(bring(player, rewards), goods.ItemData.begin());
    std::ranges::transform(player.record.nPoint, before, goods.nPoint.begin(), std::minus());
    return goods;
}
} // namespace server
