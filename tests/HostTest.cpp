// Tests of the command ./host, with stubs for the service and the system's programs.

#include "Checkout.h"

using HostTest = Checkout;

// Each case starts ./host with a different machine address, waits until it is ready, ends it and
// examines what it printed.
TEST_F(HostTest, PrintsTheCommandForGuestsOnceReady)
{
    const struct
    {
        std::string own, options, address;
        bool isForNeighbours;
    } cases[] = {{"203.0.113.5 10.0.0.5 2001:db8::5", "", "203.0.113.5:8080", false},
                 {"192.168.1.20 172.17.0.1", "--name 'Our Lake'", "192.168.1.20:8080", true},
                 {"172.32.0.1", "", "172.32.0.1:8080", false},
                 {"2001:db8::5 ", "--address [::]", "[2001:db8::5]:8080", false},
                 {"192.168.1.20", "--address 203.0.113.5", "203.0.113.5:8080", false}};
    // The loop takes the arguments in pairs, so that each option needs a value: with a single
    // argument left, `shift 2` would shift nothing and the loop would not end. The final sleep
    // keeps the service running until the test ends ./host.
    add("build-host/game_service", "#!/bin/bash\nprintf '<%s>' \"$@\" >options; while [ \"$1\" ]; do\n"
                                   "[ $1 != --address ] || address=$2; shift 2; done\n"
                                   "echo host=$address:8080 game-port=15000 key=0123; exec sleep 60\n");
    for (const auto& each : cases) {
        add("bin/hostname", "#!/bin/sh\necho '" + each.own + " '\n");
        // Only ./host runs in the background. The file `said` is removed first, because the text
        // of the previous case would satisfy grep at once.
        const std::string said = output("rm -f said; ./host " + each.options +
                                        " >said & until grep -q Ctrl+C said; do sleep 0.02; done\n"
                                        "kill $!; cat said");
        EXPECT_NE(said.find("\n    ./play --host " + each.address + "/0123\n"), said.npos) << said;
        EXPECT_NE(said.find("ports 8080 and 15000."), said.npos) << said;
        EXPECT_EQ(said.find("Friends elsewhere") != said.npos, each.isForNeighbours) << said;
    }
}

// The stubs of ninja print or replace something, so that a build is visible in the output.
TEST_F(HostTest, QueriesTheRunningServiceWithoutBuilding)
{
    add("bin/ninja", "#!/bin/sh\necho It builds.\n");
    // The brackets show where each argument ends: 'Old Tang' must arrive as one argument, not as
    // two.
    add("build-host/game_service", "#!/bin/sh\nprintf '<%s>' \"$@\"\n");
    EXPECT_EQ(output("env -u HOME ./host --keep-out 'Old Tang'"), "<--keep-out><Old Tang>");

    // A copied folder contains the original's build, which must not be used.
    add("bin/ninja", "#!/bin/sh\nprintf '#!/bin/sh\\necho Another one.' >build-host/game_service\n"
                     "chmod +x build-host/game_service\n");
    // The cache names /usr as its source folder, not the temporary folder, which marks the build
    // as that of another checkout. The query must then come from the program that the ninja stub
    // writes.
    add("build-host/CMakeCache.txt", "CMAKE_HOME_DIRECTORY:INTERNAL=/usr\n");
    EXPECT_EQ(output("./host --players"), "Another one.\n");
}

/// Two checkouts, "Tang's $game" and "new", with a simulated systemd that runs the unit's command.
class KeptHostTest : public Checkout
{
protected:
    KeptHostTest()
    {
        add("bin/loginctl", "#!/bin/sh\n");
        add("bin/hostname", "#!/bin/sh\necho 203.0.113.5\n");
        add("bin/journalctl", "#!/bin/sh\necho It is taken.\n");
        // A restart takes the command from the unit's ExecStart line, turns $$ into $ as systemd
        // does, and runs it with game.options as its input. The service's output goes to ~/game.
        // The service counts as active if that file is not empty, so that one that ends without a
        // word counts as failed.
        add("bin/systemctl", R"(#!/bin/bash
cd ~/.config/systemd/user
case $* in
*restart*)
    echo restart >>~/restarts
    run=$(sed -n "s/^ExecStart=.bin.bash -c '\(.*\)'$/\1/p" game.service)
    bash -c "${run//\$\$/\$}" <game.options >~/game ;;
*is-active*) [ -s ~/game ] ;;
esac
)");
        // The order of the cases matters. "broken" fails even in a trial run, whereas "taken"
        // passes the trial and fails only at the real start. Only a successful start writes
        // ~/started.
        add("build-host/game_service", R"(#!/bin/bash
case $* in
*broken*) echo It is broken.; exit 1 ;;
*--trial*) ;;
*--players*) printf '<%s>' "$@" ;;
*taken*) exit 1 ;;
*) printf '<%s>' "$@" >~/started; echo host=0.0.0.0:8080 game-port=15000 ;;
esac
)");
        output("for name in \"Tang's \\$game\" new; do mkdir \"$name\"; cp -r host tools packages.txt build-host "
               "\"$name\"; done");
    }

    // Both checkouts share the temporary folder as their home, and therefore the unit and its
    // options. `checkout` is not quoted, so that the shell expands patterns such as Tang*.
    std::string outputIn(const std::string& checkout, const std::string& commands) const
    {
        return output("export HOME=$PWD XDG_RUNTIME_DIR=$PWD; rm -f restarts started; cd " + checkout + "\n" +
                      commands);
    }
    /// Runs ./host --keep with `options`. Returns the arguments of the started service, followed by the number of restarts. If
    /// ./host fails, its output comes first.
    std::string keep(const std::string& options) const
    {
        // ~/started has no line break at its end, so that the count follows directly: <--name><x>1
        // means one restart.
        return outputIn(first, "./host --keep " + options +
                                   " >~/said || cat ~/said; cat ~/started; grep -c restart ~/restarts");
    }

    static constexpr const char
        *first = "Tang*",
        *before = "The service does not start with these options, and runs again with the previous ones:\n";
};

TEST_F(KeptHostTest, RestartsWithTheLastOptionsThatWork)
{
    // The name contains characters with a meaning for the shell or for systemd: percent sign,
    // quotes, dollar and a final backslash. The empty value must survive, too.
    const std::string options = R"(<--name><100% "$Lake's" \><--questions><>)", all = "<--address><0.0.0.0>" + options;
    EXPECT_EQ(keep(R"(--name "100% \"\$Lake's\" \\" --questions '')"), all + "1\n");
    EXPECT_EQ(keep(""), all + "1\n");

    // "failed" comes from ls, which finds no ~/restarts: the options were rejected before the
    // running service was touched.
    EXPECT_EQ(outputIn(first, "./host --keep --name broken || ls ~/restarts 2>/dev/null"), "It is broken.\nfailed");
    // Two restarts: one with the new options, which fails, and one with the previous ones.
    EXPECT_EQ(keep("--port taken"), before + ("It is taken.\n" + all) + "2\n");
    add("bin/journalctl", "#!/bin/sh\nexit 1\n"); // as for users without the right to read the log
    const std::string said = keep("--port taken");
    EXPECT_TRUE(said.starts_with(before + std::string("Only root may read")) && said.ends_with(all + "2\n")) << said;

    // The options also apply without --keep.
    EXPECT_EQ(outputIn(first, "./host >/dev/null; cat ~/started"), all);
    // A query gets the kept options without the default address, which is added only for serving.
    EXPECT_EQ(outputIn(first, "./host --players"), options + "<--players>");
}

TEST_F(KeptHostTest, ReadsTheOptionsFromUnitsOfEarlierVersions)
{
    // The folder is named Tang's $game. In a unit, the dollar is doubled.
    const std::string checkout = (folder.path / "Tang's $$game").string();
    const std::pair<std::string, std::string> cases[] = {
        {"ExecStart=\"" + checkout + "/build-play/game_service\" --address 0.0.0.0 --port 81\n", "<--port><81>"},
        {"ExecStart= \"" + checkout +
             R"(/build-host/game_service" --address 0.0.0.0 "--name" "100%% \"$$Lake\" \\" "")" + '\n',
         R"(<--name><100% "$Lake" \><>)"}};
    for (const auto& [unit, options] : cases) {
        // The file of a later version is ignored.
        add(".config/systemd/user/game.options", "/elsewhere\n--name\nOutdated\n");
        add(".config/systemd/user/game.service", unit);
        const std::string all = "<--address><0.0.0.0>" + options;
        EXPECT_EQ(outputIn(first, "./host --players"), all + "<--players>");
        // The address appears twice: first the default one, then the one that the old unit
        // contained as an ordinary option.
        EXPECT_EQ(keep("--port taken"), before + ("It is taken.\n<--address><0.0.0.0>" + all) + "2\n");
    }
}

/// Moves and renames a checkout. Its option --data names a folder inside it, by an absolute or a relative path, or a folder
/// beside it.
TEST_F(KeptHostTest, OptionsFollowARenamedFolder)
{
    // `now` is evaluated in the renamed folder, which lies one level deeper. The folder beside the
    // checkout is therefore ../../lake from there, and is expected as an absolute path.
    for (const auto& [data, now] : {std::pair("$PWD/.data/lake", "$PWD/.data/lake"),
                                    {".data/lake", ".data/lake"},
                                    {"../lake", "$(realpath ../../lake)"}})
    {
        SCOPED_TRACE(data);
        outputIn("new", std::string("./host --keep --name \"Tang's Lake\" --data \"") + data +
                            "\"; mkdir -p .data/lake ../lake; mkdir ../far; mv ../new ../far/renamed");
        const std::string all =
            "<--name><Tang's Lake><--data><" + outputIn("far/renamed", std::string("echo -n ") + now) + ">";
        EXPECT_EQ(outputIn("far/renamed", "./host --players"), all + "<--players>");
        // The first line of game.options names the checkout to which the options belong. Keeping
        // the service again must write the new path there.
        EXPECT_EQ(outputIn("far/renamed",
                           "./host --keep >/dev/null; cat ~/started; head -1 ~/.config/systemd/user/game.options"),
                  "<--address><0.0.0.0>" + all + outputIn("far/renamed", "pwd"));
        // Restores the folder's name and deletes the kept options, so that the next case starts
        // afresh.
        outputIn("far", "mv renamed ../new; rm -r ../far ../lake ../new/.data ~/.config");
    }
}

TEST_F(KeptHostTest, OtherFolderDoesNotReplaceTheKeptServiceUntilMoved)
{
    for (const std::string data : {".data/lake", "far/lake"}) {
        SCOPED_TRACE(data);
        outputIn(first, "./host --keep --name \"Tang's Lake\" --data \"$PWD/" + data + "\"; mkdir -p .data " + data +
                            "; echo Tang >" + data + "/characters");
        EXPECT_EQ(outputIn("new", "./host --players"), "<--players>");
        // The checkout has data of its own, so that there is something to lose. "failed" without a
        // path before it means that ./host refused and restarted nothing.
        EXPECT_EQ(outputIn("new", "mkdir -p .data/old; ./host --keep 2>~/said || ls ~/restarts 2>/dev/null"), "failed");
        // The part of the message after its first empty line is a script that moves the service
        // here. Afterwards the data lies at the same relative path in this checkout, with the file
        // that contains "Tang".
        EXPECT_EQ(outputIn("new", "sed '1,/^$/d' ~/said >~/move; bash ~/move >/dev/null; cat ~/started " + data +
                                      "/characters"),
                  "<--address><0.0.0.0><--name><Tang's Lake><--data><" + data + ">Tang\n");
        outputIn("new", "rm -r ~/.config .data* far");
    }
}
