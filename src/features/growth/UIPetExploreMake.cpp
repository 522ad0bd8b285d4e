/*
 * Lets the player pick up to four pets for one area and asks the server to start the adventure.
 * UpdateData() stores the area and rebuilds the pet list, and it has to run before the click
 * handlers, which read `exploreDada`. The slots in `teams` are the only record of the chosen team:
 * a click on a list item fills or clears a slot, and both the probability and the request are read
 * back from there. The reply goes to a free function that looks the window up again, so it does
 * not depend on this panel.
 */
#include "features/growth/UIPetExploreMake.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/ExploreDada.h"
#include "features/growth/InterPetExplore.h"
#include "net/protocol/packets/Pets.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/Progress.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIPetExploreMake)

/// Processes the reply to a request to start a pet adventure, even if the window has closed.
int32_t applyDeparture(const Held<_PACKET_RESPONSE_PET_ADVENTURE_REGIST>& reply)
{
    // Zero and negative codes mean failure and leave the player's record as it was.
    if (reply->nReturnCode <= 0) return reply->nReturnCode;
    _USER_DATA& user = *GameData::Inst()->_UserData;
    for (const auto& adventure : reply->PetAdventureData) UpdatePetAdventureData(user, adventure, 0);
    for (const auto& pet : reply->PetData)
        if (pet.nPetID != 0) UpdatePetData(user, pet);
    if (const auto window = NGUIManager::instance()->GetUI<InterPetExplore>(NGType::PetExplore, false))
        window->uiPetExplore->UpdateData();
    return reply->nReturnCode;
}
} // namespace

void UIPetExploreMake::UpdateData(const Held<ExploreDada>& exploreDada)
{
    this->exploreDada = exploreDada;
    for (size_t i = 0; i < teams.size(); ++i) {
        // Hidden slots are cleared too, because ShowProbability() and OnClickExplore() read all
        // four. With a limit of 2, slots 0 and 1 are shown and 2 and 3 stay empty.
        teams[i]->Clear();
        UICommon::Show(teams[i], i < exploreDada->tbl->dwmonster_value);
    }
    ShowProbability();

    UICommon::DestroyActiveChild(uiTablePet->object());
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    bool hasAny = false;
    ValidPetData(user.PetData, [&](int32_t, const Held<_PET_DATA>& pet) {
        if (pet->nLevel == 0 || !TableManager::instance()->mTablePet.Find(pet->nPetID)) return;
        hasAny = true;
        const auto item = basePetItem.copy(uiTablePet->object());
        item->object()->name = StringMng::Format("basePetItem_{0}", pet->nPetID);
        item->SetData(pet, false, false);
        item->onClickItem = {this, &UIPetExploreMake::OnClickPetItem};
        // A pet on an adventure gets condition 1 even if it is also equipped, and one that is only
        // equipped gets 2. Either condition makes OnClickPetItem() ignore the item.
        const bool isAway = IsPetAdventure(user, pet->nPetID);
        if (!isAway && !IsEquipPet(user, pet->nPetID)) return;
        item->SetCondition(true, isAway ? 1 : 2);
        item->SetBlock(true, true);
    });
    uiTablePet->reposition();
    if (const auto view = uiTablePet->object()->getAbove<UIScrollView>()) view->resetPosition();
    UICommon::Show(labelNoHave, !hasAny);
}

void UIPetExploreMake::OnClickPetItem(const Ref<PetItem>& petItem)
{
    if (petItem->IsCondition()) return;
    const bool joins = !petItem->IsSelect();
    // The smaller of the two limits is taken, so a larger value in the table cannot reach past the
    // array.
    const auto places = std::span(teams).first(std::min<size_t>(exploreDada->tbl->dwmonster_value, teams.size()));
    // One search serves both directions: a joining pet looks for the first slot without data, a
    // leaving pet for the slot that holds its own data.
    const auto place = std::ranges::find(places, joins ? nullptr : petItem->petdata,
                                         [](const Ref<PetItem>& slot) { return slot->petdata; });
    if (place == places.end()) return; // the team is full
    joins ? (*place)->SetData(petItem->petdata, false, false) : (*place)->Clear();
    petItem->SetSelect(joins);
    ShowProbability();
}

void UIPetExploreMake::ShowProbability()
{
    int32_t percent = 0;
    for (const auto& slot : teams)
        if (slot->petdata) percent += slot->petdata->nLevel * 2 + 10;
    // Tested before the share of the area is added, so that an empty team keeps the button
    // disabled. Pets of level 3 and 5 give 16 + 20 = 36, and an area value of 30 raises this to
    // 66. Only the displayed number is limited to 100.
    UICommon::SetEnable(buttonExplore, percent != 0);
    percent += static_cast<int32_t>(exploreDada->tbl->dwevent_probability);
    labelProbability->setText(StringMng::Format(TableHelper::GetString(434), std::clamp(percent, 0, 100)));
}

void UIPetExploreMake::UpdateHour(eADVENTURE_TYPE type)
{
    // Only a toggle that is on sets the type, so a call caused by switching one off changes
    // nothing.
    if (Toggle::current() && Toggle::current()->value()) timeType = type;
}

void UIPetExploreMake::OnClickExplore()
{
    Analytics::LogEvent("adventure_exploring");
    // An empty slot is sent as 0 in its own position; the IDs are not moved together.
    std::array<int32_t, 4> pets{};
    for (size_t i = 0; i < pets.size(); ++i)
        if (teams[i]->petdata) pets[i] = teams[i]->petdata->nPetID;
    packets().Send_PetAdventureRegist(&applyDeparture, exploreDada->adventureData->nID, timeType, pets);
}
