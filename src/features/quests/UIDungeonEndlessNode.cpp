/*
 * Fills in a floor item of the tower list and passes a click on it to the tower window.
 */
#include "features/quests/UIDungeonEndlessNode.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/InterDungeonEndless.h"
#include "tables/rows/ZoneRows.h"
#include "ui/Windows.h"

LAYOUT_COMPILED_HERE(UIDungeonEndlessNode)

namespace
{
PART("UI/Parts/UIDungeonEndlessNode.json", UIDungeonEndlessNode)
}

void UIDungeonEndlessNode::SetData(const _TABLE_ZONE& tblZone, int32_t index, Type type)
{
    // Sprite for each Type, as the two orders differ: Cleared (0) shows sprite 1, Current (1)
    // sprite 2 and Locked (2) sprite 0.
    constexpr size_t shown[] = {1, 2, 0};
    zoneID = tblZone.dwID;
    labelName->setText(tblZone.ZoneName());
    spriteConnect[0]->object()->setActive(index != 0);
    spriteConnect[1]->object()->setActive(index != -1);
    for (size_t i = 0; i < spriteState.size(); ++i) spriteState[i]->object()->setActive(i == shown[type]);
}

Rect UIDungeonEndlessNode::GetBounds(const Ref<GameObject>& relativeTo)
{
    // Kept for good, so the first call must come after the table has laid out the item.
    if (!mBounds) mBounds = widgetBounds(relativeTo, object()).value_or(Rect{});
    return *mBounds;
}

void UIDungeonEndlessNode::OnClick()
{
    if (const auto tower = window<InterDungeonEndless>(NGType::DungeonEndless)) tower->OnClickZone(zoneID);
}
