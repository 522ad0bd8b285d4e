#pragma once

#include "engine/Callback.h"
#include "engine/Layout.h"
#include "world/CameraTween.h"

/// Cut-scene player. Replaces the field camera with its own; the player can only watch or skip.
class CameraTweenManager : public Component
{
public:
    Ref<GameObject> goMainCamera;  // camera of the game field
    Ref<GameObject> goTweenCamera; // parent of the cut-scene camera
    Ref<GameObject> goTarget;      // marks the point that the cut-scene camera looks at
    bool isTargetVisible = false;

    void LoadBinaryFile(const std::string& pathfile, bool inGamePlay);
    /// Sets the cut-scenes from an editor. `inGamePlay` false: without windows, for tools.
    void CopyAllCameraTweenListFromEditor(const std::vector<CameraTween>& tweenList, bool inGamePlay);

    /// Starts a cut-scene, and ends a running one. `_callback` runs once, at any end, or if it cannot start.
    void TweenStart(const std::string& keyname, Action _callback);
    bool isPlaying() const { return playing_; }
    void ForceSkip();
    /// Shakes the cut-scene camera. `intensity`: see CompUICameraShake.
    void Shake(int32_t intensity);
    /// Continues with the next step. Called when the fade of the current step has ended.
    void CamFadeComplete() { TweenUpdate(); }

    LAYOUT_FIELDS(goTweenCamera, goTarget, isTargetVisible)

protected:
    void destroyed() override;

private:
    // ---- Steps
    void TweenProc();
    void TweenUpdate();
    void CamWarp(const CameraTweenData& step);
    void CamPath(const CameraTweenData& step);
    void TargetPath(const TargetTweenData& path);
    void CamFade(const CameraTweenData& step);
    Ref<GameObject> TargetTransform(const CameraTweenData& step);
    Ref<GameObject> eye() const; // the cut-scene camera

    // ---- Start and end
    void InGameTweenStart();
    void InGameTweenEnd();
    void ShowTweenCamera(bool show);
    void TargetObjectVisible(bool visible);
    void ForceStop();
    void TweenEnd();
    /// Ends the cut-scene, and returns its callback.
    Action Finish();

    std::map<std::string, CameraTween> CameraTweenList;
    std::vector<CameraTweenData> CamTweenDataList; // steps of the running cut-scene
    size_t curNode = 0;
    bool playing_ = false;
    bool isForceSkip = false;
    bool isInGamePlay = true;
    Action CamTweenComplete;
};
