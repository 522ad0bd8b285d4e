#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/AbilityRows.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReposition.h"

#include <array>

struct _TABLE_ITEM;

/// What there is to know of an item that the player does not have: what he could make, or buy.
class ItemInfoTable : public UIInternalBase
{
public:
    /// Changes nothing when there is no such item.
    void SetData(int32_t itemId);
    /// Hides itself without a row.
    void SetData(const _TABLE_ITEM* row);
    void Clear();

    Opt<UIScrollView> panel; // around it all

    // ---- Something to wear, or a stone
    Opt<GameObject> goEquip, goNeedGenderMale, goNeedGenderFemale;
    Opt<Label> labelNeedFaction;
    Ref<AbilityRows> abilities;
    Opt<GameObject> goProperty;
    Opt<Label> labelPropertyName, labelPropertyDescription;
    Opt<GameObject> goAddEffect; // chance will add something
    Opt<GameObject> goStone;
    std::array<Opt<GameObject>, 4> stoneSlots;
    Opt<GameObject> goSet;
    Opt<Label> labelSetName;
    std::array<Ref<NameValue>, 3> setItems;

    // ---- Anything else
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
