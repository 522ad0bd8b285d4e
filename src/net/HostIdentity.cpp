#include "net/HostIdentity.h"

#include "engine/App.h"
#include "engine/Guard.h"
#include "engine/Http.h"
#include "engine/Terminal.h"
#include "engine/Utf8.h"
#include "net/PassPhrase.h"
#include "net/SessionService.h"

#include <algorithm>

namespace
{
struct Host
{
    HostFolder folder;
    std::string keyDigits;
};
std::optional<const Host> host; // none: the player's own service

/// Whether to expect the host with this key, so that the player need not be asked.
bool isExpected(const std::string& key)
{
    if (!host) return true;
    if (!host->keyDigits.empty()) return key.starts_with(host->keyDigits);
    const std::vector<std::string> known = host->folder.keysHere();
    return known.empty() || std::ranges::find(known, key) != known.end();
}
} // namespace

/// Splits `typed` into the host's address and the first digits of its key. The digits are optional, and empty if missing.
std::pair<std::string, std::string> HostIdentity::Split(const std::string& typed)
{
    constexpr size_t enough = 20; // digits; fewer could be found by trying
    const size_t scheme = typed.find("//"), slash = typed.find('/', scheme == typed.npos ? 0 : scheme + 2);
    std::string key = lowerCase(typed.substr(std::min(slash, typed.size())));
    std::erase(key, '/');
    const std::string address = HostFolder::addressOf(typed.substr(0, slash));
    if (!key.empty() && (key.size() < enough || key.find_first_not_of("0123456789abcdef") != key.npos))
        throw std::invalid_argument("\"" + printable(key) +
                                    "\" is no key of a host. After the address and a slash, write the " +
                                    std::to_string(enough) + " digits that the host has given you, or leave them out.");
    return {address, key};
}

void HostIdentity::SetHost(const std::filesystem::path& data, const std::string& typed)
{
    const auto [address, keyDigits] = Split(typed);
    StartupServices::SetPatchHost(address);
    host.emplace(HostFolder(data, address), keyDigits);
    App::setDataPath(host->folder.last(host->keyDigits).value_or(host->folder.lastOfAll()));
}

void HostIdentity::Check(Callback<void(Result)> callback) { startTask(Checking(std::move(callback))); }

Task HostIdentity::Checking(Callback<void(Result)> callback)
{
    m_Key = m_Found = m_FoundPin = "";
    m_IsUnencrypted = false;
    m_Result = Result::Failed;
    Task identifying = Identify();
    co_await identifying;
    callback(m_Result);
}

/// Identifies the host by its key. Afterwards, `m_Result` contains the result, and `m_Found` the key that the host has proved
/// to own.
Task HostIdentity::Identify()
{
    const auto folder = host ? host->folder.last(host->keyDigits) : App::dataPath();
    const std::string expected = folder ? HostFolder::keyIn(*folder) : "";
    if (!expected.empty()) {
        Task asking = Ask(expected);
        co_await asking;
        if (!m_Found.empty()) m_Result = Result::Verified;
        if ((m_Reply.isNull() && !m_IsUnknown) || !m_Found.empty()) co_return;
    }
    Task asking = Ask("");
    co_await asking;
    if (m_IsUnknown) { // as for some hosts without encryption
        asking = AskForDirectory();
        co_await asking;
    }
    if (m_Reply.isNull()) co_return;
    const std::string key = m_Reply["key"].toText();
    if (key.empty() || !m_Reply.has("now")) { // the version before encrypted requests had a key, but no time
        m_Result = host ? Result::Unencrypted : Result::Verified;
        co_return;
    }
    asking = Ask(key);
    co_await asking;
    if (m_Found.empty()) {
        if (!m_Reply.isNull()) m_Failure = StartupServices::Answer::Blocked;
        co_return;
    }
    m_Result = isExpected(key) ? Result::Verified : Result::Other;
}

/// Sends a request that only the host with this key can decrypt, or an unencrypted one for an empty key. Sets `m_Found` if the
/// host has proved to own the key.
Task HostIdentity::Ask(std::string key)
{
    const PassPhrase::Keys own = PassPhrase::newKeys();
    Json body = Json::object();
    m_Reply = Json();
    if (!key.empty() && !Guard("a host's key", [&] {
            body = Json::object({{"client", own.open}, {"sealed", PassPhrase::seal("{}", key, own.secret)}});
        }))
        co_return;
    HttpCall call = Http::send({.url = StartupServices::GetHostUrl() + "users/hostkey",
                                .post = true,
                                .headers = {{SessionService::CONTENT_TYPE, SessionService::CONTENT_TYPE_DATA}},
                                .body = body.text(),
                                .isPlain = true,
                                .timeLimit = 10});
    co_await call;
    m_Failure = StartupServices::FailureOf(call.reply());
    constexpr int notFound = 404;
    m_IsUnknown = call.reply().status == notFound;
    if (!call.reply().ok()) co_return;
    Guard("a host's reply", [&] { m_Reply = Json::parse(call.reply().body); });
    if (!m_Reply.isObject()) m_Reply = Json();
    if (key.empty() || !m_Reply.has("sealed")) co_return;
    Guard("a host's proof", [&] {
        const Json proof = Json::parse(PassPhrase::open(m_Reply["sealed"].toText(), key, own.secret));
        // The request itself can be decrypted like a reply, but does not contain the key.
        if (proof["key"].toText() != key) throw std::invalid_argument("The host's key is missing.");
        m_Found = key;
        m_FoundPin = proof["tlspin"].toText();
    });
}

/// Requests the start-up directory, which only a host of the game has: others, such as the sign-in page of a hotel network, may
/// refuse the request for the key in the same way. Sets `m_Reply` to an empty object if it is valid.
Task HostIdentity::AskForDirectory()
{
    HttpCall call = Http::send({.url = StartupServices::GetStartupUrl(), .isPlain = true, .timeLimit = 10});
    co_await call;
    m_Failure = StartupServices::FailureOf(call.reply());
    if (call.reply().ok() && Guard("a start-up directory", [&] { StartupDirectory::read(call.reply().body); }))
        m_Reply = Json::object();
}

bool HostIdentity::Accept()
{
    if (!Guard("the folder of a host", [&] {
            if (host)
                host->folder.enter(m_Found);
            else if (!m_Found.empty())
                HostFolder::keepKey(m_Found);
        }))
        return false;
    m_Key = m_Found;
    m_IsUnencrypted = m_Key.empty();
    Http::pin(m_FoundPin);
    return true;
}
