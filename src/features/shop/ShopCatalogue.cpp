// Shop catalogue: which goods are for sale, and in which tab. Static part of UIShop.

#include "assets/ResourceManager.h"
#include "core/CoroutineAgent.h"
#include "device/Purchase.h"
#include "engine/Json.h"
#include "features/shop/InterShop.h"
#include "hud/InterMainMenu.h"
#include "net/protocol/records/User.h"
#include "net/StartupServices.h"
#include "player/CharacterScope.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/Purchases.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"

#include <charconv>

namespace
{
/// Shop tabs from _ExtraBundles/ShopTab.json, in the order of that file.
struct Tabs
{
    struct Group
    {
        uint32_t group;
        int32_t stringIndex, sizeType;
    };
    std::vector<std::pair<uint32_t, int32_t>> types; // type, string id of its name
    std::vector<Group> groups;

    const Group* Find(uint32_t group) const
    {
        const auto found = std::ranges::find(groups, group, &Group::group);
        return found == groups.end() ? nullptr : &*found;
    }
};
Tabs tabs;

/// Groups that show goods of other groups (best sellers and sales), each with its shop type.
constexpr std::pair<uint32_t, uint32_t> typeOfFilled[] = {{UIShop::BESTSELLER, 2}, {UIShop::SALEGROUP, 6}};

// Gives 0 if the key does not start with a digit. Reading stops at the first other character.
uint32_t numberOf(const std::string& key)
{
    uint32_t number = 0;
    std::from_chars(key.data(), key.data() + key.size(), number);
    return number;
}

void loadTabs()
{
    const auto file = ResourceManager::instance()->Load<TextAsset>("_ExtraBundles/ShopTab.json");
    // `tabs` stays empty if the file cannot be loaded, so the next SetTable() tries again.
    if (!file) return;
    const Json json = Json::parse(file->bytes);
    tabs = {};
    for (const auto& [type, text] : json["TabShopType"].members())
        tabs.types.emplace_back(numberOf(type), static_cast<int32_t>(text.toInt()));
    for (const auto& [group, says] : json["TabShopGroup"].members())
        tabs.groups.push_back(
            {numberOf(group), static_cast<int32_t>(says[0].toInt()), static_cast<int32_t>(says[1].toInt())});
}

// Subtabs are made on first use. A normal group therefore gets no tab unless at least one of its
// goods is for this player.
UIShop::ShopData& makeGroup(UIShop::ShopTypeData& type, const Tabs::Group& tab)
{
    if (auto* const found = type.Find(tab.group)) return *found;
    UIShop::ShopData& made = type.dicSubTab.emplace_back();
    made.filter = tab.group;
    made.stringIndex = tab.stringIndex;
    made.sizeType = tab.sizeType;
    return made;
}

// Adds goods to their subtab, unless their group is 0, their type has no tab or they are not for
// this player. Also records their successor and the icons of items they cost.
void addGoods(const _TABLE_SHOP& tbl, const Tabs::Group& tab)
{
    auto* const type = tbl.dwShopGroup == 0 ? nullptr : UIShop::FindType(tbl.dwShopType);
    if (!type || !UIShop::IsForPlayer(tbl)) return;
    makeGroup(*type, tab).listGoods.push_back(tbl.dwShopID);
    // Maps the successor back to its predecessor: goods 100 with successor 101 give the entry 101
    // -> 100, which GetShownGoods() reads.
    if (tbl.dwNextShopID != 0) UIShop::dicPrecedeGoods[tbl.dwNextShopID] = tbl.dwShopID;
    if (eSHOP_PRICE_TYPE(tbl.dwPriceType) != eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_ITEM) return;
    for (const uint32_t item : {tbl.dwPriceItemID, tbl.dwPriceItemID2})
        if (const auto id = static_cast<int32_t>(item); id != 0 && !InterShop::dicEventItemID.contains(id))
            InterShop::dicEventItemID[id] = TableHelper::GetIconName(id);
}

/// Returns the tab of a group in `typeOfFilled`. Null if there is none.
UIShop::ShopData* filledGroup(uint32_t group)
{
    // `group` must be listed in `typeOfFilled`, because the result is used without a check for the
    // end.
    const auto place = std::ranges::find(typeOfFilled, group, &std::pair<uint32_t, uint32_t>::first);
    return tabs.Find(group) ? UIShop::FindGroup(place->second, group) : nullptr;
}

// The next character starts with the lucky shop marked as updated, no sale seen, and the main menu
// offer allowed again.
ON_CHARACTER_LEFT
{
    UIShop::bUpdateLuckyShop = true;
    UIShop::nSeenSale = 0;
    UIShop::nShowGoods = 0;
}
} // namespace

size_t UIShop::ShopTypeData::GetGoodsCount() const
{
    size_t count = 0;
    for (const ShopData& tab : dicSubTab) count += tab.listGoods.size();
    return count;
}

UIShop::ShopData* UIShop::ShopTypeData::Find(uint32_t group)
{
    const auto found = std::ranges::find(dicSubTab, group, &ShopData::filter);
    return found == dicSubTab.end() ? nullptr : &*found;
}

UIShop::ShopTypeData* UIShop::FindType(uint32_t type)
{
    const auto found = std::ranges::find(dicShopTypeData, type, &ShopTypeData::filter);
    return found == dicShopTypeData.end() ? nullptr : &*found;
}

UIShop::ShopData* UIShop::FindGroup(uint32_t type, uint32_t group)
{
    ShopTypeData* const found = FindType(type);
    return found ? found->Find(group) : nullptr;
}

// Decides whether goods may be sold in this store to this class. Store type 0 fits every store and
// class 0 every class. A closed store removes only goods priced in money, and without service data
// nothing is for sale.
bool UIShop::ConditionShopItem(const Service* service, uint32_t dwClass, const _TABLE_SHOP& tbl)
{
    if (!service || (tbl.dwStoreType != 0 && std::cmp_not_equal(tbl.dwStoreType, service->store))) return false;
    if (service->isStoreClosed && eSHOP_PRICE_TYPE(tbl.dwPriceType) == eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MONEY)
        return false;
    // The STORE flag of the service selects which of two columns decides on visibility.
    const bool isVisible = (service->IsFlag(StartupFlag::STORE) ? tbl.dwOSType : tbl.dwVisible) != 0;
    return isVisible && (tbl.dwClass == 0 || tbl.dwClass == dwClass);
}

bool UIShop::IsForPlayer(const _TABLE_SHOP& tbl)
{
    const auto services = StartupServices::instance();
    const auto& user = GameData::Inst()->_UserData;
    // Without user data the class is 0, so only goods for all classes pass.
    return ConditionShopItem(services->GetService(Purchase::GetMarkeType()),
                             user ? static_cast<uint32_t>(+GetShopClass(*user)) : 0, tbl);
}

// Searches the list of shop ids in the user data. False if there is no user data.
bool UIShop::IsFirstBought(uint32_t shopID)
{
    const auto& user = GameData::Inst()->_UserData;
    return user && std::ranges::find(user->nNextShopID, static_cast<int32_t>(shopID)) != user->nNextShopID.end();
}

// Shows one of two linked goods at a time. If 100 has the successor 101, then 100 itself gives
// null, while 101 gives 100 until that has been bought and 101 afterwards. Null also if the chosen
// goods are not for this player.
const _TABLE_SHOP* UIShop::GetShownGoods(uint32_t shopID)
{
    auto& shop = tables().mTableShop;
    const _TABLE_SHOP* goods = shop.Find(shopID);
    if (!goods || goods->dwNextShopID != 0) return nullptr;
    const auto before = dicPrecedeGoods.find(shopID);
    if (before != dicPrecedeGoods.end() && !IsFirstBought(before->second))
        if (const _TABLE_SHOP* const first = shop.Find(before->second)) goods = first;
    return IsForPlayer(*goods) ? goods : nullptr;
}

void UIShop::SetTable()
{
    // Does not change a loaded shop window.
    if (!dicShopTypeData.empty() && NGUIManager::instance()->IsLoaded(NGType::Shop)) return;
    if (tabs.types.empty()) loadTabs();
    dicShopTypeData.clear();
    // All types must exist before the groups are handled, since addGoods() and FindType() look
    // them up.
    for (const auto& [type, text] : tabs.types) {
        ShopTypeData& made = dicShopTypeData.emplace_back();
        made.filter = type;
        made.stringIndex = text;
    }
    dicPrecedeGoods.clear();
    for (const Tabs::Group& tab : tabs.groups) {
        const auto filled = std::ranges::find(typeOfFilled, tab.group, &std::pair<uint32_t, uint32_t>::first);
        if (filled == std::end(typeOfFilled)) {
            for (const _TABLE_SHOP* goods : tables().Query("dwShopGroup == {0}", tables().mTableShop, tab.group))
                addGoods(*goods, tab);
        } else if (ShopTypeData* const type = FindType(filled->second)) {
            // These groups take no goods from the table by their own number. They get an empty
            // tab, which UpdateSaleShop() and UpdateBestSeller() can find and fill.
            makeGroup(*type, tab);
        }
    }
    UpdateSaleShop();
}

bool UIShop::IsValidTab(uint32_t newShopType, uint32_t newShopGroup)
{
    // Builds the catalogue on demand, so a tab can be checked before the shop was ever opened.
    if (dicShopTypeData.empty()) SetTable();
    return FindGroup(newShopType, newShopGroup) != nullptr;
}

// Groups that are not in the tab file get 1.
int32_t UIShop::ShopUIType(uint32_t group)
{
    const Tabs::Group* const tab = tabs.Find(group);
    return tab ? tab->sizeType : 1;
}

void UIShop::UpdateSaleShop()
{
    ShopData* const tab = filledGroup(SALEGROUP);
    if (!tab) return;
    const _SALE_SHOP_INFO& sale = GameData::Inst()->SaleShopInfo;
    // The list is rebuilt from the sale data. Offers with shop id 0 are left out.
    tab->listGoods.clear();
    for (const _SALE_SHOP_SALEDATA& offer : sale.m_SaleShop)
        if (offer.nShopID != 0) tab->listGoods.push_back(static_cast<uint32_t>(offer.nShopID));

    if (NGUIManager::instance()->IsLoadedActive(NGType::Shop)) {
        CoroutineAgent::OnNextFrameRoutine([] {
            // The window may have closed since the last frame, so it is looked up again.
            const auto shop = shownWindow<InterShop>(NGType::Shop);
            if (!shop) return;
            UIShop& panel = *shop->uiShop;
            // If the sale has ended while its tab is open, the panel leaves that tab before it is
            // redrawn.
            if (panel.shopGroup == SALEGROUP && !IsSaleTime(GameData::Inst()->SaleShopInfo)) panel.ChangeTab(6, 0);
            panel.UpdateTab();
        });
    } else if (sale.nActive == 1) {
        // Passes on the time until the sale starts in whole seconds: 90.7 gives 90, and a start 5
        // seconds ago gives -5.
        const TimeSpan left = GetDateTime(sale.dtStartTime) - GameData::Inst()->GetServerDateTimeNow();
        BadgeManager::instance()->CheckBadgePath(NGType::Shop, static_cast<float>(std::trunc(left.totalSeconds())));
    }
}

// Refills the best seller tab from the ids in the game data, leaving out 0. Does nothing if the
// tab file lacks that group.
void UIShop::UpdateBestSeller()
{
    ShopData* const tab = filledGroup(BESTSELLER);
    if (!tab) return;
    tab->listGoods.clear();
    for (const int32_t id : GameData::Inst()->BestSellerInfo)
        if (id != 0) tab->listGoods.push_back(static_cast<uint32_t>(id));
}

void UIShop::UpdateShowGoods(bool bShow)
{
    const auto windows = NGUIManager::Get();
    const auto menu = windows ? windows->GetUI<InterMainMenu>(NGType::MainMenu, false) : nullptr;
    if (!menu || !GameData::Get()) return; // not in the game
    const auto slot = menu->itemSlotLucky;
    // Hidden first, so that each early return below leaves no old offer in the menu.
    slot->object()->setActive(false);
    if (!bShow || nShowGoods == 2) return;
    // Set even if no goods are found below. Closing the shop then turns it into 2.
    nShowGoods = 1;
    for (const _TABLE_SHOP* goods : tables().Query("dwEventLineUp > 10", tables().mTableShop)) {
        // Skips goods that this player cannot buy and costumes that the player has. The first
        // goods left over win.
        if (!IsForPlayer(*goods) || HasCostume(user(), *goods, tables())) continue;
        // OnOpenShowGoods() opens the shop at the type and group stored here.
        ShowGoodsType = goods->dwShopType;
        ShowGoodsGroup = goods->dwShopGroup;
        slot->object()->setActive(true);
        slot->SetItemIcon(static_cast<int32_t>(goods->dwBuyValue), 1);
        return;
    }
}
