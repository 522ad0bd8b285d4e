/*
 * Plays the timeline of FxItemStoneEvolution for skill books, with its own start position, landing
 * place and result panel.
 */
#pragma once

#include "features/growth/UISkillCombineResult.h"
#include "features/items/FxItemStoneEvolution.h"

/// Animation of crafting a skill book. Afterwards shows the result.
class FxSkillItemUpgrade : public FxItemUpgrade
{
public:
    Opt<UISkillCombineResult> uiSkillCombineResult;
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& createdItem)
    {
        // With the empty action, no caller is told about the end.
        Play(targetData, createdItem, {}, FxItemStoneEvolution::Timeline());
    }

    LAYOUT_FIELDS(uiSkillCombineResult)

protected:
    void ShowResult() override;
    void ClearFx() override;
    Vec3 LandingPlace() const override { return {0, 44, 0}; }
};
