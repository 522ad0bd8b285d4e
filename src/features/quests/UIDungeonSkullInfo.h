#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "features/quests/UIDungeonStateBoard.h"
#include "ui/UIInternalBase.h"
#include "world/CreaturePicture.h"

struct _PACKET_RESPONSE_SKULL_DUNGEION_INFO;
struct _TABLE_SCHEDULE;

/// Panel of the giant's grave, a dungeon: health of the giant, opening hours, and time until closing.
class UIDungeonSkullInfo : public UIInternalBase
{
public:
    int32_t creatureID = 0; // set by the layout
    Ref<CreaturePicture> creatureTexture;
    Ref<Label> labelExplain; // whether the dungeon is open
    Ref<Label> labelSchedule, labelRemainTime;
    Ref<ProgressBar> sliderCreatureHP;
    Ref<Label> labelCreatureHP;
    Ref<Button> buttonStateBoard;
    Ref<UIDungeonStateBoard> uiDungeonStateBoard;

    using UIInternalBase::Init;
    /// Shows the schedule of the giant's grave and the health of the giant. `retCreatureHP` receives true if the giant is dead
    /// or the grave is closed.
    void Init(const _TABLE_SCHEDULE* tblSchedule, Callback<void(bool)> retCreatureHP);

    void OnStateBoard() { uiDungeonStateBoard->object()->setActive(true); }

    LAYOUT_FIELDS(creatureID, creatureTexture, labelExplain, labelSchedule, labelRemainTime, sliderCreatureHP,
                  labelCreatureHP, buttonStateBoard, uiDungeonStateBoard)
    LAYOUT_HANDLERS(On(buttonStateBoard, OnStateBoard))

protected:
    void created() override;
    void updated() override;

private:
    int32_t TakeCreatureHP(const Held<_PACKET_RESPONSE_SKULL_DUNGEION_INFO>& reply);
    void SetCreatureHP(float hp, float max);
    void ShowRemainTime(TimeSpan left);

    const _TABLE_SCHEDULE* tblSchedule = nullptr;
    float maxCreatureHP = 0;
    bool prevState = false; // the dungeon was open at the last update
    Callback<void(bool)> retCreatureHP;
};
LAYOUT_COMPILED_ONCE(UIDungeonSkullInfo)
