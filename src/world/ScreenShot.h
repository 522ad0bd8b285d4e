#pragma once

#include "core/MonoSingleton.h"

struct PermissionResult;

/// Takes screenshots of the world, without the interface, and saves them on the device.
class ScreenShot : public MonoSingleton<ScreenShot>
{
public:
    void ClickScreenShot();
    void PermissionCallBack(const PermissionResult& mResult);
    static void HideUI();
    static void ShowUI();
    /// Shows or hides the windows, and the texts above entities. Hidden windows cannot be touched.
    static void ShowInterface(bool shows);

private:
    Task Save();
    static void AfterSaving(const std::string& error);
};
