#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/Groups.h"
#include "ui/UIInternalBase.h"

/// A member of the arena party, or the mark that leads to the invitations.
class UIArenaPopupMemberInfo : public UIInternalBase
{
public:
    Ref<GameObject> goMemberInfo;
    Ref<Button> goMarkPlus;
    Ref<Label> labelName, labelLevel;
    Ref<Sprite> spriteJobFace, spriteJobIcon;
    Ref<Label> labelBattlePower;
    Ref<Sprite> spriteLeague;
    Ref<Label> labelLeague;
    Ref<Sprite> spriteLeader;

    void SetData(const _CREATURE_PC& pcInfo, const _ARENA_DATA& arenaData, bool isLeader);
    /// The place is free.
    void SetEmpty();
    void OnInvite();

    LAYOUT_FIELDS(goMemberInfo, goMarkPlus, labelName, labelLevel, spriteJobFace, spriteJobIcon, labelBattlePower,
                  spriteLeague, labelLeague, spriteLeader)
    LAYOUT_HANDLERS(On(goMarkPlus, OnInvite))
};

/// The members of the arena party. It makes one for who has none, and looks for another one to fight.
class UIArenaPopupMember : public UIInternalBase
{
public:
    Ref<Table> uiTable;
    Template<UIArenaPopupMemberInfo> baseMemberInfo;
    Ref<Button> buttonDisperse, buttonWithdraw, buttonLiaise;
    Ref<Label> labelTime;        // how long it has been looking
    Ref<Label> labelArrangement; // the first fights are fought alone
    eMATCHINGSTATE matchingState{};
    DateTime timeLiaise; // since when it looks

    void SetData();

    // What the server tells
    void ReceiveArenaLiaise();
    void ReceiveArenaMatchDone();
    void CancelMatch();
    void PartyDisperse();

    void OnClickDisperse();
    void OnClickWithdraw();
    void OnClickLiaise();

    LAYOUT_FIELDS(uiTable, baseMemberInfo, buttonDisperse, buttonWithdraw, buttonLiaise, labelTime, labelArrangement)
    LAYOUT_HANDLERS(On(buttonDisperse, OnClickDisperse), On(buttonWithdraw, OnClickWithdraw),
                    On(buttonLiaise, OnClickLiaise))

protected:
    void Opening() override;
    void updated() override;

private:
    void ShowMembers(const _PARTY_ARENA& party, bool isLeader);
};
