/*
 * Fills the panel from the first event of a group, and leaves it unchanged if the group has none.
 */
#include "features/events/UIEventPanel.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/events/InterEvent.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/Periods.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIEventPanel.json", UIEventPanel)
}

void UIEventPanel::SetData(int32_t type)
{
    constexpr int32_t banners = 7;
    const _TABLE_EVENT* const row = InterEvent::FirstOf(type);
    if (!row) return;
    labelEventTime->setText(periodText(row->dwEventStartData, row->dwEventEndData));
    std::string title = row->TitleName(), second;
    // Backslashes separate the title lines. "A\B\C" gives "A" and "B" and drops the rest; without
    // a second label, all parts stay in the first one, joined by spaces.
    if (const size_t middle = title.find('\\'); middle != std::string::npos && labelTitle2) {
        second = title.substr(middle + 1);
        second.resize(std::min(second.size(), second.find('\\')));
        title.resize(middle);
    }
    std::ranges::replace(title, '\\', ' ');
    labelTitle1->setText(title);
    labelTitle2->setText(second);
    // Banners repeat every 7 groups: type 16 gives 16 % 7 + 1 = 3, hence UI_event_banner03. The
    // clamp catches negative types.
    spriteBanner->setSpriteName(StringMng::Format("UI_event_banner{0:00}", std::clamp(type % banners + 1, 1, banners)));
}
