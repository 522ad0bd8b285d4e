// Conditions for purchases: free slots, limits and prices. Static part of ShopItem.

#include "engine/Localization.h"
#include "features/shop/IAPManager.h"
#include "features/shop/InterShop.h"
#include "features/shop/ShopItem.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/records/User.h"
#include "player/Currencies.h"
#include "player/GameData.h"
#include "player/Purchases.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageOffer.h"
#include "ui/UICommon.h"

namespace
{
using enum eSHOP_PRICE_TYPE;

// Item with its own shortage text: tellShortage shows text 579 for it, and 677 for other items.
constexpr uint32_t riceCake = 22;

/// Returns how much the player has of a currency or, for SHOP_PRICE_TYPE_ITEM, of the item `itemID`. Null for other price
/// types.
std::optional<int64_t> balanceOf(const _USER_DATA& user, eSHOP_PRICE_TYPE type, uint32_t itemID)
{
    // Items are counted in the inventory; the other balances are entries of `nPoint`, found
    // through the currency's `point`.
    if (type == SHOP_PRICE_TYPE_ITEM) return GetItemData_ItemCount(user, static_cast<int32_t>(itemID));
    const Currency* const currency = findCurrency(type);
    return currency ? std::optional<int64_t>(user.nPoint[+currency->point]) : std::nullopt;
}

/// Tells the player that the balance is too low. For gold, rubies and diamonds, may also offer to open the shop tab that sells
/// them.
void tellShortage(eSHOP_PRICE_TYPE type, uint32_t itemID)
{
    struct Shortage
    {
        eSHOP_PRICE_TYPE type;
        uint32_t text;
        void (*open)(); // opens the tab that sells it
    };
    // One row for each price type that can run short. The lookup below relies on finding a row, so
    // a new currency with a balance needs one here too.
    static constexpr Shortage shortages[] = {
        {SHOP_PRICE_TYPE_GOLD, 613, InterShop::OnOpenGold},
        {SHOP_PRICE_TYPE_RUBY, 614, InterShop::OnOpenRuby},
        {SHOP_PRICE_TYPE_DIAMOND, 354, InterShop::OnOpenDiamond},
        {SHOP_PRICE_TYPE_SOCIAL_POINT, 617, nullptr},
        {SHOP_PRICE_TYPE_MILEAGE, 618, nullptr},
        {SHOP_PRICE_TYPE_ITEM, 677, nullptr},
        {SHOP_PRICE_TYPE_ARENA3VS3, 350, nullptr},
        {SHOP_PRICE_TYPE_MUNPA_GOLD, 580, nullptr},
    };
    // While purchases are closed, the diamond tab is not offered. The player reads how to earn
    // diamonds instead.
    if (type == SHOP_PRICE_TYPE_DIAMOND && !IAPManager::WhyClosed().empty())
        return MessageBox::Set(Localization::text("InterShop.EarnDiamonds"));
    const Shortage& shortage = *std::ranges::find(shortages, type, &Shortage::type);
    const uint32_t text = type == SHOP_PRICE_TYPE_ITEM && itemID == riceCake ? 579 : shortage.text;
    // Copies the function pointer, because the answer comes after this function has returned. A
    // null `open` leaves nothing to do.
    const auto answered = [open = shortage.open](bool yes) {
        if (yes && open) open();
    };
    // Cancel only makes sense if OK opens a tab. Gold gets both buttons, mileage only OK.
    MessageBox::Set(MessageOffer(TableHelper::GetString(text), answered, 0,
                                 shortage.open ? MessageBox::BS_OKCANCEL : MessageBox::BS_OK));
}

// Currencies go to a balance and take no slot. An item without a table row is treated like an
// ordinary one, so IsNeedEmptySlot decides.
bool needsPlace(const _USER_DATA& user, int32_t item, int32_t count)
{
    const _TABLE_ITEM* const row = tables().mTableItem.Find(item);
    return !(row && isCurrency(user, row->dwItemType)) && IsNeedEmptySlot(user, item, count);
}

/// Returns the number of free slots that the goods need. Assumes that each item fits into one stack, and ignores `dwBuyType2`.
/// Null for an unknown package.
std::optional<int32_t> placesFor(const _USER_DATA& user, const _TABLE_SHOP& tbl)
{
    switch (tbl.dwBuyType) {
    case eSHOP_BUY_TYPE::SHOP_BUY_TYPE_GACHA: return 1;
    case eSHOP_BUY_TYPE::SHOP_BUY_TYPE_ITEM:
    case eSHOP_BUY_TYPE::SHOP_BUY_TYPE_LUCKY_SHOP:
        // The bool becomes 0 or 1 slots.
        return needsPlace(user, static_cast<int32_t>(tbl.dwBuyValue), static_cast<int32_t>(tbl.dwValueCount));
    // A fixed number that does not depend on the inventory: with 10 free slots, CheckBuyCondition
    // refuses these goods.
    case eSHOP_BUY_TYPE::SHOP_BUY_TYPE_GACHA_SEQUENCE: return 11;
    case eSHOP_BUY_TYPE::SHOP_BUY_TYPE_PACKAGE: {
        const auto* const package = tables().mTableShopPackageItem.Find(tbl.dwpackageID);
        // Null differs from 0 here: CheckBuyCondition refuses null, while 0 means that no slot is
        // needed.
        if (!package) return {};
        // Each item is compared with the inventory as it is now. A package of gold and two items
        // that need a new slot gives 0 + 1 + 1 = 2.
        int32_t places = 0;
        package->GetItem([&](int32_t item, int32_t count) { places += needsPlace(user, item, count); });
        return places;
    }
    default: return 0;
    }
}

/// Whether the player's diamonds or rubies, plus the amount that the goods add, exceed the server's maximum. Ignores the
/// contents of packages. Shows an error if the maximum is exceeded.
bool exceedsMost(const _USER_DATA& user, const _TABLE_SHOP& tbl)
{
    // The maximum itself is still allowed: 199,999,000 plus 1,000 passes, plus 1,001 does not.
    constexpr int64_t most = 200'000'000;
    const auto exceeds = [&](ePOINT point, eSHOP_BUY_TYPE type, int32_t code) {
        // Summed in 64 bits, so that balance and amounts cannot overflow. Goods that give the same
        // currency in both of their parts count twice.
        int64_t sum = user.nPoint[+point];
        if (tbl.dwBuyType == type) sum += tbl.dwValueCount;
        if (tbl.dwBuyType2 == type) sum += tbl.dwValueCount2;
        if (sum > most) TableHelper::ErrorMessage(code);
        return sum > most;
    };
    // Rubies are only checked if the diamonds pass, so at most one error appears.
    return exceeds(ePOINT::CASH, eSHOP_BUY_TYPE::SHOP_BUY_TYPE_CASH, ErrorCode::ERROR_MAX_CASH) ||
           exceeds(ePOINT::RUBY, eSHOP_BUY_TYPE::SHOP_BUY_TYPE_RUBY, ErrorCode::ERROR_MAX_RUBY);
}
} // namespace

bool ShopItem::CheckPriceType(_USER_DATA& userData, eSHOP_PRICE_TYPE priceType, uint32_t priceItemID, double priceValue,
                              bool bMessageBox)
{
    // These types are not paid from a balance, so there is nothing to compare.
    if (priceType == SHOP_PRICE_TYPE_MONEY || priceType == SHOP_PRICE_TYPE_FREE_PREMIUM ||
        priceType == SHOP_PRICE_TYPE_FREE_SOCIAL)
        return true;
    const auto balance = balanceOf(userData, priceType, priceItemID);
    // A price type without a balance counts as not affordable, and no message is shown, even with
    // `bMessageBox`.
    if (!balance) return false;
    // An exact match is enough: a balance of 500 pays a price of 500.
    const bool isEnough = static_cast<double>(*balance) >= priceValue;
    if (!isEnough && bMessageBox) tellShortage(priceType, priceItemID);
    return isEnough;
}

ShopItem::Price ShopItem::PriceOf(const _TABLE_SHOP& tbl, int32_t choice)
{
    // Goods can have two alternative prices: 0 selects the first, 1 the second. Any other choice
    // gives a default Price.
    if (choice == 0) return {eSHOP_PRICE_TYPE(tbl.dwPriceType), tbl.dwPriceItemID, tbl.fPriceValue};
    if (choice == 1) return {eSHOP_PRICE_TYPE(tbl.dwPriceType2), tbl.dwPriceItemID2, tbl.fPriceValue2};
    return {};
}

bool ShopItem::CheckBuyCondition(const _TABLE_SHOP& tbl, int32_t priceType)
{
    return CheckBuyCondition(tbl, PriceOf(tbl, priceType));
}

// Checks slots, maximum balances, purchase limit and price, in that order. The first failure ends
// the check, so the player sees one message at most.
bool ShopItem::CheckBuyCondition(const _TABLE_SHOP& tbl, const Price& price)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    const auto places = placesFor(user, tbl);
    // An unknown package is refused without a message.
    if (!places) return false;
    // Exactly enough is accepted: 3 free slots hold goods that need 3.
    if (EmptyInvenSlotCount(user) < *places) {
        InterShop::ShortInvenWarning();
        return false;
    }
    if (exceedsMost(user, tbl)) return false;
    if (IsLimitReached(user, tbl)) {
        MessageBox::Set(TableHelper::GetString(338));
        return false;
    }
    // Type 0 means that there is no price to check. The price comes last, so the offer to open
    // another shop tab only appears if nothing else prevents the purchase.
    return +price.type == 0 || CheckPriceType(user, price.type, price.itemID, price.value, true);
}

bool ShopItem::IsLimitReached(_USER_DATA& user, const _TABLE_SHOP& tbl)
{
    using enum eLIMITTYPE;
    // A costume that the player already has counts as a reached limit, whatever the limit type of
    // the goods.
    if (HasCostume(user, tbl, tables())) return true;
    // Goods with these two types are not limited by the number of purchases.
    if (tbl.dwTimeLimitType == eLIMITTYPE_NONE || tbl.dwTimeLimitType == eLIMITTYPE_MINUTE) return false;
    const _SHOP_DATA* const bought = GetShopData(user, tbl.dwShopID);
    // Without a record nothing was bought yet, so the limit is not reached. With a limit of 3, a
    // count of 2 allows one more purchase and 3 does not. The std function compares signed with
    // unsigned values correctly.
    return bought && std::cmp_greater_equal(bought->nCount, tbl.dwTimeLimit_Count);
}

// An item price names its item itself; for other types the item comes from a table that is indexed
// by the price type, so the type must lie within that table.
int32_t ShopItem::ItemOf(const Price& price)
{
    return price.type == SHOP_PRICE_TYPE_ITEM ? static_cast<int32_t>(price.itemID)
                                              : GameData::priceTypeItemID[+price.type];
}

std::string ShopItem::PriceText(const Price& price)
{
    const Currency* const currency = findCurrency(price.type);
    // A known currency brings its own item; ItemOf is only asked for the rest.
    const _TABLE_ITEM* const row = tables().mTableItem.Find(currency ? currency->item : ItemOf(price));
    // Rubies and diamonds come first, because their localized names take precedence over the item
    // name. Mileage is the name for whatever has no item row.
    const std::string name = price.type == SHOP_PRICE_TYPE_RUBY      ? Localization::text("Rubies")
                             : price.type == SHOP_PRICE_TYPE_DIAMOND ? Localization::text("Diamonds")
                             : row                                   ? row->ItemName()
                                                                     : Localization::text("Mileage");
    return UICommon::GetDigitNumber(price.value) + " " + name;
}
