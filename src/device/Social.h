#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"
#include "net/AuthType.h"

#include <string>
#include <vector>

/// One of them: what it tells of the player, and the road to the service behind it.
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
    std::string AccountID; // at the service
    std::string Profile;   // the address of a small picture
    std::string Name, Email;
    std::vector<Friend> mFriends; // as the service last told them

    virtual AuthType socialType() const { return AuthType::None; }
    /// Restores the sign-in of an earlier run.
    virtual void InitSocial(Listener) {}
    virtual void Login(Listener) {}
    /// A class that has more to do for this calls the one here last.
    virtual void Logout(Action listener);
    virtual void RequestFriends() {}

protected:
    /// From now on the service's answer is awaited, in the place of one that was awaited before. After some minutes it
    /// counts as refused.
    void Await(Listener listener);
    /// An answer that comes too late counts for nothing.
    bool IsAwaited() const { return awaiting_.running(); }
    void Answer(bool success);

private:
    Task GiveUp();

    Listener listener_;
    TaskHandle awaiting_;
};
