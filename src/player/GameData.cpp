#include "player/GameData.h"

#include "core/UserSetting.h"
#include "engine/Unbuilt.h"

UserSetting GameData::userSetting;

void GameData::CooltimeData::Step(float) { UNBUILT(); }
std::string GameData::CooltimeData::ToString() const { UNBUILT(); }
void GameData::SetGameServer(const SERVER2&) { UNBUILT(); }
int32_t GameData::mainServerId() { UNBUILT(); }
void GameData::SetMainServerId(int32_t) { UNBUILT(); }
bool GameData::ServerInChecker(int32_t) const { UNBUILT(); }
void GameData::SetUserData(Held<_USER_DATA> user) { userData_ = std::move(user); }
void GameData::UpdatePoint(ePOINT, int32_t, const Callback<void(int32_t)>&) { UNBUILT(); }
void GameData::UpdatePointAdd(const _REWARD_DATA&, const Callback<void(ePOINT, int32_t)>&) { UNBUILT(); }
void GameData::PetDataUpdate(const _PET_DATA&) { UNBUILT(); }
void GameData::updateItemData() { UNBUILT(); }
void GameData::UpdateMyCreaturePC(const Held<_CREATURE_PC>&, bool) { UNBUILT(); }
void GameData::Send_ReqMyPcInfo(Callback<void(const Held<_CREATURE_PC>&)> actionResult) { UNBUILT(actionResult); }
void GameData::AddBetterItem(const Held<_ITEM_DATA>&) { UNBUILT(); }
bool GameData::IsBetterItem(const Held<ItemSerialPower>&, int32_t&) const { UNBUILT(); }
Held<ItemSerialPower> GameData::GetEquipTypePower(eEQUIPTYPE, int32_t&) const { UNBUILT(); }
void GameData::RemoveFirstBetterItem() { UNBUILT(); }
void GameData::SetZoneID(int32_t) { UNBUILT(); }
void GameData::SetPreZoneID(int32_t) { UNBUILT(); }
bool GameData::bIsPartyDungeon() const { UNBUILT(); }
bool GameData::bIsMunpaMember() const { UNBUILT(); }
bool GameData::bIsGuildManager() const { UNBUILT(); }
bool GameData::bIsGuildWatch(uint32_t) const { UNBUILT(); }
bool GameData::bIsGuildGrade(eMUNPAGRADE) const { UNBUILT(); }
void GameData::SetEventControl(int32_t) { UNBUILT(); }
void GameData::TestSaleShopInfo(int32_t, int32_t) { UNBUILT(); }
void GameData::SetServerTime(const _DATETIME&) { UNBUILT(); }
DateTime GameData::GetServerDateTimeNow() { UNBUILT(); }
void GameData::StartClientDateTime() { UNBUILT(); }
void GameData::AddCoolTime(const std::string&, float, int32_t) { UNBUILT(); }
const GameData::CooltimeData* GameData::GetCoolTime(const std::string&) const { UNBUILT(); }
bool GameData::IsCoolTime(const std::string&) const { UNBUILT(); }
int32_t GameData::GetCoolTimeValue(int32_t) const { UNBUILT(); }
void GameData::LoadUserSetting() { UNBUILT(); }
void GameData::SaveUserSetting() { UNBUILT(); }
void GameData::StartSetUserSetting() { UNBUILT(); }
float GameData::maxCamZoom() { UNBUILT(); }
float GameData::curCamZoom() { UNBUILT(); }
Color GameData::GradeColor(int32_t) { UNBUILT(); }
int32_t GameData::GetClassIcon(eGENDER, eCLASS) { UNBUILT(); }
std::string GameData::GetClassName(eCLASS) { UNBUILT(); }
std::string GameData::GetFactionName(eFACTION) { UNBUILT(); }
std::string GameData::GetFactionSpriteName(eFACTION) { UNBUILT(); }
std::string GameData::GetItemSlotName(eEQUIPTYPE) { UNBUILT(); }
std::string GameData::GetSourceName(eCLASS, bool) { UNBUILT(); }
std::vector<_ITEM_DATA> GameData::GetPointItem(const std::array<int32_t, +ePOINT::TOTAL_POINT>&) { UNBUILT(); }
bool GameData::hideAbility(int32_t) { UNBUILT(); }
std::string GameData::GetAbilityName(int32_t) { UNBUILT(); }
std::string GameData::GetAbilityValue(int32_t, float) { UNBUILT(); }
void GameData::InitBannedWord() { UNBUILT(); }
bool GameData::IsBannedName(std::string_view) { UNBUILT(); }
std::string GameData::GetBannedWord(std::string_view) { UNBUILT(); }
std::string GameData::ChangeBannedText(std::string text) { return text; }
bool GameData::CheckContentLimit(int32_t, bool) { UNBUILT(); }
void GameData::SetAppInfo() { UNBUILT(); }
void GameData::ErrorWrite() { UNBUILT(); }
void GameData::started() {}
void GameData::afterUpdated() {}
