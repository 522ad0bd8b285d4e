#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "features/quests/UIDungeonIconList.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBase.h"

struct _DUNGEON_DATA;
struct _TABLE_ZONE;

/// Panel with the details of a dungeon, such as rewards, monsters and remaining entries, and with the buttons to enter it or to
/// buy more entries. Windows leave out the widgets that they do not need.
class UIDungeonEnteranceInfo : public UIInternalBase
{
public:
    /// Whether the player can enter a dungeon, or the reason why not. ENABLE_INIT: the entries are used up, but more can be
    /// bought.
    enum ButtonState { NOT_DAY, NOT_YET, NOT_LEVEL, ENABLE_ENTER, ENABLE_INIT, NONE };
    /// Returns whether the player can enter `zone`, or the reason why not. Considers the required dungeon, the level, the
    /// schedule and the remaining entries.
    static ButtonState StateOf(const _TABLE_ZONE& zone);
    static bool CanEnter(const _TABLE_ZONE& zone) { return StateOf(zone) == ENABLE_ENTER; }
    /// Returns the reason why the player cannot enter, as a text for the player.
    static std::string ReasonOf(const _TABLE_ZONE& zone, ButtonState state);

    Opt<Label> labelName, labelCommant, labelFightPower, labelRecommandedPower;
    Opt<Label> labelEasier; // hint that an easier difficulty exists
    Opt<Label> labelForOne; // hint for a player in a party: the other members stay behind
    Opt<Label> labelCountEnter;
    Opt<Label> labelCountInitRuby, labelCostInitRuby; // more entries for rubies: remaining purchases, price
    Opt<Label> labelCountInitCash, labelCostInitCash; // more entries for diamonds: remaining purchases, price
    Ref<Button> buttonStart;
    Ref<Button> buttonStart2; // replaces buttonStart in dungeons with a time limit instead of an entry limit
    Ref<Button> buttonInitRuby, buttonInitCash;
    Ref<UIDungeonIconList> rewardList, monsterList;
    Ref<Sprite> imgBlock; // covers the buttons if the player cannot enter
    Opt<Label> labelBlock;
    Opt<Label> labelRemain, labelRemainAdd; // remaining time or herbs of the day; bonus of a buff

    int32_t zoneid = 0; // 0: none
    eZONETYPE zoneType{};
    Callback<void(int32_t)> retStart; // enters the dungeon instead of ChangeZone(), if set

    /// Shows a zone. An unknown zone disables all buttons. `notDay`: the dungeon is closed now.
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

    bool isClosed = false;           // `notDay` of the last Init()
    std::weak_ptr<const void> paid_; // set while the reply to a purchase is pending
};
LAYOUT_COMPILED_ONCE(UIDungeonEnteranceInfo)
