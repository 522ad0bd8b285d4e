// Writes the models of characters, animals and objects: make_models content

#include "models/Models.h"

#include <iostream>

// Runs the generators one after another on a single content folder; the first exception stops the
// run and leaves earlier output in place. Exits with 2 for a wrong argument count, 1 after an
// exception and 0 on success.
int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "make_models CONTENT\n";
        return 2;
    }
    try {
        const std::filesystem::path content = arguments[1];
        std::filesystem::create_directories(content / "Models");
        for (const auto& [name, make] : modelFiles()) {
            const ModelData model = make();
            write(content / "Models" / (name + ".glb"), model);
            writeBosses(content, name, model);
        }
        writeTemplates(content);
        writeTowerFloors(content);
        writeDungeonScenes(content);
        paintEffects(content / "fx" / "Pictures");
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
