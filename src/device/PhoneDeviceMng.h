#pragma once

#include "device/Social.h"

/// Guest sign-in, identified by the device.
class PhoneDeviceMng : public Social
{
public:
    AuthType socialType() const override { return AuthType::Device; }
    void InitSocial(Listener listener) override { Login(std::move(listener)); }
    void Login(Listener listener) override;
};
