/*
 * Shows the season progress and the daily and weekly quests, and claims their rewards.
 * UISeasonQuest::UpdateData reads the player's record and the quest maps of SeasonpassMng, and
 * UpdateList passes each quest to a list item. A claimed quest is removed from SeasonpassMng when
 * the reply arrives, so the panel reflects that with the next UpdateData.
 */
#include "features/events/UISeasonQuest.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/events/SeasonpassMng.h"
#include "net/protocol/packets/Quests.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(SeasonQuestItem)
COMPONENT(UISeasonQuest)

/// Returns the points of a quest, including the player's bonus.
double withBounty(int32_t count)
{
    // The rate is a percentage of the whole amount: 150 turns 10 points into 15. Values below 1
    // leave the points unchanged.
    const int32_t percent = user().SeasonPass.nRate;
    return percent < 1 ? count : count * percent / 100.0;
}
} // namespace

// ---- List item

void SeasonQuestItem::SetData(const Held<QuestInfo>& quest)
{
    questinfo = quest;
    // The item shows the first goal and the first reward, so a quest needs at least one of each.
    const QClearCount& count = quest->clearCount.at(0);
    const QRewardCount& reward = quest->listReward.at(0);
    labelTitle->setText(quest->szTitleName);
    labelDescribe->setText(quest->szComment);
    labelCount->setText(StringMng::Format("({0:N0}/{1:N0})", count._curValue, count._endValue));
    if (const auto* const row = TableManager::instance()->mTableItem.Find(reward._itemIndex)) {
        AtlasLink::UISprite(spriteReward, row->dwIcon_index);
        countReward->setText(UICommon::GetDigitNumber(withBounty(reward._value)));
    }
    const bool isOver = quest->eQuestState == eQUESTSTATE::QUESTSTATE_COMPLETE;
    btnRecive->setEnabled(quest->eQuestState == eQUESTSTATE::QUESTSTATE_REWARD);
    btnRecive->object()->setActive(!isOver);
    complete->setActive(isOver);
}

void SeasonQuestItem::OnReciveReward()
{
    if (questinfo->eQuestState != eQUESTSTATE::QUESTSTATE_REWARD) return;
    // Uses just the id from the reply and not the list item, which may have been destroyed by
    // then.
    const auto taken = [](const auto& reply) { SeasonpassMng::instance()->RemoveQuest(reply->nQuestID); };
    packets().Send_ReqQuestReward(covered(taken), questinfo->QuestID);
}

// ---- Panel

void UISeasonQuest::UpdateData()
{
    if (const auto* const step = SeasonpassMng::getTbl()) {
        const int32_t points = user().nPoint[+ePOINT::SEASONPASS];
        labelStep->setText(step->GetTitle());
        sliderPoint->setValue(UICommon::Rate(0, static_cast<float>(step->dwPoint), static_cast<float>(points)));
        // The percentage is read back from the slider, so its value has to be set first.
        labelsliderText->setText(
            StringMng::Format("{0:0}% ({1:N0}/{2:N0})", sliderPoint->value() * 100, points, step->dwPoint));
    }
    bounty->setActive(user().SeasonPass.nPremium == 1);
    royalbounty->setActive(user().SeasonPass.nRoyalBounty == 1);
    // Runs after both passes are switched on or off, so that the layout matches what is visible.
    uiTableBounty->reposition();
    UpdateList(uiTableDay, DayItemList, SeasonpassMng::instance()->dicDailyQuest);
    UpdateList(uiTableWeek, WeekItemList, SeasonpassMng::instance()->dicWeeklyQuest);
}

void UISeasonQuest::UpdateList(const Ref<Table>& table, List& rows, const QuestMap& quests)
{
    const auto all = quests.All();
    // Items are recreated only if the number of quests changes. Going from 5 quests to 4 rebuilds
    // the list, while 5 different quests are written into the existing items.
    if (rows.size() != all.size()) {
        UICommon::DestroyActiveChild(table->object());
        rows.clear();
        for (size_t i = 0; i < all.size(); ++i) rows.push_back(item.copy(table->object()));
        table->reposition();
    }
    // Runs in both cases, so that progress and state are current even in reused items.
    for (size_t i = 0; i < all.size(); ++i) rows[i]->SetData(all[i]);
}
