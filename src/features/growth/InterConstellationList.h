#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The choice between the blue constellations and the red ones.
class InterConstellationList : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 16;  // the constellations
    static constexpr int32_t ContentLimit2 = 27; // the red ones

    Ref<UITitlebar> uiTitlebar;
    Ref<Button> btnConstellation, btnConstellationRed;
    Opt<GameObject> goLock; // covers the red ones

    /// Tells the player when they are not open to him yet. Otherwise it asks for his constellations, and the action runs
    /// once they are there.
    static void RequestStars(Action done);

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;

    // ---- For buttons
    void OnConstellation();
    void OnConstellationRed();
    void OnConstellationRed_Break(); // for the cover

    LAYOUT_FIELDS(uiTitlebar, btnConstellation, btnConstellationRed, goLock)
    LAYOUT_HANDLERS(On(btnConstellation, OnConstellation), On(btnConstellationRed, OnConstellationRed),
                    OnConstellationRed_Break)

protected:
    void started() override;

private:
    void Open();
};
