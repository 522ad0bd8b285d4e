/*
 * Holds one filter folder and offers its choices as rows with a toggle, built from a single
 * template, while a callback is there to tell the owner about a selection.
 */
#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIScrollView.h"
#include "features/shop/ExchangeFilterData.h"
#include "ui/UIInternalBase.h"

/// Choice in the list of a search filter.
class ExchangeFilterItem : public Component
{
public:
    // Lets a row be traced back to its choice, because OnToggleSelect() gets no argument.
    int32_t index = 0;
    void SetData(int32_t index, const std::string& text);

    Opt<Label> labelName;
    Ref<Toggle> toggle;

    LAYOUT_FIELDS(labelName, toggle)
};

/// Panel that lists the choices of a search filter.
class UIExchangeFilterSelecter : public UIInternalBase
{
public:
    using FolderData = ExchangeFilterData::FolderData;
    // Remains set after SetData(), because the later toggle events do not carry the folder.
    Held<FolderData> folderData;
    Action onSelected;

    void SetData(const Held<FolderData>& folderData);
    void OnToggleSelect();
    void Closing() override;

    Ref<Label> labelTitle;
    Template<ExchangeFilterItem> baseExchangeFilterItem;
    Ref<Table> uiTable;
    Ref<UIScrollView> scrollView;

    LAYOUT_FIELDS(labelTitle, baseExchangeFilterItem, uiTable, scrollView)
    LAYOUT_HANDLERS(OnClose)
};
