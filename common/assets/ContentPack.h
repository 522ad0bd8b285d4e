#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>

/// Makes of the content folder the one that the patch host serves. Any web server can do that:
///
///     AssetDataBase.1.db.gz       the asset catalogue
///     Library/Android/            the manifest, and each bundle by itself
///     Pack/Android/               archives of all bundles
///     Patch/Android/              and of what each version brought
///     Table.db.gz                 the game tables
///     zub/Startup/startup.bson    the start-up directory: startup.json of the content, and the digest of the tables
///     .pack/                      what the next run builds on; clients want nothing from it
///
/// Files that differ only in their ending share a bundle, which is named after its bytes: so a bundle never changes, and
/// a new version brings only new ones. False when nothing had changed since the last run.
///
/// A folder that is made anew begins with the version `firstVersion`, or with the minutes since 1970. Clients take whatever
/// differs from what they have.
bool packContent(const std::filesystem::path& content, const std::filesystem::path& out,
                 std::optional<int32_t> firstVersion = {});
