#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "features/guild/UIGuildQuest.h"
#include "ui/NGUIBehaviour.h"

class Atlas;
class Sprite;

/// Its tabs.
class UIGuild : public UIInternalBase
{
public:
    Ref<UIGuildQuest> quest;
};

/// The guild.
class InterGuild : public NGUIBehaviour
{
public:
    Ref<UIGuild> uiGuild;

    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }

    /// With what there is to know about this one.
    void OpenGuildInfo(int32_t id)
    {
        OnOpen(); // says that it is not there yet
        UNBUILT();
    }
    /// With the guild's quests.
    void OpenGuildQuest() { UNBUILT(); }

    /// In a new zone: the window opens again when the player comes back from a place of the guild.
    static void CheckGuildUI() { UNBUILT(); }
    /// Opens at the page of the guild's dungeon.
    void OpenGuildDungeon() { UNBUILT(); }

    /// Shows the mark of a guild, by the name that the guild's records have for it.
    static void SetSprite(const Ref<Sprite>& sprite, const std::string& mark);
    static Held<Atlas> GetGuildIcon();
};
