#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Tweener.h"

/// Base of the tweens that run a bar through several levels: the steps are where each level ends, and the bar shows how
/// far the value is in its own.
template <class Value, class Step> class SteppedTween : public Tweener
{
public:
    /// In ascending order. The first level begins at 0.
    std::vector<Step> steps{0, 1};
    void SetStep(std::vector<Step> steps) { this->steps = std::move(steps); }
    /// Told of each value that is shown, with its level and how far the bar is filled.
    Callback<void(int32_t step, int32_t stepCount, float value, float fill)> onUpdateSlider;

    /// Runs from the value that shows to this one.
    void Play(Value end);
    /// Shows a value; with bSync a running tween ends there, too.
    void UpdateSlider(Value cur, bool bSync);
    void UpdateSyncEnd() { UpdateSlider(end, true); }

    /// The level of a value: the first step above it, or the last one.
    int32_t GetStep(Step cur) const;
    int32_t GetStepCount() const { return static_cast<int32_t>(steps.size()); }
    /// Where a level ends; 0 when there is no such level.
    Step GetStepValue(int32_t step) const;
    /// How far a value is in its level, from 0 to 1; always 0 in the first.
    float GetValue(Step cur) const;
    static Value Lerp(Value p1, Value p2, float d1);

    /// On its object.
    Ref<ProgressBar> slider;
    Value start = 0, end = 0, cur = 0;
    int32_t step = 0; // of the value that shows

    std::string_view themeName() const override { return "ProgressBar"; }
    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_FIELDS(steps)

protected:
    void show(float amount) override;
};
