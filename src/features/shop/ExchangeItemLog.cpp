/*
 * Shows a sale record as text and, on removal, sends a delete request whose reply callback takes
 * the entry out of the history list one frame later.
 */
#include "features/shop/ExchangeItemLog.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "features/shop/InterExchange.h"
#include "net/protocol/packets/Auction.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

void ExchangeItemLog::SetData(const Held<ExchangeFilterData::AuctionData>& newData)
{
    // Stays null if the item table has no such row, which leaves the labels blank and makes
    // OnRemove do nothing.
    auctionData = nullptr;
    for (const auto& label : {labelName, labelPricePiece, labelQuantity, labelPrice, labelEndTime}) label->setText("");
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(newData->itemid);
    if (!row) return;
    auctionData = newData;
    labelName->setText(row->ItemName());
    labelPricePiece->setText(UICommon::GetDigitNumber(newData->sellprice));
    labelQuantity->setText(UICommon::GetDigitNumber(newData->buycount));
    // Multiplied as double so that a large total does not overflow an integer: 50,000 units at
    // 100,000 give 5,000,000,000.
    labelPrice->setText(UICommon::GetDigitNumber(double(newData->sellprice) * newData->buycount));
    labelEndTime->setText(newData->finishtime.text("yyyy-MM-dd HH:mm"));
}

void ExchangeItemLog::OnRemove()
{
    if (!auctionData) return;
    const int32_t id = auctionData->auctionid;
    // Captures just the id, so the callback does not depend on this list item or its record.
    const auto removed = [id](const auto&) {
        CoroutineAgent::OnNextFrameRoutine([id] {
            const auto window = NGUIManager::instance()->GetUI<InterExchange>(NGType::Exchange, false);
            if (window) window->uiExchangeHistory->RemoveAuctionData(id);
        });
    };
    packets().Send_ReqDeleteAuctionLog(covered(removed), id);
}
