#pragma once

#include "engine/Component.h"
#include "world/effects/AniTriggerFXManager.h"
#include "world/effects/TriggerData.h"

#include <string>
#include <vector>

struct ClipEvent;
struct ModelFxInfo;

/// Hears of the events in a model's movements: an attack is sent when its movement says so, and each hit when it lands;
/// effects and sounds play, and the camera shakes.
class AniEventTrigger : public Component
{
public:
    AniTriggerFXManager fxManager;
    void SetOwner(const Ref<Entity>& owner);

    // ---- An attack
    float _attackSpeed = 1;
    int32_t _attackKey = 0;   // by which the server knows it
    bool _isMyAttack = false; // the camera may shake, once
    /// Begins: `info` learns once how often the movement hits, and how many seconds it lasts.
    void AttackEndCallBack(int32_t target, Callback<void(int32_t hits, float seconds)> info);
    Callback<void(int32_t target)> Endcallback; // it is over
    /// Those who were hit.
    void PlayTargetFx(const std::vector<Ref<Entity>>& targetList);

    // ---- Effects
    /// One that belongs to the model.
    void modelFx(const ModelFxInfo& md);
    void CastingFx(const ModelFxInfo& md);
    void EndCastingFx();
    /// On this object, or else on the model.
    void funcFireFx(const std::string& _fxPath, float seconds, const Ref<GameObject>& on = {}, bool keepMemory = false);

    /// Where it stands, and it stays there. Gives none when it does not show.
    Ref<GameObject> LeaveFx(const std::string& path, float seconds);

    /// Its model may be used again.
    void Dispose();

protected:
    void created() override;
    void updated() override;
    void afterUpdated() override;
    void destroyed() override { fxManager.Dispose(); }

private:
    void heard(const ClipEvent& event);
    void funcTriggerData(const std::string& obj);
    void funcTriggerFx(const std::string& obj);
    void funcTriggerHit();
    void funcTriggerShake(const std::string& obj);

    bool isHidden() const;
    bool IsFireAttackFx() const;
    void Fire(const TriggerFx& td);
    void Fire(TriggerEXFx td);
    void Play(const TriggerSnd& td) const;
    void Shake(const TriggerShake& td);

    Ref<Entity> entity;
    Ref<GameObject> castingFx_;
    TREventData _trData; // each event is read over the one before it
    TriggerFx _trFx;     // the same
    TriggerFx _targetFX; // the last one for those who are hit
    Callback<void(int32_t hits, float seconds)> Infocallback;
    int32_t _attackTargetID = 0;
    float _time = 0;         // since the attack began
    float _motionLength = 0; // of the attack; 0: there is none
};
