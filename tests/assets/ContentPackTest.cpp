/*
 * Packs a small content folder and checks the output as a client would read it: the catalogue
 * through SQL, bundles through their names in it, and the compressed startup data. Each test
 * writes files, packs them and queries the result in a temporary folder of its own. Later steps
 * build on the output of earlier ones, because versions and patches depend on what was packed
 * before.
 */
#include "assets/ContentPack.h"

#include "../engine/TemporaryFolder.h"
#include "assets/AssetBundleCommon.h"
#include "assets/AssetDataBase.h"
#include "assets/Bundle.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/render/Picture.h"
#include "engine/Sha256.h"
#include "tables/SqliteDatabase.h"

#include <fstream>
#include <gtest/gtest.h>

class ContentPackTest : public testing::Test
{
protected:
    const TemporaryFolder folder;
    const std::filesystem::path content = folder.path / "content", out = folder.path / "out";

    void write(const std::filesystem::path& path, const std::string& text) const
    {
        create_directories((content / path).parent_path());
        std::ofstream(content / path) << text;
    }
    // The 1 is the version of a first pack; with an earlier output, versions go on from there. The
    // result is false if no file was touched, but true does not prove that there is a new version.
    bool pack() const { return packContent(content, out, 1); }
    /// Decompresses a file of the output folder into `folder`/unpacked. Returns the decompressed contents.
    std::string unpacked(const std::string& file) const
    {
        AssetBundleCommon::FileDecompress(out / file, folder.path / "unpacked");
        return readFile(folder.path / "unpacked");
    }
    /// Runs a query on the packed catalogue. Returns the first column of all rows.
    std::string query(const std::string& statement) const
    {
        // Called for the file it leaves behind, which the next call of unpacked() replaces. The
        // name keeps its 1 in all versions of the content.
        unpacked("AssetDataBase.1.db.gz");
        SqliteDatabase db;
        db.Open(folder.path / "unpacked");
        std::string result;
        // Each value is followed by a space, so a single 1 gives "1 ", and no rows give an empty
        // text.
        for (const Json& row : db.ExecuteQuery(statement)) result += row.members()[0].second.toText() + " ";
        return result;
    }
};

TEST_F(ContentPackTest, CreatesAllFilesForClients)
{
    write("UI/Img/Items.json", "{}");
    const auto picture = content / "UI/Img/Items.png";
    Picture(2, 2).savePng(picture);
    // The reference to the atlas makes the window's bundle depend on the bundle of the picture, as
    // the manifest must show below.
    write("UI/Window.json", R"({"icon": {"atlas": "UI/Img/Items.asset"}, "text": "Items"})");
    write("scenes/Login.json", "{}");
    write("texts/a.txt", "language en = English");
    // Starts with a byte order mark, which must not end up in the middle of the joined texts.
    write("texts/b.txt", "\uFEFF[Ok]\nen = OK");
    write("tables/items.txt", "[tb_mobile_item]\ndwID | szItemName\n1 | Sword\n");
    write("startup.json", R"({"shareUrl": "share", "defaults": [{"store": 2, "servers": [{"id": 1}]}]})");
    EXPECT_TRUE(pack());

    EXPECT_EQ(query("SELECT FileName FROM aSource ORDER BY FileName"),
              "_extrabundles/tablesource.asset _extrabundles/uisource.asset scenes/login.json scenes/login.prefab "
              "ui/img/items.asset ui/img/items.json ui/img/items.png ui/img/items.prefab ui/window.json "
              "ui/window.prefab ");
    EXPECT_EQ(query("SELECT DISTINCT FileName FROM aSource WHERE BuildType = 3"),
              "scenes/login.json scenes/login.prefab ");
    auto bundleOf = [&](const std::string& path) {
        std::string uuid = query("SELECT UUID FROM aSource WHERE FileName = '" + path + "'");
        // Drops the space that query() adds.
        uuid.pop_back();
        return AssetStore::bundleName(uuid);
    };
    const auto library = out / "Library/Android";
    EXPECT_EQ(Bundle(library / bundleOf("ui/img/items.asset")).find("ui/img/items.png"), readFile(picture));
    EXPECT_EQ(Bundle(library / bundleOf("_extrabundles/uisource.asset")).find("_extrabundles/uisource.asset"),
              "language en = English\n[Ok]\nen = OK\n");
    const Bundle::Dependencies needed{{bundleOf("ui/window.prefab"), {bundleOf("ui/img/items.asset")}}};
    EXPECT_EQ(Bundle::readManifest(library / "Android"), needed);

    const std::string startup = unpacked("zub/Startup/startup.bson");
    // The length is needed because the fourth byte is null, where a plain literal would end.
    EXPECT_EQ(readFile(out / "zub/Startup/startup.bson").substr(0, 4), std::string("\x1F\x8B\x08\0", 4));
    const Json directory = Json::parseBson({reinterpret_cast<const uint8_t*>(startup.data()), startup.size()});
    EXPECT_EQ(directory["shareUrl"].toText(), "share");
    EXPECT_EQ(directory["defaults"][0]["servers"][0]["id"].toInt(), 1);
    EXPECT_EQ(directory["defaults"][0]["external"].toText(), sha256(readFile(out / "Table.db.gz")));
    EXPECT_TRUE(unpacked("Table.db.gz").starts_with("SQLite format 3"));

    write("ui/window.json", "{}");
    EXPECT_THROW(pack(), std::runtime_error) << "two files differ only in case";
    // Otherwise the two names would still be the reason for the failures below.
    remove(content / "ui/window.json");
    for (const char* const broken : {"{", R"({"defaults": 3})"}) {
        write("startup.json", broken);
        try {
            pack();
            ADD_FAILURE() << broken;
        } catch (const std::runtime_error& error) {
            EXPECT_TRUE(std::string_view(error.what()).starts_with("startup.json: ")) << error.what();
        }
    }
}

TEST_F(ContentPackTest, ReportsUnreadableFiles)
{
    // Writes an empty file just to create the folder for savePng(), which then replaces the file.
    write("UI/Whole.png", "");
    Picture(20, 20).savePng(content / "UI/Whole.png");
    write("UI/Half.png", readFile(content / "UI/Whole.png").substr(0, 60));
    write("UI/Photo.jpg", "\xFF\xD8 and nothing more");
    write("texts/latin.txt", "[Ok]\nen = Caf\xE9");
    try {
        pack();
        FAIL();
    } catch (const std::runtime_error& error) {
        // One exception lists all unreadable files, a line for each.
        EXPECT_STREQ(error.what(), "ui/half.png: This picture is broken\n"
                                   "ui/photo.jpg: This picture is broken\n"
                                   "texts/latin.txt: The file is not encoded in UTF-8\n");
    }
}

TEST_F(ContentPackTest, PacksOnlyChangedFiles)
{
    write("large.txt", std::string(10'000, 'a'));
    write("small.txt", "1");
    EXPECT_TRUE(pack());
    EXPECT_FALSE(pack());
    EXPECT_EQ(query("SELECT Version FROM aVersion"), "1 ");

    write("small.txt", "22");
    EXPECT_TRUE(pack());
    EXPECT_EQ(query("SELECT Version FROM aSource ORDER BY FileName"), "1 1 2 ");
    EXPECT_EQ(query("SELECT FileName FROM aPatch"), "2.1.tar ");
    // Only the time differs now, so the file is looked at again, but no new version arises.
    std::filesystem::last_write_time(content / "small.txt", {});
    EXPECT_TRUE(pack());
    EXPECT_EQ(query("SELECT Version FROM aVersion"), "2 ") << "the content is unchanged";

    // When all patches together are larger than the content, the oldest ones are removed.
    for (const char letter : {'b', 'c'}) {
        write("large.txt", std::string(10'000, letter));
        EXPECT_TRUE(pack());
    }
    // Versions 3 and 4 each carry the large file again, so with about 10,000 bytes of content just
    // the patch to 4 stays. It applies to version 3, which is therefore the lowest that can still
    // be patched.
    EXPECT_EQ(query("SELECT FileName FROM aPatch"), "4.1.tar ");
    EXPECT_EQ(query("SELECT MiniVersion FROM aVersion"), "3 ");
    EXPECT_FALSE(exists(out / "Patch/Android/2.1.tar") || exists(out / "Pack/Android/2.1.tar"));

    // Without earlier output the given number counts, and with no patches the lowest version
    // equals the current one.
    remove_all(out);
    packContent(content, out, 100);
    EXPECT_EQ(query("SELECT Version FROM aVersion WHERE MiniVersion = Version"), "100 ");
}

/// While the next version is packed, the running service still serves the last one.
TEST_F(ContentPackTest, PacksInAdvanceWithoutAChangeForClients)
{
    const auto served = [](const std::filesystem::path& host) {
        std::map<std::string, std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(host)) {
            const std::string path = entry.path().lexically_relative(host);
            // Paths beginning with .pack are not part of what clients get.
            if (entry.is_regular_file() && !path.starts_with(".pack")) files[path] = readFile(entry);
        }
        return files;
    };
    const auto other = folder.path / "other";
    write("large.txt", std::string(10'000, 'a'));
    write("small.txt", "1");
    EXPECT_TRUE(pack());
    for (const char* const text : {"22", "333"}) {
        write("small.txt", text);
        const auto before = served(out);
        // The copy is packed without preparation below and must end up with the same files.
        copy(out, other, std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
        const auto ready = packInAdvance(content, out);
        EXPECT_EQ(served(out), before);
        // The version prepared for 333 no longer fits, yet pack() must publish the same files as
        // without it.
        if (text[0] == '3') write("small.txt", "4444"); // changed once more before the update
        EXPECT_TRUE(pack());
        packContent(content, other);
        EXPECT_EQ(served(out), served(other));
        EXPECT_FALSE(exists(ready));
        // With nothing to prepare, the output folder itself is returned.
        EXPECT_EQ(packInAdvance(content, out), out);
    }
}
