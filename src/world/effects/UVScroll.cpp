/*
 * Shifts the part of the picture that a model shows, in each update while the model is on screen.
 * It relies on started() to find the model and to make its picture repeat, because the part can
 * extend past the picture's edge.
 */
#include "world/effects/UVScroll.h"

#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Time.h"

namespace
{
COMPONENT(UVScroll)
}

void UVScroll::started()
{
    myRenderer = object()->get<Model>();
    if (myRenderer && myRenderer->look.picture) myRenderer->look.picture->repeats = true;
}

void UVScroll::afterUpdated()
{
    if (!myRenderer || !myRenderer->isOnScreen()) return;
    Rect& part = myRenderer->look.part;
    // The texture repeats, so the numbers can stay small and exact.
    auto move = [](float& from, float& to, float way) {
        const float size = to - from;
        // Only the start is wrapped, and the size is kept: 0.9 to 1.4 moved by 0.2 becomes 0.1 to
        // 0.6. A negative rate gives starts between -1 and 0.
        from = std::fmod(from + way, 1.0f);
        to = from + size;
    };
    move(part.x0, part.x1, uvAnimationRate.x * Time::step());
    move(part.y0, part.y1, uvAnimationRate.y * Time::step());
}
