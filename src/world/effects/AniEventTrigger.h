#pragma once

#include "engine/Component.h"
#include "world/effects/AniTriggerFXManager.h"
#include "world/effects/TriggerData.h"

#include <string>
#include <vector>

struct ClipEvent;
struct ModelFxInfo;

/// Handles the animation events of a model: reports the start and the hits of attacks, and triggers effects, sounds and camera
/// shakes.
class AniEventTrigger : public Component
{
public:
    AniTriggerFXManager fxManager;
    void SetOwner(const Ref<Entity>& owner);

    // ---- Attacks
    float _attackSpeed = 1;
    int32_t _attackKey = 0;   // identifies the attack for the server
    bool _isMyAttack = false; // allows one camera shake
    /// Prepares an attack. `info` is called at most once, when the animation reports its number of hits and its duration.
    void AttackEndCallBack(int32_t target, Callback<void(int32_t hits, float seconds)> info);
    Callback<void(int32_t target)> Endcallback; // called at the end of the attack
    /// Plays the hit effect on the targets.
    void PlayTargetFx(const std::vector<Ref<Entity>>& targetList);

    // ---- Effects
    /// Plays an effect that belongs to the model. A looping effect has no time limit.
    void modelFx(const ModelFxInfo& md);
    void CastingFx(const ModelFxInfo& md);
    void EndCastingFx();
    /// Plays an effect on an object, or by default on the model.
    void funcFireFx(const std::string& _fxPath, float seconds, const Ref<GameObject>& on = {}, bool keepMemory = false);

    /// Plays an effect at the model's current position, where the effect stays when the model moves. Returns null if the effect
    /// cannot be shown.
    Ref<GameObject> LeaveFx(const std::string& path, float seconds);

    /// Resets the component, so that the model can be reused.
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
    TREventData _trData; // each event overwrites only its own fields
    TriggerFx _trFx;     // as `_trData`
    TriggerFx _targetFX; // last effect for the targets of hits
    Callback<void(int32_t hits, float seconds)> Infocallback;
    int32_t _attackTargetID = 0;
    float _time = 0;         // seconds since the start of the attack
    float _motionLength = 0; // duration of the attack; 0: none
};
