#pragma once

/// Version of the checkout from which the program was built, such as "4b7c2a1-dirty", or "unknown" outside a repository.
/// tools/build_version.cmake generates the source.
extern const char* const buildVersion;
