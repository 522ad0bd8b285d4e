#pragma once

#include "engine/Enum.h"

/// Window types, in the default depth order (z-order) from back to front. Each type has a range of 1000 panel depths. Names
/// that begin with an underscore mark positions in this order.
ENUM(NGType, int32_t, None, _LOBBY, Lobby, CharacterSelect, _GAME, Distance, Combo, ChattingMini, MiniMap, QuickQuest,
     BetterItem, MainMenu, MainJoystick, MainQuickSlot, Buff, Target, MainStatus, MainSubMenu, NpcQuest, Chatting,
     FieldBoss, Activity, AreaName, TempMessage, Inventory, Storage, Book, ItemBook, CharacterInfoMine,
     CharacterInfoOther, Party, PartyDungeonList, PartyDungeon, RaidDungeon, SkullDungeon, Quest, SeasonPass, Guild,
     Stab, GuildAttend, QuestResult, SubQuestMsg01, ItemInfo, SkillList, MonsterBook, ItemMaking, ItemUpgrade, Treasure,
     Mail, Receiving, PetBook, PetExplore, ConstellationList, Constellation, Map, Shop, ShopList, ShopClothes,
     ShopEffect, GuildShop, GuildStorage, Manor, ManorMngInfo, ManorMngSetting, SubQuestMsg02, Exchange, Achievement,
     Title, FriendList, Friend, Teacher, Couple, Marriage, Event, Rank, DungeonList, DungeonEndless, DungeonWeek,
     DungeonNormal, DungeonCollection, DungeonBoss, DungeonBossInfo, BattleSet, AttackMode, ArenaSingle, ArenaTeam,
     ArenaInfluence, ArenaList, StageClear, StageClearGuild, PriceMessage, IconMessage, IconMessageSelect, ImageMessage,
     Setting, Channel, Attend, NpcTalk, CameraFade, CameraTween, _HideUI, ArenaSingleUI, ArenaTeamUI, ArenaTeamResult,
     Tutorial, ItemPower, ItemAcquire, ToolTip, ProgressBar, Message, ArenaEnterMessage, LevelUpMessage, QuestAZMessage,
     Revive, FactionStatusBoard, GuildWarPopup, NicknameColor, EventBox, RegistClothBook, Empty, MessageBox, MessageWhy,
     MessageFactionKill, Loading, Wait, ExitMessage, WebBanner, WebView, GameRating, _WithoutDepth, ModelCamera,
     _AlwaysTop)
