/*
 * Keeps the server time, the device time and the running cooldowns. A server time is stored as
 * received and also handed to ServerClock, which then supplies the current time. Cooldowns are
 * added by key, shortened in afterUpdated() by the time step, and erased once they reach 0, so a
 * missing entry and a finished cooldown mean the same.
 */
#include "combat/CoolTime.h"
#include "core/StringMng.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/ServerClock.h"

// ---- Server time

void GameData::SetServerTime(const _DATETIME& time)
{
    serverTime_ = time;
    ServerClock::set(GetDateTime(time));
}

DateTime GameData::GetServerDateTimeNow() { return ServerClock::now(); }

// ---- Device time, updated each second

void GameData::StartClientDateTime()
{
    const Action tick(this, &GameData::InvokeSystemTime);
    // Cancelling first keeps a second start from leaving two timers running.
    CancelCall(tick);
    CallEvery(0, 1, tick);
}

void GameData::InvokeSystemTime() { systemDateTimeNow_ = Time::now(); }

// ---- Cooldowns

void GameData::CooltimeData::Step(float seconds)
{
    if (coolTime == 0) return;
    // Limits the remaining time to 0 to coolTimeMax. For example, 10 of 20 seconds after a step of
    // 0.5 gives 9.5 and an amount of 0.475. A maximum of 0 ends the cooldown at once, so the
    // division below is not reached with it.
    coolTime = std::max(0.f, std::min(coolTime - seconds, static_cast<float>(coolTimeMax)));
    amount = coolTime == 0 ? 0 : coolTime / static_cast<float>(coolTimeMax);
}

std::string GameData::CooltimeData::ToString() const
{
    if (coolTime == 0) return "";
    // Whole seconds are cut off, not rounded: 12.9 gives "12".
    return coolTime >= 1 ? std::to_string(static_cast<int32_t>(coolTime)) : StringMng::Format("{0:F1}", coolTime);
}

void GameData::AddCoolTime(const std::string& key, float coolTime, int32_t coolTimeMax)
{
    // An existing cooldown with this key is restarted. The amount is not set here but by the next
    // Step().
    CooltimeData& data = cooltimes_[key];
    data.coolTime = coolTime;
    data.coolTimeMax = coolTimeMax;
}

const GameData::CooltimeData* GameData::GetCoolTime(const std::string& key) const
{
    const auto found = cooltimes_.find(key);
    return found == cooltimes_.end() ? nullptr : &found->second;
}

bool GameData::IsCoolTime(const std::string& key) const
{
    const CooltimeData* data = GetCoolTime(key);
    return data && data->IsCoolTime();
}

void GameData::afterUpdated()
{
    for (auto& [key, data] : cooltimes_) data.Step(Time::step());
    // Pointers from GetCoolTime() to the erased entries become invalid here, so do not keep them
    // across updates.
    std::erase_if(cooltimes_, [](const auto& entry) { return !entry.second.IsCoolTime(); });
}

int32_t GameData::GetCoolTimeValue(int32_t cooltime) const
{
    return userData_ ? CoolTimeFor(cooltime, userData_->fAbility) : cooltime;
}
