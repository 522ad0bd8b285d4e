#pragma once

#include "core/MonoSingleton.h"
#include "engine/Layout.h"

#include <deque>
#include <future>
#include <string>
#include <vector>

class Culture;

/// What the phone said to one permission.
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

/// A place to connect to.
struct HostEndPoint
{
    std::string address; // IPv4 or IPv6, in digits
    int port = 0;

    friend bool operator==(const HostEndPoint&, const HostEndPoint&) = default;
};

/// What the game asks of the phone itself. Everything is called on the main thread, and answers come there.
///
///     NativeManager::showDialog(text("Notice"), text("ErrorConnect"), text("Ok"), "", false, {});
class NativeManager : public MonoSingleton<NativeManager>
{
public:
    using Listener = Callback<void(const std::string&)>;

    /// Asks the player. The listener gets the number of the button: "0", or "1" also when the dialog is dismissed.
    /// Without a text for the second button there is only the first. Dialogs show one after the other.
    static void showDialog(const std::string& title, const std::string& message, const std::string& button0,
                           const std::string& button1, bool cancelable, Listener listener);
    static void ShowToast(const std::string& message);
    static void ShowIndicator();
    static void HideIndicator();

    static const Culture& GetSystemCulture();
    /// "TW"
    static std::string GetSystemRegion();
    /// The country that the player is in, as "TW"; where that is not known, the player's language.
    static void GetCountryCode(Listener requst);

    static void GetUsedMemory(Callback<void(int)> listener);
    static int GetTotalMemory();
    static std::string GetAndroidID();
    /// Of this device: made once, and kept in the data folder.
    static std::string GetGenerationUniqueID();
    static int GetDisplayWidth(); // in pixels
    static int GetDisplayHeight();

    /// The listener gets the phone's error text.
    static void ScreenShot(const std::string& fileName, Listener resultFunction);

    static bool IsGoogleServices();
    static void SetupGooglePlayServices();

    static std::string GetInternalStorage();
    static std::string GetExternalStorage();
    static std::string GetDownloadStorage();
    static bool IsExternalStorageWritable();
    static void CleanCache();
    static bool addSkipBackupFolder(const std::string&) { return true; }

    /// In the order in which they should be tried; none when the host is not known. It can take long, and nobody has to
    /// wait for it.
    static std::future<std::vector<HostEndPoint>> GetHostAddress(const std::string& HostName, int port);

    static int CheckPermission(const std::string& permission);
    /// Throws std::invalid_argument without any permission.
    static void RequestPermission(const std::vector<std::string>& permissions,
                                  Callback<void(const std::vector<PermissionResult>&)> resultFunction);
    static void AppDetailsActivity();

    static void Quit();
    static void AskToQuit();

    // The phone's answers.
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

    std::deque<Dialog> m_Dialogs; // the first one is showing
    Callback<void(int)> m_ListenerUsedMemory;
    Listener mSceenShotResultFunction;
    Callback<void(const std::vector<PermissionResult>&)> mResultFunction;
};
