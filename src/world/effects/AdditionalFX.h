#pragma once

#include "engine/Layout.h"
#include "engine/ui/ParticleSystem.h"

#include <optional>
#include <string>
#include <vector>

class Model;

/// Additional behaviours of an effect, each with its own switch. They run while the particle system on the object plays; at its
/// end, they restore the initial state.
///
/// A curve is a list of points: a moment of the system's duration, from 0 to 1, and the value at that moment.
class AdditionalFX : public Component
{
public:
    using Curve = std::vector<Vec2>;

    // ---- Scrolling texture
    bool useMeshScroll = false;
    Vec2 uvAnimationRate; // texture sizes per second
    bool uvAnimationRateUseCurve = false;
    Curve uvAnimationRateCurveX, uvAnimationRateCurveY;
    bool useOnceScroll = false; // once for each particle

    // ---- Alpha test: hides pixels with less opacity
    bool useAlphaTest = false;
    float cutOff = 0.5f;
    Curve cutOffCurve;

    // ---- Texture sheet animation
    bool useMeshTextureAnimation = false;
    int tilesX = 1, tilesY = 1;
    int frameRate = 10; // tiles per second
    int numTile = 0;    // 0: all
    bool animLoop = true, animRandom = false, reverseAnim = false;

    // ---- Movement and rotation of the emitter
    bool useEmitterTrans = false;
    Vec3 emitterMove; // metres per second
    bool emitterMoveUseCurve = false;
    Curve emitterMoveCurveX, emitterMoveCurveY, emitterMoveCurveZ;
    Vec3 emitterRotate; // degrees per second
    bool emitterRotateUseCurve = false;
    Curve emitterRotateCurveX, emitterRotateCurveY, emitterRotateCurveZ;
    bool useEmitterTransLocal = true; // along its own axes
    float emitterRadius = 0;          // of its circle

    // ---- Size and speed of new particles
    bool useEmitterScale = false;
    float emitterScale = 1;
    bool emitterScaleUseCurve = false;
    Curve emitterScaleCurve;

    // ---- Mesh in place of the particles, with random start values between two bounds
    bool useMeshTransform = false;
    bool useMeshBillboard = true; // faces the camera
    Vec3 startMeshMinScale{1, 1, 1}, startMeshMaxScale{1, 1, 1};
    Vec3 meshMinScale, meshMaxScale; // per second
    Vec3 startMeshMinRotation, startMeshMaxRotation;
    Vec3 startMeshMinMove, startMeshMaxMove;
    bool useMeshGradient = false;
    std::vector<Color> meshGradient;

    // ---- Animated mesh in place of the particles
    bool useMeshAnimation = false;
    std::string animationMesh;     // template
    std::string meshAnimationClip; // of its skeleton
    float meshAniSpeed = 1;
    std::vector<Color> colorOverLifetimeColor;

    // ---- Heat distortion of the background
    bool useDetonator = false;
    float detonatorDuration = 3;             // seconds for each wave
    float startSize = 0.08f, maxSize = 0.1f; // size of the plane; 1: ten metres
    float explodeDelay = 0;                  // seconds before the first wave
    Vec3 detonatorLocalPosition;
    bool detonatorLooping = true;
    float zOffset = 0;
    float distortion = 64; // at the start; decreases to 0

    /// Scales the constant speed of the emitter, and the radius of its circle.
    void scale(float factor);

    LAYOUT_FIELDS(useMeshScroll, uvAnimationRate, uvAnimationRateUseCurve, uvAnimationRateCurveX, uvAnimationRateCurveY,
                  useOnceScroll, useAlphaTest, cutOff, cutOffCurve, useMeshTextureAnimation, tilesX, tilesY, frameRate,
                  numTile, animLoop, animRandom, reverseAnim, useEmitterTrans, emitterMove, emitterMoveUseCurve,
                  emitterMoveCurveX, emitterMoveCurveY, emitterMoveCurveZ, emitterRotate, emitterRotateUseCurve,
                  emitterRotateCurveX, emitterRotateCurveY, emitterRotateCurveZ, useEmitterTransLocal, emitterRadius,
                  useEmitterScale, emitterScale, emitterScaleUseCurve, emitterScaleCurve, useMeshTransform,
                  useMeshBillboard, startMeshMinScale, startMeshMaxScale, meshMinScale, meshMaxScale,
                  startMeshMinRotation, startMeshMaxRotation, startMeshMinMove, startMeshMaxMove, useMeshGradient,
                  meshGradient, useMeshAnimation, animationMesh, meshAnimationClip, meshAniSpeed,
                  colorOverLifetimeColor, useDetonator, detonatorDuration, startSize, maxSize, explodeDelay,
                  detonatorLocalPosition, detonatorLooping, zOffset, distortion)

protected:
    void created() override;
    void enabled() override;
    void disabled() override;
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }

private:
    void InitFx();
    void RevertInit();
    void FirstTick();
    void EmitterScale(float moment);
    void MeshTransform(float moment);
    void DetonatorUpdate();
    void Explode();
    void MeshScroll(float moment);
    void AlphaTest(float moment);
    void CreateuvOffset();
    void TextureUVAnimation();
    void EmitterTrans(float moment);
    void MeshAnimation(float moment);
    void InitAnimationMesh();
    void hideModel();
    /// Returns the material of the object's model if `useMeshTransform` is set and there is a model, otherwise the material of
    /// the particles.
    Look& material() const;
    void showPart(Vec2 offset, Vec2 size) const;
    /// Turns the object around a point. `arm`: from the object to this point. Both `axis` and `arm` are relative to the
    /// object's rotation.
    void orbit(Vec3 axis, float degrees, Vec3 arm) const;

    Ref<ParticleSystem> fxSystem;
    Ref<Model> _meshRenderer;

    /// Initial state of the object and its particle system, restored after playing.
    struct Before
    {
        Look look;
        Transform place;
        ParticleSystem::Range size, speed;
        float streak = 0;
    };
    std::optional<Before> init_; // null unless it plays

    /// State of the behaviours while playing.
    struct State
    {
        float preTime = 0;
        Vec2 uvOffset;
        float preLifeTime = 0;          // remaining life of the last particle seen
        std::vector<int> animRandomIdx; // tiles not shown yet
        float curRandomTime = 0, curAnimFrame = 0;
        Vec3 _meshScaleFactorMesh, _meshRotationFactor; // random values between the bounds
        bool _delayedExplosionStarted = true;           // the first wave has not begun
        float _explodeDelay = 0, _elapsedTime = 0;
    };
    State now_;
    std::vector<Vec2> uvAnimOffsetList; // offsets of the tiles, in playing order
    Ref<GameObject> _animationMesh, _heatwave;
};
