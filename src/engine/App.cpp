/*
 * Keeps the data folder and the frame rate in process-wide variables. The folder is stored as an
 * absolute path, so changing the working directory later does not move it.
 */
#include "engine/App.h"

namespace
{
std::filesystem::path dataFolder = std::filesystem::temp_directory_path();
int framesPerSecond = 0;
} // namespace

const std::filesystem::path& App::dataPath() { return dataFolder; }

void App::setDataPath(std::filesystem::path path)
{
    std::filesystem::create_directories(path);
    dataFolder = std::filesystem::absolute(path);
}

int App::frameRate() { return framesPerSecond; }
void App::setFrameRate(int value) { framesPerSecond = value; }
