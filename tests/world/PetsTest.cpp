/*
 * Checks that the client shows pets and mounts as the server and the players want them. Mei is a
 * second player with a plain client; `figure` is how the tested client shows her, while `own` is
 * the figure of the tested player. A summons is answered before its model appears, so the tests
 * wait for `_pet` or `_ride` and then measure places, parents and the number of models. Later
 * tests delay the replies or send requests in quick succession, to catch pets that appear too
 * late, twice or after their rider's death.
 */
#include "net/protocol/packets/Pets.h"
#include "../SampleIds.h"
#include "engine/Animator.h"
#include "engine/Skeleton.h"
#include "hud/InterMainQuickSlot.h"
#include "InZone.h"
#include "net/protocol/packets/World.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "ui/MessageBox.h"
#include "world/AnimationMgr.h"
#include "world/EntityPet.h"

namespace
{
class PetsTest : public WithMei
{
protected:
    // The reference turns false when the figure is removed, for example after Mei's logout.
    Ref<EntityPlayer> figure;

    PetsTest()
    {
        // The figure exists before its clothes have loaded. The tests start when both are there.
        EXPECT_TRUE(waitFor([this] { return (figure = figureOf(mei)) && figure->isDressed(); }));
    }

    // Checks the server's reply and nothing more. The caller has to wait until the model appears
    // at `figure`.
    void call(int32_t pet)
    {
        EXPECT_EQ(client.ask<_PACKET_RESPONSE_PET_SUMMON>(_PACKET_REQUEST_PET_SUMMON{.nPetID = pet})->nReturnCode, 1);
    }
    void dismiss(int32_t pet)
    {
        EXPECT_EQ(client.ask<_PACKET_RESPONSE_PET_DESUMMON>(_PACKET_REQUEST_PET_DESUMMON{.nPetID = pet})->nReturnCode,
                  1);
    }
    // Sends a move that ends at the new place, starting from the position that the server has
    // recorded for Mei. The height of `by` is ignored.
    void walk(Vec3 by)
    {
        const _VECTOR3 from = mei.record.Pos.vPos;
        client.send(_PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = mei.record.Pos.nZone,
                                                         .eMoveType = eMOVETYPE::MOVETYPE_STOP,
                                                         .vFrom = from,
                                                         .vTo = {from.x + by.x, from.y, from.z + by.z}}});
    }
    static Vec3 placeOf(const Entity& entity) { return entity.entityGO->worldPosition(); }
    static float distance(const Entity& a, const Entity& b)
    {
        // Height is left out, so a rider counts as being at the mount's place although the saddle
        // is well above the ground.
        const Vec3 way = placeOf(a) - placeOf(b);
        return std::hypot(way.x, way.z);
    }
    /// Counts the models of pets and mounts.
    static size_t models()
    {
        // The common parent object may be missing, which counts as no models.
        const auto pets = EntityMgr::instance()->object()->find("EntityPet");
        return pets ? pets->childCount() : 0;
    }
};
} // namespace

TEST_F(PetsTest, PetFollowsItsPlayer)
{
    call(fox);
    ASSERT_TRUE(waitFor([&] { return figure->_pet != nullptr; }));
    run(0.5);
    EXPECT_LT(distance(*figure->_pet, *figure), 1.5f);
    const Vec3 before = placeOf(*figure);
    walk({-9, 0, 0});
    run(4);
    EXPECT_NEAR(placeOf(*figure).x, before.x - 9, 0.5f);
    EXPECT_LT(distance(*figure->_pet, *figure), 1.5f);

    // Mei stands 9 to the left of `before`, so this is a jump of 13.
    figure->SetPos(before + Vec3(4, 0, 0), {}, true); // too far to follow on foot
    run(0.3);
    EXPECT_NEAR(distance(*figure->_pet, *figure), 1, 0.1f) << "the pet is at the player's position";
    dismiss(fox);
    ASSERT_TRUE(waitFor([&] { return !figure->_pet; }));
    // The figure lets go of the pet first; the model needs a moment longer to disappear.
    run(0.1);
    EXPECT_EQ(models(), 0u);
}

TEST_F(PetsTest, RiderMovesWithTheMount)
{
    const Vec3 before = placeOf(*figure);
    const float speed = figure->info->fAbility[+eABILITY::RUN_SPEED];
    call(horse);
    ASSERT_TRUE(waitFor([&] { return figure->_ride != nullptr; }));
    // A reference of its own shows later whether the mount was really destroyed, and not just
    // detached from the figure.
    const Ref<EntityPet> mount = figure->_ride.get();
    const Ref<GameObject> saddle = mount->entityGO->getBelow<Skeleton>()->bone("Dummy_Ride");
    // The rider hangs below a bone of the mount and so follows its movement without moves of its
    // own.
    EXPECT_EQ(figure->entityGO->parent(), saddle);
    EXPECT_NEAR(mount->attachHeight, 1.43f, 0.05f);
    EXPECT_LT(distance(*mount, *figure), 0.2f);
    EXPECT_GT(figure->info->fAbility[+eABILITY::RUN_SPEED], speed);

    walk({-12, 0, 0});
    run(3);
    EXPECT_NEAR(placeOf(*mount).x, before.x - 12, 0.5f);
    EXPECT_LT(distance(*mount, *figure), 0.2f);

    const Vec3 place = placeOf(*mount);
    dismiss(horse);
    ASSERT_TRUE(waitFor([&] { return !figure->_ride; }));
    run(0.1);
    EXPECT_FALSE(mount);
    EXPECT_NEAR((placeOf(*figure) - place).length(), 0, 0.1f);
    // As a child of the saddle, the rider is subject to the mount's scale, which must not stick
    // after dismounting.
    EXPECT_NEAR(figure->entityGO->worldScale().y, 1, 0.001f);
    walk({3, 0, 0});
    run(2);
    EXPECT_NEAR(placeOf(*figure).x, place.x + 3, 0.5f) << "cannot walk after dismounting";

    call(horse);
    ASSERT_TRUE(waitFor([&] { return figure->_ride != nullptr; }));
    // The server is not involved: the client alone learns of the death and has to take Mei off the
    // horse. The tested player stands on the ground and gives the height to compare with.
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nDeadID = mei.sequence});
    run(1);
    EXPECT_FALSE(figure->_ride);
    EXPECT_NEAR(placeOf(*figure).y, placeOf(*entities->_MyChar).y, 0.3f) << "the dead rider lies in the air";
}

TEST_F(PetsTest, RiderDismountsOnceWhenAttacked)
{
    MessageBox::Inst();
    window<InterMainQuickSlot>(NGType::MainQuickSlot)->ReqPetSummon(horse);
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }));
    _PACKET_BROADCAST_HIT blow{.nAttackerID = mei.sequence, .nPoint = mei.record.nPoint};
    blow.Victim[0] = {.nTargetID = player.sequence, .nDamage = 5, .nPoint = player.record.nPoint};
    // With this delay, three blows arrive before the first request to dismount is answered: two at
    // once and one after half a second. Only one request may go out.
    service.lag = 1;
    player.send(blow);
    player.send(blow);
    run(0.5);
    player.send(blow); // arrives before the reply
    run(4);
    EXPECT_FALSE(own->_ride);
    EXPECT_EQ(service.count<_PACKET_REQUEST_PET_DESUMMON>(), 1);
    EXPECT_FALSE(MessageBox::top());

    service.lag = 0;
    Pilot::press("InterMainQuickSlot.goPetSlot.mount");
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }));
    // This time death ends the ride, which raises the number of requests from 1 to 2.
    player.point(ePOINT::HP) = 0;
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nDeadID = player.sequence});
    run(2);
    EXPECT_FALSE(own->_ride) << "death dismounts";
    EXPECT_EQ(service.count<_PACKET_REQUEST_PET_DESUMMON>(), 2);
}

TEST_F(PetsTest, DeathWhileMountingLeavesNoMount)
{
    MessageBox::Inst();
    service.lag = 0.1;
    // Death follows the request to mount after 0, 0.1 and so on up to 0.7 seconds, so it falls
    // before the delayed reply in the first round and later in the others. In odd rounds the
    // server sends the pets away; in even ones the client must do so.
    for (int frames = 0; frames < 8; ++frames) {
        SCOPED_TRACE(frames);
        Pilot::press("InterMainQuickSlot.goPetSlot.mount");
        run(0.1 * frames);
        player.point(ePOINT::HP) = 0;
        player.send(_PACKET_BROADCAST_CREATURE_DIE{.nDeadID = player.sequence});
        if (frames % 2) player.sendPetsAway(); // other services leave this to the client
        run(3);
        EXPECT_FALSE(own->_ride);
        EXPECT_FALSE(MessageBox::top());
        Pilot::press("InterRevive._btnRevive");
        run(2);
        ASSERT_TRUE(player.isAlive() && !own->_bIsDead);
        const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
        // The horse may still be summoned on the server, and the next round has to start without
        // it.
        slots->ReqPetDeSummon(horse);
        run(2);
    }
}

TEST_F(PetsTest, DismountByAnAttackShowsNoMessage)
{
    constexpr int32_t boar = 3001;
    MessageBox::Inst();
    Pilot::press("InterMainQuickSlot.goPetSlot.mount");
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }));
    auto& creatures = player.zone().creatures;
    auto& enemy =
        std::ranges::find_if(creatures, [](const auto& entry) { return entry.second.row->dwID == boar; })->second;
    // The client's figure and the server's record do not follow each other here, so both are
    // placed next to the boar.
    own->SetPos(Vector3(enemy.position) + Vec3(1, 0, 0), {}, true);
    player.record.Pos.vPos = enemy.position;
    // One point of damage makes the boar strike back, and its blow ends the ride.
    player.zone().hurt(enemy, 1, player);
    ASSERT_TRUE(waitFor([&] { return !own->_ride; }));
    run(5);
    EXPECT_EQ(service.count<_PACKET_REQUEST_PET_DESUMMON>(), 1);
    EXPECT_FALSE(MessageBox::top());
}

TEST_F(PetsTest, PetsFollowToAnotherZone)
{
    const auto own = entities->_MyChar;
    for (const int32_t pet : {fox, horse}) SocketMng::Inst()->PacketManager->Send_ReqPetSummon({}, pet);
    ASSERT_TRUE(waitFor([&] { return own->_pet && own->_ride; }));
    own->ChangeZone(102, {});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == 102 && hasArrived(); }));
    run(0.5);
    ASSERT_TRUE(own->_pet && own->_ride);
    // Exactly two models mean that none was left from the old zone and none was created twice.
    EXPECT_EQ(models(), 2u);
    const Vec3 place = placeOf(*own->_ride);
    EXPECT_NEAR(place.x, player.record.Pos.vPos.x, 0.1f);
    EXPECT_NEAR(distance(*own->_pet, *own), 1, 0.3f);
    // The qualified name calls the version of EntityPlayer itself, even if the class of `own`
    // overrides it.
    own->EntityPlayer::MoveToPos(place + Vec3(-5, 0, 0));
    run(3);
    EXPECT_NEAR(placeOf(*own->_ride).x, place.x - 5, 0.5f);
    EXPECT_LT(distance(*own, *own->_ride), 0.2f);
}

TEST_F(PetsTest, LastRequestedPetIsShown)
{
    _PET_DATA pet{.nPetID = fox, .nLevel = 1}, mount{.nPetID = horse, .nLevel = 1};
    // Applies the wish without waiting, so several calls in a row overtake models that are still
    // loading.
    const auto want = [&](const _PET_DATA& companion, const _PET_DATA& ride) {
        figure->info->SummonPet = {companion, ride};
        figure->PetEuipUpdate();
    };
    // The second call withdraws the first before its models are there. They must not turn up
    // afterwards.
    want(pet, mount);
    want({}, {});
    run(2);
    EXPECT_FALSE(figure->_pet || figure->_ride);
    EXPECT_EQ(models(), 0u);

    pet.nLevel = 2;
    // The pet changes its level and the mount is sent away and called again, all within one
    // moment. The last wish wins, and two models in total show that the overtaken ones are gone.
    want({.nPetID = fox, .nLevel = 1}, mount);
    want(pet, {});
    want(pet, mount);
    ASSERT_TRUE(waitFor([&] { return figure->_pet && figure->_ride; }));
    run(1);
    EXPECT_EQ(figure->_pet->_TblID, 5011);
    EXPECT_EQ(models(), 2u);

    // Invalid pets do not block later ones.
    for (const _PET_DATA& wrong : {_PET_DATA{.nPetID = 999, .nLevel = 1}, _PET_DATA{.nPetID = fox, .nLevel = 99},
                                   _PET_DATA{.nPetID = fox, .nLevel = -1}})
    {
        want(wrong, {});
        run(1);
        EXPECT_FALSE(figure->_pet || figure->_ride) << wrong.nPetID << " " << wrong.nLevel;
    }
    want(pet, mount);
    EXPECT_TRUE(waitFor([&] { return figure->_pet && figure->_ride; }));

    // Pets are separate objects from their player, so they have to be removed along with the
    // figure.
    client.send(_PACKET_REQUEST_LOGOUT());
    ASSERT_TRUE(waitFor([&] { return !figure; }));
    run(0.1);
    EXPECT_EQ(models(), 0u);
}

TEST_F(PetsTest, PetOfAnotherPlayerAttacks)
{
    call(fox);
    Ref<Entity> boar;
    ASSERT_TRUE(waitFor([&] { return figure->_pet && (boar = entities->FindTblID(3001)); }));
    figure->SetPos(placeOf(*boar) + Vec3(6, 0, 0), {}, true);
    run(0.2);
    const auto strikes = [&] { return figure->_pet->_animationMgr->_animator->state() == "Attack1"; };
    // The server's record needs the same place as the figure, 6 away from the boar.
    mei.record.Pos.vPos = {placeOf(*boar).x + 6, placeOf(*boar).y, placeOf(*boar).z};
    // Type 1 is the attack of the pet. The pet first has to run to the boar, so it must not strike
    // at once, but within the next three seconds.
    client.attack(boar->_ID, {.nType = 1});
    run(0.2);
    EXPECT_FALSE(strikes()) << "the pet attacks from afar";
    ASSERT_TRUE(waitFor(strikes, 3));
    EXPECT_LT(distance(*figure->_pet, *boar), 3);
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_HIT>(), 0) << "only the owner's client reports hits";
    run(4);
    EXPECT_LT(distance(*figure->_pet, *figure), 1.5f) << "the pet does not return";
}

TEST_F(PetsTest, OwnPetAttacksAndUsesItsSkill)
{
    const auto own = entities->_MyChar;
    SocketMng::Inst()->PacketManager->Send_ReqPetSummon({}, fox);
    Ref<Entity> boar;
    ASSERT_TRUE(waitFor([&] { return own->_pet && (boar = entities->FindTblID(3001)); }));
    const Vec3 place = placeOf(*boar) + Vec3(2, 0, 0);
    own->SetPos(place, {}, true);
    own->SetActionLock(true);                             // only the pet attacks
    player.record.Pos.vPos = {place.x, place.y, place.z}; // within the boar's reach
    own->curaction.target = boar;
    run(0.2);
    // The client's ID of the boar is also its key on the server, so the damage can be read where
    // it is decided.
    const auto& creature = service.zone(player.record.Pos.nZone).creatures.at(boar->_ID);
    const int32_t health = creature.points[0];
    own->_pet->AttackReq();
    ASSERT_TRUE(waitFor([&] { return creature.points[0] < health; }));
    EXPECT_EQ(service.last<_PACKET_REQUEST_PLAYER_ATTACK>()->nType, 1);

    run(3);
    own->curaction.target = figure; // friendly targets are replaced by the nearest enemy
    own->_pet->UseUserSkill();
    ASSERT_TRUE(waitFor([&] { return service.last<_PACKET_REQUEST_PLAYER_ATTACK>()->nSkillID == 9013201; }));
}
