#include "features/items/UIReceivingFx2.h"

#include "combat/InterModelCamera.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/TweenRotation.h"
#include "ui/NGUIManager.h"
#include "world/AnimationMgr.h"
#include "world/EntityMgr.h"
#include "world/EntityUIChar.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIReceivingFx2.json", UIReceivingFx2)
}

void UIReceivingFx2::created()
{
    if (const auto camera = NGUIManager::instance()->GetUI<InterModelCamera>(NGType::ModelCamera, true)) {
        goModel = camera->goModel;
        lightNGUI = camera->lightNGUI;
    }
    Clear();
}

void UIReceivingFx2::Play(const Ref<Widget>& widget, Action change)
{
    Change(); // that of an earlier one, if it has not come to that
    onChange = std::move(change);
    const auto panel = widget ? widget->object()->getAbove<Panel>() : nullptr;
    if (panel && panelBling) {
        panelBling->object()->setWorldPosition(widget->object()->worldPosition());
        panelBling->setView({}, {static_cast<float>(widget->width() - 2), static_cast<float>(widget->height() - 2)});
        panelBling->setDepth(panel->depth() - 1);
    }
    reveal.stop();
    if (object()->isActive() && goModel && lightNGUI)
        reveal = startTask(Reveal());
    else
        Change();
}

void UIReceivingFx2::Change() { std::exchange(onChange, {})(); }

Task UIReceivingFx2::Reveal()
{
    if (fx) fx->object()->setActive(true);
    if (panelBling) panelBling->object()->setActive(true);
    const auto turn = goModel->getOrAdd<TweenRotation>();
    turn->from = Vec3();
    turn->to = Vec3(0, 360, 0);
    turn->delay = 0.2f;
    turn->duration = 3;
    turn->easing = Tweener::Easing::EaseOut;
    turn->play();
    turn->reset();

    while (lightNGUI->intensity > 0) {
        co_await Seconds(0.1f);
        lightNGUI->intensity -= 0.2f;
    }
    Change();
    co_await Seconds(1);
    while (lightNGUI->intensity < 1) {
        co_await Seconds(0.1f);
        lightNGUI->intensity += 0.2f;
    }
    lightNGUI->intensity = 1;
    co_await Seconds(0.5f);
    constexpr int32_t pose = 126;
    const auto figure = EntityMgr::instance()->uiCharacter;
    if (figure && figure->_animationMgr) figure->_animationMgr->SetAttack(pose, 0, 1);
    co_await Seconds(1);
    Clear();
}

void UIReceivingFx2::Clear()
{
    if (goModel) {
        if (const auto turn = goModel->get<TweenRotation>()) turn->setEnabled(false);
        goModel->setRotation({});
    }
    if (lightNGUI) lightNGUI->intensity = 1;
    if (fx) fx->object()->setActive(false);
    if (panelBling) panelBling->object()->setActive(false);
}

void UIReceivingFx2::disabled()
{
    reveal.stop();
    Change();
    Clear();
}
