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
    /// Updates the window after a change of the party. Closes the invitation panel if the player is not the leader.
    void UpdateData();
    /// Updates the displayed data of the party members, such as their levels.
    void UpdateMembers();

    LAYOUT_FIELDS(uiTitlebar, _uiPartyManagement, _uiPartyInvite, _uiPartySearch)

protected:
    void started() override;
};
