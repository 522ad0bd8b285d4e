/*
 * Lists the players by their share in the damage to a boss, and shows the own share separately.
 * SetData and SetFieldData take different records, but both use ShowRows, which creates or reuses
 * one item per player and sorts _listItem. The own share in SetData is read from the finished
 * items, so it comes after ShowRows.
 */
#include "features/quests/UIQuickDamage.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIQuickDamage.json", UIQuickDamage)
}

void UIQuickDamage::created()
{
    uiTable->sorting = Table::Sorting::Custom;
    uiTable->compare = CompareContribution;
    // Each new arrangement of the table scrolls the list back to its start.
    if (const auto view = uiTable->object()->getAbove<UIScrollView>())
        uiTable->onReposition.add(view, &UIScrollView::resetPosition);
}

int UIQuickDamage::CompareContribution(const Ref<GameObject>& a, const Ref<GameObject>& b)
{
    const auto first = a->get<QuickDamageItem>(), second = b->get<QuickDamageItem>();
    // Objects without a damage item compare as equal, as do equal shares.
    if (!first || !second || first->fContribution == second->fContribution) return 0;
    return first->fContribution > second->fContribution ? -1 : 1;
}

template <class Meter, class ID, class Fill>
void UIQuickDamage::ShowRows(std::span<const Meter> meters, ID Meter::*player, Fill fill)
{
    std::vector<const Meter*> present;
    // Player id 0 marks an unused entry.
    for (const Meter& meter : meters)
        if (meter.*player != 0) present.push_back(&meter);
    const auto hasRow = [&](const Meter* meter) { return _dicItem.contains(static_cast<uint32_t>(meter->*player)); };
    // Equal size and a row for every player mean the same group. If players 1 and 2 become 1 and
    // 3, the size matches, but 3 has no row, so all rows are built again.
    if (present.size() != _dicItem.size() || !std::ranges::all_of(present, hasRow)) DestroyActiveChild();

    _listItem.clear();
    for (const Meter* meter : present) {
        Ref<QuickDamageItem>& row = _dicItem[static_cast<uint32_t>(meter->*player)];
        // The lookup inserts an empty reference for an unknown player. This must be read before
        // the copy fills it.
        const bool isNew = !row;
        if (isNew) row = quickDamageItem.copy(uiTable->object());
        fill(*row, *meter, isNew);
        _listItem.push_back(row);
    }
    // The stable sort keeps players with equal shares in the order of the meters.
    std::ranges::stable_sort(_listItem, std::greater(), [](const auto& row) { return row->fContribution; });
    uiTable->reposition();
}

void UIQuickDamage::SetData(std::span<const _DAMAGE_METER> DamageMeter)
{
    int64_t total = 0;
    for (const _DAMAGE_METER& meter : DamageMeter)
        if (meter.dwPlayerID != 0) total += meter.nDamage;
    // The shares are computed from the total, so it must not be 0. Leaving here also keeps the
    // present rows.
    if (total <= 0) return;

    ShowRows(DamageMeter, &_DAMAGE_METER::dwPlayerID, [&](QuickDamageItem& row, const auto& meter, bool isNew) {
        isNew ? row.SetData(meter, total) : row.UpdateData(meter, total);
    });
    for (int32_t rank = 1; const auto& row : _listItem) row->SetRankNum(rank++);
    // The own player may be missing from the meters, and then the share is shown as 0.
    const auto own = _dicItem.find(user().dwPlayerID);
    const bool hasOwn = own != _dicItem.end();
    sliderMe->setValue(hasOwn ? own->second->slider->value() : 0);
    labelPercent->setText(hasOwn ? own->second->labelPercent->text() : "0%");
}

void UIQuickDamage::SetFieldData(std::span<const _BOSS_DAMAGE_DATA> DamageMeter, const _BOSS_DAMAGE_DATA& myDamageMeter)
{
    ShowRows(DamageMeter, &_BOSS_DAMAGE_DATA::nPlayerID, [](QuickDamageItem& row, const auto& meter, bool isNew) {
        isNew ? row.SetFieldData(meter) : row.UpdateFieldData(meter);
    });
    // nPer is a percentage: 25 sets the bar to 0.25 and the label to "25%".
    sliderMe->setValue(static_cast<float>(myDamageMeter.nPer) / 100);
    labelPercent->setText(StringMng::Format("{0}%", myDamageMeter.nPer));
}

void UIQuickDamage::DestroyActiveChild()
{
    UICommon::DestroyActiveChild(uiTable->object());
    _dicItem.clear();
    _listItem.clear();
}
