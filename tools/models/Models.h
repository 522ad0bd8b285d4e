#pragma once

#include "models/ModelWriter.h"

// What there is in content/Models.

ModelData makeHuman();
ModelData makeBoar();
ModelData makeThings();

/// By the names of their files.
inline const std::map<std::string, ModelData (*)()>& modelFiles()
{
    static const std::map<std::string, ModelData (*)()> all{
        {"Human", makeHuman}, {"Boar", makeBoar}, {"Things", makeThings}};
    return all;
}
