#pragma once

#include "features/quests/UIDungeonEnteranceInfo.h"
#include "features/quests/UIDungeonSkullInfo.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The grave of the giant, whom everybody fights together: the one for the player's level.
class InterDungeonSkull : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIDungeonSkullInfo> uiDungeonSkullInfo;
    Ref<UIDungeonEnteranceInfo> uiDungeonEnteranceInfo;

    using NGUIBehaviour::OnOpen;
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    void UpdateData();
    /// By its hours.
    void RequestEnterDungeon(int32_t zoneid);

    LAYOUT_FIELDS(uiTitlebar, uiDungeonSkullInfo, uiDungeonEnteranceInfo)

protected:
    void started() override;
};
