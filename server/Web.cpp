// The service's web port: downloads and web APIs.

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Gzip.h"
#include "engine/Sha256.h"
#include "net/StartupDirectory.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/NamedSignIns.h"
#include "server/net/Answer.h"
#include "server/net/RequestInterceptor.h"
#include "tables/OtherTables.h"

namespace server
{
namespace
{
constexpr std::string_view actions = "/users/";
} // namespace

WebReply GameService::answer(const WebRequest& request)
{
    const OtherTables own(tables);
    const std::string& path = request.path;
    if (path == "/zub/Startup/startup.bson") return {.body = startupDirectory(request.host)};
    if (path.starts_with(actions)) return answerAction(path.substr(actions.size()), request);
    return serveFile(path.substr(std::min<size_t>(1, path.size())));
}

/// Returns the list of services from the content's startup.json, with the addresses of this service. `host`: the service's host
/// name as the client knows it.
std::string GameService::startupDirectory(const std::string& host) const
{
    const EndPoint here{host, options.port};
    auto directory = fromJson<StartupDirectory>(Json::parse(readFile(App::contentPath() / "startup.json")));
    const std::string tables = sha256(readFile(options.patch / "Table.db.gz"));
    for (auto* entries : {&directory.defaults, &directory.services})
        for (Service& entry : *entries) {
            entry.url = entry.appUrl = here.ToString();
            entry.questions = options.questions;
            entry.community = options.community;
            entry.isStoreClosed = !options.sellsForMoney;
            entry.external = tables;
            for (Server& server : entry.servers) std::ranges::fill(server.points, here);
        }
    const auto document = toJson(directory).bson();
    return gzip({reinterpret_cast<const char*>(document.data()), document.size()});
}

WebReply GameService::serveFile(const std::filesystem::path& path) const
{
    for (const auto& part : path)
        if (part == ".." || part.is_absolute()) return {404};
    const auto file = options.patch / path;
    std::error_code isNone; // such as for names that are too long
    if (!is_regular_file(file, isNone)) return {404};
    return {.file = std::make_shared<MappedFile>(file)};
}

WebReply GameService::answerAction(const std::string& action, WebRequest call)
{
    Json request = Json::object();
    try {
        if (!call.body.empty()) request = Json::parse(call.body);
    } catch (const JsonError& error) {
        return {400, error.what()};
    }
    const std::string client = request["client"].toText();
    call.isSealed = request.has("sealed");
    try {
        if (call.isSealed) request = named->open(request);
    } catch (const std::exception&) { // for another host, or too old
        return {.body = Json::object({{"returncode", ErrorCode::ERROR_CONDITION}}).text()};
    }
    const auto answer = [&] { return runAction(action, call, request, client); };
    return interceptor ? interceptor->web(action, request, answer) : answer();
}

/// Runs the handler of a web request. `client`: the public key for a sealed reply.
WebReply GameService::runAction(const std::string& action, const WebRequest& call, const Json& request,
                                const std::string& client)
{
    const WebAnswer* const answer = findAnswer(action);
    if (!answer) {
        logUnanswered(action);
        return {.body = Json::object({{"returncode", 0}}).text()};
    }
    Json reply = Json::object({{"returncode", 1}});
    HttpFields headers{{"Content-Type", "application/json; charset=UTF-8"}};
    try {
        checkAccess(answer->access, call, request);
        answer->run(*this, call, request, reply, headers);
    } catch (const Refusal& refusal) {
        reply = Json::object({{"returncode", refusal.code}});
    } catch (...) {
        logCaught(action.c_str(), "account " + std::to_string(accounts->authenticated(call)));
        return {0}; // closes the connection
    }
    if (call.isSealed && reply["returncode"].toInt() == 1) {
        std::erase_if(headers, [&](const auto& header) {
            if (header.first == "Set-Cookie") reply.set("cookie", header.second);
            return header.first == "Set-Cookie";
        });
        reply = Json::object({{"returncode", 1}, {"sealed", PassPhrase::seal(reply.text(), client, named->secretKey)}});
    }
    return {.body = reply.text(), .headers = std::move(headers)};
}

/// Authorization: throws Refusal unless the caller has the permission `access`. Except for Anyone and PlayingForOthers, also
/// throws if the request contains the `accountid` or `playerid` of another account.
void GameService::checkAccess(RequestAccess access, const WebRequest& call, const Json& request) const
{
    if (access == RequestAccess::Anyone) return;
    const int32_t own = accounts->authenticated(call);
    // Converted as in the handlers.
    const auto account = static_cast<int32_t>(request["accountid"].toInt());
    const Character* const character = this->character(static_cast<uint32_t>(request["playerid"].toInt()));
    const bool isHis = (account == 0 || account == own) && (!character || character->account == own);
    if (own == 0 || (access != RequestAccess::PlayingForOthers && !isHis)) throw Refusal{ErrorCode::ERROR_INVALID_OTP};
    demand(access == RequestAccess::SignedIn ||
           (accounts->hasEntered(own) && !characters(own).empty() && !accessControl->isBanned(own)));
}
} // namespace server
