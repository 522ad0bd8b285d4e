#pragma once

#include "engine/ui/Grid.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/shop/ShopItem.h"
#include "ui/UIInternalBase.h"

#include <map>

struct Service;
struct _TABLE_SHOP;

/// Panel of the shop window. Also contains the catalogue: which goods are for sale, and in which tab.
class UIShop : public UIInternalBase
{
public:
    static constexpr uint32_t SALEGROUP = 1001;
    static constexpr uint32_t BESTSELLER = 1002;
    static constexpr uint32_t LUCKYGROUP = 9;
    static constexpr int32_t luckyReset = 20'000'000; // shop id for new offers in the lucky shop

    uint32_t shopType = 1;
    uint32_t shopGroup = 12;

    // ---- Catalogue
    struct ShopData
    {
        int32_t stringIndex = 0; // string id of the name
        int32_t sizeType = 1;    // 2: large list items
        uint32_t filter = 0;     // id of the group or type
        Ref<Toggle> toggle;
        std::vector<uint32_t> listGoods;
    };
    struct ShopTypeData : ShopData
    {
        std::vector<ShopData> dicSubTab;

        size_t GetGoodsCount() const;
        ShopData* Find(uint32_t group);
    };
    inline static std::vector<ShopTypeData> dicShopTypeData;       // in tab order
    inline static std::map<uint32_t, uint32_t> dicPrecedeGoods;    // goods to buy first, by id of their successor
    inline static uint32_t ShowGoodsType = 5, ShowGoodsGroup = 51; // recommended in the main menu
    inline static int32_t nShowGoods = 0; // recommendation in the main menu: 0 not shown yet, 1 shown, 2 seen
    inline static bool bUpdateLuckyShop = true;
    inline static int32_t nSeenSale = 0; // the last sale that the player has looked at

    /// Sorts the goods into their tabs. Keeps the existing tabs unchanged while the shop window is loaded.
    static void SetTable();
    static ShopTypeData* FindType(uint32_t type);
    /// Returns the tab of a group; null if there is none.
    static ShopData* FindGroup(uint32_t type, uint32_t group);
    /// Whether the shop sells the goods to characters of the class `dwClass` (see GetShopClass) in clients from the app store
    /// of `service`.
    static bool ConditionShopItem(const Service* service, uint32_t dwClass, const _TABLE_SHOP& tbl);
    /// Whether the shop sells the goods to the player's character. Depends on the app store of the client, and on the
    /// character's class, faction and gender. Ignores earlier purchases.
    static bool IsForPlayer(const _TABLE_SHOP& tbl);
    /// Returns the goods to show for `shopID`. If the player has to buy other goods first, returns those goods. Null: shows
    /// nothing.
    static const _TABLE_SHOP* GetShownGoods(uint32_t shopID);
    /// Whether the player has bought the goods before. Only works for goods with `dwFirstBuy` or `dwNextShopID`.
    static bool IsFirstBought(uint32_t shopID);
    static bool IsValidTab(uint32_t newShopType, uint32_t newShopGroup);
    /// Returns 2 for a group with large list items, else 1.
    static int32_t ShopUIType(uint32_t group);
    static void UpdateSaleShop();
    static void UpdateBestSeller();
    /// Updates the recommended goods in the main menu. `bShow`: whether they may be visible.
    static void UpdateShowGoods(bool bShow);
    /// Does nothing: the server sends sales as notifications.
    static void Send_ReqGetSaleShop() {}

    // ---- Panel
    void UpdateData(bool resetPosition);
    /// Updates the displayed prices, which are red if the player cannot pay them.
    void UpdatePrices();
    void UpdateTab();
    /// Selects a tab. `newShopGroup` 0: the first available tab of the type.
    void ChangeTab(uint32_t newShopType, uint32_t newShopGroup);
    static void Send_ReqLuckyShopList();
    static void UpdateLuckyShop();

    // ---- Widget handlers
    void OnClickTabMain();
    void OnClickTab();
    void OnChangeLuckyShop();
    void OnRecommend();

    Ref<Table> uiTableMainTab;
    Template<Toggle> baseMainTab;
    Ref<Table> uiTableTab;
    Template<Toggle> baseTab;
    Ref<Grid> uiTableShopItem;
    Template<ShopItem> baseShopItem;      // large list item
    Template<ShopItem> baseLuckyShopItem; // small list item
    Ref<Label> labelNoHave;
    Opt<Sprite> spriteChangeLuckyShopPrice;
    Opt<Label> labelChangeLuckyShopPrice, labelChangeLuckyShopTime;
    Opt<GameObject> goChangeLuckyShop; // contains the widgets for new offers

    LAYOUT_FIELDS(uiTableMainTab, baseMainTab, uiTableTab, baseTab, uiTableShopItem, baseShopItem, baseLuckyShopItem,
                  labelNoHave, goChangeLuckyShop, spriteChangeLuckyShopPrice, labelChangeLuckyShopPrice,
                  labelChangeLuckyShopTime)
    LAYOUT_HANDLERS(OnChangeLuckyShop, OnRecommend)

protected:
    void enabled() override;
    void disabled() override;
    void started() override;

private:
    void MakeTabs();
    Ref<Toggle> MakeTab(const Template<Toggle>& base, const Ref<Table>& table, ShopData& data, int32_t badgeKey);
    std::vector<Ref<ShopItem>> Rows() const;
    /// Returns the list item that already shows the goods, or a new one.
    Ref<ShopItem> RowFor(const _TABLE_SHOP& tbl, const Template<ShopItem>& base);
    size_t ShowLuckyShop();
    size_t ShowGoods(const ShopData& tab);
    void ShowCounters(const ShopData& tab, const std::vector<const _TABLE_SHOP*>& goods);
    void InvokeTimer();
    void ShowLuckyTime();

    int32_t nChangeLuckyShopCooltime = 0; // minutes
    bool mStarted = false;
    bool lastSaleGroup = false;
};
