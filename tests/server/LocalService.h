#pragma once

#include "../engine/TemporaryFolder.h"
#include "local/LocalService.h"

/// The game service of a test:
///
///     LocalService service;                                       // from now on the client reaches it
///     service.addPlayer(service.accountOf(AuthType::Device, "me"), "Lin");
///     service.script<_PACKET_REQUEST_PET_SUMMON>(server::refuse(-1));
///     …
///     EXPECT_EQ(service.last<_PACKET_REQUEST_COMMAND>()->szCommand.str(), "get item 7");
///     service.push(_PACKET_BROADCAST_CLOSE{.nErrorCode = -101});
class LocalService : private std::shared_ptr<TemporaryFolder>, public server::LocalService
{
    using Folder = std::shared_ptr<TemporaryFolder>;

public:
    /// One that is given keeps what the service saves, for the next one.
    explicit LocalService(Folder data = std::make_shared<TemporaryFolder>())
        : Folder(data), server::LocalService(data->path)
    {
    }
};
