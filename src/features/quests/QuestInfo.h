#pragma once

#include "engine/Callback.h"
#include "net/protocol/Enums.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

class Task;

/// A quest condition, and its progress.
struct QClearCount
{
    int32_t _type = 0; // eQUESTTRIGGER; 0: no condition
    int32_t _target = 0;
    int32_t _curValue = 0;
    int32_t _endValue = 0;

    /// Whether the condition is to defeat monsters, or to gather herbs, of a certain kind or group.
    bool isHunt() const
    {
        return _type == +eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID ||
               _type == +eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_GROUP;
    }
    bool isDone() const { return _curValue >= _endValue; }
};

struct QRewardCount
{
    int32_t _itemIndex = 0;
    int32_t _value = 0;
};

/// A quest of the player: data for the windows, and functions that let the character play the quest automatically.
struct QuestInfo : Object, std::enable_shared_from_this<QuestInfo>
{
    int32_t QuestID = 0;
    int32_t QuestType = 0; // eQUESTTYPE
    int32_t nQuestGrade = 0;
    int32_t nClearGold = 0; // price for completing the quest at once
    int32_t clearType = 0;  // eQUESTTRIGGER of the first condition
    eQUESTSTATE eQuestState{};
    std::vector<QClearCount> clearCount;
    std::vector<QRewardCount> listReward;
    std::string szTitleName, szComment;
    std::string szClearComment; // label of the kill counter
    int32_t TargetType = 0;     // 0: the dialogue can begin before the character arrives
    int32_t Target = 0;         // NPC that offers the quest, by creature id
    std::vector<uint32_t> listTalk;
    std::vector<uint32_t> listTalkDone; // lines of the offer if the conditions are already met; empty: listTalk
    int32_t rewardTargetType = 0;
    int32_t rewardTarget = 0; // NPC that gives the reward, by creature id; 0: the quest ends without an NPC
    std::vector<uint32_t> listRewardTalk;
    int32_t nQuestNextID = 0; // 0: last quest of its chain
    bool getReward = false;   // reward taken
    int32_t dwMainQuestGroup = 1;
    int32_t dwZoneQuestGroup = 1;
    int32_t dwZoneCheck = 0;
    int32_t dwTutorialTime = -1; // quest state in which the tutorial begins
    int32_t dwTutorialIndex = 0;
    int32_t dwTutorialByHand = 0; // tutorial after accepting a quest played by hand, or 0
    int32_t dwQuestLevel = 1;     // level from which the character plays the quest automatically
    int32_t _curShowValue = 0;
    bool _findQuestTarget = false; // searching for a target
    int32_t dwPromptlyClearType = 0;
    bool _bShowText = true;
    bool rewardComes = false; // the character sets out for the reward in a moment
    int32_t nZoneID = 0;      // dungeon of the quest, or 0
    std::string szZoneName;
    std::vector<std::string> szEventComment, szEventClearComment; // texts of an event quest, for each condition
    std::array<int32_t, 5> _curValue{};                           // displayed count of each condition
    float _findQuestTargtTime = 0;

    bool isType(eQUESTTYPE type) const { return QuestType == +type; }
    /// Whether the quest comes from a quest scroll.
    bool isSub() const { return isType(eQUESTTYPE::QUESTTYPE_ITEM) || isType(eQUESTTYPE::QUESTTYPE_SECONDARY_MISSION); }

    /// Loads the texts in the current language. Keeps the old texts if the quest table has no such quest.
    void UpdateTexts();

    // ---- Progress
    /// Returns the text for the total progress, such as "3/10", or an empty string before any progress.
    std::string GetCurrentCountLabel();
    std::string GetCurrentCountLabel(size_t n);
    bool GetComplete(size_t n) const;
    void UpdateCurValue();
    /// Whether the quest is done except for taking its reward. A quest without counted conditions, such as a delivery, is done
    /// once the character is near the NPC that gives the reward.
    bool IsFulfilled() const;
    /// Returns the creature id of the NPC or monster that the quest leads to next, or 0. For a group of monsters, returns the
    /// id of the group.
    int32_t GetQuestTarget() const;
    /// Whether the next part of the quest is unsuitable for automatic play, such as upgrading an item or entering a dungeon.
    /// LeadOn() then shows the player the way, for example by opening a window.
    bool IsForPlayer() const;
    void LeadOn() const;

    // ---- Taps in the tracker. The action runs if the list item has to change.
    void QuickItemClick1(const Action& ret) const; // main quest
    void QuickSubItemClick(const Action& ret);
    void QuickWeeklyItemClick(const Action& ret) const;
    static void QuickItemClick2(int32_t questType); // 3: daily, 4: weekly quests
    static void QuickGuildItemClick();
    void QuickEventItemClick(size_t n); // continues with condition n, or with another open one if it is done
    void QuickDungeonItemClick() const;

    // ---- Automatic play
    /// Continues the quest automatically: leads the character to the NPC that offers the quest or, once its conditions are met,
    /// to the reward. HuntAction() does the part in between. For quests from scrolls, see ItemQuestPlay().
    void QuestPlay();
    /// Continues a quest from a quest scroll, depending on its state.
    void ItemQuestPlay();
    /// Sends the character to the next monster or herb that the quest asks for, and attacks the monster. If IsForPlayer() is
    /// true, stops automatic play instead. Does nothing if the quest asks for no more monsters or herbs.
    void HuntAction();
    /// If all conditions are met, travels to the NPC that gives the reward, and runs `completeFunc` there, or at once if there
    /// is no such NPC. Main and weekly quests travel only during their automatic play.
    void QuestPlayAction(const Action& completeFunc);
    /// Sets the quest as accepted, and then calls QuestPlayAction().
    void ChangeResist(const Action& func);
    /// Sets the quest as fulfilled. Then opens the quest window for a weekly quest, or calls QuestPlayAction() for another
    /// quest. If a tutorial is running, stops automatic play instead.
    void ChangeReward(const Action& func);
    /// Sets the quest as accepted, without automatic play.
    void ChangeResist() { eQuestState = eQUESTSTATE::QUESTSTATE_REGIST; }
    /// Sets the quest as fulfilled, without automatic play.
    void ChangeReward() { eQuestState = eQUESTSTATE::QUESTSTATE_REWARD; }
    void ChangeEventResist(const Action& func);
    void ChangeEventReward(const Action& func);
    /// Updates the quest's list item in the tracker, including the mark for automatic play. Only for quests of the types
    /// QUESTTYPE_EPIC, QUESTTYPE_ITEM and QUESTTYPE_WEEKLY.
    void SetQuickItem() const;
    /// Marks the dialogue as ended and stops automatic play, for example after the player has declined the quest. Does not
    /// close the dialogue window.
    void BreakOff() const;

private:
    /// Returns the first unmet condition for which QClearCount::isHunt() is true, or null.
    const QClearCount* NextHunt() const;
    /// Returns the first unmet condition of an accepted quest, apart from dialogues, or null.
    const QClearCount* NextTask() const;
    const std::vector<uint32_t>& Offer() const;
    bool CheckBehaviour() const;
    void ShowProgress();

    /// Travels to an NPC, and runs `arrived` there, unless the quest state has changed on the way. With `immediate`, also runs
    /// `arrived` before setting out.
    void Travel(bool immediate, int32_t npc, const Action& arrived);
    /// Starts the dialogue that offers the quest (`accepts`) or its reward, at the next suitable moment.
    void StartTalk(int32_t npc, bool accepts, bool voice);
    Task TalkWhenThere(int32_t npc, bool accepts, bool voice);
    void ZoomNPC(int32_t npc, bool accepts, bool voice);
    void OnFinishTalk(bool listened);
    void OnFinishRewardTalk(bool listened);
    void OpenNpcQuest();
};
