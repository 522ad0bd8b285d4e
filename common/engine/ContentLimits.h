#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <stdexcept>

/// What content may ask for. Whoever hosts the game has made it, and may want all time and memory of those who join: what
/// is more than this is left out, or refused. Behind each limit stands the most that our own content needs.
struct ContentLimits
{
    // Bytes beside an open window; see MemoryLimit. 0.9 GB: all widgets, 3840 × 2160 pixels drawn by the processor.
    static constexpr size_t memory = size_t(3) << 30;

    // ---- What is downloaded before all else
    static constexpr size_t longestDirectory = 1 << 20;   // of services, in bytes: 378
    static constexpr int64_t longestCatalogue = 64 << 20; // in bytes: 0.3 million
    static constexpr size_t mostBundles = 100'000;        // 877
    static constexpr size_t mostArchives = 10'000;        // 1

    // ---- Tables
    static constexpr int longestTableValue = 64 << 20; // in bytes: 41
    static constexpr size_t longestRowList = 10'000;   // 110
    static constexpr int64_t mostReady = 100;          // of a kind of creature, before they are seen: 26
    static constexpr double longestQuery = 3;          // seconds of the processor's work for a row, however busy it is

    // ---- Pictures and sounds
    static constexpr size_t unpacked = 768 << 20;      // bytes of all that are held: 186 million, if they all were
    static constexpr int largestPicture = 4096;        // pixels along a side: 2044
    static constexpr int fastestSound = 192'000;       // samples a second: 22,050
    static constexpr size_t longestSound = 60'000'000; // samples, ten minutes with two channels: 4.5 million

    // ---- Texts, films and effects
    static constexpr size_t mostLanguages = 100; // 2
    static constexpr size_t deepestFilter = 10;  // of the exchange, folders in folders: 5
    static constexpr int64_t longestTalk = 1000; // of one quest, in lines: 6
    static constexpr int mostFilmSteps = 1000;   // of the camera: 9
    static constexpr int mostVariants = 100;     // of an effect: 3
    static constexpr int mostTiles = 100;        // of a picture that moves, along a side: 4
    static constexpr int mostEffects = 1000;     // that show at the same time: one or two for each who fights

    // ---- Layouts
    static constexpr double largestNumber = 1e9;       // two of them can be added: 1,000,001
    static constexpr size_t mostMembers = 5000;        // of one object or list: 137
    static constexpr int mostObjects = 20'000;         // made at once: 507
    static constexpr float largestView = 5000;         // units along a side, which lists fill with rows: 1204
    static constexpr int mostCells = 1000;             // of a list, in its view: 9
    static constexpr size_t longestText = 20'000;      // bytes that a label shows: some 500
    static constexpr size_t longestDocument = 200'000; // or one that grows with its text, as the terms do: 1371
    static constexpr int largestLetter = 1000;         // units, also between letters and lines: 96
    static constexpr size_t mostParticles = 5000;      // of one system, at the same time: 160

    // ---- Models
    static constexpr float farthest = 1e5f;           // metres, also in zones: what lies beyond is a mistake
    static constexpr float longestClip = 600;         // seconds: 5
    static constexpr size_t mostNumbers = 1 << 25;    // read in all, since a list can be named again and again: 540,090
    static constexpr size_t mostBonePlaces = 1 << 22; // of all bones in all clips: 75,486
    static constexpr size_t mostBones = 1000;         // a graphics card takes fewer, but not all bend something: 30
    static constexpr size_t longestModelText = 4 << 20; // bytes that describe one: 0.3 million
    static constexpr int deepestModel = 100;            // lists in lists

    // ---- Zones
    static constexpr float widestZone = 1000;         // metres: 200
    static constexpr float highest = 700;             // metres, also deep; twice that has ways: 53
    static constexpr float widestLine = 200;          // metres, a road or river: 15
    static constexpr int mostLinePoints = 20'000;     // of all roads and rivers, one for four metres: 127
    static constexpr size_t mostFlats = 200;          // 7
    static constexpr int mostScattered = 50'000;      // things of all kinds together: 3,176
    static constexpr int mostTriggers = 300;          // places that notice who is in them: some 20
    static constexpr float largestThing = 200;        // metres: 20
    static constexpr size_t mostCorners = 20'000'000; // of triangles, of all things together: 0.9 million
    static constexpr int64_t mostShadow =
        2'000'000'000; // places that their triangles cover, eight for a metre: 7 million
};

/// Memory for what is larger than its file, for as long as this is held. Throws when all together have too much.
inline std::shared_ptr<void> unpackedMemory(size_t bytes)
{
    static std::atomic<size_t> taken = 0;
    taken += bytes;
    const std::shared_ptr<void> memory(nullptr, [bytes](void*) { taken -= bytes; });
    if (taken > ContentLimits::unpacked) throw std::runtime_error("there are too many pictures and sounds");
    return memory;
}
