/*
 * Reports install attribution and game events to AppsFlyer through its Java class. Setup() starts
 * the service and sets the `setup` flag. The specific event methods build their names and
 * parameters and pass them to SendEvent(), which sends nothing until the flag is set. The on…
 * callbacks only write the service's replies to the log.
 */
#include "device/AppsFlyerSingleton.h"

#include "core/StringMng.h"
#include "device/Java.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Settings.h"

#include <set>

namespace
{
Held<JavaObject> service() { return Java::type("AppsFlyer"); }

void note(const char* callback, const std::string& text)
{
    Log::verbose("AppsFlyer: " + std::string(callback) + ' ' + text);
}
} // namespace

void AppsFlyerSingleton::Setup()
{
    Setup(Settings::text("AppsFlyerDevKey"), Settings::text("AppsFlyerAppID"), false, true);
}

void AppsFlyerSingleton::Setup(const std::string& devKey, const std::string&, bool isDebug, bool getConversionData)
{
    const auto self = instance();
    self->setup = true;
    service()->call("setIsDebug", isDebug);
    // The object's name tells the service where to send the conversion data. An empty name is
    // passed when none is wanted.
    service()->call("initSDK", devKey, getConversionData ? self->object()->name : std::string());
    service()->call("startSDK");
}

void AppsFlyerSingleton::SendEvent(const std::string& eventName, const std::vector<Parameter>& parameters)
{
    // Returns before the parameters are looked at, so duplicate names are reported only after
    // Setup().
    if (const auto self = Get(); !self || !self->setup) return;
    const auto values = Java::type("java.util.HashMap")->call<Held<JavaObject>>("new");
    std::set<std::string> names;
    for (const auto& [name, value] : parameters) {
        // A HashMap would silently replace the earlier value of a repeated name. The exception
        // leaves the loop before the event is sent.
        if (!names.insert(name).second) throw std::invalid_argument(name + " comes twice in " + eventName);
        values->call("put", name, value);
    }
    service()->call("sendEvent", eventName, values);
}

void AppsFlyerSingleton::SendEventLevelup(int level)
{
    // The comparison is exact and the milestones differ, so a call sends at most one event: level
    // 30 sends "30", but calls with 29 and then 31 send nothing.
    for (int milestone : {14, 30, 45, 60, 80, 100})
        if (level == milestone) SendEvent("af_level_achieved", {{"af_level", std::to_string(level)}});
}

void AppsFlyerSingleton::SendEventLogin() { SendEvent("af_login"); }
void AppsFlyerSingleton::SendEventFirstPayment() { SendEvent("af_firstpay"); }

void AppsFlyerSingleton::SendEventPurchase(int id, float price, const std::string& currency)
{
    SendEvent("af_purchase", {{"af_content_id", std::to_string(id)},
                              {"af_price", StringMng::Format("{0}", price)},
                              {"af_currency", currency}});
}

void AppsFlyerSingleton::SendEventTutorialComlete(bool success, int id)
{
    // Parameter values are texts, so the flag travels as a capitalised word and the number as its
    // digits.
    SendEvent("af_tutorial_completion",
              {{"af_success", success ? "True" : "False"}, {"af_content_id", std::to_string(id)}});
}

void AppsFlyerSingleton::SendEventEnterScene(const std::string& scene) { SendEvent("af_enter", {{"af_scene", scene}}); }

void AppsFlyerSingleton::SendEventClickButton(const std::string& scene, const std::string& button)
{
    SendEvent("af_click", {{"af_scene", scene}, {"af_button", button}});
}

void AppsFlyerSingleton::onConversionDataSuccess(const std::string& conversionData)
{
    if (setup) note("onConversionDataSuccess", conversionData);
}

void AppsFlyerSingleton::onConversionDataFail(const std::string& error)
{
    if (setup) note("onConversionDataFail", error);
}

void AppsFlyerSingleton::onAppOpenAttribution(const std::string& attributionData)
{
    if (setup) note("onAppOpenAttribution", attributionData);
}

void AppsFlyerSingleton::onAppOpenAttributionFailure(const std::string& error)
{
    if (setup) note("onAppOpenAttributionFailure", error);
}
