#include "device/Social.h"

#include "engine/Log.h"

void Social::Logout(Action listener)
{
    IsLogin = false;
    AccountID.clear();
    Profile.clear();
    Email.clear();
    mFriends.clear();
    listener();
}

void Social::Await(Listener listener)
{
    awaiting_.stop();
    listener_ = std::move(listener);
    awaiting_ = startTask(GiveUp());
}

Task Social::GiveUp()
{
    constexpr float timeout = 1200; // seconds; the player may need time to enter a password
    co_await RealSeconds(timeout);
    Log::warning("A sign-in service does not answer.");
    Answer(false);
}

void Social::Answer(bool success)
{
    awaiting_.stop();
    IsLogin = success;
    std::exchange(listener_, {})(success);
}
