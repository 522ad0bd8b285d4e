#include "ui/IconSimple.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void IconSimple::Set(uint32_t iconIndex, bool circle) { UNBUILT(); }
