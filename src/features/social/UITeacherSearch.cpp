/*
 * Lists mentors to choose from and the requests a mentor has received, and lets the player
 * register as a mentor, withdraw or change visibility. UpdateData picks matching entries from
 * InterTeacher's shared SajeMembers and SabuList, and the reuse containers fetch them row by row
 * through the OnResetData methods. Requests change the user's SajeData, after which the window is
 * asked to refresh. Callbacks that may outlive this panel hold the InterTeacher window instead and
 * test it before use.
 */
#include "features/social/UITeacherSearch.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/social/InterTeacher.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Mentors.h"
#include "player/User.h"
#include "ui/InterWait.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UITeacherSearch.json", UITeacherSearch)

constexpr float timeToList = 3; // seconds until the server lists a new mentor

void resize(const Ref<UIReuseContainer>& list, size_t count, const Ref<Label>& labelNoHave)
{
    list->Clear();
    list->Resize(1, static_cast<int32_t>(count), false);
    UICommon::Show(labelNoHave, count == 0);
}
} // namespace

void UITeacherSearch::created()
{
    uiReuseContainer1->onResetData = {this, &UITeacherSearch::OnResetData1};
    uiReuseContainer2->onResetData = {this, &UITeacherSearch::OnResetData2};
    ReloadOnRefusal::loadWhenRefused(this, &UITeacherSearch::OnButtonRefresh);
    UICommon::Show(labelNoHave1, false);
    UICommon::Show(labelNoHave2, false);
}

void UITeacherSearch::OnOpen()
{
    UIInternalBase::OnOpen();
    UpdateData();
}

// ---- Lists

void UITeacherSearch::UpdateData()
{
    const auto& members = InterTeacher::SajeMembers;
    const auto& masters = InterTeacher::SabuList;
    const _SAJE_MEMBER* const master = GetMaster(members);
    const uint32_t group = user().SajeData.dwSajeID;
    // Both lists store positions in InterTeacher's vectors, not copies. After either vector
    // changes, UpdateData must run before rows are drawn, or a position could name a different
    // entry or lie beyond the end.
    listSaje.clear();
    // Open requests are listed only if the player is the group's mentor; a disciple sees an empty
    // list.
    if (master && master->SajeData.dwPlayerID == user().dwPlayerID)
        for (size_t i = 0; i < members.size(); ++i)
            if (IsInvite(members[i])) listSaje.push_back(i);
    listSabu.clear();
    for (size_t i = 0; i < masters.size(); ++i) {
        if (masters[i].dwPlayerID == 0) continue;
        // Without a group, the player sees each mentor of the own faction. Within group 12, only
        // the first mentor entry with that group ID is taken, because the last condition requires
        // a list that is still empty.
        if (group == 0 ? masters[i].nFaction == +user().eFaction : masters[i].dwSajeID == group && listSabu.empty())
            listSabu.push_back(i);
    }
    resize(uiReuseContainer1, listSaje.size(), labelNoHave1);
    resize(uiReuseContainer2, listSabu.size(), labelNoHave2);
    // Must follow resize, which has just shown the label because the list has no rows.
    if (masters.empty()) UICommon::Show(labelNoHave2, false); // no reply yet
    UpdateButtonRegister();
}

void UITeacherSearch::OnResetData1(int32_t index, const Ref<GameObject>& row)
{
    // The container may ask for a row beyond the list; such a row is left as it is.
    if (const auto item = row->get<TeacherItemSearch>(); item && static_cast<size_t>(index) < listSaje.size())
        item->SetSaje(InterTeacher::SajeMembers.at(listSaje[static_cast<size_t>(index)]));
}

void UITeacherSearch::OnResetData2(int32_t index, const Ref<GameObject>& row)
{
    if (const auto item = row->get<TeacherItemSearch>(); item && static_cast<size_t>(index) < listSabu.size())
        item->SetSabu(InterTeacher::SabuList.at(listSabu[static_cast<size_t>(index)]));
}

void UITeacherSearch::OnButtonRefresh()
{
    if (const auto window = baseNGUI.as<InterTeacher>()) window->RefreshSabuList();
}

// ---- Becoming a mentor

void UITeacherSearch::UpdateButtonRegister()
{
    constexpr int32_t mostDisciples = 3;
    const auto& members = InterTeacher::SajeMembers;
    const _SAJE_MEMBER* const own = FindPlayerID(members, user().dwPlayerID);
    const bool isMaster = own && own->SajeData.eMemberState == eSAJEMEMBERSTATE::SAJEMEMBERSTATE_MASTER;
    // The displayed number is capped, so a count of 4 still reads as 3 of 3.
    const int32_t disciples = std::min(GetJejaCount(members), mostDisciples);
    // Refreshing and registering are offered only to a player who does not appear in the member
    // list.
    UICommon::Show(uiButtonRefresh, !own);
    UICommon::Show(uiButtonRegister, !own);
    UICommon::SetEnable(uiButtonRegister, user().nPoint[+ePOINT::GRADE] >= +eGRADE::GRADE_4);
    UICommon::Show(labelFollower, isMaster);
    labelFollower->setText(StringMng::Format(Localization::text("InterTeacher.Disciples"), disciples, mostDisciples));
    UICommon::Show(uiButtonRegisterCancel, isMaster);
    // Withdrawing is possible only while the group has a single member, the mentor. With one
    // disciple the count is 2 and the button is disabled.
    UICommon::SetEnable(uiButtonRegisterCancel, GetCount(members) == 1);
    // A mentor without disciples sees this part only while not listed. With at least one disciple
    // it is shown in both states, so that the listing can also be switched.
    goVisible->setActive(isMaster && (disciples > 0 || user().SajeData.nVisible != 1));
    UpdateVisible();
}

void UITeacherSearch::UpdateVisible()
{
    UICommon::Show(uiButtonVisible, user().SajeData.nVisible != 1);
    UICommon::Show(uiButtonVisibleCancel, user().SajeData.nVisible == 1);
}

/// Registers the player as a mentor. A few seconds later, adds the player to the list of available mentors, even if the window
/// has been closed.
void UITeacherSearch::OnButtonRegister()
{
    const auto list = [window = baseNGUI.as<InterTeacher>(), id = user().dwPlayerID] {
        const auto& user = GameData::Inst()->_UserData;
        // During the delay the player may have logged out or changed the account. The ID captured
        // at registration keeps the request from being sent for someone else.
        if (!user || user->dwPlayerID != id) return;
        Send_ReqSabuListVisible([window] {
            if (window && window->IsActive()) window->RefreshSabuList();
        });
    };
    Send_ReqRegistSabu([window = baseNGUI.as<InterTeacher>(), list] {
        // The wait display lasts as long as the delay before the listing request. The member list
        // is refreshed at once, without waiting for the listing.
        InterWait::Show(true, timeToList);
        if (window) window->RefreshList({});
        CoroutineAgent::DelaySecondsRoutine(list, timeToList);
    });
}

void UITeacherSearch::OnButtonRegisterCancel()
{
    Send_ReqUnregistSabu([window = baseNGUI.as<InterTeacher>()] {
        // The local group data is cleared before the refresh, so the window does not work with the
        // group that was just left.
        user().SajeData = {};
        InterTeacher::UpdateMembers({});
        if (window) window->RefreshList({});
    });
}

void UITeacherSearch::OnButtonSabuVisible()
{
    Send_ReqSabuListVisible({this, [this] {
                                 // The reply has already updated nVisible, so this swaps the two
                                 // buttons. The one that has just appeared is then disabled for a
                                 // moment, which prevents an immediate switch back.
                                 UpdateVisible();
                                 const bool isVisible = user().SajeData.nVisible == 1;
                                 UICommon::DisableTimer(isVisible ? uiButtonVisibleCancel : uiButtonVisible, 3);
                             }});
}

void UITeacherSearch::Send_ReqRegistSabu(Action done)
{
    packets().Send_ReqRegistSabu(covered([done](const auto&) { done(); }));
}

void UITeacherSearch::Send_ReqUnregistSabu(Action done)
{
    packets().Send_ReqUnregistSabu(covered([done](const auto&) { done(); }));
}

void UITeacherSearch::Send_ReqSabuListVisible(Action done)
{
    const auto answered = [done](const Held<_PACKET_RESPONSE_SABU_LIST_VISIBLE>& reply) {
        // The request carries only the group ID, not the wanted state, so the new visibility is
        // known only from the reply. On failure the old data stays, and done still runs and shows
        // the unchanged state.
        if (reply->nReturnCode > 0) user().SajeData = reply->Saje;
        done();
        return reply->nReturnCode;
    };
    packets().Send_ReqSabuListVisible(answered, user().SajeData.dwSajeID);
}
