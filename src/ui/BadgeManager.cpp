/*
 * Connects checks for news with the badges that lead to windows. Window classes register their
 * checks in a static table; SetBadgePath creates an entry in dicBadgePath for each window that a
 * badge names, and Register copies the check into it. Rounds of checks run over these entries, and
 * each result goes through ShowBadgePath, which stores the state and passes it to the badges. The
 * seen entries of tabs are separate and live in the settings, by player.
 */
#include "ui/BadgeManager.h"

#include "assets/AudioManager.h"
#include "core/StringMng.h"
#include "engine/GameObject.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/Timed.h"
#include "net/protocol/records/User.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "ui/BadgeItem.h"
#include "ui/UICommon.h"

namespace
{
ON_CHARACTER_LEFT
{
    BadgeManager::checkCount = 0;
    if (const auto badges = BadgeManager::Get()) badges->Forget();
}
} // namespace

std::map<NGType, BadgeManager::CheckKind>& BadgeManager::checks()
{
    static std::map<NGType, CheckKind> all; // static local: registration happens during static initialization
    return all;
}

bool BadgeManager::registerCheck(NGType ngType, Check actionCheck, BadgeCheckType type)
{
    return checks().emplace(ngType, CheckKind{actionCheck, type}).second;
}

// ---- Checks

void BadgeManager::StartCheck()
{
    // Ends the previous round and timer first, so that repeated calls do not run several rounds
    // side by side.
    StopCheck();
    startTask(CheckAll(BadgeCheckType::Start));
    CallEvery(1, 60, {this, [this] { startTask(CheckAll(BadgeCheckType::Repeat)); }});
}

void BadgeManager::StopCheck()
{
    stopTasks();
    CancelCalls(this);
}

void BadgeManager::Forget()
{
    StopCheck();
    // Works on a copy, because ShowBadgePath goes through Register, which is able to grow
    // dicBadgePath.
    for (const auto& data : std::vector(dicBadgePath)) ShowBadgePath(data.ngType, false);
}

// Runs one check per frame to spread the work. Entries of the other type, or without a check, are
// passed over without waiting for a frame.
Task BadgeManager::CheckAll(BadgeCheckType type)
{
    co_await NextFrame();
    const size_t count = dicBadgePath.size();
    for (size_t i = 0; i < count; ++i) {
        if (dicBadgePath[i].type != type || !dicBadgePath[i].actionCheck) continue;
        Guard("looking for news", [&] { CheckBadgePath(dicBadgePath[i].ngType); });
        co_await NextFrame();
        // A window that was registered during the wait ends the round early, and such a round is
        // not counted in checkCount.
        if (dicBadgePath.size() != count) co_return;
    }
    ++checkCount;
}

void BadgeManager::CheckBadgePath(NGType ngType)
{
    const auto data = std::ranges::find(dicBadgePath, ngType, &BadgePathData::ngType);
    // The callback keeps the window type rather than a reference to the entry, because
    // dicBadgePath may have moved its entries by the time the answer arrives.
    if (data != dicBadgePath.end() && data->actionCheck)
        data->actionCheck({this, [this, ngType](bool hasNews) { ShowBadgePath(ngType, hasNews); }});
}

void BadgeManager::CheckBadgePath(NGType ngType, float seconds)
{
    // A new request replaces the one still waiting for this window, so only the latest delay
    // counts.
    dicReserve[ngType].stop();
    if (seconds < 0)
        CheckBadgePath(ngType);
    else
        dicReserve[ngType] = startTask(CheckLater(ngType, seconds));
}

Task BadgeManager::CheckLater(NGType ngType, float seconds)
{
    co_await Seconds(seconds + 2);
    CheckBadgePath(ngType);
}

void BadgeManager::ShowBadgePath(NGType ngType, bool show)
{
    BadgePathData& data = Register(ngType);
    // The exchange stores the new state in every case. The sound plays only when mail changes from
    // no news to news, so repeated positive checks stay silent.
    if (!std::exchange(data.show, show) && show && ngType == NGType::Mail)
        AudioManager::instance()->PlayOneShot("Quest", "1");
    for (const auto& badge : data.listBadgeItem)
        if (badge) badge->ShowBadgePath(ngType, show);
}

// ---- Badges that lead to windows

BadgeManager::BadgePathData& BadgeManager::Register(NGType ngType)
{
    // The returned reference holds only until the next new window is registered, since that can
    // reallocate the vector.
    const auto found = std::ranges::find(dicBadgePath, ngType, &BadgePathData::ngType);
    if (found != dicBadgePath.end()) return *found;
    // A window without a registered check still gets an entry, so that ShowBadgePath can set its
    // state directly; the rounds skip it.
    BadgePathData& data = dicBadgePath.emplace_back(ngType);
    if (const auto check = checks().find(ngType); check != checks().end()) {
        data.actionCheck = check->second.actionCheck;
        data.type = check->second.type;
    }
    return data;
}

void BadgeManager::SetBadgePath(const Ref<GameObject>& go)
{
    for (const auto& badge : go->getAllBelow<BadgeItem>(true)) {
        if (badge->badgeType != BadgeItem::BadgeType::Path) continue;
        for (const std::string& name : badge->listPath) {
            const auto ngType = enumValue<NGType>(name);
            if (!ngType) continue;
            BadgePathData& data = Register(*ngType);
            // Makes a second call for the same object harmless.
            if (std::ranges::find(data.listBadgeItem, badge) != data.listBadgeItem.end()) continue;
            data.listBadgeItem.push_back(badge);
            // A badge that joins late takes over the known state at once instead of waiting for
            // the next check.
            badge->ShowBadgePath(*ngType, data.show);
        }
    }
}

void BadgeManager::RemoveBadgePath(const Ref<GameObject>& go)
{
    // The window entries remain, even without badges, and so keep their state for badges that are
    // added later.
    for (const auto& badge : go->getAllBelow<BadgeItem>(true))
        for (BadgePathData& data : dicBadgePath) std::erase(data.listBadgeItem, badge);
}

// ---- Seen entries

std::string BadgeManager::GetBadgeKey(NGType ngType)
{
    const auto game = GameData::Get();
    if (!game || !game->_UserData) return {};
    return StringMng::Format("{0}_badge_{1}", game->_UserData->dwPlayerID, ngType);
}

BadgeTabData BadgeManager::GetBadgeData(NGType ngType)
{
    const std::string key = GetBadgeKey(ngType), text = key.empty() ? "" : Settings::text(key);
    if (text.empty()) return {};
    try {
        return fromJson<BadgeTabData>(Json::parse(text));
    } catch (const JsonError&) {
        return {}; // unreadable settings: everything counts as new
    }
}

BadgeTabData BadgeManager::SaveBadgeData(NGType ngType, const std::vector<Ref<BadgeItem>>& listBadgeItem)
{
    BadgeTabData seen;
    try {
        // Tabs are numbered by SaveTab badges alone: for a Tab badge followed by two SaveTab
        // badges, tab 0 holds the entries of the second badge.
        for (const auto& badge : listBadgeItem)
            if (badge->badgeType == BadgeItem::BadgeType::SaveTab) seen.tab.push_back({badge->curData()});
    } catch (const NoneError& error) {
        std::string paths;
        for (const auto& badge : listBadgeItem) paths += (badge ? UICommon::GetPath(badge->object()) : "none") + '\n';
        Log::error(error.what());
        Log::error(paths);
    }
    // Without a player record nothing is stored, but the caller still gets the list.
    if (const std::string key = GetBadgeKey(ngType); !key.empty()) {
        Settings::setText(key, toJson(seen).text());
        Settings::save();
    }
    return seen;
}
