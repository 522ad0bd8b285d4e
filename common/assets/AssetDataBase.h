#pragma once

// The asset catalogue: an SQLite database that lists every bundle of a build. The patch server has the newest one,
// AssetStore the one that fits the bundles on this device.

#include "engine/Enum.h"
#include "engine/Fields.h"

#include <cstdint>
#include <string>

ENUM(aPlatform, int32_t, Standalone, Android, iPhone, Windows, WebGL, PS4)
ENUM(aBuildType, int32_t, Normal, Compress, Bnudle, Scenes)
ENUM(aFileState, int32_t, Initialize, Normal, Add, Modify, Delete)
/// Whether all bundles are downloaded ahead of play, or each when it is first needed.
ENUM(aMode, int32_t, Normal, Streaming)

/// The build for one platform: a row of the table of this name.
struct aVersion
{
    int16_t Id = 0;   // what VersionId refers to
    std::string Name; // of the manifest's file
    aPlatform Platform = aPlatform::Standalone;
    int32_t Version = 0;
    int32_t MiniVersion = 0; // older ones are not patched but replaced whole
    std::string AppVersion;
    int32_t Size = 0, Crc32 = 0; // of the manifest

    FIELDS(Id, Name, Platform, Version, MiniVersion, AppVersion, Size, Crc32)
};

/// An asset and the bundle that it is in: a row of aSource. Several assets may be in one bundle.
struct aFile
{
    int32_t Id = 0;
    int16_t VersionId = 0, GroupId = 0;
    int32_t Version = 0; // in which this content appeared
    aBuildType BuildType = aBuildType::Normal;
    std::string FileName; // the path by which the game asks for it, in small letters
    std::string UUID;     // the bundle
    int32_t PackedSize = 0, Size = 0, Crc32 = 0;
    aFileState State = aFileState::Initialize;

    FIELDS(Id, VersionId, GroupId, Version, BuildType, FileName, UUID, PackedSize, Size, Crc32, State)
};

/// The same with what the query says about the bundle on this device.
struct aCache : aFile
{
    bool Result = false; // it is there, and current

    FIELDS(Result)
};

/// An archive of bundles: a row of aPackage, which together are all bundles, or of aPatch.
struct aData
{
    int32_t Id = 0;
    int16_t VersionId = 0;
    int32_t Version = 0;
    std::string FileName;
    int32_t Size = 0;

    FIELDS(Id, VersionId, Version, FileName, Size)
};

/// Where the catalogue and the bundles lie on this device. Folders end in "/".
class AssetStore
{
public:
    static std::string root();
    static std::string library();   // the bundles, and the manifest under the platform's name
    static std::string databases(); // the catalogue, and how far the patcher is
    static std::string database();
    static std::string temporary(); // for downloads on their way

    /// A bundle's place in the library, and below the server's: "ab/ab12…". Empty for an asset in none.
    static std::string bundleName(const std::string& uuid);
    /// The name, which came from a server and is to become a file's. Throws std::runtime_error when it would lead
    /// elsewhere, or is shorter than two characters or longer than files' names can be.
    static const std::string& checked(const std::string& fileName);
};
