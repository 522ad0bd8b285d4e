/*
 * Keeps the player's mentor group and the list of available mentors in static data, which the
 * window, the badge and the server notifications share. Replies and notifications replace the
 * group through UpdateMembers, which also keeps the player's passive skills in step. EnableTabBit
 * then derives the allowed tabs from the stored group, and the window picks its panel and toggles
 * from that result. The window therefore opens with stored data first and corrects its tab when
 * the reply arrives.
 */
#include "features/social/InterTeacher.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "features/social/InterChattingMini.h"
#include "hud/InterBuff.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/Mentors.h"
#include "player/Passives.h"
#include "player/PlayerAbilityTool.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterTeacher.prefab", InterTeacher)

enum Rights : int32_t { Search = 1, Management = 2 };

// False without a stored master, so it also covers an empty group.
bool ownsGroup()
{
    const _SAJE_MEMBER* const master = GetMaster(InterTeacher::SajeMembers);
    return master && master->SajeData.dwPlayerID == user().dwPlayerID;
}

// The lists are static and outlive the window; without this, the next character would start with
// the group of the last one.
ON_CHARACTER_LEFT
{
    InterTeacher::SabuList.clear();
    InterTeacher::SajeMembers = {};
}
} // namespace

// ---- Data

void InterTeacher::UpdateMembers(std::span<const _SAJE_MEMBER> members)
{
    // Looks the player up anew on each call, because the array is replaced between the two uses.
    // Without a user record the members are still stored, but no passives change.
    const auto& user = GameData::Inst()->_UserData;
    const auto own = [&] { return user ? FindPlayerID(SajeMembers, user->dwPlayerID) : nullptr; };
    // Must run before the array is cleared, since `before` points into it and holds the passives
    // to remove.
    if (const _SAJE_MEMBER* const before = own()) DelPassive(*user, before->PassiveData);
    SajeMembers = {};
    // Copies at most five members and leaves unused places empty. `members` must not refer to
    // SajeMembers itself, which has just been cleared.
    std::ranges::copy(members.first(std::min(members.size(), SajeMembers.size())), SajeMembers.begin());
    if (const _SAJE_MEMBER* const now = own()) AddPassive(*user, now->PassiveData);
    PlayerAbilityTool::playerAbilityInfo.UpdateSajeAbility();
    if (const auto buffs = window<InterBuff>(NGType::Buff)) buffs->SetData();
}

void InterTeacher::GetSajeList(Action actionDone)
{
    const uint32_t id = user().SajeData.dwSajeID;
    const auto answered = [actionDone](std::span<const _SAJE_MEMBER> members) {
        UpdateMembers(members);
        actionDone();
    };
    // Id 0 means no group: the stored members are cleared without a request, and `actionDone` runs
    // before this method returns. On a failed request `actionDone` runs alone, so the old members
    // stay.
    if (id == 0)
        answered({});
    else
        Send_ReqSajeMemberInfo(id, answered, actionDone);
}

void InterTeacher::Send_ReqSajeMemberInfo(uint32_t dwSajeID, Callback<void(std::span<const _SAJE_MEMBER>)> actionDone,
                                          Action actionFailed)
{
    const auto answered = [actionDone, actionFailed](const Held<_PACKET_RESPONSE_SAJE_MEMBER_INFO>& reply) {
        // Only a positive return code counts as success; 0 is a failure too.
        if (reply->nReturnCode > 0)
            actionDone(reply->SajeInfo.SajeMember);
        else
            actionFailed();
        return reply->nReturnCode;
    };
    packets().Send_ReqSajeMemberInfo(answered, dwSajeID);
}

void InterTeacher::GetSabuList(Action actionDone)
{
    packets().Send_ReqSabuList([actionDone](const Held<_PACKET_RESPONSE_SABU_LIST>& reply) {
        // A failed request keeps the previous list, but `actionDone` runs in both cases.
        if (reply->nReturnCode > 0) SabuList.assign(reply->SabuList.begin(), reply->SabuList.end());
        actionDone();
        return reply->nReturnCode;
    });
}

// The result always has at least one bit, so a player without the management tab can open the
// search.
int32_t InterTeacher::EnableTabBit()
{
    const _SAJE_MEMBER* const own = FindPlayerID(SajeMembers, user().dwPlayerID);
    if (!own || !IsSabuSaje(*own)) return Search;
    if (own->SajeData.eMemberState == eSAJEMEMBERSTATE::SAJEMEMBERSTATE_JEJA) return Management;
    // Examples: a mentor without disciples gets 1 (search), with two gets 3 (both), and with three
    // gets 2 (management).
    return TabSabu.at(static_cast<size_t>(GetJejaCount(SajeMembers)));
}

BADGE(NGType::Teacher, InterTeacher, Repeat)
void InterTeacher::CheckBadgePath(Callback<void(bool)> actionResult)
{
    const auto& user = GameData::Inst()->_UserData;
    // Uses only stored data and sends no request. Without a user record the callback does not run.
    if (user) actionResult(user->SajeData.dwSajeID != 0 && ownsGroup() && IsInvite(SajeMembers));
}

// ---- Window

void InterTeacher::created()
{
    toggles[0]->onClick.add({this, &InterTeacher::OnTabTeacherSearch});
    toggles[1]->onClick.add({this, &InterTeacher::OnTabTeacherManagement});
}

void InterTeacher::started() { uiTitlebar->SetTitle(TableHelper::GetString(591)); }

void InterTeacher::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Prefers the management tab, also when both tabs are allowed.
    ShowTab(EnableTabBit() & Management);
    CheckNewContent(false);
    RefreshList({});
}

void InterTeacher::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    checkBadge(NGType::Teacher);
}

void InterTeacher::CheckNewContent(bool)
{
    // Cleared first, so that repeated calls don't add up and the mark goes away once there are no
    // applicants.
    ClearBadgeTabCurData();
    if (ownsGroup() && IsInvite(SajeMembers)) AddBadgeTabCurData(0, 1, nullptr);
}

void InterTeacher::RefreshList(Action actionDone)
{
    GetSajeList({this, [this, actionDone] {
                     actionDone();
                     const int32_t rights = EnableTabBit();
                     const bool management = uiTeacherManagement->object()->isActive();
                     // Keeps the visible tab if its bit is allowed, else takes the other one.
                     // Example: with management visible and rights 1, 1 & 2 is 0, so the search is
                     // shown.
                     ShowTab(rights & (management ? Management : Search) ? management : !management);
                     // With management allowed, the mentor list isn't reloaded here;
                     // OnTabTeacherSearch() loads it when it is needed and still empty.
                     if (!(rights & Management)) RefreshSabuList();
                 }});
}

void InterTeacher::RefreshSabuList()
{
    GetSabuList({this, [this] { uiTeacherSearch->UpdateData(); }});
}

void InterTeacher::UpdateData()
{
    // Redraws the visible panel from stored data. If the player has just lost the management tab,
    // the search replaces it.
    if (!uiTeacherManagement->object()->isActive())
        uiTeacherSearch->UpdateData();
    else if (EnableTabBit() & Management)
        uiTeacherManagement->UpdateData();
    else
        OnTabTeacherSearch();
    UpdateToggles();
    CheckNewContent(false);
}

void InterTeacher::OnTabTeacherSearch()
{
    // The tap may have changed the toggles, so they are set back to match the panel that is still
    // visible.
    if (!(EnableTabBit() & Search)) return UpdateToggles();
    ShowTab(false);
    if (SabuList.empty()) RefreshSabuList();
}

void InterTeacher::OnTabTeacherManagement()
{
    if (!(EnableTabBit() & Management)) return UpdateToggles();
    ShowTab(true);
}

void InterTeacher::ShowTab(bool management)
{
    if (management) {
        uiTeacherSearch->OnClose();
        uiTeacherManagement->OnOpen();
    } else {
        uiTeacherManagement->OnClose();
        uiTeacherSearch->OnOpen();
    }
    UpdateToggles();
}

/// Selects the toggle of the visible panel, and disables the other toggle if its tab is not allowed.
void InterTeacher::UpdateToggles()
{
    const bool management = uiTeacherManagement->object()->isActive();
    const int32_t rights = EnableTabBit();
    toggles[0]->setWithoutNotice(!management);
    toggles[1]->setWithoutNotice(management);
    // The toggle of the visible panel stays enabled even if its right is gone, until the tab is
    // switched.
    toggles[0]->setEnabled(!management || rights & Search);
    toggles[1]->setEnabled(management || rights & Management);
}

// ---- Notifications from the server

RECV(_PACKET_BROADCAST_SAJE_UPDATE, News::FromLogin)
{
    // UpdateMembers() can adjust the passives only on an existing user record, so the work goes
    // through this call.
    PacketDispatcher::whenUserRecordIsHere([data](_USER_DATA& user) {
        InterTeacher::UpdateMembers(data->SajeInfo.SajeMember);
        if (const _SAJE_MEMBER* own = FindPlayerID(InterTeacher::SajeMembers, user.dwPlayerID)) {
            user.SajeData.dwSajeID = own->SajeData.dwSajeID;
            user.SajeData.nFeel = own->SajeData.nFeel;
        } else {
            // The player is not in the received group, so the record must no longer name one;
            // GetSajeList() reads its id from there.
            user.SajeData = {};
        }
        showOrMark<InterTeacher>(NGType::Teacher, [](InterTeacher& teacher) { teacher.UpdateData(); });
    });
    return 0;
}

RECV(_PACKET_BROADCAST_SAJEMEMBER_UPDATE, News::FromLogin)
{
    std::string text = GameData::ToJson(*data);
    // Puts each object on its own line. For a match at 10, the break goes in at 12 and the search
    // resumes at 15, just behind the next opening brace.
    for (size_t at = 0; (at = text.find("},{", at)) != std::string::npos; at += 5) text.insert(at + 2, "\r\n");
    Log::information(text);
    return 0;
}

RECV(_PACKET_BROADCAST_JEJA_REFUSED)
{
    const _SAJE_MEMBER* const master = GetMaster(InterTeacher::SajeMembers);
    const _SAJE_MEMBER* const own = FindPlayerID(InterTeacher::SajeMembers, user().dwPlayerID);
    if (master && own) {
        // The state and the mentor's name must be read before UpdateMembers({}) below, because
        // both pointers refer to the array that it clears.
        const bool wasDisciple = own->SajeData.eMemberState == eSAJEMEMBERSTATE::SAJEMEMBERSTATE_JEJA;
        const std::string text = Localization::text(wasDisciple ? "InterTeacher.Dismissed" : "InterTeacher.Refused");
        InterChattingMini::AddNotice(StringMng::Format(text, master->SajeData.szNickName));
    }
    user().SajeData = {};
    // Also removes the passives that the player had from the group.
    InterTeacher::UpdateMembers({});
    // With the group cleared, only the search tab is allowed, so this call is sure to show it.
    if (const auto teacher = shownWindow<InterTeacher>(NGType::Teacher)) teacher->OnTabTeacherSearch();
    GameData::Send_ReqMyPcInfo();
    return 0;
}
