/*
 * Changes a character's record and tells clients what has changed: items, currencies, experience,
 * skills, titles, abilities and the place in the world. Requests that cannot be met throw a
 * Refusal. Abilities are derived values: after a change of passive skills, pets or titles,
 * updateAbilities() computes them anew, fits health and mana to the new maxima and notes when the
 * result expires, which nextExpiry() combines with other dates. zone() finds the current instance
 * by position, `ownDungeon` and `channel`, so changeZone() has to leave the old zone before it
 * alters them. creature() builds the view of the character for others.
 */
#include "server/player/Player.h"

#include "engine/Time.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/Currencies.h"
#include "player/Dates.h"
#include "player/Pets.h"
#include "player/UserItems.h"
#include "server/accounts/AccessControl.h"
#include "server/features/arena/TeamMatch.h"
#include "server/features/growth/Achievements.h"
#include "server/features/growth/Treasures.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "server/GameService.h"
#include "server/player/Abilities.h"
#include "server/player/PublicRecord.h"
#include "server/world/BattleZone.h"
#include "server/world/Channels.h"
#include "server/world/Dungeons.h"
#include "server/world/Parties.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>

namespace server
{
namespace
{
// Taken places have a serial, an item id and a count. Every search in the bag uses this, so a
// serial of 0, as in an empty equipment slot, finds nothing.
bool isThere(const _ITEM_DATA& item) { return item.nSerial > 0 && item.nItemID != 0 && item.nCount != 0; }

/// Copies the equipped items with these serials into `worn`.
template <size_t N>
void wear(const _USER_DATA& record, const std::array<int32_t, N>& serials, std::array<_ITEM_DATA, N>& worn)
{
    // Slots whose serial is not in the bag keep their empty item.
    for (size_t i = 0; i < N; ++i)
        for (const _ITEM_DATA& item : record.ItemData)
            if (isThere(item) && item.nSerial == serials[i]) worn[i] = item;
}
} // namespace

ePOINT currencyOf(eSHOP_PRICE_TYPE priceType)
{
    const Currency* const currency = findCurrency(priceType);
    // An unknown price type is refused, because there is no default currency that could be charged
    // instead.
    if (!currency) throw Refusal{ErrorCode::ERROR_CONDITION};
    return currency->point;
}

void Player::pay(ePOINT currency, int32_t amount)
{
    // Only supplies the error code that fits the currency. Points without an entry, such as mana
    // might be, can be paid as well and fall back to a general error.
    const Currency* const known = findCurrency(currency);
    // Checked before the subtraction, so a refused payment leaves the balance as it was.
    if (point(currency) < amount) throw Refusal{known ? known->lack : ErrorCode::ERROR_CONDITION};
    point(currency) -= amount;
}

// Returns a reference into the bag, not a copy. It stays bound to the place, so after take() has
// used up the item it shows an empty one.
_ITEM_DATA& Player::item(int32_t serial)
{
    for (_ITEM_DATA& item : record.ItemData)
        if (isThere(item) && item.nSerial == serial) return item;
    throw Refusal{ErrorCode::ERROR_NEED_ITEM};
}

_ITEM_DATA& Player::give(int32_t itemId, int32_t count)
{
    const _TABLE_ITEM* row = service.tables.mTableItem.Find(itemId);
    if (!row || count < 1) throw Refusal{ErrorCode::ERROR_TABLE};
    // Tops up an existing stack only if the whole count fits; it never splits the count. With 95
    // of at most 99, 10 more go to a new place. The sum is computed in 64 bits so that it cannot
    // overflow.
    for (_ITEM_DATA& item : record.ItemData)
        if (isThere(item) && item.nItemID == itemId && item.nCount + int64_t(count) <= int64_t(row->dwMaxOverlapCount))
        {
            item.nCount += count;
            return item;
        }
    // A maximum of 0 in the table counts as 1, which also prevents a division by zero below.
    const int32_t most = std::max(1, static_cast<int32_t>(row->dwMaxOverlapCount));
    // Subtracting 1 keeps the last stack from being empty. With at most 100 in a stack, 250 items
    // make two full stacks and one of 50, and 200 make one full stack and a last one of 100.
    const int32_t fullStacks = (count - 1) / most;
    // One more place than full stacks is needed, for the last stack. The check comes before the
    // first add(), so that a full bag refuses everything instead of giving a part.
    if (EmptyInvenSlotCount(record) <= fullStacks) throw Refusal{ErrorCode::ERROR_MAX_INVENTORY};
    for (int32_t i = 0; i < fullStacks; ++i) add(*row, most);
    if (fullStacks > 0) tellBag(); // the reply contains only the last stack
    return add(*row, count - fullStacks * most);
}

_ITEM_DATA& Player::add(const _TABLE_ITEM& row, int32_t count)
{
    const int32_t place = EmptyInvenSlot(record);
    if (place < 0) throw Refusal{ErrorCode::ERROR_MAX_INVENTORY};
    _ITEM_DATA& item = record.ItemData[static_cast<size_t>(place)];
    // The serial comes from a counter in the record, so numbers of used-up items are not given out
    // again and old references to them find nothing.
    item = {.nSerial = ++record.nSerial, .nItemID = static_cast<int32_t>(row.dwID), .nCount = count, .nLevel = 1};
    startPeriod(item);
    return item;
}

void Player::startPeriod(_ITEM_DATA& item) const
{
    const _TABLE_ITEM* const row = service.tables.mTableItem.Find(item.nItemID);
    // A running period is left alone, so calling this again, as the migration does for all items,
    // does not extend it.
    if (item.dtExpireTime.nDate != 0) return;
    if (row && row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP_AURA && row->dwItemPeriod != 0)
        SetDateTime(item.dtExpireTime, service.now() + TimeSpan::minutes(row->dwItemPeriod));
}

// A date of 0 means that there is no end. The end itself already counts as expired.
bool Player::hasExpired(const _DATETIME& end) const { return end.nDate != 0 && GetDateTime(end) <= service.now(); }

bool Player::isCurrency(int32_t itemId) const
{
    const _TABLE_ITEM* row = service.tables.mTableItem.Find(itemId);
    return row && ::isCurrency(record, row->dwItemType);
}

_ITEM_DATA Player::receive(int32_t itemId, int32_t count)
{
    const _TABLE_ITEM* row = service.tables.mTableItem.Find(itemId);
    if (!row) throw Refusal{ErrorCode::ERROR_TABLE};
    // Tried before the general reward types. Whatever is booked as points takes no place in the
    // bag, and the caller gets an empty item back.
    if (int32_t* const points = eventPoint(record, row->dwItemType)) {
        AddPoint(*points, count);
        return {};
    }
    switch (rewardType(row->dwItemType)) {
    // Unlike addExperience(), this sends no message about the experience itself, only those for a
    // new level.
    case eREWARDTYPE::REWARDTYPE_EXP: gainExperience(count); return {};
    case eREWARDTYPE::REWARDTYPE_GOLD: AddPoint(point(ePOINT::GOLD), count); return {};
    case eREWARDTYPE::REWARDTYPE_RUBY: AddPoint(point(ePOINT::RUBY), count); return {};
    case eREWARDTYPE::REWARDTYPE_CASH: AddPoint(point(ePOINT::CASH), count); return {};
    case eREWARDTYPE::REWARDTYPE_SOCIALPOINT: AddPoint(point(ePOINT::SOCIALPOINT), count); return {};
    case eREWARDTYPE::REWARDTYPE_SKILLPOINT: AddPoint(point(ePOINT::SKILLPOINT), count); return {};
    default: return give(itemId, count);
    }
}

void Player::take(_ITEM_DATA& item, int32_t count, std::string_view loss)
{
    if (item.nCount < count) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    // Logged before the count changes, since the item may be cleared two lines later and would
    // leave nothing to describe.
    if (!loss.empty()) service.accessControl->auditLog.addLoss(*this, item, loss);
    item.nCount -= count;
    // Clearing the whole entry, not just the count, makes the place free for other items.
    if (item.nCount == 0) item = {};
}

const _TABLE_ITEM& Player::rowOf(const _ITEM_DATA& item) const
{
    const _TABLE_ITEM* const row = service.tables.mTableItem.Find(item.nItemID);
    if (!row) throw Refusal{ErrorCode::ERROR_TABLE};
    return *row;
}

void Player::payFor(int32_t shopID)
{
    const _TABLE_SHOP* const price = service.tables.mTableShop.Find(shopID);
    if (!price) throw Refusal{ErrorCode::ERROR_TABLE};
    // Throws if the currency does not suffice, so the new balances are sent only after a
    // successful payment. Fractions of the price are cut off.
    pay(currencyOf(static_cast<eSHOP_PRICE_TYPE>(price->dwPriceType)), static_cast<int32_t>(price->fPriceValue));
    tellCurrencies();
}

void Player::tellCurrencies()
{
    send(_PACKET_SEND_GOLD_INFO{.nGold = point(ePOINT::GOLD),
                                .nRuby = point(ePOINT::RUBY),
                                .nCash = point(ePOINT::CASH),
                                .nSocialPoint = point(ePOINT::SOCIALPOINT),
                                .nMileage = point(ePOINT::MILEAGE),
                                .nMunpaGold = point(ePOINT::MUNPAGOLD),
                                .nSeasonPass = point(ePOINT::SEASONPASS)});
}

void Player::tellBag()
{
    // While a request is being answered, the bag is only marked as changed instead of being sent
    // from within the answer.
    if (connection && connection->answering)
        connection->hearsOfBag = true;
    else
        send(_PACKET_SEND_INVENTORY_INFO{.ItemData = record.ItemData});
}

_DUNGEON_DATA& Player::dungeon(int32_t zone)
{
    auto& all = record.DungeonData;
    // Stops at the zone's record, at the first free one or at the last, whichever comes first. The
    // bound keeps the index valid when the array is full; the last record then gets the new zone.
    size_t i = 0;
    while (i + 1 < all.size() && all[i].nDungeonID != zone && all[i].nDungeonID != 0) ++i;
    all[i].nDungeonID = zone;
    return all[i];
}

void Player::addExperience(int32_t amount)
{
    gainExperience(amount);
    send(_PACKET_BROADCAST_PLAYER_EXP{.nExp = amount, .nPoint = record.nPoint, .llExp = record.llExp});
}

void Player::gainExperience(int32_t amount)
{
    // Experience is a running total that is not reset at a new level; `dwExp_max` is compared with
    // this total. The loop can therefore climb several levels from one large amount.
    record.llExp += amount;
    const int32_t before = point(ePOINT::LEVEL);
    while (const _TABLE_Exp* level = service.tables.mTableExp.Find(point(ePOINT::LEVEL))) {
        if (record.llExp < int64_t(level->dwExp_max)) break;
        const _TABLE_Exp* next = service.tables.mTableExp.Find(point(ePOINT::LEVEL) + 1);
        // At the last level, or before one that is not open yet, the experience keeps growing. The
        // missing levels follow at the next gain once the table opens them.
        if (!next || !next->dwLevelOpen) break;
        ++point(ePOINT::LEVEL);
        point(ePOINT::SKILLPOINT) += next->dwskillpoint;
    }
    // The field for clients has 32 bits, so a total of 3,000,000,000 is shown as 2,147,483,647.
    // `llExp` keeps the true value.
    point(ePOINT::EXP) = static_cast<int32_t>(std::min<int64_t>(record.llExp, INT32_MAX));
    if (point(ePOINT::LEVEL) != before) {
        defendItself();
        service.updateAccount(account); // others may be fighting these characters
        // A new level fills health and mana, but does not revive a dead character.
        if (isAlive()) heal();
        addMissingTreasures(*this);
        zone().send(_PACKET_BROADCAST_PLAYER_LEVEL{.nCreatureID = sequence,
                                                   .nLevel = point(ePOINT::LEVEL),
                                                   .fAbility = record.fAbility,
                                                   .nSkillPoint = point(ePOINT::SKILLPOINT)});
        send(_PACKET_SEND_ABILITY_UPDATE{.fAbility = record.fAbility});
        Achievements(*this).check();
    }
}

int32_t* Player::findSkill(int32_t skill, bool isPassive)
{
    constexpr int32_t levels = 100; // ids of a skill's levels differ by less
    const auto find = [&](auto& known, auto id) -> int32_t* {
        // Compares ids without their last two digits: 1203 and 1207 both give 12, so they are
        // levels of one skill. The result points to the id in the record, so learn() can write the
        // new level through it.
        const auto found = std::ranges::find(known, skill / levels, [&](const auto& it) { return it.*id / levels; });
        return found == known.end() ? nullptr : &((*found).*id);
    };
    return isPassive ? find(record.PassiveData, &_PASSIVE_DATA::nPassiveID)
                     : find(record.SkillData, &_SKILL_DATA::nSkillID);
}

bool Player::knows(int32_t skill, bool isPassive)
{
    const int32_t* const known = findSkill(skill, isPassive);
    // A higher level includes the lower ones: with 1207 learned, 1203 is known and 1208 is not.
    return known && *known >= skill;
}

void Player::learn(const _TABLE_SKILL_BOOK& level)
{
    // Has to come first, because the category read in the next line belongs to the data it
    // updates.
    level.UpdateCategoryData();
    const bool isPassive = level.dwCategory_SkillType == 2;
    int32_t* place = findSkill(level.dwID, isPassive);
    // Free places hold 0, so searching for skill 0 finds the first of them. If there is none, the
    // skill is refused.
    if (!place) place = findSkill(0, isPassive);
    if (!place) throw Refusal{ErrorCode::ERROR_CONDITION};
    const int32_t before = std::exchange(*place, level.dwID);
    // Puts the new level into every deck slot that held the old one. For a newly learned skill
    // `before` is 0, and without this check the replacement would fill all empty slots with it.
    if (before)
        for (_DECK_DATA& deck : record.DeckData) std::ranges::replace(deck.nEquipSkill, before, level.dwID);
    skillLimiters.clear(); // clients have no cooldown for the new level
    if (isPassive) broadcastAbilityUpdate();
}

void Player::setSkillSlot(int32_t preset, int32_t slot, int32_t skill)
{
    // `at` throws for an index out of range. A negative number becomes a huge one through the cast
    // and is caught as well.
    _DECK_DATA& deck = record.DeckData.at(static_cast<size_t>(preset));
    const int32_t before = std::exchange(deck.nEquipSkill.at(static_cast<size_t>(slot)), skill);
    // A new skill starts with automatic use on, an emptied slot with it off. Setting the same
    // skill again keeps the player's choice.
    if (skill != before) deck.nAutoSkill.at(static_cast<size_t>(slot)) = skill != 0;
}

void Player::sendMail(MailData mail)
{
    const _TABLE_ITEM* row = service.tables.mTableItem.Find(mail.itemid);
    if (!row || mail.count < 1) throw Refusal{ErrorCode::ERROR_TABLE};
    // Owner, number and type are set here, whatever the caller filled in. An expiry date given by
    // the caller is kept; otherwise the mail lasts 30 days.
    mail.playerid = record.dwPlayerID;
    mail.mailid = ++lastMail;
    mail.type = +rewardType(row->dwItemType);
    if (mail.expiretime == DateTime()) mail.expiretime = service.now() + TimeSpan::days(30);
    mails.push_back(std::move(mail));
}

/// Returns the next expiry of an item in the inventory, of a stone or of an effect.
static DateTime nextEnd(const Player& player)
{
    DateTime next = DateTime::max();
    const auto look = [&](const _DATETIME& end) {
        // Ends that have already passed are left out. Otherwise the result would stay in the past
        // and abilities would seem out of date forever.
        if (end.nDate != 0 && !player.hasExpired(end)) next = std::min(next, GetDateTime(end));
    };
    for (const _ITEM_DATA& item : player.record.ItemData) {
        look(item.dtExpireTime);
        for (const _STONE_DATA& stone : item.StoneData) look(stone.dtExpireTime);
    }
    for (const _EFFECT_DATA& effect : player.record.Effect) look(effect.DateTime);
    return next;
}

static int32_t mostHealth(const Player& player)
{
    return static_cast<int32_t>(player.record.fAbility[+eABILITY::HEALTH_POINT]);
}

void Player::updateAbilities()
{
    // Has to be read before the abilities are replaced, since the change of the maximum decides
    // what happens to the health.
    const int32_t mostBefore = mostHealth(*this);
    abilitiesUntil = nextEnd(*this);
    record.fAbility = abilitiesOf(*this).value;
    const int32_t most = mostHealth(*this);
    int32_t& health = point(ePOINT::HP);
    if (isAlive()) { // keep the damage taken
        // Health moves with its maximum, but stops at 1. `sparedWounds` remembers what was not
        // taken. At 100 of 1000, a maximum of 500 gives 1 and remembers 401. Back at 1000, the
        // gain of 500 first repays the 401, which leaves 100 again. Without this, changing
        // equipment back and forth would heal.
        const int32_t more = mostBefore > 0 ? most - mostBefore : 0, due = std::clamp(more, 0, sparedWounds),
                      left = health + more - due;
        health = std::clamp(left, 1, std::max(1, most));
        sparedWounds += std::max(0, 1 - left) - due;
    }
    // Mana is only capped and does not grow with its maximum.
    point(ePOINT::MP) = std::min(point(ePOINT::MP), static_cast<int32_t>(record.fAbility[+eABILITY::MANA_POINT]));
}

/// Returns the table entry of a summoned pet at its level, or null.
static const _TABLE_Pet::_PetInfo* petInfo(const Player& player, ePETSLOT slot)
{
    const int32_t id = player.record.nSummonPet[+slot];
    const _TABLE_Pet* row = player.service.tables.mTablePet.Find(id);
    const auto pet = row ? GetPet(player.record, id) : nullptr;
    // The pet's level is used directly as an index. The result is null if no pet is summoned, its
    // id is not in the table, or the character does not own it.
    return pet ? &row->petinfo[static_cast<size_t>(pet->nLevel)] : nullptr;
}

int32_t Player::petAbility(ePETSLOT slot) const
{
    const auto* const pet = petInfo(*this, slot);
    return pet ? pet->ability : 0;
}

bool Player::petKnows(int32_t skill) const
{
    const auto* const pet = petInfo(*this, ePETSLOT::PETSLOT_SPAWN);
    const _TABLE_CREATURE* const row = pet ? service.tables.mTableCreature.Find(pet->creatureID) : nullptr;
    // The skills come from the creature that the pet is at its present level, so they can change
    // as it grows.
    return row && std::ranges::count(row->dwSkill_index, skill) > 0;
}

void Player::sendPetsAway()
{
    // Empties the slots and compares their old content with empty ones, so that nothing is sent if
    // no pet was out.
    if (std::exchange(record.nSummonPet, {}) != decltype(record.nSummonPet)()) broadcastUpdate(true);
}

_ABILITY_INFO Player::petAbilities() const
{
    _ABILITY_INFO all;
    // The summoned pet and the mount both contribute, and their values add up.
    for (const ePETSLOT slot : {ePETSLOT::PETSLOT_SPAWN, ePETSLOT::PETSLOT_RIDE})
        if (const auto* its = service.tables.mTablepetAbility.Find(petAbility(slot))) all.Add(its->info);
    return all;
}

void Player::broadcastUpdate(bool hearsAsWell)
{
    // Has to come first, because all messages below carry the new values. The player gets all own
    // points, while others get only what pointsForOthers() lets through.
    updateAbilities();
    send(_PACKET_BROADCAST_PLAYER_ABILITY{.fAbility = record.fAbility});
    send(_PACKET_BROADCAST_CREATURE_HEAL{.nCreatureID = sequence, .nPoint = record.nPoint});
    zone().send(_PACKET_BROADCAST_CREATURE_UPDATE{.eCreatureType = Vantor::Enum::eCREATURETYPE::CREATURE_PC,
                                                  .nSequenceID = sequence,
                                                  .Move = creature().Move,
                                                  .nPoint = pointsForOthers(*this)},
                hearsAsWell ? nullptr : this);
    Achievements(*this).check();
}

void Player::broadcastAbilityUpdate(bool hearsAsWell)
{
    broadcastUpdate(hearsAsWell);
    send(_PACKET_SEND_ABILITY_UPDATE{.fAbility = record.fAbility});
}

void Player::heal()
{
    // After full healing nothing is owed anymore. A remainder would hold back health at the next
    // rise of the maximum.
    sparedWounds = 0;
    point(ePOINT::HP) = mostHealth(*this);
    point(ePOINT::MP) = static_cast<int32_t>(record.fAbility[+eABILITY::MANA_POINT]);
}

void Player::recover()
{
    // A connected player who is dead stays dead. Without a connection, this also revives.
    if (connection && !isAlive()) return;
    heal();
    zone().send(_PACKET_BROADCAST_CREATURE_HEAL{.nCreatureID = sequence, .nPoint = pointsForOthers(*this)});
}

bool Player::isUnused(double timeout) const
{
    constexpr double timeToReturn = 60; // after a lost connection: see GameService::endDungeons()
    // Characters with a sequence number are kept for at least a minute, even if the caller asks
    // for less.
    if (sequence != 0) timeout = std::max(timeout, timeToReturn);
    const double now = Time::real();
    const auto isOver = [now](const auto& cooldown) { return cooldown.second <= now; };
    // Cooldowns of items and the wedding limiter are held by this object and not by the record, so
    // it counts as used until they are over.
    return !connection && usedAt + timeout < now && weddingLimiter.isIdle() && std::ranges::all_of(itemsReady, isOver);
}

// An instance number takes precedence; 0 means the public zone on the player's channel.
Zone& Player::zone() { return service.zone(record.Pos.nZone, ownDungeon ? ownDungeon : channel); }

bool Player::isDeveloper() const
{
    using enum GameService::Options::Commands;
    const auto whose = service.options.commands;
    return whose == ForAll ||
           (whose == ForHost && connection && connection->transport && connection->transport->isFromHere());
}

bool Player::isInDungeon() const
{
    const _TABLE_ZONE* const row = service.tables.mTableZone.Find(record.Pos.nZone);
    return row && isDungeon(*row);
}

void Player::goTo(int32_t zone)
{
    // With a side in a battle, the start depends on the whole player; otherwise it is the zone's
    // entrance. The direction is set afterwards, when the new position is in place.
    record.Pos = {zone, record.nClassify ? startOf(*this, zone) : service.terrain->entryOf(zone), {0, 0, 1}};
    if (record.nClassify) record.Pos.vFace = towardsOpponents(*this);
}

void Player::changeZone(int32_t zone)
{
    const _TABLE_ZONE* const row = service.tables.mTableZone.Find(zone);
    if (!row) throw Refusal{ErrorCode::ERROR_ZONE_NOT_EXIST};
    const BattlePlace battle = battleFor(*this, *row);
    if (row->dwZoneType == eZONETYPE::ZONETYPE_MUNPA_TOWN) Manors::enter(*this);
    const int32_t shared = battle.number ? battle.number : ownZoneOfGuild(*this, *row); // battle or guild instance
    // Uses the old position, instance and channel to find the zone to leave, so it has to run
    // before any of them changes.
    this->zone().leave(*this);
    // Only places outside dungeons are remembered. Going from one dungeon to the next therefore
    // still leads back to the field at the end.
    if (!isInDungeon()) record.SavePos = record.Pos;
    // Set before goTo(), which chooses the starting place by the side.
    record.nClassify = battle.side;
    goTo(zone);
    if (shared) record.Pos.vPos = startOf(*this, zone); // spread players who share the instance
    // Private zones get the dungeon of the party, others the shared number of a battle or guild.
    // If that is 0, the player is in a public zone and needs a channel, chosen two lines below.
    ownDungeon = isPrivate(row->dwZoneType) ? service.parties->dungeonFor(*this) : shared;
    const int32_t before = channel;
    if (!ownDungeon) channel = channelAtGoal(*this);
    if (isForParties(row->dwZoneType)) this->zone().resetAfterWipe();
    if (isDungeon(*row)) Dungeons(*this).enter(*row);
    // The party is told only if the channel has changed.
    if (const Party* const party = channel == before ? nullptr : service.parties->of(*this))
        service.parties->tell(*party);
}

bool Player::wouldTouchGate(const _POS& at) const
{
    constexpr float reach = 1.5f;
    const auto& [zone, place, face] = at;
    // Widens the place by `reach` on each side and looks for gates whose box overlaps it. At x =
    // 10, a box from 11 to 15 counts, since 11 is below 11.5. Height is ignored.
    const auto gates = service.tables.Query("dwTrgEventType = 1 and dwZoneNumber = {0} and fBoxMinX <= {1} and "
                                            "fBoxMaxX >= {2} and fBoxMinZ <= {3} and fBoxMaxZ >= {4}",
                                            service.tables.mTableTriggerEvent, zone, place.x + reach, place.x - reach,
                                            place.z + reach, place.z - reach);
    return !gates.empty();
}

bool Player::goBack()
{
    // Arriving at a gate could send the player straight on again. The position is then left
    // unchanged, and the caller has to choose another place.
    if (wouldTouchGate(record.SavePos)) return false;
    record.Pos = record.SavePos;
    return true;
}

void Player::returnToField()
{
    // Read before the position changes, as the heal at the end depends on where the player came
    // from.
    const bool comesFromMatch = record.Pos.nZone == TeamMatch::zone;
    // Has to be cleared before goTo(), which would otherwise look for the starting place of a
    // side.
    record.nClassify = ownDungeon = 0;
    if (!goBack()) goTo(record.SavePos.nZone);
    if (!isAlive() || comesFromMatch) heal();
}

int32_t Player::title() const
{
    const auto& titles = record.TitleData;
    const auto chosen = std::ranges::find(titles, eTITLE_STATE::eTITLE_STATE_SELECT, &_TITLE_DATA::eTitleState);
    return chosen == titles.end() ? 0 : chosen->nTitleID;
}

void Player::wearTitle(int32_t title)
{
    // One pass takes off the old title and puts on the new one. Choosing the title already worn
    // works too, because it is selected again right after. A title of 0 only takes off the old
    // one.
    for (_TITLE_DATA& known : record.TitleData) {
        if (known.eTitleState == eTITLE_STATE::eTITLE_STATE_SELECT)
            known.eTitleState = eTITLE_STATE::eTITLE_STATE_ACTIVE;
        if (title != 0 && known.nTitleID == title) known.eTitleState = eTITLE_STATE::eTITLE_STATE_SELECT;
    }
}

void Player::addMissingTitles()
{
    for (const _TABLE_TITLE* row : service.tables.Query("dwID != 0", service.tables.mTableTitle)) {
        // Finds the title itself or the first free place. Places fill from the front, so a known
        // title is met before any free one and is not entered twice. If the array is full, the
        // title is left out.
        const auto isItsPlace = [&](const _TITLE_DATA& it) { return it.nTitleID == row->dwID || it.nTitleID == 0; };
        const auto place = std::ranges::find_if(record.TitleData, isItsPlace);
        if (place != record.TitleData.end()) place->nTitleID = row->dwID;
    }
}

/// Returns the fixed end date of a title. DateTime::max() if it has none.
static DateTime endOf(const Player& player, int32_t title)
{
    constexpr int32_t isLimited = 1;
    const _TABLE_TITLE* const row = player.service.tables.mTableTitle.Find(title);
    return row && row->dwTitleTerm == isLimited ? GetDateTime(_DATETIME{.nDate = row->dwTitleEndData})
                                                : DateTime::max();
}

static bool hasEnded(const Player& player, int32_t title) { return player.service.now() >= endOf(player, title); }

DateTime Player::nextExpiry() const
{
    // `deletion` counts only while a deletion is scheduled, since the field may hold an old date.
    DateTime next = record.eState == eSTATE::STATE_UNREGIST ? std::min(abilitiesUntil, deletion) : abilitiesUntil;
    for (const _AURA_DATA& aura : record.AuraData)
        if (aura.DateTime.nDate != 0) next = std::min(next, GetDateTime(aura.DateTime));
    // Titles not earned are skipped, and endTitles() resets ended ones to that state, so their
    // past dates no longer show up here.
    for (const _TITLE_DATA& known : record.TitleData)
        if (known.eTitleState != eTITLE_STATE::eTITLE_STATE_NONE) next = std::min(next, endOf(*this, known.nTitleID));
    return next;
}

void Player::endTitles()
{
    using enum eTITLE_STATE;
    for (_TITLE_DATA& known : record.TitleData) {
        if (known.eTitleState == eTITLE_STATE_NONE || !hasEnded(*this, known.nTitleID)) continue;
        // Reads the old state while resetting it, because others have to be told only about a
        // title that was worn.
        const bool isWorn = std::exchange(known.eTitleState, eTITLE_STATE_NONE) == eTITLE_STATE_SELECT;
        // Needed even without a connection, so that the record loses the bonus of the title. The
        // messages that follow are for connected players only.
        updateAbilities();
        if (!connection) continue;
        send(_PACKET_BROADCAST_TITLE_STATE_UPDATE{.TitleData = known});
        if (isWorn) zone().send(_PACKET_BROADCAST_TITLE_SELECT{.nSequenceID = sequence, .TitleData = known});
        broadcastAbilityUpdate();
    }
}

bool Player::canEarnTitle(int32_t title) const
{
    const auto known = std::ranges::find(record.TitleData, title, &_TITLE_DATA::nTitleID);
    // Free places have the id 0, so a title of 0 would be found among them and has to be excluded.
    return title != 0 && known != record.TitleData.end() && known->eTitleState == eTITLE_STATE::eTITLE_STATE_NONE &&
           !hasEnded(*this, title);
}

void Player::earnTitle(int32_t title)
{
    if (!canEarnTitle(title)) throw Refusal{ErrorCode::ERROR_CONDITION};
    const auto known = std::ranges::find(record.TitleData, title, &_TITLE_DATA::nTitleID);
    // The check above has already found the title, so `known` is not the end of the array.
    known->eTitleState = eTITLE_STATE::eTITLE_STATE_POSSIBILITY;
    send(_PACKET_BROADCAST_TITLE_STATE_UPDATE{.TitleData = *known});
}

void Player::tellNameColor()
{
    // Goes through creature() rather than the record, so that a murderer keeps the special color.
    const _CREATURE_PC looks = creature();
    zone().send(_PACKET_BROADCAST_NICKNAME_COLOR_CHANGE{.nSequenceID = sequence,
                                                        .szNickNameColor = looks.szNickNameColor,
                                                        .szNickNameLineColor = looks.szNickNameLineColor});
}

_CREATURE_PC Player::creature() const
{
    constexpr std::string_view murderersColor = "FF5A46";
    const _DECK_DATA& deck = record.DeckData.at(record.nDeckPreset);
    // Each property takes a decimal place of the table id: grade 1, class 3, faction 2 and gender
    // 1 give 1321.
    const int32_t row =
        record.nPoint[+ePOINT::GRADE] * 1000 + +record.eClass * 100 + +record.eFaction * 10 + +record.eGender;
    _CREATURE_PC creature{.nSequenceID = sequence,
                          .nTableID = row,
                          .nLevel = record.nPoint[+ePOINT::LEVEL],
                          .eFaction = record.eFaction,
                          .eClass = record.eClass,
                          .eGrade = static_cast<eGRADE>(record.nPoint[+ePOINT::GRADE]),
                          .dwPlayerID = record.dwPlayerID,
                          .szName = record.szNickName,
                          .eGender = record.eGender,
                          .vFace = record.Pos.vFace,
                          .nPoint = record.nPoint,
                          .fAbility = record.fAbility,
                          .nHideCostume = deck.nHideCostume,
                          .dwMunpaID = record.MunpaData.dwMunpaID,
                          .eMunpaGrade = record.MunpaMemberData.eMunpaGrade,
                          .szMunpaName = record.MunpaData.szMunpaName,
                          .szMark = record.MunpaData.szMark,
                          .nChannelID = channel,
                          .nTitleID = title(),
                          .AuraData = record.AuraData,
                          .szNickNameColor = record.szNickNameColor,
                          .szNickNameLineColor = record.szNickNameLineColor,
                          .nClassify = record.nClassify};
    // Replaces the color only in this view; the player's own color stays in the record and returns
    // afterwards.
    if (isMurderer()) creature.szNickNameColor = murderersColor;
    // Start and goal are the same, so others see the character standing still.
    creature.Move = {.nZone = record.Pos.nZone, .vFrom = record.Pos.vPos, .vTo = record.Pos.vPos};
    wear(record, deck.nEquipItem, creature.EquipItem);
    wear(record, deck.nEquipCostume, creature.EquipCostume);
    // The deck stores only serials of effects; the effects themselves are copied from the record.
    // The check for a positive serial keeps empty slots from matching empty effects.
    for (size_t i = 0; i < creature.EffectData.size(); ++i)
        for (const _EFFECT_DATA& effect : record.Effect)
            if (effect.nSerial > 0 && effect.nSerial == deck.nEquipEffect[i]) creature.EffectData[i] = effect;
    for (size_t i = 0; i < creature.SummonPet.size(); ++i)
        if (const auto pet = GetPet(record, record.nSummonPet[i]); pet && pet->nPetID) {
            creature.SummonPet[i] = *pet;
            // Items worn by a pet are in the owner's bag, so they are looked up there by serial
            // like the character's own equipment.
            wear(record, pet->nEquipPetItem, creature.SummonPet[i].EquipPetItem);
        }
    return creature;
}
} // namespace server
