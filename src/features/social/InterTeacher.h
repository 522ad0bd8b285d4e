#pragma once

#include "engine/Callback.h"
#include "engine/ui/Toggle.h"
#include "features/social/UITeacherManagement.h"
#include "features/social/UITeacherSearch.h"
#include "net/protocol/records/Groups.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

#include <array>
#include <span>
#include <vector>

/// Mentoring window. One tab lists mentors and applicants, the other one the player's mentor group.
class InterTeacher : public NGUIBehaviour
{
public:
    inline static std::vector<_SABU_LIST> SabuList; // mentors that accept disciples; empty before the first reply
    inline static std::array<_SAJE_MEMBER, 5> SajeMembers; // the player's group, with pending requests
    static constexpr std::array TabSabu{1, 3, 3, 2, 2, 2}; // tabs that a mentor can open, by the number of disciples

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 2> toggles;
    Ref<UITeacherSearch> uiTeacherSearch;
    Ref<UITeacherManagement> uiTeacherManagement;

    /// Opens the window with the cached data, and requests current data from the server.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;
    /// Reloads the player's mentor group, and switches the tab if the current one is no longer allowed.
    void RefreshList(Action actionDone);
    void RefreshSabuList();
    void UpdateData();
    void OnTabTeacherSearch();
    void OnTabTeacherManagement();

    /// Returns the allowed tabs: 1 search, 2 management, 3 both.
    static int32_t EnableTabBit();
    /// Replaces the stored members of the player's mentor group, and updates the passive skills that the player has from the
    /// group.
    static void UpdateMembers(std::span<const _SAJE_MEMBER> members);
    /// Requests the members of the player's mentor group, and then runs `actionDone`, also on failure. Keeps the old list if
    /// the request fails.
    static void GetSajeList(Action actionDone = {});
    static void GetSabuList(Action actionDone);
    static void Send_ReqSajeMemberInfo(uint32_t dwSajeID, Callback<void(std::span<const _SAJE_MEMBER>)> actionDone,
                                       Action actionFailed);
    /// Reports whether the player is a mentor with applicants.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, toggles, uiTeacherSearch, uiTeacherManagement)

protected:
    void created() override;
    void started() override;

private:
    void ShowTab(bool management);
    void UpdateToggles();
};
