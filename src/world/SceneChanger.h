#pragma once

#include "core/SingletonBase.h"
#include "engine/Callback.h"
#include "engine/Unbuilt.h"

#include <string>
#include <vector>

/// Moves the player from scene to scene and from zone to zone.
class SceneChanger : public SingletonBase<SceneChanger>
{
public:
    std::vector<Action> callbackAfterJoinZone; // once, after the next joining

    void ChangeScene(int32_t zone) { UNBUILT(); }
    /// `done` runs when the scene is there.
    void ChangeScene(const std::string& scene, Action done = {}) { UNBUILT(done); }
    void JoinZone() { UNBUILT(); }
    /// Starts anew from a scene; or as after the installation, when its data goes too.
    void Reboot(const std::string& name, bool isRemoveData) { UNBUILT(); }
};
