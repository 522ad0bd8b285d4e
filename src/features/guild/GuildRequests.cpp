/*
 * Sends the guild's ID as JSON and turns every return code other than OK into a null reply.
 */
#include "features/guild/GuildRequests.h"

#include "net/Leaderboard.h"

void RequestMunpa(const std::string& action, uint32_t munpaid, Callback<void(const Json*)> done)
{
    Leaderboard::instance()->Request(
        action, Json::object({{"munpaid", munpaid}}),
        [done](ReturnCode code, const Json& reply) { done(code == ReturnCode::OK ? &reply : nullptr); });
}
