#pragma once

#include "engine/ui/Table.h"
#include "features/quests/QuickDamageItem.h"
#include "net/protocol/records/Creatures.h"
#include "ui/UIInternalBase.h"

#include <map>
#include <span>
#include <vector>

/// Who has done how much of the damage to a boss.
class UIQuickDamage : public UIInternalBase
{
public:
    Template<QuickDamageItem> quickDamageItem;
    Ref<Table> uiTable;
    Ref<ProgressBar> sliderMe; // the player's own share
    Ref<Label> labelPercent;

    /// Of the party. While there is no damage, it stays as it is.
    void SetData(std::span<const _DAMAGE_METER> DamageMeter);
    /// Of everybody who fights a boss in the field.
    void SetFieldData(std::span<const _BOSS_DAMAGE_DATA> DamageMeter, const _BOSS_DAMAGE_DATA& myDamageMeter);
    void DestroyActiveChild();

    LAYOUT_FIELDS(quickDamageItem, uiTable, sliderMe, labelPercent)

protected:
    void created() override;

private:
    /// Who has done more comes first.
    static int CompareContribution(const Ref<GameObject>& a, const Ref<GameObject>& b);
    /// One for each player in it. Whoever they are of is kept, so that only values change.
    template <class Meter, class ID, class Fill>
    void ShowRows(std::span<const Meter> meters, ID Meter::*player, Fill fill);

    std::map<uint32_t, Ref<QuickDamageItem>> _dicItem; // by player
    std::vector<Ref<QuickDamageItem>> _listItem;       // by rank
};
