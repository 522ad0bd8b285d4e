#pragma once

#include "core/MonoSingleton.h"
#include "engine/Slots.h"

#include <string>

class JavaObject;

/// Push notifications.
class Notification : public MonoSingleton<Notification>
{
public:
    void Setup();

    // Without effect before Setup().
    void SubscribeToTopic(const std::string& topic);
    void UnsubscribeFromTopic(const std::string& topic);
    /// Creates a notification channel, which the player can disable in the phone's settings.
    void CreateChannel(const std::string& Id, const std::string& name, const std::string& description);
    void RemoveChannel(const std::string& Id);

    /// Returns the device token; empty until the phone has sent it.
    const std::string& GetDeviceToken() const { return mToken; }
    /// Registers the device with the server in the setting "PushRegistration".
    void RegistToServer(const std::string& userId, const std::string& Id, int type, const std::string& deviceToken);

private:
    std::string mToken;
    Held<JavaObject> MessageService, NotificationControler;
};
