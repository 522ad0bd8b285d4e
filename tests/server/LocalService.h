#pragma once

#include "../engine/TemporaryFolder.h"
#include "local/LocalService.h"

/// Game service of a test:
///
///     LocalService service;                                       // the client connects to this service
///     service.addPlayer(service.accounts->of(AuthType::Device, "me"), "Lin");
///     service.script<_PACKET_REQUEST_PET_SUMMON>(server::refuse(-1));
///     …
///     EXPECT_EQ(service.last<_PACKET_REQUEST_COMMAND>()->szCommand.str(), "get item 7");
///     service.push(_PACKET_BROADCAST_CLOSE{.nErrorCode = -101});
class LocalService : private std::shared_ptr<TemporaryFolder>, public server::LocalService
{
    using Folder = std::shared_ptr<TemporaryFolder>;

public:
    /// `data`: data folder of the service. By default, a new temporary folder.
    explicit LocalService(Folder data = std::make_shared<TemporaryFolder>())
        : Folder(data), server::LocalService(data->path)
    {
    }
};
