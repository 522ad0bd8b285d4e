// Desktop stand-ins for analytics, install attribution and push notifications. Send nothing; the verbose log shows their calls.

#include "device/desktop/PhoneThread.h"
#include "device/Java.h"
#include "device/NativeManager.h"
#include "engine/Json.h"
#include "engine/Log.h"

namespace
{
/// Object that accepts any method, and logs calls of unknown ones.
class Listening : public JavaObject
{
public:
    using JavaObject::JavaObject;

    JavaValue invoke(const std::string& method, const Arguments& arguments) override
    {
        if (has(method)) return JavaObject::invoke(method, arguments);
        std::string values;
        for (const JavaValue& value : arguments) values += (values.empty() ? "" : ", ") + value.text();
        Log::verbose(className().substr(className().rfind('.') + 1) + '.' + method + '(' + values + ')');
        return {};
    }
};

/// Stand-in for Java's key-value containers: records the added values as text. Created by the method "new" of its class.
class NamedValues : public JavaObject
{
public:
    explicit NamedValues(const std::string& className) : JavaObject(className)
    {
        for (const char* put : {"put", "putString", "putLong", "putDouble"})
            on(put, [this](std::string name, JavaValue value) {
                values_ += (values_.empty() ? "" : ", ") + name + ": " + value.text();
            });
    }
    std::string toString() const override { return '{' + values_ + '}'; }

    static void addNew(JavaObject& type)
    {
        type.on("new", [name = type.className()] { return std::make_shared<NamedValues>(name); });
    }

private:
    std::string values_;
};

bool offer(const std::string& name, void (*addMethods)(JavaObject& type) = nullptr)
{
    return Java::offer(name, [name, addMethods] {
        auto type = std::make_shared<Listening>(name);
        if (addMethods) addMethods(*type);
        return type;
    });
}

/// Adds a method that logs a topic and reports success.
void addTopicMethod(JavaObject& service, const std::string& name)
{
    service.on(name, [name](std::string topic, Held<JavaObject> listener) {
        Log::verbose("MessageService." + name + "(\"" + topic + "\")");
        onPhoneThread([listener] { listener->call("OnSuccess"); });
    });
}

const bool offeredServices[] = {
    offer("org.libsdl.app.SDLActivity",
          [](JavaObject& type) {
              type.on("getContext", [] { return std::make_shared<JavaObject>("org.libsdl.app.SDLActivity"); });
          }),

    offer("android.os.Bundle", NamedValues::addNew),
    offer("java.util.HashMap", NamedValues::addNew),
    offer("com.google.firebase.analytics.FirebaseAnalytics",
          [](JavaObject& type) {
              type.on("getInstance", [](Held<JavaObject>) { return std::make_shared<Listening>("FirebaseAnalytics"); });
          }),

    offer("AppsFlyer",
          [](JavaObject& type) {
              type.on("initSDK", [](std::string, std::string listener) { // do not log the key
                  if (!listener.empty())
                      Java::sendMessage(listener, "onConversionDataSuccess", R"({"af_status":"Organic"})");
              });
          }),

    offer("com.vantor.message.NotificationControler"),
    offer("com.vantor.message.MessageService",
          [](JavaObject& type) {
              type.on("getToken", [](Held<JavaObject> listener) {
                  const std::string token = "desktop-" + NativeManager::GetGenerationUniqueID();
                  onPhoneThread([listener, token] { listener->call("OnSuccess", token); });
              });
              addTopicMethod(type, "subscribeToTopic");
              addTopicMethod(type, "unsubscribeFromTopic");
          }),

    offer("Community",
          [](JavaObject& type) {
              type.on("init", [](std::string, std::string, int64_t, int64_t) {}); // do not log the keys
          }),
};
} // namespace
