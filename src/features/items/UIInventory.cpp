/*
 * Extends the item grid with what the inventory window needs, and offers item requests that other
 * windows call too. The requests share one pattern: send, let the listener copy the reply into the
 * player's data, then run the caller's action, so that the action sees the new state. Automatic
 * equipping is a coroutine that compares the best equipment with the worn one and changes one slot
 * at a time, waiting for each answer. While it runs for this grid, changes_ keeps its button
 * disabled.
 */
#include "features/items/UIInventory.h"

#include "core/CoroutineAgent.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Time.h"
#include "features/arena/ArenaManager.h"
#include "features/items/AutoEquip.h"
#include "features/items/InterInventory.h"
#include "features/items/SlotPurchase.h"
#include "features/items/UIInventorySort.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "world/EntityMgr.h"

#include <map>

LAYOUT_COMPILED_HERE(UIInventory)

namespace
{
PART("UI/Parts/ItemGrid.json", UIInventory)

constexpr SlotPurchase places{.firstShopID = 11001, .lastShopID = 11035, .free = 80};
} // namespace

// ---- Content

void UIInventory::buildParts(LayoutBuilder& builder)
{
    ItemGrid::buildParts(builder);
    // The base has to build its parts first, because goButton is inherited from it.
    goButtonInven = GameObject::create("goButtonInven", goButton);
}

void UIInventory::created()
{
    ItemGrid::created();
    // Collects both buttons under one object, so that a single setActive() shows or hides them.
    // Windows other than the inventory reuse the grid without them.
    Gather(goButtonInven, {"OnAutoEquip", "OnSell"});
    goButtonInven->setActive(static_cast<bool>(baseNGUI.as<InterInventory>()));
}

/// Redraws the grid when it is shown again, because items may have changed while it was hidden.
void UIInventory::Opening()
{
    // Does nothing before started() has run, so an opening that comes earlier does not fill the
    // grid here.
    if (mStarted) UpdateData();
}

void UIInventory::SetData(int32_t nNewFilterType)
{
    // Logs only if a toggle has just been switched on, not if code sets the filter. -1 is no index
    // of the array below; filter 2, for example, logs "inven_accessory".
    const auto pressed = Toggle::current();
    if (pressed && pressed->value() && nNewFilterType != -1)
        Analytics::LogEvent(std::array{"inven_weapon", "inven_armor", "inven_accessory", "inven_soulstone",
                                       "inven_supply", "inven_other"}
                                .at(nNewFilterType));
    ItemGrid::SetData(nNewFilterType);
    ShowAutoEquip();
}

/// Enables or disables the button for equipping the best items.
void UIInventory::ShowAutoEquip()
{
    // A hidden button group counts as having no button, so other windows skip the comparison of
    // equipment.
    const auto button = goButtonInven->isActive() ? goButtonInven->find("OnAutoEquip") : nullptr;
    const auto game = GameData::Get();
    if (!button || !game || !game->_UserData) return;
    EnableUnless(button->get<Button>(), WearsBest(*game->_UserData) ? Localization::text("WhyNot.WearsBest") : "");
    // Has to follow the line above, which would enable the button again while the items are still
    // being changed.
    if (changes_) button->get<Button>()->setEnabled(false);
}

void UIInventory::GetItems(const _USER_DATA& user, const ItemAction& action) const { GetItemData(user, action); }

ItemGrid::Places UIInventory::GetPlaces(const _USER_DATA& user) const { return {user.nBuySlot[0], places.free}; }

void UIInventory::OnClickItem(const Ref<IconSlot>& iconSlot)
{
    // Null unless a click means item info and the grid is in the inventory window, so the special
    // cases below apply only there.
    const auto window = slotClickType == ItemInfo ? baseNGUI.as<InterInventory>() : nullptr;
    // While the socket view is open, a click offers the item to the stone panel instead of showing
    // its info.
    if (window && window->uiItemInfoStone && window->uiItemInfoStone->object()->isActive())
        return window->uiISocketStone->SetData(iconSlot->itemData);
    // Set before the base handles the click, because UIItemInfoNew::SetData() calls onUpdateButton
    // while it fills the view.
    if (window && uiItemInfo) uiItemInfo->onUpdateButton = {window, &InterInventory::ItemInfoButton_Inventory};
    if (slotClickType == ItemInfo) Analytics::LogEvent("inven_info_item");
    ItemGrid::OnClickItem(iconSlot);
}

void UIInventory::OnSell()
{
    Analytics::LogEvent("inven_sell");
    if (const auto window = baseNGUI.as<InterInventory>()) window->OnBatchSell();
}

void UIInventory::OnAutoEquip()
{
    Analytics::LogEvent("inven_autoequip");
    // Set before the task starts, so that a second press cannot start another one. UpdateEquip()
    // runs the action at both of its ends, which enables the button again.
    changes_ = true;
    ShowAutoEquip();
    NGUIManager::instance()->startTask(UpdateEquip({this, [this] {
                                                        changes_ = false;
                                                        ShowAutoEquip();
                                                    }}));
}

void UIInventory::AddSlot(Action actionDone)
{
    places.Ask(GameData::Inst()->_UserData->nBuySlot[0], std::move(actionDone));
}

// ---- Best equipment

/// Equips or unequips one item. Ends with the reply, whether it succeeded or not, or after a timeout.
Task UIInventory::ChangeEquip(eEQUIPSLOT slot, int32_t serial, bool putsOn)
{
    // Shared with the listener, because the answer may arrive after the timeout, when this
    // coroutine and its locals are gone.
    const auto answered = std::make_shared<bool>();
    const UIEquip::Result onAnswer = [answered](bool) { *answered = true; };
    if (putsOn)
        UIEquip::Send_ReqEquipItem(slot, serial, onAnswer);
    else
        UIEquip::Send_ReqUnEquipItem(slot, serial, onAnswer);
    // Keeps a lost answer from blocking the remaining slots: a change begun at 50 is given up
    // after 60.
    const double longest = Time::game() + 10; // timeout
    co_await Until([&] { return *answered || Time::game() > longest; });
}

Task UIInventory::UnEquipItemAll()
{
    // A copy, so that replies that change the deck do not disturb the loop. Serial 0 means an
    // empty slot.
    const auto worn = CurrentDeck(*GameData::Inst()->_UserData).nEquipItem;
    for (int32_t slot = 0; slot < +eEQUIPSLOT::EQUIPSLOT_PREMIUM; ++slot)
        if (worn[slot] != 0) co_await ChangeEquip(eEQUIPSLOT(slot), worn[slot], false);
}

namespace
{
/// Scope guard that combines updates of the player's character: ignores them in its scope, then requests a single one if there
/// were any.
class OneUpdate
{
public:
    OneUpdate() { NGUIManager::instance()->AddIgnorePacket(_PACKET_BROADCAST_CREATURE_UPDATE_ID); }
    ~OneUpdate()
    {
        // The player's windows may already be gone when a task is destroyed, hence Get() and the
        // null check.
        const auto windows = NGUIManager::Get();
        if (windows && windows->RemoveIgnorePacket(_PACKET_BROADCAST_CREATURE_UPDATE_ID) > 0)
            packets().Send_ReqPcInfo(GameData::Inst()->SequenceID);
    }
    // A copy would remove the ignored packet a second time.
    OneUpdate(const OneUpdate&) = delete;
};
} // namespace

Task UIInventory::UpdateEquip(Action actionDone)
{
    co_await NextFrame();
    const auto user = GameData::Inst()->_UserData;
    const auto wanted = BestEquipment(*user);
    // A copy that the ring loop below changes; it tracks what is still worn. It must have at least
    // as many slots as `wanted`, because std::equal() checks only the end of the first range.
    auto worn = CurrentDeck(*user).nEquipItem;
    if (std::equal(wanted.begin(), wanted.end(), worn.begin())) {
        constexpr uint32_t isBestAlready = 429;
        MessageBox::Set(TableHelper::GetString(isBestAlready));
        actionDone();
        co_return;
    }
    {
        // The inner scope ends before the pause below, so the single character update is requested
        // right after the last change.
        const OneUpdate once;
        // Removes both rings first: a ring may change sides, but cannot be in both slots at once.
        for (const int32_t first : {+eEQUIPSLOT::EQUIPSLOT_RING_1, +eEQUIPSLOT::EQUIPSLOT_EARRING_1}) {
            // A pair that is already right stays on. If only one side differs, both are removed:
            // worn A, B and wanted A, C takes off A and B, then puts on A and C.
            if (worn[first] == wanted[first] && worn[first + 1] == wanted[first + 1]) continue;
            // Setting the slot to 0 makes the second loop see it as empty and fill it again.
            for (const int32_t slot : {first, first + 1})
                if (const int32_t serial = std::exchange(worn[slot], 0))
                    co_await ChangeEquip(eEQUIPSLOT(slot), serial, false);
        }
        for (size_t slot = 0; slot < wanted.size(); ++slot) {
            if (wanted[slot] == worn[slot]) continue;
            // A wanted serial is put on; a wanted 0 means that the slot should be empty, so the
            // worn serial is taken off.
            const int32_t serial = wanted[slot] != 0 ? wanted[slot] : worn[slot];
            co_await ChangeEquip(eEQUIPSLOT(slot), serial, wanted[slot] != 0);
        }
    }
    // The button of OnAutoEquip() stays disabled during this pause, because the action runs after
    // it.
    co_await Seconds(2);
    actionDone();
}

// ---- Requests

static void beginCoolTime(const _TABLE_ITEM& row)
{
    const auto seconds = static_cast<int32_t>(row.dwitemcooltime);
    // Items with the same key share the cooldown. Send_ReqDrinkPotion() checks this key before it
    // sends.
    GameData::Inst()->AddCoolTime(row.CoolTimeKey(), static_cast<float>(seconds), seconds);
}

void UIInventory::Send_ReqUseItem(const Held<_ITEM_DATA>& itemData, int32_t nCount,
                                  Callback<void(const Held<_ITEM_DATA>&)> actionResult)
{
    // Nothing to use: reports failure without a request.
    if (nCount == 0) return actionResult(nullptr);
    // Looked up before sending, so that the cooldown does not depend on the item still existing
    // when the reply arrives.
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData->nItemID);
    const auto used = [actionResult, row](const auto& reply) {
        if (row) beginCoolTime(*row);
        UpdateItemData(user(), reply->ItemData);
        actionResult(part(reply, reply->ItemData));
    };
    const auto refused = [actionResult](int32_t) { actionResult(nullptr); };
    InterWait::ShowPacket(true);
    packets().Send_ReqUseItem(uncovering(used, refused), itemData->nSerial, nCount);
}

static void drink(const _PACKET_RESPONSE_DRINK_POTION& reply, const Callback<void(bool)>& actionResult)
{
    const auto game = GameData::Inst();
    const auto potion = GetItemData(*game->_UserData, reply.nPotionSerial);
    if (!potion) return;
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(potion->nItemID);
    // The reply carries the remaining count, not the number used, so it replaces the old one.
    potion->nCount = reply.nCount;
    CheckValid(*potion);
    if (const auto own = EntityMgr::instance()->_MyChar) {
        own->curHp = reply.nPoint[+ePOINT::HP];
        own->curMP = reply.nPoint[+ePOINT::MP];
        own->SetnameTextValue(own->curHp);
    }
    if (row) beginCoolTime(*row);
    actionResult(true);
}

void UIInventory::Send_ReqDrinkPotion(const Held<_ITEM_DATA>& itemData, Callback<void(bool)> actionResult)
{
    static std::map<std::string, AwaitedReply> drinks; // by cooldown key; the cooldown begins with the reply
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData->nItemID);
    const std::string key = row ? row->CoolTimeKey() : "";
    // The cooldown begins only with the reply, so it cannot stop a second click before that.
    // drinks[key] covers this gap.
    if (itemData->nSerial == 0 || ArenaManager::arenaType != ArenaManager::ARENATYPE::NONE ||
        GameData::Inst()->IsCoolTime(key) || drinks[key])
        return;
    const PacketListener<_PACKET_RESPONSE_DRINK_POTION> listener = [actionResult, mark = drinks[key].begin(),
                                                                    serial = itemData->nSerial](const auto& reply) {
        // Only a positive code is a success. Other codes start no cooldown and do not run the
        // action.
        if (reply->nReturnCode > 0)
            drink(*reply, actionResult);
        else if (reply->nReturnCode == ErrorCode::ERROR_OWN) // the potion no longer exists
            ClearItemData(*GameData::Inst()->_UserData, serial);
        return reply->nReturnCode;
    };
    // Shows no loading overlay: the game continues while the character drinks.
    packets().Send_ReqDrinkPotion(listener, itemData->nSerial);
}

void UIInventory::Send_ReqInventorySort(int32_t time, Action actionResponse)
{
    static int32_t lastInventorySort = 0;
    const auto now = static_cast<int32_t>(Time::real());
    // Within the interval the action runs at once, without a request: with `time` 10, a call 4
    // seconds after the last request is answered locally. The time is stored when sending, so a
    // failed request counts too.
    if (now - lastInventorySort < time) return actionResponse();
    lastInventorySort = now;
    const PacketListener<_PACKET_RESPONSE_INVENTORY_SORT> listener = [actionResponse](const auto& reply) {
        CopyItemData(GameData::Inst()->_UserData->ItemData, reply->ItemData);
        CoroutineAgent::OnNextFrameRoutine(actionResponse);
        return 1;
    };
    packets().Send_ReqInventorySort(listener);
}

void UIInventory::Send_ReqItemLockChange(int32_t nSerial, bool bLock, Action actionResponse)
{
    const auto changed = [actionResponse](const auto& reply) {
        // The lock changes locally only after the server has confirmed it, and before the action
        // reads it.
        UpdateItemData(user(), reply->ItemData);
        actionResponse();
    };
    packets().Send_ReqItemLockChange(covered(changed), nSerial, bLock);
}
