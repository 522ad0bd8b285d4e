/*
 * Replaces the lighting of the current scene with the values of a config folder. SetData() loads
 * the config, and Switch() applies sky, ambient light, fog, sun and camera background at once.
 * Lightmaps and materials arrive later through callbacks that use the folder in `pathTarget`. The
 * lightmaps wait for each other and are then multiplied into the vertex colours of the tagged
 * models, while each material is applied as soon as it arrives.
 */
#include "world/LightingSwitcher.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/TagManager.h"
#include "engine/Camera.h"
#include "engine/Light.h"
#include "engine/Model.h"
#include "engine/Scene.h"
#include "engine/Sky.h"

/// Returns a copy of the mesh, darkened by the lightmap. Lighting is stored in the vertex colours.
Held<Mesh> LightingSwitcher::lit(const Mesh& mesh, const Picture& lightmap, const LightmapObject::Part& part)
{
    // The colours are changed in a copy, because `mesh` is const and other models may use it too.
    const auto made = std::make_shared<Mesh>();
    made->vertices = mesh.vertices;
    made->corners = mesh.corners;
    made->picture = mesh.picture;
    made->cutoff = mesh.cutoff;
    made->isTwoSided = mesh.isTwoSided;
    made->skin = mesh.skin;
    auto pixel = [](float place, int size) {
        // A place of exactly 1 would give `size`, one past the last pixel, so it is clamped: with
        // a size of 256, 1.0 leads to pixel 255.
        return std::clamp(static_cast<int>(place * static_cast<float>(size)), 0, size - 1);
    };
    for (MeshVertex& vertex : made->vertices) {
        // Scale and offset lead from the mesh's own uv to the object's part of the lightmap; v is
        // flipped to get the row. With part (0.5, 0.5, 0.5, 0), uv (0.5, 0.5) and 256 x 256
        // pixels, x is 0.75 * 256 = 192 and y is (1 - 0.25) * 256 = 192.
        const int x = pixel(vertex.uv.x * part.x + part.z, lightmap.width()),
                  y = pixel(1 - (vertex.uv.y * part.y + part.w), lightmap.height());
        uint32_t light = lightmap.pixels()[static_cast<size_t>(y * lightmap.width() + x)];
        // The lowest byte of the pixel belongs to the first colour, and the shift brings up the
        // next one. A colour of 200 under a light of 128 becomes 200 * 128 / 255 = 100.
        for (size_t color = 0; color < 3; ++color, light >>= 8)
            vertex.color[color] = static_cast<uint8_t>(vertex.color[color] * (light & 0xFF) / 255);
    }
    return made;
}

void LightingSwitcher::SetData(const std::string& path)
{
    pathTarget = path;
    const auto arrived = [this](const Held<TextAsset>& config) {
        if (config) Switch(fromJson<LightingSwitchData>(Json::parse(config->bytes)));
    };
    ResourceManager::instance()->LoadAsync<TextAsset>(pathTarget + "/mapconfig.json", {this, arrived});
}

void LightingSwitcher::Switch(const LightingSwitchData& data)
{
    if (const auto sky = Scenes::findComponent<Sky>(); sky && data.sky) {
        sky->zenith = data.sky->zenith;
        sky->hills = data.sky->hills;
    }
    if (data.ambientLight) {
        Atmosphere::current().sky = data.ambientLight->sky;
        Atmosphere::current().ground = data.ambientLight->ground;
    }
    ChangeFog(data.linearFog);
    ChangeLighting(data.dirLight);
    if (const auto camera = Camera::main()) camera->background = data.mainCamBGColor;
    LoadLightmaps(data);
    // Materials and tags are paired by index, and the shorter list sets the end: three materials
    // with two tags load two.
    for (size_t i = 0; i < std::min(data.materials.size(), data.tags.size()); ++i)
        LoadMaterials(data.materials[i], data.tags[i]);
}

void LightingSwitcher::ChangeFog(const LinearFogData& fog)
{
    Atmosphere& air = Atmosphere::current();
    air.hasFog = fog.enable;
    air.fog = fog.color;
    air.fogStart = fog.start;
    air.fogEnd = fog.end;
}

/// Changes the directional light of the scene. Does nothing if there is none, or more than one.
void LightingSwitcher::ChangeLighting(const DirectionalLightData& sun)
{
    std::vector<Light*> suns;
    // Skips lights that shine on the NGUI layer alone. A light that covers this layer and others
    // still counts.
    for (Light* const light : Light::all())
        if (light->layers != 1 << LayerManager::NGUI) suns.push_back(light);
    if (suns.size() != 1) return;
    Light& light = *suns.front();
    light.object()->setPosition(sun.localPos);
    light.object()->setRotation(Quat::euler(sun.localEuler));
    light.color = sun.color;
    light.intensity = sun.intensity;
    light.shadowStrength = sun.shadowStrength;
}

void LightingSwitcher::LoadLightmaps(const LightingSwitchData& data)
{
    // The slots exist before the first request, so each lightmap lands at its index in the config,
    // whatever the order of arrival.
    newLightmaps.assign(data.lightmaps.size(), nullptr);
    // Counts all requests before the first one starts. If it grew inside the loop, a load that
    // finishes at once could bring it to zero too early.
    loadingLightmaps_ = data.lightmaps.size();
    for (size_t i = 0; i < data.lightmaps.size(); ++i) {
        // `objects` is a copy, because `data` is gone once SetData()'s callback returns. A null
        // lightmap counts as arrived too, so it does not hold up the others.
        const auto arrived = [this, i, objects = data.lightmapObj](const Held<Picture>& lightmap) {
            newLightmaps[i] = lightmap;
            if (--loadingLightmaps_ == 0) SetLightmaps(objects);
        };
        ResourceManager::instance()->LoadAsync<Picture>(pathTarget + "/" + data.lightmaps[i], {this, arrived});
    }
}

void LightingSwitcher::SetLightmaps(const std::vector<LightmapObject>& objects) const
{
    for (const auto& object : TagManager::Find(TagManager::LightmapObject)) {
        const auto placed = std::ranges::find(objects, object->name, &LightmapObject::name);
        const auto model = object->get<Model>();
        if (placed == objects.end() || !model || !model->mesh) continue;
        // A negative index turns into a huge unsigned number and fails the range check, so the
        // object keeps its mesh.
        const auto index = static_cast<size_t>(placed->lightmapIndex);
        if (index < newLightmaps.size() && newLightmaps[index])
            model->mesh = lit(*model->mesh, *newLightmaps[index], placed->lightmapScaleOffset);
    }
}

void LightingSwitcher::LoadMaterials(const std::string& filename, const std::string& tag)
{
    const auto arrived = [tag](const Held<Material>& material) {
        if (!material) return;
        for (const auto& object : TagManager::Find(tag))
            if (const auto model = object->get<Model>()) model->look = material->look;
    };
    ResourceManager::instance()->LoadAsync<Material>(pathTarget + "/" + filename, {this, arrived});
}
