/*
 * Runs the friend window and its badge. The set of entries already seen is loaded when the window
 * opens, consulted by IsBadge while it is in use, and saved when it closes. The menu badge doesn't
 * use that set: it asks the server.
 */
#include "features/social/InterFriend.h"

#include "engine/Json.h"
#include "engine/LayoutBuilder.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/BadgeManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterFriend.prefab", InterFriend)
}

void InterFriend::started() { uiTitlebar->SetTitle(TableHelper::GetString(221)); }

/// Opens the window with the cached list of the current tab.
void InterFriend::OnOpen()
{
    badgeFriends = LoadBadgeData();
    uiFriend->deathHistory->OnClose();
    NGUIBehaviour::OnOpen();
    uiFriend->DoneReposition();
    uiFriend->UpdateTab();
}

void InterFriend::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    SaveBadgeData();
    BadgeManager::instance()->CheckBadgePath(NGType::Friend);
}

// An entry is new if its id is missing from the seen list of that tab. A tab beyond the stored
// ones marks nothing.
bool InterFriend::IsBadge(int32_t tab, uint32_t playerid) const
{
    if (tab >= std::ssize(badgeFriends.tab)) return false;
    const auto& seen = badgeFriends.tab[static_cast<size_t>(tab)].data;
    return std::ranges::find(seen, playerid) == seen.end();
}

BADGE(NGType::Friend, InterFriend, Repeat)
void InterFriend::CheckBadgePath(Callback<void(bool)> actionResult)
{
    const auto& own = GameData::Inst()->_UserData;
    if (!own) return;
    const Json body = Json::object({{"playerid", own->dwPlayerID}});
    // The second request is sent only if the first one succeeds with returncode 0; otherwise the
    // badge is already decided, or the check has failed and reports nothing.
    Leaderboard::instance()->Request("checkfriend", body, [actionResult, body](ReturnCode code, const Json& reply) {
        if (code != ReturnCode::OK) return;
        if (reply["returncode"].toInt() != 0) return actionResult(true);
        Leaderboard::instance()->Request("checkfriendmail", body, [actionResult](ReturnCode code, const Json& reply) {
            if (code == ReturnCode::OK) actionResult(reply["returncode"].toInt() != 0);
        });
    });
}
