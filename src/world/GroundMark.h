#pragma once

#include "engine/Component.h"

/// On a part of an effect that lies on the ground: it takes the height and the slope of the ground below its parent, and
/// the direction that the parent looks in.
class GroundMark : public Component
{
protected:
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }
};
