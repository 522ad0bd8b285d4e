#pragma once

#include "core/MonoSingleton.h"
#include "device/AnalyticsNames.h"
#include "engine/Slots.h"

#include <string>
#include <variant>
#include <vector>

class JavaObject;

/// Analytics: reports the player's actions as named events. Does nothing before Setup().
///
///     Analytics::LogEvent("inven_weapon");
///     Analytics::LogEvent("changeScene", "name", scene);
///     Analytics::LogEvent(Analytics::Event::LEVEL_UP, {{Analytics::Param::LEVEL, level}, …});
class Analytics : public MonoSingleton<Analytics>
{
public:
    using Event = AnalyticsEvent;
    using Param = AnalyticsParam;
    using UserProperty = AnalyticsUserProperty;

    using Value = std::variant<std::string, int64_t, double>;
    struct Parameter
    {
        std::string name;
        Value value;
    };

    static void Setup();

    static void LogEvent(const std::string& name);
    static void LogEvent(const std::string& name, const std::string& parameterName, const Value& parameterValue);
    static void LogEvent(const std::string& name, const std::vector<Parameter>& parameters);
    /// Reports a "screen_view" event with `screenName` and the class name of `behaviour`.
    static void SetCurrentScreen(const std::string& screenName, const Ref<Component>& behaviour);

    static void SetAnalyticsCollectionEnabled(bool enabled);
    static void setMinimumSessionDuration(int64_t milliseconds);
    static void SetSessionTimeoutDuration(int64_t milliseconds);
    static void SetUserProperty(const std::string& name, const std::string& property);
    static void SetUserId(const std::string& userId);

private:
    template <class... Values> static void Call(const char* method, const Values&... values);

    Held<JavaObject> context, analytics;
};
