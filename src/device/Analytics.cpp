/*
 * Forwards events, user properties and collection settings to the Firebase Analytics object on the
 * Java side. Setup() fetches that object and keeps it in the singleton. The other methods all end
 * in Call(), which drops the request while there is no such object. Events with parameters are
 * first packed into an Android Bundle.
 */
#include "device/Analytics.h"

#include "device/Java.h"
#include "engine/StackTrace.h"

void Analytics::Setup()
{
    const auto self = instance();
    self->context = Java::type("org.libsdl.app.SDLActivity")->call<Held<JavaObject>>("getContext");
    self->analytics = Java::type("com.google.firebase.analytics.FirebaseAnalytics")
                          ->call<Held<JavaObject>>("getInstance", self->context);
}

template <class... Values> void Analytics::Call(const char* method, const Values&... values)
{
    if (const auto self = Get(); self && self->analytics) self->analytics->call(method, values...);
}

void Analytics::LogEvent(const std::string& name) { Call("logEvent", name, nullptr); }

void Analytics::LogEvent(const std::string& name, const std::string& parameterName, const Value& parameterValue)
{
    LogEvent(name, {{parameterName, parameterValue}});
}

void Analytics::LogEvent(const std::string& name, const std::vector<Parameter>& parameters)
{
    const auto bundle = Java::type("android.os.Bundle")->call<Held<JavaObject>>("new");
    // Inside the loop `name` is the parameter's name and hides the event's name, which is visible
    // again for the final Call().
    for (const auto& [name, value] : parameters) {
        // The order must match the alternatives of Value, because index() selects the method. An
        // int64_t has index 1 and so goes to "putLong".
        constexpr const char* put[] = {"putString", "putLong", "putDouble"};
        std::visit([&](const auto& of) { bundle->call(put[value.index()], name, of); }, value);
    }
    Call("logEvent", name, bundle);
}

void Analytics::SetCurrentScreen(const std::string& screenName, const Ref<Component>& behaviour)
{
    LogEvent(Event::SCREEN_VIEW, {{Param::SCREEN_CLASS, typeName(*behaviour)}, {Param::SCREEN_NAME, screenName}});
}

void Analytics::SetAnalyticsCollectionEnabled(bool enabled) { Call("setAnalyticsCollectionEnabled", enabled); }

void Analytics::setMinimumSessionDuration(int64_t milliseconds) { Call("setMinimumSessionDuration", milliseconds); }

void Analytics::SetSessionTimeoutDuration(int64_t milliseconds) { Call("setSessionTimeoutDuration", milliseconds); }

void Analytics::SetUserProperty(const std::string& name, const std::string& property)
{
    Call("setUserProperty", name, property);
}

void Analytics::SetUserId(const std::string& userId) { Call("setUserId", userId); }
