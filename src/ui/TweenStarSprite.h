#pragma once

#include "engine/ui/Tweener.h"

/// Changes the radar chart on its object from its old values to the new ones.
class TweenStarSprite : public Tweener
{
public:
    /// From the beginning.
    void ResetPlay();

protected:
    void show(float amount) override;
};
