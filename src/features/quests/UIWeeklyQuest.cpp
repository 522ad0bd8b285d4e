/*
 * Shows the current weekly quest and takes it through its stages: accept, travel to the target,
 * complete, collect the reward. The quest's state decides which buttons are visible and enabled.
 * Completing and collecting store what the server's reply contains; collecting also brings the
 * next quest, so the whole tab is filled again. Below the quest, a bar shows the progress of the
 * week, with the weekly rewards placed along it.
 */
#include "features/quests/UIWeeklyQuest.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/Journey.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Quests.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

LAYOUT_COMPILED_HERE(UIWeeklyQuest)

namespace
{
PART("UI/Parts/UIWeeklyQuest.json", UIWeeklyQuest)

using enum eQUESTSTATE;
using enum eQUESTCOUNT;

// Scales both the reward positions and the bar, so that a reward lies where the bar arrives when
// it is due.
constexpr int32_t questsOfAWeek = 105;
} // namespace

void UIWeeklyQuest::Opening()
{
    Analytics::LogEvent("quest_weekquest");
    SetData();
}

void UIWeeklyQuest::SetData()
{
    constexpr int32_t forRubies = 1;
    constexpr uint32_t noneIsLeft = 27;
    // Comes first because the rest of the method and FuncChangeUI() work with _qData, the quest on
    // show.
    ShowDetails(QuestManager::instance()->_weeklyQeust);
    goQuest->setActive(_qData != nullptr);
    labelNoHave->object()->setActive(!_qData);
    labelNoHave->setText(TableHelper::GetString(noneIsLeft));
    if (_qData) sprCompleteIcon->setSpriteName(_qData->dwPromptlyClearType == forRubies ? "gem_1" : "gold_1");
    FuncChangeUI();
    rewardset();
}

void UIWeeklyQuest::FuncChangeUI()
{
    constexpr uint32_t accept = 761, go = 762;
    // The start button gives way to the reward button in the reward state. The complete button
    // stays visible as long as there is a quest, but can be pressed only in the registered state.
    btnStart->object()->setActive(_qData && !IsIn(QUESTSTATE_REWARD));
    btnComplete->object()->setActive(_qData != nullptr);
    labelStart->setText(TableHelper::GetString(IsIn(QUESTSTATE_NONE) ? accept : go));
    UICommon::SetEnable(btnComplete, IsIn(QUESTSTATE_REGIST));
    btnReward->object()->setActive(IsIn(QUESTSTATE_REWARD));
}

void UIWeeklyQuest::rewardset()
{
    UICommon::DestroyActiveChild(widgetReward);
    auto& tables = *TableManager::instance();
    const auto rows = tables.Query("dwQuestType = {0}", tables.mTableQuest, +eQUESTTYPE::QUESTTYPE_WEEKLY_REWARD);
    for (const _TABLE_Quest* const row : rows) {
        const auto gift = rewarditem.copy(widgetReward);
        gift->SetData(*row, {});
        gift->PlaceOn(sliderReward->object()->get<Widget>(), questsOfAWeek);
    }
    // The server's count runs down, so it is subtracted from the total: 84 quests left mean 21
    // done, and the bar stands at 0.2.
    const int32_t done = questsOfAWeek - QuestsLeft(QUESTCOUNT_WEEKLY_TOTAL);
    sliderReward->setValue(static_cast<float>(done) / questsOfAWeek);
}

// ---- Buttons

void UIWeeklyQuest::OnStart()
{
    const auto start = [this] {
        // One button has two jobs. A quest that has already been accepted leads to its target; a
        // new one is registered, provided the weekly count is not used up.
        if (!IsIn(QUESTSTATE_NONE)) return GoThere();
        if (QuestsLeft(QUESTCOUNT_WEEKLY) == 0) return TellNoneIsLeft();
        QuestManager::instance()->ReqQuestRegist(_qData->QuestID);
    };
    LeaveFor(Begins::InTheField, {this, start});
}

void UIWeeklyQuest::GoThere()
{
    if (!_qData) return;
    if (_qData->IsForPlayer()) return _qData->QuickWeeklyItemClick({});
    const auto play = [](int32_t) {
        // The character is looked up on arrival rather than captured, because it may be a
        // different object after the journey.
        if (const auto own = ownCharacter()) own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::WeeklyQuest);
    };
    TravelTo(_qData->GetQuestTarget(), baseNGUI, play);
}

void UIWeeklyQuest::OnComplete()
{
    Complete([](const _PACKET_RESPONSE_QUEST_COMPLETE& reply) {
        QuestManager::instance()->UpdateWeeklyQuest(reply.QuestData);
        auto& points = user().nPoint;
        // The reply carries new totals, not gains, so they replace the old values.
        points[+ePOINT::GOLD] = reply.nGold;
        points[+ePOINT::RUBY] = reply.nRuby;
    });
}

void UIWeeklyQuest::OnReward()
{
    Analytics::LogEvent("quest_week_reward");
    TakeReward({this, [this](const _PACKET_RESPONSE_QUEST_REWARD& reply) {
                    const auto quests = QuestManager::instance();
                    quests->RemoveQuest(reply.nQuestID);
                    quests->UpdateWeeklyQuest(reply.NextQuestData);
                    for (const eQUESTCOUNT kind : {QUESTCOUNT_WEEKLY_TOTAL, QUESTCOUNT_WEEKLY})
                        QuestsLeft(kind) = reply.nQuestCount[+kind];
                    // Has to follow the updates above, because it draws the next quest and the bar
                    // from them.
                    SetData();
                    if (const auto tracker = NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, false))
                        tracker->UpdateWeeklyItem();
                }});
}
