/*
 * Gives a test client a player's session without a login, and the account a resume token if it has
 * not entered.
 */
#include "PlainClient.h"

#include "server/accounts/Accounts.h"

namespace server
{
PlainClient& PlainClient::as(const Player& player)
{
    cookie = service.accounts->sessionOf(player.account);
    if (!service.accounts->hasEntered(player.account))
        service.accounts->renewResumeToken(player.account, service.accounts->newLoginToken(player.account));
    return *this;
}
} // namespace server
