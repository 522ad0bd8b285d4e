#pragma once

#include "engine/ui/Button.h"
#include "features/shop/ExchangeFilterData.h"
#include "ui/UIInternalBase.h"

/// Button of the exchange's search filters: shows the choice at one level, and opens the list of alternatives.
class ExchangeFilter : public UIInternalBase
{
public:
    using FolderData = ExchangeFilterData::FolderData;
    Held<FolderData> folderData;
    Callback<void(const Held<FolderData>&)> onOpenSelecter;

    void SetData(const Held<FolderData>& folderData);
    void OnOpenSelecter();

    Opt<Label> labelName, labelSelect;
    Ref<Button> button;

    LAYOUT_FIELDS(labelName, labelSelect, button)
    LAYOUT_HANDLERS(On(button, OnOpenSelecter))
};
