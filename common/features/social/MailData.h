#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <string>

/// A mail, with what is in it, as the web API of the game server has it.
struct MailData
{
    uint32_t playerid = 0; // whose it is
    uint32_t mailid = 0;
    int32_t state = 0;
    int32_t type = 0;   // an eREWARDTYPE, or one that only newer clients know
    int32_t itemid = 0; // currencies are items, too
    int32_t count = 0;
    int32_t titleid = 0; // the number of its text in the string table; 0: `title` is the text, or its term
    std::string title;   // terms begin with "tb_"
    UserText nickname;   // who sent it: a name, or a term
    uint32_t senderid = 0;
    DateTime expiretime;

    /// From a friend. The friends' window shows and takes these.
    bool isGift() const { return type == +eREWARDTYPE::REWARDTYPE_SOCIALPOINT; }

    FIELDS(playerid, mailid, state, type, itemid, count, titleid, title, nickname, senderid, expiretime)
};
