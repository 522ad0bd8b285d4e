#pragma once

#include "core/MonoSingleton.h"
#include "engine/Layout.h"

#include <deque>
#include <future>
#include <string>
#include <vector>

class Culture;

struct PermissionResult
{
    std::string permission;
    bool show = false;
    int result = 0; // PERMISSION_GRANTED or PERMISSION_DENIED

    FIELDS(permission, show, result)
};

struct Permission
{
    static constexpr int PERMISSION_GRANTED = 0;
    static constexpr int PERMISSION_DENIED = -1;
    static constexpr const char* ACCESS_FINE_LOCATION = "android.permission.ACCESS_FINE_LOCATION";
    static constexpr const char* ACCESS_COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
    static constexpr const char* CAMERA = "android.permission.CAMERA";
    static constexpr const char* GET_ACCOUNTS = "android.permission.GET_ACCOUNTS";
    static constexpr const char* READ_EXTERNAL_STORAGE = "android.permission.READ_EXTERNAL_STORAGE";
    static constexpr const char* WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
};

struct HostEndPoint
{
    std::string address; // numeric IPv4 or IPv6 address
    int port = 0;

    friend bool operator==(const HostEndPoint&, const HostEndPoint&) = default;
};

/// Device and operating system functions, such as system dialogs, storage folders and permissions. Main thread only; callbacks
/// also run there.
class NativeManager : public MonoSingleton<NativeManager>
{
public:
    using Listener = Callback<void(const std::string&)>;

    /// Shows a system dialog as soon as the previous ones are closed. Calls the listener with the number of the pressed button,
    /// "0" or "1". Dismissing the dialog counts as the last button. If `button1` is empty, there is only one button.
    static void showDialog(const std::string& title, const std::string& message, const std::string& button0,
                           const std::string& button1, bool cancelable, Listener listener);
    static void ShowToast(const std::string& message);
    static void ShowIndicator();
    static void HideIndicator();

    static const Culture& GetSystemCulture();
    /// Returns the region of the system, such as "TW".
    static std::string GetSystemRegion();
    /// Determines the player's country from the network address, and calls the listener with its code, such as "TW". If the
    /// country is unknown, passes the code of the system language instead, such as "ZH".
    static void GetCountryCode(Listener requst);

    static void GetUsedMemory(Callback<void(int)> listener);
    static int GetTotalMemory();
    static std::string GetAndroidID();
    /// Returns the device number that is stored in the data folder. Generates a missing one.
    static std::string GetGenerationUniqueID();
    static int GetDisplayWidth(); // in pixels
    static int GetDisplayHeight();

    /// Saves a screenshot. Calls the listener with an error message, which is empty on success.
    static void ScreenShot(const std::string& fileName, Listener resultFunction);

    static bool IsGoogleServices();
    static void SetupGooglePlayServices();

    static std::string GetInternalStorage();
    static std::string GetExternalStorage();
    static std::string GetDownloadStorage();
    static bool IsExternalStorageWritable();
    static void CleanCache();
    static bool addSkipBackupFolder(const std::string&) { return true; }

    /// Resolves a host name in the background. The result lists the addresses in order of preference, and is empty on failure.
    /// Destroying the future does not block.
    static std::future<std::vector<HostEndPoint>> GetHostAddress(const std::string& HostName, int port);

    static int CheckPermission(const std::string& permission);
    /// Requests permissions. Throws std::invalid_argument for an empty list.
    static void RequestPermission(const std::vector<std::string>& permissions,
                                  Callback<void(const std::vector<PermissionResult>&)> resultFunction);
    static void AppDetailsActivity();

    static void Quit();
    static void AskToQuit();

    // Callbacks of the phone.
    void onDialogResult(const std::string& result);
    void onUsedMemory(int result);
    void ScreenShotResultFunction(const std::string& error);
    void RequestPermissionResult(const std::string& result);

    LAYOUT_HANDLERS(onDialogResult, onUsedMemory, ScreenShotResultFunction, RequestPermissionResult)

private:
    struct Dialog
    {
        std::string title, message, button0, button1;
        bool cancelable = true;
        Listener listener;
    };

    void ShowFirstDialog();

    std::deque<Dialog> m_Dialogs; // the first one is visible
    Callback<void(int)> m_ListenerUsedMemory;
    Listener mSceenShotResultFunction;
    Callback<void(const std::vector<PermissionResult>&)> mResultFunction;
};
