#pragma once

#include "engine/ui/Label.h"
#include "ui/TweenSlider.h"

struct _ITEM_DATA;

/// The level of an item, the highest that it can reach, and how far it is from the next one.
class ItemLevel : public Component
{
public:
    /// Shows itself.
    void SetData(const _ITEM_DATA& item);

    Opt<Label> labelLevel, labelLevelMax;
    Opt<TweenSlider> tweenExp;

    LAYOUT_FIELDS(labelLevel, labelLevelMax, tweenExp)
};
