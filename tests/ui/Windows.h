/*
 * Gives window tests a running window system with one loaded text and an empty player record.
 */
#pragma once

#include "../tables/MadeTables.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"

/// Fixture with the window system and an empty player record.
class Windows : public MadeTables
{
protected:
    Windows()
    {
        App::setDataPath(folder.path / "data");
        Time::setFrameStep(0.1);
        Localization::loadText("language en = English\n[tb_mobile_string_szText1]\nen = The texts are there", "a test");
        GameData::Inst()->SetUserData(std::make_shared<_USER_DATA>());
        // The player record is set before the windows load, and the run at the end gives them five
        // frames to start.
        NGUIManager::LoadManager();
        windows = NGUIManager::Get();
        run(0.5f);
    }

    static void run(float seconds)
    {
        // One frame lasts 0.1 seconds, so 0.5 gives 5 frames.
        for (int i = static_cast<int>(std::lround(seconds * 10)); i > 0; --i) Frame::run();
    }

    NGUIManager::NGUIData& entry(NGType type) const
    {
        // The type must have an entry: the search result is dereferenced directly.
        return *std::ranges::find(windows->dicNGUI, type, &NGUIManager::NGUIData::ngType);
    }

    Ref<NGUIManager> windows;
};
