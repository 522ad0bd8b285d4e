// Manors: dishes, potions, and the buffs of bell and fire.

#include "net/protocol/packets/Manor.h"
#include "player/Dates.h"
#include "player/UserItems.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "server/net/Answer.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/SkillRows.h"

using namespace server;

namespace
{
// Slots in Manor::keepers. Slot 0 belongs to the keeper that Manor::record() sends as nQuestNpcID.
enum Keeper { Cook = 1, Brewer = 2 };

// Checks the keeper hired now, not the booked one; an equal grade is enough. Manor::of() throws
// first if the guild has no manor.
void demandGrade(const Player& player, Keeper kind, int32_t grade)
{
    const int32_t keeper = Manor::of(player).keepers[kind];
    if (found(player.service.tables.mTableAgitAdmin.Find(keeper)).dwGrade < grade)
        throw Refusal{ErrorCode::ERROR_MUNPA_AGIT_NOT_ADMIN};
}

/// Returns the time `minutes` from now, in whole seconds like the dates of the protocol.
DateTime after(const Player& player, double minutes)
{
    _DATETIME date;
    SetDateTime(date, player.service.now() + TimeSpan::minutes(minutes));
    return GetDateTime(date);
}

/// Ingredient of a recipe. The selected inventory stack is used first, then other stacks of the item.
struct Ingredient
{
    _ITEM_DATA* stack;
    int32_t item, count;

    /// Throws Refusal if the selected stack is unsuitable, or if the player has too little of the ingredient. `other`: the
    /// recipe's other ingredient, which may be the same item.
    Ingredient(Player& player, int32_t serial, int32_t item, int32_t count, const Ingredient* other = nullptr)
        : stack(&player.item(serial)), item(item), count(count)
    {
        // Both ingredients are checked before either is used, so a shared item must cover both. If
        // a recipe takes 3 and then 2 of one item, the second check asks for 3 + 2 = 5. The 64-bit
        // sum cannot overflow.
        const int64_t taken = other && other->item == item ? other->count : 0;
        // The selected stack may hold less than `count`; only the usable total has to suffice.
        if (stack->nItemID != item || stack->nLock || CountUsable(player.record, item) < taken + count)
            throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    }
    /// Removes the ingredient. Returns the selected stack for the client, even if its count is 0.
    _ITEM_DATA use(Player& player) const
    {
        // Copied before take() changes the stack, so that the reply still names the item when
        // nothing is left. With count 5 and 3 in the stack, rest is 2, left.nCount becomes 0,
        // take() removes 3 and the loop finds the other 2.
        _ITEM_DATA left = *stack;
        int32_t rest = count - std::min(count, left.nCount);
        left.nCount -= count - rest;
        player.take(*stack, count - rest);
        while (rest > 0) {
            // Relies on the total checked by the constructor, so nothing may remove the item
            // between construction and use().
            _ITEM_DATA& other = *FindUsable(player.record, item, 1);
            const int32_t part = std::min(rest, other.nCount);
            player.take(other, part);
            rest -= part;
        }
        return left;
    }
    // Reads the live stack, so ask before use().
    bool isSpread() const { return stack->nCount < count; }
};

void useBoth(Player& player, const Ingredient& first, const Ingredient& second, _ITEM_DATA& firstLeft,
             _ITEM_DATA& secondLeft)
{
    // The reply has room for one stack per ingredient. The whole bag is sent if further stacks
    // change, or if the second use may change a stack already reported for the first. This must be
    // worked out before use() lowers the counts.
    const bool isSpread = first.isSpread() || second.isSpread() || first.item == second.item;
    firstLeft = first.use(player);
    secondLeft = second.use(player);
    if (isSpread) player.tellBag();
}
} // namespace

// ---- Dishes

ANSWER(_PACKET_REQUEST_MUNPA_AGIT_FOOD_MAKE, _PACKET_RESPONSE_MUNPA_AGIT_FOOD_MAKE)
{
    const auto& dish = found(player.service.tables.mTableAgitFood.Find(request.nFoodID));
    Manor& manor = Manor::of(player);
    demandGrade(player, Cook, dish.dwAdminGrade);
    // Dish IDs start at 1 and places at 0, so dish 4 is kept in place 3. at() throws for an ID
    // outside the array.
    const auto place = static_cast<size_t>(dish.dwID - 1);
    int32_t& portions = manor.dishes.at(place);
    // A batch is cooked whole or not at all. With a limit of 10 and 4 per batch, 6 portions still
    // allow another batch, but 7 do not.
    if (portions + dish.dwCount > dish.dwCountStack) throw Refusal{ErrorCode::ERROR_MUNPA_AGIT_FOOD_FAIL};
    const Ingredient first(player, request.nMaterial01, dish.dwConSumeItem01, dish.dwConSumeItem01Value),
        second(player, request.nMaterial02, dish.dwConSumeItem02, dish.dwConSumeItem02Value, &first);
    // Paid after the checks and before anything is used, so a refused payment leaves ingredients
    // and portions untouched.
    player.pay(ePOINT::MUNPAGOLD, dish.dwConSumeValue);
    useBoth(player, first, second, reply.UsedItem01, reply.UsedItem02);
    portions += dish.dwCount;
    // There is one end per dish, so a new batch also renews the time of older portions.
    manor.dishesEnd.at(place) = after(player, dish.fRemoveTime);
    reply.nMunpaGold = player.point(ePOINT::MUNPAGOLD);
}

ANSWER(_PACKET_REQUEST_MUNPA_AGIT_FOOD_INFO, _PACKET_RESPONSE_MUNPA_AGIT_FOOD_INFO)
{
    const Manor& manor = Manor::of(player);
    reply.FoodData.nMunpaID = manor.guild;
    for (size_t i = 0; i < manor.dishes.size(); ++i) {
        // Empty places keep the reply's defaults; the other dishes stay at their own index instead
        // of moving up.
        if (manor.dishes[i] == 0) continue;
        reply.FoodData.nFoodID[i] = static_cast<int32_t>(i + 1);
        reply.FoodData.nFoodCount[i] = manor.dishes[i];
        SetDateTime(reply.FoodData.ExpTime[i], manor.dishesEnd[i]);
    }
}

/// Eats a dish for its buff, which replaces a weaker buff from the same group of dishes. Throws Refusal if an equal or better
/// one is active.
ANSWER(_PACKET_REQUEST_MUNPA_AGIT_FOOD_EAT, _PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT)
{
    const auto& dish = found(player.service.tables.mTableAgitFood.Find(request.nFoodID));
    const _TABLE_AURA& aura = found(player.service.tables.mTableAura.Find(dish.dwAuraID));
    int32_t& portions = Manor::of(player).dishes.at(static_cast<size_t>(dish.dwID - 1));
    if (portions < 1) throw Refusal{ErrorCode::ERROR_MUNPA_AGIT_FOOD_LOAD_FAIL};
    TableManager& tables = player.service.tables;
    // The query also finds the dish itself, so a second helping is refused while its aura is
    // active.
    for (const auto* asGood : tables.Query("dwFoodGroup == {0} and dwAdminGrade >= {1}", tables.mTableAgitFood,
                                           dish.dwFoodGroup, dish.dwAdminGrade))
        demand(std::ranges::count(player.record.AuraData, asGood->dwAuraID, &_AURA_DATA::nAuraID) == 0);
    --portions;
    replaceAura(player, aura.dwability_group, aura.dwID, after(player, dish.dwHoldTime));
    reply.nFoodID = dish.dwID;
    reply.nFoodCount = portions;
    reply.fAbility = player.record.fAbility;
    reply.AuraData = player.record.AuraData;
}

// ---- Potions

/// Brews potions in the inventory, or in the guild's storage, from the ingredients there.
ANSWER(_PACKET_REQUEST_MUNPA_AGIT_POTION_MAKE, _PACKET_RESPONSE_MUNPA_AGIT_POTION_MAKE)
{
    constexpr int32_t ofBag = 1;
    const auto& recipe = found(player.service.tables.mTableAgitPotion.Find(request.nItemID));
    const int32_t count = request.nItemCount;
    demand(count > 0);
    demandGrade(player, Brewer, recipe.dwAdminGrade);
    const int32_t firstCount = count * recipe.dwConSumeItem01Value, secondCount = count * recipe.dwConSumeItem02Value;
    // Lets the catch block undo the payment if give() throws after it.
    const auto points = player.record.nPoint;
    if (recipe.dwPotionGroup == ofBag) {
        const Ingredient first(player, request.nMaterial01, recipe.dwConSumeItem01, firstCount),
            second(player, request.nMaterial02, recipe.dwConSumeItem02, secondCount, &first);
        player.pay(ePOINT::MUNPAGOLD, count * recipe.dwConSumeValue);
        try {
            // The potions are given before the ingredients are taken, so a failure here has only
            // points to restore.
            reply.ItemData = player.give(recipe.dwPotion, count);
        } catch (...) {
            player.record.nPoint = points;
            throw;
        }
        useBoth(player, first, second, reply.ItemMaterial01, reply.ItemMaterial02);
    } else {
        GuildStorage& storage = GuildStorage::of(player.service, Membership::ofMember(player).guild);
        // A step below may throw when earlier ones have already changed the storage; the copy
        // undoes them together. The payment comes last and so needs no undoing.
        const GuildStorage before = storage;
        try {
            storage.use(recipe.dwConSumeItem01, firstCount);
            storage.use(recipe.dwConSumeItem02, secondCount);
            storage.add(player, recipe.dwPotion, count,
                        eMUNPA_STORAGE_GET_STRING::eMUNPA_STORAGE_GET_STRING_POTION_MAKE);
            player.pay(ePOINT::MUNPAGOLD, count * recipe.dwConSumeValue);
        } catch (...) {
            storage = before;
            throw;
        }
        reply.MunpaStorage = storage.record(player.service);
    }
    reply.nInventory = static_cast<uint16_t>(recipe.dwPotionGroup);
    reply.nMunpaGold = player.point(ePOINT::MUNPAGOLD);
}

// ---- Bell and fire

ANSWER(_PACKET_REQUEST_MUNPA_AGIT_SYMBOL_LEVELUP, _PACKET_RESPONSE_MUNPA_AGIT_SYMBOL_LEVELUP)
{
    Guild& guild = Membership::ofLeader(player).guild;
    Manor& manor = Manor::of(player);
    auto& bells = player.service.tables.mTableAgitSymbol;
    const auto& next = found(bells.Find(found(bells.Find(manor.bell)).dwNextSymbolLevel));
    if (manor.level < next.dwCheckAgitLevel) throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE}; // done already
    guild.pay(player, next.dwConSumeValue02, next.dwConSumeValue01);
    manor.bell = next.dwID;
    showManor(player.service, manor);
    bless(player); // Manors::update() does it for others
    reply.nMunpaPoint = guild.points;
    reply.nMunpaGold = guild.gold;
    reply.nBellLevel = manor.bell;
    reply.fAbility = player.record.fAbility;
    reply.AuraData = player.record.AuraData;
}

ANSWER(_PACKET_REQUEST_MUNPA_AGIT_FIREPLACE, _PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE)
{
    Manor& manor = Manor::of(player);
    const auto& fire = found(player.service.tables.mTableAgitFire.Find(request.nFireID));
    // An ended fire still counts as burning until endFire() clears it in Manors::update().
    if (manor.fire != 0) throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE};
    player.pay(ePOINT::MUNPAGOLD, fire.dwConSumeValue);
    manor.fire = fire.dwID;
    manor.fireEnds = after(player, fire.dwTime);
    // warmFire() looks up manor.fire, so the fire must be set first. The player who lights it
    // counts even outside the manor zone; if the loop below meets the same player again, that call
    // changes nothing.
    manor.warmFire(player);
    for (const Player* const guest : manor.guests(player.service)) manor.warmFire(*guest);
    showManor(player.service, manor);
    manor.showFire(player.service);
    // Needs the fireAura that warmFire() has chosen. The other guests get the buff from
    // Manors::update().
    bless(player);
    reply.nMunpaGold = player.point(ePOINT::MUNPAGOLD);
    reply.nFireID = fire.dwID;
    reply.fAbility = player.record.fAbility;
    reply.AuraData = player.record.AuraData;
}
