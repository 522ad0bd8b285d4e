/*
 * Hashes `number@address` and keeps the first 32 / 2 = 16 characters.
 */
#include "net/DeviceNumber.h"

#include "engine/Sha256.h"

std::string DeviceNumber::markOf(std::string_view number, const std::string& address)
{
    return sha256(std::string(number) + '@' + address).substr(0, length / 2);
}
