#pragma once

#include "engine/ui/Button.h"

#include <filesystem>

/// A scene that shows every widget of the toolkit in its states, page by page, each in two languages.
class Gallery : public Component
{
public:
    Ref<Button> btnPrevious, btnNext, btnLanguage;

    /// Each page in each language.
    static int pictureCount();
    void show(int picture);
    /// "g.png" becomes g-1.png, g-2.png, …; then the program quits.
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
    std::string languageBefore_; // the player's choice
};
