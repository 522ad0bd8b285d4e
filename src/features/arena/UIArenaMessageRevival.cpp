/*
 * Runs the respawn countdown as a coroutine that shows a number per second and hides the panel
 * before it calls back.
 */
#include "features/arena/UIArenaMessageRevival.h"

#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "ui/TweenStarter.h"

namespace
{
COMPONENT(UIArenaMessageRevival)
}

Task UIArenaMessageRevival::CountToRevive(Action ret)
{
    object()->setActive(true);
    labelRevival->object()->setActive(false);
    co_await Seconds(0.3f);
    labelRevival->object()->setActive(true);
    // The battle is checked once per second, so its end takes effect after the current number has
    // run out.
    for (int32_t count = timeToRevival; ArenaManager::isInBattle && count > 0; --count) {
        labelRevival->setText(std::to_string(count));
        if (const auto starter = labelRevival->object()->get<TweenStarter>()) starter->Execute();
        co_await Seconds(1);
    }
    labelRevival->object()->setActive(false);
    object()->setActive(false);
    ret();
}
