#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/social/UIPlayerData.h"

#include <array>

/// Panel with players that the leader can invite, and the current members.
class UIPartyInvite : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 3> _uiToggle; // zone, friends, guild
    int32_t nTab = 0;
    Ref<Table> _uiTable2; // players to invite
    Ref<Table> _uiTable1; // party members
    Template<UIPlayerData> _uiPlayerData;
    Opt<Label> labelNobody;
    Ref<Button> _btnBack, _btnUpdate;

    /// Opens the panel. `back`: action that returns to the party panel.
    void OnOpen(Action back);
    void OnBackWnd();
    /// Updates the lists of members and of players to invite, if the panel is visible.
    void SetData();
    void UpdateCurrentParty();
    /// Loads the friend list, then requests the players for the current tab.
    void GetFriendsID();

    void OnInviteLocal() { ChangeTab(0); }
    void OnInviteFriend() { ChangeTab(1); }
    void OnInviteGuild() { ChangeTab(2); }

    LAYOUT_FIELDS(_uiToggle, _uiTable2, _uiTable1, _uiPlayerData, labelNobody, _btnBack, _btnUpdate)
    LAYOUT_HANDLERS(On(_uiToggle, OnInviteLocal, OnInviteFriend, OnInviteGuild), On(_btnUpdate, GetFriendsID),
                    On(_btnBack, OnBackWnd))

protected:
    void created() override;
    void Opening() override { SetData(); }

private:
    using UIInternalBase::OnOpen;
    void ChangeTab(int32_t tab);
    void OnUpdate(int32_t tab, std::span<const uint32_t> friends);
    void UpdateEnableInviteData(std::span<const _CREATURE_PC> players);

    std::vector<Ref<UIPlayerData>> _myParty;
    Action _CloseCallback;
};
