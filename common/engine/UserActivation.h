#pragma once

#include <optional>

/// Whether the player has asked for what happens now, or it comes by itself: see TapGuard::comesByItself. Whoever brings
/// the reply to a request says so meanwhile, with what TouchArea::awaitReply has returned for it:
///
///     const UserActivation activation(press != nullptr);
///     listener(reply);
class UserActivation
{
public:
    /// He is touching or typing something in this moment; or a reply, or a task, goes on with what that has just begun.
    static bool now();
    /// Whether he is touching or typing something. Whoever reads touches and keys sets it.
    static bool (*isPressing)();

    explicit UserActivation(bool asked);
    ~UserActivation() { said_ = before_; }
    UserActivation(const UserActivation&) = delete;
    UserActivation& operator=(const UserActivation&) = delete;

private:
    const std::optional<bool> before_;
    static constinit std::optional<bool> said_; // which holds whatever key moves in this frame
};
