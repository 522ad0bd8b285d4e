/*
 * Lists the guild quests and lets the player pay for a new set. UpdateData rebuilds the items from
 * QuestManager, after CheckCount has worked out from the manor keeper whether one more quest may
 * be started. A paid refresh goes through a limit check and AskForOthers, and its reply replaces
 * the player's counters, balances and the quest list.
 */
#include "features/guild/UIGuildQuest.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Prices.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UIGuildQuest.json", UIGuildQuest)

using enum eQUESTCOUNT;

constexpr int32_t most = 10; // daily limit
} // namespace

void UIGuildQuest::created()
{
    labelUpdateCost->setText(UICommon::GetDigitNumber(Prices::guildQuests.gold));
    labelUpdateCash->setText(UICommon::GetDigitNumber(Prices::guildQuests.rubies));
}

void UIGuildQuest::OnOpen()
{
    UIInternalBase::OnOpen();
    UpdateData();
}

void UIGuildQuest::OnClose()
{
    UICommon::DestroyActiveChild(uiTable->object());
    UIInternalBase::OnClose();
}

// Also sets questCount, which UpdateData shows afterwards. Any state but QUESTSTATE_NONE takes up
// a place, including a quest whose reward is waiting. With keeper 1002 the limit is 2, so one
// started quest gives true and two give false.
bool UIGuildQuest::CheckCount()
{
    const int32_t keeper = user().AgitData.nQuestNpcID;
    questCount = keeper == 1003 ? 3 : keeper == 1002 ? 2 : 1;
    return std::ranges::count_if(QuestManager::instance()->_guildQeust.All(), [](const auto& quest) {
               return quest->eQuestState != eQUESTSTATE::QUESTSTATE_NONE;
           }) < questCount;
}

void UIGuildQuest::UpdateData()
{
    UICommon::DestroyActiveChild(uiTable->object());
    const bool isFree = CheckCount();
    for (const auto& quest : QuestManager::instance()->_guildQeust.All())
        questItem.copy(uiTable->object())->SetData(quest, isFree);
    uiTable->reposition();
    labelUpdateCount->setText(StringMng::Format("{0}/{1}", user().nQuestCount[+QUESTCOUNT_MUNPA_REFRESH], most));
    // The two counters run in opposite directions: three refreshes show 3/10 above, while three
    // counted quests show 7/10 here.
    labelClearCount->setText(StringMng::Format("{0}/{1}", most - user().nQuestCount[+QUESTCOUNT_MUNPA], most));
    labelQuestCount->setText(StringMng::Format(TableHelper::GetString(945), questCount));
    if (const auto tracker = window<InterQuickQuest>(NGType::QuickQuest)) tracker->UpdateGuildItem();
}

void UIGuildQuest::ReqRefresh(int32_t type)
{
    if (user().nQuestCount[+QUESTCOUNT_MUNPA_REFRESH] >= most)
        return TableHelper::ErrorMessage(ErrorCode::ERROR_MAX_ROULETTE);
    // Captures nothing of the page, so the reply can be handled after it closes. The old list is
    // cleared first, otherwise quests absent from the reply would stay.
    const auto changed = [](const Held<_PACKET_RESPONSE_MUNPA_QUEST_REFRESH>& reply) {
        user().nQuestCount = reply->nQuestCount;
        user().nPoint[+ePOINT::GOLD] = reply->nGold;
        user().nPoint[+ePOINT::RUBY] = reply->nRuby;
        const auto quests = QuestManager::instance();
        quests->_guildQeust.Clear();
        for (const _QUEST_DATA& quest : reply->QuestData) quests->UpdateGuildQuest(quest);
    };
    UIQuestDetails::AskForOthers(QuestManager::instance()->_guildQeust, QUESTCOUNT_MUNPA,
                                 type == 0 ? Prices::guildQuests.gold : Prices::guildQuests.rubies, type == 1,
                                 [changed, type] { packets().Send_ReqMunpaQuestRefresh(covered(changed), type); });
}
