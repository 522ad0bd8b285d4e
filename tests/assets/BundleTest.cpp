/*
 * Packs three small files into a bundle and reads it back whole, cut short and with single bytes
 * changed. One helper turns each outcome into a line of text, which shows two levels of damage: a
 * fault in the data spoils one file, a fault before the data spoils the whole bundle.
 */
#include "assets/Bundle.h"

#include "../engine/TemporaryFolder.h"
#include "engine/Files.h"

#include <fstream>
#include <gtest/gtest.h>

TEST(BundleTest, ReadsFilesAndDetectsDamage)
{
    const TemporaryFolder folder;
    const auto file = folder.path / "bundle";
    const Bundle::Files files{{"a/b.json", "{}"}, {"a/b.png", std::string("p\0ng", 4)}, {"empty", ""}};
    const std::string good = Bundle::pack(files);
    /// Opens a bundle with these bytes. Returns its files, damaged ones in brackets, or "refused" if the bundle is invalid.
    auto read = [&](const std::string& bytes) {
        std::ofstream(file) << bytes;
        std::string result;
        try {
            const Bundle bundle(file);
            for (const std::string& path : bundle.paths()) {
                try {
                    result += bundle.find(path) == files.at(path) ? path + " " : "another " + path;
                } catch (const std::runtime_error&) {
                    result += "(" + path + ") ";
                }
            }
            EXPECT_FALSE(bundle.find("a/b"));
        } catch (const std::runtime_error&) {
            result = "refused";
        }
        return result;
    };
    EXPECT_EQ(read(good), "a/b.json a/b.png empty ");
    // The cut byte belongs to a/b.png, as the file after it has no bytes to lose.
    EXPECT_EQ(read(good.substr(0, good.size() - 1)), "a/b.json (a/b.png) empty ");
    std::string damaged = good;
    damaged[good.rfind("{}")] = '[';
    EXPECT_EQ(read(damaged), "(a/b.json) a/b.png empty ");
    // The data of a/b.json is stored first, so the bytes before it describe the bundle.
    for (size_t i = 0; i < good.rfind("{}"); ++i) {
        damaged = good;
        damaged[i] = static_cast<char>(damaged[i] ^ 0x40);
        EXPECT_EQ(read(damaged), "refused") << i;
        EXPECT_EQ(read(good.substr(0, i)), "refused") << i;
    }
}
