/*
 * Declares the panel that presents a finished upgrade. One set of parts serves the different tabs:
 * OnOpen hides the optional ones and shows those that fit the current tab.
 */
#pragma once

#include "engine/Slots.h"
#include "engine/ui/Table.h"
#include "features/items/AbilityRows.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/TweenSlider.h"
#include "ui/UIInternalBase.h"

class InterItemUpgrade;
struct _TABLE_ITEM;

/// Result panel of the smithy: the item before and after the upgrade.
class UIItemUpgradeResult : public UIInternalBase
{
public:
    using UIInternalBase::OnOpen;
    // The upgraded item comes first, the old state second. Swapping them would show a success as a
    // failure.
    void OnOpen(const Held<_ITEM_DATA>& afterData, const Held<_ITEM_DATA>& beforeData);
    void OnClose() override;
    // Called at the end of each OnClose, after the base class has closed the panel.
    Action onResultDone; // when the panel closes

    Ref<Label> labelUpgradeName;
    Ref<IconSlot> resultSlot;
    Ref<Label> labelName;
    Ref<TweenSlider> tweenExp;
    Ref<Label> labelExp; // shown at the maximum level
    // Holds the before and after labels, which also serve for enchantments and grades.
    Ref<GameObject> goLevel;
    Ref<Label> labelBrfore, labelAfter;
    Ref<AbilityRows> abilities;
    // Text lines for success and failure.
    Ref<GameObject> goPropertySuccess, goPropertyFail;
    // Parent part for the two ability lists of a reroll.
    Ref<GameObject> tableOption;
    Ref<Table> tableOptionBrfore, tableOptionAfter;
    // Copied once for each ability row, into either of the two tables.
    Template<NameValue> baseOptionAbility;

    LAYOUT_FIELDS(labelUpgradeName, resultSlot, labelName, (tweenExp, "sliderExp"), labelExp, goLevel, labelBrfore,
                  labelAfter, abilities, goPropertySuccess, goPropertyFail, tableOption, tableOptionBrfore,
                  tableOptionAfter, baseOptionAbility)
    LAYOUT_HANDLERS(OnClose)

protected:
    void Closing() override;

private:
    void Clear();
    void ShowExp(const _ITEM_DATA& after);
    // The texts are preformatted by the caller; hasWorked affects the color.
    void ShowLevel(const std::string& before, const std::string& after, bool hasWorked = true);
    void ShowAbilities(const _ITEM_DATA& after, const _ITEM_DATA& before);
    void ShowProperty(const _ITEM_DATA& after, const _ITEM_DATA& before, const _TABLE_ITEM& row);
    void ShowOptions(const Ref<Table>& table, const _ITEM_DATA& item) const;
    void Tell(const std::string& text, bool hasWorked);
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeResult)
