#pragma once

#include "engine/Layout.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ParticleSystem.h"

class InterModelCamera;

/// The own character's model turns in the dark, and comes back as another.
class UIReceivingFx2 : public Component
{
public:
    Opt<ParticleSystem> fx;
    Opt<Panel> panelBling;

    /// Over the widget that shows the model. The action runs once: in the dark, or as soon as that will not come.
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
