#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace server
{
/// Who comes, and whom the host does not want. Nobody proves who he is: all that is known of somebody new is the household
/// that he comes from.
struct Guests
{
    /// Nobody plays with this account. It keeps its characters.
    struct KeptOut
    {
        int32_t account = 0;
        int32_t with = 0; // the account that the host has kept out: this one was new, and came from the same household
        std::string from; // the household where he was last; empty: he has not come since the service has started
        DateTime came;

        FIELDS(account, with, from, came)
    };
    std::vector<KeptOut> keptOut; // saved with the players
    /// Accounts whose last sign-in was sealed. Nobody on the way has it.
    std::set<int32_t> sealing;

    bool isKeptOut(int32_t account) const;
    void keepOut(int32_t account);
    /// With all who have been kept out because of him.
    void letIn(int32_t account);

    /// Somebody signs in with this account, which may be new.
    void came(int32_t account, bool isNew, const std::string& from);
    /// Refuses them when they are too many: hundreds come from a school on its first day, but nobody makes up thousands.
    void newSignIn(const std::string& name, const std::string& from);
    void newCharacter(const std::string& from);

private:
    std::map<int32_t, std::string> households_;                    // by account
    std::map<std::string, double> signInsUntil_, charactersUntil_; // by household
};
} // namespace server
