#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/Groups.h"
#include "ui/UIInternalBase.h"

/// List item of a party member, or of a free slot with a button for invitations.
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
    void SetEmpty();
    void OnInvite();

    LAYOUT_FIELDS(goMemberInfo, goMarkPlus, labelName, labelLevel, spriteJobFace, spriteJobIcon, labelBattlePower,
                  spriteLeague, labelLeague, spriteLeader)
    LAYOUT_HANDLERS(On(goMarkPlus, OnInvite))
};

/// Panel of the player's arena party. Opening it creates a party if the player has none. The leader can start the matchmaking
/// here.
class UIArenaPopupMember : public UIInternalBase
{
public:
    Ref<Table> uiTable;
    Template<UIArenaPopupMemberInfo> baseMemberInfo;
    Ref<Button> buttonDisperse, buttonWithdraw, buttonLiaise;
    Ref<Label> labelTime;        // duration of the matchmaking
    Ref<Label> labelArrangement; // hint that placement matches are played alone
    eMATCHINGSTATE matchingState{};
    DateTime timeLiaise; // start of the matchmaking

    void SetData();

    // Notifications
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
