/*
 * Runs a book of monsters grouped by area, with a progress value and staged rewards for an area.
 * SetTable has to come first: it builds the areas and their toggles, and the other methods look
 * them up through Find. Selecting an area fills the monster list and the reward bar. UpdatePercent
 * recomputes the progress of the areas from the player's record, then refreshes that bar.
 */
#include "features/growth/UIMonsterBook.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/InterBook.h"
#include "features/growth/InterMonsterBook.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Books.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/MonsterBook.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "ui/BadgeItem.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIMonsterBook)

/// Processes the reply to the request for a reward, even if the window has closed.
void takeReward(const _PACKET_RESPONSE_MONSTER_BOOK_REWARD& reply)
{
    InterBook::TakeReward(reply.RewardData);
    // The record is updated before the window is touched, because UpdatePercentReward reads the
    // reward states from it.
    UpdateMonsterBook(user(), reply.MonsterBookInfo);
    if (const auto book = NGUIManager::instance()->GetUI<InterMonsterBook>(NGType::MonsterBook, false))
        book->uiMonsterBook->UpdatePercentReward();
}
} // namespace

void UIMonsterBook::created() { uiPercentReward->actionReward = {this, &UIMonsterBook::Send_ReqMonsterBookReward}; }

// Returns a pointer into dicAreaMonsters, or nullptr for an unknown area. Do not keep it across
// SetTable, which clears the container.
UIMonsterBook::MonsterDada* UIMonsterBook::Find(int32_t areaCategory)
{
    const auto found = std::ranges::find(dicAreaMonsters, areaCategory, &MonsterDada::areaCategory);
    return found == dicAreaMonsters.end() ? nullptr : &*found;
}

// ---- Areas

void UIMonsterBook::SetTable()
{
    // The old toggles and the entries that refer to them go together, so a repeated call starts
    // afresh instead of doubling the areas.
    UICommon::DestroyAllChild(uiTableArea->object());
    dicAreaMonsters.clear();
    const auto tables = TableManager::instance();
    // Monsters of a later service step are left out, and so do not raise the maximum of their
    // area's progress.
    for (const auto* const row :
         tables->Query("dwServiceStep <= {0}", tables->mTableMonsterBook, GameData::Inst()->dwServiceStep))
    {
        const auto category = static_cast<int32_t>(row->dwArea_category);
        MonsterDada* area = Find(category);
        // The first row of a category creates its area and gives it its name; later rows only add
        // their monster. An area therefore has at least one monster.
        if (!area) area = &dicAreaMonsters.emplace_back(category, row->AreaName());
        area->list.push_back(static_cast<int32_t>(row->dwID));
    }
    for (MonsterDada& area : dicAreaMonsters) {
        area.monsterArea = baseMonsterArea.copy(uiTableArea->object());
        area.monsterArea->object()->name = StringMng::Format("baseMonsterArea_{0}", area.areaCategory);
        area.monsterArea->SetData(area.areaCategory, area.name, "");
        area.monsterArea->toggle->onChange.add(this, &UIMonsterBook::OnClickAreaName);
        baseNGUI->AddBadgeItem(area.monsterArea->object()->getBelow<BadgeItem>(true), area.areaCategory);
    }
    baseNGUI->CheckNewContent(false);
    uiTableArea->reposition();
}

void UIMonsterBook::UpdateAreaData()
{
    constexpr int32_t firstArea = 101;
    const auto game = GameData::Inst();
    // Takes the first of these that has an area in the book. If the current zone has none and the
    // previous zone was 103, area 103 is selected.
    for (const int32_t category : {game->curZoneID, game->preZoneID, firstArea}) {
        const MonsterDada* const area = Find(category);
        if (!area) continue;
        area->monsterArea->SetToggleState(true);
        UpdateAreaData(category);
        return UpdatePercent();
    }
}

void UIMonsterBook::OnClickAreaName()
{
    const auto& toggle = Toggle::current();
    if (!toggle->value()) return;
    const auto area = toggle->object()->getAbove<MonsterArea>();
    // Choosing the area already shown would only rebuild the same rows and lose the scroll
    // position.
    if (area && area->GetTblId() != curAreaCategory) UpdateAreaData(area->GetTblId());
}

// ---- Monsters of an area

void UIMonsterBook::UpdateAreaData(int32_t areaCategory)
{
    const MonsterDada* const area = Find(areaCategory);
    if (!area) return;
    // Set before the rewards are filled, because UpdatePercentReward and the reward request both
    // go by the selected area.
    curAreaCategory = areaCategory;
    UICommon::DestroyAllChild(uiTableMonster->object());
    for (const int32_t monster : area->list) {
        // A monster without an entry in the player's book gets no row, but still counts in the
        // maximum of the area.
        if (!FindBookData(user().MonsterBook, monster)) continue;
        const auto row = baseMonsterInfo.copy(uiTableMonster->object());
        row->object()->name = StringMng::Format("baseMonsterInfo_{0}", monster);
        row->SetData(monster);
    }
    uiTableMonster->reposition();
    if (const auto view = uiTableMonster->object()->getAbove<UIScrollView>()) view->resetPosition();

    // An area without a reward row is valid: its bar is hidden and the monster list stays.
    const auto* const rewards = TableManager::instance()->mTableMonsterBookReward.Find(areaCategory);
    UICommon::Show(uiPercentReward, rewards);
    if (!rewards) return;
    uiPercentReward->SetData(*rewards);
    UpdatePercentReward();
}

// Searches the rows on display, so a monster outside the selected area, or without a row, gives
// nullptr.
Ref<MonsterInfo> UIMonsterBook::Row(int32_t bookID) const
{
    for (const auto& object : uiTableMonster->items())
        if (const auto row = object->get<MonsterInfo>(); row->MonsterID() == bookID) return row;
    return nullptr;
}

void UIMonsterBook::UpdateAreaDataBook(int32_t bookID)
{
    baseNGUI->CheckNewContent(false);
    // The badges are checked even while the panel is inactive; the row is looked up only when it
    // is active.
    if (const auto row = object()->isActive() ? Row(bookID) : nullptr) row->UpdateCount();
}

void UIMonsterBook::ShowRegistered(int32_t bookID)
{
    // The monster may have no row in the current list. The progress and the confirmation are
    // updated regardless.
    if (const auto row = Row(bookID)) row->SetData(bookID);
    UpdatePercent();
    registConfirmWindow->setActive(true);
    confirmInfo->SetData(bookID);
}

// ---- Progress

void UIMonsterBook::UpdatePercent()
{
    baseNGUI->CheckNewContent(false);
    // The sums are built anew on each call, so they must start from 0.
    for (MonsterDada& area : dicAreaMonsters) area.cur = 0;
    ValidBookData(user().MonsterBook, [this](int32_t, const _MONSTER_BOOK& book, const _MONSTER_BOOK_DATA& monster) {
        // Entries whose area is not in the list are skipped, and each level counts only up to the
        // cap.
        if (MonsterDada* const area = Find(book.nAreaCategory))
            area->cur += std::min(monster.nLevel, Define::MAX_MONSTER_BOOK_LEVEL);
    });
    for (MonsterDada& area : dicAreaMonsters) {
        // A fraction of the highest possible sum. If the cap were 5, four monsters at levels 5, 3,
        // 0 and 7 would add up to 5 + 3 + 0 + 5 = 13 of 20, or 0.65.
        area.fPercent =
            static_cast<float>(area.cur) / static_cast<float>(std::ssize(area.list) * Define::MAX_MONSTER_BOOK_LEVEL);
        area.monsterArea->UpdatePercent(UIPercentReward::WholePercent(area.fPercent));
    }
    UpdatePercentReward();
}

void UIMonsterBook::UpdatePercentReward()
{
    using enum eMONSTERBOOK_REWARD;
    const MonsterDada* const area = Find(curAreaCategory);
    const _MONSTER_BOOK* const book = FindBook(user().MonsterBook, curAreaCategory);
    if (!area || !book) return;
    // Uses the fraction stored by the last UpdatePercent and does not compute it again.
    uiPercentReward->UpdatePercent(area->fPercent, [book](int32_t index, PercentItem& item) {
        // A reward index beyond the states in the record counts as NONE, which sets neither of the
        // two marks below.
        const auto state = static_cast<size_t>(index) < book->eReward.size() ? book->eReward[static_cast<size_t>(index)]
                                                                             : eMONSTERBOOK_REWARD_NONE;
        // The words cross over: UpdateComplete goes with the RECIEVE state, and UpdateReward with
        // COMPLETE.
        item.UpdateComplete(state == eMONSTERBOOK_REWARD_RECIEVE);
        item.UpdateReward(state == eMONSTERBOOK_REWARD_COMPLETE);
    });
}

void UIMonsterBook::Send_ReqMonsterBookReward(int32_t nRewardIndex)
{
    // The lambda captures nothing of this object, so it does not depend on the window still
    // existing. The area sent is the one selected at the time of the request.
    const auto given = [](const auto& reply) { takeReward(*reply); };
    packets().Send_ReqMonsterBookReward(covered(given), curAreaCategory, nRewardIndex);
}
