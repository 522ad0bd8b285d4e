/*
 * Lists the steps of the season pass with a normal and a premium reward each, and lets the player
 * claim them. SetData builds the items from the tables and has to come before UpdateData, which
 * refreshes the progress, the order buttons and the state of the existing items. A click on a
 * reward asks for confirmation, sends the claim and passes the reply to SeasonpassMng.
 */
#include "features/events/UISeasonReward.h"

#include "core/Culture.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/events/SeasonpassMng.h"
#include "features/items/InterIconMessage.h"
#include "features/shop/InterShop.h"
#include "net/protocol/packets/Events.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/Periods.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(SeasonRewardItemSub)
COMPONENT(SeasonRewardItem)
COMPONENT(UISeasonReward)

int32_t points() { return user().nPoint[+ePOINT::SEASONPASS]; }
} // namespace

// ---- Reward

void SeasonRewardItemSub::SetData(const _TABLE_SEASONPASS& step, bool premium)
{
    // The address is kept for later updates and clicks, so the table row has to outlive this item.
    tbl_ = &step;
    nPremium = premium;
    // The flag doubles as an index: false picks entry 0, the normal reward, and true entry 1, the
    // premium one. Item id 0 means that the step has no such reward.
    const bool isThere = step.dwItemID[premium] != 0;
    slotIcon->object()->setActive(isThere);
    btnReward->object()->setActive(isThere);
    if (isThere) slotIcon->SetItemIcon(step.dwItemID[premium], step.dwCount[premium]);
    UpdateState();
}

// Normal rewards are never locked; premium ones are until the player has the pass.
bool SeasonRewardItemSub::IsLocked() const { return nPremium && user().SeasonPass.nPremium == 0; }

void SeasonRewardItemSub::UpdateState()
{
    const bool isLocked = IsLocked();
    const bool isTaken = SeasonpassMng::IsTaken(*tbl_, nPremium);
    const bool isThere = tbl_->dwItemID[nPremium] != 0;
    objLock->object()->setActive(isThere && isLocked);
    // A locked reward shows the lock alone, even if it counts as taken.
    objCheck->object()->setActive(isThere && !isLocked && isTaken);
    slotIcon->SetBlock(isLocked || isTaken, false);
    // The effect marks what can be claimed now. The other branch removes it after a claim, as this
    // method runs again on the same slot.
    if (!isLocked && !isTaken && SeasonpassMng::IsReached(*tbl_))
        slotIcon->AddFx("FX_UI_AccessReward_01", 1);
    else
        slotIcon->ClearFx();
}

void SeasonRewardItemSub::OnbtnReward()
{
    constexpr uint32_t reward = 529, take = 530;
    const _ITEM_DATA goods{.nSerial = -1, .nItemID = tbl_->dwItemID[nPremium], .nCount = tbl_->dwCount[nPremium]};
    const auto message = NGUIManager::instance()->GetUI<InterIconMessage>(NGType::IconMessage, true);
    // Rewards that can't be claimed are shown without a callback, so no request can follow.
    if (IsLocked() || SeasonpassMng::IsTaken(*tbl_, nPremium) || !SeasonpassMng::IsReached(*tbl_))
        return message->SetItemMessage(TableHelper::GetString(reward), std::vector{goods}, 0);

    // Step and track are captured by value, so the answer does not depend on this item, which
    // SetData of the panel may destroy meanwhile.
    const auto onAnswer = [step = SeasonpassMng::StepNumber(*tbl_), premium = nPremium](bool yes, const auto&) {
        if (!yes) return;
        std::array<int32_t, 2> claim{};
        // The array has one entry per track, and 0 stays in the other one: premium step 12 gives
        // {0, 12}.
        claim[premium] = step;
        const auto taken = [premium](const auto& reply) { SeasonpassMng::instance()->TakeReward(*reply, premium); };
        packets().Send_ReqSeasonPass(covered(taken), claim);
    };
    message->SetItemMessage(TableHelper::GetString(take), std::vector{goods}, 0, onAnswer);
}

// ---- Step

void SeasonRewardItem::SetData(const _TABLE_SEASONPASS& step)
{
    tbl_ = &step;
    labelText->setText(step.GetTitle());
    labelPoint->setText(UICommon::GetDigitNumber(step.dwPoint));
    NormalItem->SetData(step, false);
    PremiumItem->SetData(step, true);
}

// Refreshes what depends on the player's points and pass. Texts and icons come from the table and
// stay as SetData left them.
void SeasonRewardItem::UpdateState()
{
    reached->setActive(SeasonpassMng::IsReached(*tbl_));
    NormalItem->UpdateState();
    PremiumItem->UpdateState();
}

// ---- Panel

void UISeasonReward::SetData()
{
    // The references are cleared along with the objects, so that UpdateData doesn't reach
    // destroyed items.
    UICommon::DestroyActiveChild(uiTable->object());
    ItemList.clear();
    for (const _TABLE_SEASONPASS* step : SeasonpassMng::Steps()) {
        ItemList.push_back(item.copy(uiTable->object()));
        ItemList.back()->SetData(*step);
        // The end is stored as a number in the form yyyyMMdd. Each step overwrites the label, so
        // the last one decides; it is empty if the number is no valid date or not below `endless`.
        const auto end = DateTime::parse(std::to_string(step->dwEnddate), "yyyyMMdd");
        labelTime->setText(
            end && step->dwEnddate < endless
                ? StringMng::Format(Localization::text("InterSeasonPass.EndsOn"), Culture::current().shortDate(*end))
                : "");
    }
    uiTable->reposition();
}

void UISeasonReward::UpdateData()
{
    constexpr uint32_t whatItIsGoodFor = 398;
    const _SEASON_PASS& pass = user().SeasonPass;
    labelNotice->setText(TableHelper::GetString(whatItIsGoodFor));
    labelNotice->object()->setActive(pass.nPremium == 0);
    btnOrder->setEnabled(pass.nPremium == 0);
    btnRoyalOrder->setEnabled(pass.nRoyalBounty == 0);
    // Without a current step, the labels and the slider keep their last values.
    if (const auto* const step = SeasonpassMng::getTbl()) {
        labelStep->setText(step->GetTitle());
        sliderPoint->setValue(UICommon::Rate(0, static_cast<float>(step->dwPoint), static_cast<float>(points())));
        labelCurPoint->setText(UICommon::GetDigitNumber(points()));
        labelMaxPoint->setText("/" + UICommon::GetDigitNumber(step->dwPoint));
    }
    for (const auto& row : ItemList) row->UpdateState();
}

void UISeasonReward::OnOrder() { InterShop::OnOpenSeasionpass(); }
