/*
 * Shows the leaderboard of the faction war from a single packet, which is kept so that the toggles
 * can filter it without another request. SetData rebuilds the list each time: it removes the old
 * rows, copies the template for each matching player and adds up the kills of both sides.
 */
#include "features/guild/InterFactionStatusBoard.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Arena.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIFactionRankInfo)

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterFactionStatusBoard.prefab", InterFactionStatusBoard)
PART("UI/Parts/UIFactionRankInfo.json", UIFactionRankInfo)

constexpr int32_t order = 1;
} // namespace

void UIFactionRankInfo::SetRankInfo(const _ARENA_PLAYER& arenaPlayer, int32_t rank) const
{
    mRank->setText(rank == 0 ? "-" : std::to_string(rank));
    mFaction->setSpriteName(arenaPlayer.nTeam == order ? "Icon_Guild02" : "Icon_Guild01");
    mLevel->setText(std::to_string(arenaPlayer.nLevel));
    mName->setText(arenaPlayer.szNickName);
    mKillNum->setText(std::to_string(arenaPlayer.nKillCount));
    mDeathNum->setText(std::to_string(arenaPlayer.nDieCount));
}

void InterFactionStatusBoard::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Cleared before the toggle is set, so that a handler triggered by it finds no list from the
    // last opening.
    playerList = nullptr;
    toggle[0]->setValue(true);
}

void InterFactionStatusBoard::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterFactionStatusBoard::OnClickToggle(int32_t sort)
{
    // Ignores the toggle that is being switched off, and clicks before the first packet.
    if (toggle.at(static_cast<size_t>(sort))->value() && playerList) SetData(playerList, sort);
}

void InterFactionStatusBoard::SetData(const Held<_PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD>& packet,
                                      int32_t orderChaosSort)
{
    playerList = packet;
    UICommon::DestroyActiveChild(UIPlayerList->object());
    const auto& players = packet->ArenaPlayer;
    // Entry 0 is the player's own record. The others start at 1, so their index is also their
    // rank.
    mySelf->SetRankInfo(players[0], packet->nRanking);
    int32_t ofOrder = 0, ofChaos = 0;
    // The first entry without a player ID ends the list.
    for (size_t rank = 1; rank < players.size() && players.at(rank).dwPlayerID != 0; ++rank) {
        // Kills are counted before the filter, so the totals stay the same for each toggle.
        const _ARENA_PLAYER& player = players.at(rank);
        (player.nTeam == order ? ofOrder : ofChaos) += player.nKillCount;
        if (orderChaosSort == 0 || orderChaosSort == player.nTeam)
            factionPlayer.copy(UIPlayerList->object())->SetRankInfo(player, static_cast<int32_t>(rank));
    }
    UIPlayerList->reposition();
    scrollView->resetPosition();
    // The totals of the packet also count fighters for whom it has no row.
    orderKillNum->setText(std::to_string(std::max(ofOrder, packet->nOrderCount)));
    chaosKillNum->setText(std::to_string(std::max(ofChaos, packet->nChaosCount)));
}
