#pragma once

#include "FirstStart.h"

/// A client that has downloaded nothing yet, and begins at its first scene.
class WholeGame : public FirstStart
{
protected:
    const std::filesystem::path content = data.path / "content";

    WholeGame()
    {
        create_directories(content);
        for (const char* folder : {"tables", "texts"})
            create_directory_symlink(App::contentPath() / folder, content / folder);
        packContent(content, data.path / "host");
        service.options.patch = data.path / "host";
        Scenes::load("Intro");
    }
    /// Threads patch and build, for which the simulated clock does not wait.
    static bool play(const std::string& stage) { return Pilot::playUntil(stage, 100'000); }
};
