// Whom a player knows. Nobody yet, unless a test has it sent.

#include "server/Answer.h"

WEB_ANSWER(loadfriend) { reply.set("friends", Json::array()); }
WEB_ANSWER(munpawantedplayers) { reply.set("returncode", Json::object({{"players", Json::array()}})); }
