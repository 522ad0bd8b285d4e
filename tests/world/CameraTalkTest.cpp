/*
 * Checks the view during a dialogue: both speakers are visible, and characters that stand in the
 * way disappear and come back. The tests place the player around the villager, open the dialogue,
 * run frames until the camera has settled, and then project heads onto the screen. Visibility is
 * judged from the models themselves, by their switch and their transparency. Each opened dialogue
 * ends by closing it or by a change of zone, and afterwards the usual view must be back.
 */
#include "../SampleIds.h"
#include "engine/Animator.h"
#include "engine/Model.h"
#include "engine/render/Renderer.h"
#include "features/quests/InterNpcTalk.h"
#include "hud/InterMainQuickSlot.h"
#include "InZone.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "server/world/Terrain.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"

namespace
{
/// Fixture for dialogues with the villager Old Lin. Another player, Mei, rides a horse.
class CameraTalkTest : public WithMei
{
protected:
    static constexpr int32_t lin = 2001;
    Ref<Entity> speaker;

    CameraTalkTest()
    {
        EXPECT_TRUE(waitFor([this] { return (speaker = entities->GetEntityFromNPC_ID(lin)) && speaker->entityGO; }));
        // Mei summons the horse only when her figure is complete, and the tests start only when
        // the horse is there.
        EXPECT_TRUE(waitFor([this] { return figureOf(mei) && figureOf(mei)->isDressed(); }));
        client.send(_PACKET_REQUEST_PET_SUMMON{.nPetID = horse});
        EXPECT_TRUE(waitFor([this] { return static_cast<bool>(figureOf(mei)->_ride); }));
    }

    // Only x and z of `to` count, as the height comes from the terrain. The 3 seconds give Mei's
    // figure time to arrive on the observing client.
    void sendMei(Vec3 to)
    {
        client.send(_PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = village,
                                                         .eMoveType = eMOVETYPE::MOVETYPE_STOP,
                                                         .vFrom = mei.record.Pos.vPos,
                                                         .vTo = service.terrain->onGround(village, to.x, to.z)}});
        run(3);
    }
    /// Whether the player and, while riding, the horse are invisible.
    static bool isGone(EntityPlayer& player)
    {
        // One model that is switched on and not fully transparent is enough to count as visible.
        // While riding, carrier() is the horse, with the rider below it, so both are covered.
        return std::ranges::none_of(Model::all(), [&](const Model* model) {
            return model->shows && model->look.tint.a > 0 && model->object()->isBelow(player.carrier().entityGO);
        });
    }
    /// Counts the completely transparent models of the player, including those of a horse that the player rides.
    static auto faded(EntityPlayer& player)
    {
        return std::ranges::count_if(player.carrier().entityGO->getAllBelow<Model>(true),
                                     [](const auto& model) { return model->look.tint.a == 0; });
    }
    /// Returns the position of `point` on the screen, which extends from -1 to 1 on both axes.
    static Vec2 seen(Vec3 point)
    {
        // A point without a position on the screen gets a pixel far to the left, so that every
        // check of the limits fails for it.
        const Vec2 pixel = Camera::main()->toScreen(point).value_or(Vec2(-10'000, 0));
        // Pixel 0 becomes -1, the middle 0 and the full width 1.
        return {pixel.x / static_cast<float>(Screen::width()) * 2 - 1,
                pixel.y / static_cast<float>(Screen::height()) * 2 - 1};
    }
};
} // namespace

TEST_F(CameraTalkTest, ShowsBothSpeakersAndHidesPlayersInFrontOfThem)
{
    const Vec3 place = speaker->entityGO->worldPosition();
    const auto talk = ::window<InterNpcTalk>(NGType::NpcTalk);
    const float usualAngle = Camera::main()->angle;
    // Starts from all four sides, as the camera must find a good place for each direction.
    for (const Vec3 from : {Vec3(0, 0, -1.1f), {1.1f, 0, 0}, {0, 0, 1.1f}, {-1.1f, 0, 0}}) {
        own->Warp(place + from);
        // Mei stands behind the player on the same line, about 2 units from the speaker (1.1 *
        // 1.8).
        sendMei(place + from * 1.8f);
        EXPECT_FALSE(isGone(*figureOf(mei)));
        talk->OnOpenTalk({101, 102}, {}, speaker);
        run(1.5);

        // The start of a camera ray serves as the position of the camera. `head` is the height of
        // a face above the ground.
        const Vec3 eye = Camera::main()->ray({}).from, head(0, 1.5f, 0);
        const Vec2 he = seen(speaker->entityGO->worldPosition() + head),
                   she = seen(own->entityGO->worldPosition() + head);
        EXPECT_TRUE(own->bVisible);
        for (const Vec2 face : {he, she}) {
            EXPECT_LT(std::abs(face.x), 0.95f);
            EXPECT_LT(std::abs(face.y), 0.55f) << "hidden by the bars";
        }
        EXPECT_GT(std::abs(he.x - she.x), 0.1f) << "one hides the other";
        // Without the height, only the horizontal direction counts. The limit of 0.45 below lets
        // the speaker turn up to about 63 degrees away from the camera.
        const Vec3 towards = Vec3(eye.x - place.x, 0, eye.z - place.z).normalized();
        EXPECT_GT(dot(speaker->entityGO->worldRotation() * Vec3(0, 0, 1), towards), 0.45f)
            << "the speaker's face is not visible";
        const Vec3 chin(0, 1.35f, 0), hair(0, 1.75f, 0);
        // The screen is 2 units high, so these 0.4 units of the head must fill at least an eighth
        // of it.
        EXPECT_GT(seen(place + hair).y - seen(place + chin).y, 0.25f) << "the speaker's face is small";

        // `-from` points from the listener to the speaker and has a length of 1.1. The limit of
        // 0.9 therefore allows about 35 degrees.
        EXPECT_GT(dot(own->entityGO->worldRotation() * Vec3(0, 0, 1), -from), 0.9f)
            << "the listener does not face the speaker";

        // Mei rides between the speakers and the camera.
        const Vec3 way = eye - place;
        // Half way to the camera. The position depends on the open dialogue, so it is computed in
        // each pass.
        sendMei(place + Vec3(way.x, 0, way.z) * 0.5f);
        EXPECT_TRUE(isGone(*figureOf(mei)));

        talk->OnClose(false);
        run(1.5);
        EXPECT_FALSE(isGone(*figureOf(mei)));
        EXPECT_EQ(Camera::main()->angle, usualAngle);
    }
}

TEST_F(CameraTalkTest, ListenerLowersTheWeaponAndKeepsItsDistance)
{
    const auto talk = ::window<InterNpcTalk>(NGType::NpcTalk);
    const Vec3 place = speaker->entityGO->worldPosition();
    const auto pose = [this] { return own->_animationMgr->_animator->state(); };
    // Measures from the carrier, as the horse and not its rider must keep the distance.
    const auto distance = [&] { return (own->carrier().entityGO->worldPosition() - place).length(); };
    const auto listen = [&] {
        // About 0.4 units from the speaker, which is too close. The dialogue must move the
        // listener out to 1.6 units, or 2.3 on a horse.
        own->Warp(place + Vec3(0.3f, 0, 0.3f));
        run(0.5);
        talk->OnOpenTalk({101, 102}, {}, speaker);
        run(1);
    };
    for (const auto wclass :
         {eCLASS::CLASS_2, eCLASS::CLASS_3, eCLASS::CLASS_4, eCLASS::CLASS_5, eCLASS::CLASS_6, eCLASS::CLASS_1})
    {
        own->_animationMgr->ChangeController(wclass);
        run(0.3);
        // Each class starts with its weapon raised, so "Talk_Wait" below is a real change.
        EXPECT_EQ(pose(), "Armed_Wait");
        listen();
        EXPECT_EQ(pose(), "Talk_Wait") << +wclass;
        EXPECT_NEAR(distance(), 1.6f, 0.2f);
        talk->OnClose(false);
        run(0.5);
    }
    EXPECT_EQ(pose(), "Armed_Wait");
    run(1);
    // The dialogue has moved the listener, and the service must learn of this. Otherwise the two
    // positions would differ after the dialogue.
    EXPECT_LT((Vector3(player.record.Pos.vPos) - own->entityGO->worldPosition()).length(), 0.2f)
        << "the service has another position";

    window<InterMainQuickSlot>(NGType::MainQuickSlot)->ReqPetSummon(horse);
    ASSERT_TRUE(waitFor([this] { return own->_ride != nullptr; }));
    listen();
    EXPECT_NEAR(distance(), 2.3f, 0.2f);
    EXPECT_FALSE(isGone(*own));
}

TEST_F(CameraTalkTest, HidesTheOwnHorseInFrontOfTheSpeaker)
{
    window<InterMainQuickSlot>(NGType::MainQuickSlot)->ReqPetSummon(horse);
    ASSERT_TRUE(waitFor([this] { return own->_ride != nullptr; }));
    const Vec3 place = speaker->entityGO->worldPosition();
    const float usualAngle = Camera::main()->angle;
    // Starts at a distance and rides to the speaker, so that the horse stops where it does in
    // play, and not at a chosen point.
    own->Warp(place + Vec3(7, 0, 0));
    own->MoveToTarget(speaker, EntityPlayer::eActType::_None);
    run(3);
    const auto talk = ::window<InterNpcTalk>(NGType::NpcTalk);
    talk->OnOpenTalk({101, 102}, {}, speaker);
    run(1.5);
    EXPECT_FALSE(isGone(*own)) << "the horse does not hide the speaker here";
    for (const auto& [entity, head] : {std::pair<Entity*, float>{speaker.get(), 1.5f}, {own.get(), 0.8f}}) {
        const Vec2 face =
            seen(entity->entityGO->worldPosition() + Vec3(0, head, 0)); // a rider sits at the height of the saddle
        EXPECT_LT(std::abs(face.x), 0.95f) << head;
        EXPECT_LT(std::abs(face.y), 0.55f) << head << ": hidden by the bars";
    }
    // Some models are transparent even while the player is visible. They must stay so after the
    // player was hidden and shown again, so their number is compared later.
    const auto before = faded(*own);
    EXPECT_GT(before, 0);

    // Needs an open dialogue, as it puts the player half way between the speaker and the present
    // position of the camera.
    const auto standBeforeHim = [&] {
        const Vec3 way = Camera::main()->ray({}).from - place;
        own->Warp(place + Vec3(way.x, 0, way.z) * 0.5f);
        run(1);
    };
    standBeforeHim();
    EXPECT_TRUE(isGone(*own));
    own->SetVisible(true); // as after a change of equipment
    // A request to show the player must not bring the model back while it blocks the view.
    EXPECT_TRUE(isGone(*own));
    talk->OnClose(false);
    run(1);
    EXPECT_FALSE(isGone(*own));
    EXPECT_EQ(faded(*own), before);

    talk->OnOpenTalk({101, 102}, {}, speaker);
    run(1);
    standBeforeHim();
    ASSERT_TRUE(isGone(*own));
    // Leaves the zone without closing the dialogue, so the player and the camera must be restored
    // without OnClose.
    own->ChangeZone(forest, {});
    ASSERT_TRUE(waitFor([this] { return player.record.Pos.nZone == forest && hasArrived(); }));
    run(1);
    // Asks for the character again, as `own` was obtained before the change of zone.
    EXPECT_FALSE(isGone(*entities->_MyChar)) << "still hidden after the interrupted dialogue";
    EXPECT_EQ(Camera::main()->angle, usualAngle);
}
