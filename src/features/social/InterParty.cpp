/*
 * Switches one window between three panels: the party, the search and the invitations. Each Open
 * method opens the window, closes the other two panels and then opens its own, so a new panel must
 * be added to all of them and to OnClose().
 */
#include "features/social/InterParty.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/InterQuickQuest.h"
#include "features/social/PartyManager.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterParty.prefab", InterParty)
}

void InterParty::started() { UpdateLanguage(); }
// Also called by started(), so the title is set in one place at the start and after a change of
// language.
void InterParty::UpdateLanguage() { uiTitlebar->SetTitle(TableHelper::GetString(752)); }

void InterParty::OpenManagementWnd()
{
    OnOpen();
    _uiPartyInvite->OnClose();
    _uiPartySearch->OnClose();
    _uiPartyManagement->OnOpen();
    if (const auto tracker = NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, false))
        tracker->PartyNewCheck(false);
}

void InterParty::OpenSearchWnd()
{
    OnOpen();
    _uiPartyManagement->OnClose();
    _uiPartyInvite->OnClose();
    _uiPartySearch->OnOpen(); // searches the current zone
}

void InterParty::OpenInviteWnd()
{
    OnOpen();
    _uiPartyManagement->OnClose();
    _uiPartySearch->OnClose();
    // The callback is the way back: it leads from the invitations to the party panel.
    _uiPartyInvite->OnOpen({this, &InterParty::OpenManagementWnd});
}

/// Closes the window. If `bBack` is true and the invitation panel is open, returns to the party panel instead.
void InterParty::OnClose(bool bBack)
{
    // Going back leaves only the panel, so the window itself stays open. OnCloseWnd() passes false
    // and skips this step.
    if (bBack && IsOpened() && _uiPartyInvite->object()->isActive()) return _uiPartyInvite->OnBackWnd();
    NGUIBehaviour::OnClose(bBack);
    _uiPartyInvite->OnClose();
    _uiPartySearch->OnClose();
    _uiPartyManagement->OnClose();
}

void InterParty::UpdateMembers()
{
    // Refreshes only active panels, unlike UpdateData(), which passes the change on to hidden ones
    // too.
    if (_uiPartyInvite->object()->isActive()) _uiPartyInvite->UpdateCurrentParty();
    if (_uiPartyManagement->object()->isActive()) _uiPartyManagement->ShowMembers();
}

void InterParty::UpdateData()
{
    if (_uiPartyInvite->object()->isActive() && !PartyManager::instance()->IsLeader()) _uiPartyInvite->OnBackWnd();
    _uiPartyInvite->SetData();
    _uiPartyManagement->UpdateData();
}
