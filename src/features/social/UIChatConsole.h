#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/PopupList.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "ui/UIInternalBase.h"

/// Developer console in the chat window. Opens when the player enters "/dev" as a name to block.
class UIChatConsole : public UIInternalBase
{
public:
    Ref<UIScrollView> scrollView;
    Ref<Table> devTable;
    Template<Label> devLabel;
    Ref<PopupList> devPopupList;
    Ref<Input> devInput;

    void addDevText(const std::string& text);
    void DevSelection() { devInput->setText(devPopupList->value()); }
    void OnDevSubmit();
    void OnDevClear();
    void OnDevClose() { OnClose(); }

    LAYOUT_FIELDS(scrollView, devTable, devLabel, devPopupList, devInput)
    LAYOUT_HANDLERS(On(devPopupList, DevSelection), On(devInput, OnDevSubmit), OnDevClear, OnDevClose)

protected:
    void created() override;
};
