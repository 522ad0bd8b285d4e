/*
 * Shows a mentor or an applicant in a list item and sends the requests behind its buttons.
 * SetSabu() and SetSaje() store the record, fill the item through SetPlayer() and then show the
 * buttons that fit. The button handlers take their ids from the stored record. When a reply
 * arrives, the visible mentoring window is updated as a whole, because it outlasts the single
 * item.
 */
#include "features/social/TeacherItemSearch.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Task.h"
#include "features/social/InterTeacher.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Mentors.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/TeacherItemSearch.json", TeacherItemSearch)

/// Updates the whole search tab of the mentoring window, if the window is visible. When a reply arrives, the list item of the
/// request may be reused or gone.
void updateSearch()
{
    if (const auto window = shownWindow<InterTeacher>(NGType::Teacher)) window->uiTeacherSearch->UpdateData();
}

/// Opens the management tab after the player has accepted a disciple. Waits until EnableTabBit() allows this tab, because the
/// notification about the new disciple arrives after the server's reply.
Task showGroup(Ref<InterTeacher> window)
{
    constexpr int32_t management = 2;
    // The constant is a bit mask: 3 contains the bit and ends the wait, while 1 or 4 does not.
    co_await Until([] { return (InterTeacher::EnableTabBit() & management) != 0; });
    GameData::Send_ReqMyPcInfo();
    window->OnTabTeacherManagement();
}
} // namespace

// ---- Contents

void TeacherItemSearch::Clear()
{
    sprite->setSpriteName("0");
    spriteFaction->setSpriteName("0");
    // The common type lets the optional grade label share the loop, and the null test skips it in
    // layouts without one.
    for (const auto& label : {Ref<Label>(labelName), Ref<Label>(labelLevel), Ref<Label>(labelGrade)})
        if (label) label->setText("");
    for (const auto& button : {uiButtonAccept, uiButtonReject, uiButtonRequest, uiButtonCancel})
        UICommon::Show(button, false);
}

void TeacherItemSearch::SetPlayer(int32_t gender, int32_t job, int32_t level, const UserText& name)
{
    // Hides all buttons, so callers must show theirs after this call. Otherwise a reused item
    // would lose them again or keep those of its previous player.
    Clear();
    AtlasLink::UISprite(sprite, GameData::GetClassIcon(static_cast<eGENDER>(gender), static_cast<eCLASS>(job)));
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), level));
    labelName->setText(name);
}

void TeacherItemSearch::SetSaje(const _SAJE_MEMBER& member)
{
    sajeData = member;
    const _SAJE_DATA& data = member.SajeData;
    SetPlayer(data.nGender, data.nJob, data.nLevel, data.szNickName);
    UICommon::Show(uiButtonAccept, true);
    UICommon::Show(uiButtonReject, true);
}

void TeacherItemSearch::SetSabu(const _SABU_LIST& master)
{
    sabuData = master;
    SetPlayer(master.nGender, master.nJob, master.nLevel, master.szNickName);
    // Set after SetPlayer(), which resets the faction sprite.
    spriteFaction->setSpriteName(GameData::GetFactionSpriteName(static_cast<eFACTION>(master.nFaction)));
    // The player's own entry decides the buttons: none allows a request, an invitation can be
    // cancelled, and a full member gets neither button.
    const _SAJE_MEMBER* const own = FindPlayerID(InterTeacher::SajeMembers, user().dwPlayerID);
    UICommon::Show(uiButtonCancel, own && IsInvite(*own));
    UICommon::Show(uiButtonRequest, !own);
    // With a grade of 0 or below the request button stays visible but cannot be used.
    if (!own && user().nPoint[+ePOINT::GRADE] <= 0) UICommon::SetEnable(uiButtonRequest, false);
}

// ---- Buttons

void TeacherItemSearch::PauseButtons()
{
    // Pauses both buttons, so that a request and its cancellation cannot follow each other at
    // once. Either may be absent from the layout.
    for (const auto& button : {uiButtonRequest, uiButtonCancel})
        if (button) UICommon::DisableTimer(button, 5);
}

void TeacherItemSearch::OnTeacher_TeacherRequest()
{
    Analytics::LogEvent("teacher_teacher_request");
    PauseButtons();
    // Remembers the group, because the item may show another mentor when the reply arrives. If the
    // request was for group 7 and the item now shows 9, a failure changes nothing here.
    const uint32_t group = sabuData.dwSajeID;
    Send_ReqRegistJeja(group, {this, [this, group](int32_t code) {
                                   if (code > 0)
                                       updateSearch();
                                   else if (group == sabuData.dwSajeID)
                                       UICommon::Show(uiButtonCancel, true);
                               }});
}

void TeacherItemSearch::OnTeacher_TeacherCancel()
{
    Analytics::LogEvent("teacher_teacher_cancel");
    PauseButtons();
    Send_ReqUnregistJeja(sabuData.dwSajeID, [] {
        // Clears the membership before the update, so that SetSabu() finds no own entry and offers
        // the request button again.
        user().SajeData = {};
        InterTeacher::UpdateMembers({});
        updateSearch();
    });
}

void TeacherItemSearch::OnTeacher_ChildAccept()
{
    Analytics::LogEvent("teacher_child_accept");
    Send_ReqAllowJeja(sajeData.SajeData.dwSajeID, sajeData.SajeData.dwPlayerID, true, [] {
        // The task belongs to the window, not to this item, so it can go on waiting when the list
        // is rebuilt.
        if (const auto window = shownWindow<InterTeacher>(NGType::Teacher)) window->startTask(showGroup(window));
    });
}

void TeacherItemSearch::OnTeacher_ChildReject()
{
    Analytics::LogEvent("teacher_child_reject");
    Send_ReqAllowJeja(sajeData.SajeData.dwSajeID, sajeData.SajeData.dwPlayerID, false, updateSearch);
}

void TeacherItemSearch::Send_ReqRegistJeja(uint32_t dwSajeID, Callback<void(int32_t code)> answered)
{
    // On success the code is taken from the reply. On failure `answered` is passed directly as the
    // second handler, so the caller hears of both cases.
    const auto accepted = [answered](const auto& reply) { answered(reply->nReturnCode); };
    packets().Send_ReqRegistJeja(covered(accepted, answered), dwSajeID);
}

void TeacherItemSearch::Send_ReqUnregistJeja(uint32_t dwSajeID, Action done)
{
    // Only a handler for success is passed, so `done` does not learn of a failure.
    packets().Send_ReqUnregistJeja(covered([done](const auto&) { done(); }), dwSajeID);
}

void TeacherItemSearch::Send_ReqAllowJeja(uint32_t dwSajeID, uint32_t dwPlayerID, bool allow, Action done)
{
    packets().Send_ReqAllowJeja(covered([done](const auto&) { done(); }), dwSajeID, dwPlayerID, allow);
}
