#pragma once

#include "engine/Layout.h"

/// Backdrop of a stage: stays in the middle of the main camera's picture, behind the parent of its object, and faces the
/// camera.
class Backdrop : public Component
{
public:
    float behind = 4; // metres behind the parent

    /// Creates the stage for a sequence on a black background: a pool of light, with a painted sun behind it. Null if the host
    /// does not have it.
    static Ref<GameObject> MakeStage(Vec3 place);

    LAYOUT_FIELDS(behind)

protected:
    void enabled() override { afterUpdated(); }
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }
};
