#include "features/guild/InterGuild.h"

#include "engine/ui/Sprite.h"

Held<Atlas> InterGuild::GetGuildIcon()
{
    static auto* const atlas = new Held<Atlas>; // it stays loaded
    if (!*atlas) *atlas = Assets::load<Atlas>("UI/Img/Icons/Guild_icon/Guild_icon.asset");
    return *atlas;
}

void InterGuild::SetSprite(const Ref<Sprite>& sprite, const std::string& mark)
{
    if (!sprite) return;
    sprite->setAtlas(GetGuildIcon());
    sprite->setSpriteName(mark);
}
