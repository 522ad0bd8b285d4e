/*
 * Holds the state of the current login and changes it through setters that keep dependent values
 * in step. A new player's record is merged into the previous one, so that references held by
 * windows stay valid, and then sorted and tidied. Points, pets and guild queries work on this
 * record and accept that there is none yet. When a character is left, the registered cleanup calls
 * Forget(), which resets the zone and cooldowns but not the record. User settings are static and
 * are loaded from and saved to Settings as JSON.
 */
#include "player/GameData.h"

#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "core/Utils.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Localization.h"
#include "engine/render/Renderer.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/CharacterScope.h"
#include "player/Dates.h"
#include "player/Pets.h"
#include "player/Progress.h"
#include "player/Purchases.h"
#include "player/ServerClock.h"
#include "player/Treasures.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

UserSetting GameData::userSetting;

namespace
{
constexpr const char* mainServerKey = "MainServerId";
// Must match the initial value of preZoneID_ in the header, since Forget() restores this state.
constexpr int32_t firstZone = 101;
const Settings::OfPlayer userSettingIsKept(UserSetting::settingsKey), potionOrderIsKept(UserSetting::potionOrderKey);

/// Keeps the objects for items, pets, dungeons and treasures of the previous record `last`, because windows refer to them:
/// updates these objects with the values of `user`, and moves them to `user`.
void keepElements(_USER_DATA& last, _USER_DATA& user)
{
    CopyItemData(last.ItemData, user.ItemData);
    CopyItemData(last.StorageData, user.StorageData);
    last.PetData.merge(user.PetData, [](const _PET_DATA& pet) { return pet.nPetID; });
    UpdateDungeonData(last, user.DungeonData);
    Update(last.GiboData, user.GiboData);

    // By now the old lists hold the new values in the old objects. Moving them leaves the previous
    // record without these lists, so it must be replaced or refilled right afterwards, as
    // SetUserData() does.
    user.ItemData = std::move(last.ItemData);
    user.StorageData = std::move(last.StorageData);
    user.PetData = std::move(last.PetData);
    user.DungeonData = std::move(last.DungeonData);
    user.GiboData = std::move(last.GiboData);
}

ON_CHARACTER_LEFT
{
    if (const auto game = GameData::Get()) game->Forget();
}
} // namespace

/// Resets the server clock, since the client may have restarted for another host.
GameData::GameData() { ServerClock::forget(); }
GameData::~GameData() = default;

// ---- Servers

void GameData::SetGameServer(const SERVER2& server)
{
    // Stores a copy, so the selected server does not depend on the entry in GameServerList.
    gameServer_ = std::make_shared<SERVER2>(server);
    Leaderboard::instance()->UpdateAddress();
}

int32_t GameData::mainServerId() { return static_cast<int32_t>(Settings::integer(mainServerKey)); }

void GameData::SetMainServerId(int32_t id)
{
    Settings::setInteger(mainServerKey, id);
    Settings::save();
}

// ---- The player's record

void GameData::SetUserData(Held<_USER_DATA> user)
{
    // Passing the current record again skips the merge, which would otherwise move its lists onto
    // themselves. Null is accepted and removes the record.
    if (userData_ && user && user != userData_) {
        keepElements(*userData_, *user);
        // For the same player, the contents move into the existing record, and its address stays
        // the same. Another player, or an id of 0, gets the new object, and pointers to the old
        // record no longer show current data.
        if (user->dwPlayerID != 0 && user->dwPlayerID == userData_->dwPlayerID) { // windows also refer to the record
            *userData_ = std::move(*user);
            user = userData_;
        }
    }
    userData_ = std::move(user);
    if (!userData_) return;
    // Sorting comes after the merge, because the merged lists replace those that arrived with the
    // new record.
    Sort(userData_->ItemData);
    Sort(userData_->StorageData);

    // Names and colours are stripped of NUL characters once here, so that code that compares or
    // displays them need not do it.
    userData_->szNickName.removeNuls();
    for (_DECK_DATA& deck : userData_->DeckData) deck.szName.removeNuls();
    userData_->MunpaData.szMunpaName.removeNuls();
    userData_->MunpaData.szMark.removeNuls();
    userData_->HonorData.szPetName.removeNuls();
    for (_ARENA_DATA& arena : userData_->ArenaData) arena.szNickName.removeNuls();
    userData_->szNickNameColor.removeNuls();
    userData_->szNickNameLineColor.removeNuls();
    for (_CHAT_BLOCK& blocked : userData_->ChatBlock) blocked.szNickName.removeNuls();
}

void GameData::Forget()
{
    stopTasks();
    // A call that is still scheduled would otherwise run after the character has been left.
    CancelCall({this, &GameData::TakeMyCreaturePC});
    cooltimes_.clear();
    listBetterItem.clear();
    tempInvenHistory.clear();
    isFirstZoneEntering = true;
    curZoneID_ = 0;
    preZoneID_ = firstZone;
    curZoneType = _MunpaZoneType = eZONETYPE::ZONETYPE_FIELD;
}

void GameData::UpdatePoint(ePOINT type, int32_t nPoint, const Callback<void(int32_t)>& action)
{
    if (!userData_ || Utils::IsOutOfIndex(userData_->nPoint.size(), +type)) return;
    int32_t& point = userData_->nPoint[+type];
    if (point == nPoint) return;
    // The action runs before the new value is stored, so it still sees the old one in the record.
    // A change from 100 to 150 passes 50, and a decrease passes a negative number.
    action(nPoint - point);
    point = nPoint;
}

void GameData::UpdatePointAdd(const _REWARD_DATA& rewardData, const Callback<void(ePOINT, int32_t)>& action)
{
    if (!userData_) return;
    for (size_t i = 0; i < rewardData.nPoint.size(); ++i) {
        if (rewardData.nPoint[i] == 0) continue;
        // Receives the amount from the reward, not the new total, and runs before the points are
        // added.
        action(ePOINT(i), rewardData.nPoint[i]);
        AddPoint(userData_->nPoint[i], rewardData.nPoint[i]);
    }
}

void GameData::PetDataUpdate(const _PET_DATA& data)
{
    if (userData_) UpdatePetData(*userData_, data);
}

// ---- Zone

void GameData::SetZoneID(int32_t id)
{
    // Must come before curZoneID_ is overwritten, as it records the zone being left.
    SetPreZoneID(curZoneID_);
    curZoneID_ = id;
    // For an id without a row in the table, ZoneBattleType keeps its previous value.
    if (const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(id))
        ZoneBattleType = zone->dwBattleModeType;
}

void GameData::SetPreZoneID(int32_t id)
{
    const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(id);
    // Other zones are ignored: going from field 101 through two dungeons in a row leaves 101 as
    // the previous zone.
    if (zone && zone->dwZoneType == eZONETYPE::ZONETYPE_FIELD) preZoneID_ = id;
}

bool GameData::bIsPartyDungeon() const { return isForParties(curZoneType); }

// ---- Guild

bool GameData::bIsMunpaMember() const
{
    // A player whose grade is still eMUNPAGRADE_AWAITER has a guild id but does not count as a
    // member.
    return userData_ && userData_->MunpaData.dwMunpaID != 0 && !bIsGuildGrade(eMUNPAGRADE::eMUNPAGRADE_AWAITER);
}

bool GameData::bIsGuildManager() const
{
    return bIsGuildGrade(eMUNPAGRADE::eMUNPAGRADE_MASTER) || bIsGuildGrade(eMUNPAGRADE::eMUNPAGRADE_SENIOR);
}

// Without a player's record, every guild counts as another one.
bool GameData::bIsGuildWatch(uint32_t id) const { return !userData_ || userData_->MunpaData.dwMunpaID != id; }

bool GameData::bIsGuildGrade(eMUNPAGRADE grade) const
{
    return userData_ && userData_->MunpaMemberData.eMunpaGrade == grade;
}

// ---- Events

void GameData::SetEventControl(int32_t id)
{
    eventControl_ = id;
    // The id is kept even if the table has no row for it, so check tblEventControl for null before
    // using it.
    tblEventControl = TableManager::instance()->mTableEventControl.Find(id);
}

void GameData::TestSaleShopInfo(int32_t delay, int32_t seconds)
{
    // Clearing first removes the current sale, which is all that happens if seconds is 0.
    Init(SaleShopInfo);
    if (seconds == 0) return;
    // Measured on the server's clock. A delay of 60 and a duration of 300 start the sale in one
    // minute and end it six minutes from now.
    const DateTime start = GetServerDateTimeNow() + TimeSpan::seconds(delay);
    SaleShopInfo.nSaleID = 1;
    SaleShopInfo.nActive = 1;
    SaleShopInfo.nVersion = 1;
    SetDateTime(SaleShopInfo.dtStartTime, start);
    SetDateTime(SaleShopInfo.dtExpireTime, start + TimeSpan::seconds(seconds));
    SaleShopInfo.m_SaleShop[0] = {.nShopID = 1601, .nSaleValue = 10};
}

// ---- Settings

void GameData::LoadUserSetting()
{
    try {
        const Json json = Json::parse(Settings::text(UserSetting::settingsKey));
        // Valid JSON that is not an object is treated like unreadable text: the handler below
        // keeps the current settings and writes them back.
        if (!json.isObject()) throw JsonError("not an object");
        UserSetting stored;
        forEachField(stored,
                     [](const char*, auto& value) { value = {}; }); // fields that the older client did not know are off
        fromJson(json, stored);
        // Earlier clients used the weakest potion first by default, which lost fights: not the player's choice.
        if (!Settings::has(UserSetting::potionOrderKey)) stored.autoPotionHPType = stored.autoPotionMPType = 1;
        // Assigned only once everything has been read, so an error halfway does not leave a
        // mixture of old and new values.
        userSetting = stored;
    } catch (const JsonError&) {
        SaveUserSetting();
    }
}

void GameData::SaveUserSetting()
{
    Settings::setText(UserSetting::settingsKey, ::toJson(userSetting).text());
    // Only the presence of this key matters to LoadUserSetting(): from now on, the stored potion
    // order counts as the player's choice and is no longer replaced by 1.
    Settings::setText(UserSetting::potionOrderKey, "kept");
    Settings::save();
}

void GameData::StartSetUserSetting()
{
    // A snapshot: later changes to userSetting.quality do not affect usersetQuality until this
    // method runs again.
    usersetQuality = userSetting.quality;
    Renderer::isAntiAliased = usersetQuality >= 2;
    userSetting.UpdateKeepScreenOn();
}

// Requires a record: call it only after SetUserData() has stored one, since null is not checked
// here.
_USER_DATA& user() { return *GameData::Inst()->_UserData; }
