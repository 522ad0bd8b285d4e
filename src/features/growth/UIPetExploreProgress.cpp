/*
 * Shows one adventure, running or finished: models of the pets before moving scenery, a changing
 * line of text and the remaining time. UpdateData() rebuilds all of it and sets `isRun`, which the
 * scenery, models, text and buttons follow. Invoke_UpdateBar() refreshes the time and goes back
 * through UpdateData() when the pets turn out to have returned. Both buttons lead to
 * OnExploreResult(), which shows the result first if the pets are back; either way the adventure
 * ends with Send_PetAdventureCancle().
 */
#include "features/growth/UIPetExploreProgress.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "core/TagManager.h"
#include "engine/Animator.h"
#include "engine/LayoutBuilder.h"
#include "engine/Random.h"
#include "engine/Theme.h"
#include "engine/Time.h"
#include "engine/ui/TweenScale.h"
#include "features/growth/ExploreDada.h"
#include "net/protocol/packets/Pets.h"
#include "packets/PacketManager.h"
#include "player/Pets.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIPetExploreProgress)

constexpr float unitsPerMetre = 360, sceneryPerSecond = 300;

/// Animation of a pet's model, and the vertical positions of the model and its shadow.
struct Gait
{
    const char* name;
    float height, shadow;
};
Gait gaitOf(int32_t petID)
{
    // The listed pets walk and are placed 245 lower than the others. Their shadow is raised by the
    // same 245, so all shadows lie at one height: -420 + 245 = -175.
    constexpr std::array walking{130, 140, 180, 190};
    return std::ranges::find(walking, petID) == walking.end() ? Gait{"Run", -175, 0} : Gait{"Walk", -420, 245};
}
} // namespace

void UIPetExploreProgress::created()
{
    // Kept because afterUpdated() moves the scenery and measures the distance from this point.
    scenertStartPos = scenery->position().x;
    // The result panel hides and shows this object when it opens and closes, but does not get it
    // from its own layout.
    uiPetExploreResult->goTime = goTime;
}

void UIPetExploreProgress::started() { petTexture->setPicture(petsObj->targetTexture); }

void UIPetExploreProgress::afterUpdated()
{
    if (!isRun) return;
    Vec3 place = scenery->position();
    const auto width = static_cast<float>(sceneryChild0->width());
    // The distance covered is wrapped at the width of the repeated part, where the picture looks
    // the same again. With a width of 1000, a distance of 995 and a step of 6, it becomes 1, not
    // 0, so no movement is lost at the jump.
    place.x = scenertStartPos - std::fmod(scenertStartPos - place.x + sceneryPerSecond * Time::step(), width);
    scenery->setPosition(place);
}

void UIPetExploreProgress::UpdateData(const Held<ExploreDada>& exploreDada)
{
    this->exploreDada = exploreDada;
    // Has to be set before the text task and the models are started, since both read it.
    isRun = !exploreDada->AreBack();
    UICommon::DestroyAllChild(petsObj->goModel);
    // The text loop of a running adventure has no end of its own. Without this, two loops would
    // write to the same label after an update.
    stopTasks();
    startTask(IngLabelChange());
    // Counts only the pets that were found, so an empty place or a missing pet leaves no gap in
    // the row.
    int32_t index = 0;
    for (const int32_t id : exploreDada->adventureData->nPetID)
        if (const auto pet = id ? GetPet(user(), id) : nullptr) EntityBuild(*pet, index++);
    Invoke_UpdateBar();
}

// ---- Pets

void UIPetExploreProgress::EntityBuild(const _PET_DATA& pet, int32_t index)
{
    const auto tables = TableManager::instance();
    const _TABLE_Pet* const row = tables->mTablePet.Find(pet.nPetID);
    const auto level = static_cast<size_t>(pet.nLevel);
    // The level is used directly as an index. A negative one becomes a huge unsigned number and is
    // rejected here as well.
    if (!row || level >= row->petinfo.size()) return;
    const _TABLE_CREATURE* const creature = tables->mTableCreature.Find(row->petinfo[level].creatureID);
    if (!creature) return;

    const Gait gait = gaitOf(pet.nPetID);
    // The holder is created at once and the model is loaded into it later. If UpdateData()
    // destroys the holder in the meantime, the callback notices this and adds nothing.
    const auto place = GameObject::create(row->PetName(), petsObj->goModel);
    // Pets stand 400 apart, and every second one is 800 further along the depth axis: index 0
    // gives x -800 and z 4300, index 1 gives -400 and 5100.
    place->setPosition(
        {static_cast<float>(index * 400 - 800), gait.height, static_cast<float>(index % 2 * 800 + 4300)});
    // Running pets all face the same way; returned pets each get a random angle between 150 and
    // 210 degrees.
    place->setRotation(Quat::euler({0, isRun ? 90.0f : 150.0f + static_cast<float>(Random::range(0, 60)), 0}));
    const bool isMount = ePETTYPE(row->dwpet_Type) == ePETTYPE::PETTYPE_RIDE;
    place->setScale(Vec3(1, 1, 1) * (unitsPerMetre * creature->fUnitsize * (isMount ? 0.8f : 1)));

    // The state is copied, so a model that arrives late still gets the animation and shadow chosen
    // when its holder was created.
    const auto arrived = [place, gait, runs = isRun, shadow = shadow](const Held<ObjectTemplate>& look) {
        if (!look || !place) return; // another area was selected meanwhile
        const auto model = look->make(place);
        model->tag = TagManager::NPC;
        for (const auto& part : model->getAllBelow<Component>(true)) part->object()->layer = LayerManager::NGUI;
        if (const auto animator = model->getBelow<Animator>()) animator->set(gait.name, runs);
        // The shadow is a child of the scaled holder, so its offset is divided by the scale: 245
        // at a scale of 360 becomes about 0.68.
        if (const auto below = shadow.copy(place)) below->setPosition({0, gait.shadow / place->scale().y, 0});
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(creature->szMonsterLook + ".prefab", {this, arrived});
}

Task UIPetExploreProgress::IngLabelChange()
{
    constexpr uint32_t areBack = 731, firstLine = 732;
    constexpr int lines = 8;
    const auto fold = ingLabel->object()->getOrAdd<TweenScale>();
    if (!isRun) {
        ingLabel->setText(TableHelper::GetString(areBack));
        fold->playTo({1, 1, 1}, 0);
        co_return;
    }
    // Starts at a random line and then goes through them in order. From 6, the strings are 738,
    // 739, 732 and so on, until stopTasks() ends the loop.
    for (int line = Random::range(0, lines);; ++line) {
        ingLabel->setText(TableHelper::GetString(firstLine + static_cast<uint32_t>(line % lines)));
        fold->playTo({1, 1, 1}, 0.2f);
        // The tween runs during the wait: 0.2 seconds of unfolding and 5 of reading. The shorter
        // wait below covers the folding and a brief pause.
        co_await Seconds(5.2f);
        fold->playTo({1, 0, 1}, 0.2f);
        co_await Seconds(0.4f);
    }
}

// ---- Remaining time

void UIPetExploreProgress::ShowTime(ProgressBar& slider, const ExploreDada& explore)
{
    // `rate` is the part still left, so 0.25 fills the bar to 0.75.
    slider.setValue(1 - explore.rate);
    if (slider.foreground) slider.foreground->setColor(Theme::color(explore.AreBack() ? "jade" : "brass"));
}

void UIPetExploreProgress::Invoke_UpdateBar()
{
    if (!exploreDada) return; // no adventure
    // UpdateData() clears `isRun` and calls this method again, which then passes this line. The
    // models, text and buttons thus change together.
    if (isRun && exploreDada->AreBack()) return UpdateData(exploreDada);
    ShowTime(*sliderTime, *exploreDada);
    buttonResult->setEnabled(!isRun);
    UICommon::Show(buttonCallBack, isRun);
    const TimeSpan left = exploreDada->remainTime;
    labelTime->setText(isRun ? StringMng::Format("{0:00}:{1:00}:{2:00}", left.hours(), left.minutes(), left.seconds())
                             : "");
}

// ---- Return

void UIPetExploreProgress::OnExploreResult()
{
    exploreDada->UpdateTime(); // the pets may have returned since the last update
    // If the pets are back, the cancellation is sent only when the player closes the result panel.
    if (exploreDada->AreBack())
        uiPetExploreResult->OnOpen(exploreDada->adventureData->nID,
                                   {this, &UIPetExploreProgress::Send_PetAdventureCancle});
    else
        Send_PetAdventureCancle();
}

void UIPetExploreProgress::Send_PetAdventureCancle()
{
    // Holds the adventure itself, because `exploreDada` may belong to another area by the time the
    // reply arrives.
    const auto applyCancellation =
        [adventure = exploreDada->adventureData](const Held<_PACKET_RESPONSE_PET_ADVENTURE_CANCLE>& reply) {
            if (reply->nReturnCode > 0)
                for (const int32_t id : adventure->nPetID)
                    if (const auto pet = id ? GetPet(user(), id) : nullptr) pet->eState = ePET_STATE::ePET_STATE_WATING;
            return reply->nReturnCode;
        };
    packets().Send_PetAdventureCancle(applyCancellation, exploreDada->adventureData->nID);
}
