#pragma once

#include "engine/ui/Tweener.h"

/// Animates the radar chart on its object from the old to the new values.
class TweenStarSprite : public Tweener
{
public:
    void ResetPlay();

protected:
    void show(float amount) override;
};
