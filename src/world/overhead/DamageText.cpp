/*
 * Shows a short animated text at a fixed point of the world by means of pooled objects. Add takes
 * an object from the canvas, notes the point, and lets SetData restart text, tweens and timer.
 * From then on, follow projects the point onto the screen after each update. The timer only
 * deactivates the object, so the pool can hand it out again.
 */
#include "world/overhead/DamageText.h"

#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "engine/ui/Tweener.h"
#include "engine/ui/UIRoot.h"
#include "world/overhead/UICanvas.h"

namespace
{
COMPONENT(DamageText)
}

Ref<DamageText> DamageText::Add(const Ref<GameObject>& target, const Vec3& offset, const std::string& textData,
                                eDamageText type)
{
    const auto canvas = UICanvas::Get();
    const auto number = canvas ? canvas->GetDamageText(type) : nullptr;
    if (!number) return nullptr;
    // Taken once: the number stays where the target was, even if the target moves on. Must precede
    // SetData, which already places the object.
    number->place_ = target->worldPosition() + offset;
    number->SetData(textData, canvas->baseDamageText.at(+type)->lifeTime);
    return number;
}

void DamageText::created()
{
    text->setModifier([](const std::string& number) { return "[b]" + number; });
}

void DamageText::SetData(const std::string& numText, float time)
{
    // Otherwise a number with a lifetime of 1 s, reused after 0.8 s, would vanish 0.2 s later.
    CancelCall({this, &DamageText::Invoke_Destroy}); // end of the previous use
    object()->setActive(false);                      // the last activated number is drawn on top
    object()->name = numText;
    text->setText(numText);
    object()->setActive(true);
    Tweener::replay(object());
    follow();
    CallAfter(time, {this, &DamageText::Invoke_Destroy});
}

void DamageText::Invoke_Destroy() { object()->setActive(false); }

void DamageText::CalcLifeTime()
{
    // The start value is the minimum. A delay of 0.3 s and a duration of 0.9 s give 1.2 s.
    lifeTime = 1;
    for (const auto& tween : object()->getAllBelow<Tweener>(true))
        lifeTime = std::max(lifeTime, tween->delay + tween->duration);
}

void DamageText::follow()
{
    const auto camera = Camera::main();
    const auto root = UIRoot::find();
    const auto pixel = camera && root ? camera->toScreen(place_) : std::nullopt;
    text->setEnabled(pixel.has_value());
    if (!pixel) return;
    object()->setWorldPosition(Vec3(root->fromPixels(*pixel)));

    // Distant numbers are smaller, but still readable.
    constexpr float fullSizeUpTo = 14, smallest = 0.6f;
    const float distance = (place_ - camera->object()->worldPosition()).length();
    // Full size up to 14 m, 0.7 at 20 m, and 0.6 from about 23 m on.
    const float scale = std::clamp(fullSizeUpTo / distance, smallest, 1.0f);
    object()->setScale({scale, scale, 1});
}
