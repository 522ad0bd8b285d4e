/*
 * Starts the icon at a fixed place of its own and passes the target to the skill result panel, if
 * there is one.
 */
#include "features/items/FxSkillItemUpgrade.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/FxItemUpgrade.json", FxSkillItemUpgrade)
}

void FxSkillItemUpgrade::ClearFx()
{
    FxItemUpgrade::ClearFx();
    // Set after the base call, which would reset the scale to 1.
    slot1->setPosition({-326, 48, 0});
    slot1->setScale({1.3f, 1.3f, 1});
}

void FxSkillItemUpgrade::ShowResult()
{
    FxItemUpgrade::ShowResult();
    if (uiSkillCombineResult) uiSkillCombineResult->ShowResult(targetData);
}
