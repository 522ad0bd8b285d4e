#pragma once

#include <filesystem>

/// The program as a whole.
class App
{
public:
    /// The folder for every file that the client writes; created when it is set.
    static const std::filesystem::path& dataPath();
    static void setDataPath(std::filesystem::path path);

    /// The folder of layouts, scenes, texts and table rows that the client is developed with.
    static const std::filesystem::path& contentPath();
    static void setContentPath(std::filesystem::path path);

    /// How many frames a second are aimed at; 0: as many as the screen shows.
    static int frameRate();
    static void setFrameRate(int framesPerSecond);
};
