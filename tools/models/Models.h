#pragma once

#include "models/ModelWriter.h"

// The models in content/Models.

ModelData makeHuman();
ModelData makeCrests();    // grade ornaments of characters
ModelData makeGear();      // weapons from grade 4 on, mantles, and hats of costumes
ModelData makeClothing();  // basic clothing of characters
ModelData makeCloaks();    // clothing of advanced characters
ModelData makeVillagers(); // use the movements of Human
ModelData makeGiant();
ModelData makeBosses(); // of human shape; use the movements of Human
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

/// Writes animation controllers, some textures, and templates of character parts, weapons and effects to the folder `content`.
void writeTemplates(const std::filesystem::path& content);
/// Writes the templates of the bosses in a model file, such as "Boar", to the folder `content`.
void writeBosses(const std::filesystem::path& content, const std::string& file, const ModelData& model);
/// Writes the scene files for the floors of the tower dungeon.
void writeTowerFloors(const std::filesystem::path& content);
/// Writes the scene files of the other generated dungeons, and the light of zones that share one of them.
void writeDungeonScenes(const std::filesystem::path& content);

/// Returns the functions that create the models, by the name of the model file: "Human" for Human.glb.
inline const std::map<std::string, ModelData (*)()>& modelFiles()
{
    static const std::map<std::string, ModelData (*)()> all{
        {"Human", makeHuman},   {"Crests", makeCrests},     {"Villagers", makeVillagers},
        {"Crowd", makeCrowd},   {"Boar", makeBoar},         {"Wolf", makeWolf},
        {"Fox", makeFox},       {"RatKing", makeRatKing},   {"Horse", makeHorse},
        {"Things", makeThings}, {"Effects", makeEffects},   {"EffectSurfaces", makeEffectSurfaces},
        {"Giant", makeGiant},   {"Clothing", makeClothing}, {"Cloaks", makeCloaks},
        {"Bells", makeBells},   {"Tower", makeTower},       {"Ape", makeApe},
        {"Bosses", makeBosses}, {"Gear", makeGear}};
    return all;
}
