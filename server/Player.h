#pragma once

#include "engine/DateTime.h"
#include "features/social/MailData.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "server/Connection.h"
#include "server/RateLimiter.h"
#include "tables/rows/AbilityInfo.h"

#include <map>
#include <span>
#include <vector>

struct _TABLE_ITEM;
struct _TABLE_SKILL;
struct _TABLE_SHOP;
struct _TABLE_SKILL_BOOK;

namespace server
{
class GameService;
class Zone;

constexpr int32_t travelScroll = 36;                  // an item
constexpr int32_t fightingLevel = 40;                 // from which on players attack each other in the field
constexpr std::array<int32_t, 2> openedPlaces{80, 5}; // in the bag and the storage, until the player buys more

/// Thrown to answer a request with this code, and nothing else.
struct Refusal
{
    int32_t code;
};

/// What a price of this kind takes from. Refuses one that no purse can pay.
ePOINT currencyOf(eSHOP_PRICE_TYPE priceType);

/// A character, playing or not.
class Player
{
public:
    Player(GameService& service, int32_t account) : service(service), account(account) {}
    Player(const Player&) = delete;

    GameService& service;
    const int32_t account;
    _USER_DATA record;
    DateTime deletion; // if the character is to be deleted
    DateTime attended; // when it has signed in with a guild, whichever that was

    // ---- Playing
    Connection* connection = nullptr; // none: it is not
    int32_t sequence = 0;             // its id in the zone
    int32_t channel = 1;              // saved, so that players find each other again after a restart of the service
    int32_t ownDungeon = 0;           // the number of the one that it is in, if that is not for all
    /// Commands are for him, and the way to any zone.
    bool isDeveloper() const;
    /// Where it is, in its channel.
    Zone& zone();
    bool isInZone = false;
    double arrived = 0; // there, by Time::real()
    bool isInDungeon() const;
    int32_t prey = 0;        // the monster that it wants to hunt in the hunting ground
    double leftAt = 0;       // when it stopped playing, by Time::real()
    double countedUntil = 0; // its play time, by Time::real()
    struct Attack
    {
        int32_t key = 0;
        const _TABLE_SKILL* skill = nullptr; // none: a plain attack
        int32_t hits = 1;                    // the blows that its strength is divided among
        int32_t blowsLeft = 0;               // those of them that have not landed yet
        std::array<int32_t, 10> victims{};
    };
    std::array<Attack, 2> attacks; // the last ones, its own and its pet's
    RateLimiter attackLimiter;
    RateLimiter messageLimiter;
    double callsUntil = 0; // when it can call by loudspeaker again, by Time::real()
    RateLimiter weddingLimiter;
    // Cooldowns, by group of skills and by kind of potion
    std::map<int32_t, RateLimiter> skillLimiters;
    std::map<eITEMTYPE, RateLimiter> potionLimiters;
    // Players with whom it has begun a fight, by id, and until when they may strike back
    std::map<uint32_t, double> attacked;
    std::map<uint32_t, double> itemsReady; // by id, and from when on they can be used again
    int32_t sparedWounds = 0;              // they would have killed him without the clothes that he has taken off

    template <WithFields Packet> void send(const Packet& packet)
    {
        if (connection) connection->send(ProtocolProcessor::Frame(packet));
    }
    /// As others see it.
    _CREATURE_PC creature() const;
    /// From all that abilitySources knows.
    void updateAbilities();
    DateTime abilitiesUntil = DateTime::max(); // then something that it may wear is over
    /// The row of what a companion can do, and of what it gives its player; 0 when none is out.
    int32_t petAbility(ePETSLOT slot) const;
    bool petKnows(int32_t skill) const; // the companion that is out
    /// Who has fallen neither rides nor has company.
    void sendPetsAway();
    _ABILITY_INFO petAbilities() const; // that it has from all of them
    /// The player feels what has changed of it, and the others see it. Of its companions it hears as they do.
    void broadcastUpdate(bool hearsAsWell = false);
    /// The same when something else than what it wears gives it more, or no longer does.
    void broadcastAbilityUpdate(bool hearsAsWell = false);
    bool isAlive() const { return record.nPoint[+ePOINT::HP] > 0; }
    /// It has killed so many players that everybody sees it.
    bool isMurderer() const { return record.nPoint[+ePOINT::BUTCHERPOINT] >= 10; }
    int32_t title() const; // that it wears, or 0
    void wearTitle(int32_t title);
    /// Clients never add a title to those of a character: all that there are have to be among them from the start.
    void addMissingTitles();
    /// It has neither had it yet, nor is it over.
    bool canEarnTitle(int32_t title) const;
    /// It can be activated now.
    void earnTitle(int32_t title);
    /// A new day has begun: it loses those that lasted until then.
    void endTitles();
    /// Tells everybody in which colours its name shows.
    void tellNameColor();
    int32_t hardestBlow = 0, longestCombo = 0; // of all its fights
    bool hasChosenMode = false;                // an attack mode, whichever that was
    /// Whoever others can attack, and who has chosen nothing else, strikes back.
    void defendItself();
    /// All the health that it can have; the dead live again.
    void heal();
    /// After a fight, also who has lost the line; all who are there see it. The dead get up by themselves.
    void recover();
    /// Goes to where one arrives in a zone.
    void goTo(int32_t zone);
    /// The same, out of the zone where it is.
    void changeZone(int32_t zone);
    /// Gates take whoever touches them.
    bool wouldTouchGate(const _POS& at) const;
    /// To where it was before the dungeon. False, and nothing happens, if a gate there would lead away at once.
    bool goBack();
    /// The same for who is not playing, in any case: beside a gate he stands where one arrives.
    void returnToField();

    // ---- What it has. These refuse the request when there is too little, or no room.
    int32_t& point(ePOINT point) { return record.nPoint[+point]; }
    void pay(ePOINT currency, int32_t amount);
    _ITEM_DATA& item(int32_t serial);
    /// Into the bag; equal things lie together. Returns what lies there now.
    _ITEM_DATA& give(int32_t itemId, int32_t count = 1);
    /// Into a place of its own.
    _ITEM_DATA& add(const _TABLE_ITEM& row, int32_t count);
    /// Begins now, if it is worn for a time only and has not begun yet.
    void startPeriod(_ITEM_DATA& item) const;
    /// Of an item, or of a stone in its socket.
    bool hasExpired(const _DATETIME& end) const;
    void take(_ITEM_DATA& item, int32_t count = 1);
    /// Of an item that is one, such as gold or experience, the player gets points instead.
    bool isCurrency(int32_t itemId) const;
    /// Either of them. Returns what lies in the bag now, or nothing for a currency.
    _ITEM_DATA receive(int32_t itemId, int32_t count);
    /// Of what lies in the bag. Refuses what the tables do not know.
    const _TABLE_ITEM& rowOf(const _ITEM_DATA& item) const;
    /// Pays what the shop asks for a service.
    void payFor(int32_t shopID);
    /// Tells the player what he has of each currency, after a reply that does not.
    void tellCurrencies();
    /// All that lies in the bag, after the reply to a request: what the reply tells of is in it.
    void tellBag();
    /// Its results in a dungeon, from the first visit on.
    _DUNGEON_DATA& dungeon(int32_t zone);
    /// Raises the level as well, and tells the player.
    void addExperience(int32_t amount);
    /// The same, but of the experience the player hears by a reward.
    void gainExperience(int32_t amount);

    // ---- Skills
    /// Where the record has the present level of a skill, given by any of its levels; 0 finds a free place. Null when
    /// there is none.
    int32_t* findSkill(int32_t skill, bool isPassive);
    /// At this level or a higher one.
    bool knows(int32_t skill, bool isPassive);
    /// Puts this level in the place of the one before, in the presets as well.
    void learn(const _TABLE_SKILL_BOOK& level);
    /// 0 empties the slot.
    void setSkillSlot(int32_t preset, int32_t slot, int32_t skill);

    // ---- Mail. A gift of friendship points is one from a friend.
    ///     player.sendMail({.itemid = 2, .count = 5000, .title = "Thank you!", .nickname = "Mei"});
    /// It is lost after 30 days, or at its own time.
    void sendMail(MailData mail);
    std::vector<MailData> mails;
    uint32_t lastMail = 0;

    /// What is saved of it, besides its record, its account, and when it was last seen.
    FIELDS(deletion, attended, mails, lastMail, hardestBlow, longestCombo, hasChosenMode, channel)
};
} // namespace server
