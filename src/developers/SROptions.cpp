/*
 * Defines the developer options as pairs of read and write functions, or as orders that run an
 * action. Most values live elsewhere, in DevelopManager, GameData or the logs, and are fetched
 * anew on each read. Two numbers are kept here and take effect only when their order runs: setting
 * the DevOrder index changes nothing until SetDevelopOrder copies it to DevelopManager. Changes go
 * through Value::change, which enforces the range.
 */
#include "developers/SROptions.h"

#include "core/FileLogManager.h"
#include "core/StringMng.h"
#include "developers/DevelopManager.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "player/GameData.h"
#include "ui/MessageBox.h"

namespace
{
constexpr const char *order = "Develop Order", *warp = "WarpZone Command", *rotation = "Camera Rotate",
                     *shake = "Camera Shake", *logs = "Logs";

// Makes an option for a number stored in SROptions itself. The functions hold a reference to it,
// so the object must not be copied or moved.
SROptions::Value<int32_t> own(const char* category, int32_t& value, const char* label, int32_t least, int32_t most)
{
    return {category, [&value] { return value; }, [&value](int32_t now) { value = now; }, label, least, most};
}

// Takes a pointer to a member and looks up the DevelopManager on each call, so no instance is
// needed when the options are built.
SROptions::Value<float> ofShake(float DevelopManager::*value, const char* label)
{
    return {shake, [value] { return (*DevelopManager::Inst()).*value; },
            [value](float now) { (*DevelopManager::Inst()).*value = now; }, label};
}
} // namespace

SROptions& SROptions::Current()
{
    static SROptions options;
    return options;
}

SROptions::SROptions()
    : DevOrderID______________(own(order, devOrder_, "DevOrder Index", 0, 10)),
      ServiceStep{order,
                  [] { return GameData::Get() ? GameData::Get()->dwServiceStep : 0; },
                  [](int32_t step) {
                      // Without game data the write is dropped and the read gives 0, so the panel
                      // returns to 0 after an entry of 5. The null label below means that change()
                      // logs nothing.
                      if (const auto game = GameData::Get()) game->dwServiceStep = step;
                  },
                  nullptr,
                  0,
                  9999},
      EventControl{order,
                   [] { return GameData::Get() ? GameData::Get()->eventControl : 0; },
                   [](int32_t id) {
                       if (const auto game = GameData::Get()) game->SetEventControl(id);
                   },
                   nullptr,
                   0,
                   9999},
      SetDevelopOrder{order, [this] { DevelopManager::Inst()->devOrderID = devOrder_; }},
      WarpZoneID______________(own(warp, warpZone_, "WarpZone Index", 101, 200)),
      SendWarpZone{warp, [this] { DevelopManager::SendWarpZone(warpZone_); }},
      Camera_Rotation{rotation, DevelopManager::CameraRotateOnOff, DevelopManager::SetCameraRotateOnOff,
                      "Camera Rotation"},
      Speed(ofShake(&DevelopManager::Speed, "Speed")), Pow(ofShake(&DevelopManager::Pow, "Pow")),
      Duration(ofShake(&DevelopManager::Duration, "Duration")), Amount(ofShake(&DevelopManager::Amount, "Amount")),
      NetworkLog{logs, [] { return FileLogManager::IsNetworkLog.load(); },
                 [](bool on) { FileLogManager::instance()->SwitchNetworkLog(on); }, "Network log"},
      VerboseLog{logs, Log::isVerbose, Log::setVerbose, "Verbose log"},
      WriteErrorReport{logs, [] {
                           GameData::ErrorWrite();
                           MessageBox::Set("It is in " + App::dataPath().string());
                       }}
{
}

template <class T> void SROptions::Value<T>::change(T value) const
{
    // Limits the value before writing, so write functions never see one outside the range: 250 for
    // the warp zone becomes 200. This needs least <= most.
    write(std::clamp(value, least, most));
    // Logs the value read back rather than the argument, which shows what took effect.
    if (label) Log::information(StringMng::Format("{0}: {1}", label, read()));
}
// The body of change() is visible only in this file, so each value type used elsewhere needs a
// line here, or linking fails.
template struct SROptions::Value<int32_t>;
template struct SROptions::Value<float>;
template struct SROptions::Value<bool>;
