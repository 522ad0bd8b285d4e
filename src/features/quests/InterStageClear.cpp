/*
 * Shows the result of a dungeon or battle, in some zones after a finishing blow. OnOpen decides
 * whether there is a blow and starts its announcement, FinishTextFinish then sets up the dark
 * scene and the camera sequence, and ShowClearWindow restores the fighters and the interface and
 * reveals the result. During all this isStriking_ is true, which blocks a second opening and the
 * back action. SetData fills the window and derives nextStage and awaitedBy, which decide whether
 * a countdown leads to the next floor, the player chooses, or only a confirm button remains.
 */
#include "features/quests/InterStageClear.h"

#include "core/CoroutineAgent.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Model.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "features/quests/QuestManager.h"
#include "player/Gains.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UIFx.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/GameMain.h"
#include "world/LastSpecialAttack.h"
#include "world/overhead/UICanvas.h"
#include "world/overhead/UIEntityText.h"
#include "world/SceneChanger.h"
#include "world/ScreenShot.h"
#include "world/ZoneManager.h"

#include <algorithm>
#include <cmath>

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterStageClear02.prefab", InterStageClear)

using enum eZONETYPE;

eZONETYPE zoneType() { return GameData::Inst()->curZoneType; }
bool isTower() { return zoneType() == ZONETYPE_ENDLESS_DUNGEON; }

/// Returns the entities that move in slow motion before the finishing blow.
std::vector<Ref<Entity>> fighters()
{
    std::vector<Ref<Entity>> all;
    const auto own = EntityMgr::instance()->_MyChar;
    if (const auto boss = GameData::Inst()->bossEntity) all.push_back(boss);
    if (own) all.push_back(own);
    if (own && own->_pet) all.emplace_back(own->_pet.get());
    return all;
}

void slowDown()
{
    // A fifth of the normal speed, until FinishTextFinish or ShowClearWindow sets it back to 1.
    for (const auto& fighter : fighters()) fighter->_animationMgr->SetSpeed(0.2f);
}

void lockActions(bool locked)
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own) return;
    own->SkillLockActionMode = locked;
    own->SetActionLock(locked);
}

/// Returns the position for the finishing blow. In the tower and the gold dungeon, this is a fixed place at the height of
/// `here`; elsewhere, it is `here`.
Vec3 placeOfBlow(Vec3 here)
{
    if (isTower()) return {21, here.y, 20};
    return zoneType() == ZONETYPE_GOLD_DUNGEON ? Vec3(27, here.y, 25.5f) : here;
}
} // namespace

// ---- Finishing blow: conditions

bool InterStageClear::CheckEndBoss(const Ref<Entity>& en)
{
    constexpr int32_t boss = 6;
    const auto game = GameData::Inst();
    if (game->bossEntity == en) return true; // its body stays already
    const bool isDead = EntityMgr::instance()->CreatureDeadList.contains(en->_ID);
    if (!isDead || !(isWar(zoneType()) || isTower() || zoneType() == ZONETYPE_GOLD_DUNGEON)) return false;
    const auto* const row = TableManager::instance()->mTableCreature.Find(en->_TblID);
    if (!row || row->dwGrade != boss) return false;
    // This query has a side effect: OnOpen reads the flag to decide on the finishing blow, so the
    // check has to run before the window opens.
    NGUIManager::instance()->GetUI<InterStageClear>(NGType::StageClear, true)->isBossStage = true;
    return true;
}

void InterStageClear::created()
{
    fx->setActive(isBossStage);
    clearWindow->setActive(!isBossStage);
    SceneChanger::Inst()->eventZoneExit.add(this, [this] { LeaveZone(); });
}

void InterStageClear::LeaveZone()
{
    // Passes false because OnClose refuses true during the blow or before an automatic change of
    // floor, and the window must not outlast its zone. The flag is reset below so that this boss
    // cannot start a blow in the next zone.
    if (IsOpened()) OnClose(false);
    isBossStage = false;
}

// ---- Opening and closing

void InterStageClear::OnOpen()
{
    if (isStriking_) return; // after a reconnect, the server sends the result again
    StageClear::OnOpen();
    // Without a boss entity there is nothing to strike, and battles go straight to the result.
    isStriking_ = isBossStage && !isWar(zoneType()) && GameData::Inst()->bossEntity;
    fx->setActive(isStriking_);
    clearWindow->setActive(!isStriking_);
    if (!isStriking_) return;
    UIFx::Inst()->SetFx("FX_UI_finish_02", fx);
    bgBlack->setAlpha(0.5f);
    CoroutineAgent::OnNextFrameRoutine({this, [] { slowDown(); }});
}

void InterStageClear::OnClose(bool bBack)
{
    const bool goesOn = nextStage != 0 && awaitedBy == 0;
    if (bBack && (isStriking_ || goesOn)) return; // the result or the next floor follows automatically
    StageClear::OnClose(bBack);
    if (zoneType() != ZONETYPE_MUNPA_BATTLE) return;
    const auto board = NGUIManager::instance()->GetUI(NGType::FactionStatusBoard, false);
    if (board && board->IsOpened()) board->OnClose(false);
}

void InterStageClear::disabled()
{
    // If the window is disabled in the middle of the blow, the slow motion, the action lock and
    // the hidden interface still have to be undone. This is skipped when the program quits.
    if (isStriking_ && !Frame::hasQuit()) ShowClearWindow();
    countDown = isBossStage = false;
}

// ---- Result

void InterStageClear::ShowStageClear(int32_t dungeonID, int32_t clearTime, int32_t grade, const _REWARD_DATA& reward)
{
    const auto entries = GetGained(reward);
    int32_t playTime = clearTime;
    const DateTime begin = ZoneManager::Inst()->factionPlayStartTime;
    if (zoneType() == ZONETYPE_FACTION_DUNGEON && begin != DateTime()) { // after a reconnect, clearTime may miss a part
        const TimeSpan played = GameData::Inst()->GetServerDateTimeNow() - begin;
        // Keeps the longer time: a clearTime of 300 and a start 420 seconds ago give 420.
        playTime = std::max(playTime, static_cast<int32_t>(played.totalSeconds()));
    }
    SetInvokeData(dungeonID, playTime, grade, entries);
    if (!isStriking_ && !isWar(zoneType())) PlayFanfare();
    SetData(dungeonID, clearTime, grade, entries);
}

void InterStageClear::ShowVictors(const std::string& names)
{
    labelVictors->setText(names.empty() ? "" : StringMng::Format(Localization::text("InterStageClear.Victors"), names));
}

void InterStageClear::ShowFactionResult(bool hasWon)
{
    if (!isWar(zoneType())) return;
    // Has to be set before ShowResult, because SetData chooses the titles by it.
    hasWon_ = hasWon;
    ShowResult();
    InitInvokeData();
    OnOpen();
}

void InterStageClear::ShowResult() { SetData(mDungeonID, mClearTime, mGrade, mRewardData); }

void InterStageClear::SetData(int32_t zoneID, int32_t clearTime, int32_t grade,
                              const std::vector<Held<_ITEM_DATA>>& entries)
{
    constexpr int32_t done = 628, rewards = 652, forVictors = 3006, forTakingPart = 3007;
    ShowClearTime(clearTime);
    uiRewardList->SetItem(entries, true);
    nextStage = 0;
    awaitedBy = QuestManager::instance()->AwaitingNpc([=](const _TABLE_ZONE& zone) { return zone.dwID == zoneID; });
    int32_t title = done, rewardTitle = rewards;
    auto& zones = TableManager::instance()->mTableZone;
    const auto typeOf = [&](int32_t id) {
        const _TABLE_ZONE* const zone = zones.Find(id);
        return zone ? zone->dwZoneType : eZONETYPE{};
    };
    const eZONETYPE type = typeOf(zoneID);
    if (isWar(type)) title = rewardTitle = hasWon_ ? forVictors : forTakingPart;
    // The floors of the tower have consecutive ids. For example, after zone 5001 the next stage is
    // 5002 if that is a tower zone too; if it has another type, nextStage stays 0.
    if (type == ZONETYPE_ENDLESS_DUNGEON && typeOf(zoneID + 1) == type) nextStage = zoneID + 1;

    goTitleNoGrade->setText(TableHelper::GetString(title));
    labelReward->setText(TableHelper::GetString(rewardTitle));
    // Removes the names of an earlier result, so ShowVictors has to be called after the data has
    // been set.
    ShowVictors("");
    const bool hasGrade = type == ZONETYPE_EXP_DUNGEON && zones.Find(zoneID)->dwClearTypereward1 != 0;
    goTitleNoGrade->object()->setActive(!hasGrade);
    goTitleGrade->setActive(hasGrade);
    if (hasGrade) uiDungeonGrade->SetGrade(grade);
    EnableNextZone(nextStage != 0);
}

// ---- Next floor

void InterStageClear::EnableNextZone(bool enable)
{
    btnConfirm->object()->setActive(enable);
    btnNext->object()->setActive(enable);
    labelWaitNext->object()->setActive(enable);
    btnConfirm2->object()->setActive(!enable);
    // A running countdown goes on, so filling the window again does not put it back to five
    // seconds.
    if (!enable || countDown) return;
    if (awaitedBy != 0)
        return labelWaitNext->setText(
            StringMng::Format(Localization::text("IsWaiting"), TableHelper::GetCreatureName(awaitedBy)));
    countDownTime = 5;
    ShowCountDown();
    // The label shows the full time at once, but the time runs only from this animation event.
    // awaitedBy is checked again at that moment, since SetData may have changed it in the
    // meantime.
    eventInAnimation->SetEvent(1, {this, [this] { countDown = awaitedBy == 0; }});
}

void InterStageClear::ShowCountDown()
{
    constexpr int32_t nextIn = 494;
    // Adding a half before rounding has the effect of rounding up: 4.2 becomes 4.7 and shows 5,
    // 0.3 becomes 0.8 and shows 1. The limit keeps the initial 5 from becoming 5.5, which would
    // show 6.
    const auto seconds = static_cast<int32_t>(std::nearbyint(std::min(countDownTime + 0.5f, 5.0f)));
    labelWaitNext->setText(StringMng::Format(TableHelper::GetString(nextIn), seconds));
}

/// Counts down to the next floor. An open dialog pauses the countdown: the player may be about to leave.
void InterStageClear::updated()
{
    if (!countDown || NGUIManager::instance()->IsActiveForceObject()) return;
    countDownTime -= Time::step();
    ShowCountDown();
    if (countDownTime >= 0) return;
    // Cleared first, because OnClickNext can return without closing the window and would then be
    // called again in every frame.
    countDown = false;
    OnClickNext();
}

void InterStageClear::OnClickNext()
{
    if (isTower()) Analytics::LogEvent("dungeon_catacomb_next");
    const auto own = EntityMgr::instance()->_MyChar;
    if (nextStage == 0 || !own) return;
    own->ChangeZone(nextStage, {});
    // A player who died on this floor enters the next one alive; the death pose is ended only if
    // the flag was set.
    if (std::exchange(own->_bIsDead, false)) own->_animationMgr->SetDie(false);
    // With true, OnClose would refuse, since a next stage is set.
    OnClose(false);
}

void InterStageClear::OnClickConfirm()
{
    if (isTower()) Analytics::LogEvent("dungeon_catacomb_exit");
    StageClear::OnClickConfirm();
}

// ---- Finishing blow

void InterStageClear::FinishTextFinish()
{
    // The announcement may end after the blow has already been cut short.
    if (!isStriking_) return;
    const auto own = EntityMgr::instance()->_MyChar;
    const auto game = GameData::Inst();
    const auto camera = Camera::main();
    // Goes directly to the result if a part of the scene is missing. Simply returning would leave
    // isStriking_ set, and the window could then be neither opened again nor closed with the back
    // action.
    if (!own || !own->entityGO || !camera || !game->gamemain) return ShowClearWindow();
    fx->setActive(false);
    lockActions(true);
    for (const auto& fighter : fighters()) {
        fighter->_animationMgr->SetSpeed(1);
        fighter->_animationMgr->SetBreath();
    }
    own->_animationMgr->SetDie(false);
    if (own->entityText) own->entityText->HideAll();

    // The dark scene shows only the own character, and later the boss.
    if (own->_pet) own->_pet->SetVisible(false);
    if (const auto boss = game->bossEntity; boss && boss->entityGO)
        for (const auto& model : boss->entityGO->getAllBelow<Model>(true))
            if (model->bentBy()) model->object()->layer = LayerManager::Entity;
    camera->background = {0, 0, 0, 1};
    camera->layers = LayerManager::EntityMineMask | LayerManager::TransparentFXMask;
    bgBlack->setAlpha(0.01f);

    const Vec3 place = placeOfBlow(own->entityGO->position());
    own->entityGO->setPosition(place);
    const auto pivot = game->gamemain->cameramanager->object();
    // The pivot follows in x and z but keeps its height: in the tower, a character at height 3
    // goes to (21, 3, 20), and a pivot at height 5 to (21, 5, 20).
    pivot->setPosition({place.x, pivot->position().y, place.z});
    const auto end = [this] {
        // The window may have been disabled during the sequence, which has then already been ended
        // by ShowClearWindow.
        if (isStriking_) CameraWorkEnd();
    };
    ScreenShot::ShowInterface(false);
    LastSpecialAttack::instance()->StageClearCamera(place, {this, end});
}

// Also runs when the blow cannot be shown or is interrupted, so it restores each state without
// asking whether it had been changed.
void InterStageClear::ShowClearWindow()
{
    isStriking_ = isBossStage = false;
    for (const auto& fighter : fighters()) fighter->_animationMgr->SetSpeed(1);
    if (const auto own = EntityMgr::instance()->_MyChar; own && own->_pet) own->_pet->SetVisible(true);
    ScreenShot::ShowInterface(true);
    fx->setActive(false);
    StageClear::ShowClearWindow();
    lockActions(false);
}
