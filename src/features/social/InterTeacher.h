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

/// Masters and disciples: to find each other, and to be together.
class InterTeacher : public NGUIBehaviour
{
public:
    inline static std::vector<_SABU_LIST> SabuList;        // who takes disciples; empty until the server has said it
    inline static std::array<_SAJE_MEMBER, 5> SajeMembers; // the player's own group, with those who have asked
    static constexpr std::array TabSabu{1, 3, 3, 2, 2, 2}; // what a master may open, by the number of his disciples

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 2> toggles;
    Ref<UITeacherSearch> uiTeacherSearch;
    Ref<UITeacherManagement> uiTeacherManagement;

    /// With what is known, until the answer comes.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;
    /// Asks for the group. The player stays where he is, unless that tab may no longer be open.
    void RefreshList(Action actionDone);
    void RefreshSabuList();
    void UpdateData();
    void OnTabTeacherSearch();
    void OnTabTeacherManagement();

    /// Which tabs may open: 1 the search, 2 the management, 3 both.
    static int32_t EnableTabBit();
    /// Those of nobody, without members. What the player has learned from the former ones goes, too.
    static void UpdateMembers(std::span<const _SAJE_MEMBER> members);
    /// Asks who belongs to the player's masters and disciples. Without an answer, they are who they were.
    static void GetSajeList(Action actionDone = {});
    static void GetSabuList(Action actionDone);
    static void Send_ReqSajeMemberInfo(uint32_t dwSajeID, Callback<void(std::span<const _SAJE_MEMBER>)> actionDone,
                                       Action actionFailed);
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, toggles, uiTeacherSearch, uiTeacherManagement)

protected:
    void created() override;
    void started() override;

private:
    void ShowTab(bool management);
    void UpdateToggles();
};
