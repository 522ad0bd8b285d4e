#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"

#include <set>
#include <string>
#include <vector>

class ObjectTemplate;

/// Effects on windows. They go on when the window that started them is hidden.
class UIFx : public SingletonBase<UIFx>
{
public:
    /// Places a copy of the effect "fx/5_ui/<source>.prefab" below an object, as soon as it is loaded. It is drawn in
    /// the order of a panel of the depth `renderQ`; with 0, it is drawn with the panel around it. With `invokeRun` it
    /// comes to lie with the result of an item's upgrade, half a second later.
    void SetFx(const std::string& source, const Ref<GameObject>& parentTr, int32_t renderQ = 0, bool invokeRun = false,
               float posX = 0, float posY = 0, float posZ = 0);
    /// Destroys the effects that would go on for ever.
    void ClearUpgradeFx();
    /// Shakes an object for a moment, with axisY only up and down; then it is back in its place. One that shakes already
    /// is left alone.
    void Shake(const Ref<GameObject>& tr, bool axisY);

private:
    void Place(const Ref<GameObject>& effect, int32_t renderQ, bool invokeRun);
    Task DestroyLater(Ref<GameObject> effect, float seconds);
    Task LayWithUpgradeResult(Ref<GameObject> effect);
    Task ShakeSteps(Ref<GameObject> tr, bool axisY);

    float shakeAmount = 15;
    std::set<Ref<GameObject>> shaken_; // they are not in their places
    std::vector<Ref<GameObject>> upgradeFxs;
};
