/*
 * Connects five buttons to a dialog each, and a sixth to leaving or dissolving the guild. The five
 * handlers share OpenInstead(), which closes the menu before it opens the dialog.
 */
#pragma once

#include "features/guild/UIGuildMenu11.h"
#include "features/guild/UIGuildMenu3.h"
#include "features/guild/UIGuildMenu4.h"
#include "features/guild/UIGuildMenu5.h"
#include "features/guild/UIGuildMenu6.h"

/// Menu with which the leaders manage the guild.
class UIGuildMenu2 : public UIGuildMenu
{
public:
    Ref<Button> btnLevelUp, btnWrite, btnAsignChange, btnPatternChange, btnNameChange, btnBreakUp;
    // The names of buttons and dialogs differ: btnPatternChange opens _popupMark, btnAsignChange
    // opens _popupJoinChange, and btnWrite opens _popupNoticeModify.
    Ref<UIGuildMenu3> _popupMark;
    Ref<UIGuildMenu4> _popupLevelUp;
    Ref<UIGuildMenu5> _popupJoinChange;
    Ref<UIGuildMenu6> _popupNameChange;
    Ref<UIGuildMenu11> _popupNoticeModify;

    // Sets the caption of btnBreakUp on each opening, as the player's grade can change in between.
    void OnOpen(Action update) override;

    LAYOUT_FIELDS(btnLevelUp, btnWrite, btnAsignChange, btnPatternChange, btnNameChange, btnBreakUp, _popupMark,
                  _popupLevelUp, _popupJoinChange, _popupNameChange, _popupNoticeModify)
    LAYOUT_HANDLERS(On(btnLevelUp, OnLevelUp), On(btnWrite, OnWrite), On(btnAsignChange, OnAsignChange),
                    On(btnPatternChange, OnPatternChange), On(btnNameChange, OnNameChange), On(btnBreakUp, OnBreakUp))

protected:
    void created() override;

private:
    void OnLevelUp() { OpenInstead(*_popupLevelUp); }
    void OnWrite() { OpenInstead(*_popupNoticeModify); }
    void OnAsignChange() { OpenInstead(*_popupJoinChange); }
    void OnPatternChange() { OpenInstead(*_popupMark); }
    void OnNameChange() { OpenInstead(*_popupNameChange); }
    void OnBreakUp();
    // Takes the base type and relies on the virtual OnOpen(), through which a dialog can prepare
    // its own content.
    void OpenInstead(UIGuildMenu& dialog);
    void ReqUnregistMunpa();
};
