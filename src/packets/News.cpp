/*
 * Collects listener factories by their `begin` value and registers the matching ones with a
 * dispatcher on request.
 */
#include "packets/News.h"

#include "packets/PacketDispatcher.h"

#include <vector>

namespace
{
struct Known
{
    News::Begin begin;
    std::function<PacketResponsListener()> listener;
};

std::vector<Known>& known()
{
    // Created on first use, so registrations during static initialization find a finished list.
    static std::vector<Known> all;
    return all;
}
} // namespace

bool News::add(Begin begin, std::function<PacketResponsListener()> listener)
{
    known().push_back({begin, std::move(listener)});
    return true;
}

void News::listen(PacketDispatcher& packets, Begin begin)
{
    for (const Known& news : known()) {
        if (news.begin != begin) continue;
        const PacketResponsListener listener = news.listener();
        packets.AddEvent(listener.id(), listener);
    }
}
