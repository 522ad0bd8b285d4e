#pragma once

#include "core/SingletonBase.h"
#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Http.h"
#include "engine/Slots.h"

#include <filesystem>

/// The notices and banners that the operators publish.
class SupportService : public SingletonBase<SupportService>
{
public:
    /// Who an entry is for.
    enum class Flag { None = 0, All = 1, Android = 2, iOS = 3 };
    /// What follows a notice: the game goes on, or ends; with "Msg", there is a link to look at first.
    enum class Type { Close = 1, Quit = 2, CloseMsg = 3, QuitMsg = 4 };
    enum class ReturnCode { Failed = -1, Error = 0, OK = 1 };

    struct Notice
    {
        std::string version;
        Flag flag{};
        Type type{};
        std::string datestart, dateend; // "yyyyMMddHHmmss", universal time
        std::string title, message, link;

        bool IsValid() const;

        FIELDS(version, flag, type, datestart, dateend, title, message, link)
    };

    /// A banner: a picture with a link.
    struct Popup
    {
        std::string version;
        Flag flag{};
        int no = 0;                     // they show in this order
        std::string datestart, dateend; // "yyyyMMddHHmmss", the device's time
        std::string title, image, link;
        bool cached = false; // the image is in cacheFile()
        DateTime viewDate;   // when the player last chose not to see it for a day

        bool IsValid() const;
        std::filesystem::path cacheFile() const;

        FIELDS(version, flag, no, datestart, dateend, title, image, link, cached, viewDate)
    };

    /// Whoever shows a banner holds it, and sees when its image has come.
    using PopupList = std::vector<Held<Popup>>;

    struct Popups
    {
        PopupList list;

        Held<Popup> Get(const std::string& id) const;
        bool IsValid() const;
        PopupList GetActives() const;
    };

    /// The address of the server; "users/" is added.
    void Setup(const std::string& url);

    /// The listener gets the first notice that is valid now, or null when there is none.
    void RequestNotice(Callback<void(ReturnCode, Held<Notice>)> callback);
    using PopupsListener = Callback<void(ReturnCode, Held<Popups>)>;
    /// The intro banners: those that are valid now, in their order. Null when the request failed.
    void RequestPopups(PopupsListener callback = {});
    /// The same for the exit banners.
    void RequestEnds(PopupsListener callback = {});

    /// There is an intro banner to show.
    bool IsValid() const;
    PopupList GetActives() const;
    PopupList GetActivesOfEnds() const;

    /// Keeps and restores when each intro banner was seen.
    void Save() const;
    void Load();

    /// Deletes the images that nobody needs any more, once all banners that were requested are known.
    void CleanCache();

protected:
    void created() override;

private:
    void Request(const char* key, Http::Listener listener);
    void RequestBanners(const char* key, Held<Popups>& popups, PopupsListener callback);
    Held<Popups> ReadBanners(const HttpReply& reply, const char* key);
    void RequestImage(Held<Popup> popup);

    std::string m_Url;
    int requestsRunning = 0;         // for banners
    bool cleansWhenAnswered = false; // the cache
    Held<Popups> mPopups, mEnds;
};
