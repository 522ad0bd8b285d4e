#include "features/arena/UIArenaListInfo.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/InterArenaList.h"

namespace
{
PART("UI/Parts/UIArenaListInfo.json", UIArenaListInfo)
}

bool UIArenaListInfo::IsOpen() const
{
    return dungeonType != eZONETYPE{} && InterArenaList::CheckContentLimit(dungeonType, false);
}

void UIArenaListInfo::OnClick()
{
    if (dungeonType == eZONETYPE::ZONETYPE_ARENA) Analytics::LogEvent("arena_single");
    if (dungeonType == eZONETYPE::ZONETYPE_ARENA_3VS3) Analytics::LogEvent("arena_team");
    baseNGUI.as<InterArenaList>()->OpenArenaUI(dungeonType);
}
