#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Texture.h"
#include "features/growth/UIPetExploreResult.h"
#include "features/growth/UIPetObj.h"

struct ExploreDada;
struct _PET_DATA;

/// Panel of a pet adventure in progress: animated pets and the remaining time. After the pets have returned, a button opens the
/// result.
class UIPetExploreProgress : public UIInternalBase
{
public:
    Ref<UIPetObj> petsObj;
    Ref<Texture> petTexture;     // rendered pets
    Ref<GameObject> scenery;     // scrolls behind the pets in a loop
    Ref<Widget> sceneryChild0;   // repeated part
    Template<GameObject> shadow; // below each pet
    Opt<Label> ingLabel;         // current activity
    Ref<GameObject> goTime;      // contains the following three widgets
    Opt<ProgressBar> sliderTime;
    Opt<Label> labelTime;
    Ref<Button> buttonResult;   // after the return
    Ref<Button> buttonCallBack; // before the return: cancels the adventure
    Ref<UIPetExploreResult> uiPetExploreResult;

    Held<ExploreDada> exploreDada;
    bool isRun = false; // the pets have not returned yet

    void UpdateData(const Held<ExploreDada>& exploreDada);
    void Invoke_UpdateBar();
    void OnExploreResult();
    void Send_PetAdventureCancle();

    /// Shows in `slider` how much of the adventure's duration has elapsed.
    static void ShowTime(ProgressBar& slider, const ExploreDada& explore);

    LAYOUT_FIELDS(petsObj, petTexture, scenery, sceneryChild0, shadow, ingLabel, goTime, sliderTime, labelTime,
                  buttonResult, buttonCallBack, uiPetExploreResult)
    LAYOUT_HANDLERS(On(buttonResult, OnExploreResult), On(buttonCallBack, OnExploreResult))

protected:
    void created() override;
    void started() override;
    void afterUpdated() override;

private:
    void EntityBuild(const _PET_DATA& pet, int32_t index);
    Task IngLabelChange();

    float scenertStartPos = 0;
};
