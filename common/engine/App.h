#pragma once

#include <filesystem>

/// Program-wide folders and frame rate.
class App
{
public:
    /// Folder for settings, downloaded content and other data. setDataPath() creates it.
    static const std::filesystem::path& dataPath();
    static void setDataPath(std::filesystem::path path);

    /// Folder of the content that comes with the program, such as layouts, models and texts.
    static const std::filesystem::path& contentPath();
    static void setContentPath(std::filesystem::path path);

    /// Frame rate without vertical synchronisation, in frames per second. 0: the default of 60.
    static int frameRate();
    static void setFrameRate(int framesPerSecond);
};
