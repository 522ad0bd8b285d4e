/*
 * Sells additional slots in steps, where each step is a row of the shop table. Ask works out which
 * steps the player can still buy, and opens a price dialog for them. The dialog calls pricesOf
 * whenever the count changes, and buy when the player confirms. The steps are then bought one
 * after another, each waiting for the answer to the one before.
 */
#include "features/items/SlotPurchase.h"

#include "features/shop/InterPriceMessage.h"
#include "features/shop/InterShop.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/Currencies.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableManager.h"
#include "ui/InterWait.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

#include <span>

namespace
{
// A single purchase, copied from a shop row.
struct Step
{
    int32_t shopID;
    eSHOP_PRICE_TYPE priceType;
    int32_t price;
};

using PriceData = InterPriceMessage::PriceData;

/// Returns the total prices in diamonds, rubies and gold.
std::vector<PriceData> pricesOf(std::span<const Step> steps)
{
    using enum eSHOP_PRICE_TYPE;
    std::vector<PriceData> prices;
    // The result has an entry for each of the three currencies in this order, with an empty text
    // where nothing is due. Steps for 10 and 20 diamonds give a diamond price of 30 and two empty
    // ones.
    for (const eSHOP_PRICE_TYPE type : {SHOP_PRICE_TYPE_DIAMOND, SHOP_PRICE_TYPE_RUBY, SHOP_PRICE_TYPE_GOLD}) {
        int64_t sum = 0;
        for (const Step& step : steps)
            if (step.priceType == type) sum += step.price;
        const bool enough = user().nPoint[+findCurrency(type)->point] >= sum;
        prices.push_back({type, sum == 0 ? "" : UICommon::GetPrice(sum, enough), enough});
    }
    return prices;
}

/// Buys the slots step by step, and stops after a failure.
void buy(const std::vector<Step>& steps, const Action& actionDone)
{
    // The callbacks are copied, so the counters are shared objects. Plain captured numbers would
    // be counted separately in each copy.
    const auto bought = std::make_shared<size_t>();
    const auto buyNext = [steps, bought, at = std::make_shared<size_t>()](const Action& onAnswer) {
        // The break state must be set before onAnswer, which lets the repetition go on.
        const auto answered = [bought, onAnswer](bool ok, int32_t, int32_t) {
            if (ok)
                ++*bought;
            else
                PacketManager::repeatState = PacketManager::RepeatState::Break;
            onAnswer();
        };
        // Moves on to the next step with each call. The repeat count is the number of steps, which
        // keeps the index in range.
        InterShop::Send_ReqItemBuy(steps[(*at)++].shopID, answered, eSHOP_BUY_TYPE{}, false);
    };
    const auto done = [bought, actionDone] {
        InterWait::Show(false);
        // Also runs when a later step failed, since the slots bought before it have to be shown.
        if (*bought > 0) actionDone();
    };
    InterWait::Show(true);
    NGUIManager::instance()->startTask(PacketManager::Repeat(static_cast<int32_t>(steps.size()), buyNext, done));
}
} // namespace

void SlotPurchase::Ask(int32_t present, Action actionDone) const
{
    if (present < free || present >= most) return;
    std::vector<const _TABLE_SHOP*> rows;
    for (int32_t id = firstShopID; id <= lastShopID; ++id)
        if (const _TABLE_SHOP* const row = TableManager::instance()->mTableShop.Find(id)) rows.push_back(row);
    // The size of the last row is used for all steps, so the rows of a range need equal sizes. A
    // size below 1 ends here, before the divisions.
    const int32_t inStep = rows.empty() ? 0 : static_cast<int32_t>(rows.back()->dwValueCount);
    if (inStep < 1) return;

    // Offers the steps after those already bought, as far as the shop table has them.
    const int32_t next = firstShopID + (present - free) / inStep;
    // With free 20, most 100, steps of 5 and 30 slots present, two steps are already bought. The
    // offer starts at firstShopID + 2 and has at most 14 steps. Rounding down keeps the total from
    // passing the limit.
    const auto left = static_cast<size_t>((most - present) / inStep);
    std::vector<Step> steps;
    for (const _TABLE_SHOP* row : rows)
        if (std::cmp_greater_equal(row->dwShopID, next) && steps.size() < left)
            steps.push_back({static_cast<int32_t>(row->dwShopID), static_cast<eSHOP_PRICE_TYPE>(row->dwPriceType),
                             static_cast<int32_t>(row->fPriceValue)});
    if (steps.empty()) return;

    // Turns a number of slots into whole steps: 12 slots in steps of 5 give 2. The steps are
    // captured by value, because the dialog calls this after Ask has returned.
    const auto stepsFor = [steps, inStep](int32_t count) {
        const auto wanted = static_cast<size_t>(std::max(count / inStep, 0));
        return std::vector(steps.begin(), steps.begin() + static_cast<int>(std::min(wanted, steps.size())));
    };
    const auto question = NGUIManager::instance()->GetUI<InterPriceMessage>(NGType::PriceMessage, true);
    // Price and purchase use the same conversion, so the player pays for exactly the steps that
    // were priced.
    question->onChangePrice = [stepsFor](int32_t count) { return pricesOf(stepsFor(count)); };
    question->onDone = [stepsFor, actionDone](int32_t count) { buy(stepsFor(count), actionDone); };
    question->OnOpen(inStep, static_cast<int32_t>(steps.size()) * inStep);
}
