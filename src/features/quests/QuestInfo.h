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

    /// Whether the condition is killing monsters, which the character does automatically.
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

/// Quest data for the client's windows, with automatic play.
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

    /// Loads the texts from the quest table in the current language. Keeps them if the row is missing.
    void UpdateTexts();

    // ---- Progress
    /// Returns the text for the total progress, such as "3/10".
    std::string GetCurrentCountLabel();
    std::string GetCurrentCountLabel(size_t n);
    bool GetComplete(size_t n) const;
    void UpdateCurValue();
    /// Whether the player can take the reward. For some quests, the character also has to stand near the NPC.
    bool IsFulfilled() const;
    /// Returns the creature id of the current target, or 0.
    int32_t GetQuestTarget() const;
    /// Whether the player has to do the next part in a dungeon or a window. LeadOn() opens it.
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
    /// Travels to the NPC that offers the quest or, once all conditions are met, to the one that gives the reward. HuntAction()
    /// does the part in between.
    void QuestPlay();
    /// Continues a quest from a quest scroll, depending on its state.
    void ItemQuestPlay();
    /// Attacks the next monster that the quest asks for.
    void HuntAction();
    /// Once all conditions are met, travels to the NPC that gives the reward, and runs the action there.
    void QuestPlayAction(const Action& completeFunc);
    /// Sets the quest as accepted, and continues it automatically.
    void ChangeResist(const Action& func);
    /// Sets the quest as fulfilled, and continues to the reward.
    void ChangeReward(const Action& func);
    /// Sets the quest as accepted, without automatic play.
    void ChangeResist() { eQuestState = eQUESTSTATE::QUESTSTATE_REGIST; }
    /// Sets the quest as fulfilled, without automatic play.
    void ChangeReward() { eQuestState = eQUESTSTATE::QUESTSTATE_REWARD; }
    void ChangeEventResist(const Action& func);
    void ChangeEventReward(const Action& func);
    /// Updates the automatic play mark of the tracker item.
    void SetQuickItem() const;
    /// Ends an interrupted or declined dialogue. The quest waits in the tracker.
    void BreakOff() const;

private:
    /// Returns the first kill condition that is not met, or null.
    const QClearCount* NextHunt() const;
    /// Returns the first condition of an accepted quest that is not met, or null.
    const QClearCount* NextTask() const;
    const std::vector<uint32_t>& Offer() const;
    bool CheckBehaviour() const;
    void ShowProgress();

    /// Travels to an NPC, and runs the action on arrival, unless the quest state has changed on the way.
    void Travel(bool immediate, int32_t npc, const Action& arrived);
    /// Starts the dialogue that offers the quest or its reward, once the NPC is near.
    void StartTalk(int32_t npc, bool accepts, bool voice);
    Task TalkWhenThere(int32_t npc, bool accepts, bool voice);
    void ZoomNPC(int32_t npc, bool accepts, bool voice);
    void OnFinishTalk(bool listened);
    void OnFinishRewardTalk(bool listened);
    void OpenNpcQuest();
};
