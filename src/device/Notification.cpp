#include "device/Notification.h"

#include "device/Java.h"
#include "device/NativeManager.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "engine/Settings.h"

namespace
{
/// Returns a listener that ignores all results.
Held<JavaObject> silentListener(const std::string& interface)
{
    auto listener = std::make_shared<JavaObject>("com.vantor.message.MessageService$" + interface);
    listener->on("OnSuccess", [] {});
    listener->on("OnFailure", [](int, std::string) {});
    return listener;
}
} // namespace

void Notification::Setup()
{
    MessageService = Java::type("com.vantor.message.MessageService");
    NotificationControler = Java::type("com.vantor.message.NotificationControler");

    // The service replies on its own thread.
    const auto setToken = [self = Ref(this)](std::string token) {
        Frame::post([self, token = std::move(token)] {
            if (self) self->mToken = token;
        });
    };
    auto listener = std::make_shared<JavaObject>("com.vantor.message.MessageService$OnGetTokenCompletedListener");
    listener->on("OnSuccess", setToken);
    listener->on("OnFailure", [setToken](int, std::string) { setToken({}); });
    MessageService->call("getToken", listener);
}

void Notification::SubscribeToTopic(const std::string& topic)
{
    if (MessageService)
        MessageService->call("subscribeToTopic", topic, silentListener("OnSubscribeToTopicCompletedListener"));
}

void Notification::UnsubscribeFromTopic(const std::string& topic)
{
    if (MessageService)
        MessageService->call("unsubscribeFromTopic", topic, silentListener("OnUnsubscribeFromTopicCompletedListener"));
}

void Notification::CreateChannel(const std::string& Id, const std::string& name, const std::string& description)
{
    if (NotificationControler) NotificationControler->call("CreateChannel", Id, name, description);
}

void Notification::RemoveChannel(const std::string& Id)
{
    if (NotificationControler) NotificationControler->call("RemoveChannel", Id);
}

void Notification::RegistToServer(const std::string& userId, const std::string& Id, int type, const std::string&)
{
    const std::string url = Settings::text("PushRegistration"), phone = NativeManager::GetGenerationUniqueID(),
                      game = std::to_string(type);
    const HttpFields forms[] = {{{"szRegId", Id}, {"szPhoneId", phone}, {"nGameType", game}, {"nOsType", "1"}},
                                {{"szPhoneId", phone}, {"nGameType", game}, {"szGameId", userId}}};
    for (const HttpFields& fields : forms) {
        HttpRequest request = HttpRequest::form(url, fields);
        request.timeLimit = 10;
        Http::send(std::move(request), nullptr);
    }
}
