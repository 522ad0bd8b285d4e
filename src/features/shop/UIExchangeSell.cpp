/*
 * Shows the player's offers and keeps them current while the inventory beside them serves to pick
 * new goods. Opening() starts Watch(), which requests the offers again and again; a reply replaces
 * `listAuctionData`, and Show() derives the rows, the counter and the claim button from it.
 * OnReciveAll() does not use that copy but works on a fresh reply.
 */
#include "features/shop/UIExchangeSell.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/items/UIItemInfoNew.h"
#include "features/shop/InterExchange.h"
#include "net/protocol/Constants.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "player/User.h"
#include "ui/UICommon.h"

static bool hasGold(const Held<ExchangeFilterData::AuctionData>& auction)
{
    return auction->auctionstate == eAUCTION_STATE::eAUCTION_STATE_TAKE_MONEY;
}

void UIExchangeSell::created()
{
    uiReuseContainer->onResetData = {this, &UIExchangeSell::OnResetData};
    UICommon::Show(labelNoHave, false); // until the first reply
    ReloadOnRefusal::loadWhenRefused(this, &UIExchangeSell::RefreshAuctionLog);
    uiInventory->uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::Exchange);
    uiInventory->uiItemInfo->onUpdateButton = {baseNGUI.as<InterExchange>(), &InterExchange::ItemInfoButton_Inventory};
    // The condition is true for an empty slot and for an item that CanOffer() rejects. The test of
    // `tblItem` has to come first, because the second part dereferences it.
    uiInventory->UpdateCondition([](const Ref<IconSlot>& slot) {
        return !slot->tblItem || !ExchangeFilterData::CanOffer(user(), *slot->itemData, *slot->tblItem);
    });
}

void UIExchangeSell::Opening()
{
    // Watch() requests the offers before its first wait, so no separate refresh is needed here.
    startTask(Watch());
    uiInventory->UpdateData();
}

/// Reloads the offers regularly, because other players buy them.
Task UIExchangeSell::Watch()
{
    constexpr float secondsBetweenLooks = 10;
    while (true) {
        RefreshAuctionLog();
        // The wait starts right after the request and not after its reply. The loop has no exit of
        // its own, so it runs until the task is stopped.
        co_await Seconds(secondsBetweenLooks);
    }
}

void UIExchangeSell::RefreshAuctionLog()
{
    InterExchange::LoadAuctionLog(0, {this, [this](const auto& auctions) {
                                          listAuctionData = auctions;
                                          Show();
                                      }});
}

void UIExchangeSell::RemoveAuctionData(int32_t auctionid)
{
    std::erase_if(listAuctionData, [&](const auto& auction) { return auction->auctionid == auctionid; });
    Show();
}

void UIExchangeSell::Show()
{
    const auto count = static_cast<int32_t>(listAuctionData.size());
    // With 5 rows and a reply of 5 offers, the rows are only repainted. With 4 offers the list is
    // rebuilt, because its size has to change.
    if (uiReuseContainer->maxCount.y == count) {
        uiReuseContainer->Repaint(); // keeps the scroll position
    } else {
        uiReuseContainer->Clear();
        uiReuseContainer->Resize(1, count, false);
    }
    // A single offer with gold to collect is enough to enable the button.
    btnReciveAll->setEnabled(std::ranges::any_of(listAuctionData, hasGold));
    UICommon::Show(labelNoHave, listAuctionData.empty());
    labelSellCount->setText(StringMng::Format("{0}/{1} ", listAuctionData.size(), Define::MAX_REGIST_AUCTION_ITEM));
}

void UIExchangeSell::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    // Skips a row index that the current data no longer covers.
    if (index < std::ssize(listAuctionData)) row->get<ExchangeItem>()->SetData(listAuctionData[index]);
}

/// Claims the gold that the player's offers have earned. Requests the current offers first, because the displayed ones may be
/// outdated.
void UIExchangeSell::OnReciveAll()
{
    // The callback captures nothing, so it does not depend on this page still being there when the
    // reply comes.
    InterExchange::LoadAuctionLog(0, [](const auto& auctions) {
        std::vector<int32_t> sold;
        for (const auto& auction : auctions)
            if (hasGold(auction)) sold.push_back(auction->auctionid);
        ExchangeItem::TakeMoney(sold);
    });
}
