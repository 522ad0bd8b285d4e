// The characters of an account: list, creation, deletion.

#include "engine/Guard.h"
#include "engine/Utf8.h"
#include "features/arena/ArenaPlayer.h"
#include "net/protocol/packets/Player.h"
#include "player/Presets.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/Names.h"
#include "server/features/arena/Arenas.h"
#include "server/features/arena/SingleArena.h"
#include "server/net/Answer.h"
#include "server/player/Abilities.h"
#include "server/player/PublicRecord.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/ItemRows.h"

#include <algorithm>
#include <functional>

using namespace server;

namespace
{
// Added to the current time to get the date that the lists show as `unregisttime`. The audit entry
// in unregistplayer calls the same span a week, so the two have to change together.
constexpr TimeSpan untilDeletion = TimeSpan::days(7);

/// Saves all changes. If that fails, as with a full disk, rolls back with `undo` and throws Refusal.
void saveOrRollBack(GameService& service, int32_t refusal, const std::function<void()>& undo)
{
    // Callers change memory first and save afterwards. Without `undo`, the client would get a
    // refusal while the change stays in memory, and a later save could still write it.
    if (Guard("saving the players", [&] { service.save(); })) return;
    undo();
    throw Refusal{refusal};
}

int32_t accountOf(const Json& request) { return static_cast<int32_t>(request["accountid"].toInt()); }

/// Returns a character's entry for the character lists.
Json describe(const Player& player)
{
    const _USER_DATA& record = player.record;
    // The unary plus turns the enums into plain numbers. `unregisttime` is written for every
    // state, so readers need `state` to know whether a deletion is scheduled at all.
    return Json::object({{"playerid", record.dwPlayerID},
                         {"nickname", record.szNickName.view()},
                         {"class", +record.eClass},
                         {"level", record.nPoint[+ePOINT::LEVEL]},
                         {"serverid", GameService::serverId},
                         {"state", +record.eState},
                         {"unregisttime", player.deletion.text("yyyy-MM-ddTHH:mm:ss")}});
}

/// Returns a character's list entry with appearance and abilities.
Json describeWhole(const Player& player)
{
    const _USER_DATA& record = player.record;
    Json whole = describe(player);
    // Abilities are stored with fractions, which the cast cuts off: 99.9 is reported as 99.
    const auto ability = [&](eABILITY a) { return static_cast<int32_t>(record.fAbility[+a]); };
    for (const auto& [name, value] : std::initializer_list<std::pair<const char*, int32_t>>{
             {"gender", +record.eGender},
             {"faction", +record.eFaction},
             {"grade", record.nPoint[+ePOINT::GRADE]},
             {"facestyle", record.nFaceStyle},
             {"hairstyle", record.nHairStyle},
             {"haircolor", record.nHairColor},
             {"voicestyle", record.nVoiceStyle},
             {"deckpreset", record.nDeckPreset},
             {"battlepower", ability(eABILITY::BATTLE_POWER)},
             {"physicaloffence", ability(eABILITY::PHYSICAL_OFFENCE_MAX)},
             {"physicaldefence", ability(eABILITY::PHYSICAL_DEFENCE)},
             {"magicaloffence", ability(eABILITY::MAGICAL_OFFENCE_MAX)},
             {"magicaldefence", ability(eABILITY::MAGICAL_DEFENCE)},
             {"healthpoint", ability(eABILITY::HEALTH_POINT)},
             {"manapoint", ability(eABILITY::MANA_POINT)}})
        whole.set(name, value);
    // Depends on all characters of the account, not just this one. A result of 150 from
    // levelsOfAccount() becomes 1.5. describeToOthers() has to leave this entry out.
    whole.set("playereffect", levelsOfAccount(player) * 0.01);
    for (size_t i = 0; i < record.DeckData.size(); ++i) {
        const _DECK_DATA& deck = record.DeckData[i];
        // The number of the deck becomes part of the key, as in equipitem0 and equipitem1. `first`
        // takes only the leading slots and requires that the array has at least that many.
        whole.set("equipitem" + std::to_string(i), toJson(std::span(deck.nEquipItem).first(10)));
        whole.set("equipcostume" + std::to_string(i), toJson(std::span(deck.nEquipCostume).first(3)));
        whole.set("hidecostume" + std::to_string(i), toJson(std::span(deck.nHideCostume).first(3)));
    }
    Json items = Json::array();
    // Places without a positive serial are empty and would only add blank entries.
    for (const _ITEM_DATA& item : record.ItemData)
        if (item.nSerial > 0)
            items.add(Json::object({{"itemid", item.nItemID}, {"serial", item.nSerial}, {"enchant", item.nEnchant}}));
    whole.set("items", items);
    return whole;
}

/// Returns a character with what its directory entry contains, to show a damaged one in the lists.
std::unique_ptr<Player> outlineOf(GameService& service, const Character& character)
{
    // This player exists only for one call of `describe`. Whatever the directory entry lacks, such
    // as items and hair, keeps the value of a newly constructed Player, so the list shows it blank
    // instead of failing.
    auto outline = std::make_unique<Player>(service, character.account);
    _USER_DATA& record = outline->record;
    record.dwPlayerID = character.id;
    record.szNickName = character.name;
    record.eClass = character.wclass;
    record.eFaction = character.faction;
    record.eGender = character.gender;
    record.fAbility[+eABILITY::BATTLE_POWER] = character.power;
    outline->point(ePOINT::LEVEL) = character.level;
    outline->point(ePOINT::GRADE) = 1; // clients choose the face by the grade, which is unknown
    return outline;
}

/// Returns the account's characters. If there are more than five, those that were played or created most recently come first,
/// since earlier clients can only show five for deletion.
Json list(GameService& service, int32_t account, Json (*describe)(const Player&))
{
    constexpr size_t room = 5;
    std::vector<const Character*> characters = service.characters(account);
    // With five characters or fewer, the order of the service is kept. Online characters count as
    // infinitely recent, and the stable sort keeps the given order among equals, for example
    // between two that are online.
    if (characters.size() > room)
        std::ranges::stable_sort(characters, std::greater(),
                                 [](const Character* each) { return each->isOnline() ? INFINITY : each->leftAt; });
    Json list = Json::array();
    for (const Character* character : characters) {
        try {
            // Getting the player can throw a Refusal if its data cannot be read. For a character
            // marked as damaged, the outline takes its place, so that one bad record does not hide
            // the others.
            list.add(describe(*service.player(character->id)));
        } catch (const Refusal&) {
            if (!character->isDamaged) throw; // the disk does not answer
            list.add(describe(*outlineOf(service, *character)));
        }
    }
    return list;
}

/// Returns the account's character with this name if it has never been played and is not due for deletion, else null. This
/// keeps repeated requests for a new character idempotent.
Player* findNew(GameService& service, int32_t account, const std::string& name)
{
    // The name may belong to a character of another account, hence the comparison of accounts.
    // Only the directory entry is examined, so the player itself is fetched only on a match.
    const Character* const character = service.character(name);
    const bool isNew =
        character && character->account == account && !character->hasPlayed && character->state == eSTATE::STATE_NORMAL;
    return isNew ? service.player(character->id) : nullptr;
}

/// Returns the new name without surrounding whitespace. Throws Refusal if the name is not allowed, taken, or confusable with
/// another one. Accepts the name of a new character of `account` again, so that clients can repeat the request. `renamed`:
/// character to rename, or null.
std::string newName(GameService& service, const std::string& written, int32_t account, const Player* renamed = nullptr)
{
    // Trimming comes first, so that surrounding whitespace neither counts towards the length nor
    // ends up in the stored name.
    std::string name(trimmed(written));
    // Counts characters, not bytes, because the name is UTF-8. One character is refused, two to
    // eight are accepted, nine are refused.
    const size_t length = toCharacters(name).size();
    // Puts the name through a field of the same type as in the record and compares the result. A
    // name can have few enough characters and still need too many bytes for the field.
    const bool isKept = decltype(_USER_DATA::szNickName)(name).view() == name; // not truncated
    if (length < 2 || length > 8 || !isKept || !isReadable(name)) throw Refusal{ErrorCode::ERROR_REGIST_BANNAME};
    if (isBannedName(service, name)) throw Refusal{ErrorCode::ERROR_REGIST_BANNAME};
    // `findNew` matters only for a name that is already taken: a repeated creation then passes,
    // while anyone else's name is refused.
    if (isNameTaken(service, name, renamed) && !findNew(service, account, name))
        throw Refusal{ErrorCode::ERROR_REGIST_NICKNAME};
    return name;
}
} // namespace

WEB_ANSWER(getplayerlist, RequestAccess::SignedIn)
{
    reply.set("players", list(service, accountOf(request), describe));
}
WEB_ANSWER(getplayerlistonserver, RequestAccess::SignedIn)
{
    reply.set("players", list(service, accountOf(request), describe));
}
WEB_ANSWER(loadplayer, RequestAccess::SignedIn)
{
    reply.set("players", list(service, accountOf(request), describeWhole));
}

namespace
{
/// Writes a character's data for other players into `reply`, with the equipment.
void describeToOthers(GameService& service, const Json& request, Json& reply)
{
    const Player& player = playerOf(service, request);
    const _USER_DATA& record = player.record;
    // Supplies the common entries. Those for equipped items and `items` are set again below, with
    // the whole arrays and with more detail for each item.
    const Json whole = describeWhole(player);
    for (const auto& [name, value] : whole.members())
        if (name != "playereffect") reply.set(name, value); // reveals the account's other characters
    for (size_t i = 0; i < record.DeckData.size(); ++i) {
        reply.set("equipitem" + std::to_string(i), toJson(record.DeckData[i].nEquipItem));
        reply.set("equipcouple" + std::to_string(i), toJson(record.DeckData[i].nEquipCouple));
    }
    reply.set("ability", toJson(record.fAbility));
    Json items = Json::array();
    // Only items that are equipped or in a couple slot go out. The rest of the bag is not shown to
    // other players.
    for (const _ITEM_DATA& item : record.ItemData)
        if (item.nSerial > 0 &&
            (IsEquip(record, item.nSerial, true, true) || GetEquipCoupleSlot(record, item.nSerial, true) != -1))
            items.add(toJson(ArenaPlayer::item(item)));
    reply.set("items", items);
}
} // namespace

WEB_ANSWER(loadotherplayer, RequestAccess::PlayingForOthers) { describeToOthers(service, request, reply); }

/// Returns a character for a fight in the single arena.
WEB_ANSWER(loadplayerinfoarena, RequestAccess::PlayingForOthers)
{
    // Has to run first: `ability` is set again below with the values that count in the arena.
    describeToOthers(service, request, reply);
    const Player& player = playerOf(service, request);
    const _USER_DATA& record = player.record;
    // The difference of the pointers is the index of the deck, so the third deck gives 2. This
    // needs ArenaDeck() to return a reference into `DeckData`, not a copy.
    reply.set("arenadeckpreset", &ArenaDeck(record) - record.DeckData.data());
    reply.set("ability", toJson(abilitiesInArena(player)));
    reply.set("point", toJson(pointsForOthers(player)));
    constexpr int32_t worn = 3;
    // Taken from creature() instead of the record, because that finds the chosen title and
    // replaces the name color of murderers. Without a chosen title, the id below is 0.
    const _CREATURE_PC looks = player.creature();
    reply.set("title", toJson(std::vector{ArenaPlayer::titleinfo{looks.nTitleID, worn}}));
    reply.set("nicknamecolor", looks.szNickNameColor.str());
    reply.set("nicknamelinecolor", looks.szNickNameLineColor.str());
    if (looks.dwMunpaID != 0)
        reply.set("munpa",
                  toJson(std::vector{ArenaPlayer::munpainfo{looks.dwMunpaID, looks.szMunpaName, looks.szMark.str()}}));
    Json pets = Json::array();
    for (const _PET_DATA& pet : record.PetData)
        if (pet.nPetID != 0)
            pets.add(toJson(
                ArenaPlayer::pet{.petid = pet.nPetID, .level = pet.nLevel, .count = pet.nCount, .state = +pet.eState}));
    reply.set("pets", pets);
    const _ARENA_DATA* const arena = findArenaRecord(record, eZONETYPE::ZONETYPE_ARENA);
    for (size_t i = 0; i < record.DeckData.size(); ++i) {
        reply.set("equipskill" + std::to_string(i), toJson(record.DeckData[i].nEquipSkill));
        // A copy, so that the arena pet replaces the summoned one only in the reply and not in the
        // saved deck. The replacement applies to every deck.
        auto fighting = record.DeckData[i].nEquipPet;
        if (arena && arena->nPet != 0) fighting[+ePETSLOT::PETSLOT_SPAWN] = arena->nPet;
        reply.set("equippet" + std::to_string(i), toJson(fighting));
    }
    // The call identifies an account, not one of its characters. So the id is passed on for each
    // character of the account that is loaded; for the others, `player` is null.
    for (const Character* const asks : service.characters(service.accounts->authenticated(call)))
        if (asks->player) SingleArena(service).introduce(*asks->player, record.dwPlayerID);
}

WEB_ANSWER(nickname, RequestAccess::SignedIn)
{
    // Only the checks matter here: a bad name leaves as a Refusal, and the returned name is
    // dropped. Nothing is reserved, so registplayer checks the name again.
    newName(service, request["nickname"].toText(), service.accounts->authenticated(call));
}

WEB_ANSWER(registplayer, RequestAccess::SignedIn)
{
    const auto number = [&](const char* name) { return static_cast<int32_t>(request[name].toInt()); };
    const int32_t account = accountOf(request);
    if (!service.accounts->has(account)) throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
    // Other players would see the new name, for example among suggested friends.
    if (service.accessControl->isBanned(account)) throw Refusal{ErrorCode::ERROR_LOGIN_BLOCK};
    const std::string name = newName(service, request["nickname"].toText(), account);
    // The numbers are checked before the casts to enums below. Class 6 passes and class 7 is
    // refused; faction and gender may be 1 or 2.
    for (const auto& [what, last] : {std::pair("class", 6), std::pair("faction", 2), std::pair("gender", 2)})
        if (number(what) < 1 || number(what) > last) throw Refusal{ErrorCode::ERROR_CONDITION};
    const auto wclass = static_cast<eCLASS>(number("class"));
    const auto faction = static_cast<eFACTION>(number("faction"));
    const auto gender = static_cast<eGENDER>(number("gender"));
    // Not null if this request repeats an earlier one. The steps below then reuse that character
    // instead of adding a second.
    Player* const made = findNew(service, account, name);
    if (made && std::tie(made->record.eClass, made->record.eFaction, made->record.eGender) !=
                    std::tie(wclass, faction, gender)) // different choices than before
        throw Refusal{ErrorCode::ERROR_REGIST_NICKNAME};
    // A repeated request needs no further place, so it succeeds even if its character took the
    // last one.
    if (!made && std::ssize(service.characters(account)) >= GameService::placesForCharacters)
        throw Refusal{ErrorCode::ERROR_CHANGED}; // created on another computer
    if (!made) service.accessControl->newCharacter(call.from);

    Player& player = made ? *made : service.addPlayer(account, name, wclass, faction, gender);
    // The looks are not part of the comparison above, so a repeated request may bring different
    // ones, and the latest are kept.
    player.record.nHairStyle = number("hairstyle");
    player.record.nHairColor = number("haircolor");
    player.record.nFaceStyle = number("facestyle");
    player.record.nVoiceStyle = number("voicestyle");
    // Only a character added by this very request is removed again. One from an earlier request
    // was there before and has to survive a failed save.
    saveOrRollBack(service, ErrorCode::ERROR_INSERT_FAIL, [&] {
        if (!made) service.removePlayer(player.record.dwPlayerID);
    });
    // Logged after the save, so that the log has no entry for a creation that was rolled back.
    if (!made) service.accessControl->auditLog.add(player, "created");
}

/// Schedules the deletion of a character. Entering the game with the character cancels the deletion.
WEB_ANSWER(unregistplayer, RequestAccess::SignedIn)
{
    Player& player = playerOf(service, request);
    if (player.account != accountOf(request)) throw Refusal{ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER};
    // Returning here keeps the first date: repeated requests do not postpone the deletion.
    if (player.record.eState == eSTATE::STATE_UNREGIST) return;           // already scheduled
    if (player.connection) throw Refusal{ErrorCode::ERROR_LOGIN_ALREADY}; // a delayed request
    const eSTATE before = std::exchange(player.record.eState, eSTATE::STATE_UNREGIST);
    player.deletion = service.now() + untilDeletion;
    // Restoring the state is enough to stop the deletion, since Player::nextExpiry() looks at
    // `deletion` only in STATE_UNREGIST.
    saveOrRollBack(service, ErrorCode::ERROR_UPDATE_FAIL, [&] { player.record.eState = before; });
    service.accessControl->auditLog.add(player, "to be deleted in a week");
    // Comes after the save because the rollback could not bring the character back into its party.
    service.parties->leave(player); // it is offline for good
}

ANSWER(_PACKET_REQUEST_NICKNAME_CHANGE, _PACKET_RESPONSE_NICKNAME_CHANGE)
{
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM* const row = player.service.tables.mTableItem.Find(item.nItemID);
    if (!row || row->dwItemType != eITEMTYPE::ITEMTYPE_NICKNAME_CHANGE) throw Refusal{ErrorCode::ERROR_CONDITION};
    const std::string name = newName(player.service, request.szChangeNickName.str(), 0, &player);
    // Needs the old name, so it has to run before the record gets the new one.
    player.service.renameBlocked(player.record.szNickName.str(), name);
    player.record.szNickName = name;
    reply.szChangeNickName = player.record.szNickName;
    // Copied before take(), which clears the place when the last item is used up. With a count of
    // 1, the client still gets the serial and the id, with a count of 0.
    reply.ItemData = item;
    --reply.ItemData.nCount;
    player.take(item);
    if (const Party* const party = player.service.parties->of(player)) player.service.parties->tell(*party);
    // The last argument leaves out the player, who learns the new name from the reply.
    player.zone().send(
        _PACKET_BROADCAST_NICKNAME_CHANGE{.nSequenceID = player.sequence, .szChangeNickName = reply.szChangeNickName},
        &player);
}
