#pragma once

#include "engine/ui/Button.h"

#include <filesystem>

/// Widget gallery: shows widgets, figures and effects on several pages, in two languages.
class Gallery : public Component
{
public:
    Ref<Button> btnPrevious, btnNext, btnLanguage;

    /// Returns the number of pictures: one for each page in each language.
    static int pictureCount();
    void show(int picture);
    /// Saves all pages as "g-1.png", "g-2.png", … for the file "g.png", then quits.
    Task SavePictures(std::filesystem::path file);

    void OnPrevious();
    void OnNext();
    void OnLanguage();

    LAYOUT_FIELDS(btnPrevious, btnNext, btnLanguage)
    LAYOUT_HANDLERS(On(btnPrevious, OnPrevious), On(btnNext, OnNext), On(btnLanguage, OnLanguage))

protected:
    void created() override;
    void destroyed() override;

private:
    int picture_ = 0;
    Ref<GameObject> page_;
    std::string languageBefore_; // the player's language
};
