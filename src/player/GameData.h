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

/// The state of the current login: account, servers, the player's record, the zone, the server's clock, cool times.
/// Nearly everything reads it.
///
///     const auto game = GameData::Inst();
///     game->SetZoneID(zone);                                   // what has a setter is changed by it alone
///     if (game->_UserData) gold = game->_UserData->nPoint[+ePOINT::GOLD];
///     if (game->GetServerDateTimeNow() > end) …
///
/// Main thread only.
class GameData : public SingletonBase<GameData>
{
public:
    GameData();
    ~GameData() override;

    using SERVER2 = ::SERVER2;

    /// A character of the account.
    struct GETPLAYER
    {
        uint32_t _id = 0;
        int32_t _state = 0;
        DateTime _time; // when it will be deleted
    };

    /// How long a skill or potion cannot be used yet.
    struct CooltimeData
    {
        float coolTime = 0;      // seconds left
        int32_t coolTimeMax = 0; // seconds in all
        float amount = 0;        // the part that is left

        bool IsCoolTime() const { return coolTime != 0; }
        void Step(float seconds);
        /// "12" or, in the last second, "0.5".
        std::string ToString() const;
    };

    // ---- Account and servers
    int32_t mainAccount = 0;
    std::string szOTP; // the one-time password: never to be logged or stored
    std::vector<GETPLAYER> playerList;
    std::vector<SERVER2> GameServerList;
    uint32_t SELECTEDCHARINDEX = 0; // the player id of the chosen character
    int32_t dwServiceStep = 0;      // content that asks for a higher one is not open yet
    bool reSelect = false;          // back from the game to choose another character
    bool _bAddBroadcastPck = false; // the handlers of broadcasts are registered for this login

    /// The chosen server, or none.
    const Held<SERVER2>& gameServer = gameServer_;
    void SetGameServer(const SERVER2& server);
    /// The one chosen last, also in earlier runs.
    static int32_t mainServerId();
    static void SetMainServerId(int32_t id);
    /// Whether the player may enter; if not, a message says why.
    bool ServerInChecker(int32_t _serverid) const;

    // ---- The player: GameData.cpp, and OwnCharacter.cpp
    /// The own record; none before the first login.
    const Held<_USER_DATA>& _UserData = userData_;
    void SetUserData(Held<_USER_DATA> user);
    /// What belongs to the character that the player leaves.
    void Forget();
    int32_t SequenceID = 0; // the own character's id in the zone
    int32_t preSequenceID = 0;
    int32_t _userPlayTime = 0;
    Held<_CREATURE_PC> CreaturePC; // to build the own character from when there is no server

    /// Sets one of the points; `action` hears by how much it has changed, if it has.
    void UpdatePoint(ePOINT type, int32_t nPoint, const Callback<void(int32_t)>& action = {});
    /// Adds what a reward gives; `action` hears of each kind.
    void UpdatePointAdd(const _REWARD_DATA& rewardData, const Callback<void(ePOINT, int32_t)>& action = {});
    /// Takes the record of a pet, known or new.
    void PetDataUpdate(const _PET_DATA& data);
    /// Items in the bag have changed: soon it is sorted, and its marks are checked.
    static void updateItemData();

    /// Takes the own character's new record, with its equipment if `bEquip`. The windows show it at most once a second:
    /// of those that come sooner, the last one waits for its time.
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& creaturePC, bool bEquip);
    /// Asks the server for it first. `actionResult` hears the record, or none.
    static void Send_ReqMyPcInfo(Callback<void(const Held<_CREATURE_PC>&)> actionResult = {});

    // ---- Items that are better than what the player wears, to be offered one after the other: OwnCharacter.cpp
    std::vector<Held<ItemSerialPower>> listBetterItem;
    void AddBetterItem(const _ITEM_DATA& itemData);
    /// `equipSlot`: where it would go, or -1.
    bool IsBetterItem(const Held<ItemSerialPower>& find, int32_t& equipSlot) const;
    /// The worn item that one of this type would replace, or none.
    Held<ItemSerialPower> GetEquipTypePower(eEQUIPTYPE dwEquipItemType, int32_t& equipSlot) const;
    void ClearBetterItem() { listBetterItem.clear(); }
    void RemoveFirstBetterItem();

    // ---- The zone
    const int32_t& curZoneID = curZoneID_;
    const int32_t& preZoneID = preZoneID_; // the last zone in the field
    void SetZoneID(int32_t id);
    void SetPreZoneID(int32_t id);
    eZONETYPE curZoneType = eZONETYPE::ZONETYPE_FIELD;
    int32_t ZoneBattleType = 0; // who may fight whom
    int32_t nChannelID = 0;
    int32_t nMunpaDungeonLevel = 0;
    eZONETYPE _MunpaZoneType{}; // as it was when the guild window was last looked at
    bool isFirstZoneEntering = true;
    bool isWarpGateEntering = false;
    bool isZoneChanging = false;
    bool isMyCharZoneEntering = false;
    bool isMatchGame = false; // the mini-game of the patch scene runs
    Ref<Entity> bossEntity;   // whose death ends the stage
    Ref<GameMain> gamemain;

    bool isInDungeon() const { return curZoneType != eZONETYPE::ZONETYPE_FIELD; }
    bool bIsPartyDungeon() const;

    // ---- Guild
    bool bIsMunpaMember() const;
    bool bIsGuildManager() const;
    bool bIsGuildWatch(uint32_t id) const; // it is another guild than the player's
    bool bIsGuildGrade(eMUNPAGRADE grade) const;

    // ---- Events, shops, rewards
    const _TABLE_EVENT_CONTROL* tblEventControl = nullptr;
    const int32_t& eventControl = eventControl_;
    void SetEventControl(int32_t id);
    _SALE_SHOP_INFO SaleShopInfo;
    std::vector<int32_t> BestSellerInfo;         // goods
    std::map<int32_t, int32_t> tempInvenHistory; // by serial, how many there were before the last reward
    /// For developers: a sale that begins in `delay` seconds; none if `seconds` is 0.
    void TestSaleShopInfo(int32_t delay, int32_t seconds);

    // ---- Clocks: Clocks.cpp
    const _DATETIME& _ServerTime = serverTime_;
    void SetServerTime(const _DATETIME& time);
    /// The same during a whole frame.
    static DateTime GetServerDateTimeNow();
    /// The device's date and time, as of the last full second.
    DateTime GetClientDateTimeNow() const { return systemDateTimeNow_; }
    void StartClientDateTime();

    // ---- Cool times, by the key of a skill or potion: Clocks.cpp
    void AddCoolTime(const std::string& key, float coolTime, int32_t coolTimeMax);
    /// None if it is not cooling.
    const CooltimeData* GetCoolTime(const std::string& key) const;
    bool IsCoolTime(const std::string& key) const;
    /// A cool time as the player's abilities shorten it.
    int32_t GetCoolTimeValue(int32_t cooltime) const;

    // ---- Settings
    static UserSetting userSetting;
    static void LoadUserSetting();
    static void SaveUserSetting();
    void StartSetUserSetting();
    int32_t usersetQuality = 0;                          // of the graphics, as it was at the start
    inline static bool EmptyUI = false;                  // the empty window covers the screen
    static constexpr float nameOffsetPlayerWalk = 0.15f; // height of a name above the head

    // ---- Camera: OwnCharacter.cpp
    float maxCamZoom();
    float curCamZoom();
    void SetCurCamZoom(float zoom) { curcamzoomvalue_ = zoom; }

    // ---- How things are shown: DisplayLookups.cpp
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
    /// The currency that a price is paid in, as an item; 0 for none.
    static constexpr Lookup<int32_t, 13> priceTypeItemID{{0, 2, 3, 4, 5, 0, 0, 0, 0, 0, 0, 0, 35}};

    static int32_t GetClassIcon(eGENDER eGender, eCLASS eClass);
    static std::string GetClassName(eCLASS eClass);
    static std::string GetFactionName(eFACTION faction);
    static std::string GetFactionSpriteName(eFACTION eFaction);
    static std::string GetItemSlotName(eEQUIPTYPE dwEquipSlot);
    /// The letter of a class in the names of its models.
    static std::string GetSourceName(eCLASS wclass, bool bCostume);
    /// The currencies among the points of a reward, as items.
    static std::vector<_ITEM_DATA> GetPointItem(const std::array<int32_t, +ePOINT::TOTAL_POINT>& nPoint);

    /// Abilities that lists never show.
    static bool hideAbility(int32_t index);
    static std::string GetAbilityName(int32_t index);
    static std::string GetAbilityValue(int32_t abilityType, float fValue);

    // ---- What is allowed: BannedWords.cpp, and Access.cpp
    /// Reads the banned words, once the game tables are open.
    static void InitBannedWord();
    /// Also one with marks: without them it would be another name.
    static bool IsBannedName(std::string_view text);
    /// The first banned word in a chat text, or an empty one.
    static std::string GetBannedWord(std::string_view text);
    /// The text with asterisks in the place of banned words.
    static std::string ChangeBannedText(std::string text);
    /// Whether a feature is open to the player. If not, a message can say why.
    static bool CheckContentLimit(int32_t tableid, bool showMessage = false);

    // ---- Reports: Reports.cpp
    std::string szVersion;
    /// Logs what this client is and where it connects to, and makes the version text.
    void SetAppInfo();

    template <class T> static std::string ToJson(const T& obj, bool bIndented = false)
    {
        return typeName<T>() + "\r\n" + ::toJson(obj).text(bIndented ? 2 : -1);
    }
    /// Keeps a packet for the error report.
    template <class T> static const std::string& LogPacket(const T& obj, bool bIndented = false)
    {
        return listPacket.emplace_back(ToJson(obj, bIndented));
    }
    static size_t packetCount() { return listPacket.size(); }
    /// How a title bar's gold icon leans while there are some.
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
    Held<_CREATURE_PC> newCreaturePC_;   // to be shown next
    bool newEquip_ = false;              // with its equipment
    float maxcamzoomvalue_ = 0, curcamzoomvalue_ = 0;
};
