/*
 * Fills the panel with the new league, the points and a text for the occasion, and keeps the
 * action for the button. SetData has to run before a click, and leaves showing the panel to its
 * caller.
 */
#include "features/arena/UIArenaLeagueUp.h"

#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaLeagueUp)
}

void UIArenaLeagueUp::SetData(const _ARENA_DATA& arenaData, bool finishArrangement, Action act)
{
    constexpr int32_t first = 783, another = 785; // title texts, each followed by its description
    // The texts are 783 and 784 after the placement matches, otherwise 785 and 786.
    const int32_t title = finishArrangement ? first : another;
    ArenaManager::SetArenaInfo(arenaData.nLeague, spriteLeague, labelLeague, {});
    labelPoint->setText(UICommon::GetDigitNumber(arenaData.nAccumHonorPoint));
    labelTitle->setText(TableHelper::GetString(title));
    labelMessage->setText(TableHelper::GetString(title + 1));
    retAction = std::move(act);
}
