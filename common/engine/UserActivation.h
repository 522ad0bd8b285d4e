#pragma once

#include <optional>

/// User activation (user gesture): whether code runs because of the player's input. An instance overrides the result of now()
/// while it exists, for example while the reply to a click is delivered.
class UserActivation
{
public:
    /// Whether the current code counts as caused by the player's input: the argument of the latest UserActivation that still
    /// exists, or isPressing() if there is none.
    static bool now();
    /// Whether a touch event is being delivered, or a key was pressed or released in this frame. The input module sets this
    /// function.
    static bool (*isPressing)();

    explicit UserActivation(bool asked);
    ~UserActivation() { said_ = before_; }
    UserActivation(const UserActivation&) = delete;
    UserActivation& operator=(const UserActivation&) = delete;

private:
    const std::optional<bool> before_;
    static constinit std::optional<bool> said_; // overrides isPressing() while set
};
