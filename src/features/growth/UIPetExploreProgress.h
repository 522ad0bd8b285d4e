#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Texture.h"
#include "features/growth/UIPetExploreResult.h"
#include "features/growth/UIPetObj.h"

struct ExploreDada;
struct _PET_DATA;

/// Pets on their way through an area. Once they are back they stand there, and the player sees what they have brought.
class UIPetExploreProgress : public UIInternalBase
{
public:
    Ref<UIPetObj> petsObj;
    Ref<Texture> petTexture;     // shows them
    Ref<GameObject> scenery;     // passes by behind them, again and again
    Ref<Widget> sceneryChild0;   // the part of it that is repeated
    Template<GameObject> shadow; // of one of them
    Opt<Label> ingLabel;         // what they are doing
    Ref<GameObject> goTime;      // all of these three
    Opt<ProgressBar> sliderTime;
    Opt<Label> labelTime;
    Ref<Button> buttonResult;   // once they are back
    Ref<Button> buttonCallBack; // as long as they are not
    Ref<UIPetExploreResult> uiPetExploreResult;

    Held<ExploreDada> exploreDada;
    bool isRun = false; // they are still on their way

    void UpdateData(const Held<ExploreDada>& exploreDada);
    void Invoke_UpdateBar();
    void OnExploreResult();
    void Send_PetAdventureCancle();

    /// How much of their time has passed.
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
