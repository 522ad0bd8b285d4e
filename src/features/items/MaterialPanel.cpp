/*
 * Keeps the list of material units selected for an upgrade, and derives the counters, slot icon,
 * comments and button state from it. A click goes through ClickInventoryItem to SetSacrificeItem,
 * which changes listSacrifices, rebuilds the counts by serial and ends in UpdateCondition. That
 * calls the subclass's CheckCondition, which in panels that raise a level uses ShowNewLevel for
 * the preview and the price. Such panels must pass the experience steps to SetTargetExp first,
 * because the limit checks read them.
 */
#include "features/items/MaterialPanel.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/ItemGrid.h"
#include "net/protocol/records/User.h"
#include "player/Items.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"

namespace
{
constexpr uint32_t maxLevelText = 504, fullText = 505, levelText = 717;
} // namespace

void MaterialPanel::created()
{
    if (sacrificeItem) {
        sacrificeItem->onCheckCondition = {this,
                                           [this](const _ITEM_DATA& item) { return Condition_SacrificeItem(item); }};
        sacrificeItem->onClickItem = {this, [this](const Ref<IconSlot>&) { OnClearSacrificeItem(); }};
    }
    if (tweenExp) tweenExp->onUpdateSlider = {this, &MaterialPanel::ShowLevel};
    if (abilities)
        abilities->uiTableAbility->onReposition.add({this, [this] {
                                                         // New ability rows can change the height of the
                                                         // content, so the enclosing scroll view returns to
                                                         // its start position after each layout.
                                                         if (const auto view =
                                                                 abilities->object()->getAbove<UIScrollView>())
                                                             view->resetPosition();
                                                     }});
    Clear();
}

void MaterialPanel::Clear()
{
    // Comes first, because both counters below are calculated from this list.
    listSacrifices.clear();
    UpdateSacrificeCount();
    UpdateSacrificesCount();
    if (sacrificeItem) sacrificeItem->Clear();
    labelLevel->setText("-");
    labelPrice->setText("0");
    // Two placeholder steps stand for "no target". ShowLevel recognises them by the step count of
    // 2 and shows "-".
    SetTargetExp({0, 1}, 0);
    if (abilities) abilities->Clear();
    for (const auto& group : goComments) group->setActive(false);
    uiButton->setEnabled(false);
}

// ---- Selection

std::vector<Held<_ITEM_DATA>> MaterialPanel::Sacrifices_FindAll(int32_t nSerial) const
{
    std::vector<Held<_ITEM_DATA>> found;
    // The list has an entry for each unit, so the size of the result is the number of units
    // selected from that stack.
    std::ranges::copy_if(listSacrifices, std::back_inserter(found),
                         [&](const auto& chosen) { return chosen->nSerial == nSerial; });
    return found;
}

bool MaterialPanel::ClickInventoryItem(const Held<_ITEM_DATA>& itemData, bool argument, bool allQuantity)
{
    if (!sacrificeItem || !itemData) return false;
    // Deselecting skips the condition, so a unit can be taken back even when the panel would no
    // longer accept it. The message appears only if a refused item meets a target at its maximum
    // level.
    if (argument || Condition_SacrificeItem(*itemData))
        SetSacrificeItem(itemData, argument, allQuantity);
    else if (IsMaxLevel())
        TellMaxLevel();
    UpdateSacrificesCount();
    return true;
}

void MaterialPanel::SetSacrificeItem(const Held<_ITEM_DATA>& itemData, bool remove, bool allQuantity)
{
    if (!itemData) return;
    const auto isSame = [&](const Held<_ITEM_DATA>& chosen) { return chosen->nSerial == itemData->nSerial; };
    const auto chosen = std::ranges::count_if(listSacrifices, isSame);
    // A repeated click deselects only where a further unit is impossible. With maxSacrifice 10, a
    // second click on a stack of 5 adds a unit, but on a single item it removes the item.
    if (remove || (chosen > 0 && (maxSacrifice == 1 || itemData->nCount == 1))) {
        if (allQuantity) {
            std::erase_if(listSacrifices, isSame);
        } else if (const auto last = std::find_if(listSacrifices.rbegin(), listSacrifices.rend(), isSame);
                   last != listSacrifices.rend())
        {
            // The base of the following reverse iterator points to the element that was found.
            // Thus the unit added last goes first: removing A from A, B, A leaves A, B.
            listSacrifices.erase(std::next(last).base());
        }
    } else {
        // The MaxLevel test is needed because panels that raise no level keep the steps {0, 1},
        // for which IsFullExp is true from 0 experience on. Without it they could not select
        // anything. Nothing has changed at this point, so returning skips the refresh below.
        if ((MaxLevel() != 0 && IsFullExp(GetTotalExp(), Transcend())) || chosen >= itemData->nCount) return;
        // A panel for a single unit refuses silently, and the others name their limit.
        if (std::cmp_greater_equal(listSacrifices.size(), maxSacrifice)) {
            if (maxSacrifice > 1) MessageBox::Set(StringMng::Format(TableHelper::GetString(fullText), maxSacrifice));
            return;
        }
        const int32_t count = allQuantity && maxSacrifice > 1 ? GetMaterialAllCount(*itemData) : 1;
        // Each unit is a separate entry that refers to the same item. The checks above leave room
        // for at least one.
        listSacrifices.insert(listSacrifices.end(), static_cast<size_t>(count), itemData);
    }

    // Has to run before the lookup below, since at() throws for a serial that is not in the map.
    // An override must therefore keep counting the entries of listSacrifices.
    UpdateSacrificeCount();
    const auto last = listSacrifices.empty() ? nullptr : listSacrifices.back();
    sacrificeItem->SetItemIcon(last);
    if (last && last->nCount > 1) sacrificeItem->UpdateCount(dicSacrificeCount.at(last->nSerial));
    SetSlotStep(last ? LastStep() : LastStep() - 1);
    UpdateCondition();
}

/// Returns how many units of an item a bulk selection adds.
int32_t MaterialPanel::GetMaterialAllCount(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = rowOf(itemData);
    // Only plain material is added in bulk, and any other item counts as one unit.
    if (!row || row->dwItemType != eITEMTYPE::ITEMTYPE_MATERIAL) return 1;
    const auto known = dicSacrificeCount.find(itemData.nSerial);
    const int32_t left = itemData.nCount - (known == dicSacrificeCount.end() ? 0 : known->second);
    // Limited by the free places in the list and by the units of the stack that are not selected
    // yet.
    const int32_t most = std::min(maxSacrifice - static_cast<int32_t>(listSacrifices.size()), left);
    int32_t count = 1;
    // Stops at the unit that fills the experience. From 0, with 50 for each unit and 120 counting
    // as full, the sums 50, 100 and 150 give 3 units.
    for (int32_t exp = GetTotalExp(); count < most; ++count) {
        exp += static_cast<int32_t>(row->dwItemexp);
        if (IsFullExp(exp, Transcend())) break;
    }
    return count;
}

void MaterialPanel::OnClearSacrificeItem()
{
    // Holds its own reference, because the removal replaces the slot's item while the call still
    // uses it.
    if (const Held<_ITEM_DATA> item = sacrificeItem->itemData) RemoveItem(item);
}

void MaterialPanel::UpdateSacrificeCount()
{
    dicSacrificeCount.clear();
    for (const auto& chosen : listSacrifices) ++dicSacrificeCount[chosen->nSerial];
}

void MaterialPanel::UpdateSacrificesCount()
{
    labelCount->setText(maxSacrifice < 2 ? "" : StringMng::Format("{0}/{1}", listSacrifices.size(), maxSacrifice));
}

// ---- Experience

void MaterialPanel::SetTargetExp(const std::vector<uint64_t>& steps, int32_t exp)
{
    // Stored even without a slider, as IsFullExp and ShowNewLevel need the steps too.
    stepsExp.assign(steps.begin(), steps.end());
    if (!tweenExp) return;
    tweenExp->SetStep(stepsExp);
    tweenExp->UpdateSlider(static_cast<float>(exp), true);
    tweenExp->reset();
}

int32_t MaterialPanel::GetExpOfSacrifices() const
{
    int32_t exp = 0;
    for (const auto& chosen : listSacrifices) exp += GetExpSacrifice(*chosen);
    return exp;
}

bool MaterialPanel::IsFullExp(int32_t maxExp, int32_t transcendLevel) const
{
    // The number of reachable steps grows with transcendence: level 0 allows 30 and level 5 allows
    // 40, but never more than the table has.
    const auto levels = std::min(static_cast<size_t>(30 + 2 * transcendLevel), stepsExp.size());
    const auto end = stepsExp.begin() + static_cast<std::ptrdiff_t>(levels);
    const auto above = std::find_if(stepsExp.begin(), end, [&](int32_t step) { return step > maxExp; });
    // Full if no reachable step lies above the experience, or if only the last entry of the table
    // does. With steps 0, 100 and 300, an experience of 100 is full, while 50 is not, because 100
    // is still ahead.
    return above == end || above + 1 == stepsExp.end();
}

void MaterialPanel::ShowLevel(int32_t step, int32_t stepCount, float, float)
{
    // The slider may count steps beyond what the target can reach, so the level is capped at
    // MaxLevel.
    const int32_t most = MaxLevel(), level = std::min(step, most);
    const bool isLoaded = most != 0 && stepCount != 2;
    labelLevel->setText(
        isLoaded ? StringMng::Format("{0}/{1}", StringMng::Format(TableHelper::GetString(levelText), level), most)
                 : "-");
    if (isLoaded && level == most) tweenExp->slider->setValue(1);
}

void MaterialPanel::TellMaxLevel() const
{
    MessageBox::Set(StringMng::Format(TableHelper::GetString(maxLevelText), MaxLevel()));
}

// ---- Display

void MaterialPanel::UpdateCondition()
{
    // CheckCondition runs immediately, as it also updates the display. Only the button waits for
    // the next frame, and it gets the result through a captured copy.
    const std::string whyNot = CheckCondition() ? "" : Localization::text("WhyNot.ChooseMaterial");
    NGUIManager::StartCoroutine_NextFrame({{this, [this, whyNot] { EnableUnless(uiButton, whyNot); }}});
}

bool MaterialPanel::SetPrice(int64_t nPrice)
{
    const bool isEnough = user().nPoint[+ePOINT::GOLD] >= nPrice;
    labelPrice->setText(UICommon::GetPrice(nPrice, isEnough));
    return isEnough;
}

void MaterialPanel::SetSlotStep(size_t step)
{
    // At most one group is visible. A step outside the array hides them all.
    for (size_t i = 0; i < goComments.size(); ++i) goComments[i]->setActive(i == step);
}

static Ref<Label> lineOf(const Opt<GameObject>& group, size_t child)
{
    // Yields null if the layout lacks the group or the line, and SetComment then leaves the text
    // out.
    return group && child < group->childCount() ? group->child(child)->get<Label>() : nullptr;
}

void MaterialPanel::SetComment(size_t step, size_t child, const std::string& text)
{
    if (const auto line = lineOf(goComments.at(step), child)) line->setText(text);
}

void MaterialPanel::SetCommentActive(size_t step, size_t child, bool active)
{
    UICommon::Show(lineOf(goComments.at(step), child), active);
}

void MaterialPanel::SetAbilityPreview(const _ITEM_DATA& itemData, const _ITEM_DATA& newItem)
{
    if (!abilities) return;
    abilities->SetData(itemData);
    abilities->SetVariation(newItem, false);
}

// ---- For panels that raise a level

bool MaterialPanel::ShowNewLevel(int32_t exp)
{
    if (tweenExp) tweenExp->Play(static_cast<float>(GetTotalExp()));
    const auto units = GetSummarySacrificeItem();
    std::string text;
    // Runs from grade 7 down to 1 and lists zero counts too. Grade 0 follows separately as "etc",
    // and only if it has units.
    for (size_t grade = units.size() - 1; grade > 0; --grade)
        text +=
            StringMng::Format("{0}:\u00a0{1}   ", TableHelper::GetGradeName(static_cast<int32_t>(grade)), units[grade]);
    if (units[0] != 0) text += StringMng::Format("{0}:\u00a0{1}   ", "etc", units[0]);
    SetComment(LastStep(), 0, text);

    int64_t price = 0;
    for (const auto& chosen : listSacrifices)
        if (const _TABLE_ITEM* const row = rowOf(*chosen)) price += row->dwUpgradeGold;
    // SetPrice stands first so that the price is updated even if a later condition fails. The last
    // test uses the experience without material, so a target already at the final step cannot be
    // upgraded.
    return SetPrice(price) && !listSacrifices.empty() && exp < stepsExp.back();
}

std::array<int32_t, 8> MaterialPanel::GetSummarySacrificeItem() const
{
    std::array<int32_t, 8> units{};
    // Units without a table row, or with a grade above 7, are left out, which keeps the index
    // inside the array.
    for (const auto& chosen : listSacrifices)
        if (const _TABLE_ITEM* const row = rowOf(*chosen); row && row->dwGrade < units.size()) ++units[row->dwGrade];
    return units;
}

void MaterialPanel::AutoSelect(const ItemGrid& grid, int32_t grade, bool select, bool upgraded)
{
    grid.GetSlotsReverse([&](const Ref<IconSlot>& slot) {
        const Held<_ITEM_DATA> item = slot->itemData;
        if (!item || slot->IsBlock() || !slot->tblItem || std::cmp_not_equal(slot->tblItem->dwGrade, grade)) return;
        const auto chosen = static_cast<int32_t>(Sacrifices_FindAll(item->nSerial).size());
        // Skips stacks that need no change: when selecting, those with all units chosen, and when
        // deselecting, those with none.
        if (select ? chosen >= item->nCount : chosen == 0) return;
        if (select && !upgraded && IsImproved(*item)) return;
        // Determined anew for each slot, because every click changes the list. Without this test,
        // the remaining slots would each run into the message about a full list or the maximum
        // level.
        const bool isFull = std::cmp_greater_equal(listSacrifices.size(), maxSacrifice) || IsMaxLevel();
        if (!select || !isFull) ClickInventoryItem(item, !select, true);
    });
}
