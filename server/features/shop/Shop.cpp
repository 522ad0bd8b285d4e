/*
 * Sells goods for currency, items or timed free gifts, and keeps each player's limits and offers
 * up to date. A purchase runs through the offer checks and the price first, then pays, checks for
 * room and gives inside one block that restores the player's record if a step throws. Refusals
 * travel as thrown Refusal values carrying an error code. The current sale, the draws decided
 * beforehand and what each player was told are shared per GameService in ShopBooks. The periodic
 * update replaces an ended sale and clears expired limits, and the purchase checks rely on that
 * clearing because they do not test for expiry themselves.
 */
#include "server/features/shop/Shop.h"

#include "engine/Random.h"
#include "engine/Time.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Purchases.h"
#include "player/UserItems.h"
#include "server/features/events/SeasonPass.h"
#include "server/features/items/Materials.h"
#include "server/features/items/Packs.h"
#include "server/features/items/RareItems.h"
#include "server/player/Periods.h"
#include "server/world/Zone.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"

namespace server
{
namespace
{
using enum eSHOP_BUY_TYPE;
using enum eSHOP_PRICE_TYPE;

constexpr uint32_t arenaGroup = 11;
// Inventory places demanded for a sequence of draws. It has to match the 11 entries of
// Goods::sequence, since give() fills each of them with a draw of its own.
constexpr int32_t drawsAtOnce = 11;
constexpr TimeSpan betweenSales = TimeSpan::hours(1);

// Keyed by the address of the service, so an entry has to be closed before another service can
// appear at the same address. A std::map keeps references to its entries valid while others are
// added, which lets callers hold the ShopBooks they got.
std::map<const GameService*, ShopBooks>& allBooks()
{
    static std::map<const GameService*, ShopBooks> books;
    return books;
}

// A date is unset when both parts are zero. Testing both matters because midnight has a zero time
// on a valid date.
bool isSet(const _DATETIME& date) { return date.nDate != 0 || date.nTime != 0; }

/// Whether a purchase still counts towards the limit. Some limits are permanent.
bool stillCounts(const _SHOP_DATA& bought, const _TABLE_SHOP& goods, DateTime now)
{
    const DateTime time = GetDateTime(bought.dtBuyTime), day = time.date();
    // goesOn gets the full length of the period besides its end: a daily limit used at 15:00 ends
    // at midnight and has a length of 9 hours.
    const auto until = [&](DateTime end) { return goesOn(now, end, end - time); };
    switch (goods.dwTimeLimitType) {
    case eLIMITTYPE::eLIMITTYPE_DAY: return until(day + TimeSpan::days(1));
    // Counts from the midnight that began the day of purchase: dayOfWeek 3 adds four days, and 0
    // adds a full week.
    case eLIMITTYPE::eLIMITTYPE_WEEK: return until(day + TimeSpan::days(7 - day.dayOfWeek()));
    // Goes back to the first of the month before adding one, so a purchase on January 31 ends on
    // February 1 and no nonexistent February 31 comes up on the way.
    case eLIMITTYPE::eLIMITTYPE_MONTH: return until((day - TimeSpan::days(day.day() - 1)).addMonths(1));
    // Runs from the exact moment of purchase, unlike the calendar limits above.
    case eLIMITTYPE::eLIMITTYPE_MINUTE: return until(time + TimeSpan::minutes(goods.dwFreeCooltime));
    default: return true;
    }
}

/// Returns the longest interval between free goods of this price type.
TimeSpan betweenGifts(GameService& service, eSHOP_PRICE_TYPE type)
{
    // All gifts of one price type share a single waiting time in the record, which does not tell
    // which of them set it. The longest interval therefore bounds any of them; without such goods
    // the result is zero.
    uint32_t minutes = 0;
    for (const _TABLE_SHOP* const goods : service.tables.mTableShop.Values())
        if (goods->dwPriceType == static_cast<uint32_t>(type)) minutes = std::max(minutes, goods->dwFreeCooltime);
    return TimeSpan::minutes(minutes);
}

/// Returns the current or next sale: each hour, from minute 15 to 45.
_SALE_SHOP_INFO makeSale(GameService& service)
{
    const DateTime now = service.now();
    // At 14:05 this gives 14:15, a sale still to come. At 14:50 the end, 14:45, has passed, so the
    // start moves on to 15:15; after 23:45 it moves into the next day.
    DateTime start = now.date() + TimeSpan::hours(now.hour()) + TimeSpan::minutes(15);
    const TimeSpan length = TimeSpan::minutes(30);
    if (now >= start + length) start = start + betweenSales;
    // Whole hours in the start time. The number serves as the id of the sale and also picks its
    // goods, so the same hour and the same table give the same sale even after a restart.
    const auto hour = static_cast<int32_t>(start.ticks / TimeSpan::hours(1).ticks);
    // Prices are whole numbers: below 10, a discount of 10 percent has no effect.
    const auto goods =
        service.tables.Query("dwShopType != 0 and dwVisible = 1 and dwPriceType in (1, 2, 3) and "
                             "dwBuyType in (7, 8) and dwClass = 0 and dwNextShopID = 0 and fPriceValue >= 10 and "
                             "(dwPriceType2 = 0 or fPriceValue2 >= 10) and "
                             "dwShopID not in (select dwNextShopID from tb_mobile_shop)",
                             service.tables.mTableShop);
    // The times are filled in even when no goods qualify. update() then sees a sale that is set
    // but inactive, and need not make it again on each pass.
    _SALE_SHOP_INFO sale{.nSaleID = hour, .nActive = !goods.empty()};
    SetDateTime(sale.dtStartTime, start);
    SetDateTime(sale.dtExpireTime, start + length);
    constexpr std::array<int32_t, 4> percent{10, 20, 30, 50};
    for (size_t i = 0; i < std::min(percent.size(), goods.size()); ++i) {
        // Walks through the goods in blocks of four and wraps at the end. With 10 goods, hour 7
        // takes rows 8, 9, 0 and 1, and hour 8 takes 2 to 5. The loop limit keeps one row from
        // appearing twice in a sale when there are fewer than four.
        const size_t next = (static_cast<size_t>(hour) * percent.size() + i) % goods.size();
        sale.m_SaleShop[i] = {static_cast<int32_t>(goods[next]->dwShopID), percent[i]};
    }
    return sale;
}

/// Returns the id of the offer for additional slots that the player can buy next. `goods`: any offer for such slots.
uint32_t nextSlots(const _USER_DATA& record, const _TABLE_SHOP& goods)
{
    constexpr std::array first{Define::TABLE_SHOP_BUT_SLOT_INDEX, Define::TABLE_SHOP_BUY_STORAGE_INDEX};
    // Has to hold before the array access and the division below.
    demand(goods.dwBuyValue < first.size() && goods.dwValueCount > 0);
    // Places open from the start were not bought, so they are taken off. With 50 of those, 60 open
    // now and 5 per offer, 10 / 5 = 2 offers are done and the result is the first id plus 2. This
    // needs consecutive ids and the same dwValueCount in all offers for one kind of slot.
    const int32_t bought = record.nBuySlot[goods.dwBuyValue] - openedPlaces[goods.dwBuyValue];
    return static_cast<uint32_t>(first[goods.dwBuyValue] + bought / static_cast<int32_t>(goods.dwValueCount));
}

// A total equal to the cap passes. The 64-bit parameters let callers add up amounts beyond the
// range of int32_t before comparing.
void checkCap(int64_t total, int64_t most, int32_t refusal)
{
    if (total > most) throw Refusal{refusal};
}
} // namespace

// ---- All players

ShopBooks& ShopBooks::of(const GameService& service) { return allBooks()[&service]; }
// References obtained from of() dangle after this. A later of() for the same service starts with
// empty books.
void ShopBooks::close(const GameService& service) { allBooks().erase(&service); }

// Meant to be called often; calls that come before nextUpdate return at once. The sale is settled
// before the loop, so all players in one pass are told of the same one.
void Shop::update(GameService& service)
{
    constexpr double interval = 0.5;
    ShopBooks& books = ShopBooks::of(service);
    if (Time::real() < books.nextUpdate) return;
    books.nextUpdate = Time::real() + interval;
    // The first test covers new books, whose sale has no expiry time yet.
    if (!isSet(books.sale.dtExpireTime) || !goesOn(service.now(), GetDateTime(books.sale.dtExpireTime), betweenSales))
        books.sale = makeSale(service);
    for (Player* player : service.online()) {
        if (!player->isInZone) continue; // the client is not ready yet
        Shop(*player).renew();
        ShopBooks::Told& told = books.told[player->record.dwPlayerID];
        // The sale goes out again when either value differs, so a change of the player's sequence
        // is enough even while the sale stays the same.
        if (told.sequence == player->sequence && told.sale == books.sale.nSaleID) continue;
        told = {player->sequence, books.sale.nSaleID};
        player->send(_PACKET_BROADCAST_SALE_SHOP{.SaleShopInfo = books.sale});
    }
}

// Expresses a guild store row as a shop row, so that the limit rules here, such as stillCounts(),
// work on both kinds of goods.
_TABLE_SHOP goodsOf(const _TABLE_GUILD_STORE& goods)
{
    constexpr int32_t intoStorage = 2;
    _TABLE_SHOP all;
    all.dwShopID = goods.dwID;
    all.dwVisible = static_cast<uint32_t>(goods.dwVisible);
    // A nonzero type makes checkOffer() treat the goods as listed, which puts dwVisible into
    // effect.
    all.dwShopType = 1;
    all.dwPriceType = static_cast<uint32_t>(goods.dwPriceType);
    all.fPriceValue = static_cast<float>(goods.dwPriceValue);
    // Goods bound for the storage become zero gold: checkRoom() then asks for no inventory place
    // and give() adds nothing to the player, while the purchase is still remembered for its limit.
    all.dwBuyType = goods.dwToSend == intoStorage ? SHOP_BUY_TYPE_GOLD : SHOP_BUY_TYPE_ITEM;
    all.dwBuyValue = static_cast<uint32_t>(goods.dwItemID);
    all.dwValueCount = goods.dwToSend == intoStorage ? 0 : static_cast<uint32_t>(goods.dwBuyCount);
    all.dwTimeLimitType = goods.dwTerm;
    all.dwTimeLimit_Count = static_cast<uint32_t>(goods.dwTermCount);
    // Copied for minute limits alone, because checkOffer() refuses a second purchase whenever
    // dwFreeCooltime is nonzero. With it set, a daily limit of 3 would end after one purchase.
    if (goods.dwTerm == eLIMITTYPE::eLIMITTYPE_MINUTE) all.dwFreeCooltime = static_cast<uint32_t>(goods.dwTermTime);
    return all;
}

// ---- Conditions

void Shop::checkOffer(const _TABLE_SHOP& goods, int32_t count) const
{
    _USER_DATA& record = player_.record;
    const bool isListed = goods.dwShopType != 0; // other windows sell the rest
    // Class 0 in the row means goods for every class.
    const bool isForHim = goods.dwClass == 0 || goods.dwClass == static_cast<uint32_t>(+GetShopClass(record));
    if ((isListed && !goods.dwVisible) || !isForHim) throw Refusal{ErrorCode::ERROR_INVALID_SHOP_ID};

    // Searches the list that remember() fills. Zero marks a free entry there.
    const auto hasBought = [&](uint32_t id) {
        return std::ranges::find(record.nNextShopID, static_cast<int32_t>(id)) != record.nNextShopID.end();
    };
    const auto before =
        player_.service.tables.Query("dwNextShopID = {0}", player_.service.tables.mTableShop, goods.dwShopID);
    // Goods linked by dwNextShopID sell in order. If 10 leads to 11, then 11 is refused until 10
    // has been bought, and 10 is refused from then on. The last link has no successor, so this
    // rule does not stop it from selling again.
    const bool isItsTurn = before.empty() || hasBought(before[0]->dwShopID);
    if (!isItsTurn || (goods.dwNextShopID != 0 && hasBought(goods.dwShopID)))
        throw Refusal{ErrorCode::ERROR_INVALID_SHOP_ID};

    // Slot offers sell strictly one after another. A request based on an outdated count of slots
    // gets ERROR_CHANGED instead of skipping or repeating a step.
    if (goods.dwBuyType == SHOP_BUY_TYPE_SLOT && goods.dwShopID != nextSlots(record, goods))
        throw Refusal{ErrorCode::ERROR_CHANGED};

    // Stands before the early return below, so it also applies to goods without a purchase limit.
    if (HasCostume(record, goods, player_.service.tables)) throw Refusal{ErrorCode::ERROR_SHOP_LIMIT_OVER};
    if (goods.dwTimeLimitType == eLIMITTYPE::eLIMITTYPE_NONE) return;
    const _SHOP_DATA* const bought = GetShopData(record, goods.dwShopID);
    // The mere presence of an entry blocks goods with a waiting time. It disappears when renew()
    // finds it expired, so the end of the wait takes effect at the next update.
    if (goods.dwFreeCooltime != 0 && bought) throw Refusal{ErrorCode::ERROR_NEED_TIME};
    const bool isCounted = goods.dwTimeLimitType != eLIMITTYPE::eLIMITTYPE_MINUTE;
    // With a limit of 5 and 3 already bought, 2 more pass and 3 more are refused as a whole. No
    // entry counts as zero bought.
    if (isCounted && (bought ? bought->nCount : 0) + count > static_cast<int32_t>(goods.dwTimeLimit_Count))
        throw Refusal{ErrorCode::ERROR_SHOP_LIMIT_OVER};
}

int32_t Shop::placesFor(int32_t itemID, int32_t count) const
{
    const _TABLE_ITEM& row = found(player_.service.tables.mTableItem.Find(itemID));
    // A row with a stack size of 0 counts as 1, which also keeps the division below valid.
    const auto most = std::max(1, static_cast<int32_t>(row.dwMaxOverlapCount));
    if (player_.isCurrency(itemID) || !IsNeedEmptySlot(player_.record, itemID, count, most)) return 0;
    // Rounds up: 250 pieces in stacks of 100 give 249 / 100 + 1 = 3 places. Room left in existing
    // stacks is not deducted.
    return (count - 1) / most + 1;
}

// Adds up the main part and the second part before comparing, since each might fit alone but not
// both together. It changes nothing. buy() calls it after payment, so places and currency freed by
// the price already count.
void Shop::checkRoom(const _TABLE_SHOP& goods, int32_t count) const
{
    int32_t places = 0;
    int64_t cash = player_.point(ePOINT::CASH), ruby = player_.point(ePOINT::RUBY), gold = player_.point(ePOINT::GOLD);
    const auto add = [&](eSHOP_BUY_TYPE type, uint32_t value, uint32_t each) {
        const int64_t amount = int64_t(each) * count;
        switch (type) {
        // One place per draw, whatever the item, because draw() always adds a new stack.
        case SHOP_BUY_TYPE_GACHA: ++places; break;
        case SHOP_BUY_TYPE_GACHA_SEQUENCE: places += drawsAtOnce; break;
        case SHOP_BUY_TYPE_ITEM:
        // The amount is cut to 1,000,000 before it is narrowed to int32_t, so a huge product
        // cannot wrap into a small or negative count.
        case SHOP_BUY_TYPE_LUCKY_SHOP:
            places +=
                placesFor(static_cast<int32_t>(value), static_cast<int32_t>(std::min<int64_t>(amount, 1'000'000)));
            break;
        // The contents come from dwpackageID, not from the value passed in.
        case SHOP_BUY_TYPE_PACKAGE:
            found(player_.service.tables.mTableShopPackageItem.Find(goods.dwpackageID))
                .GetItem([&](int32_t item, int32_t itemCount) { places += placesFor(item, itemCount); });
            break;
        case SHOP_BUY_TYPE_CASH: cash += amount; break;
        case SHOP_BUY_TYPE_RUBY: ruby += amount; break;
        case SHOP_BUY_TYPE_GOLD: gold += amount; break;
        default: break;
        }
    };
    add(goods.dwBuyType, goods.dwBuyValue, goods.dwValueCount);
    add(goods.dwBuyType2, goods.dwBuyValue2, goods.dwValueCount2);
    checkCap(places, EmptyInvenSlotCount(player_.record), ErrorCode::ERROR_MAX_INVENTORY);
    checkCap(cash, 200'000'000, ErrorCode::ERROR_MAX_CASH);
    checkCap(ruby, 200'000'000, ErrorCode::ERROR_MAX_RUBY);
    checkCap(gold, INT32_MAX, ErrorCode::ERROR_MAX_GOLD);
}

// ---- Price

int32_t Shop::priceOf(const _TABLE_SHOP& goods, float price, bool isSale) const
{
    const auto full = static_cast<int32_t>(price);
    if (!isSale) return full;
    const _SALE_SHOP_INFO& sale = ShopBooks::of(player_.service).sale;
    const _SALE_SHOP_SALEDATA* const offer = GetSaleData(sale, static_cast<int32_t>(goods.dwShopID));
    const DateTime now = player_.service.now();
    // The books may already hold the next sale, so its start has to be tested as well. The start
    // belongs to the sale and the end does not.
    if (!offer || now < GetDateTime(sale.dtStartTime) || now >= GetDateTime(sale.dtExpireTime))
        throw Refusal{ErrorCode::ERROR_INVALID_SHOP_ID};
    // The discount is rounded down: 10 percent of 15 is 1, which leaves a price of 14. Multiplying
    // in 64 bits keeps high prices from overflowing.
    return full - static_cast<int32_t>(int64_t(full) * offer->nSaleValue / 100);
}

void Shop::pay(const _TABLE_SHOP& goods, eSHOP_PRICE_TYPE type, int32_t itemID, int64_t amount)
{
    // Free goods are paid for with time. One date per price type is shared by all its goods, so
    // taking one gift makes the others of that type wait too.
    const auto takeGift = [&](eDATETIME next) {
        _DATETIME& time = player_.record.DateTime[+next];
        // A date that is set blocks the gift without being compared to the clock; renew() clears
        // it once the wait is over.
        if (isSet(time)) throw Refusal{ErrorCode::ERROR_NEED_TIME};
        SetDateTime(time, player_.service.now() + TimeSpan::minutes(goods.dwFreeCooltime));
    };
    switch (type) {
    case SHOP_PRICE_TYPE_FREE_PREMIUM: return takeGift(eDATETIME::DATETIME_SHOP_FREE_PREMIUM);
    case SHOP_PRICE_TYPE_FREE_SOCIAL: return takeGift(eDATETIME::DATETIME_SHOP_FREE_SOCIAL);
    case SHOP_PRICE_TYPE_ITEM: {
        Materials materials(player_);
        // A unit price times up to 999 pieces can exceed int32_t. The amount then stops at
        // INT32_MAX, where a plain cast could wrap and charge far less.
        materials.addKind(itemID, static_cast<int32_t>(std::min<int64_t>(amount, INT32_MAX)));
        materials.use(std::span<_ITEM_DATA>());
        return;
    }
    default: player_.pay(currencyOf(type), static_cast<int32_t>(std::min<int64_t>(amount, INT32_MAX)));
    }
}

// ---- Purchase

template <class Function> auto Shop::whole(Function function)
{
    // Copies the entire record to the heap, so the stack does not have to hold it. The rollback
    // covers this record and nothing else: mails, packets and changes in the zone stay, so such
    // effects belong as late as possible.
    const auto before = std::make_unique<const _USER_DATA>(player_.record);
    try {
        return function();
    } catch (...) {
        player_.record = *before;
        // Passed on after the rollback, so the caller still learns the reason for the refusal.
        throw;
    }
}

// Called after whole() has returned, so a draw that was rolled back is not announced.
static void tellOfDraws(const Player& player, const _TABLE_SHOP& goods, const Shop::Goods& bought)
{
    if (goods.dwBuyType == SHOP_BUY_TYPE_GACHA) announceRareItem(player, ItemSource::Drawn, {&bought.item, 1});
    if (goods.dwBuyType == SHOP_BUY_TYPE_GACHA_SEQUENCE) announceRareItem(player, ItemSource::Drawn, bought.sequence);
}

Shop::Goods Shop::buy(const _TABLE_SHOP& goods, int32_t count, int32_t choice, bool isSale)
{
    const bool isSecond = choice == 1;
    const auto type = static_cast<eSHOP_PRICE_TYPE>(isSecond ? goods.dwPriceType2 : goods.dwPriceType);
    const bool isGift = type == SHOP_PRICE_TYPE_FREE_PREMIUM || type == SHOP_PRICE_TYPE_FREE_SOCIAL;
    // More than one piece is allowed just for plain items without a waiting time or a successor.
    // Gifts and linked goods could otherwise be taken several times in one request, although their
    // rules permit one.
    const bool isSingle = goods.dwBuyType != SHOP_BUY_TYPE_ITEM || isGift || goods.dwNextShopID != 0 ||
                          goods.dwTimeLimitType == eLIMITTYPE::eLIMITTYPE_MINUTE;
    demand((choice == 0 || isSecond) && count > 0 && count <= (isSingle ? 1 : 999));
    checkOffer(goods, count);
    // priceOf() may refuse, which happens here before anything has been taken.
    const int64_t price = int64_t(priceOf(goods, isSecond ? goods.fPriceValue2 : goods.fPriceValue, isSale)) * count;
    const auto priceItem = static_cast<int32_t>(isSecond ? goods.dwPriceItemID2 : goods.dwPriceItemID);
    // Payment comes first so that an item given up as the price can free its place for the goods.
    // If room is still lacking, the rollback returns the price.
    const Goods bought = whole([&] {
        pay(goods, type, priceItem, price);
        checkRoom(goods, count);
        return give(goods, count);
    });
    // Sent after success, since a refusal leaves the bag as the client knows it.
    if (type == SHOP_PRICE_TYPE_ITEM) player_.tellBag();
    tellOfDraws(player_, goods, bought);
    return bought;
}

// Hands out goods without the offer checks and without payment, so both are up to the caller. The
// delivery still counts towards the limit, because give() remembers it.
Shop::Goods Shop::deliver(const _TABLE_SHOP& goods)
{
    checkRoom(goods, 1);
    const Goods bought = whole([&] { return give(goods, 1); });
    tellOfDraws(player_, goods, bought);
    return bought;
}

Shop::Goods Shop::give(const _TABLE_SHOP& goods, int32_t count)
{
    Goods given;
    const auto value = static_cast<int32_t>(goods.dwBuyValue);
    // A sequence or a package yields several things and fills given.sequence; other types yield at
    // most one, in given.item.
    if (goods.dwBuyType == SHOP_BUY_TYPE_GACHA_SEQUENCE)
        for (_ITEM_DATA& thing : given.sequence) thing = draw(value);
    else if (goods.dwBuyType == SHOP_BUY_TYPE_PACKAGE)
        openPackage(goods, given.sequence);
    else
        given.item = give(goods.dwBuyType, value, static_cast<int32_t>(goods.dwValueCount) * count);
    if (+goods.dwBuyType2 != 0)
        given.bonus = give(goods.dwBuyType2, static_cast<int32_t>(goods.dwBuyValue2),
                           static_cast<int32_t>(goods.dwValueCount2) * count);
    AddPoint(player_.point(ePOINT::MILEAGE), int64_t(goods.dwMileage) * count);
    // Part of the block that can be rolled back: if no entry is left to record a limited purchase,
    // the goods and the price are undone as well.
    remember(goods, count);
    return given;
}

// Returns the item for draws and plain items. Currency, slots and the season pass change the
// player directly and return an empty item.
_ITEM_DATA Shop::give(eSHOP_BUY_TYPE type, int32_t value, int32_t count)
{
    switch (type) {
    case SHOP_BUY_TYPE_GACHA: return draw(value);
    case SHOP_BUY_TYPE_GOLD: AddPoint(player_.point(ePOINT::GOLD), count); return {};
    case SHOP_BUY_TYPE_RUBY: AddPoint(player_.point(ePOINT::RUBY), count); return {};
    case SHOP_BUY_TYPE_CASH: AddPoint(player_.point(ePOINT::CASH), count); return {};
    case SHOP_BUY_TYPE_ITEM: return player_.receive(value, count);
    case SHOP_BUY_TYPE_SLOT: {
        constexpr int32_t most = 250;
        demand(value >= 0 && value < +eBUYSLOT::TOTAL_BUYSLOT);
        int32_t& opened = player_.record.nBuySlot[static_cast<size_t>(value)];
        // Refuses the whole step instead of filling up to the cap: with 248 open, an offer of 5 is
        // turned down.
        if (opened + count > most) throw Refusal{ErrorCode::ERROR_SHOP_LIMIT_OVER};
        opened += count;
        return {};
    }
    case SHOP_BUY_TYPE_SEASON_PASS: SeasonPass(player_).buy(value); return {};
    // Also reached by a sequence or a package as the second part of an offer, since those are
    // handled for the main part alone. The refusal then undoes the purchase.
    default: throw Refusal{ErrorCode::ERROR_CONDITION};
    }
}

/// Draws an item from a loot box, and adds it to the inventory as a new stack, since clients show the count of the stack as the
/// number drawn.
_ITEM_DATA Shop::draw(int32_t pack)
{
    // Draws decided beforehand take precedence over chance. The queue belongs to the service, so
    // the next draw by any player takes its front, whichever loot box was opened, with a count of
    // 1.
    auto& decided = ShopBooks::of(player_.service).draws;
    Reward drawn{.count = 1};
    if (decided.empty()) {
        drawn = drawFrom(pack);
    } else {
        drawn.item = decided.front();
        decided.pop_front();
    }
    return player_.add(found(player_.service.tables.mTableItem.Find(drawn.item)), drawn.count);
}

void Shop::openPackage(const _TABLE_SHOP& goods, std::array<_ITEM_DATA, 11>& things)
{
    auto& tables = player_.service.tables;
    const auto& package = found(tables.mTableShopPackageItem.Find(goods.dwpackageID));
    // Mails are collected and sent after the loop, because a sent mail is outside the record and
    // would survive a rollback caused by a later entry.
    std::vector<MailData> mails;
    // Counts the things reported, apart from i, so that entries that are mailed or are not items
    // leave no gaps in the result.
    size_t next = 0;
    for (size_t i = 0; i < package.dwItemIndex.size(); ++i) {
        const int32_t id = package.dwItemIndex[i], count = package.dwitemcount[i];
        // An id of 0 marks an empty entry, except for a season pass, where the id may be 0.
        if (id == 0 && package.dwItemType[i] != +eSHOP_PACKAGE::eSHOP_PACKAGE_SEASONPASS) continue;
        switch (static_cast<eSHOP_PACKAGE>(package.dwItemType[i])) {
        case eSHOP_PACKAGE::eSHOP_PACKAGE_ITEM:
        case eSHOP_PACKAGE::eSHOP_PACKAGE_COSTUME:
            found(tables.mTableItem.Find(id));
            // The flag belongs to the package, so its items are either all mailed or all put in
            // the inventory. Received items without a serial number are left out of the result.
            if (package.dwToSend)
                mails.push_back({.itemid = id,
                                 .count = count,
                                 .title = goods.ShopName(),
                                 .nickname = "tb_mobile_string_szText60003"});
            else if (const _ITEM_DATA thing = player_.receive(id, count); thing.nSerial != 0)
                things.at(next++) = thing;
            break;
        // The duration comes from the row of the aura; the count in the package is not used.
        case eSHOP_PACKAGE::eSHOP_PACKAGE_BUFF:
            player_.zone().lengthenAura(player_, id, found(tables.mTableAura.Find(id)).dwShopbuffTime);
            break;
        case eSHOP_PACKAGE::eSHOP_PACKAGE_SEASONPASS: SeasonPass(player_).buy(id); break;
        default: break;
        }
    }
    for (MailData& mail : mails) player_.sendMail(std::move(mail));
}

void Shop::remember(const _TABLE_SHOP& goods, int32_t count)
{
    _USER_DATA& record = player_.record;
    const auto id = static_cast<int32_t>(goods.dwShopID);
    if (goods.dwTimeLimitType != eLIMITTYPE::eLIMITTYPE_NONE) {
        _SHOP_DATA* bought = GetShopData(record, goods.dwShopID);
        // Entries with id 0 are free, so looking up 0 finds room for the first purchase of these
        // goods.
        if (!bought) bought = GetShopData(record, 0);
        if (!bought) throw Refusal{ErrorCode::ERROR_SHOP_LIMIT_OVER};
        bought->nShopID = id;
        bought->nCount += count;
        // Each purchase moves the time on. Calendar limits still end at the same moment, as
        // further purchases fall within the same day, week or month.
        SetDateTime(bought->dtBuyTime, player_.service.now());
    }
    // The list is kept for goods with a successor, which checkOffer() looks up, and for those
    // marked with dwFirstBuy.
    if (goods.dwNextShopID == 0 && goods.dwFirstBuy == 0) return;
    auto& known = record.nNextShopID;
    if (std::ranges::find(known, id) != known.end()) return;
    const auto free = std::ranges::find(known, 0);
    if (free == known.end()) return;
    *free = id;
    player_.send(_PACKET_SEND_NEXTSHOP_INFO{.nNextShopID = known});
}

// ---- Lucky shop

_ITEM_DATA Shop::buyLucky(int32_t shopID)
{
    auto& offers = player_.record.LuckyShop.LuckyShopInfo;
    const auto offer = std::ranges::find(offers, shopID, &_LUCKY_SHOP_INFO::nShopID);
    // Unused offers have id 0, so without the first test a request for 0 would match one of them.
    // A count below 1 means the offer is already sold.
    if (shopID == 0 || offer == offers.end() || offer->nCount < 1) throw Refusal{ErrorCode::ERROR_INVALID_LUCKY_SHOP};
    const _TABLE_SHOP& goods = found(player_.service.tables.mTableShop.Find(shopID));
    // Item, count and price come from the stored offer, so the player gets what was fixed when the
    // offers were made. The table row supplies just the kind of payment.
    const _LUCKY_SHOP_INFO bought = *offer;
    const _ITEM_DATA item = whole([&] {
        pay(goods, static_cast<eSHOP_PRICE_TYPE>(goods.dwPriceType), static_cast<int32_t>(goods.dwPriceItemID),
            bought.nPriceValue);
        checkCap(placesFor(bought.nItemID, bought.nCount), EmptyInvenSlotCount(player_.record),
                 ErrorCode::ERROR_MAX_INVENTORY);
        return player_.receive(bought.nItemID, bought.nCount);
    });
    // Reached after success alone. The id stays in place, so changeOffers() can still tell that
    // these goods were offered last time.
    offer->nCount = 0;
    return item;
}

void Shop::changeOffers()
{
    constexpr size_t offered = 8;
    auto& shop = player_.record.LuckyShop;
    // A copy, because the list is cleared before the new offers are written.
    const auto before = shop.LuckyShopInfo;
    auto goods = player_.service.tables.Query("dwBuyType = {0} and dwVisible = 1 and dwShopID != {1}",
                                              player_.service.tables.mTableShop, +SHOP_BUY_TYPE_LUCKY_SHOP,
                                              Define::RESET_LUCKY_SHOP_ID);
    std::erase_if(goods, [&](const _TABLE_SHOP* row) {
        return row->dwClass != 0 && row->dwClass != static_cast<uint32_t>(+GetShopClass(player_.record));
    });
    // Shuffles from the end, swapping each position with a random one up to and including itself.
    // This needs Random::range to exclude its upper bound: i itself would lie past the end in the
    // first step.
    for (size_t i = goods.size(); i > 1; --i)
        std::swap(goods[i - 1], goods[static_cast<size_t>(Random::range(0, static_cast<int>(i)))]);
    // Moves goods that were not offered last time to the front and keeps the shuffled order within
    // both groups. With 10 candidates, 8 of them offered before, the new list has the 2 fresh ones
    // and 6 repeats.
    std::ranges::stable_partition(goods, [&](const _TABLE_SHOP* row) {
        return std::ranges::find(before, static_cast<int32_t>(row->dwShopID), &_LUCKY_SHOP_INFO::nShopID) ==
               before.end();
    });
    // Clears all entries first, so that with fewer than 8 candidates the rest stay empty and not
    // left over from before.
    shop.LuckyShopInfo = {};
    for (size_t i = 0; i < std::min(offered, goods.size()); ++i)
        shop.LuckyShopInfo[i] = {.nShopID = static_cast<int32_t>(goods[i]->dwShopID),
                                 .nItemID = static_cast<int32_t>(goods[i]->dwBuyValue),
                                 .nCount = static_cast<int32_t>(goods[i]->dwValueCount),
                                 .nPriceValue = static_cast<int32_t>(goods[i]->fPriceValue)};
    SetDateTime(shop.dtSetTime, player_.service.now());
}

// ---- Periods

void Shop::renew()
{
    _USER_DATA& record = player_.record;
    const DateTime now = player_.service.now();

    bool isGiftDue = false;
    for (const auto& [kind, type] : {std::pair(eDATETIME::DATETIME_SHOP_FREE_PREMIUM, SHOP_PRICE_TYPE_FREE_PREMIUM),
                                     {eDATETIME::DATETIME_SHOP_FREE_SOCIAL, SHOP_PRICE_TYPE_FREE_SOCIAL}})
    {
        _DATETIME& next = record.DateTime[+kind];
        // An unset date means that the gift is already available, so there is nothing to report.
        if (!isSet(next) || goesOn(now, GetDateTime(next), betweenGifts(player_.service, type))) continue;
        next = {};
        isGiftDue = true;
    }
    if (isGiftDue) player_.send(_PACKET_BROADCAST_DATETIME_UPDATE{.DateTime = record.DateTime});

    bool hasEnded = false;
    for (_SHOP_DATA& bought : record.ShopData) {
        if (bought.nShopID == 0) continue;
        const _TABLE_SHOP* const goods = player_.service.tables.mTableShop.Find(bought.nShopID);
        // Purchases from both stores share one array. The guild store is searched only when the
        // shop table does not know the id.
        const auto* const ofGuild = goods ? nullptr : player_.service.tables.mTableGuildStore.Find(bought.nShopID);
        if (!goods && !ofGuild) continue; // such as coupons
        if (stillCounts(bought, goods ? *goods : goodsOf(*ofGuild), now)) continue;
        // Frees the entry for other goods and resets its count, so the next purchase starts from
        // zero.
        bought = {};
        hasEnded = true;
    }
    if (hasEnded) player_.send(_PACKET_BROADCAST_SHOP_UPDATE{.ShopData = record.ShopData});

    const _TABLE_SHOP* const change = player_.service.tables.mTableShop.Find(Define::RESET_LUCKY_SHOP_ID);
    // The interval between new offers is kept in the row of the reset goods. Zero means no
    // automatic change, and it would also divide by zero below.
    if (!change || change->dwFreeCooltime == 0) return;
    const TimeSpan period = TimeSpan::minutes(change->dwFreeCooltime);
    // Periods are counted from midnight: with 240 minutes, 13:30 lies 90 minutes into its period,
    // so the start is 12:00.
    const DateTime start = now - TimeSpan{now.timeOfDay().ticks % period.ticks};
    const _DATETIME& last = record.LuckyShop.dtSetTime;
    // The offers stay only if they were set within the current period. Those set by hand at 11:50
    // are therefore replaced at 12:00, although they are just ten minutes old.
    if (last.nDate != 0 && GetDateTime(last) >= start && goesOn(now, GetDateTime(last) + period, period)) return;
    changeOffers();
    player_.send(_PACKET_SEND_LUCKY_SHOP_LIST{.LuckyShopInfo = record.LuckyShop.LuckyShopInfo,
                                              .nResetTime = record.LuckyShop.dtSetTime.nTime});
}
} // namespace server
