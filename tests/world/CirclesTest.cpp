/*
 * Tests how the client behaves while a boss telegraphs an attack: where the character waits, what
 * makes it move again, which clicks open windows, and what the defeat window concludes from the
 * damage. The fixture searches for free ground and puts two bosses three metres behind the
 * character. The tests then play the service's part, with `draws` for a cast and `strikes` for the
 * blow that ends it. Movement is judged by distances, either from the bosses' first position with
 * `away` or from a place remembered before the event.
 */
#include "core/LayerManager.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/ui/TouchInput.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterRevive.h"
#include "InZone.h"
#include "net/protocol/packets/World.h"
#include "StepOut.h"
#include "world/EntityNpc.h"
#include "world/NavMove.h"

namespace
{
using enum EntityMyself::CurrentBehaviour;
constexpr int32_t frostfur = 3005;
// skill ids: a circle with a radius of 6 metres, and a quarter circle of 12 metres. Both are cast for 3 seconds.
constexpr int32_t earthshaker = 9001006, charge = 9001007;

/// Fixture for telegraphed attacks by two bosses at one position. The service does not know the bosses, and the test sends
/// their attacks.
class CirclesTest : public InZone
{
protected:
    static constexpr int32_t boss = 1'000'000, friendOfHis = boss + 1, stunned = 1;
    const Ref<EntityMyself> own = entities->_MyChar;
    Vec3 start, way; // position of the character, and the direction from the bosses to free ground

    CirclesTest()
    {
        // Potions drunk automatically would restore health points and disturb the damage that the
        // tests deal.
        GameData::userSetting.autoPotionHPValue = GameData::userSetting.autoPotionMPValue = 0;
        start = place();
        // Sets `way` as a side effect. It samples the line at each metre, from 3 behind the start,
        // where the bosses will stand, to 6 ahead. A direction fails as soon as the nearest
        // navigable point is missing or lies more than 0.1 metres aside.
        const auto isFree = [&](float angle) {
            way = {std::sin(angle), 0, std::cos(angle)};
            for (float far = -3; far < 7; ++far)
                if (const auto ground = Navigation::nearest(start + way * far, 1);
                    !ground || std::hypot(ground->x - start.x - way.x * far, ground->z - start.z - way.z * far) > 0.1f)
                    return false;
            return true;
        };
        // The condition does the work, so the body is empty. The search stops at the first free
        // direction, which `isFree` has left in `way`.
        for (float angle = 0; angle < 6 && !isFree(angle); angle += 0.3f) {
        }
        for (const int32_t id : {boss, friendOfHis}) {
            entities->InsertNPC(id, frostfur);
            // The wait has to come first, as the next lines use the result of FindID directly.
            EXPECT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(id)); }));
            entities->FindID(id)->SetPos(start - way * 3, {}, true);
            entities->FindID(id)->SetVisible(true);
        }
        run(0.5);
    }

    Vec3 place() const { return own->entityGO->worldPosition(); }
    // Measures from the first position of the bosses, even after a test has moved one of them. At
    // the start it returns 3.
    float away() const { return (place() - (start - way * 3)).length(); }
    void draws(int32_t id, int32_t spell = earthshaker)
    {
        player.send(
            _PACKET_BROADCAST_CREATURE_CASTING{.nAttackID = id, .nTargetID = player.sequence, .nSkillID = spell});
        run(0.1);
    }
    /// Lands an attack of creature `id`. The player loses `lost` health points. With 0, the attack misses.
    void strikes(int32_t id, int32_t lost = 0)
    {
        _PACKET_BROADCAST_HIT hit{.nAttackerID = id};
        // The loss is applied before the points go into the packet, so that the client hears the
        // health after the hit. It stops at 0 if `lost` is more than what is left.
        player.point(ePOINT::HP) = std::max(0, player.point(ePOINT::HP) - lost);
        // A miss is still sent, only without a victim. The tests use this to end a telegraph
        // without hurting the player.
        if (lost)
            hit.Victim[0] = {.nTargetID = player.sequence,
                             .eJudge = eJUDGE::JUDGE_SUCCESS,
                             .eDamage = eDAMAGE::DAMAGE_HP,
                             .nDamage = lost,
                             .nPoint = player.record.nPoint};
        player.send(hit);
        run(0.1);
    }
    /// Pushes the joystick until `isThere`, and releases it.
    static void pushes(Vec3 direction, const std::function<bool()>& isThere)
    {
        constexpr float thumb = 70;
        Finger finger;
        finger.pressAt(
            Vec2(window<InterMainJoystick>(NGType::MainJoystick)->btnTouch->object()->parent()->worldPosition()));
        // The joystick works relative to the camera. Turning the world direction back by the
        // camera's yaw makes the character run along `direction`, however the camera stands.
        const Vec3 push =
            Quat::euler({0, -Camera::main()->object()->worldRotation().toEuler().y, 0}) * direction * thumb;
        finger.moveBy({push.x, push.z});
        // ASSERT_TRUE returns from this function alone, which therefore has to be void. The
        // calling test continues after a failure.
        ASSERT_TRUE(waitFor(isThere, 3));
        finger.release();
    }
    void runsOut() const
    {
        // The circle has a radius of 6 metres, so he stops just outside it, a little more than 3
        // metres from the start.
        pushes(way, [this] { return away() > 6.2f; });
    }
    /// Returns a reachable point on the ground that the player can tap, outside the circle of the bosses' attack.
    Vec3 groundOutside() const
    {
        const auto camera = Camera::main();
        // Goes around the bosses at 9 metres, 3 beyond the edge of the circle. The first point is
        // taken that is navigable, on the screen, not under a widget, and not behind an entity
        // which would catch the tap.
        for (float angle = 0; angle < 6.3f; angle += 0.1f) {
            const Vec3 there = start - way * 3 + Vec3(std::sin(angle), 0, std::cos(angle)) * 9;
            const auto ground = Navigation::nearest(there, 1);
            const auto pixel = ground ? camera->toScreen(*ground) : std::nullopt;
            const auto isWithin = [](float value, int size) { return value > 0 && value < static_cast<float>(size); };
            if (pixel && isWithin(pixel->x, Screen::width()) && isWithin(pixel->y, Screen::height()) &&
                !Touch::objectAt(*pixel) && !Physics::ray(camera->ray(*pixel), 100, LayerManager::EntityMask))
                return *ground;
        }
        throw std::runtime_error("He stands before all of it.");
    }
    static void press(const Ref<GameObject>& button) { Finger(1).tap(button); }
};
} // namespace

// In each case automatic play is on and the player has steered the character out of the circle.
// After the event, a shift of more than 0.3 metres within 0.8 seconds counts as moving on.
TEST_F(CirclesTest, CharacterStaysOutOfATelegraphUntilTheAttackLands)
{
    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    const struct
    {
        const char* what;
        // True if the character is expected to leave its place after the event.
        bool goes;
        std::function<void()> happens;
    } cases[] = {
        {"nothing happens", false, [] {}},
        {"somebody else strikes him", false, [&] { strikes(friendOfHis, 1); }},
        {"he drinks", false, [&] { press(slots->potionItem[0]->object()); }},
        {"the blow has landed, but another one is still to come", false,
         [&] {
             // Both bosses stand at one position, so this second circle covers the same ground.
             // The blow of the first boss must not lift the ban while the second one still casts.
             draws(friendOfHis);
             strikes(boss);
         }},
        {"the blow has landed", true, [&] { strikes(boss); }},
        {"a stun breaks the spell", true,
         [&] {
             player.send(_PACKET_BROADCAST_ADD_AURA{.nSequenceID = boss, .AuraData = {.nAuraID = stunned}});
             run(0.1);
         }},
        {"he touches the attack", true, [&] { press(slots->object()->find("attack")); }},
        {"he touches a skill", true, [&] { press(slots->skillItem[0]->object()); }},
        {"he touches the boss", true,
         [&] { touch(entities->FindID(boss)->entityGO->worldPosition() + Vec3(0, 1, 0)); }},
        {"he touches the ground", true, [&] { touch(groundOutside()); }},
    };
    for (const auto& [what, goes, happens] : cases) {
        own->_navmove->Warp(start);
        // Automatic play is interrupted between the cases, so that each one starts at the same
        // place and without a leftover movement.
        own->SetCurrentBehaviour(Normal);
        run(0.2);
        own->SetCurrentBehaviour(AutoPlay);
        draws(boss);
        runsOut();
        const Vec3 before = place();
        happens();
        run(0.8);
        EXPECT_EQ((place() - before).length() > 0.3f, goes) << what;
        // Ends whatever telegraph the case has left open, since it would hold the character back
        // in the next case, too.
        for (const int32_t id : {boss, friendOfHis}) strikes(id);
        run(1);
    }
    // The player leaves the circle by a tap on the ground.
    own->_navmove->Warp(start);
    run(1); // until the camera has followed
    draws(boss);
    touch(groundOutside());
    EXPECT_TRUE(own->isUserInputMove());
    // The blow of the other boss must not interrupt the walk. He has to pass 8 metres on the way
    // to a point at about 9, so stopping at the edge of the circle would not be enough.
    strikes(friendOfHis, 1);
    run(1.5);
    EXPECT_GT(away(), 8);
    // This boss has not struck since it began to cast, so its death has to end the telegraph.
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = player.sequence, .nDeadID = boss});
    run(0.3);
    EXPECT_FALSE(own->StaysOutOfTelegraph()) << "the attack of a dead boss is cancelled";

    // The player has left a quarter circle sideways.
    own->_navmove->Warp(start);
    own->SetCurrentBehaviour(Normal);
    run(0.2);
    own->SetCurrentBehaviour(AutoPlay);
    draws(friendOfHis, charge);
    // A direction at a right angle to `way`. After 6 metres along it he is 3 ahead of the bosses
    // and 6 beside them. That is about 6.7 metres away and within the radius of 12, but at 63
    // degrees from `way`, while a quarter circle reaches 45 to each side.
    const Vec3 aside = cross({0, 1, 0}, way);
    pushes(aside, [&] { return dot(place() - start, aside) > 6; });
    const Vec3 beside = place();
    run(0.8);
    EXPECT_LT((place() - beside).length(), 0.3f);
    strikes(friendOfHis);
    run(0.8);
    EXPECT_GT((place() - beside).length(), 0.3f);
}

// The key stays down for the whole test. Attacking has to pause while the telegraph is open, and
// to resume after the blow without a new press.
TEST_F(CirclesTest, HeldAttackKeyWaitsOutsideATelegraph)
{
    constexpr int space = 44;
    TouchInput::key(' ', true, space);
    ASSERT_TRUE(waitFor([this] { return own->processAttack(); }, 5));
    draws(boss);
    touch(groundOutside());
    run(2.5);
    EXPECT_GT(away(), 8);
    strikes(boss);
    EXPECT_TRUE(waitFor([this] { return own->processAttack(); }, 5));
    TouchInput::key(' ', false, space);
}

/// Given: the player has moved the character to an enemy, and automatic play attacks it. A distant boss telegraphs an attack.
TEST_F(CirclesTest, DistantTelegraphDoesNotStopTheFight)
{
    // The bosses are now 15 metres apart. He fights the near one, more than 7 metres from the edge
    // of the other one's circle.
    entities->FindID(boss)->SetPos(start + way * 12, {}, true);
    own->SetCurrentBehaviour(AutoPlay);
    run(0.3);
    pushes(way * -1, [&] { return away() < 1.9f; });
    run(2);
    draws(boss);
    const Vec3 before = place();
    // The number grows with his attacks, so it shows that he fights on, which his position alone
    // could not.
    const int32_t blows = own->attackSerialID;
    run(3);
    EXPECT_GE(own->attackSerialID, blows + 2);

    strikes(boss);
    draws(boss);
    // Now the near enemy dies while the distant circle is open. He should stay where he fought
    // instead of running towards the other boss.
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = player.sequence, .nDeadID = friendOfHis});
    run(2);
    EXPECT_LT((place() - before).length(), 0.3f) << "no other enemy is in reach";
}

TEST_F(CirclesTest, DefeatWindowSuggestsUpgradesUnlessTelegraphsKilled)
{
    Time::advance(400); // the player has played for a while
    run(10);
    const auto falls = [&] {
        // The service has no part in these hits, so the test announces the death itself.
        player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = boss, .nDeadID = player.sequence});
        ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::Revive); }, 5));
    };
    const auto isWayShown = [] { return window<InterRevive>(NGType::Revive)->_btnStronger->object()->isActive(); };
    const auto most = player.point(ePOINT::HP);

    // One boss attacks while the other one casts.
    draws(boss);
    // With 1000 points, this hit takes 250. The telegraphed blow takes the remaining 750.
    strikes(friendOfHis, most / 4);
    run(3);
    strikes(boss, most);
    falls();
    EXPECT_FALSE(isWayShown()) << "the telegraphed attack has dealt most damage";
    const auto getsUp = [&] {
        Pilot::press("InterRevive._btnRevive");
        ASSERT_TRUE(waitFor([&] { return player.isAlive() && !own->_bIsDead; }, 5));
    };
    getsUp();

    // Potions restore the early damage long before the last attack.
    for (int i = 0; i < 3; ++i) {
        // Together these hits deal one and a half times the full health, more than the telegraphed
        // attack. They would decide the result if restored damage counted.
        strikes(friendOfHis, most / 2);
        player.recover();
        run(0.5);
    }
    draws(boss);
    run(3);
    // Leaves 7 points. The final hit names the full health as its damage, but can take only what
    // is left by then.
    strikes(boss, most - 7);
    run(40);
    strikes(friendOfHis, most);
    falls();
    EXPECT_FALSE(isWayShown()) << "restored damage does not count";
    getsUp();

    draws(boss);
    run(3);
    strikes(boss, most / 4);
    // The first blow has ended the telegraph, so this one is an ordinary hit. Of 1000 points, 250
    // fall to the telegraphed attack, and 250 and 500 to the others.
    strikes(boss, most / 4);
    strikes(friendOfHis, most);
    falls();
    ASSERT_TRUE(isWayShown()) << "the telegraphed attack has dealt the least damage";
    const auto windows = NGUIManager::instance();
    service.lag = 0.3;
    for (const char* const bag : {"is sorted first", "has just been sorted"}) {
        SCOPED_TRACE(bag);
        Pilot::press("InterRevive._btnStronger");
        run(2);
        EXPECT_FALSE(windows->IsLoadedActive(NGType::Revive));
        EXPECT_TRUE(windows->IsFullMode());
        windows->CloseLastUI();
        run(0.5);
        EXPECT_TRUE(windows->IsLoadedActive(NGType::Revive)) << "the character is still dead";
    }
}

TEST_F(CirclesTest, ClickToEscapeATelegraphOpensNoWindow)
{
    const auto bag = window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::Inven]->object();
    // Reports whether the tap opened the bag, and closes it again, so that the next call starts
    // without the window.
    const auto opensWith = [&](int finger) {
        Finger(finger).tap(bag);
        run(1);
        const bool isOpen = NGUIManager::instance()->IsLoadedActive(NGType::Inventory);
        if (isOpen) window<NGUIBehaviour>(NGType::Inventory)->OnClose(false);
        run(1);
        return isOpen;
    };
    draws(boss);
    EXPECT_TRUE(opensWith(1)) << "touches are not blocked, as the joystick moves the character";
    strikes(boss);
    draws(boss);
    EXPECT_FALSE(opensWith(Touch::mouse));
    own->_navmove->Warp(start);
    strikes(boss);
    EXPECT_FALSE(opensWith(Touch::mouse)) << "blocked for a moment after the attack, too";
    // The previous call has run for two seconds, which is longer than the block lasts after the
    // attack.
    EXPECT_TRUE(opensWith(Touch::mouse));
}
