/*
 * Turns calls from a test into SDL events, passes each one to Window::tell() and then runs a
 * frame, so a test can check the effect as soon as the call returns. Position and held buttons
 * persist between calls, because button and wheel events take their place from the last move.
 */
#pragma once

#include "engine/Frame.h"
#include "engine/render/Window.h"
#include "engine/ui/UIRoot.h"

#include <SDL.h>

/// Simulated mouse. Runs a frame after each event.
class Mouse
{
public:
    void moveTo(int x, int y)
    {
        SDL_Event event{.motion = {.type = SDL_MOUSEMOTION, .state = held_, .x = x, .y = y}};
        // std::exchange() stores the new coordinate and yields the old one: a move from 10 to 25
        // reports 15.
        event.motion.xrel = x - std::exchange(x_, x);
        event.motion.yrel = y - std::exchange(y_, y);
        tell(event);
    }
    void moveTo(Vec2 world)
    {
        const Vec2 pixel = UIRoot::find()->toPixels(world);
        // Flips the vertical axis: with a screen height of 600, pixel.y = 100 becomes y = 500.
        moveTo(static_cast<int>(pixel.x), Screen::height() - static_cast<int>(pixel.y));
    }
    void press(uint8_t button = SDL_BUTTON_LEFT)
    {
        held_ |= SDL_BUTTON(button);
        tell({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = button, .x = x_, .y = y_}});
    }
    void release(uint8_t button = SDL_BUTTON_LEFT)
    {
        held_ &= ~SDL_BUTTON(button);
        tell({.button = {.type = SDL_MOUSEBUTTONUP, .button = button, .x = x_, .y = y_}});
    }
    void click(int times = 1)
    {
        for (; times > 0; --times) {
            press();
            release();
        }
    }
    void wheel(float steps) const
    {
        tell({.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = steps, .mouseX = x_, .mouseY = y_}});
    }
    static void leave() { tell({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_LEAVE}}); }

private:
    static void tell(const SDL_Event& event)
    {
        Window::tell(event);
        Frame::run();
    }
    uint32_t held_ = 0;
    int x_ = 0, y_ = 0;
};
