#include "world/GroundMark.h"

#include "core/LayerManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Physics.h"

namespace
{
COMPONENT(GroundMark)
}

void GroundMark::afterUpdated()
{
    const auto parent = object()->parent();
    if (!parent) return;
    const Vec3 place = parent->worldPosition();
    const auto ground = Physics::ray({place + Vec3(0, 1, 0), {0, -1, 0}}, 3, LayerManager::DefaultMask);
    if (!ground) return; // it stays level: in windows, and over holes
    constexpr float lift = 0.05f;
    const Vec3 up(0, 1, 0), side = cross(up, ground->normal);
    const Quat slope = Quat::about(side, std::atan2(side.length(), ground->normal.y) * 57.29578f);
    object()->setWorldPosition(ground->point + ground->normal * lift);
    object()->setWorldRotation(slope * parent->worldRotation());
}
