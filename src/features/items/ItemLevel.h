#pragma once

#include "engine/ui/Label.h"
#include "ui/TweenSlider.h"

struct _ITEM_DATA;

/// Progress bar of an item's level, with the current and the maximum level.
class ItemLevel : public Component
{
public:
    /// Shows the level of `item`, and makes the widget visible.
    void SetData(const _ITEM_DATA& item);

    Opt<Label> labelLevel, labelLevelMax;
    Opt<TweenSlider> tweenExp;

    LAYOUT_FIELDS(labelLevel, labelLevelMax, tweenExp)
};
