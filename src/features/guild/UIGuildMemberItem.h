#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/guild/GuildData.h"
#include "ui/UIInternalBase.h"

/// List item of a guild member or applicant.
class UIGuildMemberItem : public UIInternalBase
{
public:
    Ref<Sprite> sprite;
    Ref<Label> labelName, labelLevel, labelGrade, labelPoint, labelGold, labelLastTime;
    Ref<Table> uiTable; // parent of the buttons
    Ref<Button> btnMng, btnApprove, btnReject, btnInfo;

    /// Shows a member, or an applicant if `isAwaiter` is true. `update` runs after a change in the dialog for managing the
    /// member.
    void SetMemberData(const MunpaMember& info, Action update, bool isAwaiter);
    const MunpaMember& info() const { return _info; }

    /// Returns a text about the member's last visit: how long ago it was, or that the member is online or an NPC.
    static std::string TextOfLastTime(const MunpaMember& member);
    /// Removes a member, or declines an applicant.
    static void Kickout(const MunpaMember& info, Action update);

    LAYOUT_FIELDS(sprite, labelName, labelLevel, labelGrade, labelPoint, labelGold, labelLastTime, uiTable, btnMng,
                  btnApprove, btnReject, btnInfo)
    LAYOUT_HANDLERS(On(btnMng, OnMng), On(btnApprove, OnApprove), On(btnReject, OnReject), On(btnInfo, OnInfo))

private:
    void OnMng();
    void OnApprove();
    void OnReject();
    /// Disables the buttons for approving and declining the applicant. The list item stays, so that a second tap does not hit
    /// the next item.
    void Decided();
    void OnInfo();

    MunpaMember _info;
    Action _callbackUpdate;
};
