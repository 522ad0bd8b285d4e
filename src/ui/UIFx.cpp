/*
 * Loads effect prefabs asynchronously, places them under their parent, and leaves the timed work
 * to tasks: removal, the later depth change and the steps of a shake. Looping effects stay in
 * upgradeFxs until ClearUpgradeFx() destroys them. Objects may vanish during a load or a wait, so
 * references are tested again afterwards.
 */
#include "ui/UIFx.h"

#include "assets/ResourceManager.h"
#include "engine/Random.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ParticleSystem.h"
#include "ui/NGUIManager.h"

namespace
{
void setOrder(const Ref<GameObject>& effect, int32_t depth) { effect->getOrAdd<Panel>()->setDepth(depth); }

// Draws points in the cube from -1 to 1 until one lies in the unit sphere. This gives an even
// distribution, and takes about two draws on average.
Vec3 anyPointInSphere()
{
    for (;;) {
        const Vec3 point(Random::range(-1.0f, 1.0f), Random::range(-1.0f, 1.0f), Random::range(-1.0f, 1.0f));
        if (point.length() <= 1) return point;
    }
}
} // namespace

void UIFx::SetFx(const std::string& source, const Ref<GameObject>& parentTr, int32_t renderQ, bool invokeRun,
                 float posX, float posY, float posZ)
{
    // Captures everything by value, because the arguments of SetFx() may be gone when the asset
    // arrives.
    auto loaded = [this, source, parentTr, renderQ, invokeRun, place = Vec3(posX, posY, posZ)](const auto& asset) {
        if (!asset || !parentTr) return;
        const auto effect = asset->make(parentTr);
        effect->name = source + "(Clone)"; // windows find it by this name
        effect->setPosition(place);
        effect->setRotation({});
        effect->setScale({1, 1, 1});
        Place(effect, renderQ, invokeRun);
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>("fx/5_ui/" + source + ".prefab", {this, loaded});
}

void UIFx::Place(const Ref<GameObject>& effect, int32_t renderQ, bool invokeRun)
{
    if (const auto particles = effect->get<ParticleSystem>()) {
        // Drops references to effects destroyed elsewhere, for example with their window, so that
        // the list does not keep growing.
        std::erase_if(upgradeFxs, [](const auto& fx) { return !fx; });
        if (particles->loop)
            upgradeFxs.push_back(effect);
        else
            startTask(DestroyLater(effect, particles->duration));
    }
    if (invokeRun) startTask(LayWithUpgradeResult(effect));
    if (renderQ != 0) setOrder(effect, renderQ);
    effect->setActive(true);
}

Task UIFx::DestroyLater(Ref<GameObject> effect, float seconds)
{
    co_await Seconds(seconds);
    if (effect) effect->destroy();
}

Task UIFx::LayWithUpgradeResult(Ref<GameObject> effect)
{
    co_await Seconds(0.5f);
    if (!effect) co_return;
    // If the window or its result part does not exist by now, the effect keeps the depth that
    // Place() gave it; otherwise the result's depth replaces `renderQ`.
    const auto window = NGUIManager::instance()->GetUI(NGType::ItemUpgrade, true);
    const auto result = window ? Layouts::part(window->object(), "uiItemUpgradeResult") : nullptr;
    if (const auto panel = result ? result->get<Panel>() : nullptr) setOrder(effect, panel->depth());
}

void UIFx::ClearUpgradeFx()
{
    for (const auto& effect : std::exchange(upgradeFxs, {}))
        if (effect) effect->destroy();
}

void UIFx::Shake(const Ref<GameObject>& tr, bool axisY)
{
    // The insertion fails while the object is shaking. A second task would take a displaced
    // position for the resting place, and leave the object there.
    if (tr && shaken_.insert(tr).second) startTask(ShakeSteps(tr, axisY));
}

Task UIFx::ShakeSteps(Ref<GameObject> tr, bool axisY)
{
    constexpr int steps = 5;
    const Vec3 place = tr->position();
    for (int step = 0; step < steps && tr; ++step) {
        // Each offset is at most 15 units long and starts from the resting place, so the offsets
        // do not add up. Five steps of 0.03 s make 0.15 s.
        const Vec3 offset = anyPointInSphere() * shakeAmount;
        tr->setPosition(place + (axisY ? Vec3(0, offset.y, offset.z) : offset));
        co_await Seconds(0.03f);
    }
    if (tr) tr->setPosition(place);
    shaken_.erase(tr);
}
