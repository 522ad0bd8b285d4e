/*
 * Runs the guilds' manors, which are kept in the shared state and looked up by guild ID. Requests
 * reach a manor through Manor::of(), which throws Refusal if there is none. Manors::update() does
 * the work that depends on time: it drops manors without a guild, ends fires, counts guests at the
 * fire, spoils dishes and changes keepers, and then renews the buffs of online players. After a
 * change, showManor() refreshes the records of the guild's loaded players, while buffs pass from
 * bless() to replaceAura(). ManorZone compares the hired keepers with those it last showed and
 * swaps its creatures to match.
 */
#include "server/features/guild/Manors.h"

#include "features/guild/ManorKeepers.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "server/features/guild/Guilds.h"
#include "server/net/Answer.h"
#include "server/player/Periods.h"
#include "server/SharedState.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"

namespace server
{
namespace
{
// Shared by the manors of all guilds, so code that looks for a manor's guests must compare the
// guild too.
constexpr int32_t manorZone = 1001;

const _TABLE_AGIT_ADMIN* keeper(GameService& service, int32_t id) { return service.tables.mTableAgitAdmin.Find(id); }

/// Hires each booked NPC, or the default one if the guild's gold is too low for it.
void changeKeepers(GameService& service, Manor& manor, Guild& guild)
{
    // Slots are paid in order from the same gold. With 500 gold and two bookings at 300, the first
    // NPC is hired and the second slot gets the default named in the booked row. Bookings stay in
    // place, so they are charged again at the next change.
    for (size_t i = 0; i < manor.booked.size(); ++i) {
        const auto* const row = keeper(service, manor.booked[i]);
        if (!row) continue;
        const bool canPay = guild.gold >= row->dwConsumeValue;
        if (canPay) guild.pay(service, guild.master(), row->dwConsumeValue); // the log shows the master
        manor.keepers[i] = canPay ? row->dwID : row->dwResetAdminID;
    }
    showManor(service, manor);
}

void endFire(GameService& service, Manor& manor)
{
    // The fire is out at exactly fireEnds.
    if (manor.fire == 0 || service.now() < manor.fireEnds) return;
    // fireAura must go too, since bless() decides by it whether members keep the buff.
    manor.fire = manor.fireAura = 0;
    manor.warmedBy.clear();
    showManor(service, manor);
    manor.showFire(service);
}

class ManorZone : public Zone
{
public:
    using Zone::Zone;

    void enter(Player& player) override
    {
        // Done first, so that the creatures already match when the base class handles the arrival.
        callKeepers(player);
        Zone::enter(player);
    }
    void update() override
    {
        // An empty zone is skipped; enter() catches up when somebody comes.
        if (const auto guests = players(); !guests.empty()) callKeepers(*guests.front());
        Zone::update();
    }

private:
    // The keepers shown now. Starts with a new manor's defaults, so a manor that still has them
    // needs no replacement.
    std::array<int32_t, 3> present_ = Manor().keepers;

    void callKeepers(const Player& guest)
    {
        constexpr int32_t first = 72; // dwEvent01 of the first NPC type; the model depends on the grade
        const Manor* const manor = Manors::of(service).find(guest.record.AgitData.nMunpaID);
        // Compares and remembers in one step, so the creatures are only gone through after a
        // change.
        if (!manor || manor->keepers == std::exchange(present_, manor->keepers)) return;
        for (auto& [sequence, creature] : creatures) {
            // A negative difference becomes a huge number, so the single comparison below rejects
            // both sides: 73 gives slot 1, while 71 and 75 are no keepers.
            const auto kind = static_cast<size_t>(creature.row->dwEvent01 - first);
            const auto* const hired = kind < present_.size() ? keeper(service, present_[kind]) : nullptr;
            if (!hired) continue;
            const auto looks =
                service.tables.Query("dwEvent01 = {0}", service.tables.mTableCreature, creature.row->dwEvent01);
            // Expects the rows of a type in order of grade, from grade 1 at index 0. at() throws
            // if the grade has no row.
            const auto& look = *looks.at(static_cast<size_t>(hired->dwGrade - 1));
            if (&look != creature.row) replace(creature, look);
        }
    }
};
} // namespace

std::unique_ptr<Zone> makeManorZone(GameService& service, int32_t id)
{
    return std::make_unique<ManorZone>(service, id);
}

// ---- One manor

Manor& Manor::of(const Player& player)
{
    Manor* const manor = Manors::of(player.service).find(Membership::ofMember(player).guild.id);
    if (!manor) throw Refusal{ErrorCode::ERROR_MUNPA_AGIT_NOT_EXIT};
    return *manor;
}

_MUNPA_AGIT_DATA Manor::record(const GameService& service) const
{
    // visitsToday is reset only when somebody enters, so a count left from an earlier day is
    // reported as 0.
    _MUNPA_AGIT_DATA record{.nMunpaID = guild,
                            .nLevel = level,
                            .nExp = exp,
                            .nOpen = isClosed,
                            .nAlly = isClosedToPartners,
                            .nVisitor_Now = static_cast<int32_t>(guests(service).size()),
                            .nVisitor_Today = day == service.now().date() ? visitsToday : 0,
                            .nVisitor_Total = visits,
                            .nQuestNpcID = keepers[0],
                            .nFoodNpcID = keepers[1],
                            .nPotionNpcID = keepers[2],
                            .nBellLevel = bell};
    // Hides a fire that has ended but has not been cleared by endFire() yet.
    if (fireEnds > service.now()) {
        record.nFirePlace = fire;
        record.nFireAuraID = fireAura;
        SetDateTime(record.FireDateTime, fireEnds);
    }
    return record;
}

// Finds only the guild's own players; visitors from other guilds are left out.
std::vector<Player*> Manor::guests(const GameService& service) const
{
    std::vector<Player*> guests = service.online();
    std::erase_if(guests, [this](const Player* player) {
        return player->record.Pos.nZone != manorZone || player->record.MunpaData.dwMunpaID != guild;
    });
    return guests;
}

void Manor::addExperience(GameService& service, int32_t amount)
{
    exp += amount;
    showManor(service, *this);
}

void Manor::warmFire(const Player& guest)
{
    const auto* const row = guest.service.tables.mTableAgitFire.Find(fire);
    // Each player counts once per fire, so update() can call this repeatedly. Those who leave stay
    // counted.
    if (!row || std::ranges::count(warmedBy, guest.record.dwPlayerID) > 0) return;
    warmedBy.push_back(guest.record.dwPlayerID);
    // The last step reached wins, so steps must be in ascending order. With steps at 1, 3 and 5
    // persons, 4 guests get the aura of step 3.
    for (const auto& step : row->PersonInfo)
        if (step._dwPersonsAuraID != 0 && std::cmp_less_equal(step._dwPersons, warmedBy.size()))
            fireAura = step._dwPersonsAuraID;
}

void Manor::showFire(const GameService& service) const
{
    for (Player* const guest : guests(service)) guest->send(_PACKET_BROADCAST_MUNPA_AGIT_FIRE{.nOnOff = fire != 0});
}

// Applicants get their record refreshed as well, but only members are sent the bell's level.
void showManor(GameService& service, const Manor& manor)
{
    const Guild* const guild = Guilds::of(service).find(manor.guild);
    if (!guild) return;
    for (const Guild::Member& member : guild->members) {
        Player* const player = service.loaded(member.player); // the others read the guild when they are loaded
        if (!player) continue;
        readGuild(*player);
        if (member.isMember()) player->send(_PACKET_BROADCAST_MUNPA_AGIT_SYMBOL{.nLevel = manor.bell});
    }
}

// ---- Buffs for members

void replaceAura(Player& player, int32_t group, int32_t aura, DateTime end)
{
    auto& auras = player.record.AuraData;
    const auto isOfGroup = [&](const _AURA_DATA& each) {
        const auto* const row = each.nAuraID ? player.service.tables.mTableAura.Find(each.nAuraID) : nullptr;
        return row && row->dwability_group == group;
    };
    const auto before = std::ranges::find_if(auras, isOfGroup);
    _AURA_DATA next{.nAuraID = aura};
    if (end != DateTime()) SetDateTime(next.DateTime, end);
    // Nothing to do if the group has no aura and none is wanted, or if aura and end are unchanged.
    // Without this, each bless() from Manors::update() would broadcast again.
    if (before == auras.end() ? aura == 0 : toJson(*before) == toJson(next)) return;
    if (before != auras.end())
        player.zone().send(
            _PACKET_BROADCAST_DEL_AURA{.nSequenceID = player.sequence, .AuraData = std::exchange(*before, {})});
    // Searched after the removal, so the slot just freed can be reused. If no slot is empty, the
    // new aura is not added.
    const auto place = std::ranges::find(auras, 0, &_AURA_DATA::nAuraID);
    if (aura != 0 && place != auras.end()) {
        *place = next;
        player.zone().send(_PACKET_BROADCAST_ADD_AURA{.nSequenceID = player.sequence, .AuraData = next});
    }
    player.broadcastAbilityUpdate(true);
}

// Also takes buffs away: without a manor, bell or fire it passes aura 0, which clears the group.
void bless(Player& player)
{
    constexpr int32_t bells = 91, fires = 92; // dwability_group of their auras
    const GameService& service = player.service;
    const Manor* const manor = Manors::of(service).find(player.record.AgitData.nMunpaID);
    const auto* const bell = manor ? player.service.tables.mTableAgitSymbol.Find(manor->bell) : nullptr;
    replaceAura(player, bells, bell ? bell->dwAuraID : 0);
    const bool burns = manor && manor->fireAura != 0;
    replaceAura(player, fires, burns ? manor->fireAura : 0, burns ? manor->fireEnds : DateTime());
}

// ---- All manors

Manors& Manors::of(const GameService& service) { return service.sharedState->manors; }

// The pointer leads into the list itself. Don't keep it across Manors::update(), which may erase
// manors.
Manor* Manors::find(uint32_t guild)
{
    const auto found = std::ranges::find(manors, guild, &Manor::guild);
    return found == manors.end() ? nullptr : &*found;
}

// The guild must not have a manor yet: this doesn't check, and find() returns the first match.
Manor& Manors::build(GameService& service, const Guild& guild)
{
    Manor& manor = manors.emplace_back(Manor{.guild = guild.id});
    if (const auto* const first = keeper(service, manor.keepers[0]))
        manor.nextKeepers = nextKeeperChange(*first, service.now());
    showManor(service, manor);
    return manor;
}

void Manors::enter(const Player& player)
{
    Manor& manor = Manor::of(player);
    const DateTime today = player.service.now().date();
    // Must come before the new day is stored. Repeated entries by one player all count.
    if (manor.day != today) manor.visitsToday = 0;
    manor.day = today;
    ++manor.visitsToday;
    ++manor.visits;
}

void Manors::update(GameService& service)
{
    auto& manors = of(service).manors;
    // Has to come first: the keeper change below dereferences the guild without a check.
    std::erase_if(manors, [&](const Manor& manor) { return !Guilds::of(service).find(manor.guild); });
    for (Manor& manor : manors) {
        // Before warmFire(), so that an ended fire gathers no more guests.
        endFire(service, manor);
        for (const Player* const guest : manor.guests(service)) manor.warmFire(*guest);
        for (size_t i = 0; i < manor.dishes.size(); ++i)
            if (manor.dishesEnd[i] <= service.now()) manor.dishes[i] = 0; // spoiled
        // The booking is reset as well, or the next change would look for the missing NPC again.
        for (size_t i = 0; i < manor.keepers.size(); ++i) // NPCs that the host has removed from the content
            if (!keeper(service, manor.keepers[i])) manor.keepers[i] = manor.booked[i] = Manor().keepers[i];
        const auto* const first = keeper(service, manor.keepers[0]);
        if (!first || goesOn(service.now(), manor.nextKeepers, TimeSpan::days(7))) continue;
        manor.nextKeepers = nextKeeperChange(*first, service.now());
        changeKeepers(service, manor, *Guilds::of(service).find(manor.guild));
    }
    for (Player* const player : service.online()) {
        // replaceAura() broadcasts through the player's zone.
        if (!player->isInZone) continue;
        bless(*player);
        if (player->record.Pos.nZone != manorZone) continue;
        // Sends out players whose current dungeon is no longer the one their guild gives them.
        if (player->ownDungeon != ownZoneOfGuild(*player, found(service.tables.mTableZone.Find(manorZone))))
            player->send(_PACKET_BROADCAST_AGIT_EXIT());
    }
}

void stockKitchen(Player& player)
{
    for (const auto& [item, count] : {std::pair(22, 20), {11001, 10}, {10001, 10}}) player.give(item, count);
    Manor& manor = Manor::of(player);
    // Places 0 and 3 hold dishes 1 and 4. Their portions are set to 4, not added to.
    for (const size_t place : {0, 3}) {
        manor.dishes[place] = 4;
        manor.dishesEnd[place] = player.service.now() + TimeSpan::minutes(150);
    }
}
} // namespace server
