/*
 * Shows the player's own character in two panels that fill at different times. The ability panel
 * is filled at once; the equipment panel waits for the next frame and then for the character
 * update to call back. Opening and repainting both take this path, while a change of abilities
 * refreshes the ability panel alone.
 */
#include "features/growth/InterCharacterInfoMine.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "tables/TableHelper.h"
#include "world/EntityMgr.h"
#include "world/UIModelTexture.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterCharacterInfoMine.prefab", InterCharacterInfoMine)

Held<_CREATURE_PC> ownRecord() { return PlayerAbilityTool::playerAbilityInfo.creaturePC(); }
} // namespace

void InterCharacterInfoMine::created()
{
    NGUIBehaviour::created();
    if (spriteBackground) uiEquip->uiModelTexture->spriteBackground = spriteBackground;
}

void InterCharacterInfoMine::started() { uiTitlebar->SetTitle(TableHelper::GetString(218)); }

void InterCharacterInfoMine::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateInfoMine();
}

void InterCharacterInfoMine::Repaint() { UpdateInfoMine(); }

void InterCharacterInfoMine::UpdateMyAbilities()
{
    if (IsActive()) uiInforMine->UpdateData();
}

void InterCharacterInfoMine::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterCharacterInfoMine::UpdateInfoMine()
{
    uiInforMine->UpdateData();
    // The record is fetched when this runs, not when it is created, so the panel gets the record
    // current at that moment.
    const Action show(this, [this] { uiEquip->UpdateData(ownRecord(), GameData::Inst()->_UserData); });
    CoroutineAgent::OnNextFrameRoutine({this, [show] { EntityMgr::instance()->UpdateUICharacter(ownRecord(), show); }});
}
