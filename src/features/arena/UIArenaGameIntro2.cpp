/*
 * Fills the cards of both teams when the intro opens, with the player's own party on the side
 * given by its team color. It leaves the cards as they are while either party is missing.
 */
#include "features/arena/UIArenaGameIntro2.h"

#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaRows.h"

namespace
{
COMPONENT(UIArenaGameIntro2)
}

void UIArenaGameIntro2::Opening()
{
    const auto arena = ArenaManager::instance();
    if (!arena->myArenaParty || !arena->duelArenaParty) return;
    if (arena->teamColorMy == ArenaManager::TeamColor::Blue)
        SetData(arena->myArenaParty->ArenaData, arena->duelArenaParty->ArenaData);
    if (arena->teamColorMy == ArenaManager::TeamColor::Red)
        SetData(arena->duelArenaParty->ArenaData, arena->myArenaParty->ArenaData);
}

void UIArenaGameIntro2::SetData(std::span<const _ARENA_DATA> dataBlue, std::span<const _ARENA_DATA> dataRed)
{
    const auto show = [](const auto& cards, std::span<const _ARENA_DATA> team, const Ref<Label>& score) {
        int32_t sum = 0, members = 0;
        for (size_t i = 0; i < cards.size(); ++i) {
            // Player ID 0 marks an empty place. Its card is hidden and doesn't count for the
            // average.
            UICommon::Show(cards[i], team[i].nPlayerID != 0);
            if (team[i].nPlayerID == 0) continue;
            cards[i]->SetData(team[i], false);
            sum += team[i].nAccumHonorPoint;
            ++members;
        }
        // The score is the average of the members present: 1000 and 1101 points give 2101 / 2 =
        // 1050. The lower limit of 1 avoids a division by zero for an empty team.
        score->setText(arenaPointText(sum / std::max(1, members)));
    };
    show(uiTeamBlue, dataBlue, labelScore[0]);
    show(uiTeamRed, dataRed, labelScore[1]);
}
