#include "features/quests/DungeonListInfo.h"

#include "engine/LayoutBuilder.h"

void DungeonListInfo::OnInit()
{
    const bool isOpen = IsOpen();
    spriteLock->setActive(!isOpen);
    labelExplain->object()->setActive(isOpen);
}
