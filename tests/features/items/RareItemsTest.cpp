/*
 * Checks which rare finds are announced to other players. Lin defeats bosses, buys draws and
 * crafts, while Mei's client shows what was announced. Reading the notices also clears them, so
 * each check sees only what happened since the previous one.
 */
#include "../../SampleIds.h"
#include "../../server/LinAndMei.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/features/shop/Shop.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"

namespace server
{
namespace
{
class RareItemsTest : public LinAndMei
{
protected:
    /// Returns and clears the notices that Mei's client has received.
    std::string news()
    {
        std::string news;
        for (const auto& notice : meisClient.all<_PACKET_BROADCAST_NOTICE>())
            news += std::to_string(notice->nMessageID) + ": " + notice->szParam[0].str() + " " +
                    notice->szParam[1].str() + "; ";
        // Drops all packets received so far, not just the notices.
        meisClient.received.clear();
        return news;
    }
    void fell(int32_t boss)
    {
        for (auto& [sequence, creature] : lin.zone().creatures)
            if (creature.row->dwID == boss) return lin.zone().hurt(creature, 1'000'000, lin);
        ADD_FAILURE() << boss;
    }
};
} // namespace

TEST_F(RareItemsTest, AnnouncesRareItemsToAllPlayers)
{
    constexpr int32_t frostfur = 3005, thief = 3006, redSeal = 8721;
    // One second before noon; the run below comes before the bosses are looked up.
    service.setNow(DateTime(2026, 3, 2, 11, 59, 59));
    ASSERT_EQ(enter(linsClient, forest), 1);
    run(2);
    fell(thief);
    EXPECT_EQ(news(), "") << "this boss respawns every minute";
    fell(frostfur);
    EXPECT_EQ(news(), "10501: Lin " + std::to_string(redSeal) + "; ");

    constexpr int32_t ironSword = 1102, cloudPiercer = 1305, dryThunder = 1206, elevenDraws = 7102;
    lin.point(ePOINT::RUBY) = 10'000;
    auto& draws = ShopBooks::of(service).draws;
    // Fixes the results of the eleven draws. The list is filled again before the second purchase.
    draws.assign(11, ironSword);
    linsClient.send(_PACKET_REQUEST_BUY_ITEM{.nShopID = elevenDraws, .nCount = 1});
    EXPECT_EQ(news(), "");
    draws.assign(11, ironSword);
    // Two rare items in one purchase give a single notice, here for the later one.
    draws[3] = cloudPiercer;
    draws[5] = dryThunder;
    linsClient.send(_PACKET_REQUEST_BUY_ITEM{.nShopID = elevenDraws, .nCount = 1});
    EXPECT_EQ(news(), "10502: Lin " + std::to_string(dryThunder) + "; ") << "only the highest grade is announced";

    constexpr int32_t pineCloak = 8504, tigerRobe = 8505, moss = 7002, silk = 7005, recipe = 32;
    lin.point(ePOINT::GOLD) = 100'000;
    // Given once for both calls of make().
    for (const auto& [thing, count] : {std::pair(pineCloak, 2), {moss, 8}, {silk, 80}}) lin.give(thing, count);
    const auto make = [&] {
        linsClient.send(_PACKET_REQUEST_ITEM_COMBINE_MAKING{.nCombineIndex = recipe, .nCount = 1});
        return news();
    };
    EXPECT_EQ(make(), "10503: Lin " + std::to_string(tigerRobe) + "; ");
    // Blocking goes by name and applies to the receiver: the same crafting now sends Mei nothing.
    mei.record.ChatBlock[0].szNickName = "Lin";
    EXPECT_EQ(make(), "") << "Mei has blocked Lin";
}
} // namespace server
