#include "features/growth/StarCategory.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/TouchArea.h"
#include "player/StarSigns.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(StarCategory)

constexpr uint32_t levelText = 717;
constexpr int32_t highestLevel = 5;
} // namespace

void StarCategory::SetData(int32_t category, const Ref<GameObject>& drawing)
{
    dwStarCategory = category;
    transData = drawing;
    listStarData = drawing->getAllBelow<StarData>(true);
    for (const auto& place : listStarData) place->tblID = 0;

    const auto tables = TableManager::instance();
    size_t used = 0;
    for (const auto* star : tables->Query("dwType == 2 and dwStarCategory == {0}", tables->mTableStar, category)) {
        if (star->dwStarNo == 1) {
            dwOpenLevel = static_cast<int32_t>(star->dwOpenLevel);
            labelName->setText(star->StarName());
            labelOpenLevel->setText(StringMng::Format(TableHelper::GetString(levelText), dwOpenLevel));
        }
        if (used < listStarData.size()) listStarData[used++]->tblID = static_cast<int32_t>(star->dwID);
    }
}

void StarCategory::UpdateData(int32_t level)
{
    const bool isOpen = level >= dwOpenLevel;
    UICommon::Show(labelOpenLevel, !isOpen);
    toggle->object()->get<TouchArea>()->setEnabled(isOpen);
    if (!isOpen) return;
    const _STAR_SIGN* const sign = GetStarCategory(user(), dwStarCategory);
    const bool isComplete = sign && sign->nStarSignLevel >= highestLevel;
    UICommon::Show(spriteComplete, isComplete);
    UICommon::Show(labelCategoryLevel, sign && !isComplete);
    if (sign) labelCategoryLevel->setText(std::to_string(sign->nStarSignLevel));
}

void StarCategory::UpdateCategoryLevel(int32_t categoryLevel)
{
    const _TABLE_STAR* const row = TableManager::instance()->mTableStar.Find(dwStarCategory);
    abilities = row ? StarAbilities(row->level, categoryLevel) : StarAbilities();
}
