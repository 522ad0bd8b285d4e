/*
 * Fills a reusable list with the auctions that LoadAuctionLog() delivers for the argument 1. A
 * reply replaces the local copy as a whole, Show() sizes the list to match, and the container then
 * has its rows filled through OnResetData(). Code that changes `listAuctionData` has to call
 * Show() afterwards, or the row count no longer fits.
 */
#include "features/shop/UIExchangeHistory.h"

#include "engine/LayoutBuilder.h"
#include "features/shop/InterExchange.h"
#include "packets/Covered.h"
#include "ui/UICommon.h"

void UIExchangeHistory::created()
{
    uiReuseContainer->onResetData = {this, &UIExchangeHistory::OnResetData};
    UICommon::Show(labelNoHave, false); // until the first reply
    ReloadOnRefusal::loadWhenRefused(this, &UIExchangeHistory::RefreshAuctionLog);
}

void UIExchangeHistory::RefreshAuctionLog()
{
    // The old rows stay visible until the reply arrives. UIExchangeSell passes 0 here to get the
    // open offers.
    InterExchange::LoadAuctionLog(1, {this, [this](const auto& auctions) {
                                          listAuctionData = auctions;
                                          Show();
                                      }});
}

void UIExchangeHistory::RemoveAuctionData(int32_t auctionid)
{
    std::erase_if(listAuctionData, [&](const auto& auction) { return auction->auctionid == auctionid; });
    Show();
}

void UIExchangeHistory::Show()
{
    uiReuseContainer->Clear();
    uiReuseContainer->Resize(1, static_cast<int32_t>(listAuctionData.size()), false);
    UICommon::Show(labelNoHave, listAuctionData.empty());
}

void UIExchangeHistory::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    // Ignores a row past the end of the data: with 3 auctions, index 3 is skipped.
    if (index < std::ssize(listAuctionData)) row->get<ExchangeItemLog>()->SetData(listAuctionData[index]);
}
