/*
 * Offers a paid reset of the daily scroll quests. Open stores the caller's action and shows price
 * and availability, OnReset sends the request, and TakeOver applies a successful reply before it
 * runs the action and closes the dialog.
 */
#include "features/quests/InterSubQuestMsg01.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/quests/InterQuest.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Quests.h"
#include "packets/PacketManager.h"
#include "player/Prices.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterQuestMessage_01.prefab", InterSubQuestMsg01)

using enum eQUESTCOUNT;
} // namespace

void InterSubQuestMsg01::Open(Action actionReset)
{
    constexpr uint32_t resetsLeft = 444;
    OnOpen();
    _callbackUpdate = std::move(actionReset);
    const bool canPay = user().nPoint[+ePOINT::RUBY] >= Prices::moreScrollQuests;
    // A counter of 0 means that no reset has been used, so 1 is left; with any other value the
    // label shows 0 and the button is disabled.
    const bool isFirst = UIQuestDetails::QuestsLeft(QUESTCOUNT_ITEM_RESET) == 0;
    labelRuby->setText(UICommon::GetDigitNumber(Prices::moreScrollQuests));
    labelRuby->setColor(Theme::color(canPay ? "gold" : "rose"));
    labelResetCount->setText(StringMng::Format(TableHelper::GetString(resetsLeft), isFirst ? 1 : 0));
    btnReset->setEnabled(canPay && isFirst);
}

void InterSubQuestMsg01::OnReset()
{
    const auto onReply = [this](const Held<_PACKET_RESPONSE_QUEST_ITEM_RESET>& reply) {
        // With a code of 0 or less, the counters stay unchanged and the dialog stays open.
        if (reply->nReturnCode > 0) TakeOver(*reply);
        return reply->nReturnCode;
    };
    packets().Send_ReqQuestItemReset({this, onReply});
}

void InterSubQuestMsg01::TakeOver(const _PACKET_RESPONSE_QUEST_ITEM_RESET& reply)
{
    constexpr uint32_t canGoOn = 93;
    // Takes the balance from the reply instead of subtracting the price, so it matches the server.
    user().nPoint[+ePOINT::RUBY] = reply.nRuby;
    UIQuestDetails::QuestsLeft(QUESTCOUNT_ITEM_RESET) = reply.nQuestCount[+QUESTCOUNT_ITEM_RESET];
    QuestManager::instance()->SetQuestCount(reply.nQuestCount[+QUESTCOUNT_ITEM]);

    const auto windows = NGUIManager::instance();
    // Comes after the counters have been updated.
    if (windows->IsLoadedActive(NGType::Quest))
        windows->GetUI<InterQuest>(NGType::Quest, false)->uiSubQuest->ResetButtonEnableCheck();
    _callbackUpdate();
    OnClose(false);
    InterMessage::Set(TableHelper::GetString(canGoOn));
}
