#include "features/items/ItemInfoUse.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(ItemInfoUse)
}

void ItemInfoUse::SetData()
{
    if (!tbl) return;
    object()->setActive(true);
    const auto wanted = static_cast<eCLASS>(tbl->dwReqClass);
    const bool isOther = tbl->dwReqClass != 0 && wanted != GameData::Inst()->_UserData->eClass;
    const std::string name = GameData::GetClassName(wanted);
    labelType->setText(TableHelper::GetInventoryTabName(tbl));
    labelClass->setText(StringMng::Format("{0}{1}", isOther ? "[ff0000]" : "", name));
    UICommon::Show(labelClass, !name.empty());
    labelDescription->setText(tbl->ItemComment());
}
