#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"

/// Window with the reward of a completed zone. The player gets the reward when the window opens.
class InterQuestResult : public NGUIBehaviour
{
public:
    Ref<Label> labelIndex, labelTitle;
    std::array<Ref<IconSlot>, 3> icon;
    Ref<Button> btnContinue, btnOpenMainQuest;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;
    void OnContinue();
    void OnOpenMainQuest();

    LAYOUT_FIELDS(labelIndex, labelTitle, icon, btnContinue, btnOpenMainQuest)
    LAYOUT_HANDLERS(On(btnContinue, OnContinue), On(btnOpenMainQuest, OnOpenMainQuest))

private:
    void TakeReward();
};
