/*
 * Checks that the client's entities and scene objects stay in step with the service when players
 * and creatures appear, change their ids, or vanish while their models still load. The tests
 * provoke such moments with a second client, scripted answers or hand-sent packets, then wait for
 * a condition or run for a fixed time. They compare two views: the entity list, asked by id, and
 * the number of scene objects with a given name. The second view exposes models that no entity
 * owns any more, and doubled ones.
 */
#include "world/EntityMgr.h"
#include "../SampleIds.h"
#include "engine/Scene.h"
#include "features/arena/ArenaManager.h"
#include "frontend/CharacterSelect.h"
#include "InZone.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "server/world/Zone.h"
#include "world/PlayerBuildChar.h"

namespace
{
class EntityMgrTest : public InZone
{
protected:
    PlainClient client{service};

    /// Counts the scene objects of this name.
    static int figures(const std::string& name)
    {
        int count = 0;
        // A std::function rather than auto, because the lambda calls itself for the children.
        const std::function<void(const Ref<GameObject>&)> look = [&](const Ref<GameObject>& object) {
            count += object->name == name;
            for (const auto& child : object->children()) look(child);
        };
        // Searches all scenes, so that a figure left behind in another scene than the current one
        // is counted too.
        for (const auto& scene : Scenes::all())
            for (const auto& root : scene->roots()) look(root);
        return count;
    }
};
} // namespace

TEST_F(EntityMgrTest, OtherPlayersAppearMoveAndDisappear)
{
    const Vec3 place = entities->_MyChar->entityGO->worldPosition();
    EXPECT_NEAR(place.x, player.record.Pos.vPos.x, 0.5);
    EXPECT_NEAR(place.z, player.record.Pos.vPos.z, 0.5);

    service.script<_PACKET_REQUEST_PC_INFO>(server::twice());
    const server::Player& mei = client.enter("Mei");
    // The named object exists before the entity can be found. The move below has to fall into this
    // gap, which the next assertion confirms.
    ASSERT_TRUE(waitFor([&] { return figures("Mei") == 1; }));
    ASSERT_FALSE(figureOf(mei)) << "the model has loaded at once";
    const _VECTOR3 goal{place.x + 3, place.y, place.z};
    client.send(_PACKET_REQUEST_PLAYER_MOVE{
        .Move = {.nZone = 101, .eMoveType = eMOVETYPE::MOVETYPE_RUN, .vFrom = mei.record.Pos.vPos, .vTo = goal}});
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->isDressed(); }));
    // Gives the figure time to cover the 3 metres; it may stop up to half a metre from the goal.
    run(3);
    EXPECT_TRUE(figureOf(mei)->distanceCheck({goal.x, goal.y, goal.z}, 0.5f)) << "movement during loading is lost";
    EXPECT_EQ(figures("Mei"), 1);
    client.send(_PACKET_REQUEST_LOGOUT());
    ASSERT_TRUE(waitFor([&] { return !figureOf(mei); }));
    run(0.1);
    EXPECT_EQ(figures("Mei"), 0);
}

TEST_F(EntityMgrTest, PlayersThatLeaveWhileLoadingLeaveNoModel)
{
    const std::pair<const char*, std::function<void(PlainClient&)>> ways[] = {
        {"they log out", [](PlainClient& other) { other.send(_PACKET_REQUEST_LOGOUT()); }},
        {"all lines are lost", [&](PlainClient&) { service.dropConnections(); }},
        {"the own character leaves", [](PlainClient&) { Pilot::goTo(forest); }},
    };
    int number = 0;
    for (const auto& [way, leave] : ways) {
        SCOPED_TRACE(way);
        PlainClient other(service);
        // A new name for each way, Mei1 to Mei3, keeps a model left over from one way out of the
        // count of the next.
        const std::string name = "Mei" + std::to_string(++number);
        const server::Player& mei = other.enter(name);
        ASSERT_TRUE(waitFor([&] { return figures(name) == 1; }));
        ASSERT_FALSE(figureOf(mei)) << "the model has loaded at once";
        leave(other);
        // Lets the departure begin; otherwise the wait below could succeed at once with the state
        // from before it.
        run(0.1);
        ASSERT_TRUE(waitFor([&] { return hasArrived() && !GameData::Inst()->isZoneChanging; }));
        // Long enough for a load that was not cancelled to finish and leave its model behind.
        run(3);
        EXPECT_EQ(figures(name), 0);
    }
}

TEST_F(EntityMgrTest, CreatureThatDiesBeforeLoadingLeavesNoModel)
{
    constexpr int32_t id = 1'000'000;
    const server::Creature& known = player.zone().creatures.begin()->second;
    // A creature of the zone lends its complete description; just the id is replaced, so the
    // client can build a real model from it.
    _PACKET_RESPONSE_NPC_INFO reply{.nReturnCode = 1, .CreatureNPC = player.zone().describe(known)};
    reply.CreatureNPC.nSequenceID = id;
    run(5); // until all other creatures are loaded
    // Keeps the service from answering, so that the test decides when the description arrives.
    service.script<_PACKET_REQUEST_NPC_INFO>(server::silent());
    player.send(_PACKET_BROADCAST_CREATURE_ADD{
        .eCreatureType = Vantor::Enum::eCREATURETYPE::CREATURE_NPC, .nSequenceID = id, .Move = reply.CreatureNPC.Move});
    ASSERT_TRUE(waitFor([&] {
        const auto asked = service.last<_PACKET_REQUEST_NPC_INFO>();
        return asked && asked->nSequenceID == id;
    }));
    // The death follows the description directly, so it reaches the client while the model loads.
    // The first check below confirms that loading was still under way.
    player.send(reply);
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nDeadID = id});
    run(0.1);
    EXPECT_TRUE(entities->FindComing(id));
    run(5);
    EXPECT_FALSE(entities->FindComing(id));
}

/// Given: the appearance of the nearest player is updated constantly.
TEST_F(EntityMgrTest, ConstantlyChangingPlayerDoesNotBlockOthers)
{
    const Vec3 here = entities->_MyChar->entityGO->worldPosition();
    const auto place = [&](PlainClient& other, const std::string& name, float aside) -> server::Player& {
        server::Player& player = other.enter(name);
        // The position is changed after the logout, so that the player starts there when joining
        // again.
        other.send(_PACKET_REQUEST_LOGOUT());
        player.record.Pos.vPos = {here.x + aside, here.y, here.z};
        return player;
    };
    PlainClient friends(service);
    place(client, "Restless", 1);
    const server::Player& mei = place(friends, "Mei", 5);
    run(5); // until all other creatures are loaded
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = 101});
    friends.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = 101});
    // Tries for at most 60 * 0.05 = 3 seconds, and stops as soon as Mei is loading, before she
    // could leave that state again.
    for (int i = 0; i < 60 && !entities->FindComing(mei.sequence); ++i) {
        client.send(_PACKET_REQUEST_COSTUME_HIDE());
        run(0.05);
    }
    EXPECT_TRUE(entities->FindComing(mei.sequence));
}

TEST_F(EntityMgrTest, ReconnectedCharacterKeepsItsModelUnderItsNewId)
{
    const auto own = entities->_MyChar;
    const int32_t id = own->_ID;
    service.dropConnections();
    ASSERT_TRUE(waitFor([&] { return player.isInZone && own->_ID != id; }));
    run(2);
    EXPECT_EQ(own->_ID, player.sequence);
    // The same entity must be found under the new id, not a second one built for it.
    EXPECT_EQ(entities->FindID(player.sequence), own);
    EXPECT_EQ(figures("Lin"), 1);
}

TEST_F(EntityMgrTest, CharacterSelectionAndReturnKeepTheZoneConsistent)
{
    const std::string start = "InterCharacterSelect.viewselectchar.btnStart";
    const server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));
    for (int times = 0; times < 2; ++times) {
        returnToCharacters();
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(Pilot::find(start)); }));
        run(2);
        EXPECT_FALSE(entities->_MyChar);
        EXPECT_EQ(figures("Mei"), 0);
        EXPECT_FALSE(SceneChanger::Inst()->allDoneAfterLoading) << "a tutorial waits for this callback";
        player.point(ePOINT::HP) = 0; // also with a dead character
        // Uses up ids in the first round until the next ones would fall into the arena's reserved
        // range. The second round skips this, as the loop's first condition is then false.
        while (times == 0 && service.nextSequence() < ArenaManager::MYID - 1) {
        }
        Pilot::press(start);
        if (times == 1) { // also after a disconnect while the model loads
            // Catches the moment when the own character is loading but not yet set, so that the
            // disconnect hits exactly this state.
            ASSERT_TRUE(waitFor([&] { return entities->FindComing(player.sequence) && !entities->_MyChar; }));
            service.dropConnections();
            run(1);
        }
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        EXPECT_GT(player.sequence, ArenaManager::TARGETID) << "this id is reserved for fighters of the single arena";
        EXPECT_EQ(figures("Lin"), 1);
    }
}
