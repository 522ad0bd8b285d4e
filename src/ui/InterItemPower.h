#pragma once

#include "ui/NameValue.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSlider.h"

/// Message about changes of the battle power. Combines changes that follow each other within a second.
class InterItemPower : public NGUIBehaviour
{
public:
    Ref<NameValue> powerValue;
    Ref<TweenSlider> tweenSlider;    // animates the number
    inline static bool bPin = false; // holds the message back, such as until an upgrade result has been shown

    void SetPower(int32_t newValue);
    void ClearUI() override;

    LAYOUT_FIELDS(powerValue, tweenSlider)

protected:
    void created() override;
    void afterUpdated() override;

private:
    void ShowCounted(float value);
    void Place();
    void Hide() { object()->setActive(false); }

    Vec3 overField_; // position of the message while no page is open
    int32_t lastPower = 0, newPower = 0;
    double changeTime = 0; // game time; 0: nothing to show
};
