#pragma once

#include "core/MonoSingleton.h"
#include "engine/Slots.h"

#include <string>

class JavaObject;

/// Messages that are pushed to the phone.
class Notification : public MonoSingleton<Notification>
{
public:
    void Setup();

    // These do nothing before Setup.
    void SubscribeToTopic(const std::string& topic);
    void UnsubscribeFromTopic(const std::string& topic);
    /// The player can switch each channel off in the phone's settings.
    void CreateChannel(const std::string& Id, const std::string& name, const std::string& description);
    void RemoveChannel(const std::string& Id);

    /// Empty until the phone has told it.
    const std::string& GetDeviceToken() const { return mToken; }
    /// With the server of the setting "PushRegistration".
    void RegistToServer(const std::string& userId, const std::string& Id, int type, const std::string& deviceToken);

private:
    std::string mToken;
    Held<JavaObject> MessageService, NotificationControler;
};
