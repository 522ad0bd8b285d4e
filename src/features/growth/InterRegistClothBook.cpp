/*
 * Shows a costume's current and next level side by side, and passes its id to the caller's
 * callback when the player confirms. Closing the dialog in another way leaves the callback
 * uncalled.
 */
#include "features/growth/InterRegistClothBook.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterClothes_Popup.prefab", InterRegistClothBook)
}

void InterRegistClothBook::Set(int32_t id, Callback<void(int32_t)> ret)
{
    const auto window = NGUIManager::instance()->GetUI<InterRegistClothBook>(NGType::RegistClothBook, true);
    if (window) window->SetData(id, std::move(ret));
}

void InterRegistClothBook::SetData(int32_t id, Callback<void(int32_t)> ret)
{
    const auto& costumes = user().ClothBook;
    const auto own = std::ranges::find(costumes, id, &_CLOTH_BOOK::nID);
    const _TABLE_CLOTH_BOOK* const row = id ? TableManager::instance()->mTableClothBook.Find(id) : nullptr;
    // Returns before OnOpen, so an id of 0, an unknown id or a costume without a record does not
    // open the dialog.
    if (!row || own == costumes.end()) return;
    OnOpen();
    itemID = id;
    retRegist = std::move(ret);
    currentGradeItem->SetData(row, own->nLevel);
    // A costume at level 2 is shown at levels 2 and 3.
    nextGradeItem->SetData(row, own->nLevel + 1);
}

void InterRegistClothBook::OnClickRegist()
{
    retRegist(itemID);
    OnClose(false);
}
