#pragma once

#include "engine/Localization.h"
#include "ui/InterMessage.h"

/// For pages and dialogs whose turn has not come.
inline void SayNotThereYet() { InterMessage::Set(Localization::text("NotThereYet")); }
