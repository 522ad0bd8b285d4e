/*
 * Declares a list page that reloads its auctions when it opens and keeps them in a local copy,
 * from which the reusable rows are filled by index.
 */
#pragma once

#include "features/shop/ExchangeItemLog.h"
#include "ui/UIReuseContainer.h"

/// Page of the exchange with the player's completed sales.
class UIExchangeHistory : public UIInternalBase
{
public:
    void Opening() override { RefreshAuctionLog(); }
    void RefreshAuctionLog();
    void RemoveAuctionData(int32_t auctionid);

    Template<ExchangeItemLog> baseExchangeItemLog;
    Ref<UIReuseContainer> uiReuseContainer;
    Opt<Label> labelNoHave;

    LAYOUT_FIELDS(baseExchangeItemLog, uiReuseContainer, labelNoHave)

protected:
    void created() override;

private:
    void OnResetData(int32_t index, const Ref<GameObject>& row);
    void Show();

    // Row `index` of the list shows element `index`, so call Show() after a change.
    ExchangeFilterData::Auctions listAuctionData;
};
