// Battery status of laptops; unknown without a battery.

#include "device/DeviceStatus.h"

#include <fstream>
#include <ifaddrs.h>
#include <net/if.h>
#include <string>

namespace
{
std::string ofBattery(const char* file)
{
    std::string text;
    std::getline(std::ifstream(std::string("/sys/class/power_supply/BAT0/") + file), text);
    return text;
}
} // namespace

DeviceStatus::Battery DeviceStatus::battery()
{
    const std::string status = ofBattery("status");
    if (status == "Charging") return Battery::Charging;
    if (status == "Discharging") return Battery::Discharging;
    if (status == "Not charging") return Battery::NotCharging;
    return status == "Full" ? Battery::Full : Battery::Unknown;
}

float DeviceStatus::batteryLevel()
{
    const std::string percent = ofBattery("capacity");
    return percent.empty() ? 1 : std::strtof(percent.c_str(), nullptr) / 100;
}

DeviceStatus::Network DeviceStatus::network()
{
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return Network::None;
    bool connected = false;
    for (const ifaddrs* each = all; each; each = each->ifa_next)
        connected |= (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(all);
    return connected ? Network::Local : Network::None;
}
