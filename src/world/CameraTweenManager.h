#pragma once

#include "engine/Callback.h"
#include "engine/Layout.h"
#include "world/CameraTween.h"

/// Plays cut-scenes: a camera of its own takes the place of the field's. The player can skip them, and only watches
/// meanwhile.
class CameraTweenManager : public Component
{
public:
    Ref<GameObject> goMainCamera;  // the field's
    Ref<GameObject> goTweenCamera; // holds the other one
    Ref<GameObject> goTarget;      // marks what that looks at
    bool isTargetVisible = false;

    void LoadBinaryFile(const std::string& pathfile, bool inGamePlay);
    /// For tools, which show no windows: inGamePlay is false.
    void CopyAllCameraTweenListFromEditor(const std::vector<CameraTween>& tweenList, bool inGamePlay);

    /// One that still plays ends. `_callback` runs once, when this one has ended in whatever way, or cannot begin.
    void TweenStart(const std::string& keyname, Action _callback);
    bool isPlaying() const { return playing_; }
    void ForceSkip();
    /// Its camera. How strong: see CompUICameraShake.
    void Shake(int32_t intensity);
    /// The fade window has done what the step asks for.
    void CamFadeComplete() { TweenUpdate(); }

    LAYOUT_FIELDS(goTweenCamera, goTarget, isTargetVisible)

protected:
    void destroyed() override;

private:
    // ---- The steps
    void TweenProc();
    void TweenUpdate();
    void CamWarp(const CameraTweenData& step);
    void CamPath(const CameraTweenData& step);
    void TargetPath(const TargetTweenData& path);
    void CamFade(const CameraTweenData& step);
    Ref<GameObject> TargetTransform(const CameraTweenData& step);
    Ref<GameObject> eye() const; // the camera that flies

    // ---- Beginning and end
    void InGameTweenStart();
    void InGameTweenEnd();
    void ShowTweenCamera(bool show);
    void TargetObjectVisible(bool visible);
    void ForceStop();
    void TweenEnd();
    /// What waits for the end of the one that played.
    Action Finish();

    std::map<std::string, CameraTween> CameraTweenList;
    std::vector<CameraTweenData> CamTweenDataList; // of the one that plays
    size_t curNode = 0;
    bool playing_ = false;
    bool isForceSkip = false;
    bool isInGamePlay = true;
    Action CamTweenComplete;
};
