/*
 * Adds optional behaviours to a playing particle system: it moves, turns and resizes the emitter,
 * animates the texture, shows a mesh instead of particles, and bends the background.
 * `afterUpdated` reads the system's clock to detect a start, an end or a replay. At a start,
 * `InitFx` saves the untouched state in `init_` and `FirstTick` prepares the tiles and random
 * start values; then the enabled behaviours run in a fixed order. They keep running totals in
 * `now_` and use `init_` as the base for values that must not accumulate. `RevertInit` puts the
 * saved state back and must precede a new snapshot.
 */
#include "world/effects/AdditionalFX.h"

#include "engine/Camera.h"
#include "engine/ContentLimits.h"
#include "engine/Curve.h"
#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Random.h"
#include "engine/Skeleton.h"
#include "engine/Time.h"
#include "world/PoolManager.h"

#include <numeric>

namespace
{
COMPONENT(AdditionalFX)

constexpr Vec3 right(1, 0, 0), up(0, 1, 0), forward(0, 0, 1);

Vec3 anyBetween(Vec3 from, Vec3 to)
{
    return {Random::range(from.x, to.x), Random::range(from.y, to.y), Random::range(from.z, to.z)};
}

Vec3 onCurves(const AdditionalFX::Curve& x, const AdditionalFX::Curve& y, const AdditionalFX::Curve& z, float moment)
{
    return {onCurve(x, moment), onCurve(y, moment), onCurve(z, moment)};
}

/// Returns a horizontal plane, ten metres wide.
const Held<Mesh>& planeMesh()
{
    // Built on the first call and then shared, so callers must not change it. At a scale of 0.08
    // it is 0.8 metres wide.
    static const Held<Mesh> plane = [] {
        const auto mesh = std::make_shared<Mesh>();
        for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
            MeshVertex& vertex = mesh->vertices.emplace_back();
            vertex.position = {corner.x * 10 - 5, 0, corner.y * 10 - 5};
            vertex.uv = corner;
        }
        mesh->corners = {0, 1, 2, 2, 3, 0};
        mesh->isTwoSided = true;
        return mesh;
    }();
    return plane;
}

ParticleSystem::Range times(ParticleSystem::Range range, float factor)
{
    return {range.from * factor, range.to * factor};
}

// Also clears the reference, because `DetonatorUpdate` and `MeshAnimation` read null as "this part
// does not exist".
void remove(Ref<GameObject>& part)
{
    if (part) part->destroy();
    part = nullptr;
}
} // namespace

void AdditionalFX::scale(float factor)
{
    // Multiplies the current values, so two calls with 2 give a factor of 4.
    if (!useEmitterTrans) return;
    emitterMove = emitterMove * factor;
    emitterRadius *= factor;
}

// ---- Playing

void AdditionalFX::created()
{
    fxSystem = object()->get<ParticleSystem>();
    _meshRenderer = object()->get<Model>();
}

void AdditionalFX::enabled() { hideModel(); }
void AdditionalFX::disabled() { RevertInit(); }

/// Hides the particles if a mesh replaces them, and hides this mesh until the effect plays.
void AdditionalFX::hideModel()
{
    if (useMeshTransform && _meshRenderer) _meshRenderer->shows = false;
    if (fxSystem) fxSystem->shows = !useMeshTransform && !useMeshAnimation;
}

Look& AdditionalFX::material() const
{
    return useMeshTransform && _meshRenderer ? _meshRenderer->look : fxSystem->look;
}

void AdditionalFX::afterUpdated()
{
    if (!fxSystem || fxSystem->isPaused()) return;
    const float time = fxSystem->time();
    // Without looping, a clock that went back means a new start: 0.05 after 1.9 in the previous
    // frame is a replay. The old state is then restored, and a new snapshot follows in the same
    // frame.
    const bool isPlaying = fxSystem->isPlaying() && time > 0, isAgain = !fxSystem->loop && time < now_.preTime;
    if (!isPlaying || isAgain) RevertInit();
    if (!isPlaying) return;
    if (!init_) {
        InitFx();
        FirstTick();
    }
    const float moment = time / std::max(fxSystem->duration, 0.01f);
    if (useEmitterScale) EmitterScale(moment);
    if (useMeshTransform && _meshRenderer) MeshTransform(moment);
    if (useDetonator) DetonatorUpdate();
    // Scrolling and the tile animation both set the visible part of the texture. If both are on,
    // the tiles win because they come later.
    if (useMeshScroll) MeshScroll(moment);
    if (useAlphaTest) AlphaTest(moment);
    if (useMeshTextureAnimation) TextureUVAnimation();
    if (useEmitterTrans) EmitterTrans(moment);
    // Runs last because it copies the material to the animated mesh, which thus gets this frame's
    // texture part and cutoff.
    if (useMeshAnimation) MeshAnimation(moment);
    now_.preTime = time;
}

void AdditionalFX::InitFx()
{
    now_ = {};
    now_._explodeDelay = explodeDelay;
    // Has to happen before any behaviour changes something, since `RevertInit`, `EmitterScale` and
    // `MeshScroll` take these values as the original ones.
    init_ = Before{material(),
                   {object()->position(), object()->rotation(), object()->scale()},
                   fxSystem->size,
                   fxSystem->speed,
                   fxSystem->streak};
    if (useMeshScroll && material().picture) material().picture->repeats = true;
}

void AdditionalFX::RevertInit()
{
    if (!init_) return;
    if (fxSystem) {
        fxSystem->size = init_->size;
        fxSystem->speed = init_->speed;
        fxSystem->streak = init_->streak;
        material() = init_->look;
    }
    // Undoes the movement of `EmitterTrans` and the random offset of `FirstTick`; otherwise each
    // replay would start where the last one ended.
    object()->setPosition(init_->place.position);
    object()->setRotation(init_->place.rotation);
    object()->setScale(init_->place.scale);
    remove(_heatwave);
    remove(_animationMesh);
    hideModel();
    init_.reset();
    now_ = {};
}

void AdditionalFX::FirstTick()
{
    if (useMeshTextureAnimation) CreateuvOffset();
    if (!useMeshTransform || !_meshRenderer) return;
    // Replaces the object's scale instead of multiplying it: the default bounds of 1 give scale 1,
    // whatever it was before. Only zero in both bounds keeps the object's own scale.
    if (startMeshMinScale != Vec3() || startMeshMaxScale != Vec3())
        object()->setScale(anyBetween(startMeshMinScale, startMeshMaxScale));
    now_._meshScaleFactorMesh = anyBetween(meshMinScale, meshMaxScale);
    now_._meshRotationFactor = anyBetween(startMeshMinRotation, startMeshMaxRotation);
    object()->setPosition(object()->position() + anyBetween(startMeshMinMove, startMeshMaxMove));
    object()->setRotation(Quat::euler(object()->rotation().toEuler() + now_._meshRotationFactor));
    _meshRenderer->shows = true;
}

// ---- Emitter

void AdditionalFX::EmitterScale(float moment)
{
    const float scale = emitterScaleUseCurve ? onCurve(emitterScaleCurve, moment) : emitterScale;
    // Starts from the saved ranges in each frame. Scaling the current ones would compound: 2, then
    // 4, then 8.
    fxSystem->size = times(init_->size, scale);
    fxSystem->speed = times(init_->speed, scale);
    fxSystem->streak = init_->streak * object()->scale().length();
}

void AdditionalFX::orbit(Vec3 axis, float degrees, Vec3 arm) const
{
    // The pivot is the position plus `way`; subtracting the turned arm from it keeps the distance.
    // For an unrotated object with an arm of 1 metre along x, half a turn about y moves it 2
    // metres along x, to the other side of the pivot.
    const Quat rotation = object()->worldRotation(), turn = Quat::about(rotation * axis, degrees);
    const Vec3 way = rotation * arm;
    object()->setWorldPosition(object()->worldPosition() + way - turn * way);
    object()->setWorldRotation(turn * rotation);
}

void AdditionalFX::EmitterTrans(float moment)
{
    const float step = Time::step();
    const auto emitter = object();
    auto move = [&](Vec3 way) { emitter->setWorldPosition(emitter->worldPosition() + way); };
    const Vec3 way = (emitterMoveUseCurve ? onCurves(emitterMoveCurveX, emitterMoveCurveY, emitterMoveCurveZ, moment)
                                          : emitterMove) *
                     step;
    move(useEmitterTransLocal ? emitter->toWorld(way) - emitter->worldPosition() : way);

    const Vec3 turn =
        (emitterRotateUseCurve ? onCurves(emitterRotateCurveX, emitterRotateCurveY, emitterRotateCurveZ, moment)
                               : emitterRotate) *
        step;
    if (turn == Vec3()) return;
    // Constant local rotation circles around a point beside the object, one axis after the other.
    // Each call starts from the rotation that the previous one left, so their order matters.
    if (useEmitterTransLocal && !emitterRotateUseCurve) {
        orbit(up, turn.y, right * emitterRadius);
        orbit(forward, turn.z, up * emitterRadius);
        orbit(right, turn.x, forward * emitterRadius);
        return move(emitterMove * step);
    }
    // Arc length on this radius, independent of the frame rate.
    constexpr float radians = 0.0174532925f;
    // With a radius of 2 and a turn of 9 degrees in this frame, the object advances about 0.314
    // metres along its own x axis.
    move(emitter->worldRotation() * right * (emitterRadius * turn.length() * radians));
    for (const auto& [axis, degrees] : {std::pair(up, turn.y), {forward, turn.z}, {right, turn.x}}) {
        // A factor on the right turns about the object's own axes, one on the left about the
        // world's. Constant values get here only if `useEmitterTransLocal` is off.
        const Quat now = emitter->worldRotation(), by = Quat::about(axis, degrees);
        emitter->setWorldRotation(emitterRotateUseCurve ? now * by : by * now);
    }
}

// ---- Heat distortion

void AdditionalFX::Explode()
{
    now_._delayedExplosionStarted = false;
    _heatwave = GameObject::create("heatwave", object());
    _heatwave->layer = object()->layer;
    const auto plane = _heatwave->add<Model>();
    plane->setMesh(planeMesh());
    plane->castsShadow = false;
    plane->look.unlit = true;
}

void AdditionalFX::DetonatorUpdate()
{
    const float step = Time::step();
    if ((now_._explodeDelay -= step) > 0) return;
    if (now_._delayedExplosionStarted) Explode();
    // Null after a wave that does not loop has ended; then nothing happens until the next play.
    if (!_heatwave) return;

    if (fxSystem->count() == 1) {
        _heatwave->setPosition(fxSystem->placeOf(0) + detonatorLocalPosition + Vec3(0, 0, zOffset));
        if (const auto camera = Camera::main()) {
            const Vec3 towards = camera->object()->worldPosition() - _heatwave->worldPosition();
            _heatwave->setWorldRotation(Quat::looking(towards) * Quat::about(right, 90));
        }
    }
    now_._elapsedTime += step;
    // With the default values, 1.5 of 3 seconds give a share of 0.5, a scale of 0.09 and a
    // distortion of 32. At 1 the plane is hidden, and a looping wave uses it again from time 0.
    const float share = std::min(now_._elapsedTime / std::max(detonatorDuration, 0.01f), 1.0f);
    _heatwave->setScale(Vec3(1, 1, 1) * lerp(startSize, maxSize, share));
    const auto plane = _heatwave->get<Model>();
    plane->look.bend = distortion * (1 - share);
    plane->shows = share < 1;
    if (share < 1) return;
    now_._elapsedTime = 0;
    if (!detonatorLooping) remove(_heatwave);
}

// ---- Texture

void AdditionalFX::showPart(Vec2 offset, Vec2 size) const
{
    material().part = {offset.x, offset.y, offset.x + size.x, offset.y + size.y};
}

void AdditionalFX::MeshScroll(float moment)
{
    const Vec2 rate = uvAnimationRateUseCurve
                          ? Vec2{onCurve(uvAnimationRateCurveX, moment), onCurve(uvAnimationRateCurveY, moment)}
                          : uvAnimationRate;
    const Rect& part = init_->look.part;
    auto show = [&] { showPart(Vec2{part.x0, part.y0} + now_.uvOffset, {part.width(), part.height()}); };
    if (!useOnceScroll) {
        now_.uvOffset = now_.uvOffset + rate * Time::step();
        return show();
    }
    if (fxSystem->count() == 1) {
        const float left = fxSystem->lifeLeft(0);
        if (left > now_.preLifeTime) now_.uvOffset = {}; // a new particle
        now_.preLifeTime = left;
    }
    // Stops after one texture size: at a rate of 2, the offset reaches 1 after half a second and
    // stays there. It advances only after being shown, so a new particle begins at 0.
    now_.uvOffset = {std::min(now_.uvOffset.x, 1.0f), std::min(now_.uvOffset.y, 1.0f)};
    show();
    now_.uvOffset = now_.uvOffset + rate * Time::step();
}

void AdditionalFX::AlphaTest(float moment)
{
    material().cutoff = cutOffCurve.empty() ? cutOff : onCurve(cutOffCurve, moment);
}

void AdditionalFX::CreateuvOffset()
{
    // Limits the length of the list below. A count of zero or less leaves the list empty, and
    // `TextureUVAnimation` then does nothing.
    for (int* const tiles : {&tilesX, &tilesY}) *tiles = std::min(*tiles, ContentLimits::mostTiles);
    frameRate = std::max(frameRate, 0);
    const auto wide = static_cast<float>(tilesX), high = static_cast<float>(tilesY);
    uvAnimOffsetList.clear();
    // Tiles are read from the top row down, but y grows upwards: a sheet of 4 by 2 tiles begins at
    // (0, 0.5) and ends at (0.75, 0).
    for (int row = 1; row <= tilesY; ++row)
        for (int column = 0; column < tilesX; ++column)
            uvAnimOffsetList.push_back({static_cast<float>(column) / wide, 1 - static_cast<float>(row) / high});
    if (reverseAnim) std::ranges::reverse(uvAnimOffsetList);
}

void AdditionalFX::TextureUVAnimation()
{
    const int all = static_cast<int>(uvAnimOffsetList.size()), count = numTile > 0 ? std::min(numTile, all) : all;
    if (count < 1) return;
    const float way = Time::step() * static_cast<float>(frameRate);
    if (animRandom) {
        auto& left = now_.animRandomIdx;
        if (left.empty()) {
            left.resize(static_cast<size_t>(count));
            std::iota(left.begin(), left.end(), 0);
        }
        // Counts tiles, not seconds: at 10 tiles per second, a frame of 0.05 seconds adds 0.5. A
        // draw follows once the sum exceeds 1.
        if (now_.curRandomTime > 1) {
            const auto any =
                left.begin() + Random::range(0, static_cast<int>(left.size()) - 1); // the last tile always comes last
            now_.curAnimFrame = static_cast<float>(*any);
            // Without looping, the last remaining tile is not erased. The list is then never
            // refilled, and the animation stays on this tile.
            if (animLoop || left.size() > 1) left.erase(any);
            now_.curRandomTime = 0;
        } else {
            now_.curRandomTime += way;
        }
    } else {
        now_.curAnimFrame += way;
        const auto end = static_cast<float>(count);
        // With 8 tiles, 8.3 becomes 0.3 when looping and 7 otherwise, so the index below stays in
        // range.
        if (now_.curAnimFrame >= end) now_.curAnimFrame = animLoop ? std::fmod(now_.curAnimFrame, end) : end - 1;
    }
    showPart(uvAnimOffsetList[static_cast<size_t>(now_.curAnimFrame)],
             {1 / static_cast<float>(tilesX), 1 / static_cast<float>(tilesY)});
}

// ---- Meshes

void AdditionalFX::MeshTransform(float moment)
{
    if (useMeshGradient) material().tint = during(meshGradient, moment, Color());
    if (const auto camera = useMeshBillboard ? Camera::main() : nullptr) {
        const Vec3 towards = camera->object()->worldPosition() - object()->worldPosition();
        object()->setWorldRotation(Quat::looking(towards));
        // Facing the camera has just overwritten the random rotation from `FirstTick`, so it is
        // added again in each frame.
        object()->setRotation(Quat::euler(object()->rotation().toEuler() + now_._meshRotationFactor));
    }
    if (meshMinScale != Vec3() && meshMaxScale != Vec3())
        object()->setScale(object()->scale() + now_._meshScaleFactorMesh * Time::step());
}

void AdditionalFX::InitAnimationMesh()
{
    const auto source =
        std::dynamic_pointer_cast<ObjectTemplate>(PoolManager::instance()->LoadObject(animationMesh, false));
    if (!source) return;
    _animationMesh = source->make(object());
    _animationMesh->name = "animationMesh";
    _animationMesh->setPosition({});
    _animationMesh->setScale(object()->scale());
}

void AdditionalFX::MeshAnimation(float moment)
{
    // The frame that creates the mesh does nothing else; material and pose follow from the next
    // frame on.
    if (!_animationMesh) return InitAnimationMesh();
    Look& look = material();
    look.tint = during(colorOverLifetimeColor, moment, look.tint);
    for (const auto& model : _animationMesh->getAllBelow<Model>()) {
        model->look = look;
        model->object()->layer = object()->layer;
    }
    const auto skeleton = _animationMesh->getBelow<Skeleton>();
    const Clip* clip = skeleton && skeleton->file ? skeleton->file->findClip(meshAnimationClip) : nullptr;
    // The clip restarts with each particle lifetime: at 5 seconds, a lifetime of 2 and a speed of
    // 1.5 show the clip at 1.5 seconds.
    if (clip) skeleton->stand({clip, meshAniSpeed * std::fmod(fxSystem->time(), std::max(fxSystem->life.from, 0.01f))});
}
