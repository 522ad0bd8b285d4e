/*
 * Declares a row that keeps the sale record it shows, so that a later removal can name it by id.
 */
#pragma once

#include "engine/ui/Label.h"
#include "features/shop/ExchangeFilterData.h"
#include "ui/UIInternalBase.h"

/// List item of a completed sale.
class ExchangeItemLog : public UIInternalBase
{
public:
    // Null while the row is blank; OnRemove then sends nothing.
    Held<ExchangeFilterData::AuctionData> auctionData;

    void SetData(const Held<ExchangeFilterData::AuctionData>& auctionData);
    void OnRemove();

    Opt<Label> labelName, labelPricePiece, labelQuantity, labelPrice, labelEndTime;

    LAYOUT_FIELDS(labelName, labelPricePiece, labelQuantity, labelPrice, labelEndTime)
    LAYOUT_HANDLERS(OnRemove)
};
