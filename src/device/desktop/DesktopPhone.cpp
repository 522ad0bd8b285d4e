// What a desktop answers in the place of com.vantor.main.NativeManager.

#include "device/desktop/PhoneDialog.h"
#include "device/Java.h"
#include "device/NativeManager.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/render/Renderer.h"
#include "engine/Settings.h"
#include "engine/ui/UIRoot.h"

#include <fstream>
#include <netdb.h>
#include <unistd.h>

namespace
{
std::string folder(const char* name)
{
    const auto path = App::dataPath() / name;
    create_directories(path);
    return path;
}

/// "zh-TW" of LANG=zh_TW.UTF-8
std::string language()
{
    const char* set = std::getenv("LANG");
    std::string name = set ? set : "";
    name = name.substr(0, name.find_first_of(".@"));
    std::ranges::replace(name, '_', '-');
    return name == "C" || name == "POSIX" ? "" : name;
}

int64_t kilobytes(int64_t pages) { return pages * sysconf(_SC_PAGESIZE) / 1024; }

std::string usedMemory()
{
    int64_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return std::to_string(kilobytes(resident));
}

/// A JSON list.
std::string addressesOf(const std::string& host)
{
    Json addresses = Json::array();
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(host.c_str(), nullptr, &wanted, &found) != 0) return addresses.text();
    for (const addrinfo* address = found; address; address = address->ai_next) {
        char text[NI_MAXHOST];
        if (getnameinfo(address->ai_addr, address->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0)
            addresses.add(text);
    }
    freeaddrinfo(found);
    return addresses.text();
}

std::string saveScreen(const std::string& name)
{
    const auto picture = Renderer::screenshot();
    if (!picture) return "there is no screen";
    const auto file = folder("Pictures") / std::filesystem::path(name + ".png").filename();
    return picture->savePng(file) ? "" : "cannot write " + file.string();
}

std::string grantAll(const std::vector<std::string>& permissions)
{
    std::vector<PermissionResult> results;
    for (const std::string& permission : permissions)
        results.push_back({permission, false, Permission::PERMISSION_GRANTED});
    return toJson(results).text();
}

Held<JavaObject> makePhone()
{
    using std::string;
    auto phone = std::make_shared<JavaObject>("com.vantor.main.NativeManager");

    phone->on("showDialog", [](string bridge, string callback, string title, string message, string button0,
                               string button1, bool cancelable) {
        PhoneDialog::show(title, message, button0, button1, cancelable, [bridge, callback](int button) {
            Java::sendMessage(bridge, callback, std::to_string(button));
        });
    });
    phone->on("showToast", [](string message) { Log::information("Toast: " + message); });
    phone->on("ShowIndicator", [] { Log::information("Busy"); });
    phone->on("HideIndicator", [] { Log::information("No more busy"); });

    phone->on("GetSystemLanguage", language);
    phone->on("GetAndroidID", [] { return NativeManager::GetGenerationUniqueID().substr(0, 16); });
    phone->on("GetDisplayWidth", Screen::width);
    phone->on("GetDisplayHeight", Screen::height);
    phone->on("GetTotalMemory", [] { return kilobytes(sysconf(_SC_PHYS_PAGES)); });
    phone->on("GetUesdMemory",
              [](string bridge, string callback) { Java::sendMessage(bridge, callback, usedMemory()); });

    phone->on("getInternalStorage", [] { return App::dataPath().string(); });
    phone->on("getExternalStorage", [] { return folder("Shared"); });
    phone->on("GetDownloadStorage", [] { return folder("Download"); });
    phone->on("IsExternalStorageWritable", [] { return true; });
    phone->on("deleteCache", [] {}); // it has no cache
    phone->on("ScreenShot", [](string fileName, string bridge, string callback) {
        Java::sendMessage(bridge, callback, saveScreen(fileName));
    });

    phone->on("GetHostAddress", addressesOf);

    phone->on("CheckPermission", [](string) { return Permission::PERMISSION_GRANTED; });
    phone->on("requestPermission", [](std::vector<string> permissions, string bridge, string callback) {
        Java::sendMessage(bridge, callback, grantAll(permissions));
    });
    phone->on("AppDetailsActivity", [] { Log::information("A phone would show its page about this app."); });

    // The setting "NoPhoneServices" = 1 makes it a phone without a store.
    phone->on("IsGooglePlayServices", [] { return Settings::integer("NoPhoneServices") == 0; });
    phone->on("SetupGooglePlayServices", [] { Log::information("A phone would offer to install its services."); });
    return phone;
}

const bool offeredPhone = Java::offer("com.vantor.main.NativeManager", [] {
    auto type = std::make_shared<JavaObject>("com.vantor.main.NativeManager");
    type->on("Instance", [phone = makePhone()] { return phone; });
    return type;
});
} // namespace
