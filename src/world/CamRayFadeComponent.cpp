#include "world/CamRayFadeComponent.h"

#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Time.h"

namespace
{
COMPONENT(CamRayFadeComponent)

/// Returns an opacity factor that falls from 1 to 0 as the camera comes close to a model. An opaque model would cover the
/// screen when the camera passes through it.
float shareBefore(Vec3 eye, const Model& model)
{
    constexpr float near = 1.7f; // metres
    const auto [low, high] = model.worldBounds();
    const auto apart = [](float at, float from, float to) { return std::max({from - at, at - to, 0.0f}); };
    const Vec3 way{apart(eye.x, low.x, high.x), apart(eye.y, low.y, high.y), apart(eye.z, low.z, high.z)};
    const float share = std::min(way.length() / near, 1.0f);
    return share * share;
}
} // namespace

void CamRayFadeComponent::Fade(bool fadeIn, float duration)
{
    target_ = fadeIn ? alphaMax : alphaMin;
    perSecond_ = (alphaMax - alphaMin) / duration;
}

void CamRayFadeComponent::updated()
{
    if (alphaCur == target_ && isFadeInComplete()) return;
    const float step = perSecond_ * Time::step();
    alphaCur = std::clamp(target_, alphaCur - step, alphaCur + step);
    const auto camera = Camera::main();
    for (const auto& model : object()->getAllBelow<Model>(true))
        model->look.tint.a =
            camera && !isFadeInComplete() ? alphaCur * shareBefore(camera->ray({}).from, *model) : alphaCur;
}
