/*
 * Fills a reward slot and switches its marks; SetData resets it to neither claimed nor claimable,
 * so the owner must call UpdateComplete and UpdateReward afterwards, not before.
 */
#include "features/growth/PercentItem.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(PercentItem)
}

void PercentItem::SetData(int32_t index, int32_t nItemID, int32_t nCount, int32_t percent)
{
    nIndex = index;
    nPercent = percent;
    iconSlot->SetItemIcon(nItemID, nCount);
    labelPercent->setText(std::to_string(percent) + "%");
    UpdateComplete(false);
    UpdateReward(false);
}

void PercentItem::UpdateReward(bool reward)
{
    buttonReward->object()->setActive(reward);
    if (reward)
        iconSlot->AddFx("FX_UI_AccessReward_01", 1);
    else
        iconSlot->ClearFx();
}
