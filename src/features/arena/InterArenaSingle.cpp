/*
 * Fills the panels of the single arena window from the data that ArenaManager holds, each time the
 * window opens, and then works out the badge again. The badge rests on one comparison of
 * challenges made with free challenges.
 */
#include "features/arena/InterArenaSingle.h"

#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaList.h"
#include "tables/TableHelper.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterArenaSingle.prefab", InterArenaSingle)
}

void InterArenaSingle::started()
{
    constexpr uint32_t singleArena = 356;
    uiTitlebar->SetTitle(TableHelper::GetString(singleArena));
}

void InterArenaSingle::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateData();
}

void InterArenaSingle::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterArenaSingle::UpdateData()
{
    uiArenaUserInfo->SetData(ArenaManager::ArenaSingleData());
    uiArenaTabList->SetData();
    uiArenaTabRanking->SetData();
    uiArenaTabLog->SetData();
    CheckNewContent(false);
}

void InterArenaSingle::CheckNewContent(bool)
{
    ShowBadgePath(false);
    ClearBadgeTabCurData();
    CheckBadgeTab([this](int32_t tab, uint32_t data) {
        AddBadgeTabCurData(tab, data, {});
        ShowBadgePath(true);
    });
    // The menu's badge depends on the same check, so it is refreshed too. This cannot loop, as the
    // menu calls back only the static CheckBadgeTab.
    if (const auto list = window<InterArenaList>(NGType::ArenaList)) list->CheckNewContent(false);
}

void InterArenaSingle::CheckBadgeTab(const Callback<void(int32_t, uint32_t)>& actionTab)
{
    // A count equal to freeChallenges already gives no badge.
    if (ArenaManager::ArenaSingleData().nChallengeCount < UIArenaTabList::freeChallenges) actionTab(1, 1);
}
