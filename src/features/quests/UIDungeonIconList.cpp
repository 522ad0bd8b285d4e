/*
 * Rebuilds a table of icons from rewards, items or creature ids. Each list is built the same way:
 * the active children are destroyed, Add() copies the template for each entry to show, and the
 * table is laid out at the end. The overload that takes a zone only extends the rewards and then
 * passes them on.
 */
#include "features/quests/UIDungeonIconList.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/UIFx.h"

LAYOUT_COMPILED_HERE(UIDungeonIconList)

namespace
{
PART("UI/Parts/UIDungeonIconList.json", UIDungeonIconList)
}

/// Adds an icon. `number` starts at 1.
Ref<UIDungeonIcon> UIDungeonIconList::Add(size_t number) const
{
    const auto icon = uiDungeonIcon.copy(uiTable->object());
    // Padded to two digits: 3 becomes "ui_icon03".
    icon->object()->name = StringMng::Format("ui_icon{0:00}", static_cast<int32_t>(number));
    return icon;
}

void UIDungeonIconList::SetItem(std::span<const _REWARD_INFO> icons)
{
    UICommon::DestroyActiveChild(uiTable->object());
    size_t number = 0;
    // The number grows only for rewards found in the table, so the names have no gaps: if the
    // second of three is unknown, the icons are 01 and 02.
    for (const _REWARD_INFO& reward : icons)
        if (const auto* const row = TableManager::instance()->mTableDungeonReward.Find(reward.dwIndex))
            Add(++number)->SetDataItem(row->GetItemID(), reward.dwValue, 0, true);
    uiTable->reposition();
}

void UIDungeonIconList::SetItem(std::span<const _REWARD_INFO> icons, const _TABLE_ZONE& dungeon)
{
    std::vector<_REWARD_INFO> all(icons.begin(), icons.end());
    // The bonus needs both a zone type that offers one and a day without a victory so far.
    const bool isFirst = hasFirstVictory(dungeon.dwZoneType) && !HasWonToday(user(), *TableManager::instance());
    if (isFirst) all.insert(all.end(), dungeon.clear_reward.begin(), dungeon.clear_reward.end());
    SetItem(all);
    // The label also stays hidden if the bonus is still open but the zone has no rewards for it.
    UICommon::Show(labelFirst, isFirst && !dungeon.clear_reward.empty());
}

void UIDungeonIconList::SetItem(const std::vector<Held<_ITEM_DATA>>& itemData, bool showFX)
{
    UICommon::DestroyActiveChild(uiTable->object());
    size_t number = 0;
    for (const auto& item : itemData) {
        const auto icon = Add(++number);
        if (showFX) UIFx::Inst()->SetFx("FX_UI_Dungeonend_02", icon->object());
        icon->SetDataItem(item, 0, true);
    }
    uiTable->repositionLater();
}

void UIDungeonIconList::SetMonster(std::span<const int32_t> icons)
{
    UICommon::DestroyActiveChild(uiTable->object());
    size_t number = 0;
    for (const int32_t id : icons)
        if (const auto* const row = TableManager::instance()->mTableCreature.Find(id))
            Add(++number)->SetDataCreature(row);
    uiTable->reposition();
}
