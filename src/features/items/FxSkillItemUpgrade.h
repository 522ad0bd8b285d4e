#pragma once

#include "features/growth/UISkillCombineResult.h"

/// What plays when a skill book has been made. Then the result shows.
class FxSkillItemUpgrade : public UIInternalBase
{
public:
    Opt<UISkillCombineResult> uiSkillCombineResult;
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& createdItem) { UNBUILT(); }

    LAYOUT_FIELDS(uiSkillCombineResult)
};
