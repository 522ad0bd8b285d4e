#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// Moves the camera on the same object along named paths, for example:
///
///     "CameraClips": {"clips": [{"name": "Arrival", "seconds": 2, "steps": [{"from": [1, 0.5, -2], "to": [0, 1, 0]}]}]}
///
/// Each path ends at the initial position of the camera.
class CameraClips : public Component
{
public:
    struct Step
    {
        Vec3 from, to; // camera position and look-at point
        FIELDS(from, to)
    };
    struct Clip
    {
        std::string name;
        float seconds = 1;
        std::vector<Step> steps; // at equal intervals; the camera's position in the scene follows as the last
        FIELDS(name, seconds, steps)
    };
    std::vector<Clip> clips;

    /// Plays the clip `name`. If there is none, only stops the current one.
    void play(const std::string& name);
    /// Jumps to the end of the clip.
    void finish();

    LAYOUT_FIELDS(clips)

protected:
    void created() override;
    void afterUpdated() override;

private:
    Vec3 position_; // the camera's in the scene
    Quat rotation_;
    const Clip* clip_ = nullptr; // current clip; null: none
    float time_ = 0;
};
