#pragma once

#include <filesystem>

/// Program-wide folders and frame rate.
class App
{
public:
    /// Folder for the files that the program writes. setDataPath() creates it.
    static const std::filesystem::path& dataPath();
    static void setDataPath(std::filesystem::path path);

    /// Folder of the layouts, scenes, texts and table rows that come with the program.
    static const std::filesystem::path& contentPath();
    static void setContentPath(std::filesystem::path path);

    /// Target frame rate in frames per second; 0: the display's refresh rate.
    static int frameRate();
    static void setFrameRate(int framesPerSecond);
};
