#include "device/NativeManager.h"

#include "core/Culture.h"
#include "device/Java.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Settings.h"
#include "net/DeviceNumber.h"
#include "net/HostFolder.h"

#include <arpa/inet.h>
#include <random>
#include <thread>

namespace
{
Held<JavaObject> phone() { return Java::type("com.vantor.main.NativeManager")->call<Held<JavaObject>>("Instance"); }

// Cached until the program ends.
const Culture* SystemDefault = nullptr;
std::string SystemRegion, CountryCode;

std::string capitals(std::string text)
{
    for (char& c : text) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
    return text;
}

/// Returns the region of a culture, such as "TW" for "zh-TW".
std::string regionOf(const Culture& culture) { return culture.name().substr(culture.name().find('-') + 1); }

std::string countryFrom(const HttpReply& reply)
{
    std::string country;
    Guard("the look-up of the player's country", [&] {
        const Json answer = reply.ok() ? Json::parse(reply.body) : Json();
        if (answer["status"].toText() == "success") country = answer["countryCode"].toText();
    });
    if (country.empty()) {
        const std::string& culture = NativeManager::GetSystemCulture().name();
        country = culture.substr(0, culture.find('-'));
    }
    return capitals(country);
}

bool isAddress(const std::string& text)
{
    in6_addr parsed;
    return inet_pton(AF_INET, text.c_str(), &parsed) == 1 || inet_pton(AF_INET6, text.c_str(), &parsed) == 1;
}

std::string readOrMakeId()
{
    const auto file = App::dataPath() / HostFolder::numberFile;
    constexpr auto own = std::filesystem::perms::owner_read | std::filesystem::perms::owner_write;
    if (exists(file)) {
        std::error_code ignored;
        permissions(file, own, ignored); // earlier versions created it readable for all users
    }
    std::string id = HostFolder::numberIn(App::dataPath());
    if (!id.empty()) return id;
    std::random_device random;
    while (id.size() < DeviceNumber::length) id += "0123456789abcdef"[random() % 16];
    SafeFile kept(file, 0600); // private, because it is a guest's only credential
    kept.write(id);
    kept.commit();
    return id;
}
} // namespace

// ---- Dialogs

void NativeManager::showDialog(const std::string& title, const std::string& message, const std::string& button0,
                               const std::string& button1, bool cancelable, Listener listener)
{
    const auto self = instance();
    self->m_Dialogs.push_back({title, message, button0, button1, cancelable, std::move(listener)});
    if (self->m_Dialogs.size() == 1) self->ShowFirstDialog();
}

void NativeManager::ShowFirstDialog()
{
    const Dialog& dialog = m_Dialogs.front();
    try {
        phone()->call("showDialog", object()->name, "onDialogResult", dialog.title, dialog.message, dialog.button0,
                      dialog.button1, dialog.cancelable);
    } catch (...) {
        m_Dialogs.pop_front();
        throw;
    }
}

void NativeManager::onDialogResult(const std::string& result)
{
    if (m_Dialogs.empty()) return;
    const Listener listener = m_Dialogs.front().listener;
    m_Dialogs.pop_front();
    while (!m_Dialogs.empty() && !Guard("the next dialog", [this] { ShowFirstDialog(); })) {
    }
    listener(result);
}

void NativeManager::ShowToast(const std::string& message) { phone()->call("showToast", message); }
void NativeManager::ShowIndicator() { phone()->call("ShowIndicator"); }
void NativeManager::HideIndicator() { phone()->call("HideIndicator"); }

// ---- Language and country

const Culture& NativeManager::GetSystemCulture()
{
    if (!SystemDefault) {
        const auto language = phone()->call<std::string>("GetSystemLanguage");
        if (!language.empty()) SystemDefault = &Culture::of(language);
    }
    return SystemDefault ? *SystemDefault : Culture::current();
}

std::string NativeManager::GetSystemRegion()
{
    if (SystemRegion.empty()) SystemRegion = regionOf(GetSystemCulture());
    if (SystemRegion.empty()) SystemRegion = regionOf(Culture::current());
    return SystemRegion;
}

void NativeManager::GetCountryCode(Listener requst)
{
    if (!CountryCode.empty()) return requst(CountryCode);
    Http::send({.url = Settings::text("GeolocationService") + "/json", .timeLimit = 10},
               [requst = std::move(requst)](const HttpReply& reply) {
                   CountryCode = countryFrom(reply);
                   requst(CountryCode);
               });
}

// ---- Device

void NativeManager::GetUsedMemory(Callback<void(int)> listener)
{
    const auto self = instance();
    self->m_ListenerUsedMemory = std::move(listener);
    phone()->call("GetUesdMemory", self->object()->name, "onUsedMemory");
}

void NativeManager::onUsedMemory(int result) { std::exchange(m_ListenerUsedMemory, {})(result); }

int NativeManager::GetTotalMemory() { return phone()->call<int>("GetTotalMemory") / 1024; }
std::string NativeManager::GetAndroidID() { return phone()->call<std::string>("GetAndroidID"); }

std::string NativeManager::GetGenerationUniqueID()
{
    static std::filesystem::path folder; // of the host
    static std::string id;
    if (folder != App::dataPath()) {
        id = readOrMakeId();
        folder = App::dataPath();
    }
    return id;
}

int NativeManager::GetDisplayWidth() { return phone()->call<int>("GetDisplayWidth"); }
int NativeManager::GetDisplayHeight() { return phone()->call<int>("GetDisplayHeight"); }

void NativeManager::ScreenShot(const std::string& fileName, Listener resultFunction)
{
    const auto self = instance();
    self->mSceenShotResultFunction = std::move(resultFunction);
    phone()->call("ScreenShot", fileName, self->object()->name, "ScreenShotResultFunction");
}

void NativeManager::ScreenShotResultFunction(const std::string& error)
{
    std::exchange(mSceenShotResultFunction, {})(error);
}

bool NativeManager::IsGoogleServices() { return phone()->call<bool>("IsGooglePlayServices"); }
void NativeManager::SetupGooglePlayServices() { phone()->call("SetupGooglePlayServices"); }

std::string NativeManager::GetInternalStorage() { return phone()->call<std::string>("getInternalStorage"); }
std::string NativeManager::GetExternalStorage() { return phone()->call<std::string>("getExternalStorage"); }
std::string NativeManager::GetDownloadStorage() { return phone()->call<std::string>("GetDownloadStorage"); }
bool NativeManager::IsExternalStorageWritable() { return phone()->call<bool>("IsExternalStorageWritable"); }
void NativeManager::CleanCache() { phone()->call("deleteCache"); }

std::future<std::vector<HostEndPoint>> NativeManager::GetHostAddress(const std::string& HostName, int port)
{
    std::packaged_task<std::vector<HostEndPoint>()> lookUp([phone = phone(), HostName, port] {
        std::vector<HostEndPoint> endPoints;
        Guard("the look-up of a host", [&] {
            const Json answer = Json::parse(phone->call<std::string>("GetHostAddress", HostName));
            for (const auto& address : fromJson<std::vector<std::string>>(answer)) {
                if (!isAddress(address)) break;
                endPoints.push_back({address, port});
            }
        });
        return endPoints;
    });
    auto endPoints = lookUp.get_future();
    std::thread(std::move(lookUp)).detach(); // detached, because callers may drop the result
    return endPoints;
}

// ---- Permissions

int NativeManager::CheckPermission(const std::string& permission)
{
    return phone()->call<int>("CheckPermission", permission);
}

void NativeManager::RequestPermission(const std::vector<std::string>& permissions,
                                      Callback<void(const std::vector<PermissionResult>&)> resultFunction)
{
    if (permissions.empty()) throw std::invalid_argument("empty permissions.");
    const auto self = instance();
    self->mResultFunction = std::move(resultFunction);
    phone()->call("requestPermission", permissions, self->object()->name, "RequestPermissionResult");
}

void NativeManager::RequestPermissionResult(const std::string& result)
{
    std::vector<PermissionResult> results; // empty for an invalid reply
    Guard("the phone's permissions", [&] { fromJson(Json::parse(result), results); });
    std::exchange(mResultFunction, {})(results);
}

void NativeManager::AppDetailsActivity() { phone()->call("AppDetailsActivity"); }

void NativeManager::Quit() { Frame::quit(); }

void NativeManager::AskToQuit()
{
    const auto text = [](const char* term) { return Localization::text(term); };
    showDialog(text("Title"), text("ExitMsg"), text("Exit"), text("Cancel"), true, [](const std::string& button) {
        if (button == "0") Quit();
    });
}
