#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/Groups.h"
#include "ui/UIInternalBase.h"

/// List item of a mentor or an applicant in the search.
class TeacherItemSearch : public UIInternalBase
{
public:
    _SABU_LIST sabuData;   // a mentor
    _SAJE_MEMBER sajeData; // an applicant

    Ref<Sprite> sprite;
    Opt<Sprite> spriteFaction;
    Ref<Label> labelName, labelLevel;
    Opt<Label> labelGrade;
    Opt<Button> uiButtonAccept, uiButtonReject, uiButtonRequest, uiButtonCancel;

    void Clear();
    void SetSaje(const _SAJE_MEMBER& member);
    void SetSabu(const _SABU_LIST& master);

    /// Asks a mentor to accept the player as a disciple. The callback receives the return code, also on failure.
    static void Send_ReqRegistJeja(uint32_t dwSajeID, Callback<void(int32_t code)> answered);
    /// Leaves the mentor group, or withdraws the request to join it.
    static void Send_ReqUnregistJeja(uint32_t dwSajeID, Action done);
    /// Accepts or declines an applicant, or dismisses a disciple, as the mentor.
    static void Send_ReqAllowJeja(uint32_t dwSajeID, uint32_t dwPlayerID, bool allow, Action done);

    LAYOUT_FIELDS(sprite, spriteFaction, labelName, labelLevel, labelGrade, uiButtonAccept, uiButtonReject,
                  uiButtonRequest, uiButtonCancel)
    LAYOUT_HANDLERS(On(uiButtonAccept, OnTeacher_ChildAccept), On(uiButtonReject, OnTeacher_ChildReject),
                    On(uiButtonRequest, OnTeacher_TeacherRequest), On(uiButtonCancel, OnTeacher_TeacherCancel))

private:
    void SetPlayer(int32_t gender, int32_t job, int32_t level, const UserText& name);
    void PauseButtons();
    void OnTeacher_TeacherRequest();
    void OnTeacher_TeacherCancel();
    void OnTeacher_ChildAccept();
    void OnTeacher_ChildReject();
};
