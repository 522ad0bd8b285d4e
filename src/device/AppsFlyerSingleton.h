#pragma once

#include "core/MonoSingleton.h"
#include "engine/Layout.h"

#include <string>
#include <vector>

/// Tells the advertisers' service how far players come. Until Setup has run, nothing is sent.
class AppsFlyerSingleton : public MonoSingleton<AppsFlyerSingleton>
{
public:
    struct Parameter
    {
        std::string name, value;
    };

    /// With the keys of the settings "AppsFlyerDevKey" and "AppsFlyerAppID".
    static void Setup();
    static void Setup(const std::string& devKey, const std::string& appID, bool isDebug, bool getConversionData);

    /// Throws std::invalid_argument when a name comes twice.
    static void SendEvent(const std::string& eventName, const std::vector<Parameter>& parameters = {});
    /// Only for the levels that count as milestones.
    static void SendEventLevelup(int level);
    static void SendEventLogin();
    static void SendEventFirstPayment();
    static void SendEventPurchase(int id, float price, const std::string& currency);
    static void SendEventTutorialComlete(bool success, int id);
    static void SendEventEnterScene(const std::string& scene);
    static void SendEventClickButton(const std::string& scene, const std::string& button);

    // How the player came to install the game, as the service tells it.
    virtual void onConversionDataSuccess(const std::string& conversionData);
    virtual void onConversionDataFail(const std::string& error);
    virtual void onAppOpenAttribution(const std::string& attributionData);
    virtual void onAppOpenAttributionFailure(const std::string& error);

    LAYOUT_HANDLERS(onConversionDataSuccess, onConversionDataFail, onAppOpenAttribution, onAppOpenAttributionFailure)

private:
    bool setup = false;
};
