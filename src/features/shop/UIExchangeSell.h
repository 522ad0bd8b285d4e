#pragma once

#include "features/items/UIInventory.h"
#include "features/shop/ExchangeItem.h"
#include "features/shop/UIExchangeSellRegister.h"
#include "ui/UIReuseContainer.h"

/// What the player offers, beside the bag.
class UIExchangeSell : public UIInternalBase
{
public:
    void Opening() override;
    void RefreshAuctionLog();
    void RemoveAuctionData(int32_t auctionid);
    /// The gold for all that has been sold.
    void OnReciveAll();

    Ref<UIInventory> uiInventory;
    Ref<UIReuseContainer> uiReuseContainer;
    Template<ExchangeItem> baseExchangeItem;
    Opt<Label> labelSellCount;
    Opt<Label> labelNoHave;
    Opt<Label> marketPriceLow, marketPriceHight, marketPriceLowCount, marketPriceCount;
    Ref<UIExchangeSellRegister> uiExchangeSellRegister;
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

    ExchangeFilterData::Auctions listAuctionData;
};
