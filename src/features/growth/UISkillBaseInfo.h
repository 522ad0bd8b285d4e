#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/growth/SkillManager.h"

/// Description of a skill. All widgets are optional.
class UISkillBaseInfo : public Component
{
public:
    /// Describes a skill. `activate`: also describes the next level, and adds the bonus levels from costume stones to passive
    /// skills.
    void SetData(const SkillManager::SkillBaseInfo& info, bool activate);

    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelExplain, labelExplainNext, labelUseMP, labelCoolTime, labelRangeType;

    LAYOUT_FIELDS(spriteIcon, labelName, labelExplain, labelExplainNext, labelUseMP, labelCoolTime, labelRangeType)
};
