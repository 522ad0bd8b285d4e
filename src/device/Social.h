#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"
#include "net/AuthType.h"

#include <string>
#include <vector>

/// Base class of sign-in services. Contains the player's profile and friends at the service.
class Social : public Component
{
public:
    using Listener = Callback<void(bool)>;

    struct Friend
    {
        AuthType Type{};
        std::string Account, Name, Profile;
    };

    bool IsLogin = false;
    std::string AccountID; // account id at the service
    std::string Profile;   // address of a small picture
    std::string Name, Email;
    std::vector<Friend> mFriends; // last received list

    virtual AuthType socialType() const { return AuthType::None; }
    /// Hook for repeating an earlier sign-in.
    virtual void InitSocial(Listener) {}
    virtual void Login(Listener) {}
    /// Signs out. Overrides call this function at the end.
    virtual void Logout(Action listener);
    virtual void RequestFriends() {}

protected:
    /// Sets the listener for the service's reply, and replaces a previous one. After a timeout, the sign-in counts as refused.
    void Await(Listener listener);
    /// Whether the service's reply to a sign-in is still expected.
    bool IsAwaited() const { return awaiting_.running(); }
    void Answer(bool success);

private:
    Task GiveUp();

    Listener listener_;
    TaskHandle awaiting_;
};
