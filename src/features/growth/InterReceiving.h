#pragma once

#include "engine/Task.h"
#include "ui/NGUIBehaviour.h"

class InterModelCamera;
class ParticleSystem;
class UIReceiving;
class UITitlebar;

/// Growing to the next grade.
class InterReceiving : public NGUIBehaviour
{
public:
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void UpdateData();
    void UpdateMyAbilities() override;
    /// Whether the player can rise now.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    /// The character turns in the dark, and has grown when the light is back.
    void FxReceiving();
    /// Ends that, wherever it is.
    void InitReceiving();

    Ref<UITitlebar> uiTitlebar;
    Ref<UIReceiving> receiving;
    Ref<ParticleSystem> blingTexture; // a glow that rises over the character

    LAYOUT_FIELDS(uiTitlebar, receiving, blingTexture)

protected:
    void started() override;

private:
    Task Reveal();

    TaskHandle reveal;
    Ref<InterModelCamera> modelCamera; // since the first time
};
LAYOUT_COMPILED_ONCE(InterReceiving)
