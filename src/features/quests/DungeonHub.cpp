#include "features/quests/DungeonHub.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"

void DungeonHub::started()
{
    constexpr uint32_t title = 207;
    uiTitlebar->SetTitle(TableHelper::GetString(title));
}

void DungeonHub::OnOpen()
{
    if (GameData::Inst()->isInDungeon()) return;
    DungeonWindow::OnOpen();
    CheckNewContent(false);
}

void DungeonHub::CheckNewContent(bool)
{
    ClearBadgeTabCurData();
    FindOpen([this](eZONETYPE type) { AddBadgeTabCurData(+type, 1, nullptr); });
}
