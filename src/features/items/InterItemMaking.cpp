/*
 * Controls the crafting window and decides which items its list may show. The filter masks live
 * here: OnOpen() presets the faction, OnSort() takes new masks from the sorting panel, and both
 * then rebuild the list. CheckFilter() tests one item against the masks.
 */
#include "features/items/InterItemMaking.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterItemMaking.prefab", InterItemMaking)

constexpr uint32_t makingTitle = 532;
// Sets bits 0 to 5, which toBit() assigns to the grades 1 to 6.
constexpr int32_t allGrades = 63; // all grades that have a toggle

/// Whether all bits that are set in `bits` are also set in `wanted`. True if `bits` is 0, which means that the item has no
/// restriction.
bool isWithin(uint32_t bits, int32_t wanted) { return (bits & ~static_cast<uint32_t>(wanted)) == 0; }
} // namespace

void InterItemMaking::started() { uiTitlebar->SetTitle(TableHelper::GetString(makingTitle)); }

void InterItemMaking::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Starts with the player's own faction. The masks for gender and grade keep their values from
    // the last use of this window.
    if (const auto& user = GameData::Inst()->_UserData) bitFaction = +user->eFaction;
    uiItemMaking->UpdateMakingList(-1);
}

void InterItemMaking::OnClose(bool bBack)
{
    if (uiItemMakingSort) uiItemMakingSort->OnClose();
    uiItemMakingResult->object()->setActive(false);
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    uiItemMaking->ClearCurrentList();
    uiItemMaking->ClearCurrentItem();
}

void InterItemMaking::Repaint() { uiItemMaking->UpdataMakingItem(); }

void InterItemMaking::OnSort()
{
    if (!uiItemMakingSort) return;
    // Set before the panel opens, so that its result finds a receiver. The panel starts from the
    // current masks.
    uiItemMakingSort->onResult = {this, [this](int32_t faction, int32_t gender, int32_t grade) {
                                      bitFaction = faction;
                                      bitGender = gender;
                                      bitGrade = grade;
                                      uiItemMaking->UpdateMakingList(-1);
                                  }};
    uiItemMakingSort->OnOpen(bitFaction, bitGender, bitGrade);
}

void InterItemMaking::InitFilter()
{
    bitFaction = bitGender = 3;
    bitGrade = allGrades;
}

bool InterItemMaking::CheckFilter(uint32_t itemID) const
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemID);
    if (!row) return false;
    // Faction and gender restrict only equipment. With dwgender = 2 and a wanted mask of 1, bit 2
    // is left over and the item is rejected.
    if (row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP &&
        !(isWithin(row->dwReqjeongsa, bitFaction) && isWithin(row->dwgender, bitGender)))
        return false;
    // Grade 3 becomes mask 4, which lies within 63 but not within 3. Grade 0 becomes 0 and passes
    // with each mask.
    return isWithin(toBit(static_cast<int32_t>(row->dwGrade)), bitGrade);
}
