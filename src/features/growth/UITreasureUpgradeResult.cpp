/*
 * Fills the result panel from two snapshots of a treasure, one from before the upgrade and one
 * from after it. OnOpen resets the experience widgets and then branches on the kind of upgrade:
 * both level-ups compare levels and show experience, an enchantment derives success from the two
 * values, and the remaining kind compares names. Each branch ends in Tell, which announces the
 * outcome by message, effect and sound.
 */
#include "features/growth/UITreasureUpgradeResult.h"

#include "assets/AudioManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/growth/InterTreasure.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/UIFx.h"

LAYOUT_COMPILED_HERE(UITreasureUpgradeResult)

void UITreasureUpgradeResult::Closing()
{
    if (const auto effects = UIFx::Get()) effects->ClearUpgradeFx();
}

void UITreasureUpgradeResult::OnOpen(const _GIBO_DATA& afterData, const _GIBO_DATA& beforeData,
                                     const TreasureUpgrade& upgrade)
{
    constexpr uint32_t enchanted = 251, failed = 252, evolved = 254, levelUp = 255;
    constexpr int32_t highestLevel = 30, highestOfStone = 10;
    OnOpen();
    // Only the level-up branches call ShowExp, so without this reset an enchantment would still
    // show the bar of an earlier level-up.
    for (const auto& part : {tweenExp->object(), labelExp->object()}) part->setActive(false);
    labelUpgradeName->setText(upgrade.title);
    uiTreasureInfo->UpdateData(afterData);

    switch (upgrade.menu) {
    case UITreasureUpgrade::LevelUp:
        ShowExp(TableHelper::GetTreasureExpSet(afterData.nID), afterData.nExp, afterData.nLevel >= highestLevel);
        SetLevelInfo(std::to_string(beforeData.nLevel), std::to_string(afterData.nLevel));
        return Tell(levelUp, true);
    case UITreasureUpgrade::StoneLevelUp: {
        // The socket is read in this branch alone. It must be the index of the upgraded stone in
        // both snapshots.
        const auto socket = static_cast<size_t>(upgrade.socket);
        const _STONE_DATA &before = beforeData.StoneData.at(socket), &after = afterData.StoneData.at(socket);
        ShowExp(TableHelper::GetItemGradeExpSet(after.nItemID), after.nExp, after.nLevel >= highestOfStone);
        SetLevelInfo(std::to_string(before.nLevel), std::to_string(after.nLevel));
        return Tell(levelUp, true);
    }
    case UITreasureUpgrade::Enchant: {
        // Success is read from the data: +3 to +4 has worked, while +3 to +3 or a lower value
        // counts as failed.
        const bool hasWorked = afterData.nEnchant > beforeData.nEnchant;
        SetLevelInfo("+" + std::to_string(beforeData.nEnchant), "+" + std::to_string(afterData.nEnchant), hasWorked);
        return Tell(hasWorked ? enchanted : failed, hasWorked);
    }
    default: {
        // A treasure without a table row gets an empty name, so the panel still opens.
        const auto nameOf = [](const _GIBO_DATA& treasure) {
            const _TABLE_GIBO* const row = TableManager::instance()->mTableGibo.Find(treasure.nID);
            return row ? row->Name() : "";
        };
        SetLevelInfo(nameOf(beforeData), nameOf(afterData));
        return Tell(evolved, true);
    }
    }
}

void UITreasureUpgradeResult::ShowExp(const std::vector<uint64_t>& steps, int32_t exp, bool isHighest)
{
    tweenExp->object()->setActive(true);
    tweenExp->SetStep({steps.begin(), steps.end()});
    tweenExp->UpdateSlider(static_cast<float>(exp), true);
    // Must follow UpdateSlider, because it replaces the position derived from the experience: at
    // the highest level the bar is full.
    if (isHighest) tweenExp->slider->setValue(1);
    labelExp->object()->setActive(isHighest);
}

void UITreasureUpgradeResult::SetLevelInfo(const std::string& before, const std::string& after, bool hasWorked)
{
    labelBrfore->setText(before);
    labelAfter->setText(after);
    labelAfter->setColor(Theme::color(hasWorked ? "jade" : "rose"));
}

void UITreasureUpgradeResult::Tell(uint32_t text, bool hasWorked)
{
    InterMessage::Set(TableHelper::GetString(text));
    UIFx::Inst()->SetFx(hasWorked ? "FX_UI_InterItemUp_success" : "FX_UI_InterItemUp_fail", object(), 0, true);
    AudioManager::instance()->PlayOneShot("UI", hasWorked ? "s_direct_item_success_01" : "s_direct_item_fail_01");
}
