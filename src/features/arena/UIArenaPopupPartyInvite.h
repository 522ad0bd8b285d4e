#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/Groups.h"
#include "ui/UIInternalBase.h"

#include <array>

/// List item with a button to invite a player to the arena party.
class UIArenaPopupPartyInviteInfo : public Component
{
public:
    Ref<Sprite> spriteJobIcon;
    Ref<Label> labelLevel, labelName, labelPower;
    Ref<Button> buttonInvite;
    uint32_t playerid = 0;
    Callback<void(uint32_t playerid)> OnClickInvite;

    void SetData(const _ARENA_DATA& data, Callback<void(uint32_t)> ret);
    void OnInvite() { OnClickInvite(playerid); }

    LAYOUT_FIELDS(spriteJobIcon, labelLevel, labelName, labelPower, buttonInvite)
    LAYOUT_HANDLERS(On(buttonInvite, OnInvite))
};

/// Panel for inviting players to the arena party. Also shows the members of the party.
class UIArenaPopupPartyInvite : public UIInternalBase
{
public:
    Ref<Table> uiTableRecommend, uiTableFriend, uiTableMunpa; // recommended players, friends, guild members
    Template<UIArenaPopupPartyInviteInfo> baseInviteInfo;

    // Slots of the party
    std::array<Ref<GameObject>, 3> goInfo, goInvite; // member, pending invitation
    std::array<Ref<Label>, 3> labelName;
    std::array<Ref<Sprite>, 3> spriteJobIcon;
    std::array<Ref<Label>, 3> labelLevel, labelBattlePower;
    std::array<Ref<Sprite>, 3> spriteLeader;

    void SetPartyList();
    void OnClickInvite(uint32_t playerid);
    /// Returns to the panel of the party members.
    void OnBack();

    LAYOUT_FIELDS(uiTableRecommend, uiTableFriend, uiTableMunpa, baseInviteInfo, goInfo, goInvite, labelName,
                  spriteJobIcon, labelLevel, labelBattlePower, spriteLeader)
    LAYOUT_HANDLERS(OnBack)

protected:
    void created() override;
    void Opening() override;

private:
    /// Requests players who can be invited, and lists them in `uiTable`. `ret` also runs if the server refuses.
    void RequestList(const Ref<Table>& uiTable, int32_t type, const std::vector<uint32_t>& friends, Action ret);
    void SetData(std::span<const _ARENA_DATA> listData, const Ref<Table>& uiTable);
    void SetPartyInfo(size_t index, const _CREATURE_PC& pcinfo, int32_t battlepower, bool leader);
};
