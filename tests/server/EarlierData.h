#pragma once

#include "engine/App.h"
#include "engine/Files.h"

/// Returns a "players" file of a version before data versions: a compressed document with the character Gao.
inline std::string playersWithoutVersion()
{
    return readFile(App::contentPath().parent_path() / "tests/storage/players-without-version");
}
