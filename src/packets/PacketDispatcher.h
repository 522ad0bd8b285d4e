#pragma once

// Brings packets from the game server to their listeners, and requests on their way. What the client can ask stands in
// the classes made of this one, by subject; PacketManager is all of them. For what it is told see News.h.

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
    /// How a series of requests goes on after a reply; see Repeat.
    enum class RepeatState : int32_t { None, Hold, Delay, Break };

    // ---- Listeners. One that is there already is not added again.
    /// Until it is removed.
    void AddEvent(int32_t nID, const PacketResponsListener& action);
    /// For the next packet only.
    void AddEventOnce(int32_t nID, const PacketResponsListener& action);
    void RemoveEvent(int32_t nID, const PacketResponsListener& action);
    /// These run on the thread that receives, before all others, and without a packet when it cannot be read.
    void AddImmediatelyEvent(int32_t nID, const PacketResponsListener& action);
    void AddImmediatelyEventOnce(int32_t nID, const PacketResponsListener& action);
    void RemoveImmediatelyEvent(int32_t nID, const PacketResponsListener& action);
    void RemoveAllEvent();

    // ---- What arrives
    /// On the thread that receives: the packet of this payload, or none if there is none to dispatch.
    Held<void> Parse(std::span<const uint8_t> payload, int32_t& id);
    /// On the main thread: tells the listeners, and shows the player what went wrong.
    int32_t Parse(int32_t id, const Held<void>& packet);
    /// The smaller of what the last listener of either kind returns.
    int32_t RunEvent(int32_t nID, const Held<void>& packet);

    // ---- The connection
    void Open(CommonSocket* NetSocket) { Socket = NetSocket; }
    /// Whoever still waits for a reply is told in the next frame that there is none.
    void Close();

    /// Sends so many requests, each after the reply to the one before. actionSend sends one and passes on the action
    /// that it is given, to be called when the reply has been dealt with; that can also set repeatState.
    static Task Repeat(int32_t count, Callback<void(const Action&)> actionSend, Action actionDone);
    inline static RepeatState repeatState = RepeatState::None;

    CommonSocket* Socket = nullptr;
    /// From the reply to the login until the one to the logout.
    bool bGameLogin = false;

    // ---- The record of the player, which comes with the reply to the login. There is one at a time.
    static void startLogin();
    static void userRecordIsHere() { hasUserRecord_ = true; }
    static bool hasUserRecord() { return hasUserRecord_; }
    /// For news that can arrive before the record that they belong to: from the next frame on, as soon as it is here.
    /// They are dropped when another login starts meanwhile.
    static void whenUserRecordIsHere(Callback<void(_USER_DATA&)> action);

protected:
    template <class Request> using DebugListener = Callback<void(const Request&)>;

    /// False without a connection.
    template <class Request> bool Send(const Request& packet) { return send(packet.nID, &packet); }

    /// Sends a request. Its reply goes to the action, once. Without a reply the action gets an empty one, with the
    /// code -1, unless the reply has no code. The control whose press has sent it takes no other press meanwhile.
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
    /// The same for an action that stays, because several requests are on their way at once.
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
        double since = 0;                       // in real time
        std::shared_ptr<const void> press = {}; // see TouchArea::awaitReply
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

/// Fills an array of a packet with what there is; the rest stays 0.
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
