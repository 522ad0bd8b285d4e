#pragma once

#include "engine/DateTime.h"
#include "features/social/MailData.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "server/net/Connection.h"
#include "server/net/RateLimiter.h"
#include "tables/rows/AbilityInfo.h"

#include <map>
#include <optional>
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

constexpr int32_t travelScroll = 36;                  // item id
constexpr int32_t fightingLevel = 40;                 // minimum level for PvP in the field
constexpr std::array<int32_t, 2> openedPlaces{80, 5}; // slots in the inventory and the storage, before purchases

/// Exception for a refused request, with the return code for the reply.
struct Refusal
{
    int32_t code;
};

/// Returns the currency for a price type. Throws Refusal if there is none, as for real money.
ePOINT currencyOf(eSHOP_PRICE_TYPE priceType);

/// A loaded character, online or offline. See GameService::player().
class Player
{
public:
    Player(GameService& service, int32_t account) : service(service), account(account) {}
    Player(const Player&) = delete;

    GameService& service;
    const int32_t account;
    _USER_DATA record;
    DateTime deletion;         // time of deletion, if requested
    DateTime attended;         // latest attendance in any guild
    double usedAt = -INFINITY; // end of the last session, or last call of GameService::player(), in Time::real()
    /// Whether the character can be released from memory: offline, not used for `timeout` seconds, and without long cooldowns.
    bool isUnused(double timeout) const;

    // ---- Online state
    Connection* connection = nullptr; // null while offline
    int32_t sequence = 0;             // id in the zone
    int32_t channel = 1;              // saved, so that players meet again after a restart of the service
    int32_t ownDungeon = 0;           // instance number of the current zone; 0: shared by the channel
    /// Whether the player may use developer commands, and enter field zones without standing at a gate.
    bool isDeveloper() const;
    /// Returns the current zone in the player's channel or instance.
    Zone& zone();
    bool isInZone = false;
    double arrived = 0; // arrival in the zone, in Time::real()
    bool isInDungeon() const;
    int32_t prey = 0;        // monster selected for the hunting ground
    double leftAt = 0;       // end of the last session, in Time::real()
    double countedUntil = 0; // play time counted up to here, in Time::real()
    struct Attack
    {
        int32_t key = 0;
        const _TABLE_SKILL* skill = nullptr; // null: plain attack
        int32_t hits = 1;                    // hits that share the damage
        int32_t blowsLeft = 0;               // hits still to come
        std::array<int32_t, 10> victims{};
    };
    std::array<Attack, 2> attacks; // latest attacks of the player and the pet
    std::array<RateLimiter, 2> attackLimiters;
    RateLimiter messageLimiter;
    double callsUntil = 0; // end of the loudspeaker's cooldown, in Time::real()
    RateLimiter weddingLimiter;
    // Cooldowns, by group of skills and by kind of potion
    std::map<int32_t, RateLimiter> skillLimiters;
    std::map<eITEMTYPE, RateLimiter> potionLimiters;
    // Players whom this one attacked first, by id, with the end of their right to fight back
    std::map<uint32_t, double> attacked;
    std::map<uint32_t, double> itemsReady; // end of each item's cooldown, by id
    int32_t sparedWounds = 0;              // deducted when the maximum health rises: unequipping leaves at least 1

    template <WithFields Packet> void send(const Packet& packet)
    {
        if (connection) connection->send(ProtocolProcessor::Frame(packet));
    }
    /// Returns the player's record for clients. It contains private data such as gold, which publicRecordOf() leaves out.
    _CREATURE_PC creature() const;
    /// Recalculates the abilities from all sources. See abilitySources().
    void updateAbilities();
    DateTime abilitiesUntil = DateTime::max(); // next expiry of an item or effect
    /// Returns the next expiry of an item, effect, aura or title, or the time of deletion if that is earlier.
    DateTime nextExpiry() const;
    /// Returns the table row id of the summoned pet's abilities. 0 if `slot` has no pet.
    int32_t petAbility(ePETSLOT slot) const;
    bool petKnows(int32_t skill) const; // by the summoned companion
    /// Dismisses the player's summoned pets: the companion and the mount.
    void sendPetsAway();
    _ABILITY_INFO petAbilities() const; // from all summoned pets
    /// Recalculates the abilities, and sends them to this player. Other players in zone() get a
    /// _PACKET_BROADCAST_CREATURE_UPDATE. With `hearsAsWell`, this player gets that packet, too.
    void broadcastUpdate(bool hearsAsWell = false);
    /// As broadcastUpdate(), but also sends a _PACKET_SEND_ABILITY_UPDATE to this player, whose client then updates passive
    /// skills and cooldowns, too.
    void broadcastAbilityUpdate(bool hearsAsWell = false);
    bool isAlive() const { return record.nPoint[+ePOINT::HP] > 0; }
    /// Whether the player has committed enough murders to be marked as a murderer.
    bool isMurderer() const { return record.nPoint[+ePOINT::BUTCHERPOINT] >= 10; }
    int32_t title() const; // selected title, or 0
    void wearTitle(int32_t title);
    /// Adds missing titles to the record. These titles are not earned yet.
    void addMissingTitles();
    /// Whether the player can earn the title: it exists, has not expired, and the player does not have it yet.
    bool canEarnTitle(int32_t title) const;
    /// Makes the title available for activation. Throws Refusal unless canEarnTitle().
    void earnTitle(int32_t title);
    /// Takes expired titles away from the player.
    void endTitles();
    /// Sends the colours of the player's name to all players in zone().
    void tellNameColor();
    int32_t hardestBlow = 0, longestCombo = 0; // records of all fights
    bool hasChosenMode = false;                // whether the player has ever selected an attack mode
    /// Enables self-defence if the player has reached the PvP level and has not selected an attack mode.
    void defendItself();
    /// Restores full health and mana, which also revives a dead player.
    void heal();
    /// Heals the player after a fight, and notifies the zone. Does nothing for a dead player who is online.
    void recover();
    /// Sets the player's position to the spawn point of a zone.
    void goTo(int32_t zone);
    /// Moves the player to the spawn point of a zone. Throws Refusal for an unknown zone, and for a battle or manor that the
    /// player may not enter. Does not check the conditions of dungeons: call Dungeons::checkEntry() first.
    void changeZone(int32_t zone);
    /// Whether a gate, which teleports players, is within reach of this position.
    bool wouldTouchGate(const _POS& at) const;
    /// Moves the player back to the saved position (`record.SavePos`). If a gate there is so close that it could teleport the
    /// player at once, returns false and does not move the player.
    bool goBack();
    /// Moves an offline player from a dungeon back to the field, and revives a dead player.
    void returnToField();

    // ---- Possessions. These throw Refusal if there is too little, or no room.
    int32_t& point(ePOINT point) { return record.nPoint[+point]; }
    void pay(ePOINT currency, int32_t amount);
    _ITEM_DATA& item(int32_t serial);
    /// Adds items to the inventory: to an existing stack if all of them fit there, otherwise as new stacks. Returns the stack
    /// that was changed last.
    _ITEM_DATA& give(int32_t itemId, int32_t count = 1);
    /// Adds items to the inventory as a new stack.
    _ITEM_DATA& add(const _TABLE_ITEM& row, int32_t count);
    /// Sets the expiry date of a time-limited aura item, such as a lantern, unless the date is already set.
    void startPeriod(_ITEM_DATA& item) const;
    /// Whether the expiry date `end` has passed. False for an unset date.
    bool hasExpired(const _DATETIME& end) const;
    /// Removes items from the inventory. `loss`: what happened to them, for the audit log; empty if the player keeps them.
    void take(_ITEM_DATA& item, int32_t count = 1, std::string_view loss = "used up");
    /// Whether receive() adds the item to the player's currencies or points, such as gold or experience, and not to the
    /// inventory.
    bool isCurrency(int32_t itemId) const;
    /// Adds items or a currency. Returns the stack in the inventory, or an empty record for a currency.
    _ITEM_DATA receive(int32_t itemId, int32_t count);
    /// Returns the table row of an item. Throws Refusal if the table does not contain the item.
    const _TABLE_ITEM& rowOf(const _ITEM_DATA& item) const;
    /// Pays for a service, such as founding a guild, at the price of this shop entry.
    void payFor(int32_t shopID);
    /// Sends the player's amounts of gold and several other currencies.
    void tellCurrencies();
    /// Sends the whole inventory. During a request, sends it only after the reply, with all changes.
    void tellBag();
    /// Returns the record for a dungeon. Creates the record if it is missing.
    _DUNGEON_DATA& dungeon(int32_t zone);
    /// Adds experience, with any level-ups, and notifies the player.
    void addExperience(int32_t amount);
    /// Adds experience, with any level-ups. The caller notifies the player of the experience.
    void gainExperience(int32_t amount);

    // ---- Skills
    /// Returns the record entry of a skill, by the id of any of its levels. For 0, returns a free entry. Null if there is none.
    int32_t* findSkill(int32_t skill, bool isPassive);
    /// Whether the player has this level of the skill, or a higher one.
    bool knows(int32_t skill, bool isPassive);
    /// Teaches the player a skill level. It replaces the previous level, also in the presets.
    void learn(const _TABLE_SKILL_BOOK& level);
    /// Puts a skill into a slot of a preset. 0 empties the slot.
    void setSkillSlot(int32_t preset, int32_t slot, int32_t skill);

    // ---- Mail. Clients show friendship points as a gift from a friend.
    /// Sends a mail to this player. It expires at `mail.expiretime`, or by default after 30 days:
    ///
    ///     player.sendMail({.itemid = 2, .count = 5000, .title = "Thank you!", .nickname = "Mei"});
    void sendMail(MailData mail);
    std::vector<MailData> mails;
    uint32_t lastMail = 0;

    /// Saved fields, besides record, account and last visit.
    FIELDS(deletion, attended, mails, lastMail, hardestBlow, longestCombo, hasChosenMode, channel, abilitiesUntil)
};
} // namespace server
