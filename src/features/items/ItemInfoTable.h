#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/AbilityRows.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReposition.h"

#include <array>

struct _TABLE_ITEM;

/// Panel with the details of an item from its table row. The player need not own the item.
class ItemInfoTable : public UIInternalBase
{
public:
    /// Shows an item. Does nothing for an unknown one.
    void SetData(int32_t itemId);
    /// Shows an item. Null hides the panel.
    void SetData(const _TABLE_ITEM* row);
    void Clear();

    Opt<UIScrollView> panel; // contains everything else

    // ---- Equipment and stones
    Opt<GameObject> goEquip, goNeedGenderMale, goNeedGenderFemale;
    Opt<Label> labelNeedFaction;
    Ref<AbilityRows> abilities;
    Opt<GameObject> goProperty;
    Opt<Label> labelPropertyName, labelPropertyDescription;
    Opt<GameObject> goAddEffect; // hint that random abilities will be added
    Opt<GameObject> goStone;
    std::array<Opt<GameObject>, 4> stoneSlots;
    Opt<GameObject> goSet;
    Opt<Label> labelSetName;
    std::array<Ref<NameValue>, 3> setItems;

    // ---- Other items
    Opt<GameObject> goUse, goNeedLevel, goNeedGrade;
    Opt<Label> labelNeedLevel, labelNeedGrade, labelDescription;

    Opt<UIReposition> uiReposition;

    LAYOUT_FIELDS(panel, goEquip, goNeedGenderMale, goNeedGenderFemale, labelNeedFaction, abilities, goProperty,
                  labelPropertyName, labelPropertyDescription, goAddEffect, goStone, stoneSlots, goSet, labelSetName,
                  setItems, goUse, goNeedLevel, goNeedGrade, labelNeedLevel, labelNeedGrade, labelDescription,
                  uiReposition)

private:
    void SetEquip(const _TABLE_ITEM& row);
    void SetUse(const _TABLE_ITEM& row);
    void ShowSet(const _TABLE_ITEM& row);
};
