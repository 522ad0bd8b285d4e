/*
 * Opens the pet adventures window once the server has sent their state, and keeps it current
 * afterwards. The reply and both notifications first write to the user's adventure data, then call
 * UpdatePetExplore. That starts a task which redraws the window as soon as no adventure result is
 * being shown.
 */
#include "features/growth/InterPetExplore.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Pets.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterPetExplore.prefab", InterPetExplore)
}

void InterPetExplore::started()
{
    uiTitlebar->SetTitle(TableHelper::GetString(224));
    uiPetExplore->SetTable();
}

void InterPetExplore::OnOpen()
{
    const auto onReply = [this](const Held<_PACKET_RESPONSE_PET_ADVENTURE_OPEN>& reply) {
        // The data is stored before the window opens, so the refresh already works with the
        // server's state.
        for (const auto& [adventure, secondsLeft] : reply->PetAdventureInfo)
            UpdatePetAdventureData(*GameData::Inst()->_UserData, adventure, secondsLeft);
        // This is the base class's version, which does the opening; the method of this class would
        // send the request again.
        NGUIBehaviour::OnOpen();
        UpdatePetExplore();
        return 0;
    };
    packets().Send_PetAdventureOpen({this, onReply});
}

void InterPetExplore::OnClose(bool bBack)
{
    // UpdateLater waits for the result display to disappear, so the display is finished before the
    // window closes.
    uiPetExplore->uiPetExploreProgress->uiPetExploreResult->OnExploreDone();
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    BadgeManager::instance()->CheckBadgePath(NGType::PetExplore);
}

void InterPetExplore::UpdatePetExplore()
{
    // A refresh that is still waiting is replaced, so several notifications in a row lead to one
    // redraw.
    update_.stop();
    update_ = startTask(UpdateLater());
}

Task InterPetExplore::UpdateLater()
{
    co_await NextFrame(); // the first frame creates the list of areas
    const auto result = uiPetExplore->uiPetExploreProgress->uiPetExploreResult->object();
    co_await Until([&] { return !result->isActive(); });
    uiPetExplore->UpdateData();
}

BADGE(NGType::PetExplore, InterPetExplore, Repeat)
void InterPetExplore::CheckBadgePath(Callback<void(bool)> actionResult)
{
    // One expired adventure is enough. Without user data the answer is false.
    const auto& user = GameData::Inst()->_UserData;
    actionResult(user && std::ranges::find(user->PetAdventureData, eADVENTURE_RESULT::eADVENTURE_RESULT_EXPIRE,
                                           &_PET_ADVENTURE_DATA::eResult) != user->PetAdventureData.end());
}

// ---- Notifications

static void showPetAdventures()
{
    showOrMark<InterPetExplore>(NGType::PetExplore, [](InterPetExplore& adventures) { adventures.UpdatePetExplore(); });
}

RECV(_PACKET_SEND_PET_ADVENTURE_EXPIRE)
{
    // The data must be written before the window or the badge is brought up to date.
    UpdatePetAdventureData(user(), data->nAdventureAreaID, data->eResult);
    showPetAdventures();
    return 0;
}

RECV(_PACKET_SEND_PET_ADVENTURE_INFO)
{
    UpdatePetAdventureData(user(), data->PetAdventureData, 0);
    showPetAdventures();
    return 0;
}
