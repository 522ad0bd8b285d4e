/*
 * Fills a row of the damage meter from either of two records: one needs the total damage to work
 * out the share, the other brings rank and percentage along. The Set methods add the name and
 * leave the numbers to the Update methods.
 */
#include "features/quests/QuickDamageItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/records/Creatures.h"

namespace
{
PART("UI/Parts/QuickDamageItem.json", QuickDamageItem)
}

void QuickDamageItem::SetData(const _DAMAGE_METER& meter, int64_t totalDamage)
{
    labelName->setText(meter.szNickName);
    UpdateData(meter, totalDamage);
}

void QuickDamageItem::UpdateData(const _DAMAGE_METER& meter, int64_t totalDamage)
{
    fContribution = static_cast<float>(meter.nDamage);
    slider->setValue(fContribution / static_cast<float>(totalDamage));
    // Multiplies in 64 bits and rounds down: 2 of 3 shows 66%.
    labelPercent->setText(StringMng::Format("{0}%", int64_t(meter.nDamage) * 100 / totalDamage));
}

void QuickDamageItem::SetFieldData(const _BOSS_DAMAGE_DATA& meter)
{
    object()->setActive(true);
    labelName->setText(meter.szNickName);
    UpdateFieldData(meter);
}

void QuickDamageItem::UpdateFieldData(const _BOSS_DAMAGE_DATA& meter)
{
    fContribution = static_cast<float>(meter.nDamage);
    SetRankNum(meter.nRank);
    // nPer is in percent, the bar takes fractions: 35 becomes 0.35.
    slider->setValue(static_cast<float>(meter.nPer) / 100);
    labelPercent->setText(StringMng::Format("{0}%", meter.nPer));
}
