#include "packets/Covered.h"

#include "ui/InterWait.h"

void WaitingCover::show() { InterWait::Show(true); }

void WaitingCover::hide() { InterWait::Show(false); }
