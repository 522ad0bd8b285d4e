/*
 * Switches a difficulty tab, with or without telling its listeners, and shows the required level
 * on it, which is hidden at 0 and turns jade once reached or stays gold until then.
 */
#include "features/quests/UIDungeonDifficultTab.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "tables/TableHelper.h"

LAYOUT_COMPILED_HERE(UIDungeonDifficultTab)

namespace
{
PART("UI/Parts/UIDungeonDifficultTab.json", UIDungeonDifficultTab)
}

void UIDungeonDifficultTab::Set(bool state, bool notify)
{
    if (notify)
        setValue(state);
    else
        setWithoutNotice(state);
}

void UIDungeonDifficultTab::SetLevel(int32_t level)
{
    constexpr uint32_t fromLevel = 717;
    lbLevel->object()->setActive(level != 0);
    lbLevel->setText(StringMng::Format(TableHelper::GetString(fromLevel), level));
}

void UIDungeonDifficultTab::SetLevelColor(bool enable) { lbLevel->setColor(Theme::color(enable ? "jade" : "gold")); }
