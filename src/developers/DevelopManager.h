#pragma once

#include "core/SingletonBase.h"
#include "engine/Callback.h"

#include <string>

/// Developer functions for the running game, such as chat commands and warps to other zones.
class DevelopManager : public SingletonBase<DevelopManager>
{
public:
    std::string szDevCommand; // last command, without "/"
    int32_t devOrderID = 0;
    float Duration = 0.2f, Amount = 0.05f, Speed = 20, Pow = 0.2f; // camera shake of intensity 100

    /// Executes a chat line that begins with "/" as a developer command. Calls `actionResponse` after the server has executed
    /// the command successfully. Returns false for other lines.
    bool DevelopeOrder(const std::string& szText, Action actionResponse = {});

    /// Shows the client's version and the server addresses in the developer console of the chat window.
    static void AppInfo();
    static std::string StartupInfo();

    /// Asks the server to move the player to a zone. Does nothing if no warp leads there.
    static void SendWarpZone(int32_t warpZoneID);
    static bool ExistZone(int32_t warpZoneID);

    /// Whether the in-game camera is available.
    static bool CheckInGameCameraActive();
    static bool CameraRotateOnOff();
    static void SetCameraRotateOnOff(bool on);

private:
    bool ClientOrder(const std::string& szOrder);
};
