/*
 * Tracks active lights and atmospheres in order of activation, so that disabling the last
 * atmosphere brings back the one before it.
 */
#include "engine/Light.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(Light)
COMPONENT(Atmosphere)

constinit std::vector<Light*> lights;
constinit std::vector<Atmosphere*> atmospheres;
} // namespace

const std::vector<Light*>& Light::all() { return lights; }
void Light::enabled() { lights.push_back(this); }
void Light::disabled() { std::erase(lights, this); }

Atmosphere& Atmosphere::current()
{
    // Never enters the list; its field defaults apply while none is active.
    static Atmosphere evening;
    return atmospheres.empty() ? evening : *atmospheres.back();
}
void Atmosphere::enabled() { atmospheres.push_back(this); }
void Atmosphere::disabled() { std::erase(atmospheres, this); }
