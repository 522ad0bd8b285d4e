#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Menu for choosing between the blue and the red constellations.
class InterConstellationList : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 16;  // content id of the constellations
    static constexpr int32_t ContentLimit2 = 27; // content id of the red constellations

    Ref<UITitlebar> uiTitlebar;
    Ref<Button> btnConstellation, btnConstellationRed;
    Opt<GameObject> goLock; // covers the red constellations

    /// Loads the player's constellations from the server, then runs `done`. Does not run `done` if the constellations are
    /// locked or the request fails.
    static void RequestStars(Action done);

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;

    // ---- Widget handlers
    void OnConstellation();
    void OnConstellationRed();
    void OnConstellationRed_Break(); // for `goLock`

    LAYOUT_FIELDS(uiTitlebar, btnConstellation, btnConstellationRed, goLock)
    LAYOUT_HANDLERS(On(btnConstellation, OnConstellation), On(btnConstellationRed, OnConstellationRed),
                    OnConstellationRed_Break)

protected:
    void started() override;

private:
    void Open();
};
