#pragma once

#include "core/Lookup.h"
#include "core/SingletonBase.h"
#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/Json.h"
#include "engine/Math.h"
#include "engine/Slots.h"
#include "engine/StackTrace.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/ServerList.h"

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class Entity;
class GameMain;
struct ItemSerialPower;
struct UserSetting;
struct _CREATURE_PC;
struct _PET_DATA;
struct _TABLE_EVENT_CONTROL;
struct _USER_DATA;

/// State of the current login: account, servers, the player's record, zone, server time, cooldowns. Main thread only.
///
///     const auto game = GameData::Inst();
///     game->SetZoneID(zone);                                   // change fields through their setters, if they have one
///     if (game->_UserData) gold = game->_UserData->nPoint[+ePOINT::GOLD];
///     if (game->GetServerDateTimeNow() > end) …
class GameData : public SingletonBase<GameData>
{
public:
    GameData();
    ~GameData() override;

    using SERVER2 = ::SERVER2;

    /// Character of the account, as an entry of playerList.
    struct GETPLAYER
    {
        uint32_t _id = 0;
        int32_t _state = 0;
        DateTime _time; // time of the deletion
    };

    /// Countdown, such as the cooldown of a skill or the time until an item expires.
    struct CooltimeData
    {
        float coolTime = 0;      // remaining seconds
        int32_t coolTimeMax = 0; // total seconds
        float amount = 0;        // remaining share, 0 to 1

        bool IsCoolTime() const { return coolTime != 0; }
        void Step(float seconds);
        /// Returns the remaining seconds as a text, such as "12"; in the last second with a decimal, such as "0.5". Empty if
        /// the cooldown is over.
        std::string ToString() const;
    };

    // ---- Account and servers
    int32_t mainAccount = 0;
    std::string szOTP; // one-time password: never log or store it
    std::vector<GETPLAYER> playerList;
    std::vector<SERVER2> GameServerList;
    uint32_t SELECTEDCHARINDEX = 0; // player id of the selected character
    int32_t dwServiceStep = 0;      // content with a higher service step is not available yet
    bool reSelect = false;          // returning from the game to the character selection
    bool _bAddBroadcastPck = false; // the broadcast handlers of this login are registered

    /// The selected server, or null.
    const Held<SERVER2>& gameServer = gameServer_;
    void SetGameServer(const SERVER2& server);
    /// Returns the id of the last used server (see Service::servers), from the settings. 0 if there is none.
    static int32_t mainServerId();
    static void SetMainServerId(int32_t id);
    /// Whether the server is open and not full. If it is full or closed, shows a message.
    bool ServerInChecker(int32_t _serverid) const;

    // ---- The player's record: GameData.cpp, hud/OwnCharacter.cpp
    /// The player's record; null before the first login.
    const Held<_USER_DATA>& _UserData = userData_;
    void SetUserData(Held<_USER_DATA> user);
    /// Clears the zone, cooldowns and other state of the character that the player leaves, but keeps the player's record.
    void Forget();
    int32_t SequenceID = 0; // id of the player's character in the zone
    int32_t preSequenceID = 0;
    int32_t _userPlayTime = 0;
    Held<_CREATURE_PC> CreaturePC; // to create the player's character without a server

    /// Sets the player's points of a type, such as gold. Calls `action` with the difference, unless it is 0.
    void UpdatePoint(ePOINT type, int32_t nPoint, const Callback<void(int32_t)>& action = {});
    /// Adds the points of a reward. Calls `action` for each kind of points in the reward.
    void UpdatePointAdd(const _REWARD_DATA& rewardData, const Callback<void(ePOINT, int32_t)>& action = {});
    /// Updates or adds a pet.
    void PetDataUpdate(const _PET_DATA& data);
    /// Schedules sorting the inventory and checking its notification badges.
    static void updateItemData();

    /// Shows a record of the player's character in the windows, at most once a second. `bEquip`: also stores its equipment.
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& creaturePC, bool bEquip);
    /// Requests the record of the player's character from the server, and shows it in the windows. Calls `actionResult` with
    /// the record, or with null on failure.
    static void Send_ReqMyPcInfo(Callback<void(const Held<_CREATURE_PC>&)> actionResult = {});

    // ---- Queue of items that are better than the equipped ones, to be offered to the player: hud/OwnCharacter.cpp
    std::vector<Held<ItemSerialPower>> listBetterItem;
    void AddBetterItem(const _ITEM_DATA& itemData);
    /// Whether an item is better than the equipped one, or its slot is free. Sets `equipSlot` to the slot for the item, or to
    /// -1 for an item that is not compared, such as an equipped one.
    bool IsBetterItem(const Held<ItemSerialPower>& find, int32_t& equipSlot) const;
    /// Returns the equipped item that an item of this type would replace, or null. Sets `equipSlot` to the slot for the type,
    /// or -1.
    Held<ItemSerialPower> GetEquipTypePower(eEQUIPTYPE dwEquipItemType, int32_t& equipSlot) const;
    void ClearBetterItem() { listBetterItem.clear(); }
    void RemoveFirstBetterItem();

    // ---- Zone
    const int32_t& curZoneID = curZoneID_;
    const int32_t& preZoneID = preZoneID_; // last zone in the field
    void SetZoneID(int32_t id);
    void SetPreZoneID(int32_t id);
    eZONETYPE curZoneType = eZONETYPE::ZONETYPE_FIELD;
    int32_t ZoneBattleType = 0; // determines which players can fight each other
    int32_t nChannelID = 0;
    int32_t nMunpaDungeonLevel = 0;
    eZONETYPE _MunpaZoneType{}; // as last seen by the guild window
    bool isFirstZoneEntering = true;
    bool isWarpGateEntering = false;
    bool isZoneChanging = false;
    bool isMyCharZoneEntering = false;
    bool isMatchGame = false; // the mini-game of the patch scene is running
    Ref<Entity> bossEntity;   // its death ends the stage
    Ref<GameMain> gamemain;

    bool isInDungeon() const { return curZoneType != eZONETYPE::ZONETYPE_FIELD; }
    bool bIsPartyDungeon() const;

    // ---- Guild
    bool bIsMunpaMember() const;
    bool bIsGuildManager() const;
    bool bIsGuildWatch(uint32_t id) const; // whether it is another guild than the player's
    bool bIsGuildGrade(eMUNPAGRADE grade) const;

    // ---- Events, shops, rewards
    const _TABLE_EVENT_CONTROL* tblEventControl = nullptr;
    const int32_t& eventControl = eventControl_;
    void SetEventControl(int32_t id);
    _SALE_SHOP_INFO SaleShopInfo;
    std::vector<int32_t> BestSellerInfo;         // product ids
    std::map<int32_t, int32_t> tempInvenHistory; // item counts before the last reward, by serial
    /// Starts a test sale in the shop after `delay` seconds. `seconds`: duration of the sale; 0: only removes the current one.
    void TestSaleShopInfo(int32_t delay, int32_t seconds);

    // ---- Time: Clocks.cpp
    const _DATETIME& _ServerTime = serverTime_;
    void SetServerTime(const _DATETIME& time);
    /// Returns the server's current time, calculated from the device's clock.
    static DateTime GetServerDateTimeNow();
    /// Returns the device's local time, updated each second.
    DateTime GetClientDateTimeNow() const { return systemDateTimeNow_; }
    void StartClientDateTime();

    // ---- Cooldowns by key of a skill or potion: Clocks.cpp
    void AddCoolTime(const std::string& key, float coolTime, int32_t coolTimeMax);
    /// Returns the cooldown, or null if there is none.
    const CooltimeData* GetCoolTime(const std::string& key) const;
    bool IsCoolTime(const std::string& key) const;
    /// Returns a cooldown in seconds after the reduction by the player's abilities.
    int32_t GetCoolTimeValue(int32_t cooltime) const;

    // ---- Settings
    static UserSetting userSetting;
    static void LoadUserSetting();
    static void SaveUserSetting();
    void StartSetUserSetting();
    int32_t usersetQuality = 0;                          // graphics quality at the start of the program
    inline static bool EmptyUI = false;                  // the empty window covers the screen
    static constexpr float nameOffsetPlayerWalk = 0.15f; // metres between the head and the name tag

    // ---- Camera: hud/OwnCharacter.cpp
    float maxCamZoom();
    float curCamZoom();
    void SetCurCamZoom(float zoom) { curcamzoomvalue_ = zoom; }

    // ---- Names, colours and icons: DisplayLookups.cpp
    static constexpr Lookup<std::string_view, 12> gradeColor{{"[C3C3C3]", "[C3C3C3]", "[A2DB47]", "[FFCA22]",
                                                              "[FF962D]", "[E72EDB]", "[FF4E45]", "[FF3740]",
                                                              "[ffffff]", "[ffffff]", "[ffffff]", "[09C3FF]"},
                                                             "[ffffff]"};
    static Color GradeColor(int32_t grade);
    static constexpr Lookup<Color, 10> NpcGradeColor{
        {{{}, {}, {}, {0.867f, 0.784f, 0}, {0.365f, 0.325f, 0.831f}, {0.859f, 0, 0}, {}, {}, {}, {}}}};
    static constexpr Color colorFactionOrder = Color::rgba(0x54D9FFFF);
    static constexpr Color colorFactionChaos = Color::rgba(0xFF3E3EFF);
    static constexpr Color colorFactionNone{1, 0.92f, 0.016f};
    static constexpr Color colorEntityWarp = Color::rgba(0x00BD08FF);
    static constexpr Color colorEntityNpc = Color::rgba(0xDFB70FFF);
    static constexpr Color colorEntityMonster = Color::rgba(0xD02B2B9B);
    static constexpr std::string_view colorWhiteText = "ffffff", colorBlackText = "000000";
    /// Item ids of some currencies, by price type. 0 for other price types.
    static constexpr Lookup<int32_t, 13> priceTypeItemID{{0, 2, 3, 4, 5, 0, 0, 0, 0, 0, 0, 0, 35}};

    static int32_t GetClassIcon(eGENDER eGender, eCLASS eClass);
    static std::string GetClassName(eCLASS eClass);
    static std::string GetFactionName(eFACTION faction);
    static std::string GetFactionSpriteName(eFACTION eFaction);
    static std::string GetItemSlotName(eEQUIPTYPE dwEquipSlot);
    /// Returns the letter for a class in resource names. With `bCostume`, returns the letter for costumes instead.
    static std::string GetSourceName(eCLASS wclass, bool bCostume);
    /// Returns items that display the most common points, such as gold and experience. Omits points that are 0.
    static std::vector<_ITEM_DATA> GetPointItem(const std::array<int32_t, +ePOINT::TOTAL_POINT>& nPoint);

    /// Whether an ability is hidden, for example in the detailed list of a character's abilities. Also true for the battle
    /// power, which some lists show nevertheless.
    static bool hideAbility(int32_t index);
    static std::string GetAbilityName(int32_t index);
    static std::string GetAbilityValue(int32_t abilityType, float fValue);

    // ---- Permitted texts and features: BannedWords.cpp, Access.cpp
    /// Loads the banned words from the game tables.
    static void InitBannedWord();
    /// Whether the name is not allowed, because it contains a banned word or markup.
    static bool IsBannedName(std::string_view text);
    /// Returns a banned word in a chat message; empty if there is none.
    static std::string GetBannedWord(std::string_view text);
    /// Returns `text` with asterisks in place of words that are banned in chat.
    static std::string ChangeBannedText(std::string text);
    /// Whether a feature is available to the player. `tableid`: id of its content limit; 0: always available. `showMessage`:
    /// shows a message if the player does not fulfil a condition, such as a level.
    static bool CheckContentLimit(int32_t tableid, bool showMessage = false);
    /// Returns the text that explains when a feature becomes available, such as "Opens at level 10." Empty if there is no such
    /// text.
    static std::string GetContentLimitText(int32_t tableid);

    // ---- Error reports: Reports.cpp
    std::string szVersion;
    /// Logs the version and the server addresses, and creates the version text.
    void SetAppInfo();

    template <class T> static std::string ToJson(const T& obj, bool bIndented = false)
    {
        return typeName<T>() + "\r\n" + ::toJson(obj).text(bIndented ? 2 : -1);
    }
    /// Stores a packet for the error report. Returns its text.
    template <class T> static const std::string& LogPacket(const T& obj, bool bIndented = false)
    {
        return listPacket.emplace_back(ToJson(obj, bIndented));
    }
    static size_t packetCount() { return listPacket.size(); }
    /// Rotation of the gold icon in title bars while packets are stored for the error report.
    inline static const Quat ErrorRotation = Quat::about({0, 0, 1}, 20);
    /// Writes the error report to a file in the data folder.
    static void ErrorWrite();

protected:
    void afterUpdated() override;
    Priority priority() const override { return Priority::CoolTimes; }

private:
    void Invoke_UpdateItemData();
    void TakeMyCreaturePC();
    Task ShowMyCreaturePC(Held<_CREATURE_PC> creaturePC);
    void ShowMyAbilities(const Held<_CREATURE_PC>& creaturePC);
    void InvokeSystemTime();

    inline static std::vector<std::string> listPacket;

    Held<SERVER2> gameServer_;
    Held<_USER_DATA> userData_;
    int32_t curZoneID_ = 0;
    int32_t preZoneID_ = 101;
    int32_t eventControl_ = 0;
    _DATETIME serverTime_;
    DateTime systemDateTimeNow_;
    std::unordered_map<std::string, CooltimeData> cooltimes_;
    double lastUpdateMyCreaturePC_ = -2; // game time
    Held<_CREATURE_PC> newCreaturePC_;   // pending record for the windows
    bool newEquip_ = false;              // the pending record includes equipment
    float maxcamzoomvalue_ = 0, curcamzoomvalue_ = 0;
};
