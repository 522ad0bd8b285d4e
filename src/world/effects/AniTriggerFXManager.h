#pragma once

#include "engine/GameObject.h"

#include <string>
#include <vector>

class Entity;

/// An effect that somebody wants to see.
struct FX_Data
{
    Ref<GameObject> _transform; // on which it is
    std::string _slotname;      // the object below that, instead: a bone. "None", or one that is not there: itself
    std::string _fxPath;
    float _duration = 1;  // seconds; 0: one
    bool _destory = true; // else one that loops stays as long as the owner's model
    bool _keepMemory = false;

    bool _childadd = true; // it follows what it is on
    Vec3 _offset, _rotation;
    bool _childrotation = true; // else one that follows is not turned at all
    float _scale = 0;           // of its particles and trails; 0: as they are
    bool _useTrail = false;     // it begins at the owner's feet, with an offset that turns with him
    Vec3 _bonePos;
};

/// One that plays.
struct FX_Normal
{
    Ref<GameObject> _fxObj;
    int32_t _ownerID = 0;
    float _duration = 1, _time = 0; // seconds
    bool _loop = false, _destory = true;
};

/// The effects that one model fires: places them, and ends each in its time.
class AniTriggerFXManager
{
public:
    Ref<Entity> owner; // may be none

    /// Gives none when it does not show.
    Ref<GameObject> FireTriggerFx(const FX_Data& data, const Ref<Entity>& _target = {});
    /// In every frame, after all updates.
    void ManagedFXUpdate(float speed);
    void DestoryFX(const FX_Normal& fx);
    /// Ends them all.
    void Dispose();

    std::vector<FX_Normal> managedFX; // in the order in which they were fired

    /// Of an effect that has not been placed yet.
    static void ParticleScaler(const Ref<GameObject>& effect, float scaleFactor);

private:
    void FireParticle(const Ref<GameObject>& copy, const FX_Data& data);
};
