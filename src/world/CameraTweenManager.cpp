/*
 * Plays cut-scenes that consist of steps: jumps of the camera, flights along a path, and fades.
 * TweenStart() copies the steps of the named cut-scene, replaces the field camera by its own one,
 * and calls TweenProc(), which starts the step at `curNode`. A step that has ended calls
 * TweenUpdate(), directly or at the end of a task, and this moves on to the next step. After the
 * last one, TweenEnd() restores the field camera through Finish() and runs the stored callback.
 * `playing_` and `isForceSkip` decide whether a late call may still advance the cut-scene.
 */
#include "world/CameraTweenManager.h"

#include "assets/ResourceManager.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Scene.h"
#include "engine/SmoothPath.h"
#include "engine/Time.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"
#include "world/CompUICameraShake.h"
#include "world/EntityMgr.h"
#include "world/InterCameraFade.h"
#include "world/InterCameraTween.h"

namespace
{
COMPONENT(CameraTweenManager)

std::vector<Vec3> pathOf(const std::array<Vec3, 20>& nodes, int32_t count)
{
    // `count` must lie between 0 and 20: the array has a fixed size, and the nodes from `count` on
    // are unused.
    return {nodes.begin(), nodes.begin() + count};
}

/// Moves an object along a path, with equal times between nodes. Turns it towards `target`, if there is one.
Task fly(Ref<GameObject> it, std::vector<Vec3> path, float seconds, Ref<GameObject> target, Action complete)
{
    constexpr float turnSeconds = 0.1f; // seconds for 99 % of the turn
    // The second condition makes the loop run for at least one frame, so a flight of 0 seconds
    // still puts the object at the end of its path.
    for (float time = 0; time < seconds || time == 0;) {
        co_await NextFrame();
        time += Time::step();
        // Limited to 1, so the last frame ends exactly on the last node. With 5 nodes, half of the
        // time gives 0.5 * 4 = 2, the index of the middle node.
        const float done = time < seconds ? time / seconds : 1;
        if (!path.empty()) it->setWorldPosition(onPath(path, done * static_cast<float>(path.size() - 1)));
        if (!target) continue;
        const Quat wanted = Quat::looking(target->worldPosition() - it->worldPosition());
        // Turns by a share of the remaining angle that depends on the frame time, so the speed
        // does not depend on the frame rate. A frame of 0.05 seconds gives 1 - 0.01^0.5 = 0.9; two
        // such frames leave 0.1 * 0.1 = 1 % of the angle.
        it->setWorldRotation(turn(it->worldRotation(), wanted, 1 - std::pow(0.01f, Time::step() / turnSeconds)));
    }
    complete();
}

Task wait(float seconds, Action complete)
{
    co_await Seconds(seconds);
    complete();
}

// Returns null if there is no window manager or no fade window, so callers must check the result.
Ref<InterCameraFade> fadeWindow()
{
    const auto windows = NGUIManager::Get();
    return windows ? windows->GetUI<InterCameraFade>(NGType::CameraFade, false) : nullptr;
}
} // namespace

// ---- Loading

void CameraTweenManager::LoadBinaryFile(const std::string& pathfile, bool inGamePlay)
{
    isInGamePlay = inGamePlay;
    // Cleared before loading, so after a failed load no cut-scene is known, and TweenStart() just
    // runs its callback. A running cut-scene goes on, since it works on its own copy of the steps.
    CameraTweenList.clear();
    if (const auto file = ResourceManager::instance()->Load<CameraTweenFile>(pathfile)) CameraTweenList = file->tweens;
}

void CameraTweenManager::CopyAllCameraTweenListFromEditor(const std::vector<CameraTween>& tweenList, bool inGamePlay)
{
    isInGamePlay = inGamePlay;
    CameraTweenList.clear();
    // If two cut-scenes have the same name, the later one wins.
    for (const CameraTween& tween : tweenList) CameraTweenList[tween.TweenName] = tween;
}

// ---- Start and end

void CameraTweenManager::TweenStart(const std::string& keyname, Action _callback)
{
    const auto found = CameraTweenList.find(keyname);
    if (found == CameraTweenList.end()) return _callback();

    // Takes the old callback without running it yet. It could change the list that `found` points
    // into, or start a cut-scene while this one is half set up. It runs at the very end instead.
    const Action replaced = Finish();
    CamTweenComplete = std::move(_callback);
    playing_ = true;
    if (isInGamePlay) InGameTweenStart();
    // Has to come after Finish(), which switches the field camera back on, and before
    // ShowTweenCamera(), which switches it off.
    if (const auto camera = Camera::main()) goMainCamera = camera->object();
    if (const auto camera = eye(); camera && goMainCamera) { // starts from the player's viewpoint
        camera->setWorldPosition(goMainCamera->worldPosition());
        camera->setWorldRotation(goMainCamera->worldRotation());
    }
    // A copy, because steps are handed around by reference while the cut-scene list may be loaded
    // anew.
    CamTweenDataList = found->second.CameraDataList;
    ShowTweenCamera(true);
    TargetObjectVisible(isTargetVisible);
    curNode = 0;
    TweenProc();
    replaced();
}

void CameraTweenManager::InGameTweenStart()
{
    if (const auto own = ownCharacter()) own->Pause(true);
    const auto windows = NGUIManager::instance();
    windows->GetUI<InterCameraTween>(NGType::CameraTween, true)->OnOpen();
    const auto fade = windows->GetUI<InterCameraFade>(NGType::CameraFade, true);
    fade->OnOpen();
    fade->SetStart();
}

void CameraTweenManager::InGameTweenEnd()
{
    // Also reached from destroyed() by way of Finish(), so neither the window manager nor its
    // windows are taken for granted here.
    const auto windows = NGUIManager::Get();
    if (!windows) return;
    for (const NGType type : {NGType::CameraFade, NGType::CameraTween})
        if (const auto window = windows->GetUI(type, false)) window->OnClose(true);
    if (const auto own = ownCharacter()) own->Pause(false);
}

void CameraTweenManager::ShowTweenCamera(bool show)
{
    if (goMainCamera) goMainCamera->setActive(!show);
    goTweenCamera->setActive(show);
}

void CameraTweenManager::TargetObjectVisible(bool visible)
{
    // Hides the model and leaves the object active: the target still serves as the point to look
    // at while it is invisible.
    if (const auto model = goTarget->get<Model>()) model->shows = visible;
}

// Does nothing and returns an empty callback if no cut-scene runs, so it may be called at any
// time. It leaves running the callback to the caller, because TweenStart() has to delay that.
Action CameraTweenManager::Finish()
{
    // Cleared first, so that TweenUpdate() ignores a fade that reports its end while the windows
    // are being closed.
    if (!std::exchange(playing_, false)) return {};
    // Without this, a flight or a wait of the old cut-scene could later advance the next one.
    stopTasks();
    TargetObjectVisible(false);
    ShowTweenCamera(false);
    if (isInGamePlay) InGameTweenEnd();
    isForceSkip = false;
    // Emptied before the caller runs it, so the callback runs once even if it starts another
    // cut-scene.
    return std::exchange(CamTweenComplete, nullptr);
}

/// Ends the cut-scene, and runs its callback, which may start the next one.
void CameraTweenManager::TweenEnd() { Finish()(); }

/// Ends a running cut-scene, since the player may leave the zone during one.
void CameraTweenManager::destroyed() { TweenEnd(); }

void CameraTweenManager::ForceSkip()
{
    // The flag stays set until Finish() clears it. Further calls meanwhile return here and do not
    // restart the short wait in ForceStop().
    if (!playing_ || std::exchange(isForceSkip, true)) return;
    ForceStop();
}

/// Switches back to the field camera, and ends the cut-scene shortly afterwards.
void CameraTweenManager::ForceStop()
{
    constexpr float seconds = 0.1f;
    stopTasks();
    TargetObjectVisible(false);
    ShowTweenCamera(false);
    if (const auto fade = isInGamePlay ? fadeWindow() : nullptr) fade->Fade(0.5f, 0, seconds, false);
    // `playing_` stays true during this wait. If TweenStart() is called meanwhile, its Finish()
    // stops the wait, so the delayed TweenEnd() cannot hit the new cut-scene.
    startTask(wait(seconds, {this, &CameraTweenManager::TweenEnd}));
}

void CameraTweenManager::Shake(int32_t intensity)
{
    goTweenCamera->getOrAdd<CompUICameraShake>()->ShakeLevel(intensity);
}

// ---- Steps

void CameraTweenManager::TweenProc()
{
    // Also ends a cut-scene without steps, right within TweenStart().
    if (curNode >= CamTweenDataList.size()) return TweenEnd();
    const CameraTweenData& step = CamTweenDataList[curNode];
    switch (step.type) {
    case CameraTweenType::Warp: return CamWarp(step);
    case CameraTweenType::Path: return CamPath(step);
    case CameraTweenType::Fadein:
    case CameraTweenType::Fadeout: return CamFade(step);
    }
}

void CameraTweenManager::TweenUpdate()
{
    if (!playing_ || isForceSkip) return; // a skipped cut-scene ends by itself
    ++curNode;
    TweenProc();
}

Ref<GameObject> CameraTweenManager::eye() const
{
    const auto camera = goTweenCamera->getBelow<Camera>(true);
    return camera ? camera->object() : nullptr;
}

// Finds what the camera looks at in this step. If the named object or the player's character does
// not exist, falls back to `goTarget` at its present place. For a TweenObject step, it also moves
// `goTarget`, unless a target path does that.
Ref<GameObject> CameraTweenManager::TargetTransform(const CameraTweenData& step)
{
    Ref<GameObject> target;
    if (step.target == CameraTweenTarget::GameObjectName) target = Scenes::findObject(step.targetname);
    const auto own = EntityMgr::instance()->_MyChar;
    if (step.target == CameraTweenTarget::MyEntity && own) target = own->entityGO;
    if (step.target == CameraTweenTarget::TweenObject && !step.isTargetPath) goTarget->setWorldPosition(step.targetPos);
    return target ? target : goTarget;
}

void CameraTweenManager::CamWarp(const CameraTweenData& step)
{
    const auto camera = eye();
    if (!camera) return;
    camera->setWorldPosition(step.warpPos);
    camera->setWorldRotation(Quat::looking(TargetTransform(step)->worldPosition() - step.warpPos));
    // Must stay last. It starts the next step in the same frame, or ends the cut-scene, whose
    // callback may start another one and so replace the list that `step` refers to.
    TweenUpdate();
}

void CameraTweenManager::CamPath(const CameraTweenData& step)
{
    const auto camera = eye();
    if (!camera) return;
    // Puts the target at the start of its path before the camera's flight begins;
    // TargetTransform() then leaves its position alone.
    if (step.isTargetPath) TargetPath(step.targetData);
    startTask(fly(camera, pathOf(step.nodes, step.nodeCount), step.tweenTime, TargetTransform(step),
                  {this, &CameraTweenManager::TweenUpdate}));
}

/// Starts moving the camera's target along `path`. The next step of the cut-scene does not wait for this movement.
void CameraTweenManager::TargetPath(const TargetTweenData& path)
{
    // One node places the target without a flight, and zero nodes leave it where it is.
    if (path.nodeCount > 0) goTarget->setWorldPosition(path.nodes[0]);
    if (path.nodeCount > 1) startTask(fly(goTarget, pathOf(path.nodes, path.nodeCount), path.tweenTime, nullptr, {}));
}

// A fade-out goes from 0 to 1, a fade-in from 1 to 0. With the fade window, the next step starts
// when CamFadeComplete() is called; without it, a wait of the same length takes its place, so the
// timing stays the same.
void CameraTweenManager::CamFade(const CameraTweenData& step)
{
    const float covered = step.type == CameraTweenType::Fadeout ? 1 : 0;
    if (const auto fade = isInGamePlay ? fadeWindow() : nullptr)
        fade->Fade(1 - covered, covered, step.tweenTime, true);
    else
        startTask(wait(step.tweenTime, {this, &CameraTweenManager::TweenUpdate}));
}
