/*
 * Runs the mail window around the list in UIMail, which is reloaded on each opening and after a
 * rejoin while the window is active. Seen mail is loaded before the window opens and saved after
 * it closes, and closing also triggers a new check of the menu badge.
 */
#include "features/social/InterMail.h"

#include "engine/LayoutBuilder.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/BadgeItem.h"
#include "ui/BadgeManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterMail.prefab", InterMail)
}

void InterMail::created()
{
    // The badge stores which mail the player has seen, and marks the list items of new mail.
    const auto badge = GameObject::create("badge", object())->add<BadgeItem>();
    badge->badgeType = BadgeItem::BadgeType::SaveTab;
    AddBadgeItem(badge, UIMail::tab);
}

void InterMail::started() { uiTitlebar->SetTitle(TableHelper::GetString(205)); }

void InterMail::OnOpen()
{
    LoadBadgeData();
    NGUIBehaviour::OnOpen();
    UIMail::UpdateMail();
}

void InterMail::Rejoined()
{
    // A closed window needs no update here, because OnOpen() requests the mail anyway.
    if (IsActive()) UIMail::UpdateMail();
}

void InterMail::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    SaveBadgeData();
    BadgeManager::instance()->CheckBadgePath(NGType::Mail);
}

BADGE(NGType::Mail, InterMail, Repeat)
void InterMail::CheckBadgePath(Callback<void(bool)> actionResult)
{
    const auto& user = GameData::Inst()->_UserData;
    if (!user) return;
    const Json body = Json::object({{"playerid", user->dwPlayerID}});
    Leaderboard::instance()->Request("checkmail", body, [actionResult](ReturnCode code, const Json& reply) {
        // Only returncode 1 turns the badge on; other codes of a successful request turn it off.
        if (code == ReturnCode::OK) actionResult(reply["returncode"].toInt() == 1);
    });
}
