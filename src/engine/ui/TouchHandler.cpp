/*
 * Delivers events to the components of an object that implement TouchHandler. Each call collects
 * them anew with handlersOn(), then asks them a question or runs the hook on those still active.
 */
#include "engine/ui/TouchHandler.h"

#include "engine/ui/UIScrollView.h"

#include <algorithm>

namespace
{
struct Handler
{
    Ref<Component> component;
    TouchHandler* handler;
};

std::vector<Handler> handlersOn(const Ref<GameObject>& object)
{
    std::vector<Handler> handlers;
    // Lets callers pass a null object: nothing is told, and the questions are answered with false.
    if (!object) return handlers;
    for (const auto& component : object->getAll<Component>())
        if (auto* handler = dynamic_cast<TouchHandler*>(component.get())) handlers.push_back({component, handler});
    return handlers;
}
} // namespace

void TouchHandler::tell(const Ref<GameObject>& object, const Hook& hook)
{
    for (const auto& [component, handler] : handlersOn(object)) // a handler may deactivate or destroy the next one
        if (component && component->isActive()) Guard("a touch", [&] { hook(*handler); });
}

void TouchHandler::tellWilling(const Ref<GameObject>& object, const Hook& hook)
{
    // A single refusal silences all handlers on the object, not just the one that refuses.
    if (std::ranges::none_of(handlersOn(object), [](const Handler& h) { return h.handler->refusesTouches(); }))
        tell(object, hook);
}

bool TouchHandler::keepsDrags(const Ref<GameObject>& object)
{
    return std::ranges::any_of(handlersOn(object), [](const Handler& h) { return h.handler->keepsDrags(); });
}

bool TouchHandler::takesEveryClick(const Ref<GameObject>& object)
{
    return std::ranges::any_of(handlersOn(object), [](const Handler& h) { return h.handler->takesEveryClick(); });
}

void TouchHandler::tellScrollView(const Ref<GameObject>& object, const Hook& hook)
{
    const auto view = object ? object->getAbove<UIScrollView>() : nullptr;
    // A view on `object` itself is left out because tell() reaches it already; it would get the
    // event twice.
    if (view && view->isActive() && view->object() != object) Guard("a touch", [&] { hook(*view); });
}
