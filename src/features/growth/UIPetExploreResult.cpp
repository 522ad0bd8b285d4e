/*
 * Leads the player through the end of an adventure: OnOpen() asks for the result, a success leads
 * to a second request for the rewards, and only then does the panel appear. A failed adventure
 * skips the second request. The caller's callback is kept until OnExploreDone() closes the panel
 * and runs it.
 */
#include "features/growth/UIPetExploreResult.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Pets.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/UserItems.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

using enum eADVENTURE_RESULT;

namespace
{
COMPONENT(UIPetExploreResult)
}

void UIPetExploreResult::OnOpen(int32_t nAdventureAreaID, Action actionExploreDone)
{
    this->actionExploreDone = std::move(actionExploreDone);
    const auto onResult = [this, nAdventureAreaID](const auto& reply) {
        // The success grades are consecutive values; anything outside them is shown as a failure.
        if (reply->eResult >= eADVENTURE_RESULT_SUCCESS_1 && reply->eResult <= eADVENTURE_RESULT_SUCCESS_3)
            Send_PetAdventureReward(nAdventureAreaID, reply->eResult);
        else
            ShowResult(eADVENTURE_RESULT_FAIL);
    };
    packets().Send_PetAdventureResult(covered(this, onResult), nAdventureAreaID);
}

void UIPetExploreResult::Send_PetAdventureReward(int32_t nAdventureAreaID, eADVENTURE_RESULT result)
{
    const auto onReward = [this, result](const auto& reply) {
        // Has to come first, because ShowResult() hides all the reward slots that TakeReward()
        // then fills.
        ShowResult(result);
        TakeReward(reply->RewardData);
    };
    packets().Send_PetAdventureReward(covered(this, onReward), nAdventureAreaID);
}

void UIPetExploreResult::ShowResult(eADVENTURE_RESULT result)
{
    const bool isSuccess = result != eADVENTURE_RESULT_FAIL;
    constexpr uint32_t beforeFirstGrade = 436;
    object()->setActive(true);
    goSuccess->setActive(isSuccess);
    goFail->setActive(!isSuccess);
    labelSuccessText->setText(isSuccess ? TableHelper::GetString(beforeFirstGrade + static_cast<uint32_t>(+result))
                                        : "");
    for (const auto& slot : reward) UICommon::Show(slot, false);
}

/// Adds the received items to the player's record, and shows the first four rewards. The server sends the balances of
/// currencies separately.
void UIPetExploreResult::TakeReward(const _REWARD_DATA& rewardData)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    size_t next = 0;
    GetItemData(rewardData, [&](const _ITEM_DATA& item) {
        int32_t count = item.nCount;
        // For an item with a serial number, the count is the new total of the stack. If the player
        // has 5 and 8 arrive, 3 are shown, and never less than 1. The old count must be read
        // before UpdateItemData() stores the new one.
        if (item.nSerial > 0) {
            const auto own = GetItemData(user, item.nSerial);
            count = std::max(1, count - (own ? own->nCount : 0));
            UpdateItemData(user, item);
        }
        // Placed after the update, so items beyond the last slot still reach the player's record.
        if (next == reward.size()) return;
        UICommon::Show(reward[next], true);
        reward[next++]->SetItemIcon(item.nItemID, count);
    });
}

void UIPetExploreResult::OnExploreDone()
{
    // A second click finds the panel closed and does not run the callback again.
    if (!object()->isOn()) return;
    object()->setActive(false);
    actionExploreDone();
}
