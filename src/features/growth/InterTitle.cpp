/*
 * Shows the player's titles and keeps the list, the ability panel and the badges in step with the
 * title records of the user. UpdateData is the common path: opening, repainting and a broadcast of
 * a changed state go through it, and it ends by rebuilding the badges. CheckBadgeTab searches for
 * titles that can be activated, and both the static badge check and the window's own tab badges
 * are built on it.
 */
#include "features/growth/InterTitle.h"
#include "ui/BadgeManager.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/Titles.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterTitle.prefab", InterTitle)
}

void InterTitle::started() { uiTitlebar->SetTitle(TableHelper::GetString(225)); }

void InterTitle::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateData(true);
    uiTitleMain->UpdateFilter(); // titles that can be activated come first
}

void InterTitle::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterTitle::Repaint() { UpdateData(true); }

void InterTitle::EquipTitle(int32_t id) { uiTitleInfo->SetTitle(id); }

void InterTitle::UpdateMyAbilities()
{
    if (IsActive()) uiTitleInfo->UpdateData(false);
}

void InterTitle::UpdateData(bool updateInfo)
{
    uiTitleMain->UpdateData();
    if (updateInfo) uiTitleInfo->UpdateData(true);
    CheckNewContent(false);
}

bool InterTitle::HasTitle(int32_t nItemID)
{
    return std::ranges::any_of(TitlesOf(user()), [&](const _TITLE_DATA& title) {
        const _TABLE_TITLE* const row = TableManager::instance()->mTableTitle.Find(title.nTitleID);
        // dwTitleValue is compared with an item id only for titles obtained from items, so the
        // type is checked first. A title counts in any state except NONE, so one that waits for
        // activation is found too.
        return row && row->dwTitleGetType == +eTITLE_GET_TYPE::eTITLE_GET_TYPE_ITEM && row->dwTitleValue == nItemID &&
               title.eTitleState != eTITLE_STATE::eTITLE_STATE_NONE;
    });
}

// ---- Badges

void InterTitle::CheckBadgeTab(const Callback<void(int32_t, uint32_t)>& callback)
{
    for (const _TITLE_DATA& title : TitlesOf(user())) {
        if (title.eTitleState != eTITLE_STATE::eTITLE_STATE_POSSIBILITY) continue;
        const _TABLE_TITLE* const row = TableManager::instance()->mTableTitle.Find(title.nTitleID);
        if (row && row->dwVisible != 0) callback(row->dwTitleGrade, static_cast<uint32_t>(row->dwID));
    }
}

BADGE(NGType::Title, InterTitle, Start)
void InterTitle::CheckBadgePath(Callback<void(bool)> actionResult)
{
    bool hasNews = false;
    CheckBadgeTab([&](int32_t, uint32_t) { hasNews = true; });
    actionResult(hasNews);
}

void InterTitle::CheckNewContent(bool)
{
    // Starts from no badge and no tab entries. The path badge comes back only from the callback
    // below, so it stays off when no title can be activated.
    ShowBadgePath(false);
    ClearBadgeTabCurData();
    CheckBadgeTab({this, [this](int32_t grade, uint32_t title) {
                       AddBadgeTabCurData(grade, title, nullptr);
                       ShowBadgePath(true);
                   }});
}

// ---- Notifications

RECV(_PACKET_BROADCAST_TITLE_STATE_UPDATE)
{
    for (_TITLE_DATA& title : user().TitleData) {
        // An id of 0 ends the used part of the array.
        if (title.nTitleID == 0) break;
        if (title.nTitleID != data->TitleData.nTitleID) continue;
        title.eTitleState = data->TitleData.eTitleState;
        // Runs after the record has its new state, because the refresh reads the record.
        showOrMark<InterTitle>(NGType::Title, [](InterTitle& titles) { titles.UpdateData(true); });
        break;
    }
    return 0;
}
