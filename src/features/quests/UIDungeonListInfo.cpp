/*
 * Links a list item to InterDungeonList, which supplies the entry limit and opens the window for
 * the dungeon type. For the VIP type, it also tracks the ticket: updated() checks the aura and
 * shows either the lock or the remaining time.
 */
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

int32_t UIDungeonListInfo::ContentLimit() const { return InterDungeonList::GetContentLimit(dungeonType); }
void UIDungeonListInfo::OnClick() { InterDungeonList::OpenDungeonUI(dungeonType); }

void UIDungeonListInfo::OnInit()
{
    constexpr uint32_t huntingGround = 550;
    DungeonListInfo::OnInit();
    if (dungeonType != eZONETYPE::ZONETYPE_VIP_DUNGEON) return;
    labelTitle->setText(TableHelper::GetString(huntingGround));
    updated(); // the hub lists locked dungeon types last
}

void UIDungeonListInfo::updated()
{
    if (dungeonType != eZONETYPE::ZONETYPE_VIP_DUNGEON) return;
    TimeSpan left;
    // The same call tests the ticket and fills `left`, which is therefore shown only if the ticket
    // is active.
    const bool hasTicket = IsActiveAura(user(), InterDungeonList::huntingTicket, left);
    spriteLock->setActive(!hasTicket);
    labelRemainTime->object()->setActive(hasTicket);
    if (hasTicket) labelRemainTime->setText(UICommon::GetStringTimeSpanAll(left));
}
