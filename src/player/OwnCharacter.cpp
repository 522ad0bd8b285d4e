/*
 * Defines GameData members for the player's character, better items, camera zoom and content
 * limits. Each body consists of UNBUILT alone, so no state is read or changed by code of its own;
 * Send_ReqMyPcInfo() also hands over its callback.
 */
#include "engine/Unbuilt.h"
#include "player/GameData.h"

bool GameData::ServerInChecker(int32_t) const { UNBUILT(); }
void GameData::updateItemData() { UNBUILT(); }
void GameData::UpdateMyCreaturePC(const Held<_CREATURE_PC>&, bool) { UNBUILT(); }
void GameData::Send_ReqMyPcInfo(Callback<void(const Held<_CREATURE_PC>&)> actionResult) { UNBUILT(actionResult); }
void GameData::AddBetterItem(const Held<_ITEM_DATA>&) { UNBUILT(); }
bool GameData::IsBetterItem(const Held<ItemSerialPower>&, int32_t&) const { UNBUILT(); }
Held<ItemSerialPower> GameData::GetEquipTypePower(eEQUIPTYPE, int32_t&) const { UNBUILT(); }
void GameData::RemoveFirstBetterItem() { UNBUILT(); }
float GameData::maxCamZoom() { UNBUILT(); }
float GameData::curCamZoom() { UNBUILT(); }
bool GameData::CheckContentLimit(int32_t, bool) { UNBUILT(); }
void GameData::SetAppInfo() { UNBUILT(); }
