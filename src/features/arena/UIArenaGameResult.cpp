#include "features/arena/UIArenaGameResult.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaGameResult)

std::string number(int32_t value) { return StringMng::Format("{0:N0}", value); }
} // namespace

void UIArenaGameResult::SetData(const _ARENA_DATA& newData, const _ARENA_DATA& data, eGAME_RESULT win)
{
    goSpriteWin->setActive(win == eGAME_RESULT::eGAME_WIN);
    gospriteLost->setActive(win == eGAME_RESULT::eGAME_LOSE);
    if (const auto* const grade = TableManager::instance()->mTableArenaGrade.Find(newData.nHonorGrade))
        AtlasLink::UISprite(spriteGrade, static_cast<uint32_t>(grade->dwIcon));
    labelWin->setText(std::to_string(newData.nWinCount));

    constexpr int32_t isNew = 160;
    labelRanking->setText(newData.nRanking == 0 ? "-" : number(newData.nRanking));
    UICommon::Show(labelRankingChange, newData.nRanking != data.nRanking);
    labelRankingChange->setText(data.nRanking == 0 ? TableHelper::GetString(isNew)
                                                   : number(data.nRanking - newData.nRanking));

    const int32_t gained = newData.nAccumHonorPoint - data.nAccumHonorPoint;
    labelHonor->setText(number(newData.nAccumHonorPoint));
    UICommon::Show(labelHonorChange, gained != 0);
    labelHonorChange->setText(number(gained));
}

void UIArenaGameResult::OnClickConfirm() { ArenaManager::instance()->ExitArenaSingle(); }
