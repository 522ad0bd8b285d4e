#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/growth/SkillManager.h"

/// Description of a skill. All widgets are optional.
class UISkillBaseInfo : public Component
{
public:
    /// Shows the description of a skill. `activate`: also describes the next level, if there is one, and includes a passive
    /// skill's bonus levels from costume stones.
    void SetData(const SkillManager::SkillBaseInfo& info, bool activate);

    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelExplain, labelExplainNext, labelUseMP, labelCoolTime, labelRangeType;

    LAYOUT_FIELDS(spriteIcon, labelName, labelExplain, labelExplainNext, labelUseMP, labelCoolTime, labelRangeType)
};
