#pragma once

#include "engine/ui/Button.h"
#include "features/shop/ExchangeFilterData.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

/// An offer of another player, or the player's own.
class ExchangeItem : public UIInternalBase
{
public:
    using AuctionData = ExchangeFilterData::AuctionData;
    Held<AuctionData> auctionData;

    void SetData(const Held<AuctionData>& auctionData);
    void OnBuy();
    void OnSellDone();   // takes the gold
    void OnSellCancel(); // takes back what is left
    /// The gold for these, one after the other. When one is refused, the others wait.
    static void TakeMoney(std::vector<int32_t> auctions);

    Ref<IconSlot> iconSlot;
    Opt<Label> labelPricePiece, labelPrice, labelQuantity, labelRemainQuantity, labelSellQuantity, labelSellPrice,
        labelRemainTime;
    Opt<Button> buttonDone, buttonCancel, buttonBuy;

    LAYOUT_FIELDS(iconSlot, labelPricePiece, labelPrice, labelQuantity, labelRemainQuantity, labelSellQuantity,
                  labelSellPrice, labelRemainTime, buttonDone, buttonCancel, buttonBuy)
    LAYOUT_HANDLERS(On(buttonDone, OnSellDone), On(buttonCancel, OnSellCancel), On(buttonBuy, OnBuy))
};
