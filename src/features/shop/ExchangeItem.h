#pragma once

#include "engine/ui/Button.h"
#include "features/shop/ExchangeFilterData.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

/// List item of an offer on the exchange: the player's own, or another player's.
class ExchangeItem : public UIInternalBase
{
public:
    using AuctionData = ExchangeFilterData::AuctionData;
    Held<AuctionData> auctionData;

    void SetData(const Held<AuctionData>& auctionData);
    void OnBuy();
    void OnSellDone();   // claims the gold
    void OnSellCancel(); // takes back the unsold units
    /// Claims the gold of several offers, one after the other. Stops at the first error.
    static void TakeMoney(std::vector<int32_t> auctions);

    Ref<IconSlot> iconSlot;
    Opt<Label> labelPricePiece, labelPrice, labelQuantity, labelRemainQuantity, labelSellQuantity, labelSellPrice,
        labelRemainTime;
    Opt<Button> buttonDone, buttonCancel, buttonBuy;

    LAYOUT_FIELDS(iconSlot, labelPricePiece, labelPrice, labelQuantity, labelRemainQuantity, labelSellQuantity,
                  labelSellPrice, labelRemainTime, buttonDone, buttonCancel, buttonBuy)
    LAYOUT_HANDLERS(On(buttonDone, OnSellDone), On(buttonCancel, OnSellCancel), On(buttonBuy, OnBuy))
};
