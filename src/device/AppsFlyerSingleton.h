#pragma once

#include "core/MonoSingleton.h"
#include "engine/Layout.h"

#include <string>
#include <vector>

/// Install attribution: reports events, such as logins and purchases, to the advertising service. Does nothing before Setup().
class AppsFlyerSingleton : public MonoSingleton<AppsFlyerSingleton>
{
public:
    struct Parameter
    {
        std::string name, value;
    };

    /// Starts reporting, with the developer key in the setting "AppsFlyerDevKey".
    static void Setup();
    static void Setup(const std::string& devKey, const std::string& appID, bool isDebug, bool getConversionData);

    /// Sends an event. Throws std::invalid_argument for duplicate parameter names.
    static void SendEvent(const std::string& eventName, const std::vector<Parameter>& parameters = {});
    /// Sends an event if the level is a milestone. Ignores other levels.
    static void SendEventLevelup(int level);
    static void SendEventLogin();
    static void SendEventFirstPayment();
    static void SendEventPurchase(int id, float price, const std::string& currency);
    static void SendEventTutorialComlete(bool success, int id);
    static void SendEventEnterScene(const std::string& scene);
    static void SendEventClickButton(const std::string& scene, const std::string& button);

    // Callbacks with the source of the installation.
    virtual void onConversionDataSuccess(const std::string& conversionData);
    virtual void onConversionDataFail(const std::string& error);
    virtual void onAppOpenAttribution(const std::string& attributionData);
    virtual void onAppOpenAttributionFailure(const std::string& error);

    LAYOUT_HANDLERS(onConversionDataSuccess, onConversionDataFail, onAppOpenAttribution, onAppOpenAttributionFailure)

private:
    bool setup = false;
};
