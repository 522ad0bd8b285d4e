/*
 * Maintains the player's social lists, play time and automatic play settings. StartCoroutines
 * clears the previous session with Forget and starts two tasks, one requesting the lists and one
 * counting seconds. Replies fill listMunpaEnemy and listFriend, which the lookup methods search.
 * The automatic play entries are independent of this: they are loaded from the settings, found by
 * player id and dungeon group, and saved after a change.
 */
#include "engine/Json.h"
#include "engine/Settings.h"
#include "features/social/FriendItem.h"
#include "features/social/UIFriend.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"

// Friends, enemies of the guild, play time, and the setting of automatic play for each dungeon.

namespace
{
constexpr const char* dungeonAutoKey = "DungeonAutoKey"; // settings key
constexpr float secondsBetweenRefreshes = 300;

/// Returns the key for the automatic play setting of the current dungeon. The difficulties of a dungeon can share a key.
/// Returns 0 for zones whose setting is not saved.
int32_t dungeonGroup()
{
    const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(GameData::Inst()->curZoneID);
    if (!zone) return 0;
    // Boss zones use their own id, others their group: zones 301 and 302 in group 30 share the key
    // 30. A negative value becomes 0 and is thus not saved.
    return std::max(0, isForBosses(zone->dwZoneType) ? zone->dwID : zone->dw_Group);
}

ON_CHARACTER_LEFT
{
    if (const auto entities = EntityMgr::Get()) entities->Forget();
}
} // namespace

// ---- Enemies of the guild, and friends

bool EntityMgr::IsInMunpaEnemyList(uint32_t playerid) const
{
    const auto& own = GameData::Inst()->_UserData;
    // The guild is checked here too, because the list keeps its entries when the player leaves the
    // guild during a session.
    return own && own->MunpaData.dwMunpaID != 0 && std::ranges::count(listMunpaEnemy, playerid) > 0;
}

void EntityMgr::UpdateMunpaEnemyList()
{
    const auto& own = GameData::Inst()->_UserData;
    if (!own || own->MunpaData.dwMunpaID == 0) return;
    const auto onReply = [this](ReturnCode code, const Json& reply) {
        // A failed request leaves the previous list in force.
        if (code != ReturnCode::OK) return;
        listMunpaEnemy.clear();
        for (const Json& player : reply["returncode"]["players"].items())
            listMunpaEnemy.push_back(static_cast<uint32_t>(player["playerid"].toInt()));
    };
    constexpr int32_t isWanted = 1;
    Leaderboard::instance()->Request("munpawantedplayers",
                                     Json::object({{"munpaid", own->MunpaData.dwMunpaID}, {"state", isWanted}}),
                                     {this, onReply});
}

bool EntityMgr::IsInFriendList(uint32_t playerid) const { return std::ranges::count(listFriend, playerid) > 0; }

void EntityMgr::UpdateFriendList(Callback<void(const std::vector<uint32_t>&)> retData)
{
    const auto& own = GameData::Inst()->_UserData;
    // The caller gets an answer even without a request: the list as it stands.
    if (!own) return retData(listFriend);
    static int32_t last = 0; // only the reply to the last request counts
    const auto onReply = [this, retData, request = ++last](ReturnCode code, const Json& reply) {
        // If request 2 is sent before reply 1 arrives, reply 1 finds last at 2 and is ignored. The
        // list is also left alone while FriendItem has a request of its own running.
        const bool counts = request == last && !FriendItem::IsRequesting();
        if (counts && code == ReturnCode::OK && reply["friends"].isArray()) {
            // Must come first, as the loop below copies the ids from the rows of UIFriend.
            UIFriend::TakeFriends(reply);
            listFriend.clear();
            for (const auto& row : UIFriend::listFriends[0]) listFriend.push_back(row->playerid);
        }
        // Runs for ignored and failed replies as well, so a waiting caller is not left without an
        // answer.
        retData(listFriend);
    };
    Leaderboard::instance()->Request("loadfriend", Json::object({{"playerid", own->dwPlayerID}}), {this, onReply});
}

// ---- Session

void EntityMgr::Forget()
{
    listRefresh_.stop();
    playTime_.stop();
    listFriend.clear();
    listMunpaEnemy.clear();
    _partyMemberPos.clear();
    _guildMemberPos.clear();
}

void EntityMgr::StartCoroutines()
{
    // Also stops the tasks of an earlier call; otherwise play time would be counted twice.
    Forget();
    listRefresh_ = startTask([this]() -> Task {
        for (;;) {
            // Both lists are requested at once, and again after each pause.
            UpdateMunpaEnemyList();
            UpdateFriendList();
            co_await Seconds(secondsBetweenRefreshes);
        }
    });
    playTime_ = startTask([]() -> Task {
        for (;;) {
            co_await RealSeconds(1);
            if (const auto& own = GameData::Inst()->_UserData) ++own->nPoint[+ePOINT::PLAYTIME];
        }
    });
}

void EntityMgr::DayCCheck()
{
    if (!GameData::Inst()->_UserData) return; // server time is unknown
    const int32_t today = GameData::Inst()->GetServerDateTimeNow().day();
    const int32_t before = std::exchange(_nDay, today);
    // Day 0 means that no day has been seen yet, so the first call only records it. Comparing for
    // inequality also catches the change from 31 to 1.
    if (before != 0 && before != today) packets().Send_ReqRefresh();
}

// ---- Automatic play

void EntityMgr::LoadDungeonAutoKey()
{
    try {
        _dungeonAutoKeyList = fromJson<std::vector<autokey>>(Json::parse(Settings::text(dungeonAutoKey)));
    } catch (const JsonError&) { // no settings yet
        // Writes the list in memory, so the next start finds valid text. Unreadable settings are
        // replaced in the same way.
        SaveDungeonAutoKey();
    }
}

void EntityMgr::SaveDungeonAutoKey() const
{
    Settings::setText(dungeonAutoKey, toJson(_dungeonAutoKeyList).text());
    Settings::save();
}

// Returns null if the player has no entry for the group. The pointer leads into the vector, so
// adding an entry can invalidate it.
EntityMgr::autokey* EntityMgr::FindDungeonAutoKey(int32_t group)
{
    const uint32_t own = user().dwPlayerID;
    const auto found = std::ranges::find_if(
        _dungeonAutoKeyList, [&](const autokey& key) { return key._PlayerID == own && key._ID == group; });
    return found == _dungeonAutoKeyList.end() ? nullptr : &*found;
}

void EntityMgr::GetDungeonAutoKey()
{
    const int32_t group = dungeonGroup();
    // Such zones leave automatic play as it is.
    if (group == 0) return;
    const autokey* key = FindDungeonAutoKey(group);
    const bool hasFoes = GameData::Inst()->curZoneType != eZONETYPE::ZONETYPE_COLLECT_DUNGEON; // gathering: few enemies
    // Without a saved choice, automatic play starts switched on, except in gathering dungeons.
    EntityMyself::SetAuto(key ? key->_Value : hasFoes);
}

void EntityMgr::SetDungeonAutoKey(bool value)
{
    const int32_t group = dungeonGroup();
    if (group == 0) return;
    // Changing an existing entry in place keeps one per player and group.
    if (autokey* key = FindDungeonAutoKey(group))
        key->_Value = value;
    else
        _dungeonAutoKeyList.push_back({user().dwPlayerID, group, value});
    SaveDungeonAutoKey();
}
