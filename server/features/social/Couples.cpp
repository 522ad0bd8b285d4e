/*
 * Keeps the couples of the service and derives the abilities that a couple gives. Couples and
 * proposals live in the shared state, and lookups search them linearly by player ID. The pointers
 * and references they return lead into the vector of bonds, so they must not be used after a
 * couple is added or removed. Abilities are computed from the current bond, which is why a bond is
 * changed first and the players' abilities are updated afterwards.
 */
#include "server/features/social/Couples.h"

#include "net/protocol/packets/Items.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "server/GameService.h"
#include "server/SharedState.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/SocialRows.h"
#include "tables/TableHelper.h"

using namespace server;

Couples& server::couplesOf(const Player& player) { return player.service.sharedState->couples; }

Halves server::halvesOf(const Player& player)
{
    Bond* const bond = couplesOf(player).of(player);
    if (!bond) throw Refusal{ErrorCode::ERROR_INVALID_COUPLE};
    auto& [first, second] = bond->halves;
    // A bond stores its halves in no particular order for the caller, so they are swapped here if
    // the player is the second one.
    return first.player == player.record.dwPlayerID ? Halves{first, second} : Halves{second, first};
}

// Does not check whether either player already has a partner, so callers must do that first.
void server::makeCouple(const Player& one, const Player& other)
{
    const std::array both{one.record.dwPlayerID, other.record.dwPlayerID};
    Couples& couples = couplesOf(one);
    couples.bonds.push_back(
        {.halves = {Bond::Half{.player = both[0]}, Bond::Half{.player = both[1]}}, .since = one.service.now()});
    // Also removes proposals that involve third players. If A and B become a couple, a proposal
    // from C to A disappears too.
    std::erase_if(couples.proposals, [&](const Proposal& proposal) {
        return std::ranges::find(both, proposal.from) != both.end() ||
               std::ranges::find(both, proposal.to) != both.end();
    });
}

void server::tellBreakup(Player& player)
{
    player.broadcastAbilityUpdate(true);
    player.send(_PACKET_SEND_COUPLE_BREAKUP{});
}

Bond* Couples::of(const Player& player) { return of(player.record.dwPlayerID); }

Bond* Couples::of(uint32_t player)
{
    const auto found = std::ranges::find_if(bonds, [&](const Bond& bond) {
        return std::ranges::find(bond.halves, player, &Bond::Half::player) != bond.halves.end();
    });
    return found == bonds.end() ? nullptr : &*found;
}

void Couples::removeDeletedPlayers(GameService& service)
{
    std::erase_if(proposals, [&](const Proposal& proposal) {
        return !service.character(proposal.from) || !service.character(proposal.to);
    });
    // Remaining partners are collected first and told after the bonds are erased, so that their
    // abilities are computed without the couple. If both players are deleted, nobody is collected.
    std::vector<uint32_t> left;
    std::erase_if(bonds, [&](const Bond& bond) {
        const auto isThere = [&](const Bond::Half& half) { return service.character(half.player) != nullptr; };
        if (std::ranges::all_of(bond.halves, isThere)) return false;
        for (const Bond::Half& half : bond.halves)
            if (isThere(half)) left.push_back(half.player);
        return true;
    });
    for (const uint32_t id : left) tellBreakup(*service.player(id));
}

_ABILITY_INFO server::abilitiesOfCouple(const Player& player)
{
    _ABILITY_INFO all, added;
    if (!couplesOf(player).of(player)) return all;
    if (const auto ring = GetItemData(player.record, CurrentDeck(player.record).nEquipCouple[0]))
        if (TableHelper::GetItemAbility(*ring, all, added)) all.Add(added);
    TableManager& tables = player.service.tables;
    const _TABLE_COUPLE_LEVEL* level = nullptr;
    // The last matching row wins, so the rows must come in ascending order of points. With
    // thresholds of 0, 100 and 300, a player with 150 points gets the second row. If no row
    // matches, there is no skill.
    for (const auto* row : tables.Query("dwID != 0", tables.mTableCoupleLevel))
        if (row->dwCouplePoint <= halvesOf(player).own.points) level = row;
    if (const auto* const row = level ? tables.mTablePassiveAbility.Find(level->dwSkill01) : nullptr)
        all.Add(row->info);
    return all;
}

void server::findPartner(Player& player)
{
    Player* const mei = player.service.player("Mei");
    if (!mei) return;
    mei->record.eGender = eGENDER::GENDER_FEMALE;
    makeCouple(player, *mei);
    auto [own, other] = halvesOf(player);
    const DateTime now = player.service.now();
    own.message = "Back before the lanterns are lit.";
    other.message = "記得帶傘，下雨了。 Take the umbrella, it rains!";
    own.messageTime = other.messageTime = now - TimeSpan::hours(3);
    // Goes from the oldest day to the latest, because the last element of `hearts` is taken as the
    // most recent heart. Eight hearts of 10 points give 80.
    for (const int days : {21, 19, 16, 12, 9, 8, 5, 2}) {
        for (Bond::Half* const half : {&own, &other}) half->hearts.push_back(now - TimeSpan::days(days));
        own.points += Couples::pointsOfHeart;
    }
    // One heart more than the player has: 90 points for nine hearts. The extra heart is 25 hours
    // old, just past the waiting time of one day, so the player can send another at once.
    other.points = own.points + Couples::pointsOfHeart;
    other.hearts.push_back(now - TimeSpan::hours(25));
    for (Player* const each : {&player, mei}) {
        const int32_t serial = each->give(Couples::ring).nSerial;
        // The ring is set in each deck, so its abilities remain when the player changes decks.
        for (_DECK_DATA& deck : each->record.DeckData) deck.nEquipCouple[0] = serial;
    }
}
