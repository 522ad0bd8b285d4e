#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Tweener.h"

/// Base of tweens for a progress bar with several levels. Each step is the end of a level; the bar shows the progress within
/// the current level.
template <class Value, class Step> class SteppedTween : public Tweener
{
public:
    /// End of each level, in ascending order. The first level begins at 0, and is empty if it also ends at 0.
    std::vector<Step> steps{0, 1};
    void SetStep(std::vector<Step> steps) { this->steps = std::move(steps); }
    /// Called for each value shown, with its level and the fill amount, 0 to 1.
    Callback<void(int32_t step, int32_t stepCount, float value, float fill)> onUpdateSlider;

    /// Animates from the visible value to `end`.
    void Play(Value end);
    /// Shows a value immediately. A running animation then continues, unless `bSync` is true.
    void UpdateSlider(Value cur, bool bSync);
    void UpdateSyncEnd() { UpdateSlider(end, true); }

    /// Returns the level of a value: the index of the first step above it, or the last level.
    int32_t GetStep(Step cur) const;
    int32_t GetStepCount() const { return static_cast<int32_t>(steps.size()); }
    /// Returns the end of a level; 0 for an unknown level.
    Step GetStepValue(int32_t step) const;
    /// Returns the progress of a value within its level, 0 to 1. Always 0 in the first level.
    float GetValue(Step cur) const;
    static Value Lerp(Value p1, Value p2, float d1);

    Ref<ProgressBar> slider;
    Value start = 0, end = 0, cur = 0;
    int32_t step = 0; // level of the visible value

    std::string_view themeName() const override { return "ProgressBar"; }
    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_FIELDS(steps)

protected:
    void show(float amount) override;
};
