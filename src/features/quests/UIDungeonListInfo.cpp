#include "features/quests/UIDungeonListInfo.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/InterDungeonList.h"
#include "player/Effects.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIDungeonListInfo.json", UIDungeonListInfo)
}

bool UIDungeonListInfo::IsOpen() const { return InterDungeonList::CheckDungeonLimit(dungeonType, false); }
void UIDungeonListInfo::OnClick() { InterDungeonList::OpenDungeonUI(dungeonType); }

void UIDungeonListInfo::OnInit()
{
    constexpr uint32_t huntingGround = 550;
    DungeonListInfo::OnInit();
    if (dungeonType == eZONETYPE::ZONETYPE_VIP_DUNGEON) labelTitle->setText(TableHelper::GetString(huntingGround));
}

void UIDungeonListInfo::updated()
{
    if (dungeonType != eZONETYPE::ZONETYPE_VIP_DUNGEON) return;
    TimeSpan left;
    const bool hasTicket = IsActiveAura(user(), InterDungeonList::huntingTicket, left);
    spriteLock->setActive(!hasTicket);
    labelRemainTime->object()->setActive(hasTicket);
    if (hasTicket) labelRemainTime->setText(UICommon::GetStringTimeSpanAll(left));
}
