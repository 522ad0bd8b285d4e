/*
 * Finishes the setup of the player's character once its model is loaded: registers it with the
 * entity registry, points sound and camera at it, then has its window model loaded, which ends the
 * loading screen. The first zone entry also fills the quick slots and buff display.
 */
#include "world/EntityMyself.h"

#include "assets/AudioManager.h"
#include "engine/Physics.h"
#include "features/events/EventAlarm.h"
#include "hud/InterBuff.h"
#include "hud/InterMainQuickSlot.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/EnvironmentMananger.h"
#include "world/GameMain.h"
#include "world/PickFX.h"
#include "world/PoolManager.h"
#include "world/SceneChanger.h"

void EntityMyself::CharacterLoadAfterJob()
{
    const auto entities = EntityMgr::instance();
    const auto game = GameData::Inst();
    colliderMine = entityGO->get<CapsuleCollider>();
    _pickFx = entityGO->getOrAdd<PickFX>();
    ArrowFx();
    entities->_MyChar = this;
    AudioManager::instance()->SetListner(entityGO);
    if (game->gamemain) game->gamemain->SetFollowCameraObject(entityGO);
    // Empties the stored action before running it, so that it runs once and may itself store a new
    // one.
    std::exchange(entities->loadMyCharComplete, {})();
    // If the window model already exists or is loading, this callback runs at once, before the
    // steps below.
    entities->LoadUICharacter([game] {
        if (!game->isZoneChanging) SceneChanger::Inst()->loadingDone = true; // otherwise the next zone is still loading
    });
    EnvironmentMananger::Inst()->ProcessFog(true);
    PoolManager::instance()->SrcObjectCheckStart();
    SetFirstZoneEntering();
    NGUIManager::instance()->UIGameExit(false);
}

void EntityMyself::GenderChange()
{
    EntityPlayer::GenderChange();
    EntityMgr::instance()->UpdateUICharacter(info);
}

void EntityMyself::SetFirstZoneEntering()
{
    // Reads and clears the flag in one step, so later zone changes return here.
    if (!std::exchange(GameData::Inst()->isFirstZoneEntering, false)) return;
    const auto windows = NGUIManager::instance();
    windows->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, true)->StartSetData();
    windows->GetUI<InterBuff>(NGType::Buff, true)->SetData();
    if (const auto alarm = EventAlarm::Get()) alarm->SetData();
}
