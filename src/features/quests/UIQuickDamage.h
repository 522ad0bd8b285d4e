#pragma once

#include "engine/ui/Table.h"
#include "features/quests/QuickDamageItem.h"
#include "net/protocol/records/Creatures.h"
#include "ui/UIInternalBase.h"

#include <map>
#include <span>
#include <vector>

/// Damage meter: the shares of the players in the damage to a boss.
class UIQuickDamage : public UIInternalBase
{
public:
    Template<QuickDamageItem> quickDamageItem;
    Ref<Table> uiTable;
    Ref<ProgressBar> sliderMe; // own share
    Ref<Label> labelPercent;

    /// Shows the players' damage to a boss in a dungeon. Keeps the displayed values if there is no damage.
    void SetData(std::span<const _DAMAGE_METER> DamageMeter);
    /// Shows the players' damage to a boss outside dungeons.
    void SetFieldData(std::span<const _BOSS_DAMAGE_DATA> DamageMeter, const _BOSS_DAMAGE_DATA& myDamageMeter);
    void DestroyActiveChild();

    LAYOUT_FIELDS(quickDamageItem, uiTable, sliderMe, labelPercent)

protected:
    void created() override;

private:
    /// Compares by share, highest first.
    static int CompareContribution(const Ref<GameObject>& a, const Ref<GameObject>& b);
    /// Shows a list item for each player. Reuses the items while the players stay the same, and updates only the values.
    template <class Meter, class ID, class Fill>
    void ShowRows(std::span<const Meter> meters, ID Meter::*player, Fill fill);

    std::map<uint32_t, Ref<QuickDamageItem>> _dicItem; // by player id
    std::vector<Ref<QuickDamageItem>> _listItem;       // by rank
};
