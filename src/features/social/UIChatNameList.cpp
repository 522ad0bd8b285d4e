#include "features/social/UIChatNameList.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/Row.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIChatNameList.json", UIChatNameList)
}

void UIChatNameList::AddItem(const UserText& strName)
{
    if (std::ranges::find(names, strName) == names.end()) names.push_back(strName);
}

void UIChatNameList::UpdateChatNameItem()
{
    UICommon::DestroyActiveChild(uiTable->object());
    for (const UserText& name : names) {
        const auto row = baseChatNameItem.copy(uiTable->object());
        row->labelName->setText(name);
        row->buttonSelect->onClick.add(this, [this, name] { OnSelect(name); });
        row->buttonRemove->onClick.add(this, [this, name] { OnRemove(name); });
    }
    uiTable->repositionLater();
    UICommon::Show(labelEmpty, names.empty());
    UpdateButton(false);
}

void UIChatNameList::UpdateButton(bool bRemove)
{
    isRemoving = bRemove;
    for (const auto& row : uiTable->items()) UICommon::Show(row->get<ChatNameItem>()->buttonRemove, bRemove);
    UICommon::Show(uiButtonAdd, !bRemove);
    UICommon::Show(uiButtonRemove, !bRemove && !names.empty());
    UICommon::Show(uiButtonRemoveDone, bRemove);
}

void UIChatNameList::OnSelect(const UserText& strName)
{
    if (!isRemoving) onSelect(strName);
}

void UIChatNameList::OnButtonAdd()
{
    uiInputBox->OnOpen(strAddMessage, {this, [this](const std::string& typed) { OnAdd(std::string(trimmed(typed))); }});
}

void UIChatNameList::OnAdd(const UserText& strName)
{
    onAddRespons(strName, {this, [this](const UserText& name) {
                               AddItem(name);
                               if (!isActive()) return; // the list was closed meanwhile
                               UpdateChatNameItem();
                               OnSelect(name);
                           }});
}

void UIChatNameList::OnRemove(const UserText& strName)
{
    onRemoveRespons(strName, {this, [this](const UserText& name) {
                                  std::erase(names, name);
                                  const bool goesOn = isRemoving && !names.empty();
                                  UpdateChatNameItem();
                                  UpdateButton(goesOn);
                              }});
}
