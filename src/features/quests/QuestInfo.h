#pragma once

#include "engine/Callback.h"
#include "net/protocol/Enums.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

class Task;

/// What a quest asks for, and how much of it is done.
struct QClearCount
{
    int32_t _type = 0; // eQUESTTRIGGER; 0: nothing
    int32_t _target = 0;
    int32_t _curValue = 0;
    int32_t _endValue = 0;

    /// The character does it by itself.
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

/// A quest as the player sees it.
struct QuestInfo : Object, std::enable_shared_from_this<QuestInfo>
{
    int32_t QuestID = 0;
    int32_t QuestType = 0; // eQUESTTYPE of the list that it is in
    int32_t nQuestGrade = 0;
    int32_t nClearGold = 0; // what it costs to have it done at once
    int32_t clearType = 0;  // of the first that it asks for
    eQUESTSTATE eQuestState{};
    std::vector<QClearCount> clearCount;
    std::vector<QRewardCount> listReward;
    std::string szTitleName, szComment;
    std::string szClearComment; // beside the numbers of a hunt
    int32_t TargetType = 0;     // 0: the talk may begin before the player is there
    int32_t Target = 0;         // who has it: of the creature table
    std::vector<uint32_t> listTalk;
    std::vector<uint32_t> listTalkDone; // when he offers it to somebody who has done it already; none: the same
    int32_t rewardTargetType = 0;
    int32_t rewardTarget = 0; // who gives the reward; 0: it ends without anybody
    std::vector<uint32_t> listRewardTalk;
    int32_t nQuestNextID = 0; // 0: the last of its chain
    bool getReward = false;   // the player has it already
    int32_t dwMainQuestGroup = 1;
    int32_t dwZoneQuestGroup = 1;
    int32_t dwZoneCheck = 0;
    int32_t dwTutorialTime = -1; // in which state its tutorial begins
    int32_t dwTutorialIndex = 0;
    int32_t dwTutorialByHand = 0; // another one, once it is accepted: the player then begins it himself
    int32_t dwQuestLevel = 1;     // the character does it by itself from this level on
    int32_t _curShowValue = 0;
    bool _findQuestTarget = false; // somebody to hunt is being looked for
    int32_t dwPromptlyClearType = 0;
    bool _bShowText = true;
    bool rewardComes = false; // the way to it begins in a moment
    int32_t nZoneID = 0;      // the dungeon that it leads into
    std::string szZoneName;
    std::vector<std::string> szEventComment, szEventClearComment; // for each that it asks for
    std::array<int32_t, 5> _curValue{};                           // the numbers that show of each
    float _findQuestTargtTime = 0;

    bool isType(eQUESTTYPE type) const { return QuestType == +type; }
    /// The one that a scroll brings.
    bool isSub() const { return isType(eQUESTTYPE::QUESTTYPE_ITEM) || isType(eQUESTTYPE::QUESTTYPE_SECONDARY_MISSION); }

    /// In the player's language, from its row. Without one they stay.
    void UpdateTexts();

    // ---- How far it is
    /// "3/10" of all that can be counted; "Done" once that has been shown.
    std::string GetCurrentCountLabel();
    std::string GetCurrentCountLabel(size_t n);
    bool GetComplete(size_t n) const;
    void UpdateCurValue();
    /// The reward is earned. A quest that only leads to somebody is done when the player is there.
    bool IsFulfilled() const;
    /// Whom it leads to now: of the creature table, or 0.
    int32_t GetQuestTarget() const;
    /// The player does the next part of it in a dungeon or a window. A touch on its row leads there.
    bool IsForPlayer() const;
    void LeadOn() const;

    // ---- The player has touched its row. The action runs when the row has to change.
    void QuickItemClick1(const Action& ret) const; // the main quest
    void QuickSubItemClick(const Action& ret);
    void QuickWeeklyItemClick(const Action& ret) const;
    static void QuickItemClick2(int32_t questType); // 3: of the day, 4: of the week
    static void QuickGuildItemClick();
    void QuickEventItemClick(size_t n); // to this of the things that it asks for, or another that is left
    void QuickDungeonItemClick() const;

    // ---- It goes on
    /// To who has it, to its place, or to the reward.
    void QuestPlay();
    /// The same for one that a scroll brings.
    void ItemQuestPlay();
    /// Attacks the next one that it asks for.
    void HuntAction();
    /// When all is done, to who gives the reward; the action runs there.
    void QuestPlayAction(const Action& completeFunc);
    /// The player has accepted it, or can have its reward: the character goes on.
    void ChangeResist(const Action& func);
    void ChangeReward(const Action& func);
    /// The same for one that nobody plays.
    void ChangeResist() { eQuestState = eQUESTSTATE::QUESTSTATE_REGIST; }
    void ChangeReward() { eQuestState = eQUESTSTATE::QUESTSTATE_REWARD; }
    void ChangeEventResist(const Action& func);
    void ChangeEventReward(const Action& func);
    /// Its row in the tracker shows whether the character does it now.
    void SetQuickItem() const;
    /// Who talked of it is interrupted, or the player does not accept it: it waits in the tracker.
    void BreakOff() const;

private:
    /// The first hunt that is not over, or null.
    const QClearCount* NextHunt() const;
    /// The same of all that it asks for.
    const QClearCount* NextTask() const;
    const std::vector<uint32_t>& Offer() const;
    bool CheckBehaviour() const;
    void ShowProgress();

    /// The action runs when the character is there, unless the quest has changed on the way.
    void Travel(bool immediate, int32_t npc, const Action& arrived);
    /// Somebody offers the quest, or its reward, as soon as he is there.
    void StartTalk(int32_t npc, bool accepts, bool voice);
    Task TalkWhenThere(int32_t npc, bool accepts, bool voice);
    void ZoomNPC(int32_t npc, bool accepts, bool voice);
    void OnFinishTalk(bool listened);
    void OnFinishRewardTalk(bool listened);
    void OpenNpcQuest();
};
