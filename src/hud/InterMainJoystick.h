#pragma once

#include "hud/UIAutoAttackRange.h"
#include "ui/NGUIBehaviour.h"

class PlayerController;

/// Virtual joystick for moving the character, and the toggle for automatic play.
class InterMainJoystick : public NGUIBehaviour
{
public:
    Ref<Button> btnTouch; // knob; its parent is the centre of the joystick
    Ref<Toggle> toggleAuto;
    Ref<UIAutoAttackRange> uiAutoAttackRange;
    int32_t nRadiusArea = 80; // range of the knob

    // ---- Joystick
    /// Connects the joystick to the PlayerController of the scene.
    void SetPlayerController();
    void OnTouchStart();
    /// Releases the joystick.
    void OnTouchEnd();
    static constexpr int noTouch = -1;
    /// Returns the id of the touch that holds the joystick, or noTouch.
    int HeldBy() const;

    // ---- Automatic play
    void SetAuto(bool on);
    bool GetAuto() const { return toggleAuto->value(); }
    void OnAuto();
    /// Saves whether automatic play is on, for this dungeon or its group. Does nothing in zones without such a setting.
    void OnSaveAutoKey();
    /// Opens the options of automatic play. Called after a long press on its toggle.
    void InvokePopupAutoAttack();

    LAYOUT_FIELDS(btnTouch, toggleAuto, uiAutoAttackRange, nRadiusArea)
    LAYOUT_HANDLERS(On(toggleAuto, OnAuto))

protected:
    void created() override;
    void enabled() override;
    void started() override;
    void updated() override;
    void disabled() override;

private:
    void JoystickUpdate();

    int currentTouchID = noTouch; // touch that holds the knob
    Ref<PlayerController> controller;
};
