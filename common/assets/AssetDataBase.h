#pragma once

// The asset catalogue: an SQLite database that lists every bundle of a build. The patch server has the newest one, AssetStore
// the one for the bundles on this device.

#include "engine/Enum.h"
#include "engine/Fields.h"

#include <cstdint>
#include <string>

ENUM(aPlatform, int32_t, Standalone, Android, iPhone, Windows, WebGL, PS4)
ENUM(aBuildType, int32_t, Normal, Compress, Bnudle, Scenes)
ENUM(aFileState, int32_t, Initialize, Normal, Add, Modify, Delete)
/// Whether all bundles are downloaded before play, or each on first use.
ENUM(aMode, int32_t, Normal, Streaming)

/// Content version for one platform: a row of the table aVersion.
struct aVersion
{
    int16_t Id = 0;   // referenced by VersionId
    std::string Name; // file name of the manifest
    aPlatform Platform = aPlatform::Standalone;
    int32_t Version = 0;
    int32_t MiniVersion = 0; // older installations are replaced, not patched
    std::string AppVersion;
    int32_t Size = 0, Crc32 = 0; // manifest

    FIELDS(Id, Name, Platform, Version, MiniVersion, AppVersion, Size, Crc32)
};

/// An asset and its bundle: a row of aSource. Several assets may be in one bundle.
struct aFile
{
    int32_t Id = 0;
    int16_t VersionId = 0, GroupId = 0;
    int32_t Version = 0; // version that introduced this content
    aBuildType BuildType = aBuildType::Normal;
    std::string FileName; // path by which the game requests the asset, in lower case
    std::string UUID;     // bundle
    int32_t PackedSize = 0, Size = 0, Crc32 = 0;
    aFileState State = aFileState::Initialize;

    FIELDS(Id, VersionId, GroupId, Version, BuildType, FileName, UUID, PackedSize, Size, Crc32, State)
};

/// An aFile, and whether its bundle counts as downloaded and current.
struct aCache : aFile
{
    bool Result = false; // present and current

    FIELDS(Result)
};

/// An archive of bundles: a row of the table aPackage, for full downloads, or of the table aPatch, for updates.
struct aData
{
    int32_t Id = 0;
    int16_t VersionId = 0;
    int32_t Version = 0;
    std::string FileName;
    int32_t Size = 0;

    FIELDS(Id, VersionId, Version, FileName, Size)
};

/// Local paths of the catalogue and the bundles. Folders end in "/".
class AssetStore
{
public:
    static std::string root();
    static std::string library();   // bundles, and the manifest with the platform's name
    static std::string databases(); // catalogue, and progress of the patcher
    static std::string database();
    static std::string temporary(); // unfinished downloads

    /// Returns the path of a bundle below the library folder, equal on the device and on the server: "ab/ab12…". Empty if
    /// `uuid` is empty.
    static std::string bundleName(const std::string& uuid);
    /// Path traversal check for a file name from a server. Returns the name. Throws std::runtime_error if it contains a path,
    /// begins with a dot, is shorter than two characters, or is too long.
    static const std::string& checked(const std::string& fileName);
};
