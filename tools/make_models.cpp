// Draws figures, animals and things as model files: make_models content/Models

#include "models/Models.h"

#include <iostream>

int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "make_models FOLDER\n";
        return 2;
    }
    try {
        const std::filesystem::path folder = arguments[1];
        std::filesystem::create_directories(folder);
        for (const auto& [name, make] : modelFiles()) write(folder / (name + ".glb"), make());
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
