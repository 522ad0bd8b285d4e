// Tests of the command ./play, with stubs for the client and all other programs.

#include "Checkout.h"

using PlayTest = Checkout;

// The output must start with the help, so that a message of a build before it would fail the test.
TEST_F(PlayTest, PrintsHelpWithoutBuilding)
{
    for (const char* const command : {"./play --help", "./play --headless -h"})
        EXPECT_TRUE(output(command).starts_with("Options:\n  --host ")) << command;
}

TEST_F(PlayTest, ReportsWhyTheServiceDidNotStart)
{
    add("build-play/game_service", "#!/bin/sh\necho Another one runs. >&2\nexit 1\n");
    // The client would run for a minute, so that ./play cannot end merely because its client did.
    add("build-play/client", "#!/bin/sh\nexec sleep 60\n");
    EXPECT_EQ(output("./play --headless"), "Another one runs.\nfailed");
}

TEST_F(PlayTest, ReportsFolderNamesThatPreventBuilding)
{
    // No name contains an apostrophe, because the command below puts the name in single quotes.
    for (const std::string name : {"a#b", "a;b", "[1]", "*", "\"new\"", "a|b", "<a", "a\\b"}) {
        const auto checkout = folder.path / name;
        create_directories(checkout);
        for (const char* part : {"play", "tools"})
            copy(folder.path / part, checkout / part, std::filesystem::copy_options::recursive);
        const std::string said = output("cd '" + name + "'; ./play --headless");
        EXPECT_NE(said.find("Rename this folder: " + checkout.string() + "\n"), std::string::npos) << said;
    }
}

TEST_F(PlayTest, StartsWithoutATemporaryFolder)
{
    // No files can be created in /proc, so that a temporary file there fails even for root.
    add("build-play/client", "#!/bin/sh\necho plays\n");
    EXPECT_EQ(output("TMPDIR=/proc ./play --host x"), "plays\n");
}

TEST_F(PlayTest, SimultaneousStartsBothSucceed)
{
    // Each build waits until two have begun. If one start waited for the other's build to end, the
    // test would hang.
    add("bin/ninja", "#!/bin/sh\necho >>builds; until [ $(wc -l <builds) = 2 ]; do sleep 0.02; done; sleep 0.1\n");
    add("build-play/client", "#!/bin/sh\necho plays\n");
    EXPECT_EQ(output("./play --host x & ./play --host x; wait"), "plays\nplays\n");
}

TEST_F(PlayTest, InstallsMissingPackagesByTheirAvailableNames)
{
    // Expected for [play]: `there` is installed. library1 is not available, so that library2 is
    // taken, before library3. `library1 | there` is satisfied already, and `library1 |` may be
    // missing. `unknown` has no alternative and is requested as it is. The package of [test] is
    // not needed.
    add("packages.txt", "# all\n[play]\nthere\nlibrary1 | library2 | library3\nlibrary1 | there\nlibrary1 |\nunknown\n"
                        "[test]\nlibrary3\n");
    // The state config-files means that a package was removed and only its settings remain, so
    // library2 must still be installed.
    add("bin/dpkg-query", "#!/bin/sh\necho installed there; echo config-files library2\n");
    // library22 also begins with library2, and must not be mistaken for it.
    add("bin/apt-cache", "#!/bin/sh\nprintf 'library2\\nlibrary22\\nlibrary3\\nthere\\n' | grep \"^$2\"\n");
    add("bin/apt-get", "#!/bin/sh\necho $* >>apt; [ \"$4\" != update ]\n"); // one package source is unavailable
    add("bin/sudo", "#!/bin/sh\nexec \"$@\"\n");
    add("build-play/client", "#!/bin/sh\n");
    EXPECT_EQ(output("./play --host x 2>/dev/null; tail -n 1 apt | sed 's/.*recommends //'"),
              "Installing library2 unknown\nlibrary2 unknown\n");
}

TEST_F(PlayTest, BuildsWithItsOwnCompilerAndWithoutAWritableCache)
{
    add("bin/ccache", "#!/bin/sh\necho /proc/none\n");
    // Prints "none" for each variable that is not set, so that the expected line shows three
    // removed variables and a disabled cache.
    add("bin/ninja", "#!/bin/sh\necho \"${CXX-none} ${CC-none} ${CLICOLOR_FORCE-none} $CCACHE_DISABLE\"\n");
    add("build-play/client", "#!/bin/sh\n");
    EXPECT_EQ(output("CXX=clang++ CC=clang CLICOLOR_FORCE=1 ./play --host x"), "none none none 1\n");
}

TEST_F(PlayTest, EndsClientAndServiceWithItself)
{
    // exec keeps the process id, so that the id in the file is that of the sleeping program.
    add("build-play/game_service", "#!/bin/sh\necho $$ >service.pid\necho host=here game-port=1\nexec sleep 60\n");
    add("build-play/client", "#!/bin/sh\necho $$ >client.pid\nexec sleep 60\n");
    // ./play cannot catch KILL, but client and service must end even then. Each gets up to 100
    // times 0.05 = 5 seconds. A zombie, state Z, counts as ended. The files with the ids are
    // removed, so that the next round waits for new ones.
    for (const char* signal : {"TERM", "HUP", "KILL"})
        EXPECT_EQ(output("./play & until [ -s client.pid ]; do sleep 0.05; done\n"
                         "kill -" +
                         std::string(signal) +
                         " $!; { wait $!; } 2>/dev/null\n"
                         "runs() { grep -q '^State:.[^Z]' /proc/$(cat $1.pid)/status 2>/dev/null; }\n"
                         "for who in client service; do for i in {1..100}; do runs $who || break; sleep 0.05; done\n"
                         "runs $who && echo $who runs; rm $who.pid; done"),
                  "")
            << signal;

    // The service may still save, so that the command waits for its end.
    add("build-play/game_service", "#!/bin/sh\necho $$ >service.pid\necho host=here game-port=1\n"
                                   "trap 'sleep 0.2; exit' TERM\nwhile :; do sleep 0.02; done\n");
    add("build-play/client", "#!/bin/sh\nread typed; echo $typed $*\n");
    // The typed 1 shows that the client reads the input of ./play. The final exit hides the status
    // of kill, which fails if the service has ended, as it should.
    EXPECT_EQ(output("echo 1 | ./play --headless; kill -0 $(cat service.pid) 2>/dev/null && echo it runs\nexit 0"),
              "1 --data " + (folder.path / ".data").string() + " --own-service here --headless\n");
}

TEST_F(PlayTest, PassesTheShopOptionToTheService)
{
    // The empty loop leaves the last argument in `last`. It is written before the ready line, and
    // so before ./play can end.
    add("build-play/game_service",
        "#!/bin/sh\nfor last; do :; done\necho $last >shop\necho host=here game-port=1\nexec sleep 60\n");
    add("build-play/client", "#!/bin/sh\n");
    EXPECT_EQ(output("./play; cat shop; ./play --shop open --headless; cat shop"), "closed\nopen\n");
}
