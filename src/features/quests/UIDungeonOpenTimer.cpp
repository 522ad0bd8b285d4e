/*
 * Formats the time until closing with a text from the tables.
 */
#include "features/quests/UIDungeonOpenTimer.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

LAYOUT_COMPILED_HERE(UIDungeonOpenTimer)

void UIDungeonOpenTimer::SetTime(TimeSpan span)
{
    constexpr uint32_t closesIn = 1000;
    // Clamped before it is split, so that no part is negative.
    span = std::max(span, TimeSpan());
    labelTime->setText(
        StringMng::Format(TableHelper::GetString(closesIn), span.hours(), span.minutes(), span.seconds()));
}
