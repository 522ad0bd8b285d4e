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

/// Mentoring window for mentors and disciples: search and management.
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

    /// Shows the known members, and requests new ones.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;
    /// Requests the members, and keeps the current tab if it is still allowed.
    void RefreshList(Action actionDone);
    void RefreshSabuList();
    void UpdateData();
    void OnTabTeacherSearch();
    void OnTabTeacherManagement();

    /// Returns the allowed tabs: 1 search, 2 management, 3 both.
    static int32_t EnableTabBit();
    /// Replaces the members, and updates the passive skills that the player has from them.
    static void UpdateMembers(std::span<const _SAJE_MEMBER> members);
    /// Requests the members of the player's mentor group. Keeps the old list on failure. The action runs in both cases.
    static void GetSajeList(Action actionDone = {});
    static void GetSabuList(Action actionDone);
    static void Send_ReqSajeMemberInfo(uint32_t dwSajeID, Callback<void(std::span<const _SAJE_MEMBER>)> actionDone,
                                       Action actionFailed);
    /// Reports whether the player's own mentor group has applicants.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, toggles, uiTeacherSearch, uiTeacherManagement)

protected:
    void created() override;
    void started() override;

private:
    void ShowTab(bool management);
    void UpdateToggles();
};
