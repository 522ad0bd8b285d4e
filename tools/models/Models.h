#pragma once

#include "models/ModelWriter.h"

// The models in content/Models.

ModelData makeHuman();
ModelData makeCrests();    // grade ornaments of characters
ModelData makeClothing();  // basic clothing of characters
ModelData makeCloaks();    // clothing of advanced characters
ModelData makeVillagers(); // use the movements of Human
ModelData makeGiant();
ModelData makeApe();
ModelData makeCrowd();
ModelData makeBoar();
ModelData makeWolf();
ModelData makeFox();
ModelData makeRatKing();
ModelData makeHorse();
ModelData makeThings();
ModelData makeBells(); // guardian bells of the guild manors
ModelData makeTower(); // hall of the pagoda
ModelData makeEffects();
ModelData makeEffectSurfaces();
void paintEffects(const std::filesystem::path& folder);
void paintLeaf(const std::filesystem::path& file); // falling leaf

/// Writes the templates of character parts, weapons and movements, with the paths that the game looks up below content/.
void writeTemplates(const std::filesystem::path& content);
/// Writes the scenes of the tower's floors.
void writeTowerFloors(const std::filesystem::path& content);

/// Creator functions by file name.
inline const std::map<std::string, ModelData (*)()>& modelFiles()
{
    static const std::map<std::string, ModelData (*)()> all{
        {"Human", makeHuman},   {"Crests", makeCrests},     {"Villagers", makeVillagers},
        {"Crowd", makeCrowd},   {"Boar", makeBoar},         {"Wolf", makeWolf},
        {"Fox", makeFox},       {"RatKing", makeRatKing},   {"Horse", makeHorse},
        {"Things", makeThings}, {"Effects", makeEffects},   {"EffectSurfaces", makeEffectSurfaces},
        {"Giant", makeGiant},   {"Clothing", makeClothing}, {"Cloaks", makeCloaks},
        {"Bells", makeBells},   {"Tower", makeTower},       {"Ape", makeApe}};
    return all;
}
