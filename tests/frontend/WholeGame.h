#pragma once

#include "FirstStart.h"

/// A client without downloaded data, at its first scene.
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
    /// Plays up to `stage`. Allows many attempts, because background threads run independently of the simulated clock.
    static bool play(const std::string& stage) { return Pilot::playUntil(stage, 100'000); }
};
