#pragma once

#include "core/SingletonBase.h"
#include "engine/Callback.h"

#include <string>

/// Developer functions in the running game: commands in the chat, and the settings of the options panel.
class DevelopManager : public SingletonBase<DevelopManager>
{
public:
    std::string szDevCommand; // last command, without "/"
    int32_t devOrderID = 0;
    float Duration = 0.2f, Amount = 0.05f, Speed = 20, Pow = 0.2f; // camera shake of intensity 100

    /// Executes a chat line that is a command. False if it is not one. Calls `actionResponse` after the server has executed it.
    bool DevelopeOrder(const std::string& szText, Action actionResponse = {});

    /// Prints the client's version and server addresses.
    static void AppInfo();
    static std::string StartupInfo();

    /// Warps to a zone, if a gate leads there.
    static void SendWarpZone(int32_t warpZoneID);
    static bool ExistZone(int32_t warpZoneID);

    /// Whether there is a field camera.
    static bool CheckInGameCameraActive();
    static bool CameraRotateOnOff();
    static void SetCameraRotateOnOff(bool on);

private:
    bool ClientOrder(const std::string& szOrder);
};
