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
    /// State of a series of requests after a reply; see Repeat().
    enum class RepeatState : int32_t { None, Hold, Delay, Break };

    // ---- Listeners. Adding one twice has no effect.
    /// Adds a listener for packets with this id. It stays until it is removed.
    void AddEvent(int32_t nID, const PacketResponsListener& action);
    /// Adds a listener for the next packet with this id only.
    void AddEventOnce(int32_t nID, const PacketResponsListener& action);
    void RemoveEvent(int32_t nID, const PacketResponsListener& action);
    /// Adds a listener that runs on the receiving thread, before all others. It gets null for a malformed packet.
    void AddImmediatelyEvent(int32_t nID, const PacketResponsListener& action);
    void AddImmediatelyEventOnce(int32_t nID, const PacketResponsListener& action);
    void RemoveImmediatelyEvent(int32_t nID, const PacketResponsListener& action);
    void RemoveAllEvent();

    // ---- Received packets
    /// Parses a payload on the receiving thread. Null if there is nothing to dispatch.
    Held<void> Parse(std::span<const uint8_t> payload, int32_t& id);
    /// Dispatches a packet on the main thread, and shows error messages to the player.
    int32_t Parse(int32_t id, const Held<void>& packet);
    /// Calls the listeners. Returns the smaller one of two results: of the last permanent and of the last one-time listener.
    int32_t RunEvent(int32_t nID, const Held<void>& packet);

    // ---- Connection
    void Open(CommonSocket* NetSocket) { Socket = NetSocket; }
    /// Reports all pending replies as lost in the next frame.
    void Close();

    /// Sends `count` requests, each after the reply to the previous one. `actionSend` sends a request, and has to call the
    /// passed action once it has handled the reply. Before that, it can set `repeatState` to delay or end the series.
    static Task Repeat(int32_t count, Callback<void(const Action&)> actionSend, Action actionDone);
    inline static RepeatState repeatState = RepeatState::None;

    CommonSocket* Socket = nullptr;
    /// Whether the player is logged in: true between the replies to login and logout.
    bool bGameLogin = false;

    // ---- The player's record, which arrives with the login reply.
    static void startLogin();
    static void userRecordIsHere() { hasUserRecord_ = true; }
    static bool hasUserRecord() { return hasUserRecord_; }
    /// Waits until the player's record has arrived, then calls `action` in a later frame. For notifications that arrive before
    /// the record. A new login drops the action.
    static void whenUserRecordIsHere(Callback<void(_USER_DATA&)> action);

protected:
    template <class Request> using DebugListener = Callback<void(const Request&)>;

    /// Sends a packet. False without a connection.
    template <class Request> bool Send(const Request& packet) { return send(packet.nID, &packet); }

    /// Sends a request, and calls `action` once with the reply. A lost reply is reported with nReturnCode -1, if it has that
    /// field. The clicked control ignores further clicks until the reply arrives or is lost.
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
    /// Like request(), but keeps the listener, for several pending requests of a kind.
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
