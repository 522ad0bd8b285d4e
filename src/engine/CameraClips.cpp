#include "engine/CameraClips.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"

namespace
{
COMPONENT(CameraClips)

/// On a smooth curve through all points.
Vec3 onCurve(const std::vector<Vec3>& points, float at)
{
    const auto last = static_cast<int>(points.size()) - 1, i = std::min(static_cast<int>(at), last - 1);
    const auto point = [&](int index) { return points[static_cast<size_t>(std::clamp(index, 0, last))]; };
    const float t = at - static_cast<float>(i), t2 = t * t, t3 = t2 * t;
    return (point(i) * 2 + (point(i + 1) - point(i - 1)) * t +
            (point(i - 1) * 2 - point(i) * 5 + point(i + 1) * 4 - point(i + 2)) * t2 +
            (point(i) * 3 - point(i - 1) - point(i + 1) * 3 + point(i + 2)) * t3) *
           0.5f;
}
} // namespace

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
    const float farAway = (aims.back() - position_).length();
    places.push_back(position_);
    aims.push_back(position_ + rotation_ * Vec3(0, 0, farAway));
    // It comes to rest slowly.
    const float at = done * (2 - done) * static_cast<float>(clip_->steps.size());
    const Vec3 place = onCurve(places, at);
    object()->setPosition(place);
    object()->setRotation(Quat::looking(onCurve(aims, at) - place));
}
