#include "world/CamRayFadeComponent.h"

#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Time.h"

namespace
{
COMPONENT(CamRayFadeComponent)
}

void CamRayFadeComponent::Fade(bool fadeIn, float duration)
{
    target_ = fadeIn ? alphaMax : alphaMin;
    perSecond_ = (alphaMax - alphaMin) / duration;
}

void CamRayFadeComponent::updated()
{
    if (alphaCur == target_) return;
    const float step = perSecond_ * Time::step();
    alphaCur = std::clamp(target_, alphaCur - step, alphaCur + step);
    for (const auto& model : object()->getAllBelow<Model>(true)) model->look.tint.a = alphaCur;
}
