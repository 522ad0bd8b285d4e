#pragma once

#include "models/ModelWriter.h"

// What there is in content/Models.

ModelData makeHuman();
ModelData makeBoar();
ModelData makeWolf();
ModelData makeRatKing();
ModelData makeHorse();
ModelData makeThings();

/// By the names of their files.
inline const std::map<std::string, ModelData (*)()>& modelFiles()
{
    static const std::map<std::string, ModelData (*)()> all{{"Human", makeHuman}, {"Boar", makeBoar},
                                                            {"Wolf", makeWolf},   {"RatKing", makeRatKing},
                                                            {"Horse", makeHorse}, {"Things", makeThings}};
    return all;
}
