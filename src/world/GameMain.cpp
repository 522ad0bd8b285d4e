#include "world/GameMain.h"

#include "developers/OptionsPanel.h"
#include "device/NativeManager.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Scene.h"
#include "engine/ui/Touch.h"
#include "features/arena/ArenaManager.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMiniMap.h"
#include "player/GameData.h"
#include "ui/InterExitMessage.h"
#include "ui/NGUIManager.h"
#include "world/CameraManager.h"
#include "world/CameraTweenManager.h"
#include "world/overhead/UICanvas.h"
#include "world/ParticleFallingManager.h"
#include "world/ShortestWarp.h"

namespace
{
SCENE("InGame", GameMain)
}

void GameMain::created()
{
    NGUIManager::instance()->ShowInGameUI(true);
    UICanvas::LoadUICanvas();
}

void GameMain::started()
{
    GameData::Inst()->gamemain = this;
    startTask(LoadMiniMap());
    if (const auto tweens = Scenes::findComponent<CameraTweenManager>())
        tweens->LoadBinaryFile("_ExtraBundles/CameraTween.bytes", true);
    ShortestWarp::Inst()->Build();
    NGUIManager::instance()->GetUI<InterMainJoystick>(NGType::MainJoystick, true)->SetPlayerController();
    ParticleFallingManager::Inst()->Set();
}

void GameMain::destroyed()
{
    if (const auto windows = NGUIManager::Get()) windows->ShowInGameUI(false);
}

Task GameMain::LoadMiniMap()
{
    co_await NextFrame();
    co_await Until([] { return NGUIManager::instance()->IsLoaded(NGType::MiniMap); });
    const auto map = NGUIManager::instance()->GetUI<InterMiniMap>(NGType::MiniMap, false);
    map->LoadMapTexture(GameData::Inst()->curZoneID);
}

// ---- The camera

void GameMain::SetFollowCameraObject(const Ref<GameObject>& follow)
{
    crSetFollowObject.stop();
    crSetFollowObject = startTask(FollowWhenReady(&CameraManager::SetFollowObject, follow));
}

void GameMain::ChangeFollowCameraObject(const Ref<GameObject>& follow)
{
    crChangeFollowObject.stop();
    crChangeFollowObject = startTask(FollowWhenReady(&CameraManager::ChangeFollowObject, follow));
}

Task GameMain::FollowWhenReady(void (CameraManager::*start)(const Ref<GameObject>&), Ref<GameObject> follow)
{
    co_await Until([] { return static_cast<bool>(Camera::main()); });
    ((*cameramanager).*start)(follow);
}

// ---- Keys

/// Windows that answer the back key themselves come first.
void GameMain::afterUpdated()
{
    constexpr int optionsKey = 0x40000045; // F12
    if (Touch::keyReleased(optionsKey)) OptionsPanel::Switch();

    const auto windows = NGUIManager::instance();
    const bool isInArena = ArenaManager::arenaType != ArenaManager::ARENATYPE::NONE;
    if (!isInArena && windows->IsLoadedActive(NGType::Loading)) return;
    const bool stays = isInArena && !windows->IsLoadedActive(NGType::ArenaTeamResult); // which lies over the rest
    if (Touch::takeBackPress() && (stays || !windows->CloseLastUI())) AskToQuit();
}

void GameMain::AskToQuit()
{
    const auto window = NGUIManager::instance()->GetUI<InterExitMessage>(NGType::ExitMessage, true);
    window->SetMessage(Localization::text("ExitMsg"), [](bool quits) {
        if (quits) QuitProgram();
    });
}

void GameMain::QuitProgram() { NativeManager::Quit(); }
