/*
 * Connects the parts of the exchange window and turns server replies into offer lists. The item
 * info panel calls back here for its buttons, and choosing an inventory item leads on to the panel
 * that registers an offer. Lists come from a request whose reply passes through ReadAuctions
 * before the caller's callback sees it.
 */
#include "features/shop/InterExchange.h"

#include "engine/Guard.h"
#include "engine/Json.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/items/UIItemInfoNew.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterExchange.prefab", InterExchange)

constexpr uint32_t title = 533;
} // namespace

void InterExchange::started() { uiTitlebar->SetTitle(TableHelper::GetString(title)); }

void InterExchange::OnOpen()
{
    // Must come before the base call: if the limit check fails, the window is not opened at all.
    if (!GameData::CheckContentLimit(ContentLimit, true)) return;
    NGUIBehaviour::OnOpen();
    UpdateRubyGold();
}

void InterExchange::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterExchange::UpdateRubyGold() { uiTitlebar->UpdateData(true); }

void InterExchange::Repaint()
{
    uiExchangeSell->uiInventory->UpdateData();
    uiExchangeSell->uiInventory->RefleshItemInfo();
}

// ---- Buttons of an item

void InterExchange::ItemInfoButton_Buy(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>&,
                                       const _TABLE_ITEM*)
{
    uiItemInfo->RepositionButtons();
}

void InterExchange::ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                             const _TABLE_ITEM*)
{
    uiExchangeSell->uiInventory->SetSelectIcon(itemData->nSerial);
    uiItemInfo->ActionButtonBottom(0, Localization::text("InterExchange.Offer"),
                                   {this, [this, uiItemInfo, itemData] {
                                        // The info panel closes before the register panel opens
                                        // for the same item. The lambda holds both the panel and
                                        // the item data, so they last until the button is pressed.
                                        uiItemInfo->OnClose();
                                        uiExchangeSell->uiExchangeSellRegister->OnOpen(itemData);
                                    }});
    uiItemInfo->RepositionButtons();
}

// ---- Lists

std::optional<ExchangeFilterData::Auctions> InterExchange::ReadAuctions(const Json& reply)
{
    const Json& entries = reply["data"]["auction"];
    // Separates a reply without a list (null) from a player without offers (an empty list).
    if (!entries.isArray()) return std::nullopt;
    ExchangeFilterData::Auctions auctions;
    // Each entry has its own Guard, and push_back runs only after the conversion has succeeded, so
    // an entry that fails to convert adds nothing to the list.
    for (const Json& entry : entries.items())
        Guard("an offer", [&] {
            auctions.push_back(
                std::make_shared<ExchangeFilterData::AuctionData>(fromJson<ExchangeFilterData::AuctionData>(entry)));
        });
    return auctions;
}

void InterExchange::LoadAuctionLog(int32_t auctionstate,
                                   Callback<void(const ExchangeFilterData::Auctions&)> actionResult)
{
    const Json body = Json::object({{"playerid", user().dwPlayerID}, {"auctionstate", auctionstate}});
    Leaderboard::instance()->Request("auctionlog", body, [actionResult](ReturnCode code, const Json& reply) {
        // An error code and a reply without a list end the same way: the callback is not called.
        // An empty list does reach it.
        const auto auctions = code == ReturnCode::OK ? ReadAuctions(reply) : std::nullopt;
        if (auctions) actionResult(*auctions);
    });
}
