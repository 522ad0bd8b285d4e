#pragma once

#include "engine/ui/Toggle.h"
#include "features/shop/UIExchangeBuy.h"
#include "features/shop/UIExchangeHistory.h"
#include "features/shop/UIExchangeSell.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Exchange window (auction house): a search for offers, the player's own offers, and completed sales.
class InterExchange : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 17;

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 3> toggleTab;
    Ref<UIExchangeBuy> uiExchangeBuy;
    Ref<UIExchangeSell> uiExchangeSell;
    Ref<UIExchangeHistory> uiExchangeHistory;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    void Repaint() override;

    // ---- Buttons of an item, as UIItemInfoNew::onUpdateButton
    void ItemInfoButton_Buy(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                            const _TABLE_ITEM* tblItem);
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);

    /// Loads the player's own offers. `auctionstate` 0: open, or waiting to be claimed; 1: completed. `actionResult`
    /// runs only on success.
    static void LoadAuctionLog(int32_t auctionstate, Callback<void(const ExchangeFilterData::Auctions&)> actionResult);
    /// Returns the offers of a reply; null if it has no list.
    static std::optional<ExchangeFilterData::Auctions> ReadAuctions(const Json& reply);

    LAYOUT_FIELDS(uiTitlebar, toggleTab, uiExchangeBuy, uiExchangeSell, uiExchangeHistory)

protected:
    void started() override;
};
