#pragma once

#include "features/social/UIPartyInvite.h"
#include "features/social/UIPartyManagement.h"
#include "features/social/UIPartySearch.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Party window: shows the player's party, the players to invite, or the party search.
class InterParty : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIPartyManagement> _uiPartyManagement;
    Ref<UIPartyInvite> _uiPartyInvite;
    Ref<UIPartySearch> _uiPartySearch;

    void OpenManagementWnd();
    void OpenSearchWnd();
    void OpenInviteWnd();
    void OnCloseWnd() { OnClose(false); }
    void OnClose(bool bBack) override;
    void UpdateLanguage() override;
    /// Updates the members and the players to invite after a change of the party.
    void UpdateData();
    /// Updates the places and abilities of the members.
    void UpdateMembers();

    LAYOUT_FIELDS(uiTitlebar, _uiPartyManagement, _uiPartyInvite, _uiPartySearch)

protected:
    void started() override;
};
