/*
 * Handles the social menu: each button logs an analytics event and opens its window, and the
 * friend button also reports the tap to the tutorial.
 */
#include "features/social/InterFriendList.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/TutorialManager.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterFriendList.prefab", InterFriendList)
}

void InterFriendList::started() { uiTitlebar->SetTitle(TableHelper::GetString(590)); }

void InterFriendList::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterFriendList::OnFriend()
{
    Analytics::LogEvent("friend");
    open(NGType::Friend);
    // Comes after open(), so the friend window has already been requested when the tutorial
    // handles the tap.
    TutorialManager::CheckTutorialButtonClick(2100, 1, nullptr);
}

void InterFriendList::OnTeacher()
{
    Analytics::LogEvent("teacher");
    open(NGType::Teacher);
}

void InterFriendList::OnCouple()
{
    Analytics::LogEvent("couple");
    open(NGType::Couple);
}
