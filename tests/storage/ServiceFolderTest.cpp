/*
 * Checks how a running service is found through its folder. Holding the FolderLock marks the
 * service as running, announce() leaves its address in the folder, and answersAt() and
 * localAddress() judge by what was left there. A positive answer needs both the held lock and a
 * fitting address, so the first test takes the lock before it announces anything and drops it at
 * the end.
 */
#include "server/storage/ServiceFolder.h"
#include "../engine/TemporaryFolder.h"

#include <future>
#include <gtest/gtest.h>
#include <optional>

namespace server
{
TEST(ServiceFolder, FindsTheRunningServiceByItsAddress)
{
    const TemporaryFolder folder;
    std::optional<FolderLock> service(folder.path);
    EXPECT_FALSE(answersAt(folder.path, "127.0.0.1:8080")) << "the service does not listen yet";
    for (const auto& [listens, asked, answers] : std::initializer_list<std::tuple<const char*, const char*, bool>>{
             {"127.0.0.1:8080", "127.0.0.1:8080", true},
             {"127.0.0.1:8080", "127.0.0.1:8081", false},
             {"127.0.0.1:8080", "127.0.0.2:8080", false}, // could be a tunnel to another host
             {"0.0.0.0:8080", "127.0.0.2:8080", true},
             {"0.0.0.0:8080", "[::1]:8080", false},
             {"0.0.0.0:8080", "198.51.100.7:8080", false}, // another machine
             {"0.0.0.0:8080", "nobody.invalid:8080", false},
             {"0.0.0.0:1", "localhost:1", true}, // may also have an IPv6 address, on which no service listens
             {"[::]:8080", "127.0.0.1:8080", true},
         })
    {
        // The folder is shared by all cases, so each call has to replace the address of the case
        // before.
        announce(folder.path, listens);
        EXPECT_EQ(answersAt(folder.path, asked), answers) << asked << " while it listens at " << listens;
    }
    // The last case left [::]:8080. With the asked address announced again, only the missing lock
    // can turn the answer to false.
    announce(folder.path, "127.0.0.1:8080");
    service.reset(); // as after a kill
    EXPECT_FALSE(answersAt(folder.path, "127.0.0.1:8080")) << "another program may use the port now";
}

TEST(ServiceFolder, ServiceIsReachedLocally)
{
    const TemporaryFolder folder;
    for (const auto& [listens, local] : std::initializer_list<std::pair<const char*, const char*>>{
             {"0.0.0.0:8080", "127.0.0.1:8080"},
             {"[::]:8080", "[::1]:8080"},
             {"192.168.1.20:8080", "192.168.1.20:8080"},
             {"", ""},
         })
    {
        announce(folder.path, listens);
        EXPECT_EQ(localAddress(folder.path), local);
    }
}

TEST(ServiceFolder, ServiceWaitsForAShortLockOfItsFolder)
{
    const TemporaryFolder folder;
    std::optional<FolderLock> command(folder.path);
    auto service = std::async(std::launch::async, [&] { const FolderLock itsOwn(folder.path); });
    // A constructor that threw at once instead of waiting would make the future ready and fail
    // here.
    EXPECT_EQ(service.wait_for(std::chrono::milliseconds(50)), std::future_status::timeout);
    command.reset();
    EXPECT_NO_THROW(service.get());
}
} // namespace server
