/*
 * Shows the results of up to five matches in a row of places by copying one of three template
 * marks into each. The templates are switched off on creation, and SetData removes earlier copies
 * before it adds new ones.
 */
#include "features/arena/UIArenaArrangementResult.h"

#include "engine/LayoutBuilder.h"
#include "ui/TweenStarter.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaArrangementResult)
}

void UIArenaArrangementResult::created()
{
    for (const auto& mark : {aniResultWin, aniResultLose, aniResultDraw}) mark->setActive(false);
}

Ref<GameObject> UIArenaArrangementResult::markOf(eGAME_RESULT result) const
{
    switch (result) {
    case eGAME_RESULT::eGAME_WIN:
    case eGAME_RESULT::eGAME_OUTWIN: return aniResultWin;
    case eGAME_RESULT::eGAME_LOSE: return aniResultLose;
    case eGAME_RESULT::eGAME_DREW: return aniResultDraw;
    // Any other result has no mark, and SetData leaves its place empty.
    default: return {};
    }
}

void UIArenaArrangementResult::SetData(const std::vector<eGAME_RESULT>& listResult, Action act)
{
    retAction = std::move(act);
    for (size_t i = 0; i < trPosition.size(); ++i) {
        UICommon::DestroyActiveChild(trPosition[i]);
        const auto mark = i < listResult.size() ? markOf(listResult[i]) : Ref<GameObject>();
        if (!mark) continue;
        const auto shown = Layouts::copy(mark, trPosition[i], true);
        shown->setPosition({});
        // Of three results, only the one at i = 2 plays its tween, and the last two places stay
        // empty.
        if (const auto starter = shown->get<TweenStarter>(); starter && i + 1 == listResult.size()) starter->Execute();
    }
}
