#pragma once

// Requests with a loading overlay, which blocks user input until the reply arrives or is lost.
//
//     packets().Send_ReqChangeChanel(covered(this, [this](const auto&) { OnClose(false); }), channel);
//     packets().Send_ReqItemSell(covered([](const auto& reply) { … }, [](int32_t code) { … }), serials, counts);
//
// The first function receives a successful reply; the optional second one the error code of a refusal, or -1 for a lost reply.
// With an owner, neither is called after its destruction.

#include "packets/PacketListener.h"

struct WaitingCover
{
    static void show();
    static int32_t latest();
    static void hide(int32_t cover); // unless another overlay has replaced it
};

/// Reloads the lists of visible windows after the server has refused a request, because other players may have changed them
/// meanwhile. A window registers its function `load` when the window is created:
///
///     ReloadOnRefusal::loadWhenRefused(this, &UIStab::OnEnemy_Refresh);
///
/// Lists also reload after a lost reply. `load` must not use `covered`: a refusal of its own request would start another
/// reload, endlessly.
class ReloadOnRefusal
{
public:
    template <class Page, class Class> static void loadWhenRefused(Page* page, void (Class::*load)())
    {
        pages_.add(page, [page, load] {
            if (page->isActive()) (page->*load)();
        });
    }
    /// Reloads the visible lists. `covered` and `uncovering` already call this function when a request is refused.
    static void refused() { pages_(); }
    /// Reloads the visible lists a few seconds after a lost reply, once for all losses in that time.
    static void missed();

private:
    inline static Listeners<> pages_;
};

/// Packet listener for any reply type. Hides the loading overlay of the request, then calls `accepted` or `refused`.
template <class Accepted, class Refused> struct UncoveringListener
{
    Accepted accepted;
    Refused refused;
    int32_t cover = WaitingCover::latest();

    template <class Reply> operator PacketListener<Reply>() const
    {
        return [*this](const Held<Reply>& reply) {
            int32_t code = 1;
            if constexpr (requires { reply->nReturnCode; }) code = reply->nReturnCode;
            WaitingCover::hide(cover);
            if (code > 0) {
                accepted(reply);
            } else {
                refused(code);
                ReloadOnRefusal::refused();
            }
            return code;
        };
    }
};

/// Returns a packet listener that hides the loading overlay of the request, then calls `accepted` or `refused`. Show the
/// overlay with InterWait before you call this function; `covered` does both.
template <class Accepted, class Refused>
    requires(!std::is_pointer_v<Accepted>)
auto uncovering(Accepted accepted, Refused refused)
{
    return UncoveringListener<Accepted, Refused>{std::move(accepted), std::move(refused)};
}
template <class Accepted> auto uncovering(Accepted accepted)
{
    return uncovering(std::move(accepted), [](int32_t) {});
}
template <std::derived_from<Object> Owner, class... Functions> auto uncovering(Owner* owner, Functions... functions)
{
    const auto owned = [&](auto function) {
        return [owner = Ref(owner), function = std::move(function)](const auto& reply) {
            if (owner) function(reply);
        };
    };
    return uncovering(owned(std::move(functions))...);
}

template <class... Functions> auto covered(Functions... functions)
{
    WaitingCover::show();
    return uncovering(std::move(functions)...);
}

/// Flag that is set while a reply is pending. Use it to prevent overlapping requests when no loading overlay blocks the player:
///
///     if (speaking_) return;
///     packets().Send_ReqUseSpeaker([mark = speaking_.begin()](const auto& reply) { … }, …);
///
/// The flag stays set as long as a listener holds a mark from begin().
class AwaitedReply
{
public:
    explicit operator bool() const { return !mark_.expired(); }
    std::shared_ptr<const void> begin()
    {
        std::shared_ptr<const void> mark = mark_.lock();
        if (!mark) mark_ = mark = std::make_shared<const int>();
        return mark;
    }

private:
    std::weak_ptr<const void> mark_;
};
