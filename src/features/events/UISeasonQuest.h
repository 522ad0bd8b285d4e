/*
 * Declares the season quest panel and its list items. The panel copies items from a template into
 * a daily and a weekly table, and each item holds its quest so that a click can claim the reward.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/quests/QuestMap.h"
#include "ui/UIInternalBase.h"

/// List item of a season quest.
class SeasonQuestItem : public Component
{
public:
    Ref<Sprite> spriteReward;
    Ref<Label> countReward, labelTitle, labelDescribe, labelCount;
    Ref<Button> btnRecive;
    Ref<GameObject> complete;
    // Set by SetData, which has to run before OnReciveReward reads the quest.
    Held<QuestInfo> questinfo;

    void SetData(const Held<QuestInfo>& quest);
    void OnReciveReward();

    LAYOUT_FIELDS(spriteReward, countReward, labelTitle, labelDescribe, labelCount, btnRecive, complete)
    LAYOUT_HANDLERS(On(btnRecive, OnReciveReward))
};

/// Panel of the daily and weekly season quests.
class UISeasonQuest : public UIInternalBase
{
public:
    Ref<Label> labelStep;
    Ref<ProgressBar> sliderPoint;
    Ref<Label> labelsliderText;
    Ref<Table> uiTableBounty; // purchased passes
    Ref<GameObject> bounty, royalbounty;
    std::array<Ref<Toggle>, 2> tabs;
    Ref<Table> uiTableDay, uiTableWeek;
    Template<SeasonQuestItem> item;

    void UpdateData();

    LAYOUT_FIELDS(labelStep, sliderPoint, labelsliderText, uiTableBounty, bounty, royalbounty, tabs, uiTableDay,
                  uiTableWeek, item)

private:
    using List = std::vector<Ref<SeasonQuestItem>>;
    // Changes `rows` in place, so that list must be the one that belongs to `table`.
    void UpdateList(const Ref<Table>& table, List& rows, const QuestMap& quests);

    // Entry i shows quest i of the matching map, in the order of its All().
    List DayItemList, WeekItemList;
};
