// Actions of the inventory's item panel, by item type.

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/Localization.h"
#include "engine/ui/TweenAlpha.h"
#include "engine/ui/TweenPosition.h"
#include "engine/ui/TweenScale.h"
#include "features/growth/InterNicknameColor.h"
#include "features/growth/InterPetBook.h"
#include "features/growth/InterTitle.h"
#include "features/growth/InterTreasure.h"
#include "features/growth/SkillManager.h"
#include "features/items/InterInventory.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/quests/InterQuest.h"
#include "features/quests/InterSubQuestMsg01.h"
#include "features/quests/TutorialManager.h"
#include "features/shop/InterShop.h"
#include "features/social/InterCouple.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

namespace
{
using Item = Held<_ITEM_DATA>;
using Info = Ref<UIItemInfoNew>;

/// Disables the buttons of the item panel, and closes the panel in the next frame.
void closeNextFrame(const Info& info)
{
    // Switches the buttons off at once, so that a second press can't send another request in the
    // frame before the panel closes.
    info->SwitchOffButtons();
    CoroutineAgent::OnNextFrameRoutine({info, [info] { info->OnClose(); }});
}

std::string questionToUse(const _TABLE_ITEM& row) { return StringMng::Format(text(367), row.ItemName()); }

void useOne(const Info& info, const Item& item)
{
    // Ignores what the reply says is left: the panel closes even if the callback gets a null item.
    UIInventory::Send_ReqUseItem(item, 1, {info, [info](const Item&) { closeNextFrame(info); }});
}

// ---- Packs: opened in batches, or one by one if the player chooses the content

bool isChoice(const _TABLE_ITEM& row)
{
    constexpr int32_t playerChooses = 3;
    // Both conditions must hold. A class pack with another count type is opened in batches, like a
    // level pack.
    return row.dwItemType == eITEMTYPE::ITEMTYPE_PACK_CLASS &&
           TableHelper::GetItemPackClassCountType(static_cast<int32_t>(row.dwPackLink)) == playerChooses;
}

void openChoices(const Info& info, const Item& item, int32_t count)
{
    using State = PacketDispatcher::RepeatState;
    // Each repetition opens one pack and sets Hold before it sends the request. `answered` is
    // called last, after the state and the panel have been dealt with.
    const auto openOne = [info, item](const Action& answered) {
        PacketDispatcher::repeatState = State::Hold; // until the player has chosen
        UIInventory::Send_ReqUseItem(item, 1, [info, answered](const Item& left) {
            // A null item stops the remaining repetitions. The panel closes on null or an empty
            // stack; if the player chose fewer packs than the stack holds, it stays open.
            if (!left) PacketDispatcher::repeatState = State::Break;
            if (!left || left->nCount == 0) closeNextFrame(info);
            answered();
        });
    };
    NGUIManager::instance()->startTask(PacketDispatcher::Repeat(count, openOne, {}));
}

/// Returns how many packs one request may open. Limits the total content to about 20 items, but allows at least one pack.
int32_t packsPerRequest(const _TABLE_ITEM& row)
{
    constexpr int32_t mostItems = 20;
    const auto link = static_cast<int32_t>(row.dwPackLink);
    // The content of a class pack is counted by its link alone, that of a level pack also by the
    // player's level.
    const int32_t items = row.dwItemType == eITEMTYPE::ITEMTYPE_PACK_CLASS
                              ? TableHelper::GetItemPackClassCount(link)
                              : TableHelper::GetItemPackLevelCount(link, user().nPoint[+ePOINT::LEVEL]);
    // The clamp prevents a division by zero and a result of 0. With 3 items per pack, 20 / 3 gives
    // 6 packs; with 50, the clamp gives 20 / 20 = 1; with 0, it gives 20 / 1 = 20.
    return mostItems / std::clamp(items, 1, mostItems);
}

void openPacks(const Info& info, const Item& item, const _TABLE_ITEM& row, int32_t count)
{
    using State = PacketDispatcher::RepeatState;
    const int32_t atOnce = packsPerRequest(row);
    // Shared, because the callbacks hold copies of the pointer and each reply must reduce the same
    // counter.
    const auto left = std::make_shared<int32_t>(count);
    const auto openSome = [=](const Action& answered) {
        PacketDispatcher::repeatState = State::Delay;
        // The last request asks only for the rest. For 50 packs at 6 per request, eight requests
        // open 48 and the ninth opens 2.
        UIInventory::Send_ReqUseItem(item, std::min(atOnce, *left), [=](const Item& pack) {
            *left -= atOnce;
            // The counter drops by a full batch even after a smaller last one (2 - 6 = -4), hence
            // `<= 0` and not `== 0`. A null or used-up pack also ends the run early.
            if (!pack || *left <= 0 || pack->nCount == 0) {
                PacketDispatcher::repeatState = State::Break;
                closeNextFrame(info);
            }
            answered();
        });
    };
    // Rounds up, so that a partial batch gets its own request: (50 + 5) / 6 = 9.
    NGUIManager::instance()->startTask(PacketDispatcher::Repeat((count + atOnce - 1) / atOnce, openSome, {}));
}

void openPack(const Info& info, const Item& item, const _TABLE_ITEM& row)
{
    // A single pack needs no dialog to ask for the count, and no repetition.
    if (item->nCount == 1) return useOne(info, item);
    // Captures `row` by reference, here and in the other button actions, so the row must outlive
    // the dialog and the panel's buttons.
    const auto chosen = [info, item, &row](int32_t, int32_t count) {
        isChoice(row) ? openChoices(info, item, count) : openPacks(info, item, row, count);
    };
    const auto dialog = NGUIManager::instance()->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true);
    if (dialog) dialog->Open(InterSubQuestMsg02::Use, item, {info, chosen});
}

// ---- Buffs

void strengthen(const Info& info, const Item& item, const _TABLE_ITEM& row)
{
    // CheckAuraOverlap() calls back only if the item may be used. Otherwise it shows a message
    // itself, and no question follows.
    InterInventory::CheckAuraOverlap(
        row, {info, [info, item, &row](bool replaces) {
                  // `replaces` is true if the overlap is AuraOverlap::Anew; the player then gets a
                  // question of its own instead of the usual one.
                  MessageBox::Ask(replaces ? text(154) : questionToUse(row), {info, [=] { useOne(info, item); }});
              }});
}

// ---- Titles, treasure stones, scrolls

void learnTitle(const Info& info, const Item& item)
{
    // Checked before the request, so a title that the player already has is not sent for use.
    if (InterTitle::HasTitle(item->nItemID)) return MessageBox::Set(text(706));
    UIInventory::Send_ReqUseItem(item, 1, {info, [info](const Item& left) {
                                               // On a null item, the panel stays open and its
                                               // buttons stay as they are.
                                               if (!left) return;
                                               if (TableHelper::IsItemType(left->nItemID, eITEMTYPE::ITEMTYPE_TITLE))
                                                   InterMessage::Set(text(707));
                                               closeNextFrame(info);
                                           }});
}

void showTreasureStone(const Info& info, const Item& item)
{
    static bool isRefreshing = false; // true while a reply refreshes the panel, which must not send the request again
    const bool gathers = EchoStone::gathers(*item);
    // The flag covers only what runs inside Refresh(). That call must therefore rebuild the
    // buttons before it returns, or the rebuilt panel would send the request again.
    const Action refresh(info, [info] {
        isRefreshing = true;
        info->Refresh();
        isRefreshing = false;
    });
    // Asks for the stone's state only while it gathers. The reply runs `refresh`, which leads back
    // here with the flag set, and this ends the cycle.
    if (gathers && !isRefreshing) InterTreasure::Send_ReqGiboExpStoneActiveInfo(refresh);
    info->ActionButtonBottom(0, Localization::text(gathers ? "Deactivate" : "Activate"), [=] {
        MessageBox::Ask(Localization::text(gathers ? "EchoStoneOff" : "EchoStoneOn"), [=] {
            // Reads the state again when the player confirms, instead of using `gathers`, which
            // dates from when the button was made.
            InterTreasure::Send_ReqGiboExpStoneActiveChange(
                item->nSerial, EchoStone::gathers(*item) ? EchoStone::off : EchoStone::on, refresh);
        });
    });
}

void showScroll(const Info& info, const Item& item, const _TABLE_ITEM& row)
{
    const auto reset = [info] {
        const auto dialog = NGUIManager::instance()->GetUI<InterSubQuestMsg01>(NGType::SubQuestMsg01, true);
        if (dialog) dialog->Open({info, &UIItemInfoNew::Refresh});
    };
    const bool canReset = user().nQuestCount[+eQUESTCOUNT::QUESTCOUNT_ITEM] == 0; // today's item quests are used up
    // While the count is not 0, the button gets its label but an empty action. It is set before
    // the checks below, so it also appears in the wrong zone or at too low a level.
    info->ActionButtonBottom(2, text(318), canReset ? Action(reset) : Action());

    const int32_t zone = GameData::Inst()->curZoneID;
    // `dwgender` is matched with the zone here, not with the character: zone 2001 needs 1, zone
    // 2003 needs 3, and other zones accept any value.
    const bool isHere = (zone != 2001 || row.dwgender == 1) && (zone != 2003 || row.dwgender == 3);
    if (!isHere || user().nPoint[+ePOINT::LEVEL] < static_cast<int32_t>(row.dwReqgrade)) return;
    info->ActionButtonBottom(0, text(319), [item] {
        const auto quests = NGUIManager::instance()->GetUI<InterQuest>(NGType::Quest, true);
        if (!quests || !quests->uiSubQuest) return;
        quests->uiSubQuest->InvenSubQuestRun(item, [] {
            // Looks the bag up when the quest code calls back, as it may be missing or closed by
            // then.
            const auto bag = NGUIManager::instance()->GetUI(NGType::Inventory, false);
            if (bag && bag->IsOpened()) bag->OnClose(false);
        });
    });
}

void showSkillBook(const Info& info, const Item& item, const _TABLE_ITEM& row)
{
    const auto skills = SkillManager::instance();
    if (skills->CheckRequireSkill(static_cast<int32_t>(row.dwItem_Ability_index))) return; // already learned
    info->ActionButtonBottom(0, text(116), {info, [=] {
                                                skills->UseSkillBook(item, {info, [info] { closeNextFrame(info); }});
                                            }});
}

/// Opens the pet book, and shows the pet that belongs to an essence. The pet and its essence have the same id.
void showPetOf(const Item& essence)
{
    // Opens the book before looking it up, so that ShowPet() acts on an open window. If the lookup
    // fails, the tutorial step below is still reported.
    open(NGType::PetBook);
    if (const auto pets = NGUIManager::instance()->GetUI<InterPetBook>(NGType::PetBook, false))
        pets->ShowPet(essence->nItemID);
    TutorialManager::CheckTutorialButtonClick(2300, 1, {});
}

void changeNameColor(const Info& info, const Item& item)
{
    const auto window = NGUIManager::instance()->GetUI<InterNicknameColor>(NGType::NicknameColor, true);
    if (!window) return;
    window->OnOpen();
    // Only hands over the serial: this function sends no request itself, so there is no reply to
    // wait for and the panel closes immediately.
    window->nItemSerial = item->nSerial;
    info->OnClose();
}

// ---- Equipment

/// Adds the button to equip or unequip the item, but not for all kinds of equipment: pet equipment has none, for example.
/// Returns whether the item is equipment that the character's class can use.
bool showEquipment(const Info& info, const Item& item, const _TABLE_ITEM& row)
{
    const bool isCostume = row.dwItemType == eITEMTYPE::ITEMTYPE_COSTUME;
    const bool isAura = row.dwItemType == eITEMTYPE::ITEMTYPE_EQUIP_AURA;
    const bool isWorn = isCostume || isAura || row.dwItemType == eITEMTYPE::ITEMTYPE_EQUIP;
    // A required class of 0 fits every class. On false, ShowActions() goes on to the actions for
    // other item types.
    if (!isWorn || (row.dwReqClass != 0 && std::cmp_not_equal(row.dwReqClass, +user().eClass))) return false;

    const bool isRing = row.dwEquipItemType == eEQUIPTYPE::EQUIPTYPE_COUPLE;
    // The couple ring is exempted first, as this comparison would otherwise also depend on where
    // its type lies in the enum. Returning true without a button ends ShowActions().
    if (!isRing && row.dwEquipItemType >= eEQUIPTYPE::EQUIPTYPE_PET_NECKRACE) return true;
    const int32_t preset = isRing      ? GetPreset_EquipCouple(user(), item->nSerial)
                           : isCostume ? GetPreset_EquipCostume(user(), item->nSerial)
                                       : GetPreset_EquipItem(user(), item->nSerial);
    // Outside a couple, a ring that is in no preset (-1) can't be put on. One that is still in a
    // preset keeps its button.
    if (isRing && !InterCouple::isCouple && preset == -1) return true;
    // Only the active preset counts. With preset 0 active, an item worn in preset 2 still gets the
    // label for equipping.
    const bool comesOff = preset == user().nDeckPreset;
    const bool hasExpired = isAura && GetDateTime(item->dtExpireTime) <= GameData::Inst()->GetServerDateTimeNow();
    // Switches the buttons off before the request, not just on the reply, so that the change can't
    // be sent twice in between.
    const Action change(info, [info, item, &row] {
        info->SwitchOffButtons();
        UIEquip::ChangeEquip(item, row, {info, [info](bool) { closeNextFrame(info); }});
    });
    // An expired aura can't be put on, but one that is worn can still be taken off.
    info->ActionButtonBottom(0, text(comesOff ? 115 : 114), hasExpired && !comesOff ? Action() : change);
    return true;
}
} // namespace

void InterInventory::ItemInfoButton_Inventory(const Info& uiItemInfo, const Item& itemData, const _TABLE_ITEM* tblItem)
{
    // ShowActions() sets only the buttons that apply, so the previous item's must be blanked
    // first. Without a table row, all three stay blank.
    for (int32_t button = 0; button < 3; ++button) uiItemInfo->ActionButtonBottom(button, "");
    if (tblItem) ShowActions(uiItemInfo, itemData, *tblItem);
    uiItemInfo->RepositionButtons();
}

void InterInventory::ShowActions(const Info& info, const Item& item, const _TABLE_ITEM& row)
{
    const Action sell(info, [=] {
        // Any code other than 1 leaves the panel open.
        InterShop::OnSell(item, {info, [info](int32_t code) {
                                     if (code == 1) closeNextFrame(info);
                                 }});
    });
    // Worn items get no sell button. Locked ones get the button with an empty action.
    if (row.dwCanStoreSell == 1 && !IsWorn(user(), item->nSerial))
        info->ActionButtonBottom(1, text(320), item->nLock == 1 ? Action() : sell);
    // Comes after the sell button, so that equipment can be sold too, and before the use actions,
    // which don't apply to it.
    if (showEquipment(info, item, row)) return;

    using enum eITEMTYPE;
    const auto show = [&](int32_t name, auto action) { info->ActionButtonBottom(0, text(name), Action(info, action)); };
    // Wraps an action so that it runs only after the player has agreed to the question.
    const auto afterQuestion = [&row](const Action& action) {
        return [&row, action] { MessageBox::Ask(questionToUse(row), action); };
    };
    // Treasure stones and unstackable titles come before the `dwCanUse` check, so they get their
    // buttons whatever its value. Other titles have to pass it.
    if (row.dwItemType == ITEMTYPE_GIBO_STONE) return showTreasureStone(info, item);
    if (row.dwItemType == ITEMTYPE_TITLE && row.dwMaxOverlapCount == 1)
        return show(116, [=] { learnTitle(info, item); });
    if (row.dwCanUse != 1) return;
    switch (row.dwItemType) {
    case ITEMTYPE_TELEPORT:
    case ITEMTYPE_SPEAKER: return;
    case ITEMTYPE_POTION_HP:
    case ITEMTYPE_POTION_MP:
        return show(116, [=] {
            UIInventory::Send_ReqDrinkPotion(item, {info, [info](bool) { closeNextFrame(info); }});
        });
    case ITEMTYPE_PET_STONE: return show(416, [item] { showPetOf(item); });
    case ITEMTYPE_SKILLBOOK: return showSkillBook(info, item, row);
    case ITEMTYPE_QUESTSCROLL: return showScroll(info, item, row);
    case ITEMTYPE_PACK_CLASS:
    // Asks no general question, since openPack() lets the player pick a count unless there is just
    // one pack.
    case ITEMTYPE_PACK_LEVEL: return show(116, [info, item, &row] { openPack(info, item, row); });
    case ITEMTYPE_NICKNAME_COLOR: return show(116, afterQuestion({info, [=] { changeNameColor(info, item); }}));
    case ITEMTYPE_NICKNAME_CHANGE:
        // Bound to the inventory and not to the panel, because the input box belongs to the
        // inventory. It needs only the serial.
        return show(116, afterQuestion({this, [this, serial = item->nSerial] { ShowInputBox(serial); }}));
    default:
        // Items with a skill and group buffs may overlap with running auras, so they go through
        // strengthen() instead of straight to the question.
        if (row.dwUseSkillID != 0 || row.dwItemType == ITEMTYPE_GROUP_BUFF)
            return show(116, [info, item, &row] { strengthen(info, item, row); });
        show(116, afterQuestion({info, [=] { useOne(info, item); }}));
    }
}

void InterInventory::CheckAuraOverlap(const _TABLE_ITEM& row, const Callback<void(bool)>& action)
{
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    // The first aura with an overlap decides for the whole item. If the results are None, Longest
    // and Anew, the player sees message 155, `action` is not called, and the third aura is never
    // examined.
    for (const auto& aura : AurasOf(row)) {
        const _TABLE_AURA* const effect = TableManager::instance()->mTableAura.Find(aura.dwIndex);
        // An index without a table row ends the list. Unless an earlier aura has decided, the item
        // then counts as free of overlaps.
        if (!effect) break;
        switch (GetAuraOverlap(user(), *effect, aura.fTime, now)) {
        case AuraOverlap::None: continue;
        case AuraOverlap::Anew: return action(true);
        case AuraOverlap::Longer: return action(false);
        case AuraOverlap::OnlyOnce: return MessageBox::Set(text(555));
        case AuraOverlap::Longest: return MessageBox::Set(text(155));
        }
    }
    action(false);
}

// ---- Renaming the character

void InterInventory::ShowInputBox(int32_t nSerial)
{
    // The callback keeps the serial, so that each new attempt renames with the same item.
    uiInputBox->OnOpen(text(1109), {this, [this, nSerial](const std::string& typed) { ChangeName(nSerial, typed); }});
}

void InterInventory::ChangeName(int32_t nSerial, const std::string& name)
{
    const Action askAgain(this, [this, nSerial] { ShowInputBox(nSerial); });
    constexpr int32_t bannedName = -153;
    // A banned name is refused without a request. The input box comes back once the error message
    // has been answered.
    if (GameData::IsBannedName(name)) return TableHelper::ErrorMessage(bannedName, [askAgain](bool) { askAgain(); });
    const PacketListener<_PACKET_RESPONSE_NICKNAME_CHANGE> listener(
        this, [this, askAgain](const Held<_PACKET_RESPONSE_NICKNAME_CHANGE>& reply) {
            // Only code 1 is a success. After any other, the box reopens in the next frame, when
            // this listener has returned.
            if (reply->nReturnCode == 1)
                TakeName(*reply);
            else
                CoroutineAgent::OnNextFrameRoutine(askAgain);
            return reply->nReturnCode;
        });
    packets().Send_ReqNicknameChange(listener, nSerial, 1, name);
}

void InterInventory::TakeName(const _PACKET_RESPONSE_NICKNAME_CHANGE& reply)
{
    // The item and the name are stored before the panel is refreshed below, so that it shows the
    // new state.
    UpdateItemData(user(), reply.ItemData);
    const std::string name = reply.szChangeNickName.ToString();
    user().szNickName = reply.szChangeNickName;
    if (const auto own = EntityMgr::instance()->_MyChar) {
        if (own->info) own->info->szName = reply.szChangeNickName;
        own->SetNameText(name);
    }
    uiInventory->RefleshItemInfo();
    // The coroutine takes the name by value: it runs on after this function has returned and its
    // local string is gone.
    startTask(ShowNameChangeFX(name));
}

/// Animates the new name: it grows at the input box, moves to the name label, and blinks there.
Task InterInventory::ShowNameChangeFX(std::string name)
{
    const auto flying = uiEquip->labelCharacterNameFx;
    const auto place = uiEquip->labelCharacterName;
    // Without both labels there is no animation, and the name label is not updated here either.
    if (!flying || !place) co_return;
    const Ref<GameObject> object = flying->object();
    const auto fade = object->getOrAdd<TweenAlpha>();
    const auto grow = object->getOrAdd<TweenScale>();
    const auto fly = object->getOrAdd<TweenPosition>();
    flying->setText(name);
    object->setWorldPosition(uiInputBox->input->object()->worldPosition());
    constexpr Vec3 small(1 / 3.0f, 1 / 3.0f, 1);
    object->setScale(small);
    // Made transparent before it is activated, so that the text doesn't flash up before the fade
    // begins.
    flying->setAlpha(0);
    object->setActive(true);
    for (const Ref<Tweener>& tween : {Ref<Tweener>(fade), Ref<Tweener>(grow), Ref<Tweener>(fly)})
        tween->easing = Tweener::Easing::EaseIn;
    // The timeline: fade in and grow until 0.5 s, effect and pause until 1.0 s, flight and
    // shrinking until 1.5 s, then blinking until 2.5 s.
    fade->playTo(1, 0.5f);
    grow->playTo({1, 1, 1}, 0.5f);
    co_await Seconds(0.5f);
    NGUIManager::AddFx("FX_UI_Dungeonend_01", uiEquip->object(), 0);
    co_await Seconds(0.5f);
    fly->playTo(place->object()->position(), 0.5f);
    grow->playTo(small, 0.5f);
    co_await Seconds(0.5f);
    // The name label keeps its old text until the flying copy has arrived and is hidden.
    object->setActive(false);
    place->setText(name);
    // Read before the blinking starts, as the loop overwrites it. Even steps are red and odd ones
    // usual, which makes five flashes of 0.1 s.
    const Color usual = place->color();
    for (int i = 0; i < 10; ++i) {
        place->setColor(i % 2 == 0 ? Color(1, 0, 0) : usual);
        co_await Seconds(0.1f);
    }
    place->setColor(usual);
}
