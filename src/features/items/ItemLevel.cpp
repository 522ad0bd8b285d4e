/*
 * Shows an item's level as "current/maximum" and its experience on a slider, whose steps come from
 * the experience table of the item.
 */
#include "features/items/ItemLevel.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "player/Items.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/ItemLevel.json", ItemLevel)
}

void ItemLevel::SetData(const _ITEM_DATA& item)
{
    constexpr uint32_t ofLevel = 717;
    const int32_t maxLevel = GetMaxLevel(item);
    const bool isHighest = item.nLevel >= maxLevel;
    object()->setActive(true);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(ofLevel), item.nLevel) + "/" +
                        std::to_string(maxLevel));
    UICommon::Show(labelLevelMax, isHighest);
    const auto steps = TableHelper::GetItemGradeExpSet(item.nItemID);
    tweenExp->SetStep({steps.begin(), steps.end()});
    tweenExp->UpdateSlider(static_cast<float>(item.nExp), true);
    // Must follow UpdateSlider, which places the bar by experience. At the maximum level the bar
    // is shown full whatever the experience is.
    if (isHighest && tweenExp->slider) tweenExp->slider->setValue(1);
}
