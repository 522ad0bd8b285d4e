/*
 * Keeps the handlers of a widget event in the order they were added and calls them through
 * Guard().
 */
#include "engine/EventList.h"

#include <algorithm>

bool operator==(const EventList::Entry& a, const EventList::Entry& b)
{
    // Closures made separately count as different actions, so two entries with handler names are
    // compared by name, arguments and owner instead.
    if (a.function.empty() || b.function.empty()) return a.action == b.action;
    return a.function == b.function && a.arguments == b.arguments && a.action.owner() == b.action.owner();
}

void EventList::add(Entry entry)
{
    if (entry.action && std::find(entries_.begin(), entries_.end(), entry) == entries_.end())
        entries_.push_back(std::move(entry));
}

void EventList::add(Action action) { add(Entry{std::move(action), {}, {}}); }

void EventList::set(Action action)
{
    clear();
    add(std::move(action));
}

void EventList::remove(const Action& action)
{
    std::erase_if(entries_, [&](const Entry& entry) { return entry.action == action; });
}

void EventList::clear() { entries_.clear(); }

void EventList::operator()() const
{
    // Loops over a copy, since a handler may change the list.
    for (const Entry& entry : std::vector(entries_))
        Guard(entry.function.empty() ? "an event handler" : entry.function.c_str(), [&] { entry.action(); });
}
