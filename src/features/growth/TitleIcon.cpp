#include "features/growth/TitleIcon.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/GrowthRows.h"
#include "ui/AtlasLink.h"

namespace
{
PART("UI/Parts/TitleIcon.json", TitleIcon)
}

void TitleIcon::SetTitle(const _TABLE_TITLE& title)
{
    AtlasLink::UISprite(spriteGrade, static_cast<uint32_t>(title.dwTitleImage));
    for (int32_t i = 0; i < std::ssize(labelGrade); ++i) {
        const bool isItsGrade = i + 1 == title.dwTitleGrade;
        labelGrade[i]->object()->setActive(isItsGrade);
        if (isItsGrade) labelGrade[i]->setText(title.TitleName());
    }
}
