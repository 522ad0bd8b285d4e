/*
 * Fills one model with the zone objects, group by group.
 */
#include "models/Things.h"

#include "models/Models.h"

ModelData makeThings()
{
    ModelData model;
    addPlants(model);
    addBuildings(model);
    addMine(model);
    addInteriors(model);
    return model;
}
