/*
 * Lists the children of one filter folder as toggles, stores the player's choice in that folder
 * and then reports it through `onSelected`.
 */
#include "features/shop/UIExchangeFilterSelecter.h"

#include "engine/LayoutBuilder.h"
#include "ui/UICommon.h"

void ExchangeFilterItem::SetData(int32_t newIndex, const std::string& text)
{
    // OnToggleSelect uses this index to find the chosen child.
    index = newIndex;
    labelName->setText(text);
}

void UIExchangeFilterSelecter::SetData(const Held<FolderData>& newData)
{
    folderData = newData;
    labelTitle->setText(folderData->filterName);
    UICommon::DestroyActiveChild(uiTable->object());
    Ref<GameObject> chosen;
    for (int32_t i = 0; i < std::ssize(folderData->listChilds); ++i) {
        const auto item = baseExchangeFilterItem.copy(uiTable->object());
        item->SetData(i, folderData->listChilds[i]->folderName);
        // Marks the current choice silently, so that filling the list does not count as a
        // selection.
        item->toggle->setWithoutNotice(i == folderData->selectChild());
        item->toggle->onChange.add(this, &UIExchangeFilterSelecter::OnToggleSelect);
        if (i == folderData->selectChild()) chosen = item->object();
    }
    uiTable->repositionLater();
    // The table is only arranged later, so scrolling to the chosen entry waits for the next frame.
    startTask(UICommon::NextFrame({this, [this, chosen] { UICommon::SetDragContent(scrollView, chosen, true); }}));
}

void UIExchangeFilterSelecter::OnToggleSelect()
{
    const auto toggle = Toggle::current();
    // Toggles that are switched off are ignored.
    if (!toggle || !toggle->value()) return;
    // Stored before `onSelected`, whose receivers read the choice.
    folderData->setSelectChild(toggle->object()->getAbove<ExchangeFilterItem>()->index);
    onSelected();
}

void UIExchangeFilterSelecter::Closing() { UICommon::DestroyActiveChild(uiTable->object()); }
