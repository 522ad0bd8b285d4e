#pragma once

#include "engine/Layout.h"

/// Picture behind a stage, which is the parent object. Stays in the middle of the main camera's view, and faces the camera.
class Backdrop : public Component
{
public:
    float behind = 4; // metres behind the parent

    /// Creates the stage for a sequence on a black background: a pool of light, with a painted sun behind it. Returns null if
    /// the host's content does not include the stage.
    static Ref<GameObject> MakeStage(Vec3 place);

    LAYOUT_FIELDS(behind)

protected:
    void enabled() override { afterUpdated(); }
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }
};
