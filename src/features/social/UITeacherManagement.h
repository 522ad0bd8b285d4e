#pragma once

#include "features/social/TeacherItem.h"
#include "ui/TweenSliderBig.h"

#include <array>

/// Panel of the player's mentor group: the mentor, the disciples and their likeability.
class UITeacherManagement : public UIInternalBase
{
public:
    Ref<GameObject> goInfo;
    std::array<Ref<TeacherItem>, 4> teacherItems; // mentor, then the disciples
    Ref<TweenSliderBig> sliderTeacher, sliderFollowers;
    Ref<Label> labelTeacherStep, labelFollowersStep, labelLikeability;

    void OnOpen() override;
    void UpdateData();

    LAYOUT_FIELDS(goInfo, teacherItems, sliderTeacher, labelTeacherStep, sliderFollowers, labelFollowersStep,
                  labelLikeability)
};
