#include "PlainClient.h"

#include "server/Accounts.h"

namespace server
{
PlainClient& PlainClient::as(const Player& player)
{
    cookie = service.accounts->sessionOf(player.account);
    int32_t& sequence = service.player(player.record.dwPlayerID)->sequence;
    if (sequence == 0) sequence = service.nextSequence();
    return *this;
}
} // namespace server
