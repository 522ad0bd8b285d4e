/*
 * Searches the exchange by the chosen filters and lists the offers found. Choosing a filter only
 * redraws the filter row; OnSearch turns the choices into a request. The reply fills
 * `listAuctionData`, from which the container draws its rows through OnResetData, and a tap on an
 * icon opens the item details. After a refusal, LoadAgain repeats the stored search and updates
 * the listed offers in place. Both kinds of reply are checked against `asked_`, so that a late one
 * cannot overwrite a newer search.
 */
#include "features/shop/UIExchangeBuy.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/shop/InterExchange.h"
#include "net/Leaderboard.h"
#include "packets/Covered.h"
#include "player/Items.h"
#include "player/PlayerAbilityTool.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

void UIExchangeBuy::created()
{
    ExchangeFilterData::Load();
    uiExchangeFilterSelecter->onSelected = {this, &UIExchangeBuy::OnUpdateSelectFilter};
    uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::Exchange);
    uiItemInfo->onUpdateButton = {baseNGUI.as<InterExchange>(), &InterExchange::ItemInfoButton_Buy};
    uiReuseContainer->onResetData = {this, &UIExchangeBuy::OnResetData};
    ReloadOnRefusal::loadWhenRefused(this, &UIExchangeBuy::LoadAgain);
}

// ---- Filters

void UIExchangeBuy::Opening()
{
    // Clears the earlier choices before the filters are drawn from them.
    ExchangeFilterData::Clear();
    OnUpdateSelectFilter();
}

void UIExchangeBuy::OnUpdateSelectFilter()
{
    UICommon::DestroyActiveChild(uiTableConditionsFilter->object());
    const auto add = [this](int32_t, const Held<ExchangeFilterData::FolderData>& folder) {
        // A folder without children offers nothing to choose.
        if (folder->listChilds.empty()) return;
        const auto filter = baseExchangeFilter.copy(uiTableConditionsFilter->object());
        filter->SetData(folder);
        filter->onOpenSelecter = {this, &UIExchangeBuy::OnOpenSelecter};
    };
    ExchangeFilterData::RecursiveSelect(add, add);
    uiTableConditionsFilter->repositionLater();
}

void UIExchangeBuy::OnOpenSelecter(const Held<ExchangeFilterData::FolderData>& folderData)
{
    uiExchangeFilterSelecter->OnOpen();
    uiExchangeFilterSelecter->SetData(folderData);
}

void UIExchangeBuy::OnSearch()
{
    uiExchangeFilterSelecter->OnClose(); // the panel covers the list
    const auto values = ExchangeFilterData::SelectFilter();
    // Filter types count from 1, the list from 0. Yields the last chosen value of a type, or 0 if
    // nothing is chosen.
    const auto last = [&](size_t type) { return values[type - 1].empty() ? 0 : values[type - 1].back(); };
    constexpr int32_t most = 100;
    // Moved up by one, so that a chosen value of 0 is sent as 1 and stays distinct from 0 for no
    // choice.
    const int32_t order = values[5].empty() ? 0 : last(6) + 1;
    LoadAuctionList(last(1), last(3), last(4), last(2), order, most);
}

// ---- Offers

void UIExchangeBuy::LoadAuctionList(int32_t itemtype, int32_t wclass, int32_t grade, int32_t faction, int32_t ordertype,
                                    int32_t rowcount)
{
    // Kept in a member, so that LoadAgain can send the same request.
    search_ = Json::object({{"itemtype", itemtype},
                            {"faction", faction},
                            {"class", wclass},
                            {"grade", grade},
                            {"ordertype", ordertype},
                            {"rowcount", rowcount}});
    // Each search takes a new number. If search 2 starts before the reply to search 1 arrives,
    // that reply finds `asked_` at 2 and is dropped.
    const auto onReply = [this, request = ++asked_](ReturnCode code, const Json& reply) {
        if (request != asked_) return;
        if (code != ReturnCode::OK) return MessageBox::Set(Localization::text("ErrorConnect"));
        // A reply that cannot be read counts as an empty list.
        listAuctionData = InterExchange::ReadAuctions(reply).value_or(ExchangeFilterData::Auctions());
        Show();
    };
    Leaderboard::instance()->Request("auction", search_, {this, onReply});
}

/// Repeats the last search, and marks missing offers as sold out.
void UIExchangeBuy::LoadAgain()
{
    // Takes the current number without raising it: a newer search makes this reply obsolete, but
    // this request does not cancel a search that is still running.
    const auto onReply = [this, request = asked_](ReturnCode code, const Json& reply) {
        const auto present = code == ReturnCode::OK ? InterExchange::ReadAuctions(reply) : std::nullopt;
        // After an error the list stays as it is, because a missing reply does not mean that the
        // offers are sold out.
        if (request != asked_ || !present) return;
        // Goes through the old list, so the rows keep their order and number. Offers that are new
        // in the reply are not added.
        for (const auto& auction : listAuctionData) {
            const auto known =
                std::ranges::find(*present, auction->auctionid, [](const auto& each) { return each->auctionid; });
            if (known != present->end())
                *auction = **known;
            else
                auction->sellcount = 0;
        }
        UpdateAuctionData();
    };
    if (!listAuctionData.empty()) Leaderboard::instance()->Request("auction", search_, {this, onReply});
}

void UIExchangeBuy::Show()
{
    uiReuseContainer->Clear();
    uiReuseContainer->Resize(1, static_cast<int32_t>(listAuctionData.size()), false);
    UICommon::Show(labelNoHave, listAuctionData.empty());
}

void UIExchangeBuy::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    // Rows past the end of the list have no offer to show.
    if (index >= std::ssize(listAuctionData)) return;
    const auto item = row->get<ExchangeItem>();
    item->SetData(listAuctionData[index]);
    item->iconSlot->onClickItem = {this, &UIExchangeBuy::OnClickItem};
}

/// Shows the offered item with its own random abilities.
void UIExchangeBuy::OnClickItem(const Ref<IconSlot>& slot)
{
    const auto& auction = *slot->object()->getAbove<ExchangeItem>()->auctionData;
    // The offer is not in the player's inventory, so a temporary item is built for the details.
    const auto item = std::make_shared<_ITEM_DATA>();
    Set(*item, auction.itemid, auction.sellcount);
    // Copies no more than both arrays hold. The power below is calculated from the item, so the
    // abilities must be in place first.
    std::copy_n(auction.random.begin(), std::min(auction.random.size(), item->nRandomAbility.size()),
                item->nRandomAbility.begin());
    if (const auto ability = PlayerAbilityTool::GetItemDataAbility(*item))
        ability->UpdateEquipPower(*item); // the battle power is only calculated for items of the inventory
    uiItemInfo->SetData(nullptr, item);
}
