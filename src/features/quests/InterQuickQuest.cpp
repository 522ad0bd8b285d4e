/*
 * Switches the quest tracker between its quest, party and damage views, and offers the damage view
 * only while meter packets keep arriving. Code that wants another tab calls OpenTab, which turns
 * on the toggle; SelectTab then stores the index in nTab, and UpdateTab shows the matching view.
 * The packet handlers at the end fill the damage view and restart its time, which updated()
 * checks.
 */
#include "features/quests/InterQuickQuest.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "features/quests/QuestManager.h"
#include "features/quests/TutorialManager.h"
#include "net/protocol/packets/World.h"
#include "packets/News.h"
#include "player/GameData.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterQuickQuest.prefab", InterQuickQuest)

enum : int32_t { Quests, Party, Damage }; // tabs
} // namespace

void InterQuickQuest::created()
{
    tab[Damage]->object()->setActive(false);
    UpdateTab();
}

void InterQuickQuest::UpdateLanguage()
{
    QuestManager::instance()->UpdateLanguage();
    uiQuickQuest->UpdateQuickQuest();
}

void InterQuickQuest::ClearUI()
{
    uiQuickQuest->Clear();
    QuestNewCheck(false);
    PartyNewCheck(false);
    // May itself open the party tab, because isWithFriends_ is still set here. OpenTab(Quests)
    // therefore has to come last.
    CloseQuickDamage();
    isWithFriends_ = false;
    OpenTab(Quests);
}

// ---- Tabs

void InterQuickQuest::SelectTab(int32_t index)
{
    // Ignores a toggle that is off, so that only the one now turned on can change nTab.
    if (!tab.at(index)->value()) return;
    nTab = index;
    if (nTab == Party) PartyNewCheck(false);
    UpdateTab();
}

void InterQuickQuest::UpdateTab()
{
    uiQuickQuest->object()->setActive(nTab == Quests);
    uiQuickParty->object()->setActive(nTab == Party);
    uiQuickDamage->object()->setActive(nTab == Damage);
}

void InterQuickQuest::OpenTab(int32_t index) { tab.at(index)->setValue(true); }

void InterQuickQuest::ShowWhatMatters()
{
    const bool isWithFriends = GameData::Inst()->bIsPartyDungeon();
    // Compares the new state with the stored one while replacing it. The tab changes only on
    // entering or leaving, so repeated calls do not override the player's own choice.
    if (std::exchange(isWithFriends_, isWithFriends) != isWithFriends) OpenTab(isWithFriends ? Party : Quests);
}

/// Shows or hides the badge of the party tab. Does not show it if the party tab or the party window is open.
void InterQuickQuest::PartyNewCheck(bool visible)
{
    partyNew->setActive(visible && nTab != Party && !NGUIManager::instance()->IsLoadedActive(NGType::Party));
}

void InterQuickQuest::ClickParty()
{
    constexpr int32_t party = 2000, asksFirst = 1;
    TutorialManager::CheckTutorialButtonClick(party, asksFirst, nullptr);
}

// ---- Damage meter

void InterQuickQuest::UpdateQuickDamage(const std::array<_DAMAGE_METER, 10>& meters)
{
    ShowDamageTab();
    uiQuickDamage->SetData(meters);
}

void InterQuickQuest::UpdateQuickDamageBoss(const std::array<_BOSS_DAMAGE_DATA, 10>& meters,
                                            const _BOSS_DAMAGE_DATA& own)
{
    ShowDamageTab();
    uiQuickDamage->SetFieldData(meters, own);
}

void InterQuickQuest::ShowDamageTab()
{
    tab[Damage]->object()->setActive(true);
    // Each packet restarts the ten seconds: with packets at 100 and 107, the tab stays until just
    // after 117.
    _fQuickDamageTime = Time::game();
}

void InterQuickQuest::updated()
{
    constexpr double stays = 10;
    if (_fQuickDamageTime > 0 && Time::game() - _fQuickDamageTime > stays) CloseQuickDamage();
}

void InterQuickQuest::CloseQuickDamage()
{
    uiQuickDamage->DestroyActiveChild();
    // Leaves the damage tab before hiding it; otherwise nTab would still point to a tab that the
    // player cannot see.
    if (nTab == Damage) OpenTab(isWithFriends_ ? Party : Quests);
    tab[Damage]->object()->setActive(false);
    _fQuickDamageTime = 0;
}

// ---- Notifications from the server

RECV(_PACKET_BROADCAST_DAMAGE_METER)
{
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest)) quests->UpdateQuickDamage(data->DamageMeter);
    return 0;
}

RECV(_PACKET_SEND_BOSS_DAMAGE_METER)
{
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest))
        quests->UpdateQuickDamageBoss(data->BossDamageMeter, data->MyBossDamageMeter);
    return 0;
}
