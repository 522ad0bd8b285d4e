#pragma once

#include "features/items/AbilityRows.h"
#include "net/protocol/records/User.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReposition.h"

/// What a treasure adds to its owner: by its level, by its enchantment, and by the stones in it.
class UITreasureInfo : public UIInternalBase
{
public:
    void UpdateData(const _GIBO_DATA& _giboData);
    /// Marks what its next awakening would change.
    void UpdateNextAwaken();

    /// Shows a bonus, with what is added to it; and then by how much another one would differ.
    static void ShowBonus(AbilityRows& rows, const _ABILITY_INFO& base, const _ABILITY_INFO& added);
    static void ShowNextBonus(AbilityRows& rows, const _ABILITY_INFO& next);

    Ref<Label> labelTitle;
    Ref<NameValue> abilityPower; // all of it together
    Ref<Label> labelLevelUp;
    Ref<AbilityRows> uiTableLevelUp;
    Ref<Label> labelEnchnat;
    Ref<AbilityRows> uiTableEnchnat;
    Ref<Label> labelStone;
    Ref<AbilityRows> uiTableStone;
    Ref<UIReposition> uiReposition;

    LAYOUT_FIELDS(labelTitle, abilityPower, labelLevelUp, uiTableLevelUp, labelEnchnat, uiTableEnchnat, labelStone,
                  uiTableStone, uiReposition)

private:
    _GIBO_DATA giboData;
};
LAYOUT_COMPILED_ONCE(UITreasureInfo)
