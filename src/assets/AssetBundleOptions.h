#pragma once

#include "assets/AssetDataBase.h"
#include "engine/Settings.h"

/// Options for loading assets, stored in the settings.
class AssetBundleOptions
{
public:
    static constexpr const char* optionKeyEnableLog = "AssetBundle.EnableLog";
    static constexpr const char* optionKeyMode = "AssetBundle.Mode";

    /// Whether successful asset loads are logged with their duration.
    static bool enableLog() { return Settings::integer(optionKeyEnableLog) != 0; }
    static void setEnableLog(bool enable) { Settings::setInteger(optionKeyEnableLog, enable); }
    static aMode Mode() { return static_cast<aMode>(Settings::integer(optionKeyMode)); }
    static void setMode(aMode mode) { Settings::setInteger(optionKeyMode, +mode); }
};
