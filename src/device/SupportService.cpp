#include "device/SupportService.h"

#include "core/StringMng.h"
#include "core/Utils.h"
#include "device/NativeManager.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/Time.h"

#include <strings.h>

namespace
{
using ReturnCode = SupportService::ReturnCode;

constexpr const char* SupportServiceKeys = "SupportServices";

bool isNow(const std::string& datestart, const std::string& dateend, DateTime now)
{
    const auto start = DateTime::parse(datestart, "yyyyMMddHHmmss"), end = DateTime::parse(dateend, "yyyyMMddHHmmss");
    return start && end && *start < now && now < *end;
}

/// Whether `flag` includes this platform. Desktops count as Android.
bool isForUs(SupportService::Flag flag)
{
    return flag == SupportService::Flag::All || flag == SupportService::Flag::Android;
}

bool endsWith(const std::string& text, const std::string& end)
{
    return text.size() >= end.size() && strcasecmp(text.c_str() + text.size() - end.size(), end.c_str()) == 0;
}

std::filesystem::path imageCache() { return App::dataPath() / "ImageCache"; }

/// Returns the list `name` in the server's reply; std::nullopt for an error or an invalid reply.
template <class Entry>
std::optional<std::vector<Entry>> entriesOf(const HttpReply& reply, const char* request, const char* name)
{
    std::optional<std::vector<Entry>> entries;
    if (!reply.ok())
        Log::error(StringMng::Format("Request {0} Error - \n{1}", request, reply.error));
    else
        Guard(request, [&] {
            const Json answer = Json::parse(reply.body);
            if (!answer[name].isArray()) throw JsonError("the reply has no list " + std::string(name));
            entries = fromJson<std::vector<Entry>>(answer[name]);
        });
    return entries;
}
} // namespace

// ---- Notices and banners

bool SupportService::Notice::IsValid() const { return isNow(datestart, dateend, Time::utcNow()) && isForUs(flag); }

bool SupportService::Popup::IsValid() const
{
    const DateTime now = Time::now();
    return isNow(datestart, dateend, now) && now - viewDate > TimeSpan::days(1) && isForUs(flag);
}

std::filesystem::path SupportService::Popup::cacheFile() const
{
    // Sanitize the name, which comes from the server: no other folders, and valid on all file systems.
    std::string name = version + '_' + image.substr(image.rfind('/') + 1);
    for (char& c : name)
        if (static_cast<unsigned char>(c) < 0x80 && !std::isalnum(c) && c != '.' && c != '-') c = '_';
    constexpr size_t longest = 200;
    return imageCache() / name.substr(name.size() - std::min(name.size(), longest));
}

Held<SupportService::Popup> SupportService::Popups::Get(const std::string& id) const
{
    for (const auto& popup : list)
        if (strcasecmp(popup->version.c_str(), id.c_str()) == 0) return popup;
    return nullptr;
}

bool SupportService::Popups::IsValid() const { return !GetActives().empty(); }

SupportService::PopupList SupportService::Popups::GetActives() const
{
    PopupList actives;
    std::ranges::copy_if(list, std::back_inserter(actives), [](const auto& popup) { return popup->IsValid(); });
    return actives;
}

bool SupportService::IsValid() const { return !GetActives().empty(); }
SupportService::PopupList SupportService::GetActives() const { return mPopups ? mPopups->GetActives() : PopupList(); }
SupportService::PopupList SupportService::GetActivesOfEnds() const { return mEnds ? mEnds->GetActives() : PopupList(); }

// ---- Requests

void SupportService::created()
{
    Utils::DirectoryCreate(imageCache());
    NativeManager::addSkipBackupFolder("file://" + imageCache().string());
}

void SupportService::Setup(const std::string& url) { m_Url = url + (url.ends_with('/') ? "users/" : "/users/"); }

void SupportService::Request(const char* key, Http::Listener listener)
{
    Http::send({.url = m_Url + key, .post = true, .timeLimit = 10}, std::move(listener));
}

void SupportService::RequestNotice(Callback<void(ReturnCode, Held<Notice>)> callback)
{
    Request("intronotice", [callback = std::move(callback)](const HttpReply& reply) {
        const auto notices = entriesOf<Notice>(reply, "intronotice", "notice");
        if (!notices) return callback(ReturnCode::Failed, nullptr);
        const auto valid = std::ranges::find_if(*notices, &Notice::IsValid);
        callback(ReturnCode::OK, valid == notices->end() ? nullptr : std::make_shared<Notice>(*valid));
    });
}

void SupportService::RequestPopups(PopupsListener callback) { RequestBanners("introbanner", mPopups, callback); }
void SupportService::RequestEnds(PopupsListener callback) { RequestBanners("exitbanner", mEnds, callback); }

void SupportService::RequestBanners(const char* key, Held<Popups>& popups, PopupsListener callback)
{
    ++requestsRunning;
    Request(key, {this, [this, key, &popups, callback = std::move(callback)](const HttpReply& reply) {
                      --requestsRunning;
                      popups = ReadBanners(reply, key);
                      if (&popups == &mPopups) Load();
                      callback(popups ? ReturnCode::OK : ReturnCode::Failed, popups);
                      if (cleansWhenAnswered) CleanCache();
                  }});
}

Held<SupportService::Popups> SupportService::ReadBanners(const HttpReply& reply, const char* key)
{
    auto received = entriesOf<Popup>(reply, key, "popup");
    if (!received) return nullptr;
    auto popups = std::make_shared<Popups>();
    constexpr size_t most = 50;
    received->resize(std::min(received->size(), most));
    for (Popup& popup : *received) {
        popup.cached = false; // local fields, not the server's
        popup.viewDate = {};
        if (popup.IsValid()) RequestImage(popups->list.emplace_back(std::make_shared<Popup>(std::move(popup))));
    }
    std::ranges::stable_sort(popups->list, {}, &Popup::no);
    return popups;
}

void SupportService::RequestImage(Held<Popup> popup)
{
    const auto file = popup->cacheFile();
    popup->cached = exists(file);
    if (popup->cached) return;
    // Download to another folder, so that the cache contains complete files only.
    const auto arriving = App::dataPath() / "ImageDownload" / file.filename();
    constexpr int64_t longest = 16 << 20;
    Http::send({.url = popup->image, .file = arriving, .sizeLimit = longest},
               {this, [this, popup, file, arriving](const HttpReply& reply) {
                    std::error_code error;
                    if (reply.ok()) rename(arriving, file, error);
                    popup->cached = exists(file); // another banner may have the same image
                    const std::string problem = reply.ok() ? error.message() : reply.error;
                    if (!popup->cached) Log::error(StringMng::Format("{0} : {1} => {2}", popup->image, problem, m_Url));
                }});
}

// ---- Storage

void SupportService::Save() const
{
    if (mPopups) Settings::setText(SupportServiceKeys, toJson(mPopups->list).text());
}

void SupportService::Load()
{
    if (!mPopups) return;
    Guard("the banners that were seen", [&] {
        for (const Popup& seen : fromJson<std::vector<Popup>>(Json::parse(Settings::text(SupportServiceKeys, "[]"))))
            if (const auto popup = mPopups->Get(seen.version)) popup->viewDate = seen.viewDate;
    });
}

void SupportService::CleanCache()
{
    cleansWhenAnswered = requestsRunning > 0;
    if (cleansWhenAnswered || !Utils::DirectoryCreate(imageCache())) return;

    std::vector<std::string> needed;
    for (const char* key : {"PackageFiles", "PackageFiles2"})
        for (const auto& file : fromJson<std::vector<std::string>>(Json::parse(Settings::text(key, "[]"))))
            needed.push_back(file);
    for (const PopupList& banners : {GetActives(), GetActivesOfEnds()})
        for (const auto& popup : banners) needed.push_back(popup->cacheFile());

    for (const auto& file : std::filesystem::directory_iterator(imageCache())) {
        const std::string name = file.path().filename();
        const auto isNeeded =
            std::ranges::any_of(needed, [&](const std::string& path) { return endsWith(path, name); });
        if (isNeeded || !file.is_regular_file()) continue;
        std::error_code error;
        remove(file.path(), error);
        if (error) Log::error(StringMng::Format("erase error : {0}({1})", file.path().string(), error.message()));
    }
}
