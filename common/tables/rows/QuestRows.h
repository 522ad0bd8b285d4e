#pragma once

// Quests, their dialogue and rewards, and the tutorial.

#include "tables/rows/Row.h"

struct _CREATURE_PC;

/// Quests, with up to five missions and up to three rewards.
struct _TABLE_Quest
{
    struct _Mission
    {
        int32_t _dwClearType = 0, _dwValue = 0, _dwClearCount = 0;
        FIELDS(_dwClearType, _dwValue, _dwClearCount)
    };

    struct _Reward
    {
        int32_t _dwReardID = 0, _dwCount = 0;
        FIELDS(_dwReardID, _dwCount)
    };

    int32_t dwID = 0;
    uint32_t dwServiceStep = 0;
    int32_t dwMainQuestGroup = 0; // chapter of the story
    Term szMainGroupTitle;
    int32_t dwZoneQuestGroup = 0; // story zone within the chapter
    int32_t dwZoneCheck = 0;      // 1 = last quest of a story zone
    std::string szZoneGroupTitle; // label of the story zone, such as "1-2"; displayed as stored
    Term dwZoneQuestTitle;        // title of the story zone
    Term szTitleName;
    Term szQuestComment;
    Term szQuestClearComment;
    // eQUESTTYPE: 1 epic, 3 daily, 4 weekly, 8 main reward, 9 zone reward, 11 daily point and others
    int32_t dwQuestType = 0;
    int32_t dwQuestLevel = 0; // minimum character level
    int32_t dwQuestGrade = 0;
    int32_t dwPromptlyClearType = 0;   // currency for instant completion: 0 = gold; 1 = rubies
    int32_t dwPromptlyClearCount = 0;  // price of instant completion; 0 = not possible
    uint32_t dwAutoClearTime = 0;      // minutes until an accepted daily quest completes itself; 0 = never
    Entries<_Mission, 5> QuestMission; // missions: clear kind, target value and count to reach
    int32_t dwQuestRate_1 = 0, dwQuestRate_2 = 0, dwQuestRate_3 = 0, dwQuestRate_4 = 0,
            dwQuestRate_5 = 0;  // rates of the missions: unused
    Entries<_Reward, 3> Reward; // rewards: reward row (_TABLE_QuestReward) and count
    // 1 = the dialogue begins only when the character has reached the NPC that offers the quest
    int32_t dwNavigationTargetTpye = 0;
    int32_t dwNavigationTargetIndex = 0;
    int32_t dwTalkStart_1 = 0;      // dialogue of the offer: first line (_TABLE_QuestTalk row)
    int32_t dwTalkEnd_1 = 0;        // last line of this dialogue
    int32_t dwRewordTagetType = 0;  // 1 = the character has to go to the NPC that gives the reward
    int32_t dwRewordTagetindex = 0; // NPC that gives the reward
    int32_t dwTalkStart_2 = 0;      // dialogue of the completion: first line
    int32_t dwTalkEnd_2 = 0;        // last line of this dialogue
    // dialogue of the offer if earlier progress already fulfils the quest: first line; 0 = the usual dialogue
    int32_t dwTalkStart_3 = 0;
    int32_t dwTalkEnd_3 = 0; // last line of this dialogue
    // next quest of the story; 0 = last one. For stories about treasures (type 20): quest that unlocks this part
    int32_t dwQuestNextID = 0;
    int32_t dwTutorialTime = 0;
    int32_t dwTutorialIndex = 0; // first step of the tutorial for the quest state dwTutorialTime; 0 = none
    // first step of a tutorial after accepting the quest, which interrupts automatic play; 0 = none
    int32_t dwTutorialByHand = 0;
    int32_t dwEventQuest = 0;
    // last words of the boss whose defeat fulfils the quest; for the last quest, words of the NPC with the reward
    Term szLastWords;

    std::string MainGroupTitle() const { return szMainGroupTitle.text(); }
    std::string ZoneQuestTitle() const { return dwZoneQuestTitle.text(); }
    std::string TitleName() const { return szTitleName.text(); }
    std::string QuestComment() const { return szQuestComment.text(); }
    std::string QuestClearComment() const { return szQuestClearComment.text(); }

    const std::string& ZoneGroupTitle() const { return szZoneGroupTitle; }

    FIELDS(dwID, dwServiceStep, dwMainQuestGroup, szMainGroupTitle, dwZoneQuestGroup, dwZoneCheck, szZoneGroupTitle,
           dwZoneQuestTitle, szTitleName, szQuestComment, szQuestClearComment, dwQuestType, dwQuestLevel, dwQuestGrade,
           dwPromptlyClearType, dwPromptlyClearCount, dwAutoClearTime, QuestMission, dwQuestRate_1, dwQuestRate_2,
           dwQuestRate_3, dwQuestRate_4, dwQuestRate_5, Reward, dwNavigationTargetTpye, dwNavigationTargetIndex,
           dwTalkStart_1, dwTalkEnd_1, dwRewordTagetType, dwRewordTagetindex, dwTalkStart_2, dwTalkEnd_2, dwTalkStart_3,
           dwTalkEnd_3, dwQuestNextID, dwTutorialTime, dwTutorialIndex, dwTutorialByHand, dwEventQuest, szLastWords)
    static constexpr ColumnName columnNames[] = {
        {"QuestMission.#._dwClearType", "dwQuestClearType_#"},   {"QuestMission.#._dwValue", "dwQuestValue_#"},
        {"QuestMission.#._dwClearCount", "dwQuestClearCount_#"}, {"Reward.1._dwReardID", "dwCompensationReward_1"},
        {"Reward.1._dwCount", "dwCompensationCount_1"},          {"Reward.2._dwReardID", "dwCompensationReward_2"},
        {"Reward.2._dwCount", "dwCompensationCount_2"},          {"Reward.3._dwReardID", "nAddCompensationReward_1"},
        {"Reward.3._dwCount", "nAddCompensationCount_1"}};
};

/// A line of quest or tutorial dialogue.
struct _TABLE_QuestTalk
{
    int32_t dwID = 0;
    int32_t dwCreatureIndex = 0;    // speaking creature, whose name is shown; 0 = no name
    int32_t dwCreaturePosition = 0; // unused
    Term szStoryText;               // text; {0} is the name of the player's character
    int32_t dwSound = 0;

    std::string StoryText() const { return szStoryText.text(); }

    FIELDS(dwID, dwCreatureIndex, dwCreaturePosition, szStoryText, dwSound)
};

/// Quest reward items by the character's class, faction and gender.
struct _TABLE_QuestReward
{
    int32_t dwID = 0;
    Entries<int32_t, 24> _QuestRewardItem; // item ids, in the order described for itemFor

    /// Returns the item for a character, or 0.
    int32_t GetItemId(const _CREATURE_PC* character) const;

    FIELDS(dwID, _QuestRewardItem)
    static constexpr ColumnName columnNames[] = {{"_QuestRewardItem.#", "dwClassQuestItem_#"}};
};

/// Steps of the guided tutorial.
struct _TABLE_TUTORIAL
{
    int32_t dwID = 0;
    std::string szTutorialInfo;   // unused
    int32_t dwNextIndex = 0;      // next step; 0 = last
    int32_t dwQuestIndex = 0;     // unused
    int32_t dwQuestClearType = 0; // unused
    int32_t dwClickCheck = 0;     // not 0: the step marks the tutorial as completed, by the flag dwKeyValue
    // seconds after which the step ends automatically; 0 = waits for the player
    float fWaitTime = 0;
    int32_t dwCheckTrigger = 0;           // UI control to which the step points
    int32_t dwMessageType = 0;            // 0 = points to a control; 1 = dialogue; 2 = short message
    int32_t dwCreatureIndex = 0;          // character shown to players of faction 1
    int32_t dwSpineDirect = 0;            // 1 = the picture of the character is mirrored
    float fSpineScale = 0;                // scale of this picture
    float fSpinePosX = 0, fSpinePosY = 0; // position of this picture
    int32_t dwTalkStart = 0;              // first dialogue line (_TABLE_QuestTalk)
    int32_t dwTalkEnd = 0;                // last dialogue line
    // rewards: unused
    int32_t dwQuestRewardItemIndex_01 = 0, dwQuestRewardItemCount_01 = 0;
    int32_t dwQuestRewardItemIndex_02 = 0, dwQuestRewardItemCount_02 = 0;
    int32_t dwQuestRewardItemIndex_03 = 0, dwQuestRewardItemCount_03 = 0;
    int32_t dwQuestRewardItemIndex_04 = 0, dwQuestRewardItemCount_04 = 0;
    int32_t dwContentsIndex = 0;   // text number (_TABLE_String) of the title of a short message
    std::string szSpriteName;      // sprite of a short message
    int32_t dwCreatureIndex_1 = 0; // character shown to players of faction 2 (FACTION_CHAOS)
    // index of the flag in the player record (nTutorial) that marks the tutorial as completed
    int32_t dwKeyValue = 0;

    FIELDS(dwID, szTutorialInfo, dwNextIndex, dwQuestIndex, dwQuestClearType, dwClickCheck, fWaitTime, dwCheckTrigger,
           dwMessageType, dwCreatureIndex, dwSpineDirect, fSpineScale, fSpinePosX, fSpinePosY, dwTalkStart, dwTalkEnd,
           dwQuestRewardItemIndex_01, dwQuestRewardItemCount_01, dwQuestRewardItemIndex_02, dwQuestRewardItemCount_02,
           dwQuestRewardItemIndex_03, dwQuestRewardItemCount_03, dwQuestRewardItemIndex_04, dwQuestRewardItemCount_04,
           dwContentsIndex, szSpriteName, dwCreatureIndex_1, dwKeyValue)
};
