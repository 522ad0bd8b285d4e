#pragma once

#include "core/SingletonBase.h"
#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Http.h"
#include "engine/Slots.h"

#include <filesystem>

/// Notices and banners that the game's operators publish.
class SupportService : public SingletonBase<SupportService>
{
public:
    /// Platform for which a notice or banner is meant.
    enum class Flag { None = 0, All = 1, Android = 2, iOS = 3 };
    /// Action after a notice: Close continues, and Quit ends the game. Types with "Msg" also offer the notice's link.
    enum class Type { Close = 1, Quit = 2, CloseMsg = 3, QuitMsg = 4 };
    enum class ReturnCode { Failed = -1, Error = 0, OK = 1 };

    struct Notice
    {
        std::string version;
        Flag flag{};
        Type type{};
        std::string datestart, dateend; // "yyyyMMddHHmmss" in UTC
        std::string title, message, link;

        bool IsValid() const;

        FIELDS(version, flag, type, datestart, dateend, title, message, link)
    };

    /// Banner: a picture with a link.
    struct Popup
    {
        std::string version;
        Flag flag{};
        int no = 0;                     // display order
        std::string datestart, dateend; // "yyyyMMddHHmmss" in local time
        std::string title, image, link;
        bool cached = false; // whether the image is in cacheFile()
        DateTime viewDate;   // when the player last hid it for a day

        bool IsValid() const;
        std::filesystem::path cacheFile() const;

        FIELDS(version, flag, no, datestart, dateend, title, image, link, cached, viewDate)
    };

    /// List of banners. Copies of the list share the banner objects, because `cached` changes when an image has been
    /// downloaded.
    using PopupList = std::vector<Held<Popup>>;

    struct Popups
    {
        PopupList list;

        Held<Popup> Get(const std::string& id) const;
        bool IsValid() const;
        PopupList GetActives() const;
    };

    /// Sets the server's address, to which "users/" is added.
    void Setup(const std::string& url);

    /// Requests the notices. Calls the listener with the first one that is currently valid, or null.
    void RequestNotice(Callback<void(ReturnCode, Held<Notice>)> callback);
    using PopupsListener = Callback<void(ReturnCode, Held<Popups>)>;
    /// Requests the current intro banners, in display order. The callback receives null on failure.
    void RequestPopups(PopupsListener callback = {});
    /// Requests the exit banners, like RequestPopups().
    void RequestEnds(PopupsListener callback = {});

    /// Whether there is an intro banner to show.
    bool IsValid() const;
    PopupList GetActives() const;
    PopupList GetActivesOfEnds() const;

    /// Saves the view dates of the intro banners.
    void Save() const;
    /// Restores the view dates of the intro banners.
    void Load();

    /// Deletes unused images after all banner requests have ended.
    void CleanCache();

protected:
    void created() override;

private:
    void Request(const char* key, Http::Listener listener);
    void RequestBanners(const char* key, Held<Popups>& popups, PopupsListener callback);
    Held<Popups> ReadBanners(const HttpReply& reply, const char* key);
    void RequestImage(Held<Popup> popup);

    std::string m_Url;
    int requestsRunning = 0;         // banner requests
    bool cleansWhenAnswered = false; // CleanCache() is pending
    Held<Popups> mPopups, mEnds;
};
