/*
 * Declares the faction war window and the row that it copies for each past result. The results and
 * the countdown are refreshed separately: the first by a server reply, the second by a repeating
 * call.
 */
#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/guild/FactionLastResult.h"
#include "features/quests/UIDungeonIconList.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

// One past war in the list; everything but the date shows a dash if there was no winner.
class UIFactionLastInfo : public Component
{
public:
    Ref<Label> mDate, mFaction, mLevel, mNickName;

    void SetData(const FactionLastResult& result) const;

    LAYOUT_FIELDS(mDate, mFaction, mLevel, mNickName)
};

/// Faction war window: lets the player enter the war, and shows the rewards and past results.
class InterInfluence : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIDungeonIconList> rewards;
    Ref<UIScrollView> scrollView;
    Ref<Table> tableParent;
    Template<UIFactionLastInfo> factionLastInfo;
    Ref<Label> labelNoResult;
    Ref<Label> remainTime; // time until the gate opens
    Ref<Button> startButton;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void ClickStart();

    LAYOUT_FIELDS(uiTitlebar, rewards, scrollView, tableParent, factionLastInfo, labelNoResult, remainTime, startButton)
    LAYOUT_HANDLERS(On(startButton, ClickStart))

protected:
    void started() override;
    void enabled() override;

private:
    void SetData(const std::vector<FactionLastResult>& results);
    // Depends on the server's clock, not on that of the device.
    void UpdateTime();
};
