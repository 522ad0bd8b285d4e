/*
 * Moves a thumb over the joystick and measures how far the character walks and where the knob
 * sits. `walks` lets the game run and returns the distance, so it also serves as the waiting time
 * between steps. The thumb's moves add up within a test, and later checks depend on the sum. The
 * last test turns to the automatic play toggle, which reacts differently to a tap and to a long
 * press.
 */
#include "hud/InterMainJoystick.h"
#include "../SampleIds.h"
#include "../world/InZone.h"
#include "core/UserSetting.h"

namespace
{
using enum EntityMyself::CurrentBehaviour;

class InterMainJoystickTest : public InZone
{
protected:
    const Ref<InterMainJoystick> window_ = window<InterMainJoystick>(NGType::MainJoystick);
    const Ref<EntityMyself> own = entities->_MyChar;
    Finger thumb;

    /// Runs the game for `seconds`. Returns the horizontal distance from the character's old position to the new one.
    float walks(double seconds) const
    {
        const Vec3 start = own->entityGO->worldPosition();
        run(seconds);
        const Vec3 way = own->entityGO->worldPosition() - start;
        return std::hypot(way.x, way.z);
    }
    Vec2 knob() const { return Vec2(window_->btnTouch->object()->position()); }
};
} // namespace

TEST_F(InterMainJoystickTest, MovesCharacterWithJoystick)
{
    run(1);
    const Vec2 middle(window_->btnTouch->object()->worldPosition());
    // The dead zone ends somewhere between 3 and 6: this offset of 3 moves nothing, while the next
    // 3 units start the walk.
    thumb.pressAt(middle + Vec2{3, 0});
    EXPECT_LT(walks(0.5), 0.01f) << "dead zone of the joystick";
    thumb.moveBy({3, 0});
    EXPECT_GT(walks(0.5), 0.5f);
    thumb.moveBy({300, 0});
    run(0.1);
    // The thumb is now 306 units from the middle, but the knob stops at the edge of its area.
    EXPECT_NEAR(knob().x, window_->nRadiusArea, 0.01f);
    EXPECT_NEAR(knob().y, 0, 0.01f);

    // Touches of a second finger do not affect the joystick.
    Finger other(1);
    other.pressAt({0, 200});
    other.moveBy({-100, 0});
    run(0.2);
    EXPECT_GT(knob().x, 0);
    other.release();
    other.pressAt(Vec2(window_->btnTouch->object()->worldPosition()));
    run(0.2);
    other.release();
    run(0.2);
    EXPECT_GT(knob().x, 0) << "first finger still holds the joystick";
    EXPECT_GT(walks(0.5), 0.5f);

    GameData::Inst()->isMyCharZoneEntering = true;
    // The offset becomes 306 - 400 = -94, left of the middle. The knob follows only when the flag
    // is cleared, and then without another move of the thumb.
    thumb.moveBy({-400, 0});
    run(0.2);
    EXPECT_GT(knob().x, 0) << "input is ignored during a zone change";
    GameData::Inst()->isMyCharZoneEntering = false;
    run(0.2);
    EXPECT_LT(knob().x, 0);

    thumb.release();
    run(0.3);
    EXPECT_EQ(knob(), Vec2());
    EXPECT_LT(walks(0.5), 0.01f);

    // Hiding the joystick releases it.
    thumb.pressAt(middle + Vec2{50, 0});
    EXPECT_GT(walks(0.3), 0.1f);
    window_->object()->setActive(false);
    // The thumb goes up while the joystick is hidden. The character must not walk on once it is
    // shown again.
    thumb.release();
    run(0.3);
    window_->object()->setActive(true);
    EXPECT_LT(walks(0.5), 0.01f);
    EXPECT_EQ(knob(), Vec2());
}

TEST_F(InterMainJoystickTest, ReleasesJoystickOnZoneChange)
{
    own->Warp({100, 0, 182});
    run(1);
    // Undoes the camera's turn about the vertical axis, so that a push towards world north can be
    // given in screen directions. With a turn of 0 the offset stays (0, 60).
    const Quat toScreen = Quat::euler({0, -Camera::main()->object()->worldRotation().toEuler().y, 0});
    const Vec3 north = toScreen * Vec3(0, 0, 60);
    thumb.pressAt(Vec2(window_->btnTouch->object()->worldPosition()) + Vec2(north.x, north.z));
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
    run(1);
    // The thumb is still down here. Standing still shows that the zone change itself let go of the
    // joystick.
    EXPECT_LT(walks(1), 0.01f);
    thumb.release();

    // The automatic play toggle works after the zone change.
    own->Warp({70, 0, 60});
    run(0.5);
    tap(window_->toggleAuto);
    EXPECT_TRUE(waitFor([&] { return service.last<_PACKET_REQUEST_PLAYER_ATTACK>() != nullptr; }, 20));
}

TEST_F(InterMainJoystickTest, TogglesAutoPlayAndSetsItsRange)
{
    run(1);
    tap(window_->toggleAuto);
    EXPECT_EQ(own->_currentBehaviour(), AutoPlay);
    tap(window_->toggleAuto);
    EXPECT_EQ(own->_currentBehaviour(), Normal);
    own->SetCurrentBehaviour(GuildQuest);
    // Puts the toggle on without running its handler, so the tap switches it off while the
    // behaviour is still `GuildQuest`. Switching off may end automatic play but no other
    // behaviour.
    window_->toggleAuto->setWithoutNotice(true);
    tap(window_->toggleAuto);
    EXPECT_FALSE(window_->GetAuto());
    EXPECT_EQ(own->_currentBehaviour(), GuildQuest) << "guild quest continues";
    own->SetCurrentBehaviour(Normal);

    // Holding the toggle opens the range setting.
    thumb.press(window_->toggleAuto->object());
    run(0.7);
    thumb.release();
    run(0.2);
    const auto range = window_->uiAutoAttackRange;
    ASSERT_TRUE(range->object()->isActive());
    EXPECT_FALSE(window_->GetAuto()) << "a long press does not toggle";
    EXPECT_EQ(range->label->text(), "20m");
    range->slider->setValue(0);
    EXPECT_EQ(range->label->text(), "1m");
    // The slider snaps to steps: 0.51 becomes 0.5, which belongs to the 15 m shown.
    range->slider->setValue(0.51f);
    EXPECT_EQ(range->label->text(), "15m");
    EXPECT_FLOAT_EQ(range->slider->value(), 0.5f);
    tap(range->toggle);
    tap(range->btnClose);
    EXPECT_FALSE(range->object()->isActive());
    // Wipes the settings in memory before loading, so 15 and `false` can come only from what was
    // stored.
    GameData::userSetting = {};
    GameData::LoadUserSetting();
    EXPECT_EQ(GameData::userSetting.autoAttackRange, 15);
    EXPECT_FALSE(GameData::userSetting.autoAttackReturn);
}
