#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"

#include <string>

/// The ways to sign in.
enum class AuthType { None, Device, FaceBook, Google, Apple };

/// One of them.
class Social : public Component
{
public:
    std::string AccountID;

    virtual AuthType socialType() const { return AuthType::None; }
};

class SocialManager : public MonoSingleton<SocialManager>
{
public:
    /// None when there is no such sign-in.
    Ref<Social> GetSocial(AuthType) { UNBUILT(); }
    /// The one by which the player plays.
    Ref<Social> MainSocial() { UNBUILT(); }
    /// Of all sign-ins.
    void Logout(Action listener) { UNBUILT(listener); }
};
