/*
 * Deactivates its object at creation, then asks twice a second whether the content is open. The
 * first call of Come, from here or outside, ends the timer.
 */
#include "ui/ComesLater.h"

#include "engine/GameObject.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "player/GameData.h"

namespace
{
COMPONENT(ComesLater)
} // namespace

void ComesLater::created()
{
    object()->setActive(false);
    CallEvery(0, 0.5f, {this, &ComesLater::Check});
}

void ComesLater::Check()
{
    if (GameData::CheckContentLimit(content)) Come();
}

void ComesLater::Come()
{
    if (std::exchange(hasCome_, true)) return;
    CancelCalls(this);
    object()->setActive(true);
}
