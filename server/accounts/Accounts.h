#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Json.h"
#include "net/AuthType.h"

#include <array>
#include <map>
#include <string>
#include <vector>

namespace server
{
class GameService;
class Snapshot;
struct WebRequest;

/// Sign-ins of the accounts, and the sessions and tokens of signed-in accounts. Saved with the players.
class Accounts
{
public:
    /// A sign-in method of an account.
    struct SignIn
    {
        AuthType type{};
        std::string name;
        int32_t account = 0;

        FIELDS(type, name, account)
    };

    explicit Accounts(GameService& service) : service_(service) {}

    // ---- Sign-ins
    /// Returns the account of a sign-in. Creates one for a new sign-in.
    int32_t of(AuthType authType, const std::string& name);
    /// Returns the account of a sign-in, or 0 for an unknown one.
    int32_t find(AuthType authType, const std::string& name) const;
    /// Whether an account has this id.
    bool has(int32_t account) const { return account > 0 && account <= count_; }
    /// Creates an account without a sign-in, and returns its id.
    int32_t add() { return ++count_; }
    /// Returns the account's sign-in of this type that was created last. Empty without one.
    std::string lastSignInOf(int32_t account, AuthType authType) const;
    /// Removes a sign-in, and signs its account out.
    void endSignIn(AuthType authType, const std::string& name);
    /// Removes all sign-ins of an account, and signs it out.
    void endSignIns(int32_t account);
    /// Adds a sign-in to the account, or moves it there from another account. Changes nothing and returns false if the other
    /// account has characters other than NPCs.
    bool link(int32_t account, AuthType authType, const std::string& name);

    // ---- Sessions
    /// Returns the session cookie for web requests. All devices of an account share it. It expires when the account has been
    /// offline for an hour.
    const std::string& sessionOf(int32_t account);
    /// Returns the account of the request's session cookie, or 0 without a valid session.
    int32_t authenticated(const WebRequest& call) const;
    /// Whether a character of the account has entered the game in this session.
    bool hasEntered(int32_t account) const;
    /// Whether the account's last sign-in was encrypted. False if the account is not signed in.
    bool isSealed(int32_t account) const;
    void setSealed(int32_t account, bool isSealed) { signedIn(account).isSealed = isSealed; }
    /// Ends the sessions of accounts that have been offline for an hour.
    void expireSessions();
    /// Ends all sessions. Clients then have to sign in again, which updates their game tables.
    void endSessions() { signedIn_.clear(); }

    // ---- Tokens for the game port
    /// Returns a new, secret token for logging in to the game port. The reply to this login contains a resume token for the
    /// next login.
    std::string newLoginToken(int32_t account);
    /// Whether `token` is a valid login or resume token of the account.
    bool isValid(int32_t account, const std::string& token) const;
    /// Creates a resume token after a login with `token`, and returns it. Revokes the account's other resume tokens, but keeps
    /// `token` valid: the client needs it again if the reply is lost.
    const std::string& renewResumeToken(int32_t account, const std::string& token);
    /// Revokes the token that the client used for its last login. Call when the client has received the new resume token.
    void revokeOldResumeToken(int32_t account) { signedIn(account).resumeTokens[1].clear(); }

    void save(Snapshot& snapshot) const;
    /// Loads the accounts and their sessions, without expired sessions.
    void load(const Json& saved);

private:
    /// Session and tokens of a signed-in account. Saved, so that clients can reconnect after a restart of the service. Plain
    /// text adds no risk, since the file also contains the sign-in names, which serve as passwords.
    struct SignedIn
    {
        std::string session;
        std::array<std::string, 2> loginTokens; // of the last two sign-ins
        /// Resume tokens of the connected client, to reconnect. The second one expires when the client has received the first.
        std::array<std::string, 2> resumeTokens;
        bool isSealed = false; // whether the last sign-in was encrypted
        DateTime lastHere;     // by the device's clock, in UTC

        FIELDS(session, loginTokens, resumeTokens, isSealed, lastHere)
    };

    SignedIn& signedIn(int32_t account);
    void signOut(int32_t account);

    GameService& service_;
    std::vector<SignIn> signIns_;
    int32_t count_ = 0;                    // number of accounts; ids count from 1
    std::map<int32_t, SignedIn> signedIn_; // by account
};
} // namespace server
