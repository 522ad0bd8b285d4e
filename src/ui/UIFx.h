#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"

#include <set>
#include <string>
#include <vector>

class ObjectTemplate;

/// Particle effects on objects, mostly in windows, and shaking of objects. A particle effect that does not loop is destroyed
/// after its duration, even while it is hidden.
class UIFx : public SingletonBase<UIFx>
{
public:
    /// Loads the effect "fx/5_ui/<source>.prefab" and adds it to the object `parentTr`. `renderQ`: panel depth of the effect;
    /// 0: that of the surrounding panel. `invokeRun`: after half a second, the effect gets the panel depth of the item upgrade
    /// result.
    void SetFx(const std::string& source, const Ref<GameObject>& parentTr, int32_t renderQ = 0, bool invokeRun = false,
               float posX = 0, float posY = 0, float posZ = 0);
    /// Destroys the looping effects.
    void ClearUpgradeFx();
    /// Shakes an object for 0.15 s; `axisY`: without horizontal movement. Does nothing while it is shaking.
    void Shake(const Ref<GameObject>& tr, bool axisY);

private:
    void Place(const Ref<GameObject>& effect, int32_t renderQ, bool invokeRun);
    Task DestroyLater(Ref<GameObject> effect, float seconds);
    Task LayWithUpgradeResult(Ref<GameObject> effect);
    Task ShakeSteps(Ref<GameObject> tr, bool axisY);

    float shakeAmount = 15;
    std::set<Ref<GameObject>> shaken_; // objects that are shaking
    std::vector<Ref<GameObject>> upgradeFxs;
};
