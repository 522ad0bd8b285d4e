/*
 * Looks up the server's name among the localized texts.
 */
#include "net/ServerList.h"

#include "engine/Localization.h"

UserText SERVER2::Name() const { return Localization::text(name); }
