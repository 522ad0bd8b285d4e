#include "server/Rewards.h"

#include "server/Player.h"

namespace server
{
void payOut(Player& player, std::span<const Reward> rewards)
{
    auto& bag = player.record.ItemData;
    const auto before = bag;
    std::vector<_ITEM_DATA> things;
    std::vector<Reward> currencies;
    try {
        for (const Reward& reward : rewards) {
            if (reward.item == 0 || reward.count < 1) continue;
            if (player.isCurrency(reward.item))
                currencies.push_back(reward);
            else
                things.push_back(player.give(reward.item, reward.count));
        }
    } catch (const Refusal&) {
        bag = before;
        throw;
    }
    for (const Reward& reward : currencies) player.receive(reward.item, reward.count);
    player.reward(things);
}
} // namespace server
