#pragma once

#include "engine/Task.h"
#include "ui/NGUIBehaviour.h"

class InterModelCamera;
class ParticleSystem;
class UIReceiving;
class UITitlebar;

/// Promotion window: raises the character to the next grade.
class InterReceiving : public NGUIBehaviour
{
public:
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void UpdateData();
    void UpdateMyAbilities() override;
    /// Reports whether the character can be promoted now.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    /// Plays the promotion effect: the character model makes a full turn while the light fades out and in again.
    void FxReceiving();
    /// Ends the promotion effect at once.
    void InitReceiving();

    Ref<UITitlebar> uiTitlebar;
    Ref<UIReceiving> receiving;
    Ref<ParticleSystem> blingTexture; // glow above the character

    LAYOUT_FIELDS(uiTitlebar, receiving, blingTexture)

protected:
    void started() override;

private:
    Task Reveal();

    TaskHandle reveal;
    Ref<InterModelCamera> modelCamera; // null until the first effect
};
LAYOUT_COMPILED_ONCE(InterReceiving)
