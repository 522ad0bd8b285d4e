#pragma once

#include "engine/Callback.h"
#include "engine/Layout.h"
#include "world/CameraTween.h"

/// Cut-scene player. During a cut-scene, its own camera replaces the field camera.
class CameraTweenManager : public Component
{
public:
    Ref<GameObject> goMainCamera;  // camera of the game field
    Ref<GameObject> goTweenCamera; // parent of the cut-scene camera
    Ref<GameObject> goTarget;      // marks the point that the cut-scene camera looks at
    bool isTargetVisible = false;

    void LoadBinaryFile(const std::string& pathfile, bool inGamePlay);
    /// Replaces the list of cut-scenes, for an editor. `inGamePlay`: whether a cut-scene opens its own windows and pauses the
    /// player's character.
    void CopyAllCameraTweenListFromEditor(const std::vector<CameraTween>& tweenList, bool inGamePlay);

    /// Ends a running cut-scene, and starts the cut-scene `keyname`. `_callback` runs when the new one ends or is skipped. If
    /// `keyname` is unknown, only runs `_callback`.
    void TweenStart(const std::string& keyname, Action _callback);
    bool isPlaying() const { return playing_; }
    void ForceSkip();
    /// Starts a shake of the cut-scene camera. `intensity`: 1 to 6, as for CompUICameraShake::ShakeLevel().
    void Shake(int32_t intensity);
    /// Continues the cut-scene after the fade of its current step has ended.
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
