# Writes the version of the checkout into a source, and leaves an unchanged one alone:
#     cmake -D CHECKOUT=FOLDER -D SOURCE=FILE.cpp -P tools/build_version.cmake

# By its own repository, and not one that the folder may lie in.
execute_process(COMMAND git --no-optional-locks --git-dir=${CHECKOUT}/.git --work-tree=${CHECKOUT} describe --always --dirty
                OUTPUT_VARIABLE version OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(NOT version MATCHES "^[-+.0-9A-Za-z_/]+$")
  set(version unknown)
endif()
file(CONFIGURE OUTPUT ${SOURCE} CONTENT [[
#include "engine/BuildVersion.h"

const char* const buildVersion = "@version@";
]] @ONLY)
