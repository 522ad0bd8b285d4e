#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"

#include <array>
#include <optional>

struct _TABLE_SHOP;
struct _USER_DATA;

/// A price on goods: what has to be paid, and in a sale what it was before.
class ShopPrice : public Component
{
public:
    Ref<Sprite> sprite; // the currency
    Ref<Label> label;
    Opt<Label> labelSale; // the old one

    void Clear(bool bActive);
    void Copy(const ShopPrice& source);
    /// From now on it is only so much.
    void Sale(const std::string& salePrice);

    LAYOUT_FIELDS(sprite, label, labelSale)
};

/// Goods in the shop.
class ShopItem : public Component
{
public:
    /// What one has to pay.
    struct Price
    {
        eSHOP_PRICE_TYPE type{}; // 0: nothing
        uint32_t itemID = 0;     // for items
        double value = 0;
    };

    const _TABLE_SHOP* tbl = nullptr;
    bool remove = false; // it shows nothing any more

    /// Shows goods, at their usual price.
    void SetData(const _TABLE_SHOP& tbl);
    /// Makes them an offer of the lucky shop, or of the sale.
    void UpdateLuckyShop(const _LUCKY_SHOP_INFO& luckyShopInfo);
    void UpdateSaleData();
    /// Small rows show the item that one gets, and how many.
    void ShowBoughtItem();
    void UpdatePrice();
    void UpdateLimitInfo();
    /// For those that can be bought again only after a while.
    void UpdateTimer(bool bForce);
    void UpdateFreeTimer();
    void CheckArenaLock();

    /// Asks whether the player wants it.
    void OnBuy();

    /// Whether the player can pay it. If not, and with `bMessageBox`, he hears of it.
    static bool CheckPriceType(_USER_DATA& userData, eSHOP_PRICE_TYPE priceType, uint32_t priceItemID,
                               double priceValue, bool bMessageBox);
    /// Whether there is room in the bag, and enough to pay with. If not, the player hears of it. `priceType`: 0 for the
    /// first price, 1 for the second one.
    static bool CheckBuyCondition(const _TABLE_SHOP& tbl, int32_t priceType);
    /// The same for another price than the usual one.
    static bool CheckBuyCondition(const _TABLE_SHOP& tbl, const Price& price);
    static Price PriceOf(const _TABLE_SHOP& tbl, int32_t choice);
    /// He has bought as many as he may for now.
    static bool IsLimitReached(_USER_DATA& user, const _TABLE_SHOP& tbl);
    /// The item that a price is paid with, or whose picture stands for the currency; 0: none.
    static int32_t ItemOf(const Price& price);
    /// "300 gold".
    static std::string PriceText(const Price& price);

    Opt<IconSlot> itemSlot; // small rows have one
    Ref<Label> labelName;
    Ref<Sprite> spriteIcon;
    Opt<Label> labelCondition;
    Opt<GameObject> goFirstBuy;
    Opt<Label> labelAddProvision;
    Opt<Label> labelSaving;
    Opt<Label> labelLimit;
    Ref<Button> button;
    std::array<Ref<ShopPrice>, 3> priceInfo; // the only one; the first and the second of two
    Ref<Label> labelButtonText;
    Opt<GameObject> goButtonFx;
    Opt<Widget> spriteSoldout;
    Opt<Label> labelArenaLock;
    Opt<Sprite> spriteContents;

    LAYOUT_FIELDS(itemSlot, labelName, spriteIcon, labelCondition, goFirstBuy, labelAddProvision, labelSaving,
                  labelLimit, button, priceInfo, labelButtonText, goButtonFx, spriteSoldout, labelArenaLock,
                  spriteContents)
    LAYOUT_HANDLERS(On(button, OnBuy))

protected:
    void created() override;

private:
    void ShowPrice(ShopPrice& info, int32_t choice);
    void ShowTag();
    /// A price as it is for the player, in a sale or the lucky shop, too.
    Price ShownPrice(int32_t choice) const;
    void SetEnable(bool enable);
    /// On the button, in the place of the price.
    void ShowButtonText(const std::string& text);
    void ShowTimeLeft(TimeSpan left);
    /// What he sees when he is asked, he gets.
    struct Offer
    {
        const _TABLE_SHOP* tbl;
        bool lucky, sale;
    };
    static void Buy(const Ref<ShopItem>& row, const Offer& offer, const Price& price, int32_t choice);

    std::optional<_LUCKY_SHOP_INFO> luckyShop;
    bool bSale = false;
};
