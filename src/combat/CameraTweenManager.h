#pragma once

#include "engine/Component.h"
#include "engine/GameObject.h"
#include "engine/Unbuilt.h"

#include <string>

/// Plays scripted moves of the camera.
class CameraTweenManager : public Component
{
public:
    Ref<GameObject> goTweenCamera; // holds its camera

    void LoadBinaryFile(const std::string& pathfile, bool inGamePlay) { UNBUILT(); }
    void TweenStart(const std::string& keyname, Action callback) { UNBUILT(callback); }
    /// Its camera.
    void Shake(int32_t intensity) { UNBUILT(); }
};
