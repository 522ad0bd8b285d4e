#pragma once

#include "engine/GameObject.h"

#include <string>
#include <vector>

class Entity;

/// Parameters of an effect.
struct FX_Data
{
    Ref<GameObject> _transform; // object that it plays on
    std::string _slotname;      // child of that object, such as a bone; "None" or unknown: the object itself
    std::string _fxPath;
    float _duration = 1;  // seconds; 0: one
    bool _destory = true; // false: a looping effect stays until the end of the model
    bool _keepMemory = false;

    bool _childadd = true; // follows the object
    Vec3 _offset, _rotation;
    bool _childrotation = true; // false: an effect that follows is not rotated
    float _scale = 0;           // for particles and trails; 0: unchanged
    bool _useTrail = false;     // starts at the owner's feet, with an offset that turns with the owner
    Vec3 _bonePos;
};

/// Running effect.
struct FX_Normal
{
    Ref<GameObject> _fxObj;
    int32_t _ownerID = 0;
    float _duration = 1, _time = 0; // seconds
    bool _loop = false, _destory = true;
};

/// Plays the effects of a model. Places each effect, and ends it after its duration, unless it is permanent.
class AniTriggerFXManager
{
public:
    Ref<Entity> owner; // may be null

    /// Plays an effect. Null if it cannot be shown.
    Ref<GameObject> FireTriggerFx(const FX_Data& data, const Ref<Entity>& _target = {});
    /// Counts the time of the running effects, and ends those whose time is over, except permanent ones.
    void ManagedFXUpdate(float speed);
    void DestoryFX(const FX_Normal& fx);
    /// Ends all effects.
    void Dispose();

    std::vector<FX_Normal> managedFX; // in starting order

    /// Scales the particle systems and the trails of an effect by `scaleFactor`.
    static void ParticleScaler(const Ref<GameObject>& effect, float scaleFactor);

private:
    void FireParticle(const Ref<GameObject>& copy, const FX_Data& data);
};
