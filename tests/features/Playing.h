#pragma once

#include "../engine/TemporaryFolder.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Localization.h"
#include "engine/Time.h"
#include "engine/ui/Finger.h"
#include "local/SampleGame.h"
#include "Pilot.h"
#include "ui/NGUIManager.h"

#include <gtest/gtest.h>

/// A new character in the game, with a local service. A frame lasts 0.1 s. For example:
///
///     Pilot::openWindow("Mail");
///     const auto mail = window<InterMail>(NGType::Mail)->uiMail;
///     tap(mail->object()->find("OnAllRecive")->get<Button>());
class Playing : public testing::Test
{
    struct Start
    {
        TemporaryFolder folder;
        Start()
        {
            Time::setFrameStep(0.1);
            App::setDataPath(folder.path);
            Localization::load(App::contentPath() / "texts");
        }
    } start_;

protected:
    server::SampleGame service{start_.folder.path / "service"};
    server::Player& player = service.player;

    static void run(double seconds)
    {
        for (int frames = static_cast<int>(std::lround(seconds * 10)); frames > 0; --frames) Frame::run();
    }
    /// Taps `control`, and runs the game for 0.5 s.
    static void tap(const Ref<Component>& control)
    {
        Finger().tap(control->object());
        run(0.5);
    }
    /// Taps three times in quick succession around the position of `control`, as an impatient player does.
    static void tapThrice(const Ref<Component>& control)
    {
        Finger().hammer(control->object(), 3);
        run(0.5);
    }
    template <class Window> static Ref<Window> window(NGType type)
    {
        return NGUIManager::instance()->GetUI<Window>(type, false);
    }
};
