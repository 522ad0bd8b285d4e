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
    int32_t dwMainQuestGroup = 0; // main quest group (chapter)
    Term szMainGroupTitle;
    int32_t dwZoneQuestGroup = 0; // zone quest group within the chapter
    int32_t dwZoneCheck = 0;      // zone check flag of the quest
    std::string szZoneGroupTitle; // zone group title, shown as stored
    Term dwZoneQuestTitle;        // zone quest title term (text)
    Term szTitleName;
    Term szQuestComment;
    Term szQuestClearComment;
    // eQUESTTYPE: 1 epic, 3 daily, 4 weekly, 8 main reward, 9 zone reward, 11 daily point and others
    int32_t dwQuestType = 0;
    int32_t dwQuestLevel = 0; // level from which the quest is offered
    int32_t dwQuestGrade = 0;
    int32_t dwPromptlyClearType = 0;   // instant-clear currency
    int32_t dwPromptlyClearCount = 0;  // instant-clear price
    uint32_t dwAutoClearTime = 0;      // automatic clear time
    Entries<_Mission, 5> QuestMission; // missions: clear kind, target value and count to reach
    int32_t dwQuestRate_1 = 0, dwQuestRate_2 = 0, dwQuestRate_3 = 0, dwQuestRate_4 = 0,
            dwQuestRate_5 = 0;          // rates of the missions
    Entries<_Reward, 3> Reward;         // rewards: reward row and count; entry 3 is the additional reward
    int32_t dwNavigationTargetTpye = 0; // type of the navigation target for automatic quest play
    int32_t dwNavigationTargetIndex = 0;
    int32_t dwTalkStart_1 = 0;      // first dialogue line (_TABLE_QuestTalk row) shown when the quest starts
    int32_t dwTalkEnd_1 = 0;        // last dialogue line of the start; the lines run from start to end id
    int32_t dwRewordTagetType = 0;  // type of the reward target
    int32_t dwRewordTagetindex = 0; // reward target
    int32_t dwTalkStart_2 = 0;      // first dialogue line of the completion
    int32_t dwTalkEnd_2 = 0;        // last dialogue line of the completion
    int32_t dwTalkStart_3 = 0;      // first dialogue line of the start for a repeated quest; 0: the usual dialogue
    int32_t dwTalkEnd_3 = 0;        // last dialogue line of the start for a repeated quest
    int32_t dwQuestNextID = 0;      // quest that follows; 0 = last of its chain
    int32_t dwTutorialTime = 0;
    int32_t dwTutorialIndex = 0;  // tutorial started with the quest; non-zero marks a tutorial quest
    int32_t dwTutorialByHand = 0; // tutorial that the player must start after accepting the quest
    int32_t dwEventQuest = 0;
    Term szLastWords; // last words of the field boss that the quest's final mission is about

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
    int32_t dwCreaturePosition = 0; // speaker position
    Term szStoryText;               // text term; the text is a format whose {0} is the player character's name
    int32_t dwSound = 0;

    std::string StoryText() const { return szStoryText.text(); }

    FIELDS(dwID, dwCreatureIndex, dwCreaturePosition, szStoryText, dwSound)
};

/// Quest reward items by the character's class, faction and gender.
struct _TABLE_QuestReward
{
    int32_t dwID = 0;
    Entries<int32_t, 24> _QuestRewardItem; // per-class item ids

    /// Returns the item for a character, or 0.
    int32_t GetItemId(const _CREATURE_PC* character) const;

    FIELDS(dwID, _QuestRewardItem)
    static constexpr ColumnName columnNames[] = {{"_QuestRewardItem.#", "dwClassQuestItem_#"}};
};

/// Steps of the guided tutorial.
struct _TABLE_TUTORIAL
{
    int32_t dwID = 0;
    std::string szTutorialInfo;   // name of the tutorial the step starts
    int32_t dwNextIndex = 0;      // next step; 0 = last
    int32_t dwQuestIndex = 0;     // quest of the step
    int32_t dwQuestClearType = 0; // quest clear kind of the step
    int32_t dwClickCheck = 0;     // not 0: a click on the step is reported to the server
    // seconds after which the step ends automatically; 0 = waits for the player
    float fWaitTime = 0;
    int32_t dwCheckTrigger = 0;           // UI control to which the step points
    int32_t dwMessageType = 0;            // message type; 0 = the step selects its control
    int32_t dwCreatureIndex = 0;          // character shown to players of faction 1
    int32_t dwSpineDirect = 0;            // facing of the animated character
    float fSpineScale = 0;                // scale of the animated character
    float fSpinePosX = 0, fSpinePosY = 0; // position of the animated character
    int32_t dwTalkStart = 0;              // first dialogue line (_TABLE_QuestTalk)
    int32_t dwTalkEnd = 0;                // last dialogue line
    // rewards
    int32_t dwQuestRewardItemIndex_01 = 0, dwQuestRewardItemCount_01 = 0;
    int32_t dwQuestRewardItemIndex_02 = 0, dwQuestRewardItemCount_02 = 0;
    int32_t dwQuestRewardItemIndex_03 = 0, dwQuestRewardItemCount_03 = 0;
    int32_t dwQuestRewardItemIndex_04 = 0, dwQuestRewardItemCount_04 = 0;
    int32_t dwContentsIndex = 0;   // text number (_TABLE_String) of the step's title
    std::string szSpriteName;      // sprite shown with the title
    int32_t dwCreatureIndex_1 = 0; // character shown to players of faction 2 (FACTION_CHAOS)
    // index of the step's flag in the user record's tutorial array; sent with the tutorial request
    int32_t dwKeyValue = 0;

    FIELDS(dwID, szTutorialInfo, dwNextIndex, dwQuestIndex, dwQuestClearType, dwClickCheck, fWaitTime, dwCheckTrigger,
           dwMessageType, dwCreatureIndex, dwSpineDirect, fSpineScale, fSpinePosX, fSpinePosY, dwTalkStart, dwTalkEnd,
           dwQuestRewardItemIndex_01, dwQuestRewardItemCount_01, dwQuestRewardItemIndex_02, dwQuestRewardItemCount_02,
           dwQuestRewardItemIndex_03, dwQuestRewardItemCount_03, dwQuestRewardItemIndex_04, dwQuestRewardItemCount_04,
           dwContentsIndex, szSpriteName, dwCreatureIndex_1, dwKeyValue)
};
