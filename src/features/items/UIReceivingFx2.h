#pragma once

#include "engine/Layout.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ParticleSystem.h"

class InterModelCamera;

/// Effect for replacing the character's model: the model turns and darkens, is replaced, and brightens again.
class UIReceivingFx2 : public Component
{
public:
    Opt<ParticleSystem> fx;
    Opt<Panel> panelBling;

    /// Plays the effect over `widget`. Runs `onChange` once: when the model is dark, or earlier if the effect cannot start or
    /// is interrupted.
    void Play(const Ref<Widget>& widget, Action onChange);
    void Clear();

    LAYOUT_FIELDS(fx, panelBling)

protected:
    void created() override;
    void disabled() override;

private:
    Task Reveal();
    void Change();

    Ref<InterModelCamera> modelCamera;
    Action onChange;
    TaskHandle reveal;
};
