#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/growth/SkillManager.h"

/// What a skill does. Layouts leave out what there is no room for.
class UISkillBaseInfo : public Component
{
public:
    /// Of one that is `activate`d, what the next level does shows as well, and a passive one has the levels that the
    /// stones of costumes add.
    void SetData(const SkillManager::SkillBaseInfo& info, bool activate);

    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelExplain, labelExplainNext, labelUseMP, labelCoolTime, labelRangeType;

    LAYOUT_FIELDS(spriteIcon, labelName, labelExplain, labelExplainNext, labelUseMP, labelCoolTime, labelRangeType)
};
