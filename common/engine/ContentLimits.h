#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <stdexcept>

/// Limits for content, which is untrusted because it comes from the host. Content above a limit is reduced or refused. A number
/// at the end of a limit's comment was measured in the game's own content, for comparison.
struct ContentLimits
{
    // Bytes in addition to an open window; see MemoryLimit. 0.9 GB: all widgets, 3840 × 2160 pixels, software rendering.
    static constexpr size_t memory = size_t(3) << 30;

    // ---- Start-up downloads
    static constexpr size_t longestDirectory = 1 << 20;   // bytes of the service directory: 378
    static constexpr int64_t longestCatalogue = 64 << 20; // bytes: 0.3 million
    static constexpr size_t mostBundles = 100'000;        // 877
    static constexpr size_t mostArchives = 10'000;        // 1

    // ---- Tables
    static constexpr int longestTableValue = 64 << 20; // bytes: 41
    static constexpr size_t longestRowList = 10'000;   // 110
    static constexpr int64_t mostReady = 100;          // objects of a creature kind that are created in advance: 26
    static constexpr double longestQuery = 3;          // CPU seconds per row, independent of the system load

    // ---- Pictures and sounds
    static constexpr size_t unpacked = 768 << 20;      // unpacked bytes of all loaded assets: at most 186 million
    static constexpr int largestPicture = 4096;        // pixels per side: 2044
    static constexpr int fastestSound = 192'000;       // samples per second: 22,050
    static constexpr size_t longestSound = 60'000'000; // samples, ten minutes in stereo: 4.5 million

    // ---- Texts, cut-scenes and effects
    static constexpr size_t mostLanguages = 100; // 2
    static constexpr size_t deepestFilter = 10;  // nested folders of the exchange's filter: 5
    static constexpr int64_t longestTalk = 1000; // lines of dialogue of a quest: 6
    static constexpr int mostFilmSteps = 1000;   // camera steps of a cut-scene: 9
    static constexpr int mostVariants = 100;     // random variants of an effect: 3
    static constexpr int mostTiles = 100;        // tiles per side of an animated picture: 4
    static constexpr int mostEffects = 1000;     // visible at once: one or two per combatant

    // ---- Layouts
    static constexpr double largestNumber = 1e9;       // the sum of two still fits an int32_t: 1,000,001
    static constexpr size_t mostMembers = 5000;        // members of an object or array: 137
    static constexpr int mostObjects = 20'000;         // objects created at once: 507
    static constexpr float largestView = 5000;         // units per side; lists fill their view with rows: 1204
    static constexpr int mostCells = 1000;             // visible cells of a list: 9
    static constexpr size_t longestText = 20'000;      // bytes of a label's text: about 500
    static constexpr size_t longestDocument = 200'000; // bytes of a label that grows with its text: 1371
    static constexpr int largestLetter = 1000;         // units, for font size and spacing: 96
    static constexpr size_t mostParticles = 5000;      // particles of a system at once: 160

    // ---- Models
    static constexpr float farthest = 1e5f;           // metres, also in zones; larger coordinates are errors
    static constexpr float longestClip = 600;         // seconds: 5
    static constexpr size_t mostNumbers = 1 << 25;    // numbers in total; accessors can be read repeatedly: 540,090
    static constexpr size_t mostBonePlaces = 1 << 22; // bone transforms of all clips: 75,486
    static constexpr size_t mostBones = 1000; // bones of a file; the GPU takes fewer, but not all deform a mesh: 30
    static constexpr size_t longestModelText = 4 << 20; // bytes of a model's JSON: 0.3 million
    static constexpr int deepestModel = 100;            // nesting depth of a model's JSON

    // ---- Zones
    static constexpr float widestZone = 1000;         // metres per side: 200
    static constexpr float highest = 700;             // metres above or below 0; the navmesh covers twice that: 53
    static constexpr float widestLine = 200;          // metres, width of a road or river: 15
    static constexpr int mostLinePoints = 20'000;     // points of all roads and rivers, one every four metres: 127
    static constexpr size_t mostFlats = 200;          // 7
    static constexpr int mostScattered = 50'000;      // scattered objects of all kinds: 3,176
    static constexpr int mostTriggers = 300;          // active triggers: about 20
    static constexpr float largestThing = 200;        // metres: 20
    static constexpr size_t mostCorners = 20'000'000; // triangle corners of all objects together: 0.9 million
    static constexpr int64_t mostShadow =
        2'000'000'000; // shadow map cells covered by triangles, eight per metre: 7 million
};

/// Adds `bytes` to the total size of the unpacked assets until the returned object is released. Throws if the total exceeds
/// ContentLimits::unpacked.
inline std::shared_ptr<void> unpackedMemory(size_t bytes)
{
    static std::atomic<size_t> taken = 0;
    taken += bytes;
    const std::shared_ptr<void> memory(nullptr, [bytes](void*) { taken -= bytes; });
    if (taken > ContentLimits::unpacked) throw std::runtime_error("there are too many pictures and sounds");
    return memory;
}
