#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/guild/GuildData.h"
#include "ui/UIInternalBase.h"

/// Somebody in a guild, or who wants to be.
class UIGuildMemberItem : public UIInternalBase
{
public:
    Ref<Sprite> sprite;
    Ref<Label> labelName, labelLevel, labelGrade, labelPoint, labelGold, labelLastTime;
    Ref<Table> uiTable; // of the buttons
    Ref<Button> btnMng, btnApprove, btnReject, btnInfo;

    /// `update` runs when something has changed.
    void SetMemberData(const MunpaMember& info, Action update, bool isAwaiter);
    const MunpaMember& info() const { return _info; }

    /// When he was last in the game.
    static std::string TextOfLastTime(const MunpaMember& member);
    /// Removes a member, or rejects who wants to be one.
    static void Kickout(const MunpaMember& info, Action update);

    LAYOUT_FIELDS(sprite, labelName, labelLevel, labelGrade, labelPoint, labelGold, labelLastTime, uiTable, btnMng,
                  btnApprove, btnReject, btnInfo)
    LAYOUT_HANDLERS(On(btnMng, OnMng), On(btnApprove, OnApprove), On(btnReject, OnReject), On(btnInfo, OnInfo))

private:
    void OnMng();
    void OnApprove();
    void OnReject();
    /// He keeps his row: a second tap would be about the next one.
    void Decided();
    void OnInfo();

    MunpaMember _info;
    Action _callbackUpdate;
};
