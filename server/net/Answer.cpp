/*
 * Keeps two tables, from packet number and from web action to handler, which registerHandler()
 * fills during static initialization and findAnswer() searches for each request.
 */
#include "server/net/Answer.h"

#include "engine/Log.h"

#include <map>
#include <set>

namespace server
{
// ---- Request handlers

namespace
{
std::map<int32_t, PacketAnswer>& packetAnswers()
{
    // Created on first use, since registrations run from static initializers of other source
    // files, whose order is unspecified.
    static std::map<int32_t, PacketAnswer> answers;
    return answers;
}
std::map<std::string_view, WebAnswer>& webAnswers()
{
    // The keys don't own their text: WEB_ANSWER passes string literals, which outlive the map.
    static std::map<std::string_view, WebAnswer> answers;
    return answers;
}
template <class Answers, class Key> const typename Answers::mapped_type* find(const Answers& answers, const Key& key)
{
    const auto found = answers.find(key);
    return found == answers.end() ? nullptr : &found->second;
}
} // namespace

void logUnanswered(const std::string& request)
{
    constexpr size_t most = 1000; // limits the log, since any client can send unknown requests
    static std::set<std::string> logged;
    // The size is tested first, so the set stops growing too; insert() yields false for repeats.
    if (logged.size() < most && logged.insert(request).second)
        Log::information("The game service has no handler for " + request);
}

bool registerHandler(PacketAnswer answer)
{
    // The result only gives the macros' static constants an initializer.
    if (packetAnswers().emplace(answer.request, answer).second) return true;
    throw std::logic_error("There are two handlers for the request " + std::to_string(answer.request));
}
bool registerHandler(WebAnswer answer)
{
    if (webAnswers().emplace(answer.action, answer).second) return true;
    throw std::logic_error("There are two handlers for the request " + std::string(answer.action));
}
const PacketAnswer* findAnswer(int32_t request) { return find(packetAnswers(), request); }
const WebAnswer* findAnswer(std::string_view action) { return find(webAnswers(), action); }
} // namespace server
