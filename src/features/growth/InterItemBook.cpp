/*
 * Shows equipment sets in two lists, clothes and accessories, and marks those with a reward to
 * claim. The sets' state lives in the user's record, which is replaced by the reply on opening and
 * by a notification later; lists and badges are derived from it afterwards. The list items are
 * created once, by whichever of UpdateData and CheckNewContent needs them first, and _SetData
 * guards against a second set of copies.
 */
#include "features/growth/InterItemBook.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Books.h"
#include "packets/Covered.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterSetItem.prefab", InterItemBook)
}

void InterItemBook::created()
{
    NGUIBehaviour::created();
    uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::SetItem);
    uiItemInfo->object()->setActive(false);
}

void InterItemBook::started() { uiTitlebar->SetTitle(TableHelper::GetString(347)); }

void InterItemBook::OnOpen()
{
    const auto show = [this](const Held<_PACKET_RESPONSE_EQUIP_BOOK_INFO>& reply) {
        NGUIBehaviour::OnOpen();
        GameData::Inst()->_UserData->EquipBook = reply->EquipBook;
        if (const auto entities = EntityMgr::Get())
            entities->UpdateUICharacter(PlayerAbilityTool::playerAbilityInfo.creaturePC());
        // Runs before CheckNewContent, so the items exist by then and that method does not fill
        // both lists again.
        UpdateData();
        CheckNewContent(false);
    };
    packets().Send_ReqEquipBookInfo(covered(this, show));
}

void InterItemBook::OnClose(bool bBack)
{
    if (const auto entities = EntityMgr::Get()) entities->UIPlayerUpdate();
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    BadgeManager::instance()->CheckBadgePath(NGType::ItemBook);
}

// ---- Sets

UIItemBook& InterItemBook::BookOf(int32_t type) const { return type == 1 ? *uiClothesBook : *uiAccessoryBook; }

void InterItemBook::SetData()
{
    _SetData = true;
    const auto game = GameData::Inst();
    const auto tables = TableManager::instance();
    // A 0 for job or faction means that the set is open to all of them. A row with job 0 and a
    // faction is therefore listed for every class of that faction. Sets of a later service step
    // are left out.
    for (const auto* const row : tables->Query("(dwJob = 0 or dwJob = {0}) and (dwClassifyForce = 0 or "
                                               "dwClassifyForce = {1}) and dwServiceStep <= {2}",
                                               tables->mTableEquipmentBook, +game->_UserData->eClass,
                                               +game->_UserData->eFaction, game->dwServiceStep))
    {
        UIItemBook& book = BookOf(row->dwType);
        const auto item = bookItem.copy(book.uiTable->object());
        item->object()->name = StringMng::Format("EquipBook_{0}", row->dwID);
        item->SetData(*row, uiItemInfo);
        book._itemBookList.push_back(item);
    }
}

void InterItemBook::UpdateData()
{
    if (!_SetData) SetData();
    UpdateTab();
}

void InterItemBook::UpdateTab()
{
    // The details were opened from an item of a list that is about to be hidden or refreshed, so
    // they are closed first.
    uiItemInfo->OnClose();
    uiClothesBook->object()->setActive(nTab == 0);
    uiAccessoryBook->object()->setActive(nTab == 1);
    (nTab == 0 ? uiClothesBook : uiAccessoryBook)->UpdateData();
}

void InterItemBook::OnTurnedOn(int32_t tab)
{
    // The handler can also run for the toggle that is being turned off; reacting to that one would
    // switch back to the tab just left.
    if (!Toggle::current()->value()) return;
    nTab = tab;
    UpdateTab();
}

// ---- Badges

void InterItemBook::CheckNewItemBook(const std::function<void(int32_t type, int32_t grade)>& actionTab)
{
    const auto& user = GameData::Inst()->_UserData;
    // Without a user record there is nothing to claim, so the badge check reports false.
    if (!user) return;
    for (const _EQUIP_BOOK& set : user->EquipBook) {
        if (set.eRewardState != eEQUIP_BOOK_REWARD_STATE::eEQUIP_BOOK_STATE_REWARD_COMPLETE) continue;
        const auto* const row = TableManager::instance()->mTableEquipmentBook.Find(set.nID);
        if (row) actionTab(row->dwType, row->dwGrade);
    }
}

BADGE(NGType::ItemBook, InterItemBook, Start)
void InterItemBook::CheckBadgePath(Callback<void(bool)> actionResult)
{
    bool isNew = false;
    CheckNewItemBook([&](int32_t, int32_t) { isNew = true; });
    actionResult(isNew);
}

void InterItemBook::CheckNewContent(bool)
{
    // A notification can lead here before the lists have been filled. Both are updated then,
    // whereas UpdateTab handles only the visible one.
    if (!_SetData) {
        SetData();
        uiClothesBook->UpdateData();
        uiAccessoryBook->UpdateData();
    }
    for (const auto& book : {uiClothesBook, uiAccessoryBook})
        for (const auto& mark : book->_new) mark->setActive(false);
    // All marks are cleared beforehand because the loop below only turns marks on.
    for (const auto& mark : _new) mark->setActive(false);
    CheckNewItemBook([this](int32_t type, int32_t grade) {
        // The highest grade maps to slot 0 and the next lower one to slot 1. A grade above the
        // highest turns into a huge unsigned number and fails the range check, as does one that is
        // too low; the mark of the main tab is still shown.
        const auto tab = static_cast<size_t>(UIItemBook::highestGrade - grade);
        if (tab < UIItemBook::TABSIZE) BookOf(type)._new[tab]->setActive(true);
        _new[type == 1 ? 0 : 1]->setActive(true);
    });
}

// ---- Notifications

RECV(_PACKET_SEND_EQUIP_BOOK_INFO)
{
    // The badges are computed from the record, so it has to be replaced before the window is told.
    user().EquipBook = data->EquipBook;
    showOrMark<InterItemBook>(NGType::ItemBook, [](InterItemBook& book) { book.CheckNewContent(false); });
    return 0;
}
