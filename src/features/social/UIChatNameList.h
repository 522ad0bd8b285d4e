#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "ui/UIInputBox.h"

class ChatNameItem : public UIInternalBase
{
public:
    Ref<Button> buttonSelect;
    Ref<Label> labelName;
    Ref<Button> buttonRemove;

    LAYOUT_FIELDS(buttonSelect, labelName, buttonRemove)
};

/// Editable list of player names. The chat window has one for whisper partners, and one for blocked players.
class UIChatNameList : public UIInternalBase
{
public:
    using Result = Callback<void(const UserText&)>; // runs after success, with the name in its stored spelling

    std::vector<UserText> names;
    std::string strAddMessage; // prompt for a new name
    Callback<void(const UserText&)> onSelect;
    Callback<void(const UserText&, const Result&)> onAddRespons, onRemoveRespons;

    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<ChatNameItem> baseChatNameItem;
    Ref<Label> labelEmpty;
    Ref<Button> uiButtonAdd, uiButtonRemove, uiButtonRemoveDone;
    Ref<UIInputBox> uiInputBox;

    /// Adds a name if it is not in the list yet. Call UpdateChatNameItem() afterwards to update the list items.
    void AddItem(const UserText& strName);
    void UpdateChatNameItem();

    void OnButtonAdd();
    void OnButtonRemove() { UpdateButton(true); }
    void OnButtonRemoveDone() { UpdateButton(false); }

    LAYOUT_FIELDS(scrollView, uiTable, baseChatNameItem, labelEmpty, uiButtonAdd, uiButtonRemove, uiButtonRemoveDone,
                  uiInputBox)
    LAYOUT_HANDLERS(On(uiButtonAdd, OnButtonAdd), On(uiButtonRemove, OnButtonRemove),
                    On(uiButtonRemoveDone, OnButtonRemoveDone))

    void Opening() override { UpdateChatNameItem(); }
    void Closing() override { uiInputBox->OnClose(); }

private:
    void OnAdd(const UserText& strName);
    void OnSelect(const UserText& strName);
    void OnRemove(const UserText& strName);
    void UpdateButton(bool bRemove);

    bool isRemoving = false;
};
