// Developer commands in the chat, such as "/gold 1000".

#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/System.h"
#include "server/accounts/AccessControl.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "server/player/AppearanceEffects.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"

#include <sstream>

using namespace server;

namespace
{
// A command reads its own values from the stream. It need not report a malformed number, because
// the failed read stays recorded in the stream and the handler refuses the request after run()
// returns.
struct Command
{
    std::string_view name;
    void (*run)(Player& player, std::istream& values);
};

// Sets the balance instead of adding to it: "/gold 1000" leaves exactly 1000. Without a readable
// number, nothing changes.
template <ePOINT currency> void setPoint(Player& player, std::istream& values)
{
    int32_t amount = 0;
    if (values >> amount) player.point(currency) = amount;
}

/// Equips an appearance effect from the shop, with its full duration.
void wearEffect(Player& player, int32_t id)
{
    const _TABLE_EFFECTGOODS* const row = player.service.tables.mTableEffectGoods.Find(id);
    if (!row) throw Refusal{ErrorCode::ERROR_CONDITION};
    const int32_t serial = beginEffect(player, *row).nSerial;
    // The slot holds the serial of the effect just begun, not its shop id. `dwTap` counts from 1,
    // the slots from 0.
    player.record.DeckData.at(player.record.nDeckPreset).nEquipEffect.at(row->dwTap - 1) = serial;
    showEffects(player);
}

const Command commands[] = {
    {"murders", setPoint<ePOINT::BUTCHERPOINT>},
    {"gold", setPoint<ePOINT::GOLD>},
    {"ruby", setPoint<ePOINT::RUBY>},
    {"diamond", setPoint<ePOINT::CASH>},
    {"skillpoint", setPoint<ePOINT::SKILLPOINT>},
    {"exp",
     [](Player& player, std::istream& values) {
         int32_t amount = 0;
         values >> amount;
         player.addExperience(amount);
     }},
    {"level",
     [](Player& player, std::istream& values) {
         int32_t level = 0;
         values >> level;
         // The target is the experience at which the level before ends. If level 9 ends at 5000
         // and the player has 3200, "/level 10" adds 1800. Without a row for the level before,
         // `missing` stays 0 and the command is refused.
         const _TABLE_Exp* before = player.service.tables.mTableExp.Find(level - 1);
         const int64_t missing = before ? int64_t(before->dwExp_max) - player.record.llExp : 0;
         if (missing < 1) throw Refusal{ErrorCode::ERROR_CONDITION}; // levels cannot be lowered
         player.addExperience(static_cast<int32_t>(missing));
     }},
    {"warp", // to a zone
     [](Player& player, std::istream& values) {
         int32_t zone = 0;
         values >> zone;
         // Must come before the packet, which carries the position from the record.
         player.changeZone(zone);
         player.send(_PACKET_SEND_FORCE_ZONE_CHANGE{.Pos = player.record.Pos});
     }},
    {"item", // item id, and count
     [](Player& player, std::istream& values) {
         int32_t id = 0, count = 1;
         values >> id;
         // Reading the last number of the text sets eof. A further read would then fail and get
         // the request refused, so "/item 5" skips it and keeps the count of 1.
         if (!values.eof()) values >> count;
         player.give(id, count);
     }},
    {"skill", // skill id: learned for free, into a free slot
     [](Player& player, std::istream& values) {
         int32_t id = 0;
         values >> id;
         const _TABLE_SKILL_BOOK* level = player.service.tables.mTableSkillBook.Find(id);
         if (!level) throw Refusal{ErrorCode::ERROR_CONDITION};
         player.learn(*level);
         const int32_t preset = player.record.nDeckPreset;
         const auto& slots = player.record.DeckData.at(static_cast<size_t>(preset)).nEquipSkill;
         // A slot with 0 is empty. The skill is learned in any case, but gets a slot only if one
         // is empty, it is not in one yet and its type is not 2.
         const auto free = std::ranges::find(slots, 0);
         const bool isIn = std::ranges::find(slots, id) != slots.end();
         if (level->dwCategory_SkillType != 2 && !isIn && free != slots.end())
             player.setSkillSlot(preset, static_cast<int32_t>(free - slots.begin()), id);
     }},
    {"title", // title id: makes it available
     [](Player& player, std::istream& values) {
         int32_t id = 0;
         values >> id;
         player.earnTitle(id);
     }},
    {"aura", // aura id, and seconds
     [](Player& player, std::istream& values) {
         int32_t id = 0, seconds = 10;
         values >> id;
         if (!values.eof()) values >> seconds;
         player.zone().restartAura(player.sequence, id, seconds);
     }},
    {"effect", // id of an effect from the shop: equips it
     [](Player& player, std::istream& values) {
         int32_t id = 0;
         values >> id;
         wearEffect(player, id);
     }},
    {"mail", // item id, and count
     [](Player& player, std::istream& values) {
         MailData mail{.count = 1, .title = "/mail", .nickname = player.record.szNickName.str()};
         values >> mail.itemid;
         if (!values.eof()) values >> mail.count;
         player.sendMail(mail);
     }},
    {"time", // 20300131235900
     [](Player& player, std::istream& values) {
         std::string text;
         values >> text;
         const auto time = DateTime::parse(text, "yyyyMMddHHmmss");
         if (!time) throw Refusal{ErrorCode::ERROR_CONDITION};
         // Moves the clock of the whole service, so the schedules of battles and field bosses
         // follow it.
         player.service.setNow(*time);
     }},
    {"quest", // id of a story quest, from the next login on
     [](Player& player, std::istream& values) {
         int32_t id = 0;
         values >> id;
         const _TABLE_Quest* const row = player.service.tables.mTableQuest.Find(id);
         if (!row || row->dwQuestType != +eQUESTTYPE::QUESTTYPE_EPIC) throw Refusal{ErrorCode::ERROR_CONDITION};
         // Replaces the whole entry, so progress of the previous story quest is lost.
         player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC] = {.nQuestID = id};
     }},
    {"finish", // id of an accepted quest: completes its missions
     [](Player& player, std::istream& values) {
         int32_t id = 0;
         values >> id;
         Quests(player).finish(id);
     }},
    {"home", [](Player&, std::istream&) {}}, // done by the client
};
} // namespace

ANSWER(_PACKET_REQUEST_COMMAND, _PACKET_RESPONSE_COMMAND)
{
    if (!player.isDeveloper()) throw Refusal{ErrorCode::ERROR_ONLY_HOST};
    std::istringstream words(request.szCommand.str());
    std::string name;
    words >> name;
    const auto command = std::ranges::find(commands, name, &Command::name);
    if (command == std::end(commands)) throw Refusal{ErrorCode::ERROR_NULL};
    command->run(player, words);
    // Has to come before tellg() below, which itself marks the stream as failed once the text has
    // been read to its end.
    if (words.fail()) throw Refusal{ErrorCode::ERROR_CONDITION};
    // Logs only what the command has read: "gold 1000 abc" is logged as "/gold 1000". For "gold
    // 1000", tellg() returns -1, which becomes the largest size_t, so substr() keeps the whole
    // text. Refused commands do not get this far.
    player.service.accessControl->auditLog.add(
        player, '/' + request.szCommand.str().substr(0, static_cast<size_t>(words.tellg()))); // -1: read completely
    reply.szCommand = request.szCommand;
    // Copied after the command has run, so the client receives the changed record.
    reply.UserData = player.record;
}
