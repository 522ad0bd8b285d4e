/*
 * Covers the screen with a colour, runs a callback and uncovers the screen again. StartFade sets
 * m_Fading and starts the task Fade, which clears it after destroying the cover. While it is set,
 * SetFade drops the request together with its callback.
 */
#include "world/effects/AutoFade.h"

#include "engine/Time.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

#include <limits>

void AutoFade::Initializations() { object()->add<Panel>()->setDepth(std::numeric_limits<int>::max()); }

void AutoFade::SetFade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function)
{
    if (!Fading()) instance()->StartFade(aFadeOutTime, aFadeInTime, aColor, std::move(function));
}

void AutoFade::StartFade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function)
{
    m_Fading = true;
    startTask(Fade(aFadeOutTime, aFadeInTime, aColor, std::move(function)));
}

Task AutoFade::Fade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function)
{
    const auto cover = GameObject::create("Cover", object())->add<Filling>();
    if (const auto root = UIRoot::find()) cover->setAnchors(Widget::Anchors::filling(root->object()));
    // A time of 0 or less gives a step of 1, so that phase takes a single frame. With 0.5 seconds
    // and a frame of 0.1, the step is 0.2.
    auto step = [](float seconds) { return seconds > 0 ? Time::step() / seconds : 1; };

    for (float t = 0; t < 1;) {
        t = std::min(t + step(aFadeOutTime), 1.0f);
        cover->setColor(aColor.withAlpha(t));
        co_await EndOfFrame();
    }
    // The loop above has waited for the end of a frame with alpha 1, so changes that the callback
    // makes are hidden.
    Guard("a fade", function);
    for (float t = 1; t > 0;) {
        t = std::max(t - step(aFadeInTime), 0.0f);
        cover->setColor(aColor.withAlpha(t));
        co_await EndOfFrame();
    }
    cover->object()->destroy();
    m_Fading = false;
}
