#pragma once

#include "engine/Slots.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIScrollView.h"
#include "ui/NGUIBehaviour.h"

#include <array>

struct _ARENA_PLAYER;
struct _PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD;

/// Row with one player's record in the leaderboard of the faction war.
class UIFactionRankInfo : public Component
{
public:
    Ref<Label> mRank;
    Ref<Sprite> mFaction;
    Ref<Label> mLevel, mName, mKillNum, mDeathNum;

    /// Shows a player's record. `rank` 0: no rank yet.
    void SetRankInfo(const _ARENA_PLAYER& arenaPlayer, int32_t rank) const;

    LAYOUT_FIELDS(mRank, mFaction, mLevel, mName, mKillNum, mDeathNum)
};
LAYOUT_COMPILED_ONCE(UIFactionRankInfo)

/// Leaderboard of the faction war.
class InterFactionStatusBoard : public NGUIBehaviour
{
public:
    std::array<Ref<Toggle>, 3> toggle; // all, order, chaos
    Ref<Label> orderKillNum, chaosKillNum;
    Ref<UIScrollView> scrollView;
    Ref<Table> UIPlayerList;
    Template<UIFactionRankInfo> factionPlayer;
    Ref<UIFactionRankInfo> mySelf;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Lists the players of the selected side, and shows the kills of each side. The list and the kills include only the 50
    /// best players of the war. `orderChaosSort`: 1 lists order, 2 chaos, 0 both.
    void SetData(const Held<_PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD>& packet, int32_t orderChaosSort);

    LAYOUT_FIELDS(toggle, orderKillNum, chaosKillNum, scrollView, UIPlayerList, factionPlayer, mySelf)
    LAYOUT_HANDLERS(On(toggle, OnClickToggle00, OnClickToggle01, OnClickToggle02))

private:
    void OnClickToggle00() { OnClickToggle(0); }
    void OnClickToggle01() { OnClickToggle(1); }
    void OnClickToggle02() { OnClickToggle(2); }
    void OnClickToggle(int32_t sort);

    Held<_PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD> playerList; // last packet
};
