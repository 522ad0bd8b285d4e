#pragma once

#include "features/items/UIItemMaking.h"
#include "features/items/UIItemMakingResult.h"
#include "features/items/UIItemMakingSort.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Crafting: makes items of materials and gold.
class InterItemMaking : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIItemMaking> uiItemMaking;
    Opt<UIItemMakingSort> uiItemMakingSort;
    Ref<UIItemMakingResult> uiItemMakingResult;

    // ---- What the player wants to see, a bit for each faction, gender and grade
    int32_t bitFaction = 3, bitGender = 3, bitGrade = 127;
    void InitFilter();
    /// Also false for an item that the tables do not know.
    bool CheckFilter(uint32_t itemID) const;
    /// The bit of a number from 1 on; 0 has none.
    static uint32_t toBit(int32_t shift) { return shift < 1 ? 0 : 1u << (shift - 1); }

    void OnSort();
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;

    LAYOUT_FIELDS(uiTitlebar, uiItemMaking, uiItemMakingSort, uiItemMakingResult)
    LAYOUT_HANDLERS(OnSort)

protected:
    void started() override;
};
