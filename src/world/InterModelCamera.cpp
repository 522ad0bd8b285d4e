/*
 * Renders a model into a texture and places a textured quad behind it as the background. Create()
 * comes first: it sets the camera's target, hides the quad and stores the height that
 * SetBackground() divides by. Disabling releases the texture and switches the camera off. The
 * remaining methods animate the model's rotation, the light and the character's pose.
 */
#include "world/InterModelCamera.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenRotation.h"
#include "world/AnimationMgr.h"
#include "world/EntityMgr.h"
#include "world/EntityUIChar.h"
#include "world/RenderTextureMng.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterModelCamera.prefab", InterModelCamera)

/// Creates a square around the origin, one unit wide.
Held<Mesh> makeQuad()
{
    auto mesh = std::make_shared<Mesh>();
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
        MeshVertex vertex;
        vertex.position = {corner.x - 0.5f, corner.y - 0.5f};
        vertex.uv = corner;
        mesh->vertices.push_back(vertex);
    }
    // Both triangles share the edge between corners 1 and 2 and wind the same way, so they face
    // the same side.
    mesh->corners = {0, 1, 2, 2, 1, 3};
    return mesh;
}
} // namespace

InterModelCamera::InterModelCamera() : _animationMgr(std::make_shared<AnimationMgr>()) {}

void InterModelCamera::created()
{
    quad->setMesh(makeQuad());
    quad->look.unlit = true;
}

void InterModelCamera::disabled()
{
    targetTexture = nullptr;
    if (!cameraModel) return;
    cameraModel->object()->setActive(false); // without a texture, it would draw on the screen
    cameraModel->target = nullptr;
}

void InterModelCamera::Create(int width, int height)
{
    height_ = height;
    targetTexture = RenderTextureMng::Inst()->CreateRenderTexture(width, height, 16, RenderTextureFormat::ARGB32, true);
    cameraModel->target = targetTexture;
    cameraModel->object()->setActive(true);
    quad->object()->setActive(false);
}

void InterModelCamera::Attach() { EntityMgr::instance()->uiCharacterAttach(goModel); }

void InterModelCamera::SetBackground(const Ref<Sprite>& bg, Vec3 worldPosition)
{
    // The position is used as the sprite's middle below, which holds only for a central pivot.
    if (!bg || bg->pivot() != Pivot::Center) return;
    const auto object = quad->object();
    object->setActive(true);
    startTask(ShowPicture(bg));

    // Scales the quad to the size of the sprite, at any distance.
    const float z = object->position().z, seen = 2 * z * std::tan(cameraModel->angle * 0.00872664626f);
    // `seen` is the height visible at depth `z`, so `unit` is the length of one widget unit there.
    // With an angle of 90, a `z` of 5 and a height of 500, `seen` is 10 and `unit` 0.02; a sprite
    // 300 wide gets a scale of 6.
    const float unit = seen / static_cast<float>(height_);
    object->setScale(
        {unit * static_cast<float>(bg->width()), unit * static_cast<float>(bg->height()), object->scale().z});
    // Converts the widget's position into the space of the sprite's parent, so that both points
    // can be subtracted.
    const Vec3 offset = bg->object()->position() - bg->object()->parent()->fromWorld(worldPosition);
    object->setPosition({unit * offset.x, unit * offset.y, z});
}

Task InterModelCamera::ShowPicture(Ref<Sprite> bg)
{
    co_await NextFrame();
    // The sprite may have gone during the wait.
    if (!bg) co_return;
    // Hides the quad if the sprite has an atlas but no entry in it.
    quad->shows = !bg->atlas() || bg->atlasSprite();
    quad->look.picture = bg->picture();
    quad->look.part = bg->drawingUv();
    quad->look.tint = bg->color();
}

// ---- Transformation effect

void InterModelCamera::Turn(Tweener::Easing easing)
{
    const auto turn = goModel->getOrAdd<TweenRotation>();
    turn->from = Vec3();
    turn->to = Vec3(0, 360, 0);
    turn->delay = 0.2f;
    turn->duration = 3;
    turn->easing = easing;
    turn->play();
    turn->reset();
}

Task InterModelCamera::Fade(float intensity)
{
    const float step = intensity < lightNGUI->intensity ? -0.2f : 0.2f;
    // The product is positive until the target is reached or passed. From 1 to 0.5, the light goes
    // through 0.8 and 0.6 to 0.4, and the line after the loop corrects it to 0.5.
    while ((intensity - lightNGUI->intensity) * step > 0) {
        co_await Seconds(0.1f);
        lightNGUI->intensity += step;
    }
    lightNGUI->intensity = intensity;
}

void InterModelCamera::Pose()
{
    constexpr int32_t pose = 126;
    const auto figure = EntityMgr::instance()->uiCharacter;
    if (figure && figure->_animationMgr) figure->_animationMgr->SetAttack(pose, 0, 1);
}

void InterModelCamera::Calm()
{
    // Stops the tween first, as it could otherwise overwrite the reset rotation.
    if (const auto turn = goModel->get<TweenRotation>()) turn->setEnabled(false);
    goModel->setRotation({});
    lightNGUI->intensity = 1;
}
