#include "features/shop/ExchangeFilter.h"

#include "engine/LayoutBuilder.h"

void ExchangeFilter::SetData(const Held<FolderData>& newData)
{
    const bool hasChoice = newData && !newData->listChilds.empty();
    object()->setActive(hasChoice);
    if (!hasChoice) return;
    folderData = newData;
    labelName->setText(folderData->filterName);
    labelSelect->setText(folderData->listChilds.at(folderData->selectChild())->folderName);
}

void ExchangeFilter::OnOpenSelecter() { onOpenSelecter(folderData); }
