#pragma once

#include "features/social/UIPartyInvite.h"
#include "features/social/UIPartyManagement.h"
#include "features/social/UIPartySearch.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The player's party, or the search for one. One of its panels shows at a time.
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
    /// The party has changed.
    void UpdateData();
    /// One of its members is somewhere else now, or stronger.
    void UpdateMembers();

    LAYOUT_FIELDS(uiTitlebar, _uiPartyManagement, _uiPartyInvite, _uiPartySearch)

protected:
    void started() override;
};
