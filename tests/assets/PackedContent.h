/*
 * Sets up tests that read packed content: write() and writePicture() fill a content folder,
 * install() packs it for the host and puts the catalogue and manifest where the program looks for
 * them, and the host answers later requests from the same output. The constructor redirects the
 * paths and the HTTP transport of the whole program, so two such fixtures cannot be in use at the
 * same time.
 */
#pragma once

#include "../engine/TemporaryFolder.h"
#include "assets/AssetBundleCommon.h"
#include "assets/AssetDataBase.h"
#include "assets/ContentPack.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/render/Picture.h"
#include "engine/Time.h"
#include "tables/SqliteDatabase.h"

#include <fstream>
#include <gtest/gtest.h>

/// Fixture for packed content from a simulated patch host, which replies at once.
class PackedContent : public testing::Test
{
protected:
    struct Host : HttpTransport
    {
        std::filesystem::path folder;
        std::vector<std::string> asked;
        std::function<void(std::string& file)> change; // changes a file during the transfer

        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            // Requires that the URL starts with the host's address; the rest is the path in the
            // folder. It is recorded even if the file does not exist.
            const std::string path = exchange->request().url.substr(std::string("http://patch/").size());
            asked.push_back(path);
            if (!exists(folder / path)) return exchange->answer(404);
            std::string file = readFile(folder / path);
            if (change) change(file);
            exchange->answer(200, {}, file);
        }
    };

    PackedContent()
    {
        Time::setFrameStep(0.1);
        App::setDataPath(folder.path / "data");
        App::setContentPath(folder.path / "nothing");
        host->folder = folder.path / "host";
        Http::setTransport(host);
    }

    void write(const std::string& path, const std::string& text) const
    {
        create_directories((content / path).parent_path());
        std::ofstream(content / path) << text;
    }
    void writePicture(const std::string& path, int width) const
    {
        create_directories((content / path).parent_path());
        Picture(width, 4).savePng(content / path);
    }

    /// Packs the content, and installs its catalogue and manifest. If `withBundles` is set, also installs its bundles,
    /// otherwise prepares the catalogue for streaming them.
    void install(bool withBundles) const
    {
        // Works once per test, as copy() below throws if a target file exists already.
        packContent(content, host->folder);
        AssetBundleCommon::FileDecompress(host->folder / "AssetDataBase.1.db.gz", AssetStore::database());
        const auto library = host->folder / "Library/Android";
        std::filesystem::create_directories(AssetStore::library());
        if (withBundles) {
            copy(library, AssetStore::library(), std::filesystem::copy_options::recursive);
        } else {
            copy(library / "Android", AssetStore::library());
            SqliteDatabase db;
            db.Open(AssetStore::database());
            db.ExecuteNonQuery("CREATE TABLE aCache (UUID TEXT PRIMARY KEY, Version, Size, Crc32)");
        }
    }

    // Read before the constructor's body replaces the path, so it keeps the earlier one.
    const std::filesystem::path programContent = App::contentPath();
    // Declared before the paths built from it, as members are initialized in this order.
    const TemporaryFolder folder;
    const std::filesystem::path content = folder.path / "content";
    const std::shared_ptr<Host> host = std::make_shared<Host>();
};
