#pragma once

#include "engine/ui/Button.h"
#include "features/shop/ExchangeFilterData.h"
#include "ui/UIInternalBase.h"

/// Button for a search filter or the sort order of the exchange (auction house). Shows the current choice, and opens the list
/// of choices.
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
