#pragma once

#include "engine/ui/Grid.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/shop/ShopItem.h"
#include "ui/UIInternalBase.h"

#include <map>

struct Service;
struct _TABLE_SHOP;

/// The panel of the shop's window, and the catalogue: what is for sale, and on which tab.
class UIShop : public UIInternalBase
{
public:
    static constexpr uint32_t SALEGROUP = 1001;
    static constexpr uint32_t BESTSELLER = 1002;
    static constexpr uint32_t LUCKYGROUP = 9;
    static constexpr int32_t luckyReset = 20'000'000; // the goods that are new offers in the lucky shop

    uint32_t shopType = 1;
    uint32_t shopGroup = 12;

    // ---- The catalogue
    struct ShopData
    {
        int32_t stringIndex = 0; // of its name
        int32_t sizeType = 1;    // 2: its goods have large rows
        uint32_t filter = 0;     // the group or type
        Ref<Toggle> toggle;
        std::vector<uint32_t> listGoods;
    };
    struct ShopTypeData : ShopData
    {
        std::vector<ShopData> dicSubTab;

        size_t GetGoodsCount() const;
        ShopData* Find(uint32_t group);
    };
    inline static std::vector<ShopTypeData> dicShopTypeData;       // in the order of the tabs
    inline static std::map<uint32_t, uint32_t> dicPrecedeGoods;    // by the goods that come after them
    inline static uint32_t ShowGoodsType = 5, ShowGoodsGroup = 51; // what the main menu offers
    inline static int32_t nShowGoods = 0; // the main menu's offer: 0 not shown yet, 1 shown, 2 seen
    inline static bool bUpdateLuckyShop = true;

    /// Sorts the goods into their tabs; nothing while the shop's window is loaded.
    static void SetTable();
    static ShopTypeData* FindType(uint32_t type);
    /// Null when there is no such tab.
    static ShopData* FindGroup(uint32_t type, uint32_t group);
    /// Whether this store sells it, and to this class (`GetShopClass`).
    static bool ConditionShopItem(const Service* service, uint32_t dwClass, const _TABLE_SHOP& tbl);
    /// The same for the player.
    static bool IsForPlayer(const _TABLE_SHOP& tbl);
    /// What shows in the place of goods: those that have to be bought before, or nothing.
    static const _TABLE_SHOP* GetShownGoods(uint32_t shopID);
    /// Whether the server has it among those that are bought only once.
    static bool IsFirstBought(uint32_t shopID);
    static bool IsValidTab(uint32_t newShopType, uint32_t newShopGroup);
    /// 2: the group's goods have large rows.
    static int32_t ShopUIType(uint32_t group);
    static void UpdateSaleShop();
    static void UpdateBestSeller();
    /// Offers goods in the main menu.
    static void UpdateShowGoods(bool bShow);
    /// They come unasked.
    static void Send_ReqGetSaleShop() {}

    // ---- The panel
    void UpdateData(bool resetPosition);
    /// He can pay for more, or less.
    void UpdatePrices();
    void UpdateTab();
    /// Group 0: the type's first one.
    void ChangeTab(uint32_t newShopType, uint32_t newShopGroup);
    static void Send_ReqLuckyShopList();
    static void UpdateLuckyShop();

    // ---- For controls
    void OnClickTabMain();
    void OnClickTab();
    void OnChangeLuckyShop();
    void OnRecommend();

    Ref<Table> uiTableMainTab;
    Template<Toggle> baseMainTab;
    Ref<Table> uiTableTab;
    Template<Toggle> baseTab;
    Ref<Grid> uiTableShopItem;
    Template<ShopItem> baseShopItem;      // large
    Template<ShopItem> baseLuckyShopItem; // small
    Ref<Label> labelNoHave;
    Opt<Sprite> spriteChangeLuckyShopPrice;
    Opt<Label> labelChangeLuckyShopPrice, labelChangeLuckyShopTime;
    Opt<GameObject> goChangeLuckyShop; // around these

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
    /// One that shows these goods already, or a new one.
    Ref<ShopItem> RowFor(const _TABLE_SHOP& tbl, const Template<ShopItem>& base);
    size_t ShowLuckyShop();
    size_t ShowGoods(const ShopData& tab);
    void ShowCounters(const ShopData& tab, const std::vector<const _TABLE_SHOP*>& goods);
    void InvokeTimer();
    void ShowLuckyTime();

    int32_t nChangeLuckyShopCooltime = 0; // in minutes
    bool mStarted = false;
    bool lastSaleGroup = false;
};
