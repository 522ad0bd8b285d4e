#pragma once

#include "device/Social.h"

/// Guests: whoever has this device is the player.
class PhoneDeviceMng : public Social
{
public:
    AuthType socialType() const override { return AuthType::Device; }
    void InitSocial(Listener listener) override { Login(std::move(listener)); }
    void Login(Listener listener) override;
};
