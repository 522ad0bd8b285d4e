/*
 * Checks the game's tables for trades that would create gold from nothing. The fixture first finds
 * how much gold a unit of each currency can buy, then lowers the cost of items over shop goods,
 * guild store and recipes until no cost changes. The test compares these costs with what merchants
 * pay, for single items and for the summed contents of packages.
 */
#include "../../engine/TemporaryFolder.h"
#include "engine/Localization.h"
#include "server/GameService.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/UpgradeRows.h"

#include <gtest/gtest.h>

namespace server
{
using enum eSHOP_BUY_TYPE;
using enum eSHOP_PRICE_TYPE;

namespace
{
/// Fixture for comparing the cost of items with the price that merchants pay for them.
class PricesTest : public testing::Test
{
protected:
    // Infinity loses each comparison with a real cost, so an item without a known source is never
    // taken for a cheap one.
    static constexpr double never = std::numeric_limits<double>::infinity();

    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    TableManager& tables = service.tables;
    std::map<uint32_t, double> worths; // the most gold that a unit of a currency buys
    std::map<uint32_t, double> costs;  // the lowest cost of an item, bought or crafted

    PricesTest()
    {
        Localization::load(folder.path / "texts.txt");
        for (const _TABLE_SHOP* const goods : tables.mTableShop.Values())
            if (goods->dwBuyType == SHOP_BUY_TYPE_GOLD && goods->dwPriceType != +SHOP_PRICE_TYPE_ITEM) {
                double& worth = worths[goods->dwPriceType];
                // Keeps the best rate: 1,000 gold for 10 rubies makes a ruby worth 100, and a
                // worse offer does not lower that.
                worth = std::max<double>(worth, static_cast<float>(goods->dwValueCount) / goods->fPriceValue);
            }
        // Gold is its own measure, so prices in gold pass through inGold unchanged.
        worths[+SHOP_PRICE_TYPE_GOLD] = 1;
        // One pass is not enough, because a material that became cheaper can make a recipe cheaper
        // in the next pass.
        while (findCheaper()) {
        }
    }

    double costOf(uint32_t item) const { return costs.contains(item) ? costs.at(item) : never; }
    /// Converts a price to gold. `item`: the item to pay with, if the price is in items. Infinity for currencies that cannot
    /// buy gold.
    double inGold(uint32_t currency, uint32_t item, double price) const
    {
        if (currency == +SHOP_PRICE_TYPE_ITEM) return price * costOf(item);
        return worths.contains(currency) ? price * worths.at(currency) : never;
    }
    double priceOf(const _TABLE_SHOP& goods) const
    {
        // A currency without an entry in `worths` yields infinity, so the minimum falls to the
        // other price.
        const double first = inGold(goods.dwPriceType, goods.dwPriceItemID, goods.fPriceValue),
                     second = inGold(goods.dwPriceType2, goods.dwPriceItemID2, goods.fPriceValue2);
        // Goods outside any chain of follow-up offers and outside the lucky shop count at half
        // price: a price worth 100 gold enters the comparison as 50.
        const bool isAtSales = goods.dwNextShopID == 0 && goods.dwBuyType != SHOP_BUY_TYPE_LUCKY_SHOP &&
                               tables.Query("dwNextShopID = {0}", tables.mTableShop, goods.dwShopID).empty();
        return std::min(first, second) * (isAtSales ? 0.5 : 1);
    }
    bool findCheaper()
    {
        bool isAny = false;
        const auto offer = [&](uint32_t item, double cost) {
            // Equal costs must be turned away too; otherwise each pass would report a change and
            // the loop in the constructor would not end.
            if (cost >= costOf(item)) return;
            costs[item] = cost;
            isAny = true;
        };
        for (const _TABLE_SHOP* const goods : tables.Query("dwVisible = 1 and dwBuyType in (7, 15)", tables.mTableShop))
            offer(goods->dwBuyValue, priceOf(*goods) / goods->dwValueCount);
        for (const _TABLE_GUILD_STORE* const goods : tables.mTableGuildStore.Values())
            offer(static_cast<uint32_t>(goods->dwItemID),
                  inGold(static_cast<uint32_t>(goods->dwPriceType), 0, goods->dwPriceValue) / goods->dwBuyCount);
        for (const _TABLE_ITEM_COMBINE* const recipe : tables.mTableItemCombine.Values()) {
            // A material without a known cost makes the sum infinite, and `offer` then drops the
            // recipe. It gets another chance in the next pass.
            double cost = recipe->dwgold;
            for (size_t i = 0; i < recipe->materialID.size(); ++i)
                if (recipe->materialID[i])
                    cost += recipe->materialValue[i] * costOf(static_cast<uint32_t>(recipe->materialID[i]));
            // The chance is in ten-thousandths. At 5,000 every second attempt succeeds on average,
            // so a recipe that takes 300 gold costs 600 per item.
            offer(static_cast<uint32_t>(recipe->item_id), cost / (recipe->dwprobability / 10'000.0));
        }
        return isAny;
    }
    /// Returns the price that merchants pay for `item`, or the value in gold if `item` stands for gold or rubies.
    double salesPriceOf(int32_t item) const
    {
        constexpr int32_t gold = 2, ruby = 3;
        const _TABLE_ITEM* const row = tables.mTableItem.Find(item);
        if (item == gold) return 1;
        // Throws if no goods in the shop table sell gold for rubies.
        if (item == ruby) return worths.at(+SHOP_PRICE_TYPE_RUBY);
        return row && row->dwCanStoreSell ? row->dwSellPriceGold : 0;
    }
};
} // namespace

TEST_F(PricesTest, NoItemSellsForMoreThanItCosts)
{
    constexpr double rounding = 1e-6;
    // With few or no costs found, the loop below would pass without having checked much.
    ASSERT_GT(costs.size(), 30u);
    for (const auto& [item, cost] : costs)
        EXPECT_LE(salesPriceOf(static_cast<int32_t>(item)), cost + rounding)
            << tables.mTableItem[item].ItemName() << " (" << item << ")";
    for (const _TABLE_SHOP* const goods : tables.Query("dwBuyType = 8 and dwPriceType <> 5", tables.mTableShop)) {
        // Sums what a merchant would pay for the contents: three items at 20 and one at 40 make 80
        // + 20 = 100.
        double sales = 0;
        tables.mTableShopPackageItem[goods->dwpackageID].GetItem(
            [&](int32_t item, int32_t count) { sales += count * salesPriceOf(item); });
        EXPECT_LE(sales, priceOf(*goods) + rounding) << goods->ShopName() << " (" << goods->dwShopID << ")";
    }
}
} // namespace server
