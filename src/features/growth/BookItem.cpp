/*
 * Shows one equipment set, marks the pieces the player lacks and handles the claim of the set's
 * reward. SetData() binds the table row that the other methods read through _tbl, so it must run
 * first. UpdateData() then compares the pieces with the player's record and copies the reward
 * state, which decides whether OnbtnReward() offers a claim or just a preview. A confirmed claim
 * goes through SendReward(), whose reply updates both the player's record and the widget.
 */
#include "features/growth/BookItem.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterBook.h"
#include "features/growth/InterItemBook.h"
#include "features/items/InterIconMessage.h"
#include "net/protocol/packets/Books.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/PlayerBuildChar.h"

namespace
{
COMPONENT(BookItem)

using enum eEQUIP_BOOK_STATE;
using enum eEQUIP_BOOK_REWARD_STATE;

constexpr int32_t clothes = 1;               // value of dwType
constexpr uint32_t reward = 529, take = 530; // text ids

/// Returns the player's record of equipment set `id`. Null if there is none.
_EQUIP_BOOK* findRecord(int32_t id)
{
    auto& books = user().EquipBook;
    const auto found = std::ranges::find(books, id, &_EQUIP_BOOK::nID);
    return found == books.end() ? nullptr : &*found;
}

_ITEM_DATA sample(int32_t itemID, int32_t count) { return {.nSerial = -1, .nItemID = itemID, .nCount = count}; }
} // namespace

void BookItem::SetData(const _TABLE_EQUIPMENT_BOOK& tbl, const Ref<UIItemInfoNew>& uiItemInfo)
{
    // Keeps a pointer, so the table row must outlive this widget.
    _tbl = &tbl;
    _uiItemInfo = uiItemInfo;
    UICommon::Show(_equipWeapon, tbl.dwType == clothes);
    UICommon::Show(_equipArmor, tbl.dwType == clothes);
    for (size_t i = 0; i < _IconSlot.size(); ++i) {
        const int32_t item = tbl.ItemId[i];
        UICommon::Show(_IconSlot[i], item != 0);
        if (item == 0) continue;
        _IconSlot[i]->SetItemIcon(std::make_shared<_ITEM_DATA>(sample(item, 1)));
        _IconSlot[i]->onClickItem = {this, &BookItem::OnClickItem};
    }
}

bool BookItem::CheckEquipBook(int32_t itemID) const
{
    const _EQUIP_BOOK* const record = findRecord(_tbl->dwID);
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemID);
    if (!record || !row) return true;
    // The record lists book groups, not item ids, so items that share a group count as the same
    // piece. The index found also selects the take state: a group at index 2 is judged by
    // eTakeState[2]. An unlisted group counts as missing.
    const auto place = std::ranges::find(record->nItemID, static_cast<int32_t>(row->dwbookGroup));
    return place == record->nItemID.end() ||
           record->eTakeState[static_cast<size_t>(place - record->nItemID.begin())] != eEQUIP_BOOK_STATE_TAKE;
}

// The totals are added to, not reset, so a caller can sum several sets and must initialize them
// itself. Four ids with one 0 and two pieces collected add 3 to totalcount and 2 to count.
void BookItem::UpdateData(int32_t& count, int32_t& totalcount)
{
    for (size_t i = 0; i < _IconSlot.size(); ++i) {
        const int32_t item = _tbl->ItemId[i];
        if (item == 0) continue;
        const bool isMissing = CheckEquipBook(item);
        ++totalcount;
        if (!isMissing) ++count;
        _IconSlot[i]->SetBlock(isMissing, false);
    }
    // Without a record, rewardState keeps its former value.
    if (const _EQUIP_BOOK* const record = findRecord(_tbl->dwID)) rewardState = record->eRewardState;
    ShowState();
}

void BookItem::ShowState()
{
    // COMPLETE means the reward can be claimed, and RECIEVE that it has been. The block therefore
    // shows both before and after the claimable phase.
    const bool isComplete = rewardState == eEQUIP_BOOK_STATE_REWARD_COMPLETE;
    labelText->setText(TableHelper::GetString(isComplete ? take : reward));
    objRewardBlock->setActive(!isComplete);
    objComplete->setActive(rewardState == eEQUIP_BOOK_STATE_REWARD_RECIEVE);
}

// ---- Reward

void BookItem::OnbtnReward()
{
    std::vector<_ITEM_DATA> goods;
    // RewardId and RewarValue run in parallel, and id 0 marks an empty place.
    for (size_t i = 0; i < _tbl->RewardId.size(); ++i)
        if (_tbl->RewardId[i] != 0) goods.push_back(sample(_tbl->RewardId[i], _tbl->RewarValue[i]));
    const auto message = NGUIManager::instance()->GetUI<InterIconMessage>(NGType::IconMessage, true);
    if (rewardState != eEQUIP_BOOK_STATE_REWARD_COMPLETE)
        return message->SetItemMessage(TableHelper::GetString(reward), goods, 0);

    Analytics::LogEvent("collection_reward");
    const auto onAnswer = [this](bool yes, const std::vector<int32_t>&) {
        if (yes) SendReward();
    };
    message->SetItemMessage(TableHelper::GetString(take), goods, 0, {this, onAnswer});
}

/// Claims the reward of the set. The reply is processed even if the window has closed meanwhile.
void BookItem::SendReward()
{
    // The lambda keeps the id, not a record pointer, and looks the record up again when the reply
    // comes, as the records may have changed by then.
    const auto onReply = [row = Ref<BookItem>(this), id = _tbl->dwID](const auto& reply) {
        // A code of 0 or below changes nothing, so the reward stays claimable.
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        if (_EQUIP_BOOK* const record = findRecord(id)) record->eRewardState = eEQUIP_BOOK_STATE_REWARD_RECIEVE;
        if (row) {
            row->rewardState = eEQUIP_BOOK_STATE_REWARD_RECIEVE;
            row->ShowState();
        }
        // Comes after the record is updated, so that the content and badge checks run on the new
        // state.
        if (const auto book = NGUIManager::instance()->GetUI<InterItemBook>(NGType::ItemBook, false))
            book->CheckNewContent(false);
        BadgeManager::instance()->CheckBadgePath(NGType::ItemBook);
        InterBook::TakeReward(reply->RewardData);
        return reply->nReturnCode;
    };
    packets().Send_ReqEquipBookReward(PacketListener<_PACKET_RESPONSE_EQUIP_BOOK_REWARD>(onReply), _tbl->dwID);
}

// ---- Preview

void BookItem::OnClickItem(const Ref<IconSlot>& slot)
{
    Analytics::LogEvent("collection_iteminfo");
    if (!_uiItemInfo) return;
    _uiItemInfo->SetData(nullptr, slot->itemData);
    _uiItemInfo->RepositionButtons();
}

// The set's first id is worn as the weapon and the second as the armor.
void BookItem::OnEquipWeapon() { TryOn(0, +Character::eEquipParts::WEAPON); }
void BookItem::OnEquipArmor() { TryOn(1, +Character::eEquipParts::ARMOR); }

void BookItem::TryOn(size_t item, int32_t parts)
{
    if (_uiItemInfo) _uiItemInfo->OnClose(); // the panel would cover the character
    const auto entities = EntityMgr::Get();
    const auto model = entities ? entities->uiCharacter : nullptr;
    if (model && model->entityGO)
        model->_PBC->ChangeWearCalc(_tbl->ItemId[item], static_cast<Character::eEquipParts>(parts));
}
