#pragma once

#include "engine/Layout.h"

/// Picture behind a stage, which is the parent object. Stays in the middle of the main camera's view, and faces the camera.
class Backdrop : public Component
{
public:
    float behind = 4; // metres behind the parent

    /// Creates a stage for figures in front of a black background: a pool of light, with a painted sun behind it. Returns null
    /// if the template of the stage is missing.
    static Ref<GameObject> MakeStage(Vec3 place);

    LAYOUT_FIELDS(behind)

protected:
    void enabled() override { afterUpdated(); }
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }
};
