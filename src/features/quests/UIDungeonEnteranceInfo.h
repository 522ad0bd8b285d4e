#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "features/quests/UIDungeonIconList.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBase.h"

struct _DUNGEON_DATA;
struct _TABLE_ZONE;

/// All about one dungeon, and the way in: what it brings, who is there, how often the player can still enter it today,
/// and what it costs to enter it again. Windows leave out what does not matter there.
class UIDungeonEnteranceInfo : public UIInternalBase
{
public:
    /// Why the player can enter, or what he can do about it.
    enum ButtonState { NOT_DAY, NOT_YET, NOT_LEVEL, ENABLE_ENTER, ENABLE_INIT, NONE };
    /// The same rule for all dungeons, and for all that marks them as open.
    static ButtonState StateOf(const _TABLE_ZONE& zone);
    static bool CanEnter(const _TABLE_ZONE& zone) { return StateOf(zone) == ENABLE_ENTER; }
    /// Why he cannot enter it, for him to read.
    static std::string ReasonOf(const _TABLE_ZONE& zone, ButtonState state);

    Opt<Label> labelName, labelCommant, labelFightPower, labelRecommandedPower;
    Opt<Label> labelEasier; // of one that has an easier one
    Opt<Label> labelForOne; // for who plays with friends: they do not come along
    Opt<Label> labelCountEnter;
    Opt<Label> labelCountInitRuby, labelCostInitRuby; // new entries for rubies: how often still, and the price
    Opt<Label> labelCountInitCash, labelCostInitCash; // the same for diamonds
    Ref<Button> buttonStart;
    Ref<Button> buttonStart2; // in its place where the time is limited, and not the entries
    Ref<Button> buttonInitRuby, buttonInitCash;
    Ref<UIDungeonIconList> rewardList, monsterList;
    Ref<Sprite> imgBlock; // over the buttons of one that he cannot enter
    Opt<Label> labelBlock;
    Opt<Label> labelRemain, labelRemainAdd; // what is left of a day's time or herbs, and what an effect adds

    int32_t zoneid = 0; // 0: none
    eZONETYPE zoneType{};
    Callback<void(int32_t)> retStart; // enters it in another way than by going there

    /// Shows a zone; without such a one nothing can be pressed. `notDay`: it is closed now.
    void Init(int32_t zoneid, bool notDay, Callback<void(int32_t)> ret = {});

    void OnClickStart();
    void OnClickInitRuby() { OnClickInit(0); }
    void OnClickInitCash() { OnClickInit(2); }

    LAYOUT_FIELDS(buttonStart, buttonStart2, buttonInitRuby, buttonInitCash, labelName, labelCommant, labelEasier,
                  labelForOne, labelFightPower, labelRecommandedPower, labelCountEnter, labelCountInitRuby,
                  labelCostInitRuby, labelCountInitCash, labelCostInitCash, rewardList, monsterList, imgBlock,
                  labelBlock, labelRemain, labelRemainAdd)
    LAYOUT_HANDLERS(On(buttonStart, OnClickStart), On(buttonStart2, OnClickStart), On(buttonInitRuby, OnClickInitRuby),
                    On(buttonInitCash, OnClickInitCash))

protected:
    void Opening() override;

private:
    void ShowRewards(const _TABLE_ZONE& zone);
    void SetRewardList(const _TABLE_ZONE& zone, std::span<const struct _REWARD_INFO> infos);
    void SetButtonState(const _TABLE_ZONE* tblZone, bool notDay);
    void ShowRemaining(const _TABLE_ZONE& zone, int32_t used);
    void ShowCounts(const _TABLE_ZONE& zone, const _DUNGEON_DATA& record);
    void EnableButtons(bool enter, bool ruby, bool cash);
    void OnClickInit(int32_t type);

    void Refresh();

    bool isClosed = false;           // as the window has said
    std::weak_ptr<const void> paid_; // while the reply to what the player pays for is awaited
};
LAYOUT_COMPILED_ONCE(UIDungeonEnteranceInfo)
