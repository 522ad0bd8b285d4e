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

/// Price label. Can also show the regular price, struck out, beside a reduced one.
class ShopPrice : public Component
{
public:
    Ref<Sprite> sprite; // currency
    Ref<Label> label;
    Opt<Label> labelSale; // regular price

    void Clear(bool bActive);
    void Copy(const ShopPrice& source);
    /// Shows a reduced price, and strikes out the regular one.
    void Sale(const std::string& salePrice);

    LAYOUT_FIELDS(sprite, label, labelSale)
};

/// List item of goods in the shop.
class ShopItem : public Component
{
public:
    /// Price in one currency.
    struct Price
    {
        eSHOP_PRICE_TYPE type{}; // 0: no price
        uint32_t itemID = 0;     // for SHOP_PRICE_TYPE_ITEM
        double value = 0;
    };

    const _TABLE_SHOP* tbl = nullptr;
    bool remove = false; // no longer in the list

    /// Shows the goods with their regular price. For a sale or the lucky shop, call UpdateSaleData() or UpdateLuckyShop()
    /// afterwards.
    void SetData(const _TABLE_SHOP& tbl);
    /// Shows the goods as an offer of the lucky shop.
    void UpdateLuckyShop(const _LUCKY_SHOP_INFO& luckyShopInfo);
    /// Reduces the displayed price if the goods are in the announced sale. Call this only while the sale is running. Does not
    /// replace a text on the button, such as a remaining time.
    void UpdateSaleData();
    /// Shows the item that the player gets, and its quantity. For small list items.
    void ShowBoughtItem();
    void UpdatePrice();
    void UpdateLimitInfo();
    /// Shows the cooldown of goods that can be bought again only after some time.
    void UpdateTimer(bool bForce);
    void UpdateFreeTimer();
    void CheckArenaLock();

    /// Buys the goods after a confirmation.
    void OnBuy();

    /// Whether the player's balance is enough for this price. Always true for real money. `bMessageBox`: whether to show a
    /// message if the balance is too low.
    static bool CheckPriceType(_USER_DATA& userData, eSHOP_PRICE_TYPE priceType, uint32_t priceItemID,
                               double priceValue, bool bMessageBox);
    /// Whether free inventory slots, limits and balances allow the player to buy the goods for their regular price. If not, may
    /// show a message. `priceType`: 0 for the first price, 1 for the second.
    static bool CheckBuyCondition(const _TABLE_SHOP& tbl, int32_t priceType);
    /// Whether free inventory slots, limits and balances allow the player to buy the goods for `price`. If not, may show a
    /// message.
    static bool CheckBuyCondition(const _TABLE_SHOP& tbl, const Price& price);
    static Price PriceOf(const _TABLE_SHOP& tbl, int32_t choice);
    /// Whether the purchase limit is reached. Also true for an owned costume. Ignores limits of the type eLIMITTYPE_MINUTE.
    static bool IsLimitReached(_USER_DATA& user, const _TABLE_SHOP& tbl);
    /// Returns the id of the item to pay with or, for a currency, of an item whose icon represents it. 0: no icon.
    static int32_t ItemOf(const Price& price);
    /// Returns the amount with the name of the currency or item, such as "300 Gold". Not for real money or free offers.
    static std::string PriceText(const Price& price);

    Opt<IconSlot> itemSlot; // only in small list items
    Ref<Label> labelName;
    Ref<Sprite> spriteIcon;
    Opt<Label> labelCondition;
    Opt<GameObject> goFirstBuy;
    Opt<Label> labelAddProvision;
    Opt<Label> labelSaving;
    Opt<Label> labelLimit;
    Ref<Button> button;
    std::array<Ref<ShopPrice>, 3> priceInfo; // single price; first and second of two prices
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
    /// Returns the current price, which can differ from the regular one in a sale or in the lucky shop.
    Price ShownPrice(int32_t choice) const;
    void SetEnable(bool enable);
    /// Shows a text on the button instead of the price.
    void ShowButtonText(const std::string& text);
    void ShowTimeLeft(TimeSpan left);
    /// Snapshot of the offer that the player is asked to buy. The list item may change before the answer.
    struct Offer
    {
        const _TABLE_SHOP* tbl;
        bool lucky, sale;
    };
    static void Buy(const Ref<ShopItem>& row, const Offer& offer, const Price& price, int32_t choice);

    std::optional<_LUCKY_SHOP_INFO> luckyShop;
    bool bSale = false;
};
