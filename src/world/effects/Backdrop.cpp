/*
 * Keeps an object on the central axis of the main camera's view, turned like the camera and deeper
 * than its parent.
 */
#include "world/effects/Backdrop.h"

#include "assets/ResourceManager.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(Backdrop)
}

Ref<GameObject> Backdrop::MakeStage(Vec3 place)
{
    const auto look = ResourceManager::instance()->Load<ObjectTemplate>("fx/2_player/Stage.prefab");
    const auto stage = look ? look->make() : nullptr;
    if (!stage) return nullptr;
    stage->name = "Stage";
    stage->setWorldPosition(place);
    return stage;
}

void Backdrop::afterUpdated()
{
    const auto camera = Camera::main();
    const auto stage = object()->parent();
    if (!camera || !stage) return;
    const Quat view = camera->object()->worldRotation();
    const Vec3 eye = camera->ray({}).from, ahead = view * Vec3(0, 0, 1);
    // Depth of the parent along the view, so its sideways offset does not count: with the eye at
    // the origin looking along z, a parent at (3, 0, 10) and `behind` 4, the object goes to (0, 0,
    // 14).
    const float far = dot(stage->worldPosition() - eye, ahead) + behind;
    object()->setWorldPosition(eye + ahead * far);
    object()->setWorldRotation(view);
}
