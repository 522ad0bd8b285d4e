/*
 * Keeps a list of dungeon types sorted and badged. Outside dungeons, OnOpen() opens the base
 * window, asks the table to arrange its items again and rebuilds the badges from what FindOpen()
 * reports.
 */
#include "features/quests/DungeonHub.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/DungeonListInfo.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"

void DungeonHub::started()
{
    constexpr uint32_t title = 207;
    uiTitlebar->SetTitle(TableHelper::GetString(title));
}

void DungeonHub::created()
{
    DungeonWindow::created();
    dungeonTable->sorting = Container::Sorting::Custom;
    dungeonTable->compare = [](const Ref<GameObject>& a, const Ref<GameObject>& b) {
        const auto isLocked = [](const Ref<GameObject>& row) {
            return row->get<DungeonListInfo>()->spriteLock->isOn();
        };
        // Unlocked against locked gives 0 - 1 = -1, which puts the unlocked item first; equal
        // states give 0.
        return isLocked(a) - isLocked(b);
    };
}

void DungeonHub::OnOpen()
{
    if (GameData::Inst()->isInDungeon()) return;
    DungeonWindow::OnOpen();
    dungeonTable->repositionLater();
    CheckNewContent(false);
}

void DungeonHub::CheckNewContent(bool)
{
    // FindOpen() only adds badges, so the old ones are cleared first.
    ClearBadgeTabCurData();
    FindOpen([this](eZONETYPE type) { AddBadgeTabCurData(+type, 1, nullptr); });
}
