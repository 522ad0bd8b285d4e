#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>

/// Builds the folder of a patch host from the content folder. Any web server can serve the result:
///
///     AssetDataBase.1.db.gz       the asset catalogue
///     Library/Android/            the manifest, and each bundle by itself
///     Pack/Android/               archives of all bundles
///     Patch/Android/              archives of the bundles that recent versions added
///     Table.db.gz                 the game tables
///     zub/Startup/startup.bson    the start-up directory: startup.json of the content, and the digest of the tables
///     .pack/                      state for the next run; not used by clients
///
/// Files whose paths differ only in the extension share a bundle. The name of a bundle is the hash of its content, so that a
/// bundle never changes: a new version adds bundles, and deletes unused ones. Returns false if nothing has changed since the
/// last run.
///
/// A new folder begins with version `firstVersion`; by default, the minutes since 1970. Clients with an older version then
/// download all bundles again, except in streaming mode.
bool packContent(const std::filesystem::path& content, const std::filesystem::path& out,
                 std::optional<int32_t> firstVersion = {});

/// Packs the content in advance, so that the next packContent() of this program only has to move files. Clients do not see the
/// change before that. Returns the folder with the packed content, which is `out` itself if nothing has changed.
std::filesystem::path packInAdvance(const std::filesystem::path& content, const std::filesystem::path& out);
