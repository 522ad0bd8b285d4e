#pragma once

// Requests that the player waits for: a cover keeps his fingers away until the reply is here, or lost.
//
//     packets().Send_ReqChangeChanel(covered(this, [this](const auto&) { OnClose(false); }), channel);
//     packets().Send_ReqItemSell(covered([](const auto& reply) { … }, [](int32_t code) { … }), serials, counts);
//
// The first function gets the reply, unless that is a refusal; the second one, if there is one, gets the code of a
// refusal, or -1 when the reply is lost. Once the owner before them is gone, neither is called; without one, they are
// called whatever happens to the window.

#include "packets/PacketListener.h"

struct WaitingCover
{
    static void show();
    static int32_t latest();
    static void hide(int32_t cover); // unless there is another one now
};

/// What others change, too, can be old on the player's page: then his request is refused. A page with such a list says
/// once how it loads it, and does so after each refusal while it shows:
///
///     ReloadOnRefusal::loadWhenRefused(this, &UIStab::OnEnemy_Refresh);    // when the page is created
///
/// So it does when an answer was lost. That must not ask under a cover: refused itself, it would ask for ever.
class ReloadOnRefusal
{
public:
    template <class Page, class Class> static void loadWhenRefused(Page* page, void (Class::*load)())
    {
        pages_.add(page, [page, load] {
            if (page->isActive()) (page->*load)();
        });
    }
    /// For requests that go another way than `covered`.
    static void refused() { pages_(); }
    /// An answer did not come. However many are missed, all is loaded once.
    static void missed();

private:
    inline static Listeners<> pages_;
};

/// A listener for whichever request it is passed to.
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

/// Only hides the cover that there is now. Whoever wants another one than `covered` shows it himself: see InterWait.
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

/// Whether a reply is still to come, for those who ask without a cover, but only once at a time:
///
///     if (speaking_) return;
///     packets().Send_ReqUseSpeaker([mark = speaking_.begin()](const auto& reply) { … }, …);
///
/// The listener keeps the mark, and goes when the reply has come or is lost. Who asks again meanwhile waits for both.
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
