#include "device/SocialManager.h"

#include "device/AppleMng.h"
#include "device/FacebookMng.h"
#include "device/GoogleMng.h"
#include "device/NativeManager.h"
#include "device/PhoneDeviceMng.h"
#include "engine/Json.h"
#include "engine/Localization.h"
#include "engine/Settings.h"

namespace
{
/// Whether the device number is stored; a missing one is generated. On failure, shows an error, and then calls the listener
/// with false: without a stored number, a guest would lose the character.
bool canBeKnownAgain(const SocialManager::Listener& listener)
{
    if (Guard("the device's id", [] { NativeManager::GetGenerationUniqueID(); })) return true;
    NativeManager::showDialog(Localization::text("Error"), Localization::text("DiskError"), Localization::text("Ok"),
                              "", true, [listener](const std::string&) { listener(false); });
    return false;
}
} // namespace

Ref<Social> SocialManager::GetSocial(AuthType type) const
{
    for (const auto& social : object()->getAll<Social>())
        if (social->socialType() == type) return social;
    return nullptr;
}

Ref<Social> SocialManager::CreateSocial(AuthType type)
{
    if (const auto social = GetSocial(type)) return social;
    switch (type) {
    case AuthType::Device: return object()->add<PhoneDeviceMng>();
    case AuthType::FaceBook: return object()->add<FacebookMng>();
    case AuthType::Google: return object()->add<GoogleMng>();
    case AuthType::Apple: return object()->add<AppleMng>();
    default: return nullptr;
    }
}

bool SocialManager::IsAuthentication(AuthType type) const
{
    const auto social = GetSocial(type);
    return social && social->IsLogin;
}

std::string SocialManager::GetSocialID(AuthType type) const
{
    return IsAuthentication(type) ? GetSocial(type)->AccountID : "";
}

std::vector<AuthType> SocialManager::Authenticated() const
{
    std::vector<AuthType> types;
    for (size_t i = 1; i < AuthStates::kinds; ++i)
        if (m_States.authenticated[i]) types.push_back(static_cast<AuthType>(i));
    return types;
}

// ---- Sign-in and sign-out

void SocialManager::Login(AuthType type, Listener listener)
{
    const auto social = CreateSocial(type);
    if (!social || !canBeKnownAgain(listener)) return;
    social->Login({this, [this, type, listener = std::move(listener)](bool success) {
                       if (success && m_States.main == AuthType::None) m_States.main = type;
                       if (!success && m_States.main == type) m_States.main = AuthType::None;
                       m_States.authenticated[+type] = success;
                       SaveAuthStates();
                       listener(success);
                   }});
}

void SocialManager::Logout(AuthType type, Action listener)
{
    const auto social = GetSocial(type);
    if (!social) return;
    social->Logout(std::move(listener));
    m_States.authenticated[+type] = false;
    if (m_States.main == type) m_States.main = AuthType::None;
    SaveAuthStates();
}

void SocialManager::Logout(Action listener)
{
    for (const AuthType type : Authenticated()) CreateSocial(type)->Logout({});
    m_States = {};
    SaveAuthStates();
    listener();
}

void SocialManager::Renew(Listener listener)
{
    const AuthType type = std::exchange(m_States.main, AuthType::None);
    m_States.authenticated[+type] = false;
    Login(type, std::move(listener));
}

void SocialManager::CheckLogIn(Listener listener)
{
    ReadAuthStates();
    const auto social = CreateSocial(m_States.main);
    if (!social) {
        m_States.main = AuthType::None;
        return listener(false);
    }
    if (!canBeKnownAgain(listener)) return;
    social->InitSocial({this, [this, listener = std::move(listener)](bool success) {
                            if (success)
                                startTask(RestoreOthers());
                            else
                                m_States.main = AuthType::None; // the next run tries again
                            listener(success);
                        }});
}

Task SocialManager::RestoreOthers()
{
    const auto types = Authenticated();
    for (const AuthType type : types) {
        if (type == m_States.main) continue;
        const auto social = CreateSocial(type);
        social->InitSocial({});
        co_await Until([&] { return social->IsLogin; });
    }
}

void SocialManager::Restore(const AuthStates& earlier)
{
    Logout(Action());
    m_States = earlier;
    SaveAuthStates();
    CheckLogIn({});
}

void SocialManager::Reentrance(AuthType type)
{
    m_States.main = type;
    SaveAuthStates();
}

// ---- Storage

void SocialManager::SaveAuthStates() const
{
    Settings::setText(AuthStatesKey, toJson(m_States).text());
    Settings::save();
}

void SocialManager::ReadAuthStates()
{
    m_States = {};
    const std::string saved = Settings::text(AuthStatesKey);
    if (saved.empty()) return;
    Guard("the saved sign-in", [&] { m_States = fromJson<AuthStates>(Json::parse(saved)); });
}

// ---- Friends

void SocialManager::RequestFriends(AuthType type, Listener listener)
{
    const auto request = [this, type, listener = std::move(listener)](bool) {
        GetSocial(type)->RequestFriends();
        listener(true);
    };
    if (IsAuthentication(type))
        request(true);
    else
        Login(type, {this, request});
}

void SocialManager::RequestAllFriends()
{
    for (const AuthType type : Authenticated()) CreateSocial(type)->RequestFriends();
}

void SocialManager::AddFriend(const Social::Friend& data) { m_Friends[data.Account] = data; }

std::string SocialManager::GetFriendProfile(const std::string& id) const
{
    const auto found = m_Friends.find(id);
    return found == m_Friends.end() ? "" : found->second.Profile;
}

std::string SocialManager::GetFriendName(const std::string& id) const
{
    const auto found = m_Friends.find(id);
    return found == m_Friends.end() ? "" : found->second.Name;
}
