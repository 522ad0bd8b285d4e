#pragma once

// Events, roulettes, attendance, level gifts and the season pass.

#include "net/protocol/Enums.h"
#include "tables/rows/Row.h"

/// Event controls. Each selects events, roulettes and a season pass. The server sends the id of the active event control.
struct _TABLE_EVENT_CONTROL
{
    uint32_t dwID = 0;
    int32_t dwEvent_root = 0; // event root row (_TABLE_EVENT_ROOT)
    int32_t dwevent_drop_id = 0;
    int32_t dwEvent_Shop = 0;
    int32_t dwEvent_Position = 0; // unused
    int32_t dwEvent_quest = 0;
    int32_t dwEventSeasonpass = 0; // season pass number (matches dwEventSeasonpass of _TABLE_SEASONPASS)
    int32_t dwEvent_roulette = 0;
    // prize boards: 1 = rows 1 to 10 of _TABLE_EVENT_ROULETTE2; 2 = rows 11 to 20, and so on
    int32_t dwEvent_roulette2 = 0;
    int32_t dwEvent_zonereward = 0;
    int32_t dwEvent_roulette_id = 0;

    /// Returns the ids of all events that belong to this event control.
    std::vector<int32_t> GetEventList() const;

    FIELDS(dwID, dwEvent_root, dwevent_drop_id, dwEvent_Shop, dwEvent_Position, dwEvent_quest, dwEventSeasonpass,
           dwEvent_roulette, dwEvent_roulette2, dwEvent_zonereward, dwEvent_roulette_id)
};

/// Event groups that an event control selects.
struct _TABLE_EVENT_ROOT
{
    struct INFO
    {
        Entries<int32_t, 20> value;
        FIELDS(value)
    };

    uint32_t dwID = 0;
    INFO info; // event group ids in order; the first 0 ends the list

    /// Returns the ids of the events in this row's groups.
    std::vector<int32_t> GetEventList() const;

    FIELDS(dwID, info)
};

/// Groups of events, as lists of event ids.
struct _TABLE_EVENT_GROUP
{
    int32_t dwID = 0;
    Entries<int32_t, 80> dwEventID; // event ids (_TABLE_EVENT keys); 0 entries are empty

    /// Returns the event ids other than 0.
    std::vector<int32_t> GetEventList() const;

    FIELDS(dwID, dwEventID)
};

/// Events, with their period, up to five goals and up to five rewards.
struct _TABLE_EVENT
{
    struct _Event
    {
        int32_t dwEventClearType = 0, dwEventValue = 0, dwEventRate = 0, dwEventClearCount = 0;
        FIELDS(dwEventClearType, dwEventValue, dwEventRate, dwEventClearCount)
    };

    struct _Reward
    {
        int32_t dwCompensationReward = 0, dwCompensationCount = 0;
        FIELDS(dwCompensationReward, dwCompensationCount)
    };

    // event control of the event; the event is visible only while the server's event control is this one
    mutable int32_t CONTROL = 0;
    uint32_t dwID = 0; // event id (key)
    // tab of the events window; InterEvent::Group lists those with a special layout
    int32_t dwMainEventGroup = 0;
    Term szMainGroupTitle;
    Term szTitleName;
    Term szEventComment;
    // start date, yyyymmdd; if it or the end date is 0, no period is displayed
    int32_t dwEventStartData = 0;
    int32_t dwEventStartTime = 0; // start time, hhmmss
    int32_t dwEventEndData = 0;   // end date, yyyymmdd
    int32_t dwEventEndTime = 0;   // end time, hhmmss
    int32_t dwEventType = 0;
    int32_t dwEventLevel = 0;
    Entries<_Event, 5> eventInfo;   // goals: clear kind, parameter and count; dwEventRate is unused
    Entries<_Reward, 5> rewardInfo; // rewards: reward row (_TABLE_EVENT_REWARD) and count
    int32_t nAddRandomReward = 0;   // unused
    int32_t dwEventNextID = 0;      // next step of an event chain; 0 = none
    int32_t dwStartEvent = 0;
    // text number (_TABLE_String) of the progress text, or of the text beside the wheel; 0 = none
    int32_t dwCount = 0;

    std::string MainGroupTitle() const { return szMainGroupTitle.text(); }
    std::string TitleName() const { return szTitleName.text(); }
    std::string EventComment() const { return szEventComment.text(); }

    /// Returns the item id of the reward at `index` for the player's class, faction and gender; 0 if there is none.
    int32_t GetRewardItem(size_t index) const;
    /// Returns the id of the item that the collection goal at `index` asks for; 0 if there is none. The item depends on the
    /// player's class, faction and gender.
    int32_t GetEventItem(size_t index) const;
    /// Whether a date (yyyymmdd) and time (hhmmss) are within the event's period.
    bool IsEnable(int32_t date, int32_t time) const;

    FIELDS(dwID, CONTROL, dwMainEventGroup, szMainGroupTitle, szTitleName, szEventComment, dwEventStartData,
           dwEventStartTime, dwEventEndData, dwEventEndTime, dwEventType, dwEventLevel, eventInfo, rewardInfo,
           nAddRandomReward, dwEventNextID, dwStartEvent, dwCount)
    static constexpr ColumnName columnNames[] = {{"eventInfo.#.dwEventClearType", "dwEventClearType_#"},
                                                 {"eventInfo.#.dwEventValue", "dwEventValue_#"},
                                                 {"eventInfo.#.dwEventRate", "dwEventRate_#"},
                                                 {"eventInfo.#.dwEventClearCount", "dwEventClearCount_#"},
                                                 {"rewardInfo.#.dwCompensationReward", "dwCompensationReward_#"},
                                                 {"rewardInfo.#.dwCompensationCount", "dwCompensationCount_#"}};
};

/// Reward items by the character's class, faction and gender.
struct _TABLE_EVENT_REWARD
{
    int32_t dwID = 0;
    Entries<int32_t, 24> dwClassEventItem; // item ids, in the order described for itemFor

    /// Returns the item id for the player's class, faction and gender; 0 without a character.
    int32_t GetItemID() const;

    FIELDS(dwID, dwClassEventItem)
};

/// Event NPC offering a free reward and a paid one.
struct _TABLE_EVENT_NPC
{
    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    Term szTitleName;
    Term szComment;
    int32_t dwIcon_index = 0; // unused
    int32_t dwFreeRewardType = 0;
    int32_t dwFreeRewardValue = 0;   // free reward: aura row for kind 1, item id for kind 2
    eSHOP_PRICE_TYPE dwPriceType{};  // currency of the paid reward
    int32_t dwPriceValue = 0;        // price of the paid reward
    int32_t dwChargeRewardType = 0;  // kind of the paid reward: 1 = aura; 2 = item
    int32_t dwChargeRewardValue = 0; // paid reward: aura row for kind 1, item id for kind 2

    std::string GetTitle() const { return szTitleName.text(); }
    std::string GetComment() const { return szComment.text(); }

    FIELDS(dwID, dwServiceStep, szTitleName, szComment, dwIcon_index, dwFreeRewardType, dwFreeRewardValue, dwPriceType,
           dwPriceValue, dwChargeRewardType, dwChargeRewardValue)
};

/// Event texts in five languages.
struct _TABLE_EVENT_STRING
{
    uint32_t dwID = 0;
    std::string szMainGroupTitleKorea, szTitleNameKorea, szEventCommentKorea;
    std::string szMainGroupTitleEnglish, szTitleNameEnglish, szEventCommentEnglish;
    std::string szMainGroupTitleTaiwan, szTitleNameTaiwan, szEventCommentTaiwan;
    std::string szMainGroupTitleThailand, szTitleNameThailand, szEventCommentThailand;
    std::string szMainGroupTitleVietnam, szTitleNameVietnam, szEventCommentVietnam;

    /// Returns the texts in the language `code`, which is "en", "ko", "zh-TW", "th" or "vi"; empty texts for any other code.
    void GetLanguage(std::string_view code, std::string& mainGroupTitle, std::string& titleName,
                     std::string& eventComment) const;

    FIELDS(dwID, szMainGroupTitleKorea, szTitleNameKorea, szEventCommentKorea, szMainGroupTitleEnglish,
           szTitleNameEnglish, szEventCommentEnglish, szMainGroupTitleTaiwan, szTitleNameTaiwan, szEventCommentTaiwan,
           szMainGroupTitleThailand, szTitleNameThailand, szEventCommentThailand, szMainGroupTitleVietnam,
           szTitleNameVietnam, szEventCommentVietnam)
};

/// Amounts of roulette points: the price of a spin, and the most that a player can collect from monsters in a day.
struct _TABLE_ROULETTEPOINT
{
    int32_t dwID = 0;
    int32_t dwValue = 0;
    int32_t dwPoint = 0;

    FIELDS(dwID, dwValue, dwPoint)
};

/// Prizes of the roulette wheel.
struct _TABLE_EVENT_ROULETTE_REWARD
{
    int32_t dwID = 0;
    int32_t dwItemID = 0; // event reward row of the prize (per-class item)
    int32_t dwItemCount = 0;
    int32_t dwItemRate = 0; // weight

    /// Returns the item id of the prize for the player's class, faction and gender; 0 if there is none.
    int32_t GetItemID() const;

    FIELDS(dwID, dwItemID, dwItemCount, dwItemRate)
};

/// Board roulette: spin and reset costs and the 21 board prizes.
struct _TABLE_EVENT_ROULETTE2
{
    int32_t dwID = 0;
    eITEMTYPE dwResetItem{};     // currency for the next board
    int32_t dwResetValue = 0;    // price of the next board
    eITEMTYPE dwSpinItem{};      // currency for a spin
    int32_t dwSpinItemValue = 0; // price of a spin
    int32_t dwResetItemGroup = 0;
    int32_t dwResetItemRate = 0;
    Entries<int32_t, 21> dwItemID;    // board prizes (item ids)
    Entries<int32_t, 21> dwItemCount; // count of each prize
    Entries<int32_t, 21> dwItemRate;  // weight of each prize

    FIELDS(dwID, dwResetItem, dwResetValue, dwSpinItem, dwSpinItemValue, dwResetItemGroup, dwResetItemRate, dwItemID,
           dwItemCount, dwItemRate)
};

/// Rewards for playing time, daily attendance and time spent offline.
struct _TABLE_ATTEND
{
    int32_t dwID = 0;
    Term szAttendName;
    int32_t dwUserType = 0; // set of rows that the attendance window shows together
    // eATTENDTYPE: 1 = playing time of a day; 2 = visits in a week; 3 = visits in four weeks; 4 = offline time
    int32_t dwAttendType = 0;
    int32_t dwAttendTime = 0;         // minutes of playing time needed, for type 1
    int32_t dwCompensationReward = 0; // reward row (_TABLE_ATTEND_REWARD)
    int32_t dwCompensationCount = 0;  // reward count
    int32_t dwAttendNextID = 0;       // reward for the next day with a visit
    int32_t dwAttendStartDate = 0;    // start date, yyyymmdd
    int32_t dwAttendStartTime = 0;    // start time, hhmmss
    int32_t dwAttendEndDate = 0;      // end date, yyyymmdd
    int32_t dwAttendEndTime = 0;      // end time, hhmmss
    // rest points for one portion of the reward, for type 4
    int32_t dwNeedRestPoint = 0;
    int32_t dwRestPointAdd = 0;  // factor by which the player can multiply this reward for rubies
    int32_t dwRestPointCash = 0; // price of this in rubies, for each portion

    /// Returns the item id of the reward for the player's class, faction and gender; 0 if there is none.
    int32_t GetItemID() const;
    /// Whether a date (yyyymmdd) and time (hhmmss) are within the reward's period. False for a reward without a period.
    bool IsEnable(int32_t date, int32_t time) const;

    FIELDS(dwID, szAttendName, dwUserType, dwAttendType, dwAttendTime, dwCompensationReward, dwCompensationCount,
           dwAttendNextID, dwAttendStartDate, dwAttendStartTime, dwAttendEndDate, dwAttendEndTime, dwNeedRestPoint,
           dwRestPointAdd, dwRestPointCash)
};

/// Attendance reward items by the character's class, faction and gender.
struct _TABLE_ATTEND_REWARD
{
    int32_t dwID = 0;
    Entries<int32_t, 24> dwClassAttendItem; // item ids, in the order described for itemFor

    /// Returns the item id for the player's class, faction and gender; 0 without a character.
    int32_t GetItemID() const;

    FIELDS(dwID, dwClassAttendItem)
};

/// Gifts for reaching a level, by level.
struct _TABLE_LEVELGIFT
{
    uint32_t dwID = 0;
    Term szGiftName;
    Term szGiftComment;
    int32_t dwGiftType = 0;
    int32_t dwGift = 0; // event reward row of the gift (per-class item)
    int32_t dwGiftCount = 0;
    int32_t dwNextLevel = 0; // level of the next gift; below 1 = no further gift

    std::string GiftComment() const { return szGiftComment.text(); }

    FIELDS(dwID, szGiftName, szGiftComment, dwGiftType, dwGift, dwGiftCount, dwNextLevel)
};

/// Steps of a season pass with their normal and premium rewards.
struct _TABLE_SEASONPASS
{
    int32_t dwID = 0;
    Term szName;
    Term szComment;
    int32_t dwPoint = 0;          // points needed for the step
    int32_t dwEnddate = 0;        // displayed end date, yyyymmdd; does not end the season
    int32_t dwEndTime = 0;        // unused
    Entries<int32_t, 2> dwType;   // unused
    Entries<int32_t, 2> dwItemID; // reward items: entry 1 normal, entry 2 premium; 0 = none
    Entries<int32_t, 2> dwCount;  // reward counts: entry 1 normal, entry 2 premium
    // number of the season pass to which the step belongs
    int32_t dwEventSeasonpass = 0;

    std::string GetTitle() const { return szName.text(); }
    std::string GetComment() const { return szComment.text(); }

    FIELDS(dwID, szName, szComment, dwPoint, dwEnddate, dwEndTime, dwType, dwItemID, dwCount, dwEventSeasonpass)
};
