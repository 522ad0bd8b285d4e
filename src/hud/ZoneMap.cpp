#include "hud/ZoneMap.h"

#include "core/StringMng.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/Light.h"
#include "engine/Model.h"
#include "engine/Scene.h"
#include "engine/Skeleton.h"
#include "engine/Time.h"
#include "Pilot.h"
#include "tables/TableManager.h"

std::string ZoneMap::pictureOf(const _TABLE_ZONE& zone) { return StringMng::Format("Images/{0}.png", zone.szScene); }

Vec2 ZoneMap::ratio(const _TABLE_ZONE& zone, const Widget& picture)
{
    return {static_cast<float>(picture.width()) / static_cast<float>(zone.dwMapSize_X),
            static_cast<float>(picture.height()) / static_cast<float>(zone.dwMapSize_Y)};
}

// ---- Rendering the pictures

namespace
{
constexpr int finer = 2; // supersampling factor in each direction

/// Returns the size of a metre in pixels. Pictures of dungeons are smaller, because there are many.
float scaleOf(const _TABLE_ZONE& zone)
{
    constexpr float longSide = 1024;                  // pixels, in field zones
    constexpr float shortSide = 512, perMetre = 3.2f; // pixels: minimums for dungeons; the minimap requires the first
    const auto [shorter, longer] =
        std::minmax({static_cast<float>(zone.dwMapSize_X), static_cast<float>(zone.dwMapSize_Y)});
    return zone.dwZoneType == eZONETYPE::ZONETYPE_FIELD ? longSide / longer : std::max(shortSide / shorter, perMetre);
}

/// Prepares the loaded zone for its map picture: hides characters, and lights the scene from the upper left, so that the
/// pictures of all zones look alike.
void prepareScene()
{
    for (Light* light : Light::all()) {
        light->object()->setRotation(Quat::euler({50, 135, 0}));
        light->color = Color::rgb(0xFFF4E0);
        light->intensity = 0.6f;
    }
    for (Model* model : Model::all())
        if (model->bentBy()) model->shows = false; // hides characters
    Atmosphere& air = Atmosphere::current();
    air.sky = Color::rgb(0x9A98A0);
    air.ground = Color::rgb(0x6A625C);
}

/// Returns a muted version of `color`, so that the marks on the map stand out. Rounds to fewer shades, for a smaller PNG file.
uint32_t muted(const std::array<float, 3>& color)
{
    constexpr float shade = 6;
    const float grey = 0.3f * color[0] + 0.59f * color[1] + 0.11f * color[2];
    uint32_t pixel = 0xFF000000;
    for (size_t i = 0; i < 3; ++i) {
        const float value = std::lerp(color.at(i), grey, 0.4f) * 0.78f;
        pixel |= static_cast<uint32_t>(std::round(value / shade) * shade) << 8 * i;
    }
    return pixel;
}

Held<Picture> reduced(const Picture& large)
{
    auto picture = std::make_shared<Picture>(large.width() / finer, large.height() / finer);
    for (int y = 0; y < picture->height(); ++y)
        for (int x = 0; x < picture->width(); ++x) {
            std::array<float, 3> sum{};
            for (int i = 0; i < finer * finer; ++i) {
                const int row = y * finer + i / finer, column = x * finer + i % finer;
                const uint32_t pixel = large.pixels()[static_cast<size_t>(row * large.width() + column)];
                for (size_t part = 0; part < 3; ++part)
                    sum.at(part) += static_cast<float>(pixel >> 8 * part & 0xFF) / (finer * finer);
            }
            picture->pixels()[static_cast<size_t>(y * picture->width() + x)] = muted(sum);
        }
    return picture;
}

Held<Picture> photograph(const _TABLE_ZONE& zone)
{
    const auto load = Scenes::load(zone.szScene);
    if (!Pilot::until([&] { return load->done; }) || load->failed) return nullptr;
    prepareScene();
    for (int frame = 0; frame < 3; ++frame) Frame::run(); // updates the ground shadows

    // At this distance, the perspective shifts high objects by less than a pixel.
    constexpr float distance = 8000, highest = 200;
    const auto width = static_cast<float>(zone.dwMapSize_X), height = static_cast<float>(zone.dwMapSize_Y);
    const float scale = scaleOf(zone) * finer;
    const auto camera = GameObject::create("MapCamera")->add<Camera>();
    camera->object()->setWorldPosition({width / 2, distance, height / 2});
    camera->object()->setWorldRotation(Quat::euler({90, 0, 0}));
    camera->angle = 2 * std::atan(height / 2 / distance) / 0.01745329252f;
    camera->nearest = distance - highest;
    camera->farthest = distance + highest;
    camera->hasFog = false;
    camera->background = Color::rgb(0x15100E);
    camera->target = std::make_shared<RenderTexture>(static_cast<int>(std::lround(width * scale)),
                                                     static_cast<int>(std::lround(height * scale)), true);
    camera->render();
    return reduced(*camera->target->readBack());
}
} // namespace

bool ZoneMap::takePictures()
{
    Time::setFrameStep(0.05);
    bool areAllThere = true;
    for (const _TABLE_ZONE* zone :
         TableManager::instance()->Query("dwID > {0}", TableManager::instance()->mTableZone, 0))
    {
        const auto picture = photograph(*zone);
        areAllThere = picture && picture->savePng(App::contentPath() / pictureOf(*zone)) && areAllThere;
    }
    return areAllThere;
}
