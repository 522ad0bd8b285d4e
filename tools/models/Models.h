#pragma once

#include "models/ModelWriter.h"

// What there is in content/Models.

ModelData makeHuman();
ModelData makeCrests();    // that show the grade of a character
ModelData makeClothing();  // plainer clothes of the characters
ModelData makeVillagers(); // with the movements of Human
ModelData makeGiant();
ModelData makeApe();
ModelData makeCrowd();
ModelData makeBoar();
ModelData makeWolf();
ModelData makeFox();
ModelData makeRatKing();
ModelData makeHorse();
ModelData makeThings();
ModelData makeBells(); // the guardians of manors
ModelData makeTower(); // a hall inside a pagoda
ModelData makeEffects();
ModelData makeEffectSurfaces();
void paintEffects(const std::filesystem::path& folder);
void paintLeaf(const std::filesystem::path& file); // that falls from the air

/// The parts, weapons and movements of the characters, as the game looks for them below content/.
void writeTemplates(const std::filesystem::path& content);
/// The scenes of the tower's floors.
void writeTowerFloors(const std::filesystem::path& content);

/// By the names of their files.
inline const std::map<std::string, ModelData (*)()>& modelFiles()
{
    static const std::map<std::string, ModelData (*)()> all{{"Human", makeHuman},
                                                            {"Crests", makeCrests},
                                                            {"Villagers", makeVillagers},
                                                            {"Crowd", makeCrowd},
                                                            {"Boar", makeBoar},
                                                            {"Wolf", makeWolf},
                                                            {"Fox", makeFox},
                                                            {"RatKing", makeRatKing},
                                                            {"Horse", makeHorse},
                                                            {"Things", makeThings},
                                                            {"Effects", makeEffects},
                                                            {"EffectSurfaces", makeEffectSurfaces},
                                                            {"Giant", makeGiant},
                                                            {"Clothing", makeClothing},
                                                            {"Bells", makeBells},
                                                            {"Tower", makeTower},
                                                            {"Ape", makeApe}};
    return all;
}
