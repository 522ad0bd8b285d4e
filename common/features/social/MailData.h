#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <string>

/// A mail and its attachment, as in the web API of the game server.
struct MailData
{
    uint32_t playerid = 0; // recipient
    uint32_t mailid = 0;
    int32_t state = 0;
    int32_t type = 0;   // an eREWARDTYPE; newer clients may know further ones
    int32_t itemid = 0; // attached item; currencies are items, too
    int32_t count = 0;
    int32_t titleid = 0; // text id in the string table; 0: `title` is the text, or its term
    std::string title;   // terms begin with "tb_"
    UserText nickname;   // sender: a name, or a term
    uint32_t senderid = 0;
    DateTime expiretime;

    /// Whether the mail contains friendship points, which friends send as gifts. The mail window does not list such mail.
    bool isGift() const { return type == +eREWARDTYPE::REWARDTYPE_SOCIALPOINT; }

    FIELDS(playerid, mailid, state, type, itemid, count, titleid, title, nickname, senderid, expiretime)
};
