/*
 * Gives lists of items and currencies to a player and reports the result, either in packets of its
 * own or in data for a reply. The payments go through bring(), which gives either everything or
 * nothing, and copy the stacks with show(). Points are reported by comparison with an earlier
 * copy, which therefore has to be taken before anything is given. The variants with mail make a
 * first attempt and, on a Refusal, mail all the items and give the currencies alone.
 */
#include "server/features/items/Rewards.h"

#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/World.h"

#include <algorithm>
#include <array>

namespace server
{
namespace
{
/// Gives all rewards. Returns the inventory stacks to show to the player, each once.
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
                // Held back until all items have found room, because the rollback below restores
                // the inventory but not the points.
                currencies.push_back(reward);
                continue;
            }
            const _ITEM_DATA& thing = player.give(reward.item, reward.count);
            // Two rewards can end up in the same stack. It is listed once, with the count after
            // the later one.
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

/// Copies items into a reward packet. If the packet has too few slots, also sends the whole inventory.
void show(Player& player, std::span<const _ITEM_DATA> things, _REWARD_DATA& news)
{
    const size_t shown = std::min(things.size(), news.ItemData.size());
    if (shown < things.size()) player.tellBag();
    std::ranges::copy(things.first(shown), news.ItemData.begin());
}
constexpr int32_t luckyCoin = 82; // item id
} // namespace

void Gains::tell(std::span<const _ITEM_DATA> items, int32_t creature) const
{
    const auto now = [this](ePOINT point) { return player_.point(point); };
    _PACKET_BROADCAST_PLAYER_REWARD packet{.nExp = player_.record.llExp,
                                           .nGold = now(ePOINT::GOLD),
                                           .nRuby = now(ePOINT::RUBY),
                                           .nCash = now(ePOINT::CASH),
                                           .nSocialPoint = now(ePOINT::SOCIALPOINT),
                                           .nSkillPoint = now(ePOINT::SKILLPOINT),
                                           .nMunpaPoint = now(ePOINT::MUNPAPOINT),
                                           .nTargetID = creature};
    show(player_, items, packet.RewardData);
    if (hasGained(ePOINT::ROULETTEPOINT2) || hasGained(ePOINT::MUNPAGOLD) || hasGained(ePOINT::PVPMODE)) {
        // Only this packet has these points. It replaces all points, so the reward packet must not add lucky coins again.
        auto points = player_.record.nPoint;
        points[+ePOINT::GOLD] = before_[+ePOINT::GOLD]; // the reward packet announces the gold
        player_.send(_PACKET_BROADCAST_PLAYER_EXP{.nPoint = points, .llExp = player_.record.llExp});
    } else {
        packet.RewardData.nPoint[+ePOINT::SEASONPASS] = now(ePOINT::SEASONPASS) - before_[+ePOINT::SEASONPASS];
        // Lucky coins travel as an item in the first slot that show() left empty, with the gain as
        // the count: from 3 to 5 coins gives 2. Without an empty slot, they are left out.
        const auto free = std::ranges::find(packet.RewardData.ItemData, 0, &_ITEM_DATA::nItemID);
        if (hasGained(ePOINT::LUCKYCOIN) && free != packet.RewardData.ItemData.end())
            *free = {.nItemID = luckyCoin, .nCount = now(ePOINT::LUCKYCOIN) - before_[+ePOINT::LUCKYCOIN]};
    }
    tellWheel();
    player_.send(packet);
}

void Gains::tellEventPoints() const
{
    tellWheel();
    if (std::ranges::any_of(std::array{ePOINT::ROULETTEPOINT2, ePOINT::LUCKYCOIN, ePOINT::MUNPAPOINT, ePOINT::MUNPAGOLD,
                                       ePOINT::ARENAPOINT, ePOINT::PVPMODE},
                            [this](ePOINT point) { return hasGained(point); }))
        player_.send(_PACKET_BROADCAST_PLAYER_EXP{.nPoint = player_.record.nPoint, .llExp = player_.record.llExp});
    if (hasGained(ePOINT::SEASONPASS)) player_.tellCurrencies();
}

void Gains::tellWheel() const
{
    if (hasGained(ePOINT::ROULETTEPOINT))
        player_.send(
            _PACKET_BROADCAST_ROULETTEPOINT_UPDATE{.nRoulettePoint = player_.point(ePOINT::ROULETTEPOINT),
                                                   .nRouletteDailyPoint = player_.point(ePOINT::ROULETTEDAILYPOINT)});
}

void payOut(Player& player, std::span<const Reward> rewards)
{
    // Constructed before bring(), or the comparison would find no gains. A Refusal from bring()
    // leaves this function before tell() sends anything.
    const Gains gains(player);
    gains.tell(bring(player, rewards));
}

_REWARD_DATA handOver(Player& player, std::span<const Reward> rewards)
{
    const auto before = player.record.nPoint;
    _REWARD_DATA goods;
    show(player, bring(player, rewards), goods);
    // Unlike the items, whose counts are totals of the stacks, points are returned as gains: 100
    // gold before and 150 after give 50.
    std::ranges::transform(player.record.nPoint, before, goods.nPoint.begin(), std::minus());
    return goods;
}

// Relies on `give` changing nothing when it throws a Refusal, as the whole list is dealt with
// again afterwards. `give` is payOut() or handOver(), and its result is passed on.
template <class Give>
static auto giveOrMail(Give give, Player& player, std::vector<Reward> rewards, const std::string& sender)
{
    constexpr int32_t noRoom = 60017;
    try {
        return give(player, rewards);
    } catch (const Refusal&) {
        const auto things =
            std::ranges::partition(rewards, [&](const Reward& reward) { return player.isCurrency(reward.item); });
        // Empty entries are skipped here as in bring(), so that they cause no mail.
        for (const Reward& thing : things)
            if (thing.item != 0 && thing.count > 0)
                player.sendMail({.itemid = thing.item, .count = thing.count, .titleid = noRoom, .nickname = sender});
        // partition() moved the currencies to the front, so this range holds them alone. They need
        // no room in the inventory.
        return give(player, {rewards.begin(), things.begin()});
    }
}

void payOutOrMail(Player& player, std::vector<Reward> rewards, const std::string& sender)
{
    giveOrMail(payOut, player, std::move(rewards), sender);
}

void payOutLate(Player& player, std::span<const Reward> rewards)
{
    // Makes a copy, because giveOrMail() reorders its list.
    payOutOrMail(player, {rewards.begin(), rewards.end()}, "tb_mobile_string_szText60002");
}

_REWARD_DATA handOverOrMail(Player& player, std::vector<Reward> rewards, const std::string& sender)
{
    return giveOrMail(handOver, player, std::move(rewards), sender);
}

_REWARD_DATA withGainedCounts(_REWARD_DATA given, const ItemSlots& before)
{
    int32_t serial = std::numeric_limits<int32_t>::max(); // unlike any in the inventory
    for (_ITEM_DATA& thing : given.ItemData) {
        if (thing.nSerial == 0) continue;
        // A stack of 10 that grew to 13 is reported as 3. A stack that did not exist before keeps
        // its full count.
        if (const auto stack = GetItemData(before, thing.nSerial)) thing.nCount -= stack->nCount;
        thing.nSerial = serial--;
    }
    return given;
}
} // namespace server
