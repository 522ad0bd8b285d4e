#pragma once

#include "core/MonoSingleton.h"
#include "device/Social.h"
#include "engine/Fields.h"

#include <array>
#include <unordered_map>

/// Which ways to sign in the player uses, from one run to the next.
struct AuthStates
{
    static constexpr size_t kinds = 5; // with AuthType::None

    AuthType main{}; // the one by which the player plays
    std::array<bool, kinds> authenticated{};

    FIELDS(main, authenticated)
};

/// The player's sign-ins. One of them is the main one; the others are linked to the same account.
///
///     SocialManager::instance()->Login(AuthType::Device, {this, [this](bool success) { … }});
class SocialManager : public MonoSingleton<SocialManager>
{
public:
    using Listener = Social::Listener;
    static constexpr const char* AuthStatesKey = "AuthStates"; // in the settings

    /// None when it has not been used yet.
    Ref<Social> GetSocial(AuthType type) const;
    /// None only for a type that there is not.
    Ref<Social> CreateSocial(AuthType type);
    Ref<Social> MainSocial() const { return GetSocial(m_States.main); }
    AuthType MainSocialType() const { return m_States.main; }
    /// The player is signed in there.
    bool IsAuthentication(AuthType type) const;
    /// Empty when the player is not signed in there.
    std::string GetSocialID(AuthType type) const;

    /// It becomes the main one if there is none. The listener hears whether it worked.
    void Login(AuthType type, Listener listener);
    void Logout(AuthType type, Action listener);
    /// From all of them.
    void Logout(Action listener);
    /// The host does not know the main sign-in any more: the player signs in anew in the same way.
    void Renew(Listener listener);
    /// Signs in as in the last run. The listener hears whether the main sign-in worked.
    void CheckLogIn(Listener listener);
    /// From all of them, and signs in again as it was at an earlier time.
    void Restore(const AuthStates& earlier);
    const AuthStates& States() const { return m_States; }
    /// Makes it the main one.
    void Reentrance(const Ref<Social>& social) { Reentrance(social->socialType()); }
    void Reentrance(AuthType type);

    /// Signs in first, if need be.
    void RequestFriends(AuthType type, Listener listener);
    void RequestAllFriends();
    void AddFriend(const Social::Friend& data);
    /// Empty when nobody has this account.
    std::string GetFriendProfile(const std::string& id) const;
    std::string GetFriendName(const std::string& id) const;
    void ClearAllData() { m_Friends.clear(); }

    void SaveAuthStates() const;
    void ReadAuthStates();

private:
    /// The player was signed in there, as far as we know.
    std::vector<AuthType> Authenticated() const;
    Task RestoreOthers();

    AuthStates m_States;
    std::unordered_map<std::string, Social::Friend> m_Friends; // by account
};
