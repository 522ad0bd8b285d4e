#include "features/shop/UIExchangeSell.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/items/UIItemInfoNew.h"
#include "features/shop/InterExchange.h"
#include "net/protocol/Constants.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "ui/UICommon.h"

void UIExchangeSell::created()
{
    uiReuseContainer->onResetData = {this, &UIExchangeSell::OnResetData};
    uiInventory->uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::Exchange);
    uiInventory->uiItemInfo->onUpdateButton = {baseNGUI.as<InterExchange>(), &InterExchange::ItemInfoButton_Inventory};
    uiInventory->UpdateCondition([](const Ref<IconSlot>& slot) {
        return !slot->tblItem || !ExchangeFilterData::CanOffer(user(), *slot->itemData, *slot->tblItem);
    });
}

void UIExchangeSell::Opening()
{
    RefreshAuctionLog();
    uiInventory->UpdateData();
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
    uiReuseContainer->Clear();
    uiReuseContainer->Resize(1, static_cast<int32_t>(listAuctionData.size()), false);
    UICommon::Show(labelNoHave, listAuctionData.empty());
    labelSellCount->setText(StringMng::Format("{0}/{1} ", listAuctionData.size(), Define::MAX_REGIST_AUCTION_ITEM));
}

void UIExchangeSell::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    if (index < std::ssize(listAuctionData)) row->get<ExchangeItem>()->SetData(listAuctionData[index]);
}

void UIExchangeSell::OnReciveAll()
{
    for (const auto& auction : listAuctionData)
        if (auction->sellcount == 0) ExchangeItem::TakeMoney(auction->auctionid);
}
