#pragma once

#include "features/items/AbilityRows.h"
#include "net/protocol/records/User.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReposition.h"

/// Panel with a treasure's abilities from its level, enchantment and stones.
class UITreasureInfo : public UIInternalBase
{
public:
    void UpdateData(const _GIBO_DATA& _giboData);
    /// Shows how awakening the treasure to its next stage would change the abilities.
    void UpdateNextAwaken();

    /// Shows the abilities of `base`, with the bonus of `added`.
    static void ShowBonus(AbilityRows& rows, const _ABILITY_INFO& base, const _ABILITY_INFO& added);
    /// Shows how `next` differs from the displayed abilities, including battle power.
    static void ShowNextBonus(AbilityRows& rows, const _ABILITY_INFO& next);

    Ref<Label> labelTitle;
    Ref<NameValue> abilityPower; // total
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
