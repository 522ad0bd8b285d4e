/*
 * Plays a clip by setting the object's pose after each update, until finish() puts back the pose
 * saved in created(). play() just selects the clip and restarts its clock.
 */
#include "engine/CameraClips.h"

#include "engine/LayoutBuilder.h"
#include "engine/SmoothPath.h"
#include "engine/Time.h"

namespace
{
COMPONENT(CameraClips)
}

void CameraClips::created()
{
    position_ = object()->position();
    rotation_ = object()->rotation();
}

void CameraClips::play(const std::string& name)
{
    const auto found = std::ranges::find(clips, name, &Clip::name);
    clip_ = found == clips.end() || found->steps.empty() ? nullptr : &*found;
    time_ = 0;
}

void CameraClips::finish()
{
    if (!std::exchange(clip_, nullptr)) return;
    object()->setPosition(position_);
    object()->setRotation(rotation_);
}

void CameraClips::afterUpdated()
{
    if (!clip_) return;
    const float done = time_ / clip_->seconds;
    time_ += Time::step();
    if (done >= 1) return finish();
    std::vector<Vec3> places, aims;
    for (const Step& step : clip_->steps) {
        places.push_back(step.from);
        aims.push_back(step.to);
    }
    // The scene's pose has no look-at point, so one is placed straight ahead, as far off as the
    // last step's.
    const float farAway = (aims.back() - position_).length();
    places.push_back(position_);
    aims.push_back(position_ + rotation_ * Vec3(0, 0, farAway));
    // Ease out.
    const float at = done * (2 - done) * static_cast<float>(clip_->steps.size());
    // With two steps, half the time gives `at` = 0.5 * 1.5 * 2 = 1.5.
    const Vec3 place = onPath(places, at);
    object()->setPosition(place);
    object()->setRotation(Quat::looking(onPath(aims, at) - place));
}
