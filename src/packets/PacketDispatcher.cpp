/*
 * Sends requests and hands received packets to listeners on two paths. Payloads are decoded on the
 * receiving thread, where the immediate listeners run under mImmediatelyEventLock; the decoded
 * packet then goes through the other Parse() to RunEvent() on the main thread. onEvent and
 * awaited_ have no lock, so they belong to the main thread. Each request that was sent leaves an
 * entry in awaited_, which either a reply takes out through endWaiting() or Close() passes to
 * lose(), so that a one-time listener learns of a lost reply.
 */
#include "packets/PacketDispatcher.h"

#include "core/CoroutineAgent.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/ui/TouchArea.h"
#include "engine/UserActivation.h"
#include "net/CommonSocket.h"
#include "net/protocol/PacketType.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"

#include <algorithm>
#include <cstring>

namespace
{
using ListenerVector = std::vector<PacketResponsListener>;

// An empty listener is ignored before its id is compared. The id check matters because the
// listener casts the untyped packet to its own class: under a foreign id it would read the wrong
// structure.
void add(ListenerVector& listeners, int32_t id, const PacketResponsListener& action)
{
    if (!action) return;
    if (action.id() != id) throw std::invalid_argument("This listener is not one for packets " + std::to_string(id));
    if (std::find(listeners.begin(), listeners.end(), action) == listeners.end()) listeners.push_back(action);
}

/// Calls all listeners. Returns the result of the last one.
int32_t tell(const ListenerVector& listeners, const Held<void>& packet)
{
    int32_t result = 0;
    for (const PacketResponsListener& listener : listeners) {
        // Reset for each listener, so that one that fails with an exception counts as 0 and does
        // not pass on the result of the one before it.
        result = 0;
        Guard("a listener for packets", [&] { result = listener(packet); });
    }
    return result;
}
} // namespace

// ---- Listeners

void PacketDispatcher::AddEvent(int32_t nID, const PacketResponsListener& action)
{
    add(onEvent[nID].listener, nID, action);
}

void PacketDispatcher::AddEventOnce(int32_t nID, const PacketResponsListener& action)
{
    add(onEvent[nID].listenerOnce, nID, action);
}

// Does not touch awaited_: a reply that is still due is matched to its request as usual, and
// lose() skips the listener because it is no longer in onEvent.
void PacketDispatcher::RemoveEvent(int32_t nID, const PacketResponsListener& action)
{
    const auto found = onEvent.find(nID);
    if (found == onEvent.end()) return;
    std::erase(found->second.listener, action);
    std::erase(found->second.listenerOnce, action);
}

void PacketDispatcher::AddImmediatelyEvent(int32_t nID, const PacketResponsListener& action)
{
    // The receiving thread searches and changes this map, too. The mutex is recursive, so an
    // immediate listener can add or remove listeners while RunImmediatelyEvent() holds it.
    std::lock_guard lock(mImmediatelyEventLock);
    add(onImmediatelyEvent[nID].listener, nID, action);
}

void PacketDispatcher::AddImmediatelyEventOnce(int32_t nID, const PacketResponsListener& action)
{
    std::lock_guard lock(mImmediatelyEventLock);
    add(onImmediatelyEvent[nID].listenerOnce, nID, action);
}

void PacketDispatcher::RemoveImmediatelyEvent(int32_t nID, const PacketResponsListener& action)
{
    std::lock_guard lock(mImmediatelyEventLock);
    const auto found = onImmediatelyEvent.find(nID);
    if (found == onImmediatelyEvent.end()) return;
    std::erase(found->second.listener, action);
    std::erase(found->second.listenerOnce, action);
}

void PacketDispatcher::RemoveAllEvent()
{
    // Has to come before onEvent.clear(): lose() looks up the waiting listeners there, and would
    // find none to tell about their lost replies.
    Close();
    GameData::Inst()->_bAddBroadcastPck = false;
    onEvent.clear();
    std::lock_guard lock(mImmediatelyEventLock);
    onImmediatelyEvent.clear();
}

void PacketResponsListener::tellNoReply() const
{
    if (!type_->hasReturnCode) return;
    const Held<void> reply = type_->make();
    // The result of the call below is dropped, so unlike in Parse() no error message can follow
    // from it.
    type_->setReturnCode(reply.get(), -1);
    (*this)(reply);
}

// ---- Received packets

Held<void> PacketDispatcher::Parse(std::span<const uint8_t> payload, int32_t& id)
{
    id = 0;
    // A payload too short for an id leaves `id` at 0 and reaches no listener at all.
    if (payload.size() < sizeof id) return nullptr;
    std::memcpy(&id, payload.data(), sizeof id);

    Held<void> packet;
    if (const PacketType* type = PacketType::fromServer(id)) {
        try {
            packet = type->read(payload);
        } catch (const std::exception& error) {
            Log::error(error.what());
        }
    }
    // Runs for unknown ids and failed reads as well, with a null packet, so immediate listeners
    // have to check for null.
    RunImmediatelyEvent(id, packet);
    return packet;
}

void PacketDispatcher::RunImmediatelyEvent(int32_t nID, const Held<void>& packet)
{
    std::lock_guard lock(mImmediatelyEventLock);
    const auto found = onImmediatelyEvent.find(nID);
    if (found == onImmediatelyEvent.end()) return;
    // Emptied before the calls, so a one-time listener can register itself again for the next
    // packet. The permanent ones are copied, because a listener may change the list during the
    // loop.
    const Listeners once = std::exchange(found->second.listenerOnce, {});
    const Listeners standing = found->second.listener;
    tell(standing, packet);
    tell(once, packet);
}

int32_t PacketDispatcher::Parse(int32_t id, const Held<void>& packet)
{
    // Changes by a reply to the player's request count as user activation.
    const UserActivation activation(
        std::ranges::any_of(awaited_, [id](const Awaited& a) { return a.press && a.listener.id() == id; }));
    // The search for a press above has to come first, because RunEvent() removes the answered
    // requests from awaited_.
    const int32_t result = RunEvent(id, packet);
    if (result < -1) TableHelper::ErrorMessage(result);
    return id;
}

int32_t PacketDispatcher::RunEvent(int32_t nID, const Held<void>& packet)
{
    // Taken out before any listener runs, so that a request sent by a listener is not mistaken for
    // the one answered now.
    const Listeners answered = endWaiting(nID);
    const auto found = onEvent.find(nID);
    if (found == onEvent.end()) return 0;
    // Keep one-time listeners that await another reply of this kind, even if they send its request now.
    const auto waits = [&](const PacketResponsListener& listener) {
        return std::ranges::any_of(awaited_, [&](const Awaited& a) { return a.listener == listener; });
    };
    Listeners once = found->second.listenerOnce;
    std::erase_if(found->second.listenerOnce, [&](const auto& listener) { return !waits(listener); });
    // Leaves out listeners whose own request is still open and was not answered by this packet.
    // Example: a listener used for two quick requests is in `answered` at the first reply, so it
    // is called, but stays registered for the second.
    std::erase_if(once, [&](const auto& listener) {
        return waits(listener) && std::ranges::find(answered, listener) == answered.end();
    });
    const Listeners standing = found->second.listener;
    const int32_t result = tell(standing, packet);
    return std::min(result, tell(once, packet));
}

// ---- Requests

bool PacketDispatcher::send(int32_t id, const void* packet)
{
    if (!Socket || !Socket->IsConnected()) return false;
    const PacketType* type = PacketType::fromClient(id);
    // The buffer has the fixed size of the packet type. `packet` has to point to the structure
    // that belongs to `id`, since its type is lost here.
    std::vector<uint8_t> payload(type->size);
    type->write(packet, payload);
    return Socket->Send(payload);
}

void PacketDispatcher::request(int32_t id, const void* packet, const PacketResponsListener& action, bool once)
{
    // Registered before sending, because lose() only tells listeners that it finds in onEvent.
    if (once)
        AddEventOnce(action.id(), action);
    else
        AddEvent(action.id(), action);
    Awaited awaited{action, once};
    if (!send(id, packet)) return lose({std::move(awaited)});
    // Set only after a successful send; endWaiting() measures the age of the request from here.
    awaited.since = Time::real();
    if (awaited.listener) awaited.press = TouchArea::awaitReply(); // otherwise there would be no reply to wait for
    awaited_.push_back(std::move(awaited));
}

/// Finds the pending request that a reply with this id answers: the oldest one from the last 5 seconds, or else the oldest of
/// all. Removes that request and older ones with the same reply id, and returns their listeners.
PacketDispatcher::Listeners PacketDispatcher::endWaiting(int32_t replyId)
{
    constexpr double longest = 5; // seconds; older requests count as unanswered
    const auto find = [&](double since) {
        return std::ranges::find_if(awaited_,
                                    [&](const Awaited& a) { return a.listener.id() == replyId && a.since >= since; });
    };
    auto answered = find(Time::real() - longest);
    if (answered == awaited_.end()) answered = find(0);
    if (answered == awaited_.end()) return {};

    // Gathers the matching entries at the end of the range and keeps the others in order. Example:
    // with reply ids 7, 9, 7, where the first is 8 seconds old and the last 1 second, the last is
    // answered; the range becomes 9, 7, 7, and both 7s are removed.
    const auto first = std::stable_partition(awaited_.begin(), ++answered,
                                             [&](const Awaited& a) { return a.listener.id() != replyId; });
    Listeners listeners;
    std::transform(first, answered, std::back_inserter(listeners), [](const Awaited& a) { return a.listener; });
    awaited_.erase(first, answered);
    return listeners;
}

void PacketDispatcher::Close()
{
    if (repeatState == RepeatState::Hold) repeatState = RepeatState::Break; // the awaited reply is lost
    lose(std::exchange(awaited_, {}));
}

void PacketDispatcher::lose(std::vector<Awaited> replies)
{
    Listeners waiting;
    for (const Awaited& reply : replies) {
        // Skip removed listeners, and call a listener once for several requests.
        ResultEvent& event = onEvent[reply.listener.id()];
        Listeners& listeners = reply.once ? event.listenerOnce : event.listener;
        const auto found = std::find(listeners.begin(), listeners.end(), reply.listener);
        if (found == listeners.end()) continue;
        waiting.push_back(reply.listener);
        // A second request with the same one-time listener no longer finds it, and so adds no
        // second call.
        if (reply.once) listeners.erase(found);
    }
    if (waiting.empty()) return;
    const UserActivation activation(UserActivation::now() ||
                                    std::ranges::any_of(replies, [](const Awaited& a) { return a.press != nullptr; }));
    CoroutineAgent::OnNextFrameRoutine([waiting = std::move(waiting)] {
        for (const PacketResponsListener& listener : waiting)
            Guard("a listener whose reply got lost", [&] { listener.tellNoReply(); });
    });
}

Task PacketDispatcher::Repeat(int32_t count, Callback<void(const Action&)> actionSend, Action actionDone)
{
    static int32_t lastSeries = 0;
    const int32_t series = ++lastSeries; // a new series replaces a waiting one, because they share repeatState
    co_await NextFrame();
    const auto answered = std::make_shared<bool>(); // shared, because the reply may arrive after the end of this task
    const Action onAnswer = [answered] { *answered = true; };
    for (int32_t i = 0; i < count; ++i) {
        *answered = false;
        // Cleared before sending, so that a choice made for the previous reply does not affect
        // this one.
        repeatState = RepeatState::None;
        actionSend(onAnswer);
        while (!*answered) co_await NextFrame();
        while (repeatState == RepeatState::Hold && series == lastSeries) co_await NextFrame();
        // A newer call of Repeat() has taken over repeatState, so its value no longer concerns
        // this series.
        if (series != lastSeries) break;
        if (repeatState == RepeatState::Delay) co_await Seconds(0.3f);
        if (repeatState == RepeatState::Break) break;
    }
    actionDone();
}

// ---- The player's record

void PacketDispatcher::startLogin()
{
    // Ends the waits of whenUserRecordIsHere() that began under an earlier login, as they compare
    // this number with their own.
    ++logins_;
    hasUserRecord_ = false;
}

void PacketDispatcher::whenUserRecordIsHere(Callback<void(_USER_DATA&)> action)
{
    const auto wait = [action, login = logins_]() -> Task {
        co_await NextFrame();
        while (login == logins_ && !hasUserRecord_) co_await Seconds(1);
        // The loop also ends when a new login begins, hence the second comparison. As it looks
        // once a second, the action can run up to about a second after the record arrived.
        if (login == logins_) action(user());
    };
    GameData::Inst()->startTask(wait);
}
