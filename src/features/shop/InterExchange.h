#pragma once

#include "engine/ui/Toggle.h"
#include "features/shop/UIExchangeBuy.h"
#include "features/shop/UIExchangeHistory.h"
#include "features/shop/UIExchangeSell.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Where players sell to each other: what others offer, what the player does, and what he has sold.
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

    // ---- What can be done with an item: for UIItemInfoNew::onUpdateButton
    void ItemInfoButton_Buy(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                            const _TABLE_ITEM* tblItem);
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);

    /// The player's own offers: 0 those that go on or wait for him, 1 those that are over. The action does not run when
    /// the server does not tell.
    static void LoadAuctionLog(int32_t auctionstate, Callback<void(const ExchangeFilterData::Auctions&)> actionResult);
    /// None when the reply has no list.
    static std::optional<ExchangeFilterData::Auctions> ReadAuctions(const Json& reply);

    LAYOUT_FIELDS(uiTitlebar, toggleTab, uiExchangeBuy, uiExchangeSell, uiExchangeHistory)

protected:
    void started() override;
};
