#pragma once

#include "features/items/UIItemMaking.h"
#include "features/items/UIItemMakingResult.h"
#include "features/items/UIItemMakingSort.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Crafting window: makes items from materials and gold.
class InterItemMaking : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIItemMaking> uiItemMaking;
    Opt<UIItemMakingSort> uiItemMakingSort;
    Ref<UIItemMakingResult> uiItemMakingResult;

    // ---- Filters: bit masks of factions, genders and grades
    int32_t bitFaction = 3, bitGender = 3, bitGrade = 127;
    void InitFilter();
    /// Whether the item passes the filters. False for an unknown item.
    bool CheckFilter(uint32_t itemID) const;
    /// Returns a mask in which only bit `shift` - 1 is set, or 0 if `shift` is less than 1.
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
