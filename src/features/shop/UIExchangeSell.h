/*
 * Declares the page that ties the inventory, the list of offers and the dialog for a new offer
 * together. The offers live in one local copy, which a refresh replaces and RemoveAuctionData()
 * shortens.
 */
#pragma once

#include "features/items/UIInventory.h"
#include "features/shop/ExchangeItem.h"
#include "features/shop/UIExchangeSellRegister.h"
#include "ui/UIReuseContainer.h"

/// Page of the exchange with the player's own offers, beside the inventory.
class UIExchangeSell : public UIInternalBase
{
public:
    void Opening() override;
    void RefreshAuctionLog();
    // Drops the offer from the local copy and redraws, without a new request. An unknown id
    // removes nothing.
    void RemoveAuctionData(int32_t auctionid);
    /// Claims the gold that the player's offers have earned.
    void OnReciveAll();

    Ref<UIInventory> uiInventory;
    Ref<UIReuseContainer> uiReuseContainer;
    Template<ExchangeItem> baseExchangeItem;
    Opt<Label> labelSellCount;
    Opt<Label> labelNoHave;
    Opt<Label> marketPriceLow, marketPriceHight, marketPriceLowCount, marketPriceCount;
    Ref<UIExchangeSellRegister> uiExchangeSellRegister;
    // Enabled only while at least one offer has gold to collect.
    Ref<Button> btnReciveAll;

    LAYOUT_FIELDS(uiInventory, uiReuseContainer, baseExchangeItem, labelSellCount, labelNoHave, marketPriceLow,
                  marketPriceHight, marketPriceLowCount, marketPriceCount, uiExchangeSellRegister, btnReciveAll)
    LAYOUT_HANDLERS(On(btnReciveAll, OnReciveAll))

protected:
    void created() override;

private:
    void OnResetData(int32_t index, const Ref<GameObject>& row);
    Task Watch();
    void Show();

    // Rows refer to it by index, so call Show() after a change.
    ExchangeFilterData::Auctions listAuctionData;
};
