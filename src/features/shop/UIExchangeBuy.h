#pragma once

#include "engine/Json.h"
#include "engine/ui/Input.h"
#include "engine/ui/Table.h"
#include "features/items/UIItemInfoNew.h"
#include "features/shop/ExchangeFilter.h"
#include "features/shop/ExchangeItem.h"
#include "features/shop/UIExchangeFilterSelecter.h"
#include "ui/UIReuseContainer.h"

/// Page of the exchange for searching and buying offered items.
class UIExchangeBuy : public UIInternalBase
{
public:
    void Opening() override;
    void OnSearch();
    void OnUpdateSelectFilter();
    void OnOpenSelecter(const Held<ExchangeFilterData::FolderData>& folderData);
    /// Searches for offers. For `itemtype`, `wclass`, `grade` and `faction`, 0 means any.
    void LoadAuctionList(int32_t itemtype, int32_t wclass, int32_t grade, int32_t faction, int32_t ordertype,
                         int32_t rowcount);
    /// Redraws the list of offers. Sold-out offers stay, so that the list does not move while the player taps on it.
    void UpdateAuctionData() { uiReuseContainer->Repaint(); }

    Opt<Input> inputName;
    Ref<Table> uiTableConditionsFilter;
    Template<ExchangeFilter> baseExchangeFilter;
    Ref<UIReuseContainer> uiReuseContainer;
    Template<ExchangeItem> baseExchangeItem;
    Opt<Label> labelNoHave;
    Opt<Label> labelRemainTime, labelBuyPrice;
    Ref<UIItemInfoNew> uiItemInfo;
    Ref<UIExchangeFilterSelecter> uiExchangeFilterSelecter;

    LAYOUT_FIELDS(inputName, uiTableConditionsFilter, baseExchangeFilter, uiReuseContainer, baseExchangeItem,
                  labelNoHave, labelRemainTime, labelBuyPrice, uiItemInfo, uiExchangeFilterSelecter)
    LAYOUT_HANDLERS(OnSearch)

protected:
    void created() override;

private:
    void OnResetData(int32_t index, const Ref<GameObject>& row);
    void OnClickItem(const Ref<IconSlot>& slot);
    void Show();
    void LoadAgain();

    ExchangeFilterData::Auctions listAuctionData;
    Json search_;       // last search
    int32_t asked_ = 0; // number of the last search, to ignore replies to earlier ones
};
