/*
 * Writes a remaining time into a label, either as minutes and seconds or as a full time span.
 */
#include "features/quests/UIDungeonTimer.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIDungeonTimer)

void UIDungeonTimer::SetTime(int32_t seconds)
{
    constexpr uint32_t minutesAndSeconds = 244;
    seconds = std::max(seconds, 0);
    // Minutes do not wrap at 60: 3725 seconds give 62 and 5.
    labelTime->setText(StringMng::Format(TableHelper::GetString(minutesAndSeconds), seconds / 60, seconds % 60));
}

void UIDungeonTimer::SetTime(TimeSpan span) { labelTime->setText(UICommon::GetStringTimeSpanAll(span)); }
