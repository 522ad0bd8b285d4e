#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

#include <string>
#include <vector>

class Entity;
class GameObject;
struct ModelFxInfo;

/// Hears of the events in a model's movements: an attack is sent when its movement says so, and each hit when it lands.
class AniEventTrigger : public Component
{
public:
    void SetOwner(const Ref<Entity>& owner);

    // ---- An attack
    float _attackSpeed = 1;
    int32_t _attackKey = 0;   // by which the server knows it
    bool _isMyAttack = false; // the camera may shake
    /// Begins: `info` learns once how often the movement hits, and how many seconds it lasts.
    void AttackEndCallBack(int32_t target, Callback<void(int32_t hits, float seconds)> info);
    Callback<void(int32_t target)> Endcallback; // it is over
    /// Those who were hit.
    void PlayTargetFx(const std::vector<Ref<Entity>>& targetList);

    // ---- Effects
    void modelFx(const ModelFxInfo& md);
    void CastingFx(const ModelFxInfo& md);
    /// On this object, or else on the model.
    void funcFireFx(const std::string& _fxPath, float seconds, const Ref<GameObject>& on = {}, bool keepMemory = false);

    void Dispose();
};
