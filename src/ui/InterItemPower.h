#pragma once

#include "ui/NameValue.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSlider.h"

/// Shows how the battle power changes. Of several changes within a second it shows the sum.
class InterItemPower : public NGUIBehaviour
{
public:
    Ref<NameValue> powerValue;
    Ref<TweenSlider> tweenSlider;    // counts
    inline static bool bPin = false; // it waits until something else has been shown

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
    double changeTime = 0; // 0: nothing to show
};
