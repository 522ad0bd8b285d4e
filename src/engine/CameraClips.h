#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// Beside a camera: moves it along a path that has a name. Each path ends where the camera stands in its scene.
///
///     "CameraClips": {"clips": [{"name": "Arrival", "seconds": 2, "steps": [{"from": [1, 0.5, -2], "to": [0, 1, 0]}]}]}
class CameraClips : public Component
{
public:
    struct Step
    {
        Vec3 from, to; // where it is, and the point that it looks at
        FIELDS(from, to)
    };
    struct Clip
    {
        std::string name;
        float seconds = 1;
        std::vector<Step> steps; // spread evenly over this time; its own place comes last
        FIELDS(name, seconds, steps)
    };
    std::vector<Clip> clips;

    /// Does nothing when there is none of that name.
    void play(const std::string& name);
    /// To its end.
    void finish();

    LAYOUT_FIELDS(clips)

protected:
    void created() override;
    void afterUpdated() override;

private:
    Vec3 position_; // of the camera in its scene
    Quat rotation_;
    const Clip* clip_ = nullptr; // that plays
    float time_ = 0;
};
