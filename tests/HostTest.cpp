// The command ./host, with a service, and a system around it, that only say what they are told.

#include "Checkout.h"

using HostTest = Checkout;

TEST_F(HostTest, SaysWhatFriendsTypeOnceTheServiceListens)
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
    add("build-host/game_service", "#!/bin/bash\nprintf '<%s>' \"$@\" >options; while [ \"$1\" ]; do\n"
                                   "[ $1 != --address ] || address=$2; shift 2; done\n"
                                   "echo host=$address:8080 game-port=15000; exec sleep 60\n");
    for (const auto& each : cases) {
        add("bin/hostname", "#!/bin/sh\necho '" + each.own + " '\n");
        const std::string said = output("rm -f said; ./host " + each.options +
                                        " >said & until grep -q Ctrl+C said; do sleep 0.02; done\n"
                                        "kill $!; cat said");
        EXPECT_NE(said.find("\n    ./play --host " + each.address + "\n"), said.npos) << said;
        EXPECT_NE(said.find("ports 8080 and 15000 "), said.npos) << said;
        EXPECT_EQ(said.find("Friends elsewhere") != said.npos, each.isForNeighbours) << said;
    }
}

TEST_F(HostTest, AsksTheServiceThatIsThereWithoutBuildingAnotherOne)
{
    add("bin/ninja", "#!/bin/sh\necho It builds.\n");
    add("build-host/game_service", "#!/bin/sh\nprintf '<%s>' \"$@\"\n");
    EXPECT_EQ(output("env -u HOME ./host --keep-out 'Old Tang'"), "<--keep-out><Old Tang>");

    // In a copy of the folder, that one belongs to the original, and asks the service there.
    add("bin/ninja", "#!/bin/sh\nprintf '#!/bin/sh\\necho Another one.' >build-host/game_service\n"
                     "chmod +x build-host/game_service\n");
    add("build-host/CMakeCache.txt", "CMAKE_HOME_DIRECTORY:INTERNAL=/usr\n");
    EXPECT_EQ(output("./host --players"), "Another one.\n");
}

TEST_F(HostTest, KeepsTheServiceRunningWithItsOptionsAndOnlyReplacesItByOneThatStarts)
{
    add("bin/loginctl", "#!/bin/sh\n");
    add("bin/hostname", "#!/bin/sh\necho 203.0.113.5\n");
    add("bin/systemctl",
        "#!/bin/sh\nunit=.config/systemd/user/game.service; [ $2 != restart ] || grep -q taken $unit || "
        "! grep -q truncate:%t/game $unit || echo host=0.0.0.0:8080 game-port=15000 >game; echo $* >>asked\n"
        "[ \"$3\" != is-active ] || [ -s game ]\n");
    add("bin/journalctl", "#!/bin/sh\necho It is taken.\n");
    add("build-host/game_service", "#!/bin/sh\n[ ! -e broken ] || { echo It is broken.; exit 1; }\n"
                                   "[ ! -e asked ] || exit 0; printf '<%s>' \"$@\"\n");
    const std::string unit = ".config/systemd/user/game.service",
                      begin = "export HOME=$PWD XDG_RUNTIME_DIR=$PWD; rm -f asked\n",
                      end = " >said || cat said; grep -o 'address.*' " + unit + "; grep -c restart asked";

    // Who has followed an earlier page has written one himself. Without --keep, that goes on to start what it started.
    const std::string before = folder.path.string() + "/build-play/game_service";
    add(unit, "ExecStart=\"" + before + "\" --address 0.0.0.0 --port 81\n");
    EXPECT_NE(output(begin + "./host").find(before), std::string::npos);
    const std::string taken = "It does not start, and runs again with the options before:\nIt is taken.\n";
    EXPECT_EQ(output(begin + "./host --keep --port taken" + end), taken + "address 0.0.0.0 --port 81\n2\n");
    EXPECT_EQ(output(begin + "./host --keep" + end), "address 0.0.0.0 --port 81\n1\n");
    EXPECT_EQ(output(begin + "grep -c build-host " + unit), "1\n");

    const std::string options = R"(address 0.0.0.0 "--name" "100%% \"$$Lake\" \\")";
    EXPECT_EQ(output(begin + R"(./host --keep --name '100% "$Lake" \')" + end), options + "\n1\n");
    EXPECT_EQ(output(begin + "./host --keep" + end), options + "\n1\n");
    EXPECT_EQ(output(begin + "touch broken asked; ./host --keep --port 82" + end),
              "It is broken.\n" + options + "\n0\nfailed");
    EXPECT_EQ(output(begin + "rm broken; ./host --keep --port taken" + end), taken + options + "\n2\n");

    // Commands are for the service that runs.
    EXPECT_EQ(output(begin + "./host --players"), R"(<--address><0.0.0.0><--name><100% "$Lake" \><--players>)");

    add("bin/systemctl", "#!/bin/sh\n[ $2 = list-units ] || { echo It reaches no system.; exit 1; }\n");
    EXPECT_EQ(output(begin + "touch asked; ./host --keep"), "It reaches no system.\nfailed");
}

TEST_F(HostTest, LeavesTheServiceOfAnotherFolderToItsPlayers)
{
    const TemporaryFolder other;
    add("bin/loginctl", "#!/bin/sh\n");
    add("bin/systemctl", "#!/bin/sh\necho $* >>asked; [ \"$3\" != is-active ]\n");
    add("build-host/game_service", "#!/bin/sh\nprintf '<%s>' \"$@\"\n");
    add(".config/systemd/user/game.service",
        "ExecStart= \"" + (other.path / "build-host/game_service").string() + "\" \"--data\" \"far\"\n");
    const std::string begin = "export HOME=$PWD XDG_RUNTIME_DIR=$PWD; ";
    const std::string said = output(begin + "./host --keep; ! grep restart asked");
    EXPECT_NE(said.find(other.path.string() + '\n'), said.npos) << said;
    EXPECT_EQ(output(begin + "./host --players"), "<--players>");
}
