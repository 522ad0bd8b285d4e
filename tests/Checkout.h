#pragma once

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>

/// Fixture with copies of ./play and ./host in a temporary folder, and stubs of the build tools.
class Checkout : public testing::Test
{
protected:
    Checkout()
    {
        const auto checkout = App::contentPath().parent_path();
        for (const char* file : {"play", "host", "tools/build.sh"}) add(file, readFile(checkout / file));
        add("packages.txt", "# none\n");
        for (const char* tool : {"bin/cmake", "bin/ninja"}) add(tool, "#!/bin/sh\n");
    }

    void add(const std::string& file, const std::string& content) const
    {
        create_directories((folder.path / file).parent_path());
        std::ofstream(folder.path / file) << content;
        permissions(folder.path / file, std::filesystem::perms::owner_all);
    }
    /// Runs a Bash script in the temporary folder. Returns its output and error messages, followed by "failed" if its exit
    /// status is not 0.
    std::string output(const std::string& commands) const
    {
        add("commands", "#!/bin/bash\ncd '" + folder.path.string() + "'; PATH=$PWD/bin:$PATH\n" + commands);
        const std::string run = "env -u LC_ALL '" + (folder.path / "commands").string() + "' >'" + out() + "' 2>&1";
        const int result = std::system(run.c_str()); // bash warns of a locale that does not exist
        return readFile(out()) + (result == 0 ? "" : "failed");
    }
    std::string out() const { return folder.path / "out"; }

    const TemporaryFolder folder;
};
