// Fuzzes window layouts: creates, arranges, shows and destroys a window with mutated values.

#include "engine/Frame.h"
#include "engine/Layout.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "Lies.h"

namespace
{
// Valid as it stands, so that an input which changes only a few values still gets deep into the
// code for widgets and components.
const Json honest = Json::parse(R"({
    "position": [0, 10, 0], "scale": 1, "layer": 5, "components": {"UIRoot": {}, "Panel": {"depth": 2}},
    "children": {
        "Text": {"type": "Label", "text": "[b]Bold[-] words", "fontSize": 20, "effectDistance": 2, "spacingX": 1,
                 "spacingY": 2, "overflow": "Shrink", "alignment": "Left", "effect": "Outline"},
        "Room": {"type": "Widget", "width": 200, "height": 100, "pivot": "Top", "depth": 3, "color": "#FF8800CC"},
        "Frame": {"type": "Sprite", "spriteName": "popup", "fillAmount": 0.5, "fillDirection": "Radial"},
        "Bar": {"type": "Slider", "value": 0.3, "steps": 4}, "Press": {"type": "Button", "text": "OK"},
        "Write": {"type": "Input", "characterLimit": 20, "kind": "Integer"}, "Tick": {"type": "Toggle", "group": 3},
        "List": {"type": "UIScrollView", "viewSize": [300, 200], "movement": "Vertical", "children": {
            "Rows": {"type": "Table", "columns": 2, "padding": [4, 4], "children": {"a": {"type": "Label", "text": "a"},
                                                                                   "b": {"type": "Label", "text": "b"}}},
            "Cells": {"type": "Grid", "perLine": 2, "cellWidth": 30, "cellHeight": 30, "children": {"c": {}, "d": {}}}}},
        "Sparks": {"type": "ParticleSystem", "loop": true, "duration": 1, "burst": 4, "rate": 20, "life": [0.2, 0.5],
                   "size": [2, 9], "speed": 40, "gravity": 5, "drag": 1, "sizeOverLife": [0, 1], "shape": "Star"},
        "Mover": {"components": {"TweenPosition": {"from": [0, 0, 0], "to": [9, 0, 0], "duration": 0.1, "style": "Loop"},
                                 "ScreenAnchor": {"side": "Top", "relative": [0, 0]}}}
    }
})");
// Must be set before the window is made: the layout source below reads it at that time.
Json shown;
} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    // Runs once per process, as the settings and the empty scene serve every input.
    static const bool isReady = [] {
        Log::printInformation(false);
        // A fixed step makes animations independent of the machine's speed, so that an input
        // behaves the same when it is repeated.
        Time::setFrameStep(0.05);
        // Other paths yield a default value, so that no layout but the mutated one comes into
        // play.
        Layouts::setSource([](const std::string& path) { return path == "Window.json" ? shown : Json(); });
        Scenes::load("Empty", [] { return true; });
        Frame::run();
        return true;
    }();
    if (!isReady) return 0;
    shown = Lies(data, size).in(honest);
    Guard("a window", [] { Layouts::make("Window.prefab"); });
    // Four steps of 0.05 are 0.2 seconds, twice the 0.1 of the unchanged tween, which therefore
    // has to loop.
    for (int frame = 0; frame < 4; ++frame) Frame::run();
    // The scene stays for the next input. Without this, windows would pile up from run to run.
    for (const auto& root : Scenes::active()->roots()) root->destroy();
    // Runs once more with the roots destroyed, so that anything which still refers to them shows
    // up with this input and not with the next.
    Frame::run();
    return 0;
}
