#pragma once

#include "FirstStart.h"

/// Fixture that starts the client at its first scene, without downloaded data.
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
    /// Plays until `stage` is reached, see Pilot::playUntil(). Returns false on a timeout. The timeout is long, because
    /// background threads do not follow the simulated clock.
    static bool play(const std::string& stage) { return Pilot::playUntil(stage, 100'000); }
};
