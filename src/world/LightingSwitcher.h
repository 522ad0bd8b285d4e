#pragma once

#include "engine/Layout.h"

#include <string>
#include <vector>

class Mesh;
class Picture;

/// Component that replaces the lighting of a scene, such as the sun, the fog and the lightmaps. The new values come from a
/// folder with a "mapconfig.json".
class LightingSwitcher : public Component
{
public:
    void SetData(const std::string& path);

private:
    struct LinearFogData
    {
        bool enable = false;
        Color color{0, 0, 0, 0};
        float start = 0, end = 0;
        FIELDS(enable, color, start, end)
    };
    struct DirectionalLightData
    {
        Vec3 localPos, localEuler; // degrees
        Color color{0, 0, 0, 0};
        float intensity = 0, shadowStrength = 0;
        FIELDS(localPos, localEuler, color, intensity, shadowStrength)
    };
    struct AmbientLightData
    {
        Color sky, ground; // from above and from below
        FIELDS(sky, ground)
    };
    struct SkyData
    {
        Color zenith, hills;
        FIELDS(zenith, hills)
    };
    struct LightmapObject
    {
        struct Part
        {
            float x = 0, y = 0, z = 0, w = 0; // width, height and offset in the lightmap
            FIELDS(x, y, z, w)
        };
        std::string name;
        int32_t lightmapIndex = 0;
        Part lightmapScaleOffset;
        FIELDS(name, lightmapIndex, lightmapScaleOffset)
    };
    struct LightingSwitchData
    {
        LinearFogData linearFog;
        DirectionalLightData dirLight;
        std::optional<AmbientLightData> ambientLight; // none: that of the scene
        std::optional<SkyData> sky;                   // none: that of the scene
        std::vector<LightmapObject> lightmapObj;
        Color mainCamBGColor{0, 0, 0, 0};
        std::vector<std::string> lightmaps; // baked light
        std::vector<std::string> materials;
        std::vector<std::string> tags; // tags of the objects that get each material
        FIELDS(linearFog, dirLight, ambientLight, sky, lightmapObj, mainCamBGColor, lightmaps, materials, tags)
    };

    void Switch(const LightingSwitchData& data);
    static void ChangeFog(const LinearFogData& fog);
    static void ChangeLighting(const DirectionalLightData& sun);
    void LoadLightmaps(const LightingSwitchData& data);
    static Held<Mesh> lit(const Mesh& mesh, const Picture& lightmap, const LightmapObject::Part& part);
    void SetLightmaps(const std::vector<LightmapObject>& objects) const;
    void LoadMaterials(const std::string& filename, const std::string& tag);

    std::string pathTarget;
    std::vector<Held<Picture>> newLightmaps;
    size_t loadingLightmaps_ = 0;
};
