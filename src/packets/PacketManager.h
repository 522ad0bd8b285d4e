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

/// All that the client and the game server say to each other. There is one, the connection manager's:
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
    /// What can arrive with the reply to the login, or right after it.
    void AddPreBroadcastPck();
    /// Everything else that the server says unasked: from the first zone on.
    void AddBroadcastPck();
};

PacketManager& packets();
