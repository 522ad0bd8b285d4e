/*
 * Hides the exchange of the character's model behind a camera effect. Play() stores the callback
 * and starts Reveal(), which runs it once the model is dark and then brightens the model. Change()
 * runs the callback in every case, also when the effect is skipped, replaced or disabled.
 */
#include "features/items/UIReceivingFx2.h"

#include "engine/LayoutBuilder.h"
#include "ui/NGUIManager.h"
#include "world/InterModelCamera.h"

namespace
{
PART("UI/Parts/UIReceivingFx2.json", UIReceivingFx2)
}

void UIReceivingFx2::created()
{
    modelCamera = NGUIManager::instance()->GetUI<InterModelCamera>(NGType::ModelCamera, true);
    Clear();
}

void UIReceivingFx2::Play(const Ref<Widget>& widget, Action change)
{
    Change(); // runs the pending callback of an earlier effect
    onChange = std::move(change);
    const auto panel = widget ? widget->object()->getAbove<Panel>() : nullptr;
    if (panel && panelBling) {
        panelBling->object()->setWorldPosition(widget->object()->worldPosition());
        panelBling->setView({}, {static_cast<float>(widget->width() - 2), static_cast<float>(widget->height() - 2)});
        panelBling->setDepth(panel->depth() - 1);
    }
    // An earlier Reveal() left running would call Clear() in the middle of the new effect.
    reveal.stop();
    if (object()->isActive() && modelCamera)
        reveal = startTask(Reveal());
    else
        Change();
}

// Empties onChange before the call, so a callback cannot run twice. With nothing pending this
// calls an empty Action.
void UIReceivingFx2::Change() { std::exchange(onChange, {})(); }

Task UIReceivingFx2::Reveal()
{
    if (fx) fx->object()->setActive(true);
    if (panelBling) panelBling->object()->setActive(true);
    modelCamera->Turn(Tweener::Easing::EaseOut);
    Task darken = modelCamera->Fade(0);
    co_await darken;
    Change();
    co_await Seconds(1);
    Task brighten = modelCamera->Fade(1);
    co_await brighten;
    co_await Seconds(0.5f);
    InterModelCamera::Pose();
    co_await Seconds(1);
    Clear();
}

void UIReceivingFx2::Clear()
{
    if (modelCamera) modelCamera->Calm();
    if (fx) fx->object()->setActive(false);
    if (panelBling) panelBling->object()->setActive(false);
}

void UIReceivingFx2::disabled()
{
    // Stopped first, so that Reveal() cannot go on; Change() then still makes the pending
    // exchange.
    reveal.stop();
    Change();
    Clear();
}
