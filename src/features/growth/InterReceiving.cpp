/*
 * Shows the promotion panel and plays the effect that accompanies a promotion. Opening and
 * repainting both refresh the displayed character and then the panel. FxReceiving fetches the
 * model camera and starts Reveal, which times the sparks, the glow, the turn and the light;
 * InitReceiving stops that task and undoes what it left behind.
 */
#include "features/growth/InterReceiving.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/ParticleSystem.h"
#include "engine/ui/Tweener.h"
#include "features/growth/UIReceiving.h"
#include "player/PlayerAbilityTool.h"
#include "tables/TableHelper.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"
#include "ui/UIFx.h"
#include "ui/UITitlebar.h"
#include "world/EntityMgr.h"
#include "world/InterModelCamera.h"

// The header only declares the types of the layout fields; here they are complete.
LAYOUT_COMPILED_HERE(InterReceiving)

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterReceiving_ change.prefab", InterReceiving)

const std::string sparks = "FX_UI_InterReceiving_01";
} // namespace

void InterReceiving::started() { uiTitlebar->SetTitle(TableHelper::GetString(206)); }

void InterReceiving::OnOpen()
{
    NGUIBehaviour::OnOpen();
    Repaint();
}

void InterReceiving::Repaint()
{
    // If there is no entity manager, the model is left alone and only the panel is refreshed.
    if (const auto entities = EntityMgr::Get())
        entities->UpdateUICharacter(PlayerAbilityTool::playerAbilityInfo.creaturePC());
    UpdateData();
}

void InterReceiving::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    BadgeManager::instance()->CheckBadgePath(NGType::Receiving);
}

void InterReceiving::UpdateMyAbilities()
{
    // Skipped while the window is inactive; OnOpen refreshes the panel anyway.
    if (IsActive()) receiving->SetData();
}

void InterReceiving::UpdateData() { receiving->SetData(); }

BADGE(NGType::Receiving, InterReceiving, Repeat)
void InterReceiving::CheckBadgePath(Callback<void(bool)> actionResult) { actionResult(UIReceiving::CanRise()); }

// ---- Promotion effect

void InterReceiving::FxReceiving()
{
    // A second effect replaces the first, so two tasks never drive the camera at once.
    reveal.stop();
    modelCamera = NGUIManager::instance()->GetUI<InterModelCamera>(NGType::ModelCamera, true);
    if (modelCamera) reveal = startTask(Reveal());
}

Task InterReceiving::Reveal()
{
    const Vec3 model = object()->fromWorld(receiving->ModelPlace());
    UIFx::Inst()->SetFx(sparks, object(), 0, false, model.x, model.y);
    Tweener::replay(blingTexture->object());
    modelCamera->Turn(Tweener::Easing::EaseInOut);

    Task darken = modelCamera->Fade(0);
    co_await darken;
    // The panel changes while the light is out, between the two fades.
    receiving->SetData();
    co_await Seconds(2);
    Task brighten = modelCamera->Fade(1);
    co_await brighten;
    co_await Seconds(0.5f);
    InterModelCamera::Pose();
    co_await Seconds(0.5f);
}

void InterReceiving::InitReceiving()
{
    // Without a camera no effect has run, so there is nothing to undo.
    if (!modelCamera) return;
    // Stopped before the camera is calmed, or the task could start the next fade afterwards.
    reveal.stop();
    modelCamera->Calm();
    for (const auto& child : object()->children())
        if (child->name == sparks + "(Clone)") child->destroy();
    // The glow's tweens run by themselves once replayed, so stopping the task does not end them.
    for (const auto& tween : blingTexture->object()->getAllBelow<Tweener>(true)) {
        tween->reset();
        tween->setEnabled(false);
    }
}
