#pragma once

#include "core/MonoSingleton.h"

struct PermissionResult;

/// Takes pictures of the world, without the interface. The phone keeps them.
class ScreenShot : public MonoSingleton<ScreenShot>
{
public:
    void ClickScreenShot();
    void PermissionCallBack(const PermissionResult& mResult);
    static void HideUI();
    static void ShowUI();
    /// The windows, and the names over heads. Hidden, nothing of it can be touched either.
    static void ShowInterface(bool shows);

private:
    Task Save();
    static void AfterSaving(const std::string& error);
};
