#pragma once

#include "engine/ui/Button.h"
#include "features/quests/UIDungeonIconList.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBase.h"

struct _DUNGEON_DATA;
struct _TABLE_ZONE;

/// Details of a party dungeon, with the buttons for creating or finding a party.
class UIPartyDungeonInfo : public UIInternalBase
{
public:
    int32_t zoneid = 0; // 0: none
    eZONETYPE dungeonType{};
    Held<_DUNGEON_DATA> dungeonData; // the player's record of the dungeon; null before the first visit

    /// Shows a dungeon. `notDay`: the dungeon is closed now.
    void Init(int32_t zoneId, bool notDay);
    void OnCreateParty();
    void OnStart();

    Ref<Label> labelName, labelCommant, labelRecommandedPower, labelFightPower;
    Opt<Label> labelEasier; // hint that an easier difficulty exists
    Opt<UIDungeonIconList> rewardList, monsterList;
    Ref<Label> labelRewardCount;
    Ref<Button> btnStart, btnCreateParty;
    Opt<Label> labelStart, labelCreateParty;
    Ref<Sprite> imgBlock;
    Ref<Label> labelBlock;

    LAYOUT_FIELDS(labelName, labelCommant, labelEasier, labelRecommandedPower, labelFightPower, rewardList, monsterList,
                  labelRewardCount, btnStart, btnCreateParty, labelStart, labelCreateParty, imgBlock, labelBlock)
    LAYOUT_HANDLERS(On(btnStart, OnStart), On(btnCreateParty, OnCreateParty))

protected:
    void created() override;
    void updated() override;

private:
    using UIInternalBase::Init;
    void SetButtonState(const _TABLE_ZONE* zone, bool notDay);
    void ShowWays();

    bool notDay = false, isParty = false; // as displayed
    Vec3 upperPlace_, lowerPlace_;        // positions of the buttons
};
LAYOUT_COMPILED_ONCE(UIPartyDungeonInfo)
