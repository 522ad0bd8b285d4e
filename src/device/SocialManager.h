#pragma once

#include "core/MonoSingleton.h"
#include "device/Social.h"
#include "engine/Fields.h"

#include <array>
#include <unordered_map>

/// The player's sign-ins, stored between runs.
struct AuthStates
{
    static constexpr size_t kinds = 5; // including AuthType::None

    AuthType main{}; // the main sign-in
    std::array<bool, kinds> authenticated{};

    FIELDS(main, authenticated)
};

/// Management of the player's sign-ins: a main one, and others linked to the same account.
///
///     SocialManager::instance()->Login(AuthType::Device, {this, [this](bool success) { … }});
class SocialManager : public MonoSingleton<SocialManager>
{
public:
    using Listener = Social::Listener;
    static constexpr const char* AuthStatesKey = "AuthStates"; // name of the setting

    /// Returns a sign-in service; null before CreateSocial() has created it.
    Ref<Social> GetSocial(AuthType type) const;
    /// Returns a service, which is created if necessary. Null for an invalid type.
    Ref<Social> CreateSocial(AuthType type);
    Ref<Social> MainSocial() const { return GetSocial(m_States.main); }
    AuthType MainSocialType() const { return m_States.main; }
    /// Whether the player is signed in with this service.
    bool IsAuthentication(AuthType type) const;
    /// Returns the account id at a service; empty if not signed in.
    std::string GetSocialID(AuthType type) const;

    /// Signs in with a service. After success, this service becomes the main one if there is none.
    void Login(AuthType type, Listener listener);
    void Logout(AuthType type, Action listener);
    /// Signs out of all services.
    void Logout(Action listener);
    /// Signs in with the main service again, to renew a sign-in that is no longer valid.
    void Renew(Listener listener);
    /// Repeats the stored main sign-in, and calls the listener with the result. After success, begins to repeat the other
    /// stored sign-ins.
    void CheckLogIn(Listener listener);
    /// Signs out of all services, and repeats the sign-ins of `earlier`, like CheckLogIn().
    void Restore(const AuthStates& earlier);
    const AuthStates& States() const { return m_States; }
    /// Makes a service the main one.
    void Reentrance(const Ref<Social>& social) { Reentrance(social->socialType()); }
    void Reentrance(AuthType type);

    /// Requests the player's friends from a service, if supported. Signs in first if necessary.
    void RequestFriends(AuthType type, Listener listener);
    void RequestAllFriends();
    void AddFriend(const Social::Friend& data);
    /// Returns the address of a friend's picture; empty if the account is unknown.
    std::string GetFriendProfile(const std::string& id) const;
    std::string GetFriendName(const std::string& id) const;
    void ClearAllData() { m_Friends.clear(); }

    void SaveAuthStates() const;
    void ReadAuthStates();

private:
    /// Returns the services whose sign-ins are listed in `m_States`.
    std::vector<AuthType> Authenticated() const;
    Task RestoreOthers();

    AuthStates m_States;
    std::unordered_map<std::string, Social::Friend> m_Friends; // by account id
};
