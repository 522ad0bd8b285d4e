/*
 * Coordinates the pet panel, an optional inventory and two tabs, for pets and for mounts. A click
 * on a pet in the inventory ends a running level-up effect and shows that pet in the panel, while
 * a change of inventory list selects the matching tab. Selecting a tab in turn sets both the panel
 * and the lists of the inventory. Equipment replies and pet notifications end in UpdateData, which
 * redraws the panel, the inventory and the counts from the user data. UpdateNewContent supplies
 * the badge check, the tab marks and the choice of tab on opening.
 */
#include "features/growth/InterPetBook.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/TweenRotation.h"
#include "features/shop/InterShop.h"
#include "net/protocol/packets/World.h"
#include "packets/News.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/UIFx.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/EntityUINpc.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterPetBook2.prefab", InterPetBook)

const std::string upgradeFx = "FX_UI_InterPetBook_01";

// The callers run inside callbacks tied to the item panel. Waiting one frame lets the callback
// finish before its panel closes.
void closeNextFrame(const Ref<UIItemInfoNew>& info)
{
    NGUIManager::StartCoroutine_NextFrame({{info, &UIItemInfoNew::OnClose}});
}
} // namespace

void InterPetBook::created()
{
    uiPetInventory->onClickPet = {uiPet, [this](const Held<_PET_DATA>& pet) {
                                      // Must come before the switch: InitUpgrade restores the
                                      // model that is shown at that moment.
                                      InitUpgrade();
                                      uiPet->CallSetInfoData(pet->nPetID);
                                  }};
    // Each list of the inventory belongs to one of the tabs.
    uiPetInventory->onUpdateFilterType = {this, [this](int32_t list) { OnTabOutSide(list < 2 ? 1 : 2); }};
}

void InterPetBook::started() { uiTitlebar->SetTitle(Localization::text("ui_icon_character_summon")); }

// ---- Opening and closing

void InterPetBook::OnOpen()
{
    NGUIBehaviour::OnOpen();
    uiPet->SetData();
    uiPet->ChooseOneToRaise();
    UpdateNewContent({this, [this](bool newPet, bool newRide) {
                          // Switches tabs only if exactly one kind has something new. With both or
                          // neither, the selected tab stays.
                          if (newPet != newRide) OnTabOutSide(newPet ? 1 : 2);
                      }});
    UpdateData();
    CheckNewContent(false);
}

void InterPetBook::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    CheckNewContent(false);
    CloseItemInfos();
}

void InterPetBook::Repaint()
{
    // The buttons of an open item panel hold the item and pet from before the refresh, so the
    // panel is closed first.
    CloseItemInfos();
    UpdateData();
}

void InterPetBook::DestroyReady()
{
    NGUIBehaviour::DestroyReady();
    EntityMgr::instance()->_UINpcList.clear();
}

void InterPetBook::CloseItemInfos()
{
    // An item panel may not exist, and the inventory itself is optional, so each is tested.
    if (uiPet->uiItemInfo) uiPet->uiItemInfo->OnClose();
    if (uiPetInventory && uiPetInventory->uiItemInfo) uiPetInventory->uiItemInfo->OnClose();
}

void InterPetBook::UpdateData()
{
    // Also runs as the callback of the equip and unequip requests, so it redraws everything that a
    // change of equipment can affect.
    uiPet->SetInfoData();
    uiPet->UpdateNewContent();
    if (uiPetInventory) uiPetInventory->UpdateData();
    labelTabCount[0]->setText(std::to_string(uiPet->GetCount(ePETTYPE::PETTYPE_SPAWN)));
    labelTabCount[1]->setText(std::to_string(uiPet->GetCount(ePETTYPE::PETTYPE_RIDE)));
}

// ---- Tabs

void InterPetBook::OnTabOutSide(int32_t tabNum)
{
    // Other numbers are ignored and leave the selected tab as it is.
    if (tabNum == 1 || tabNum == 2) tab[static_cast<size_t>(tabNum - 1)]->setValue(true);
}

void InterPetBook::ShowPet(int32_t id)
{
    const _TABLE_Pet* const row = TableManager::instance()->mTablePet.Find(id);
    if (!row) return;
    // The pet's type doubles as the tab number. The tab goes first because switching can reopen
    // the panel through UpdateTab; the requested pet is then shown over that.
    OnTabOutSide(row->dwpet_Type);
    uiPet->CallSetInfoData(id);
}

void InterPetBook::UpdateTab(int32_t tabNum)
{
    // `tabNum` must be 1 or 2, since it indexes the arrays as tabNum - 1.
    if (!tab[static_cast<size_t>(tabNum - 1)]->value()) return; // the other tab has been selected
    Analytics::LogEvent(tabNum == 1 ? "pets_select_pet" : "pets_select_ride");
    uiPet->Open(tabNum);
    // Counterpart of the mapping in created(): tab 1 holds lists 0 and 1, tab 2 holds lists 2 and
    // 3.
    constexpr std::array lists{std::array{0, 1}, std::array{2, 3}};
    if (uiPetInventory) uiPetInventory->SetTab(lists[static_cast<size_t>(tabNum - 1)]);
}

// ---- Badges

bool InterPetBook::UpdateNewContent(Callback<void(bool, bool)> actionResult)
{
    const auto game = GameData::Inst();
    // Without user data `actionResult` is not called at all.
    if (!game->_UserData) return false;
    std::array<bool, 2> isNew{};
    const auto tables = TableManager::instance();
    for (const _TABLE_Pet* row : tables->Query("dwServiceStep <= {0}", tables->mTablePet, game->dwServiceStep)) {
        const auto pet = GetPet(*game->_UserData, row->dwID);
        // The row's id is both the pet's id and the item id of its essence. A pet without a record
        // counts as below the highest level, so holding its essence is enough; a pet at the
        // highest level is skipped even if an essence is left.
        if ((pet && pet->nLevel >= highestPetLevel) || !GetItemData_ItemID(*game->_UserData, row->dwID, 1)) continue;
        // A type other than PETTYPE_SPAWN counts as a mount.
        isNew[ePETTYPE(row->dwpet_Type) == ePETTYPE::PETTYPE_SPAWN ? 0 : 1] = true;
    }
    actionResult(isNew[0], isNew[1]);
    return isNew[0] || isNew[1];
}

BADGE(NGType::PetBook, InterPetBook, Repeat)
void InterPetBook::CheckBadgePath(Callback<void(bool)> actionResult) { actionResult(UpdateNewContent()); }

void InterPetBook::CheckNewContent(bool)
{
    // Old marks go first, so a tab whose essences are used up loses its mark.
    ClearBadgeTabCurData();
    UpdateNewContent({this, [this](bool newPet, bool newRide) {
                          if (newPet) AddBadgeTabCurData(1, 0, nullptr);
                          if (newRide) AddBadgeTabCurData(2, 0, nullptr);
                      }});
}

// ---- Equipment

void InterPetBook::ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                            const _TABLE_ITEM* tblItem)
{
    if (!tblItem) return;
    constexpr uint32_t sell = 320, putOn = 114, takeOff = 115;
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    const auto pet = uiPet->CurrentPetData();
    const auto wearer = GetPetOfItem(user.PetData, itemData->nSerial);
    // Empties all three buttons, so that an action that does not apply to this item cannot remain
    // from an earlier one.
    for (int32_t i = 0; i < 3; ++i) uiItemInfo->ActionButtonBottom(i, "");
    // A sale needs an item that the table allows to be sold, that is not locked and that is not
    // worn.
    if (tblItem->dwCanStoreSell == 1 && itemData->nLock != 1 && !IsWorn(user, itemData->nSerial))
        uiItemInfo->ActionButtonBottom(1, TableHelper::GetString(sell),
                                       {uiItemInfo, [uiItemInfo, itemData] {
                                            InterShop::OnSell(itemData, {uiItemInfo, [uiItemInfo](int32_t code) {
                                                                             // Only code 1 closes the panel; after other codes it
                                                                             // stays open.
                                                                             if (code == 1) closeNextFrame(uiItemInfo);
                                                                         }});
                                        }});
    // Null if no pet is shown or its row is missing. Then nothing fits, and there is no equip
    // button.
    const _TABLE_Pet* const row = pet ? TableManager::instance()->mTablePet.Find(pet->nPetID) : nullptr;
    const bool fits = row && +GetPetType(tblItem->dwEquipItemType) == row->dwpet_Type;
    // A pet at level 0 gets no button. Neither does an item worn by another pet: if pet A wears it
    // while pet B is shown, it must be taken off with A shown.
    if (fits && pet->nLevel > 0 && (!wearer || wearer == pet)) {
        const auto change = [this, uiItemInfo, itemData, pet, type = tblItem->dwEquipItemType] {
            // The slot is looked up at the click, not when the button is made. -1 means that the
            // pet does not wear the item, which leads to putting it on.
            const int32_t slot = GetEquipSlot(*pet, itemData->nSerial);
            const Action redraw(this, &InterPetBook::UpdateData);
            if (slot == -1)
                UIPet::Send_ReqPetItemEquip(pet->nPetID, itemData->nSerial, GetEquipSlot(type, pet.get()), redraw);
            else
                UIPet::Send_ReqPetItemUnequip(pet->nPetID, itemData->nSerial, slot, redraw);
            closeNextFrame(uiItemInfo);
        };
        uiItemInfo->ActionButtonBottom(0, TableHelper::GetString(wearer ? takeOff : putOn), {this, change});
    }
    uiItemInfo->RepositionButtons();
}

// ---- Level-up effect

Ref<GameObject> InterPetBook::Model() const
{
    // Inactive children are skipped. If several are active the last one counts, and if none is,
    // the result is null.
    Ref<GameObject> model;
    for (const auto& child : uiPet->petObj->goModel->children())
        if (child->isOn()) model = child;
    return model;
}

// The handle is kept so that InitUpgrade can stop the effect midway.
void InterPetBook::FxUpgrade() { upgrade_ = startTask(Upgrade()); }

// The light goes out at once, and the sparks and the turn start after 0.1 s. At about 1.1 s the
// light begins to return in steps of 0.2 every 0.1 s, so it is full after roughly half a second
// more. The turn has a delay of 0.2 s and lasts 3 s, so it goes on until about 3.3 s, after this
// task has ended.
Task InterPetBook::Upgrade()
{
    const auto light = uiPet->petObj->nomalLight;
    light->intensity = 0;
    // The effect is placed under this window, so the world position is converted to the window's
    // own coordinates.
    const Vec3 place = object()->fromWorld(uiPet->texDragArea->object()->worldPosition());
    co_await Seconds(0.1f);
    UIFx::Inst()->SetFx(upgradeFx, object(), 0, false, place.x, place.y);
    if (const auto model = Model()) {
        // The tween may be left from an earlier effect, so all its values are set again and it is
        // reset.
        const auto turn = model->getOrAdd<TweenRotation>();
        const float rest = uiPet->GetPetRotationY();
        turn->from = Vec3(0, rest, 0);
        // A full turn from the resting angle brings the model back to where it began.
        turn->to = Vec3(0, rest + 360, 0);
        turn->delay = 0.2f;
        turn->duration = 3;
        turn->easing = Tweener::Easing::EaseInOut;
        turn->play();
        turn->reset();
    }
    co_await Seconds(1);
    while (light->intensity < 1) {
        co_await Seconds(0.1f);
        light->intensity += 0.2f;
    }
    // Sums of 0.2 can miss 1 slightly through rounding, so the final value is set exactly.
    light->intensity = 1;
}

void InterPetBook::InitUpgrade()
{
    // The task must stop first, or it would go on changing the light that is restored next.
    upgrade_.stop();
    uiPet->petObj->nomalLight->intensity = 1;
    // Instances carry the prefab's name with "(Clone)" appended.
    if (const auto effect = object()->find(upgradeFx + "(Clone)")) effect->destroy();
    const auto model = Model();
    if (!model) return;
    // A tween still running would turn the model away from the resting angle set below.
    if (const auto turn = model->get<TweenRotation>()) turn->setEnabled(false);
    model->setRotation(Quat::euler({0, uiPet->GetPetRotationY(), 0}));
}

// ---- Notifications

RECV(_PACKET_BROADCAST_PET_UPDATE)
{
    // The user data changes first, because the marks and the redraw both read it.
    GameData::Inst()->PetDataUpdate(data->PetData);
    showOrMark<InterPetBook>(NGType::PetBook, [](InterPetBook& pets) {
        pets.CheckNewContent(false);
        pets.UpdateData();
    });
    return 0;
}
