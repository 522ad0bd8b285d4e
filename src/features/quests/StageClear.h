#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "net/protocol/records/Items.h"
#include "ui/EventInAnimation.h"
#include "ui/NGUIBehaviour.h"

#include <string>
#include <vector>

/// Base of the windows with the result of a dungeon.
class StageClear : public NGUIBehaviour
{
public:
    Ref<GameObject> clearWindow; // the result; its animation tells `eventInAnimation` 1 when it has appeared
    Ref<Label> labelClearTime;
    Ref<Widget> bgBlack;
    Ref<Button> btnConfirm;
    Ref<EventInAnimation> eventInAnimation;

    /// The player looks at it: nothing more happens in this dungeon.
    static bool ShowsResult();

    void OnOpen() override;
    void OnClose(bool bBack) override;

    // ---- A result that shows only after the last blow
    void SetInvokeData(int32_t dungeonID, int32_t clearTime, int32_t grade, std::vector<Held<_ITEM_DATA>> items);
    void InitInvokeData() { SetInvokeData(0, 0, 0, {}); }
    /// The camera has shown the blow: the boss falls, and a second later the result shows, or when the tower's bell has
    /// rung for him.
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
    std::string currentBgm; // before it opened
};
