/*
 * Shows a list item as locked or unlocked, asking IsOpen() once so that the lock, explanation and
 * condition text agree.
 */
#include "features/quests/DungeonListInfo.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"

bool DungeonListInfo::IsOpen() const { return GameData::CheckContentLimit(ContentLimit()); }

void DungeonListInfo::OnInit()
{
    const bool isOpen = IsOpen();
    spriteLock->setActive(!isOpen);
    labelExplain->object()->setActive(isOpen);
    labelLock->setText(isOpen ? "" : GameData::GetContentLimitText(ContentLimit()));
}
