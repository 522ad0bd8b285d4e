/*
 * Compares the player's arena data from before and after a single match, and shows the new values
 * together with their changes. The confirm button leaves the arena through ArenaManager.
 */
#include "features/arena/UIArenaGameResult.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaGameResult)
} // namespace

void UIArenaGameResult::SetData(const _ARENA_DATA& newData, const _ARENA_DATA& data, eGAME_RESULT win)
{
    goSpriteWin->setActive(win == eGAME_RESULT::eGAME_WIN);
    gospriteLost->setActive(win == eGAME_RESULT::eGAME_LOSE);
    // A grade without a table row leaves the sprite as it was.
    if (const auto* const grade = TableManager::instance()->mTableArenaGrade.Find(newData.nHonorGrade))
        AtlasLink::UISprite(spriteGrade, static_cast<uint32_t>(grade->dwIcon));
    labelWin->setText(UICommon::GetDigitNumber(newData.nWinCount));

    constexpr int32_t isNew = 160;
    labelRanking->setText(newData.nRanking == 0 ? "-" : UICommon::GetDigitNumber(newData.nRanking));
    UICommon::Show(labelRankingChange, newData.nRanking != data.nRanking);
    // Rank 0 means unranked, so a first rank shows a text instead of a number. Otherwise a climb
    // from 12 to 9 gives 12 - 9 = 3, positive because a smaller rank is better.
    labelRankingChange->setText(data.nRanking == 0 ? TableHelper::GetString(isNew)
                                                   : UICommon::GetDigitNumber(data.nRanking - newData.nRanking));

    const int32_t gained = newData.nAccumHonorPoint - data.nAccumHonorPoint;
    labelHonor->setText(UICommon::GetDigitNumber(newData.nAccumHonorPoint));
    // The label gets its text even while hidden, which is harmless.
    UICommon::Show(labelHonorChange, gained != 0);
    labelHonorChange->setText(UICommon::GetDigitNumber(gained));
}

void UIArenaGameResult::OnClickConfirm() { ArenaManager::instance()->ExitArenaSingle(); }
