/*
 * Takes the character to a valley and checks gathering herbs there and, in the last test,
 * following a beacon. stand() warps it beside a herb and waits for the button, press() taps that,
 * and once the progress bar is full the client asks the service for the herb; owned() and toast()
 * then read the outcome from the client. A gathered herb is gone for a while, so the first test
 * takes another one for each attempt.
 */
#include "../SampleIds.h"
#include "../server/Beside.h"
#include "engine/Animator.h"
#include "engine/Scene.h"
#include "hud/InterMainQuickSlot.h"
#include "InZone.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "ui/InterMessage.h"
#include "world/AnimationMgr.h"
#include "world/CollectButton.h"
#include "world/CompTriggerBeacon.h"
#include "world/EntityPet.h"
#include "world/NavMove.h"

namespace
{
constexpr int32_t ginseng = 11001;

/// Fixture that takes the character to the valley, where herbs can be gathered.
class GatheringTest : public InZone
{
protected:
    // Set after InZone's constructor has run, which waits until the own character exists.
    const Ref<EntityMyself> own = entities->_MyChar;
    std::vector<int32_t> herbs;

    GatheringTest()
    {
        own->ChangeZone(valley, {});
        // Both parts are needed: right after the request, hasArrived() can still hold for the zone
        // being left.
        EXPECT_TRUE(waitFor([&] { return player.record.Pos.nZone == valley && hasArrived(); }));
        for (const auto& [sequence, creature] : service.zone(valley).creatures)
            // other herbs grow so close together that the wrong one could be gathered
            if (creature.place->fradius > 5) herbs.push_back(sequence);
        button = CollectButton::Get();
        run(1);
    }

    Ref<CollectButton> button;
    bool shows() const { return button->object()->isActive(); }
    /// Places the character beside the herb, and waits until the gathering button appears.
    void stand(int32_t herb)
    {
        // Read from the service, as the client may not have loaded a distant herb yet.
        const _VECTOR3 place = service.zone(valley).creatures.at(herb).position;
        own->_navmove->Warp({place.x + 0.5f, place.y, place.z});
        // A failed ASSERT leaves just this helper, and the test itself goes on.
        ASSERT_TRUE(waitFor([&] { return entities->FindID(herb) && shows(); }, 5));
    }
    void press() { tap(button->object()->find("button")->get<Component>()); }
    static std::string toast()
    {
        const auto message = window<InterMessage>(NGType::Message);
        return message && message->object()->isActive() ? message->labelMessage->text() : "";
    }
    static int32_t owned()
    {
        return static_cast<int32_t>(GetItemData_ItemCount(*GameData::Inst()->_UserData, ginseng));
    }
};
} // namespace

TEST_F(GatheringTest, FirstPlayerToFinishGatheringGetsTheHerb)
{
    PlainClient client(service);
    server::Player& mei = client.enter("Mei");
    mei.changeZone(valley);
    service.zone(valley).enter(mei);
    EXPECT_FALSE(shows());

    constexpr int32_t horse = 5020;
    window<InterMainQuickSlot>(NGType::MainQuickSlot)->ReqPetSummon(horse);
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }, 10));
    const int32_t before = owned();
    stand(herbs[0]);
    press();
    // A bar at about 0.7 after 3 seconds means some 4.3 seconds in all (3 / 0.7). So no request
    // may have gone out yet, and after 5.5 seconds the herb has to be in the bag.
    run(3);
    EXPECT_FALSE(own->_ride) << "gathering dismounts";
    EXPECT_EQ(own->_animationMgr->_animator->state(), "Breath");
    EXPECT_TRUE(button->labelCollecting->object()->isActive());
    EXPECT_NEAR(button->progressBar->value(), 0.7f, 0.1f);
    EXPECT_FALSE(service.last<_PACKET_REQUEST_PLAYER_COLLECT>());
    run(2.5);
    EXPECT_EQ(owned(), before + 1);
    constexpr int32_t threeGinseng = 10401, firstHunt = 10001;
    const auto counted = [this](int32_t achievement) {
        // The search needs the achievement to be in the record already, even with a count of 0.
        return std::ranges::find(player.record.AchieveData, achievement, &_ACHIEVE_DATA::nAchieveID)->nCount;
    };
    EXPECT_EQ(counted(threeGinseng), 1);
    EXPECT_EQ(counted(firstHunt), 0) << "herbs do not count as monsters";
    EXPECT_FALSE(entities->FindID(herbs[0]));
    EXPECT_FALSE(shows());
    ASSERT_EQ(client.all<_PACKET_BROADCAST_CREATURE_COLLECT>().size(), 1u);
    EXPECT_TRUE(waitFor([&] { return bool(entities->FindID(herbs[0])); }, 60)) << "the herb does not respawn";

    stand(herbs[1]);
    press();
    // Mei asks after 2 seconds, before the bar of the own character is full, and gets the herb.
    run(2);
    server::goBeside(mei, herbs[1]);
    client.send(_PACKET_REQUEST_PLAYER_COLLECT{.nTargetID = herbs[1]});
    run(0.3);
    EXPECT_EQ(toast(), "Somebody else was quicker.");
    EXPECT_FALSE(shows());
    run(6);
    EXPECT_EQ(owned(), before + 1);
    // One request is for the first herb, the other is Mei's; the interrupted gathering sent none.
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_COLLECT>(), 2);

    // Moving away cancels gathering.
    stand(herbs[2]);
    press();
    run(1);
    own->_navmove->Warp(own->entityGO->worldPosition() + Vec3(3, 0, 0));
    run(6);
    EXPECT_FALSE(shows());
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_COLLECT>(), 2);
}

TEST_F(GatheringTest, GatheringStopsAtTheDailyLimitAndWithAFullBag)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    stand(herbs[0]);
    // Fills empty places and ginseng stacks in the client's copy of the bag only, with a serial of
    // its own for each, from 900'001 on.
    for (int32_t serial = 900'000; _ITEM_DATA & place : user.ItemData)
        if (place.nSerial == 0 || place.nItemID == ginseng) // stacks that more ginseng would join
            place = {.nSerial = ++serial, .nItemID = 1001, .nCount = 1};
    press();
    EXPECT_EQ(toast(), "Your bag is full.");
    // The service's record was not touched, so copying it undoes the filling.
    user.ItemData = player.record.ItemData;

    player.dungeon(valley).nClearTime = 10;
    player.send(_PACKET_BROADCAST_DUNGEON_INFO{.DungeonData = player.record.DungeonData});
    run(1);
    press();
    EXPECT_EQ(toast(), "You cannot gather any more today.");
    const int32_t before = owned();
    own->_navmove->Warp(own->entityGO->worldPosition());
    // Sends the request without the button, which has just refused on the client's side.
    SocketMng::Inst()->PacketManager->Send_ReqPlayerCollect(herbs[0]);
    run(0.5);
    EXPECT_EQ(owned(), before) << "the service enforces the limit, too";
}

TEST_F(GatheringTest, AutoPlayFollowsABeacon)
{
    const Vec3 start = own->entityGO->worldPosition();
    const auto gate = GameObject::create("Collider_1");
    gate->setWorldPosition(start + Vec3(0, 4, 8));
    const auto hasBeacon = [] { return bool(Scenes::findObject("Beacon")); };

    CompTriggerBeacon::CreateBeacon(gate);
    run(2);
    EXPECT_TRUE(hasBeacon());
    EXPECT_LT((own->entityGO->worldPosition() - start).length(), 0.1f)
        << "without auto play, the character waits for the player";
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::AutoPlay);
    ASSERT_TRUE(waitFor([&] { return !hasBeacon(); }, 10));
    EXPECT_GT(own->entityGO->worldPosition().z, start.z + 5);

    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    own->_navmove->Warp(start);
    run(0.3);
    CompTriggerBeacon::CreateBeacon(gate);
    // The destination is 12 ahead and the beacon 8. A character that stopped at the beacon would
    // miss the check for more than 11.
    own->MoveToPos(start + Vec3(0, 0, 12), true);
    ASSERT_TRUE(waitFor([&] { return !hasBeacon(); }, 10));
    run(3);
    EXPECT_GT(own->entityGO->worldPosition().z, start.z + 11) << "a destination behind the beacon is kept";

    CompTriggerBeacon::CreateBeacon(gate);
    // Setting the target has to be enough; no gathering is started.
    own->curaction.target = entities->FindID(herbs[0]);
    run(1.5);
    EXPECT_FALSE(hasBeacon()) << "the beacon remains while the character has a target";
}
