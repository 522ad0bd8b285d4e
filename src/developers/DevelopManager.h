#pragma once

#include "core/SingletonBase.h"
#include "engine/Callback.h"

#include <string>

/// What developers do in the running game: commands, typed into the chat, and what the options panel changes.
class DevelopManager : public SingletonBase<DevelopManager>
{
public:
    std::string szDevCommand; // the last one, without "/"
    int32_t devOrderID = 0;
    float Duration = 0.2f, Amount = 0.05f, Speed = 20, Pow = 0.2f; // of a camera shake of intensity 100

    /// A line that the player has written. False when it is no command, but something to say. The action runs once the
    /// server has done it.
    bool DevelopeOrder(const std::string& szText, Action actionResponse = {});

    /// Prints what this client is, and where it connects to.
    static void AppInfo();
    static std::string StartupInfo();

    /// Only to where a gate leads.
    static void SendWarpZone(int32_t warpZoneID);
    static bool ExistZone(int32_t warpZoneID);

    /// There is a camera of the field.
    static bool CheckInGameCameraActive();
    static bool CameraRotateOnOff();
    static void SetCameraRotateOnOff(bool on);

private:
    bool ClientOrder(const std::string& szOrder);
};
