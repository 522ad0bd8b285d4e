#pragma once

#include <optional>

/// User activation (user gesture): whether code runs because of the player's input, or by itself (see TapGuard::comesByItself).
/// Code that delivers a reply sets it, from the result of TouchArea::awaitReply:
///
///     const UserActivation activation(press != nullptr);
///     listener(reply);
class UserActivation
{
public:
    /// Whether this code runs because of the player's input: during a touch or key event, or in a reply or task that continues
    /// a recent one.
    static bool now();
    /// Whether the player is touching or typing something. The input module sets this function.
    static bool (*isPressing)();

    explicit UserActivation(bool asked);
    ~UserActivation() { said_ = before_; }
    UserActivation(const UserActivation&) = delete;
    UserActivation& operator=(const UserActivation&) = delete;

private:
    const std::optional<bool> before_;
    static constinit std::optional<bool> said_; // overrides isPressing() while set
};
