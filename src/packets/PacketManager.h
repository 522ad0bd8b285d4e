#pragma once

#include "packets/ArenaPackets.h"
#include "packets/EventPackets.h"
#include "packets/GrowthPackets.h"
#include "packets/GuildPackets.h"
#include "packets/ItemPackets.h"
#include "packets/LoginPackets.h"
#include "packets/PartyPackets.h"
#include "packets/ProgressPackets.h"
#include "packets/QuestPackets.h"
#include "packets/ShopPackets.h"
#include "packets/SocialPackets.h"
#include "packets/WorldPackets.h"

/// Requests to the game server, and listeners for its packets. The connection manager owns the instance:
///
///     packets().Send_ReqMail(listener, mail);
class PacketManager : public ArenaPackets,
                      public EventPackets,
                      public GrowthPackets,
                      public GuildPackets,
                      public ItemPackets,
                      public LoginPackets,
                      public PartyPackets,
                      public ProgressPackets,
                      public QuestPackets,
                      public ShopPackets,
                      public SocialPackets,
                      public WorldPackets
{
public:
    /// Activates the notification handlers that are needed from the login on.
    void AddPreBroadcastPck();
    /// Activates the notification handlers that are needed only from the first zone on.
    void AddBroadcastPck();
};

PacketManager& packets();
