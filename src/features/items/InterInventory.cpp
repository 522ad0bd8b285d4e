/*
 * Keeps the inventory and equipment panels in step with the player's data and runs the socketing
 * of stones. Opening first asks for a sort and draws in its callback; later changes arrive through
 * UpdateInvenData(), which redraws now or after a delay marked by `dirty`. Each redraw also renews
 * the socketing panel, which in turn decides which inventory slots are blocked. On closing, the
 * serials saved for the badge replace listTabLastData, which CheckBadgePath() compares with the
 * items in the inventory.
 */
#include "features/items/InterInventory.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/growth/SkillManager.h"
#include "features/items/InterStorage.h"
#include "features/items/ItemInfoEquip.h"
#include "features/items/ItemInfoUse.h"
#include "features/items/UIInventorySort.h"
#include "features/items/UIReceivingFx2.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "ui/IconSlot.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/UIModelTexture.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterInventory2.prefab", InterInventory)

Held<_CREATURE_PC> own() { return PlayerAbilityTool::playerAbilityInfo.creaturePC(); }

// Joins the serials of all tabs into one list, since the check for new items does not care about
// the tab.
std::vector<uint32_t> allIn(const BadgeTabData& seen)
{
    std::vector<uint32_t> all;
    for (const auto& tab : seen.tab) all.insert(all.end(), tab.data.begin(), tab.data.end());
    return all;
}

// Accepts a null panel, since several panels are optional, and skips a hidden one, so that its
// OnClose() does not run without need.
void close(const Ref<UIInternalBase>& panel)
{
    if (panel && panel->object()->isActive()) panel->OnClose();
}

// The list is static and outlives the window. Without the reset, the next character's items would
// be compared with the serials of this one.
ON_CHARACTER_LEFT { InterInventory::listTabLastData.reset(); }
} // namespace

InterInventory::InterInventory()
{
    ngType = NGType::Inventory;
    bCloseable = bFullMode = bCameraHide = true;
}

void InterInventory::created()
{
    NGUIBehaviour::created();
    uiEquip->SetItemInfoType(UIItemInfoNew::ItemInfoType::Equip);
    if (uiInventory->uiItemInfo) uiInventory->uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::Inventory);
    if (uiItemInfoStone) uiItemInfoStone->SetItemInfoType(UIItemInfoNew::ItemInfoType::StoneRegister);
    constexpr int longestName = 8;
    if (uiInputBox) uiInputBox->input->characterLimit = longestName;
    // Hidden panels count as closed for close() and UpdateSocketItem(), which both test whether
    // the object is active.
    for (const Ref<UIInternalBase>& panel :
         {Ref<UIInternalBase>(uiItemInfoStone), Ref<UIInternalBase>(uiISocketStone), Ref<UIInternalBase>(uiInputBox)})
        UICommon::Show(panel, false);
}

void InterInventory::started() { uiTitlebar->SetTitle(TableHelper::GetString(200)); }

// Serves two callers: the activation of the window and the delayed call from UpdateInvenData(). If
// the window is enabled before the delay is over, it redraws at once, and UpdateInvenData(true)
// cancels the call that is still waiting.
void InterInventory::enabled()
{
    if (!dirty) return;
    UpdateInvenData(true);
    UpdateUICharacter();
}

/// Opens the window. First lets the server sort the inventory, unless it has done so in the last five minutes.
void InterInventory::OnOpen()
{
    LoadBadgeData();
    constexpr int32_t seconds = 300;
    // The base class opens the window only in this callback, so nothing is drawn from the unsorted
    // list first.
    UIInventory::Send_ReqInventorySort(seconds, {this, [this] {
                                                     NGUIBehaviour::OnOpen();
                                                     UpdateInvenData(true);
                                                     UpdateUICharacter();
                                                 }});
}

void InterInventory::OnClose(bool bBack)
{
    close(uiEquip->uiItemInfo);
    close(uiInventory->uiItemInfo);
    close(uiInventory->uiInventorySort);
    close(uiItemInfoStone);
    close(uiISocketStone);
    close(uiBatchSell);
    close(uiInputBox);
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    // From now on, CheckBadgePath() compares with this list, so that items saved here no longer
    // count as new.
    listTabLastData = allIn(SaveBadgeData());
    ShowBadgePath(false);
    GameData::Inst()->ClearBetterItem();
    if (const auto better = NGUIManager::instance()->GetUI(NGType::BetterItem, false); better && better->IsOpened())
        better->OnClose(false);
    // The user data can be null when the window closes, and then the passive skills are not
    // updated.
    if (GameData::Inst()->_UserData) SkillManager::instance()->UpdatePassiveLevelUp(true);
}

void InterInventory::Repaint()
{
    uiEquip->RefleshItemInfo();
    uiInventory->RefleshItemInfo();
}

void InterInventory::UpdateMyCreaturePC(const Held<_CREATURE_PC>& own)
{
    // The equipment panel gets the new data even while the window is closed. Only the character
    // model waits until the next opening.
    uiEquip->SetCreaturePC(own);
    if (IsOpened()) UpdateUICharacter();
}

void InterInventory::UpdateMyAbilities()
{
    // Delayed, so that several changes in a row cause one redraw.
    if (IsOpened()) UpdateInvenData(false);
}

// ---- Content

void InterInventory::UpdateInvenData(bool immediate)
{
    const Action later(this, &InterInventory::enabled);
    // Cancels first in both cases: a new delay replaces the old one, and an immediate redraw makes
    // it needless. With delayed calls at 0 and 0.5 seconds, the redraw comes at 1.5 seconds.
    CancelCall(later);
    dirty = !immediate;
    if (dirty) return CallAfter(1, later);

    uiInventory->UpdateData();
    uiInventory->RefleshItemInfo();
    uiEquip->UpdateData(own(), GameData::Inst()->_UserData);
    uiEquip->RefleshItemInfo();
    UpdateSocketItem();
    // An open tooltip may still describe an item as it was before this redraw, so it is closed.
    const auto toolTip = NGUIManager::instance()->GetUI(NGType::ToolTip, false);
    if (toolTip && toolTip->IsActive()) toolTip->OnClose(false);
}

void InterInventory::UpdateUICharacter()
{
    const auto entities = EntityMgr::Get();
    if (!entities || !own()) return;
    // The equipment panel is redrawn once more in the callback, when the update of the model
    // reports back.
    entities->UpdateUICharacter(own(), {this, [this] {
                                            uiEquip->UpdateData();
                                            uiEquip->RefleshItemInfo();
                                        }});
}

void InterInventory::ChangeGender(Action onChange)
{
    // Without the effect panel, the change still has to happen, so `onChange` runs at once.
    if (!uiReceivingFx) return onChange();
    uiReceivingFx->object()->setActive(true);
    uiReceivingFx->Play(uiEquip->uiModelTexture->uiTexture, onChange);
}

// ---- Badges of the tabs

BADGE(NGType::Inventory, InterInventory, Start)
void InterInventory::CheckBadgePath(Callback<void(bool)> actionResult)
{
    // The saved badge data is read only if no list is there. After the window has been closed
    // once, the list from OnClose() is used instead.
    if (!listTabLastData) listTabLastData = allIn(BadgeManager::GetBadgeData(NGType::Inventory));
    CoroutineAgent::OnNextFrameRoutine([actionResult] {
        if (!GameData::Inst()->_UserData || !listTabLastData) return; // the player has left the character
        const auto isNew = [](const _ITEM_DATA& item) {
            // Entries with serial 0 never count as new. The cast matches the unsigned serials in
            // the badge data.
            return item.nSerial != 0 &&
                   std::ranges::find(*listTabLastData, static_cast<uint32_t>(item.nSerial)) == listTabLastData->end();
        };
        if (std::ranges::any_of(user().ItemData, isNew)) actionResult(true);
    });
}

void InterInventory::OnBatchSell()
{
    if (!uiBatchSell) return;
    // The other panels are closed whether the click opens or closes the selling panel.
    close(uiInventory->uiItemInfo);
    close(uiEquip->uiItemInfo);
    close(uiItemInfoStone);
    close(uiISocketStone);
    uiBatchSell->object()->isActive() ? uiBatchSell->OnClose() : uiBatchSell->OnOpen();
}

// ---- Socketing

void InterInventory::SetSocketItem(const Held<_ITEM_DATA>& socketItemData)
{
    close(uiEquip->uiItemInfo);
    close(uiInventory->uiItemInfo);
    if (!uiItemInfoStone) return;
    uiItemInfoStone->SetData(own(), socketItemData, {this, &InterInventory::EndSocketItem});
    const _TABLE_ITEM* const target = uiItemInfoStone->tbl;
    // The row is read after SetData(), which receives the new item. Without a row, it is unknown
    // which stones fit, so the inventory keeps its tab and marks.
    if (!target) return;
    const Action mark(this, [this, target] { MarkStones(*target); });
    // The marks have to be set again whenever the inventory updates the state of its slots, so the
    // same action is also its handler.
    uiInventory->onUpdateItemState = mark;
    constexpr int32_t soulstones = 3; // tab index
    // MarkStones() reads the selected socket, so the default slot is set first and the marks
    // follow, both after the tab has changed.
    uiInventory->SetTab(soulstones, {this, [this, mark] {
                                         uiItemInfoStone->SetStoneDefaultSlot();
                                         mark();
                                     }});
}

/// Blocks all items except unlocked stones that fit the selected socket.
void InterInventory::MarkStones(const _TABLE_ITEM& target)
{
    const bool isCostume = target.dwItemType == eITEMTYPE::ITEMTYPE_COSTUME;
    if (!isCostume && target.dwItemType != eITEMTYPE::ITEMTYPE_EQUIP) return;
    const int32_t socket = uiItemInfoStone->itemInfoEquip->selectStoneSlot;
    uiInventory->GetSlots([&](const Ref<IconSlot>& slot) {
        const _TABLE_ITEM& row = *slot->tblItem;
        // A costume stone must also suit the selected socket, which CheckCostumeSlot() decides
        // from the stone's dwItemPeriod. For equipment, each attribute stone fits, whatever the
        // socket.
        const bool fits = isCostume ? row.dwItemType == eITEMTYPE::ITEMTYPE_COSTUME_STONE &&
                                          UIISocketStone::CheckCostumeSlot(target.dwItemType, socket, row.dwItemPeriod)
                                    : row.dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE;
        slot->SetSelect(false);
        slot->SetBlock(!fits || slot->itemData->nLock == 1, true);
    });
}

void InterInventory::UpdateSocketItem()
{
    if (!uiItemInfoStone || !uiItemInfoStone->object()->isActive()) return;
    // Looks the item up again by serial, because the panel may hold outdated data. If the player
    // no longer has the item, the panel closes. Otherwise SetSocketItem() runs in full, which also
    // closes the item panels and returns to the tab with the stones.
    if (const auto item = GetItemData(user(), uiItemInfoStone->itemData->nSerial))
        SetSocketItem(item);
    else
        uiItemInfoStone->OnClose();
}

// Given to uiItemInfoStone by SetSocketItem() as the callback of SetData().
void InterInventory::EndSocketItem()
{
    uiInventory->UpdateCondition({});
    close(uiISocketStone);
}

// ---- Notifications

RECV(_PACKET_SEND_INVENTORY_INFO)
{
    // The data is replaced at once, but the windows redraw in the next frame. They are looked up
    // only then, so a window closed in the meantime is left out.
    CopyItemData(GameData::Inst()->_UserData->ItemData, data->ItemData);
    CoroutineAgent::OnNextFrameRoutine([] {
        if (const auto inventory = shownWindow<InterInventory>(NGType::Inventory)) inventory->UpdateInvenData(true);
        if (const auto storage = shownWindow<InterStorage>(NGType::Storage)) storage->UpdateInvenData(true);
    });
    return 0;
}
