#include "features/events/UIEventPanel.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/events/InterEvent.h"
#include "tables/rows/EventRows.h"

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
    const int32_t start = row->dwEventStartData, end = row->dwEventEndData;
    labelEventTime->setText(start == 0 || end == 0
                                ? ""
                                : StringMng::Format("{0}.{1}.{2}~{3}.{4}.{5}", start / 10'000, start / 100 % 100,
                                                    start % 100, end / 10'000, end / 100 % 100, end % 100));
    std::string title = row->TitleName(), second;
    if (const size_t middle = title.find('\\'); middle != std::string::npos && labelTitle2) {
        second = title.substr(middle + 1);
        second.resize(std::min(second.size(), second.find('\\')));
        title.resize(middle);
    }
    std::ranges::replace(title, '\\', ' ');
    labelTitle1->setText(title);
    labelTitle2->setText(second);
    spriteBanner->setSpriteName(StringMng::Format("UI_event_banner{0:00}", std::clamp(type % banners + 1, 1, banners)));
}
