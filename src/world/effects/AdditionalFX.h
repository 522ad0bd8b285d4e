#pragma once

#include "engine/Layout.h"
#include "engine/ui/ParticleSystem.h"

#include <optional>
#include <string>
#include <vector>

class Model;

/// What an effect does besides its particles: each behaviour has its own switch. They play while the particle system on the
/// object does. When that ends, all is as before, and can be played again.
///
/// Curves are points from a moment of the system's round, 0 to 1, to a value.
class AdditionalFX : public Component
{
public:
    using Curve = std::vector<Vec2>;

    // ---- The picture scrolls
    bool useMeshScroll = false;
    Vec2 uvAnimationRate; // widths and heights of it in a second
    bool uvAnimationRateUseCurve = false;
    Curve uvAnimationRateCurveX, uvAnimationRateCurveY;
    bool useOnceScroll = false; // once in the life of each particle

    // ---- What is more see-through than this does not show at all
    bool useAlphaTest = false;
    float cutOff = 0.5f;
    Curve cutOffCurve;

    // ---- The picture is a sheet of smaller ones
    bool useMeshTextureAnimation = false;
    int tilesX = 1, tilesY = 1;
    int frameRate = 10; // tiles in a second
    int numTile = 0;    // 0: all
    bool animLoop = true, animRandom = false, reverseAnim = false;

    // ---- The object moves, and goes round
    bool useEmitterTrans = false;
    Vec3 emitterMove; // metres in a second
    bool emitterMoveUseCurve = false;
    Curve emitterMoveCurveX, emitterMoveCurveY, emitterMoveCurveZ;
    Vec3 emitterRotate; // degrees in a second
    bool emitterRotateUseCurve = false;
    Curve emitterRotateCurveX, emitterRotateCurveY, emitterRotateCurveZ;
    bool useEmitterTransLocal = true; // along and about its own axes
    float emitterRadius = 0;          // of its circle

    // ---- New particles are larger and faster
    bool useEmitterScale = false;
    float emitterScale = 1;
    bool emitterScaleUseCurve = false;
    Curve emitterScaleCurve;

    // ---- The model on the object shows in the place of the particles. It begins, turns and grows by something between two
    // bounds
    bool useMeshTransform = false;
    bool useMeshBillboard = true; // it faces the camera
    Vec3 startMeshMinScale{1, 1, 1}, startMeshMaxScale{1, 1, 1};
    Vec3 meshMinScale, meshMaxScale; // in a second
    Vec3 startMeshMinRotation, startMeshMaxRotation;
    Vec3 startMeshMinMove, startMeshMaxMove;
    bool useMeshGradient = false;
    std::vector<Color> meshGradient;

    // ---- A figure moves in the place of the particles
    bool useMeshAnimation = false;
    std::string animationMesh;     // its template
    std::string meshAnimationClip; // of its skeleton
    float meshAniSpeed = 1;
    std::vector<Color> colorOverLifetimeColor;

    // ---- Hot air bends what is behind it
    bool useDetonator = false;
    float detonatorDuration = 3;             // seconds, of a wave
    float startSize = 0.08f, maxSize = 0.1f; // of the plane, which is ten metres wide at 1
    float explodeDelay = 0;                  // seconds before the first wave
    Vec3 detonatorLocalPosition;
    bool detonatorLooping = true;
    float zOffset = 0;
    float distortion = 64; // at its beginning; it ends at 0

    /// Emitter movements of a larger effect are larger.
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
    /// Of what shows: the model, or the particles.
    Look& material() const;
    void showPart(Vec2 offset, Vec2 size) const;
    /// Around a point that is so far away.
    void orbit(Vec3 axis, float degrees, Vec3 arm) const;

    Ref<ParticleSystem> fxSystem;
    Ref<Model> _meshRenderer;

    /// As it was before it played.
    struct Before
    {
        Look look;
        Transform place;
        ParticleSystem::Range size, speed;
        float streak = 0;
    };
    std::optional<Before> init_; // while it plays

    /// What the behaviours remember of this time.
    struct State
    {
        float preTime = 0;
        Vec2 uvOffset;
        float preLifeTime = 0;          // left of the particle that it saw last
        std::vector<int> animRandomIdx; // tiles that have not been shown yet
        float curRandomTime = 0, curAnimFrame = 0;
        Vec3 _meshScaleFactorMesh, _meshRotationFactor; // drawn between the bounds
        bool _delayedExplosionStarted = true;           // the first wave is still to come
        float _explodeDelay = 0, _elapsedTime = 0;
    };
    State now_;
    std::vector<Vec2> uvAnimOffsetList; // of the tiles, in the order in which they show
    Ref<GameObject> _animationMesh, _heatwave;
};
