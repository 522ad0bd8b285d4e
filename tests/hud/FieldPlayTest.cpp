/*
 * Plays scenes on the field by touch: a fight with death and revival, a visit to an NPC, and
 * automatic play. The left finger stays on the joystick while `steer` shifts it, and the right one
 * taps buttons through `press`, which also lets half a second pass. Results are read from the
 * client (`own` and the windows) and from the service's `player` record. Steps build on each
 * other, so the pet has to be out before the character dies for its return to mean anything.
 */
#include "../world/InZone.h"
#include "engine/Navigation.h"
#include "features/quests/QuestManager.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "server/world/Zone.h"
#include "ui/InterItemPower.h"
#include "ui/TempMessage.h"
#include "world/EntityPet.h"
#include "world/overhead/UIEntityText.h"

namespace
{
/// Fixture for playing with two thumbs: `left` holds the joystick, `right` taps the buttons.
class FieldPlayTest : public InZone
{
protected:
    static constexpr int32_t wildBoar = 3001, elder = 2001;

    const Ref<EntityMyself> own = entities->_MyChar;
    const Ref<InterMainQuickSlot> slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    Finger left{0}, right{1};
    Vec2 push_; // current offset of the joystick

    FieldPlayTest()
    {
        GameData::userSetting.autoPotionHPValue = 0;
        Screen::setSize(2400, 1080);
        run(0.5);
    }

    Ref<Entity> boar() const { return entities->FindTblID(wildBoar); }
    /// Pushes the joystick towards the world position `to`.
    void steer(Vec3 to)
    {
        constexpr float reach = 60;
        // The inverse camera rotation turns the world direction into one seen from the camera,
        // whose x and z become the push. It is scaled to a length of 60: x = 3, z = 4 has length
        // 5, so the factor 12 gives (36, 48). `to` must not be the character's own place, since
        // the length is a divisor.
        const Vec3 way = Camera::main()->object()->worldRotation().inverse() * (to - own->entityGO->worldPosition());
        const Vec2 push = Vec2{way.x, way.z} * (reach / std::hypot(way.x, way.z));
        // The finger moves by offsets, so only the change since the last push is sent: from (60,
        // 0) to (0, 60) it is (-60, 60). This needs a finger that went down at the joystick's
        // middle, where `push_` is zero.
        left.moveBy(push - push_);
        push_ = push;
    }
    void press(const Ref<GameObject>& button)
    {
        right.tap(button);
        run(0.5);
    }
    Ref<GameObject> attack() const { return slots->object()->find("attack"); }
};
} // namespace

TEST_F(FieldPlayTest, PlaysFightDeathAndRevivalWithTwoThumbs)
{
    left.pressAt(Vec2(window<InterMainJoystick>(NGType::MainJoystick)->btnTouch->object()->worldPosition()));
    // The condition also steers, so the path and the push are worked out again at each check while
    // the character walks.
    ASSERT_TRUE(waitFor([&] {
        const auto prey = boar();
        if (!prey) return false;
        const auto way = Navigation::path(own->entityGO->worldPosition(), prey->entityGO->worldPosition()).corners;
        // The second corner is the next point to walk to. Without one the character heads straight
        // for the prey.
        steer(way.size() > 1 ? way[1] : prey->entityGO->worldPosition());
        return own->distanceCheck(prey->entityGO->worldPosition(), 5);
    }));
    press(attack());
    EXPECT_TRUE(own->_BattleMode()) << "weapon is drawn";
    left.release();
    press(attack());
    press(slots->skillItem[0]->object());
    EXPECT_TRUE(waitFor([&] { return player.record.llExp > 0; })) << "kill gives experience";
    EXPECT_TRUE(slots->skillItem[0]->IsCoolTime());

    // The service's health and the client's copy are lowered together, so both sides count the
    // potion's gain from 50.
    player.point(ePOINT::HP) = own->curHp = 50;
    press(slots->potionItem[0]->object());
    EXPECT_GT(own->curHp, 50);
    press(slots->summonItem->object()->parent());
    EXPECT_TRUE(waitFor([&] { return own->_pet != nullptr; }));
    run(1); // time to see the pet's power gain

    player.point(ePOINT::HP) = 0;
    // The client's own health is left alone here. It learns of the death from this broadcast, as
    // it would in a real fight.
    service.zone(player.record.Pos.nZone)
        .send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = boar()->_ID, .nDeadID = player.sequence});
    const auto isAsked = [] { return NGUIManager::instance()->IsLoadedActive(NGType::Revive); };
    ASSERT_TRUE(waitFor(isAsked));
    const Vec2 button(window<InterRevive>(NGType::Revive)->_btnRevive->object()->worldPosition());
    // No time runs between the two taps, so the second comes before the game can react to the
    // first. `button` was read beforehand, which lets the second tap land on the same spot even if
    // the window has gone.
    const auto tapTwice = [&] {
        for (int taps = 0; taps < 2; ++taps) {
            right.pressAt(button);
            right.release();
        }
        run(0.5);
    };
    // The half second at the end of this call also carries the window past its first moments, so
    // the next pair of taps counts.
    tapTwice();
    EXPECT_FALSE(player.isAlive()) << "taps right after the window opens are ignored";
    tapTwice();
    ASSERT_TRUE(waitFor([&] { return player.isAlive() && !own->_bIsDead; }));
    run(1);
    EXPECT_FALSE(isAsked()) << "a second tap does not open the window again";
    EXPECT_TRUE(waitFor([&] { return own->_pet != nullptr; })) << "pet is summoned again";
    run(1.3);
    EXPECT_FALSE(window<InterItemPower>(NGType::ItemPower)->powerValue->object()->isActive())
        << "revival is no power gain";
    press(slots->ridingItem->object()->parent());
    EXPECT_TRUE(waitFor([&] { return own->_ride != nullptr; }));
}

TEST_F(FieldPlayTest, TouchingNpcOpensQuestOrWindow)
{
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(elder)); }));
    const Ref<Entity> lin = entities->GetEntityFromNPC_ID(elder);
    const auto opens = [](NGType type) {
        return waitFor([type] { return NGUIManager::instance()->IsLoadedActive(type); }, 20);
    };
    const Vec3 start = own->entityGO->worldPosition();
    touch(lin->entityGO->worldPosition() + Vec3(0, 0.8f, 0));
    EXPECT_TRUE(opens(NGType::NpcTalk)) << "NPC offers a quest";
    EXPECT_TRUE(own->distanceCheck(lin->entityGO->worldPosition(), 3)) << "character walks to the NPC";
    NGUIManager::instance()->CloseLastUI();
    NGUIManager::instance()->CloseLastUI();

    // With the quests cleared, the same touch from the same starting place leads to a speech
    // balloon and the quest window instead of the talk window.
    QuestManager::instance()->QuestClear();
    entities->HideExclamation();
    own->Warp(start);
    run(2);
    touch(lin->entityGO->worldPosition() + Vec3(0, 0.8f, 0));
    EXPECT_TRUE(waitFor([&] { return lin->entityText->balloonText->object()->isActive(); }, 20));
    EXPECT_TRUE(opens(NGType::Quest));
}

TEST_F(FieldPlayTest, AutoPlayReportsMissingEnemies)
{
    // Each call flips automatic play, so it has to be off beforehand. That is why the toggle is
    // pressed once more between the two calls.
    const auto tells = [] {
        Pilot::press("InterMainJoystick.toggleAuto");
        run(0.5);
        const auto labels = window<TempMessage>(NGType::TempMessage)->object()->getAllBelow<Label>();
        return std::ranges::count(labels, "There is nobody near you to fight.",
                                  [](const auto& l) { return l->text(); });
    };
    EXPECT_EQ(tells(), 1) << "no monster in range";
    Pilot::press("InterMainJoystick.toggleAuto");
    // A message left over from the first call would be counted again by the last check, so time
    // passes first.
    run(10);
    ASSERT_TRUE(boar());
    own->MoveToPos(boar()->entityGO->worldPosition(), false);
    ASSERT_TRUE(waitFor([&] { return own->distanceCheck(boar()->entityGO->worldPosition(), 10); }, 30));
    EXPECT_EQ(tells(), 0);
}
