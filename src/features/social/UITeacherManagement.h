#pragma once

#include "features/social/TeacherItem.h"
#include "ui/TweenSliderBig.h"

#include <array>

/// A master with his disciples, and how much they like each other.
class UITeacherManagement : public UIInternalBase
{
public:
    Ref<GameObject> goInfo;
    std::array<Ref<TeacherItem>, 4> teacherItems; // the master, then his disciples
    Ref<TweenSliderBig> sliderTeacher, sliderFollowers;
    Ref<Label> labelTeacherStep, labelFollowersStep, labelLikeability;

    void OnOpen() override;
    void UpdateData();

    LAYOUT_FIELDS(goInfo, teacherItems, sliderTeacher, labelTeacherStep, sliderFollowers, labelFollowersStep,
                  labelLikeability)
};
