/*
 * Keeps falling particles at the main camera's position. Set looks up one scene object per psType
 * value and starts it. psPlay and psStop switch the particle system together with its isPlay flag,
 * and afterUpdated moves the kinds whose flag is set.
 */
#include "world/ParticleFallingManager.h"

#include "engine/Camera.h"
#include "engine/Scene.h"
#include "engine/ui/ParticleSystem.h"
#include "player/GameData.h"

void ParticleFallingManager::Set()
{
    psDataList.clear();
    for (const auto& [name, type] : enumEntries<psType>()) {
        const auto object = Scenes::findObject(name);
        if (!object) continue;
        // The entry must exist before psPlay, which ignores kinds that are not in the map.
        psDataList[type].psGO = object;
        psPlay(type);
    }
}

void ParticleFallingManager::psPlay(psType type)
{
    const auto falling = psDataList.find(type);
    if (falling == psDataList.end() || !falling->second.psGO) return;
    const auto particles = falling->second.psGO->getBelow<ParticleSystem>();
    if (!particles) return;
    // Set after the check above, so an object without a particle system is not marked as playing.
    falling->second.isPlay = true;
    particles->play();
}

void ParticleFallingManager::psStop(psType type)
{
    const auto falling = psDataList.find(type);
    if (falling == psDataList.end() || !falling->second.psGO) return;
    falling->second.isPlay = false;
    if (const auto particles = falling->second.psGO->getBelow<ParticleSystem>()) particles->stop();
}

void ParticleFallingManager::afterUpdated()
{
    const auto camera = Camera::main();
    if (!camera || GameData::Inst()->isMyCharZoneEntering) return;
    for (const auto& [type, falling] : psDataList)
        if (falling.isPlay && falling.psGO) falling.psGO->setWorldPosition(camera->object()->worldPosition());
}
