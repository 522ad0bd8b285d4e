#pragma once

// Packet dispatcher: sends requests, and passes received packets to listeners. Subclasses contain the requests by subject;
// PacketManager combines them. For notifications see News.h.

#include "engine/Task.h"
#include "packets/PacketListener.h"

#include <array>
#include <mutex>
#include <span>
#include <unordered_map>
#include <vector>

class CommonSocket;
struct _USER_DATA;

class PacketDispatcher : public Object
{
public:
    /// How a series of requests continues after a reply, see Repeat(). None: immediately. Hold: waits until `repeatState`
    /// changes. Delay: after a short delay. Break: ends the series.
    enum class RepeatState : int32_t { None, Hold, Delay, Break };

    // ---- Listeners. Adding one twice has no effect.
    /// Adds a listener for packets with this id. It stays until it is removed.
    void AddEvent(int32_t nID, const PacketResponsListener& action);
    /// Adds a listener for the next packet with this id only.
    void AddEventOnce(int32_t nID, const PacketResponsListener& action);
    void RemoveEvent(int32_t nID, const PacketResponsListener& action);
    /// Adds a listener that runs on the receiving thread, before the packet is queued for the other listeners. The listener
    /// receives null if the packet is malformed.
    void AddImmediatelyEvent(int32_t nID, const PacketResponsListener& action);
    void AddImmediatelyEventOnce(int32_t nID, const PacketResponsListener& action);
    void RemoveImmediatelyEvent(int32_t nID, const PacketResponsListener& action);
    void RemoveAllEvent();

    // ---- Received packets
    /// Parses a payload, and calls the listeners of AddImmediatelyEvent(). Runs on the receiving thread. Returns null for a
    /// malformed or unknown packet.
    Held<void> Parse(std::span<const uint8_t> payload, int32_t& id);
    /// Passes a packet to its listeners. Runs on the main thread. Reports a result below -1 with TableHelper::ErrorMessage.
    /// Returns `id`.
    int32_t Parse(int32_t id, const Held<void>& packet);
    /// Calls the listeners for packets with this id. Returns the lower result of the last permanent and the last one-time
    /// listener; a missing listener counts as 0.
    int32_t RunEvent(int32_t nID, const Held<void>& packet);

    // ---- Connection
    void Open(CommonSocket* NetSocket) { Socket = NetSocket; }
    /// Gives up waiting for all pending replies. In the next frame, their listeners receive an empty reply with nReturnCode -1,
    /// if the reply has that field.
    void Close();

    /// Sends up to `count` requests, each after the reply to the previous one, then calls `actionDone`. `actionSend` has to
    /// send one request, and to call its argument after the reply. Before that call, `repeatState` can be set to delay or end
    /// the series.
    static Task Repeat(int32_t count, Callback<void(const Action&)> actionSend, Action actionDone);
    inline static RepeatState repeatState = RepeatState::None;

    CommonSocket* Socket = nullptr;
    /// Whether GameLogout() has to send a logout: true from the reply to a login, even a refusal, until the logout.
    bool bGameLogin = false;

    // ---- The player's record, which arrives with the login reply.
    static void startLogin();
    static void userRecordIsHere() { hasUserRecord_ = true; }
    static bool hasUserRecord() { return hasUserRecord_; }
    /// Calls `action` after the player's record has arrived, at the earliest in the next frame. A new login drops the action.
    static void whenUserRecordIsHere(Callback<void(_USER_DATA&)> action);

protected:
    template <class Request> using DebugListener = Callback<void(const Request&)>;

    /// Sends a packet. False without a connection.
    template <class Request> bool Send(const Request& packet) { return send(packet.nID, &packet); }

    /// Sends a request, and calls `action` once with the reply. A lost reply is reported with nReturnCode -1, if the reply has
    /// that field. Debounces the clicked control: see TouchArea::awaitReply.
    template <class Request, class Reply> void request(const Request& packet, const PacketListener<Reply>& action)
    {
        request(packet.nID, &packet, action, true);
    }
    template <class Request, class Reply>
    void request(const Request& packet, const PacketListener<Reply>& action, const DebugListener<Request>& actionDebug)
    {
        request(packet, action);
#ifndef NDEBUG
        actionDebug(packet);
#endif
    }
    /// Like request(), but `action` stays registered after the reply, and receives later packets of this type, too.
    template <class Request, class Reply>
    void requestAndStay(const Request& packet, const PacketListener<Reply>& action)
    {
        request(packet.nID, &packet, action, false);
    }

private:
    using Listeners = std::vector<PacketResponsListener>;
    struct ResultEvent
    {
        Listeners listener;
        Listeners listenerOnce;
    };
    using Events = std::unordered_map<int32_t, ResultEvent>;

    struct Awaited
    {
        PacketResponsListener listener;
        bool once;
        double since = 0;                       // in Time::real()
        std::shared_ptr<const void> press = {}; // blocks the clicked control: see TouchArea::awaitReply
    };

    void RunImmediatelyEvent(int32_t nID, const Held<void>& packet);
    bool send(int32_t id, const void* packet);
    void request(int32_t id, const void* packet, const PacketResponsListener& action, bool once);
    Listeners endWaiting(int32_t replyId);
    void lose(std::vector<Awaited> replies);

    Events onEvent;
    Events onImmediatelyEvent;
    std::recursive_mutex mImmediatelyEventLock;
    std::vector<Awaited> awaited_;
    inline static int32_t logins_ = 0;
    inline static bool hasUserRecord_ = false;
};

/// Converts a span to an array in a packet. Fills missing elements with 0, and drops surplus ones.
template <class T> struct arrayOf
{
    std::span<const T> values;

    template <size_t N> operator std::array<T, N>() const
    {
        std::array<T, N> array{};
        std::copy_n(values.begin(), std::min(N, values.size()), array.begin());
        return array;
    }
};
template <class T> arrayOf(std::span<const T>) -> arrayOf<T>;
