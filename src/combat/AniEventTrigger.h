#pragma once

#include "engine/Component.h"
#include "engine/Fields.h"
#include "engine/Unbuilt.h"

#include <string>
#include <vector>

class Entity;
class GameObject;
struct ClipEvent;
struct ModelFxInfo;

/// What a movement tells at one of its moments.
struct TREventData
{
    /// An attack begins.
    struct TriggerInfo
    {
        float _AniLength = 0; // seconds
        int32_t _HitCount = 0;
        float _BlendTime = 0; // seconds until the next attack may begin, at normal speed; 0: _AniLength, at any

        FIELDS(_AniLength, _HitCount, _BlendTime)
    };
    /// A blow lands.
    struct TriggerHit
    {
        bool _firstHit = false;

        FIELDS(_firstHit)
    };
    std::vector<TriggerInfo> _infoList;
    std::vector<TriggerHit> _hitList;

    FIELDS(_infoList, _hitList)
};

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

    /// Its model may be used again.
    void Dispose();

protected:
    void created() override;
    void updated() override;

private:
    void heard(const ClipEvent& event);
    void funcTriggerData(const std::string& obj);
    void funcTriggerHit();

    Ref<Entity> entity;
    TREventData _trData; // each event is read over the one before it
    Callback<void(int32_t hits, float seconds)> Infocallback;
    int32_t _attackTargetID = 0;
    float _time = 0;         // since the attack began
    float _motionLength = 0; // of the attack; 0: there is none
};
