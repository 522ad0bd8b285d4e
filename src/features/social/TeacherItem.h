#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/Groups.h"
#include "ui/SkillSlot.h"
#include "ui/UIInternalBase.h"

#include <array>

/// Card of a mentor or a disciple, with the passive skills that this member has from the mentor group.
class TeacherItem : public UIInternalBase
{
public:
    _SAJE_MEMBER sajeMember;

    Ref<GameObject> goInfo;
    Ref<Sprite> sprite;
    Ref<Label> labelName, labelLevel, labelPower, labelLikeability, labelMap;
    Opt<Label> labelChannel;
    std::array<Ref<SkillSlot>, 6> skillSlot;
    Ref<Button> uiButtonQuit;

    void Clear();
    /// Shows a member. `canQuit`: with the button for ending the relation.
    void SetData(const _SAJE_MEMBER& member, bool canQuit);

    LAYOUT_FIELDS(goInfo, sprite, labelName, labelLevel, labelPower, labelLikeability, labelMap, labelChannel,
                  skillSlot, uiButtonQuit)
    LAYOUT_HANDLERS(On(uiButtonQuit, OnTeacher_TeacherQuit))

private:
    void OnTeacher_TeacherQuit();
};
