/*
 * Defines stripMarks(), whose body consists solely of the UNBUILT() macro.
 */
#include "engine/text/Marks.h"

#include "engine/Unbuilt.h"

std::string stripMarks(std::string_view) { UNBUILT(); }
