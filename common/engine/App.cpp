/*
 * Keeps the program-wide folders and frame rate in variables that App's functions read and
 * replace.
 */
#include "engine/App.h"

namespace
{
std::error_code noTemporaryFolder; // ignored: the data folder is usually set later
std::filesystem::path dataFolder = std::filesystem::temp_directory_path(noTemporaryFolder);
std::filesystem::path contentFolder = CONTENT_FOLDER;
int framesPerSecond = 0;
} // namespace

const std::filesystem::path& App::dataPath() { return dataFolder; }

void App::setDataPath(std::filesystem::path path)
{
    // Throws if the folder cannot be created, so the previous one stays set.
    std::filesystem::create_directories(path);
    // An absolute path stays correct if the working directory changes.
    dataFolder = std::filesystem::absolute(path);
}

const std::filesystem::path& App::contentPath() { return contentFolder; }
void App::setContentPath(std::filesystem::path path) { contentFolder = std::move(path); }

int App::frameRate() { return framesPerSecond; }
void App::setFrameRate(int value) { framesPerSecond = value; }
