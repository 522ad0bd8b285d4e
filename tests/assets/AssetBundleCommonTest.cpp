/*
 * Checks the path helpers and the file routines for copying, checksums, compression and Base64.
 * The file routines work on real files in a temporary folder, and what they unpack is compared
 * with the original content. The last test gives several of them damaged or absent input and
 * requires an exception and an unchanged target.
 */
#include "assets/AssetBundleCommon.h"

#include "../engine/TemporaryFolder.h"
#include "engine/Files.h"

#include <fstream>
#include <gtest/gtest.h>

TEST(AssetBundleCommonTest, SplitsPaths)
{
    struct
    {
        const char *path, *name, *folder, *withoutExtension;
    } cases[] = {{"a/b/c.txt", "c.txt", "a/b", "a/b/c"},
                 {"a\\b", "b", "a", "a\\b"},
                 {"/c", "/c", "", "/c"},
                 {"abc", "abc", "", "abc"},
                 {".abc", ".abc", "", ".abc"},
                 {"", "", "", ""}};
    for (const auto& [path, name, folder, withoutExtension] : cases) {
        EXPECT_EQ(AssetBundleCommon::GetFileName(path), name);
        EXPECT_EQ(AssetBundleCommon::GetDirectoryName(path), folder);
        EXPECT_EQ(AssetBundleCommon::GetFilePathWithoutExtension(path), withoutExtension);
    }
}

TEST(AssetBundleCommonTest, CopyingAndPackingPreservesFiles)
{
    const TemporaryFolder folder;
    const auto source = folder.path / "source", packed = folder.path / "packed", back = folder.path / "back";
    std::string content = "123456789";
    // The second round empties the content. The character added on each pass lets it grow again,
    // to 1, 3, 7 and so on, where doubling alone would stay at 0.
    for (size_t length : {9, 0, 1'500'001}) {
        while (content.size() < length) content += content + static_cast<char>(content.size() * 31);
        content.resize(length);
        std::ofstream(source) << content;
        uint32_t crc = 1, copyCrc = 2, textCrc = 3;
        EXPECT_EQ(AssetBundleCommon::FileChecksums(source, crc), length);
        // 0xCBF43926 is the standard check value of CRC-32 for 123456789, so the first round does
        // not rely on crc32 itself.
        EXPECT_EQ(crc, length == 9 ? 0xCBF43926 : AssetBundleCommon::crc32(content));
        EXPECT_EQ(AssetBundleCommon::FileCopy(source, back, copyCrc), length);
        EXPECT_EQ(copyCrc, crc);

        const uint64_t packedSize = AssetBundleCommon::FileCompress(source, packed);
        EXPECT_EQ(packedSize, file_size(packed));
        EXPECT_EQ(AssetBundleCommon::FileDecompress(packed, back), length);
        EXPECT_EQ(readFile(back), content);

        AssetBundleCommon::FileCopyEncode(source, packed, 76);
        EXPECT_EQ(AssetBundleCommon::FileCopyDecode(packed, back), length);
        EXPECT_EQ(readFile(back), content);
        EXPECT_EQ(AssetBundleCommon::Base64FileChecksums(packed, textCrc), length);
        EXPECT_EQ(textCrc, crc);
        // 57 bytes become 57 / 3 * 4 = 76 characters, one full line. A line break therefore first
        // appears with more than 57 bytes, at index 76.
        EXPECT_EQ(readFile(packed).find("\r\n"), length > 57 ? 76 : std::string::npos);
    }
}

TEST(AssetBundleCommonTest, FailedCopyKeepsTheOldFile)
{
    const TemporaryFolder folder;
    const auto target = folder.path / "target", packed = folder.path / "packed";
    std::ofstream(target) << "old";
    AssetBundleCommon::FileCompress(target, packed);
    std::string damaged = readFile(packed);
    std::filesystem::resize_file(packed, damaged.size() - 5);
    EXPECT_THROW(AssetBundleCommon::FileCopy(folder.path / "missing", target), std::exception);
    EXPECT_THROW(AssetBundleCommon::FileDecompress(packed, target), std::exception);
    damaged[damaged.size() - 8] ^= 1; // changes the CRC-32
    std::ofstream(packed) << damaged;
    EXPECT_THROW(AssetBundleCommon::FileDecompress(packed, target), std::exception);
    // Source and target are the same here, so the target must not be replaced before the input has
    // proved to be valid.
    EXPECT_THROW(AssetBundleCommon::FileDecompress(target, target), std::exception);
    EXPECT_THROW(AssetBundleCommon::FileCopyDecode(packed, target), std::exception);
    EXPECT_EQ(readFile(target), "old");
}
