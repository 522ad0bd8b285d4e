#pragma once

#include "engine/ui/Atlas.h"
#include "engine/ui/Label.h"

/// Label that shows the emoji in its text as sprites.
class UIEmojiLabel : public Label
{
public:
    LAYOUT_FIELDS((emAtlas_, "emAtlas"))

protected:
    void created() override;
    void layOut() override;

private:
    std::string TextMidfiy(const std::string& inputString);

    struct Emoji
    {
        size_t at; // position of the placeholder in the processed text
        std::string spriteName;
    };
    struct Place
    {
        std::string spriteName;
        Vec2 centre;
        int size;
        friend bool operator==(const Place&, const Place&) = default;
    };
    std::vector<Place> Places() const;

    Held<Atlas> emAtlas_;
    std::vector<Emoji> emoji_;
    std::vector<Place> places_; // visible sprites
    std::vector<Ref<GameObject>> mEmojiList;
    int mEmojiDepth = 0;
};
