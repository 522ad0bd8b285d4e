#pragma once

#include "hud/UIAutoAttackRange.h"
#include "ui/NGUIBehaviour.h"

class PlayerController;

/// The stick that moves the character, and the toggle with which it plays by itself.
class InterMainJoystick : public NGUIBehaviour
{
public:
    Ref<Button> btnTouch; // the knob; the middle of the stick is where its parent is
    Ref<Toggle> toggleAuto;
    Ref<UIAutoAttackRange> uiAutoAttackRange;
    int32_t nRadiusArea = 80; // how far the knob goes

    // ---- The stick
    /// Finds who moves the character in this scene.
    void SetPlayerController();
    void OnTouchStart();
    /// Lets go.
    void OnTouchEnd();
    static constexpr int noTouch = -1;
    /// The finger that is on it.
    int HeldBy() const;

    // ---- Automatic play
    void SetAuto(bool on);
    bool GetAuto() const { return toggleAuto->value(); }
    void OnAuto();
    /// A dungeon is entered with the toggle as the player left it there.
    void OnSaveAutoKey();
    /// The toggle was held.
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

    int currentTouchID = noTouch; // the finger that holds the knob
    Ref<PlayerController> controller;
};
