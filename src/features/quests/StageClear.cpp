/*
 * Leads from the finishing blow to the way out of a dungeon or battle. Opening the window swaps
 * the music; the end of the camera sequence throws the boss back and schedules the result; showing
 * the result gives back the camera and the music; confirming leaves the dungeon. Both opening and
 * showing reset the stored result, so SetInvokeData has to be called between the two.
 */
#include "features/quests/StageClear.h"

#include "assets/AudioManager.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Scene.h"
#include "engine/Timed.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TapGuard.h"
#include "hud/InterMainJoystick.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/CameraMoves.h"
#include "world/EntityMgr.h"
#include "world/GameMain.h"
#include "world/overhead/UIEntityText.h"
#include "world/TowerBell.h"

namespace
{
/// Throws the boss back, away from the own character.
void throwBack(Entity& boss, const Entity& own)
{
    constexpr float speed = 6;
    // Half the way from the character to the boss's target, kept level. With 6 units between them,
    // the boss moves 3 units further, and the duration is 3 / 6 = 0.5.
    Vec3 way = (boss._vTargetPos - own.entityGO->worldPosition()) * 0.5f;
    way.y = 0;
    boss._bIsDead = true;
    boss._animationMgr->SetDie(true);
    boss._fSpeed = speed;
    boss._vTargetPos = boss._vTargetPos + way;
    moveTo(boss.entityGO, boss.entityGO->position() + way, way.length() / speed, Tweener::Easing::EaseOut);
}
} // namespace

bool StageClear::ShowsResult()
{
    const auto window = shownWindow<StageClear>(NGType::StageClear);
    return window && window->clearWindow->isActive();
}

void StageClear::OnOpen()
{
    // A second call would wipe a result that is already stored.
    if (IsOpened()) return;
    const auto windows = NGUIManager::instance();
    if (const auto fallen = windows->GetUI(NGType::Revive, false)) fallen->OnClose(false); // the party has won
    NGUIBehaviour::OnOpen();
    if (const auto stick = windows->GetUI<InterMainJoystick>(NGType::MainJoystick, false)) stick->OnTouchEnd();
    clearWindow->setActive(true);
    InitInvokeData();
    bgBlack->setAlpha(0.01f); // almost invisible: only blocks touches on the world
    const auto audio = AudioManager::instance();
    // Read before the change below, so that ShowClearWindow can bring this music back.
    currentBgm = audio->strCurSceneBGM;
    audio->ChangeBGM("Sounds/Musics/bgm_finishscene_00.wav", 0.6f, "Sounds/Musics/Village.ogg");
}

void StageClear::OnClose(bool bBack)
{
    // OnClickConfirm calls OnClose again with false; passing true there would recurse without end.
    if (bBack) return OnClickConfirm(); // the dungeon is over, so the back key leaves it
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void StageClear::SetInvokeData(int32_t dungeonID, int32_t clearTime, int32_t grade, std::vector<Held<_ITEM_DATA>> items)
{
    mDungeonID = dungeonID;
    mClearTime = clearTime;
    mGrade = grade;
    mRewardData = std::move(items);
}

void StageClear::CameraWorkEnd()
{
    const auto bell = Scenes::findComponent<TowerBell>();
    // Scheduled before the checks below, so the result also appears without a character or a boss.
    CallAfter(bell ? bell->RingForKeeper() : 1, {this, &StageClear::ShowClearWindow});
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own || !own->entityGO) return;
    if (own->entityText) own->entityText->ShowEntityInfo();
    if (own->_bIsDead) own->_animationMgr->SetDie(true);
    const auto boss = GameData::Inst()->bossEntity;
    if (boss && boss->entityGO) throwBack(*boss, *own);
}

void StageClear::ShowClearWindow()
{
    // Drops the scheduled call if this one came earlier, so the result is not shown twice.
    CancelCall({this, &StageClear::ShowClearWindow});
    const auto field = GameData::Inst()->gamemain;
    const auto own = EntityMgr::instance()->_MyChar;
    if (field && field->cameramanager) {
        field->cameramanager->SetCameraCustomMove(false);
        if (own && own->entityGO) field->SetFollowCameraObject(own->carrier().entityGO);
    }
    ShowResult();
    clearWindow->setActive(true);
    TapGuard::comesByItself(object()); // the panel's buttons appear only now
    InitInvokeData();
    AudioManager::instance()->ChangeBGM(currentBgm, 3);
    PlayFanfare();
}

void StageClear::ShowClearTime(int32_t seconds)
{
    // For example, 3725 seconds become 01:02:05.
    labelClearTime->setText(StringMng::Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60));
}

void StageClear::PlayFanfare() { AudioManager::instance()->PlayOneShot("Quest", "2"); }

void StageClear::OnClickConfirm()
{
    // Without a character there is nothing to lead out, but the window still closes.
    if (const auto own = EntityMgr::instance()->_MyChar) own->ExitDungeon({});
    OnClose(false);
}
