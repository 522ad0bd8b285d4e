/*
 * Keeps the record of one guild member while the dialog is open and sends the changes for that
 * member. The OnOpen() with two arguments supplies the record, so it has to be the one that opens
 * the dialog.
 */
#pragma once

#include "features/guild/GuildData.h"
#include "features/guild/UIGuildMenu.h"

/// Dialog for promoting, demoting or removing a guild member.
class UIGuildMenu1 : public UIGuildMenu
{
public:
    Ref<Label> uilabel; // name and level
    Ref<Button> btnMandate, btnSubMandate, btnDeGrade, btnBanish;

    // This is an overload, not an override: it hides the base version with one argument for calls
    // through this type.
    void OnOpen(const MunpaMember& info, Action update);

    LAYOUT_FIELDS(uilabel, btnMandate, btnSubMandate, btnDeGrade, btnBanish)
    LAYOUT_HANDLERS(On(btnMandate, OnMandate), On(btnSubMandate, OnSubMandate), On(btnDeGrade, OnDeGrade),
                    On(btnBanish, OnBanish))

private:
    void OnMandate();
    void OnSubMandate() { ReqDelegateMunpa(eMUNPAGRADE::eMUNPAGRADE_SENIOR); }
    void OnDeGrade() { ReqDelegateMunpa(eMUNPAGRADE::eMUNPAGRADE_NORMAL); }
    void OnBanish();
    void ReqDelegateMunpa(eMUNPAGRADE grade);

    // A copy, so the dialog does not depend on the list row, which may be rebuilt meanwhile.
    MunpaMember _info;
};
