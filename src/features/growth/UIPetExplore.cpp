/*
 * Lists the areas for pet adventures and shows one of two panels for the selected area, depending
 * on whether pets are there. SetTable has to run first: it attaches an ExploreDada to each row,
 * and the other functions read their state from it. Choosing a row leads through its toggle to
 * OnClickAreaName, which sets curMonsterArea and updates the panels. From Opening on, a task
 * updates the times every second.
 */
#include "features/growth/UIPetExplore.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/growth/ExploreDada.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIPetExplore)

Held<ExploreDada> exploreOf(const MonsterArea& row) { return std::any_cast<Held<ExploreDada>>(row.data); }

void showTime(const MonsterArea& row)
{
    const auto explore = exploreOf(row);
    explore->UpdateTime();
    UICommon::Show(row.sliderTime, explore->IsAnybodyThere());
    UICommon::Show(row.completeStemp, explore->AreBack());
    UIPetExploreProgress::ShowTime(*row.sliderTime, *explore);
}
} // namespace

// ---- Areas

std::vector<Ref<MonsterArea>> UIPetExplore::Rows() const
{
    std::vector<Ref<MonsterArea>> rows;
    for (const auto& object : uiTableArea->items()) rows.push_back(object->get<MonsterArea>());
    return rows;
}

void UIPetExplore::SetTable()
{
    UICommon::DestroyAllChild(uiTableArea->object());
    const auto tables = TableManager::instance();
    for (const auto* const row :
         tables->Query("dwServiceStep <= {0}", tables->mTablePetAdventure, GameData::Inst()->dwServiceStep))
    {
        const auto area = baseMonsterArea.copy(uiTableArea->object());
        area->object()->name = StringMng::Format("baseMonsterArea_{0}", row->dwID);
        area->SetData(static_cast<int32_t>(row->dwID), row->Name(), "");
        // std::any_cast in exploreOf requires exactly the stored type and throws for a different
        // one, so both places have to change together.
        area->data = std::make_shared<ExploreDada>(row);
        area->toggle->onChange.add(this, &UIPetExplore::OnClickAreaName);
    }
    uiTableArea->reposition();
}

void UIPetExplore::UpdateData()
{
    UpdateMonsterArea();
    UpdateExploreDada();
}

void UIPetExplore::UpdateMonsterArea()
{
    const int32_t level = user().nPoint[+ePOINT::LEVEL];
    for (const auto& row : Rows()) {
        const auto explore = exploreOf(*row);
        explore->UpdateAdventureData();
        const uint32_t needed = explore->tbl->dwopen_level;
        // The level is signed and the requirement unsigned. A plain >= would turn a negative level
        // into a huge number.
        const bool isOpen = std::cmp_greater_equal(level, needed);
        row->SetEnable(isOpen, StringMng::Format(TableHelper::GetString(717), needed));
        row->labelAreaName->setColor(Theme::color(isOpen ? "white" : "ash"));
        showTime(*row);
    }
}

void UIPetExplore::OnClickAreaName()
{
    const auto& toggle = Toggle::current();
    // The toggle that is switched off reports a change as well. Only the one that is now on counts
    // as the selection.
    if (!toggle || !toggle->value()) return;
    uiPetExploreProgress->uiPetExploreResult->OnExploreDone();
    curMonsterArea = toggle->object()->getAbove<MonsterArea>();
    UpdateExploreDada();
}

// ---- Selected area

void UIPetExplore::UpdateExploreDada()
{
    if (!curMonsterArea) {
        const auto rows = Rows();
        const auto open = std::ranges::find_if(rows, [](const auto& row) { return row->IsEnableCollider(); });
        UICommon::Show(labelCannot, open == rows.end());
        // Switching the toggle on is expected to trigger OnClickAreaName, which sets
        // curMonsterArea and calls this function again. That is why this call ends here.
        if (open != rows.end()) (*open)->SetToggleState(true);
        return;
    }
    UICommon::Show(labelCannot, false);
    // Both panels are hidden first, so at most one is visible afterwards, and none if the area has
    // no adventure data.
    uiPetExploreMake->object()->setActive(false);
    uiPetExploreProgress->object()->setActive(false);
    const auto explore = exploreOf(*curMonsterArea);
    if (!explore->adventureData) return;
    if (!explore->IsAnybodyThere()) {
        uiPetExploreMake->object()->setActive(true);
        uiPetExploreMake->UpdateData(explore);
    } else if (!explore->AreBack() || explore->adventureData->eResult == eADVENTURE_RESULT::eADVENTURE_RESULT_EXPIRE) {
        // Also reached when the pets are back but the result is EXPIRE.
        uiPetExploreProgress->object()->setActive(true);
        uiPetExploreProgress->UpdateData(explore);
    } else {
        explore->adventureData->eResult = eADVENTURE_RESULT::eADVENTURE_RESULT_NONE;
    }
}

// ---- Remaining time

void UIPetExplore::Opening() { startTask(KeepTime()); }

Task UIPetExplore::KeepTime()
{
    // The loop has no exit of its own, but co_await gives up control for a second in each round.
    // Updating before waiting shows the right times at once.
    while (true) {
        Invoke_UpdateTime();
        co_await Seconds(1);
    }
}

void UIPetExplore::Invoke_UpdateTime()
{
    for (const auto& row : Rows()) showTime(*row);
    if (uiPetExploreProgress->object()->isActive()) uiPetExploreProgress->Invoke_UpdateBar();
}
