#include "server/accounts/Accounts.h"

#include "server/GameService.h"
#include "server/storage/SavedData.h"

#include <algorithm>
#include <random>

namespace server
{
namespace
{
std::string newSecret()
{
    std::random_device random;
    std::string secret;
    for (int i = 0; i < 32; ++i) secret += "0123456789abcdef"[random() % 16];
    return secret;
}
} // namespace

int32_t Accounts::of(AuthType authType, const std::string& name)
{
    if (const int32_t known = find(authType, name)) return known;
    signIns_.push_back({authType, name, ++count_});
    return count_;
}

int32_t Accounts::find(AuthType authType, const std::string& name) const
{
    for (const SignIn& signIn : signIns_)
        if (signIn.type == authType && signIn.name == name) return signIn.account;
    return 0;
}

std::string Accounts::lastSignInOf(int32_t account, AuthType authType) const
{
    std::string last;
    for (const SignIn& signIn : signIns_)
        if (signIn.type == authType && signIn.account == account) last = signIn.name;
    return last;
}

bool Accounts::link(int32_t account, AuthType authType, const std::string& name)
{
    const auto known = std::ranges::find_if(
        signIns_, [&](const SignIn& signIn) { return signIn.type == authType && signIn.name == name; });
    if (known == signIns_.end()) {
        signIns_.push_back({authType, name, account});
        return true;
    }
    if (known->account == account) return true; // repeated request after a lost reply
    if (std::ranges::any_of(service_.characters(known->account), &Character::isPerson)) return false;
    // The other account's characters stay, since others may know them. Its clients have to sign in again, to the new account.
    signOut(std::exchange(known->account, account));
    return true;
}

void Accounts::endSignIn(AuthType authType, const std::string& name)
{
    const int32_t account = find(authType, name);
    std::erase_if(signIns_, [&](const SignIn& each) { return each.type == authType && each.name == name; });
    signOut(account);
}

void Accounts::endSignIns(int32_t account)
{
    std::erase_if(signIns_, [account](const SignIn& each) { return each.account == account; });
    signOut(account);
}

void Accounts::signOut(int32_t account)
{
    signedIn_.erase(account);
    service_.hangUp(account);
}

/// Returns the session data of an account, and renews its expiry. Creates a session if there is none.
Accounts::SignedIn& Accounts::signedIn(int32_t account)
{
    SignedIn& his = signedIn_[account];
    if (his.session.empty()) his.session = "connect.sid=" + newSecret();
    his.lastHere = Time::utcNow();
    return his;
}

void Accounts::expireSessions()
{
    for (const Player* player : service_.online()) signedIn(player->account);
    // Times in the future are from before a correction of the clock.
    std::erase_if(signedIn_, [now = Time::utcNow()](const auto& his) {
        static constexpr double timeout = 60 * 60; // short, as earlier clients send their cookie unencrypted
        return std::abs((now - his.second.lastHere).totalSeconds()) > timeout;
    });
}

void Accounts::save(Snapshot& snapshot) const
{
    snapshot("accounts", count_);
    snapshot("signIns", signIns_);
    snapshot.add(
        "sessions",
        [this] {
            Digest digest;
            for (const auto& [account, his] : signedIn_) digest.add(account).add(his);
            return digest.value();
        },
        [this] {
            Json sessions = Json::array();
            for (const auto& [account, his] : signedIn_) {
                Json session = toJson(his);
                session.set("account", account);
                sessions.add(session);
            }
            return sessions;
        });
}

void Accounts::load(const Json& saved)
{
    count_ = static_cast<int32_t>(saved["accounts"].toInt());
    fromJson(saved["signIns"], signIns_);
    for (const Json& session : saved["sessions"].items())
        fromJson(session, signedIn_[static_cast<int32_t>(session["account"].toInt())]);
    expireSessions();
}

std::string Accounts::newLoginToken(int32_t account)
{
    auto& known = signedIn(account).loginTokens;
    known = {newSecret(), known[0]};
    return known[0];
}

const std::string& Accounts::sessionOf(int32_t account) { return signedIn(account).session; }

bool Accounts::hasEntered(int32_t account) const
{
    const auto his = signedIn_.find(account);
    return his != signedIn_.end() && !his->second.resumeTokens[0].empty();
}

bool Accounts::isSealed(int32_t account) const
{
    const auto his = signedIn_.find(account);
    return his != signedIn_.end() && his->second.isSealed;
}

int32_t Accounts::authenticated(const WebRequest& call) const
{
    const auto his =
        std::ranges::find_if(signedIn_, [&](const auto& each) { return each.second.session == call.cookie; });
    return his == signedIn_.end() ? 0 : his->first;
}

bool Accounts::isValid(int32_t account, const std::string& token) const
{
    const auto his = signedIn_.find(account);
    if (token.empty() || his == signedIn_.end()) return false;
    const auto isIn = [&](const auto& tokens) { return std::ranges::find(tokens, token) != tokens.end(); };
    return isIn(his->second.loginTokens) || isIn(his->second.resumeTokens);
}

const std::string& Accounts::renewResumeToken(int32_t account, const std::string& token)
{
    SignedIn& his = signedIn_.at(account);
    std::ranges::replace(his.loginTokens, token, std::string());
    his.resumeTokens = {newSecret(), token};
    return his.resumeTokens[0];
}
} // namespace server
