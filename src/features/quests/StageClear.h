#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "net/protocol/records/Items.h"
#include "ui/EventInAnimation.h"
#include "ui/NGUIBehaviour.h"

#include <string>
#include <vector>

/// Base class of the windows that show the result of a dungeon or battle.
class StageClear : public NGUIBehaviour
{
public:
    Ref<GameObject> clearWindow; // result panel; its animation raises event 1 of `eventInAnimation` at the end
    Ref<Label> labelClearTime;
    Ref<Widget> bgBlack;
    Ref<Button> btnConfirm;
    Ref<EventInAnimation> eventInAnimation;

    /// Whether the result panel of InterStageClear is visible.
    static bool ShowsResult();

    void OnOpen() override;
    void OnClose(bool bBack) override;

    // ---- Result after the finishing blow
    void SetInvokeData(int32_t dungeonID, int32_t clearTime, int32_t grade, std::vector<Held<_ITEM_DATA>> items);
    void InitInvokeData() { SetInvokeData(0, 0, 0, {}); }
    /// Handles the end of the camera sequence: throws the boss back, and shows the result a little later.
    void CameraWorkEnd();
    virtual void ShowClearWindow();

    virtual void OnClickConfirm();

    LAYOUT_FIELDS(clearWindow, labelClearTime, bgBlack, btnConfirm, eventInAnimation)
    LAYOUT_HANDLERS(On(btnConfirm, OnClickConfirm))

protected:
    virtual void ShowResult() = 0;
    void ShowClearTime(int32_t seconds);
    static void PlayFanfare();

    int32_t mDungeonID = 0, mClearTime = 0, mGrade = 0;
    std::vector<Held<_ITEM_DATA>> mRewardData;

private:
    std::string currentBgm; // music before the window opened
};
