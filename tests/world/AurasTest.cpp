/*
 * Checks what players see of auras and purchased effects, and what auras do to abilities and
 * behaviour. The helpers push packets through the service, and the tests then read the objects,
 * abilities or effect names on the receiving client. Effects need frames to arrive and load, so
 * run() or waitFor() stands between a push and its check. Some tests change the records or
 * creatures of the service directly, to reach a state without playing up to it.
 */
#include "core/UserSetting.h"
#include "InZone.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/User.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "world/effects/AniEventTrigger.h"
#include "world/PlayerBuildChar.h"

namespace
{
enum { Stunned = 1, GoldenBell, FrozenFeet };          // ids of auras
enum { Moonlight = 1, Fireflies, Lotus, BlossomDust }; // purchased effects: each has the slot before its id

class AurasTest : public InZone
{
protected:
    void add(int32_t creature, int32_t aura, int32_t value = 0)
    {
        service.push(
            _PACKET_BROADCAST_ADD_AURA{.nSequenceID = creature, .AuraData = {.nAuraID = aura, .nAuraValue = value}});
    }
    // `left` is the value that remains: 0 removes the aura, while 3 keeps it active with the value
    // 3.
    void end(int32_t creature, int32_t aura, int32_t left = 0)
    {
        service.push(
            _PACKET_BROADCAST_DEL_AURA{.nSequenceID = creature, .AuraData = {.nAuraID = aura, .nAuraValue = left}});
    }
    // Sends the whole set of effects, not a change to it: slots that are not named stay empty, so
    // an empty list takes everything off. Negative `days` give effects that have already expired.
    void wear(int32_t creature, const std::vector<int32_t>& effects, int days = 1)
    {
        _PACKET_BROADCAST_UPDATE_EFFECT packet{.nSequenceID = creature};
        for (const int32_t effect : effects) {
            // Lotus, with id 3, goes to slot 2. Ids must be at least 1, as 0 would give an index
            // outside the array.
            _EFFECT_DATA& worn = packet.EffectData[static_cast<size_t>(effect - 1)];
            worn = {.nSerial = effect, .nEffectID = effect};
            SetDateTime(worn.DateTime, service.now() + TimeSpan::days(days));
        }
        service.push(packet);
    }

    /// Checks five effects, and returns the names of those shown on `entity`, in the order of its child objects.
    static std::string shown(const Ref<Entity>& entity)
    {
        std::string names;
        for (const auto& child : entity->entityGO->children())
            for (const char* effect : {"Stun", "Guard", "Frost", "Fireflies", "Lotus"})
                if (child->name == effect && child->isOn()) names += (names.empty() ? "" : " ") + child->name;
        return names;
    }
};
} // namespace

TEST_F(AurasTest, ShowsAurasUntilTheyEnd)
{
    PlainClient client(service);
    const server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));
    // The same steps run for the own character and for another player.
    for (const int32_t id : {player.sequence, mei.sequence}) {
        SCOPED_TRACE(id);
        const Ref<Entity> entity = entities->FindID(id);
        add(id, Stunned);
        add(id, FrozenFeet);
        add(id, Stunned); // a longer duration
        run(1);
        // Adding an active aura again must not create a second object, which would give a second
        // "Stun" here.
        EXPECT_EQ(shown(entity), "Stun Frost");
        end(id, Stunned);
        end(id, GoldenBell); // not active
        run(1);
        EXPECT_EQ(shown(entity), "Frost");
        add(id, GoldenBell);
        run(1);
        EXPECT_EQ(shown(entity), "Frost Guard");
        // The new aura takes slot 0, which the stun has left free, although its object comes last
        // among the children. Slots and child objects therefore have different orders.
        EXPECT_EQ(entity->info->AuraData[0].nAuraID, GoldenBell);
        EXPECT_EQ(entity->info->AuraData[1].nAuraID, FrozenFeet);
    }
    EXPECT_EQ(GameData::Inst()->_UserData->AuraData[0].nAuraID, GoldenBell);
    end(player.sequence, GoldenBell, 3);
    run(1);
    EXPECT_EQ(shown(entities->_MyChar), "Frost Guard") << "three stacks are left";
    EXPECT_EQ(GameData::Inst()->_UserData->AuraData[0].nAuraValue, 3);

    constexpr int32_t onlyNames = 6; // other players show only their names
    GameData::userSetting.playerFilter = onlyNames;
    // Mei still has Frost and Guard from the loop. The filter must win over this call, and over
    // the aura that arrives after it.
    figureOf(mei)->SetVisible(true);
    add(mei.sequence, Stunned);
    run(1);
    EXPECT_EQ(shown(figureOf(mei)), "");
}

TEST_F(AurasTest, AuraThatEndsWhileItsEffectLoadsNeverShows)
{
    const Ref<Entity> own = entities->_MyChar;
    // No frames are run between these four pushes, so each removal follows before the test gives
    // the effects time to load. Only Lotus is in the last set.
    add(own->_ID, Stunned);
    end(own->_ID, Stunned);
    wear(own->_ID, {Fireflies, Lotus});
    wear(own->_ID, {Lotus});
    run(2);
    EXPECT_EQ(shown(own), "Lotus");

    // On a character that is still loading.
    PlainClient client(service);
    client.play("Mei", "Mei");
    server::Player& mei = *client.service.player("Mei");
    // The auras are written to the record before enter(), so they belong to Mei from the start and
    // no packet has to add them.
    mei.record.AuraData[0].nAuraID = Stunned;
    mei.record.AuraData[1].nAuraID = FrozenFeet;
    client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindComing(mei.sequence)); }));
    // Guards the premise: with a finished figure, the end of the aura would take the same way as
    // in the test above, and the loading case would not be covered.
    ASSERT_FALSE(figureOf(mei)) << "the model has loaded before the aura ended";
    end(mei.sequence, Stunned);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));
    run(1);
    EXPECT_EQ(shown(figureOf(mei)), "Frost");
}

TEST_F(AurasTest, StunStopsACreatureForAWhile)
{
    PlainClient client(service);
    server::Player& mei = client.enter("Mei");
    mei.point(ePOINT::MP) = 100;
    auto& creatures = service.zone(mei.record.Pos.nZone).creatures;
    // The creatures are map entries, so the projection compares the id in the table row of each
    // value.
    const auto boar = std::ranges::find(creatures, 3001, [](const auto& it) { return it.second.row->dwID; });
    ASSERT_NE(boar, creatures.end());
    server::Creature& victim = boar->second;
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(victim.sequence)); }));
    const Ref<Entity> seen = entities->FindID(victim.sequence);

    constexpr int32_t tigersLeap = 2010201;
    mei.learn(*service.tables.mTableSkillBook.Find(tigersLeap));
    mei.record.Pos.vPos = victim.position;
    client.strike(victim.sequence, {.nSkillID = tigersLeap});
    run(1);
    EXPECT_EQ(shown(seen), "Stun");
    // Read after the strike, so that only damage during the stun can change the comparison below.
    const int32_t health = mei.point(ePOINT::HP);
    mei.record.Pos.vPos = victim.position; // within the victim's reach
    run(1);
    // The victim neither walks nor strikes, although its target stands at its own position.
    EXPECT_TRUE(victim.path.empty());
    EXPECT_EQ(mei.point(ePOINT::HP), health);
    ASSERT_TRUE(waitFor([&] { return shown(seen).empty(); }, 4));
    ASSERT_TRUE(waitFor([&] { return mei.point(ePOINT::HP) < health; }, 10))
        << "the victim does not attack after the stun";
}

TEST_F(AurasTest, SpellDisablesPassiveSkillsForAWhile)
{
    constexpr int32_t thickSkin = 2020102, guest = 7055; // `guest` casts the skill Cold Needles
    const auto defence = [] { return user().fAbility[+eABILITY::PHYSICAL_DEFENCE]; };
    // Measured before the skill is learned. All later comparisons use this base, as the defence
    // without the skill depends on the character.
    const float without = defence();
    player.learn(*service.tables.mTableSkillBook.Find(thickSkin));
    player.broadcastUpdate();
    run(0.2);
    ASSERT_EQ(defence(), without + 12);

    auto& zone = player.zone();
    const auto boar = std::ranges::find(zone.creatures, 3001, [](const auto& it) { return it.second.row->dwID; });
    ASSERT_NE(boar, zone.creatures.end());
    server::Creature& caster = boar->second;
    // Turns the boar into the caster by replacing its table row, so it keeps its sequence and
    // position.
    caster.row = service.tables.mTableCreature.Find(guest);
    // Two blows are already counted, so the next one is the third.
    caster.blows = 2; // every third attack is a skill
    player.record.Pos.vPos = service.terrain->onGround(zone.id, caster.position.x + 1.5f, caster.position.z);
    // One point of damage from the player is enough to provoke the caster, and leaves the fight to
    // it.
    zone.hurt(caster, 1, player);
    // Waits for any change first. The next check then requires that exactly the 12 points of the
    // passive skill are gone.
    ASSERT_TRUE(waitFor([&] { return defence() != without + 12; }, 10));
    EXPECT_EQ(defence(), without);
    // Without its caster, the spell cannot be cast again and prolong the effect. `boar` and
    // `caster` must not be used after this line.
    zone.creatures.erase(boar);
    EXPECT_TRUE(waitFor([&] { return defence() == without + 12; }, 12)) << "the passive skills stay disabled";
}

TEST_F(AurasTest, OthersSeeChangedRunAndAttackSpeed)
{
    constexpr int32_t muddyFeet = 83, threePetals = 5;
    PlainClient client(service);
    server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));
    // Reads the figure on the observing client, not Mei's record on the service, so a change
    // counts only when it has reached other players.
    const auto speed = [&] { return figureOf(mei)->info->fAbility[+eABILITY::RUN_SPEED]; };
    const float usual = speed();
    mei.zone().restartAura(mei.sequence, muddyFeet, 3, 0);
    run(1);
    EXPECT_EQ(speed(), usual - 2);
    // The value must return to exactly the earlier one, so the aura may leave no remainder.
    EXPECT_TRUE(waitFor([&] { return speed() == usual; }, 5));

    const auto strikes = [&] { return figureOf(mei)->info->fAbility[+eABILITY::OFFENCE_SPEED]; };
    const float before = strikes();
    mei.zone().restartAura(mei.sequence, threePetals, 3, 0);
    run(1);
    EXPECT_GT(strikes(), before);
    EXPECT_TRUE(waitFor([&] { return strikes() == before; }, 5));
}

TEST_F(AurasTest, PurchasedEffectsShowUnlessDisabledOrExpired)
{
    const auto own = entities->_MyChar;
    const auto weaponEffect = [&] { return own->_PBC->_character->EquipWeapon._keyfx; };
    const std::string before = weaponEffect();
    // Without a purchased effect, the function returns the name it was given.
    EXPECT_EQ(own->GetRunSmokeName("dust"), "dust");

    wear(own->_ID, {Moonlight, Fireflies, Lotus, BlossomDust});
    run(2);
    EXPECT_EQ(shown(own), "Fireflies Lotus");
    EXPECT_EQ(weaponEffect(), "fx/7_item/Moonlight_1.prefab");
    EXPECT_TRUE(own->TriggerEXFxState(100));
    // Each call moves on to the next of three variants, so the fourth call gives "01" again. An
    // additional call before this loop, while the dust is worn, would shift the sequence.
    for (const char* variant : {"01", "02", "03", "01"})
        EXPECT_EQ(own->GetRunSmokeName("dust"), "fx/8_worn/Blossom_Dust_3_" + std::string(variant) + ".prefab");

    constexpr int32_t nobodys = 0, everybodys = 1;
    // Switches off first and then on. No packet is sent in between, so the second pass shows that
    // the effects return from data the client has kept.
    for (const int32_t shows : {nobodys, everybodys}) {
        GameData::userSetting.costumeFX = shows;
        GameData::userSetting.UpdateCostumeFX();
        run(0.5);
        EXPECT_EQ(shown(own), shows ? "Fireflies Lotus" : "");
        EXPECT_EQ(weaponEffect(), shows ? "fx/7_item/Moonlight_1.prefab" : before);
        // Compares only whether the name is the plain one, as the variant depends on the number of
        // earlier calls.
        EXPECT_EQ(own->GetRunSmokeName("dust") == "dust", !shows);
    }

    wear(own->_ID, {});
    run(1);
    EXPECT_EQ(shown(own), "");
    EXPECT_EQ(weaponEffect(), before);
    EXPECT_FALSE(own->TriggerEXFxState(100));
    EXPECT_EQ(own->GetRunSmokeName("dust"), "dust");

    wear(own->_ID, {Fireflies}, -1);
    run(1);
    EXPECT_EQ(shown(own), "") << "expired";

    // A copy of an existing row with another name and id. The expected smoke name is this prefix,
    // the two digits of the variant and ".prefab", even when the prefix itself contains a long
    // number.
    _TABLE_EFFECTGOODS slip = *TableManager::instance()->mTableEffectGoods.Find(+BlossomDust);
    slip.szFxName = "fx/8_worn/Blossom_Dust_2000000000_";
    TableManager::instance()->mTableEffectGoods.Add(slip.dwID = 99, slip);
    // The effect goes to the fourth slot, the one of BlossomDust, although its id is 99.
    service.push(_PACKET_BROADCAST_UPDATE_EFFECT{
        .nSequenceID = own->_ID,
        .EffectData = {{{}, {}, {}, {.nSerial = 99, .nEffectID = 99, .DateTime = {29991231, 0}}}}});
    run(1);
    EXPECT_EQ(own->GetRunSmokeName("dust"), "fx/8_worn/Blossom_Dust_2000000000_01.prefab");
}

TEST_F(AurasTest, IceSpellLeavesFrostWhereItLands)
{
    constexpr int32_t boss = 1'000'000, wolf = 3005, iceSpell = 9001008, other = 9001007;
    const _TABLE_SKILL& spell = *TableManager::instance()->mTableSkill.Find(iceSpell);
    // Exists only on the client, so the test sends the packets of its attacks itself.
    entities->InsertNPC(boss, wolf); // not known to the service
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(boss)); }));
    const Ref<Entity> caster = entities->FindID(boss);
    caster->SetPos(entities->_MyChar->entityGO->worldPosition() + Vec3(2, 0, 0), {}, true);
    caster->SetVisible(true);
    const auto frost = [&] {
        Ref<GameObject> found;
        for (const FX_Normal& effect : caster->_AniTrigger->fxManager.managedFX)
            if (effect._fxObj && effect._fxObj->name.starts_with("Frost_")) found = effect._fxObj;
        return found;
    };
    // Plays one cast: 3 seconds without frost, another 0.4 seconds, then the hit. Returns whether
    // frost is there 0.1 seconds after the hit. With `isStunned`, the caster is stunned shortly
    // before the hit, and the spell must leave nothing.
    const auto casts = [&](int32_t skill, bool isStunned) {
        player.send(
            _PACKET_BROADCAST_CREATURE_CASTING{.nAttackID = boss, .nTargetID = player.sequence, .nSkillID = skill});
        run(3);
        EXPECT_FALSE(frost()) << "shown before the spell lands";
        if (isStunned) add(boss, Stunned);
        run(0.4);
        player.send(_PACKET_BROADCAST_HIT{.nAttackerID = boss}); // without a victim
        run(0.1);
        return static_cast<bool>(frost());
    };
    EXPECT_FALSE(casts(other, false));
    ASSERT_TRUE(casts(iceSpell, false));
    const Vec3 place = frost()->worldPosition();
    // The size of the frost comes from the range in the skill's table row.
    EXPECT_EQ(frost()->worldScale().x, static_cast<float>(spell.dwRangeValue1_1));
    caster->SetPos(place + Vec3(4, 0, 0), {}, true);
    run(1);
    EXPECT_EQ(frost()->worldPosition(), place) << "the frost follows its caster";
    // The frost must be gone 5 seconds after the check of its place. The next cast needs this too,
    // as it expects no frost before its hit.
    run(4);
    EXPECT_FALSE(frost()) << "the frost does not disappear";
    EXPECT_FALSE(casts(iceSpell, true));
}
