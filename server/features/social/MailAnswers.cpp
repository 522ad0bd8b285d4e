// Mails and their contents. Player::sendMail sends them.

#include "net/protocol/packets/Chat.h"
#include "server/features/growth/Books.h"
#include "server/features/items/Rewards.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"

#include <functional>
#include <ranges>

using namespace server;

namespace
{
/// Returns the player's mails, except expired ones. Throws Refusal for an unknown player.
auto mailOf(GameService& service, const Json& request)
{
    Player* player = service.player(static_cast<uint32_t>(request["playerid"].toInt()));
    if (!player) throw Refusal{ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER};
    const auto isOverAt = [](DateTime time) {
        return [time](const MailData& mail) { return mail.expiretime <= time; };
    };
    const DateTime now = std::min(service.now(), service.unshiftedNow()); // keeps mails that only /time has expired
    std::erase_if(player->mails, isOverAt(now));
    return player->mails | std::views::filter(std::not_fn(isOverAt(service.now())));
}

/// Gives the player the contents of a mail, and deletes the mail. Returns the inventory stack with the received items, or an
/// empty one for a currency or experience.
_ITEM_DATA take(Player& player, uint32_t id)
{
    const auto mail = std::ranges::find(player.mails, id, &MailData::mailid);
    if (mail == player.mails.end() || mail->expiretime <= player.service.now()) throw Refusal{ErrorCode::ERROR_NULL};
    _ITEM_DATA item;
    if (mail->type == +eREWARDTYPE::REWARDTYPE_EXP)
        player.addExperience(mail->count);
    else
        item = player.receive(mail->itemid, mail->count);
    if (mail->isGift()) Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_SOCIALPOINT_RECV, 0);
    player.mails.erase(mail);
    collectSets(player);
    return item;
}

template <class Reply> void addPoints(Player& player, Reply& reply)
{
    reply.nExp = player.record.llExp;
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.nCash = player.point(ePOINT::CASH);
    reply.nSocialPoint = player.point(ePOINT::SOCIALPOINT);
    reply.nSkillPoint = player.point(ePOINT::SKILLPOINT);
}
} // namespace

constexpr int32_t unseen = 0, seen = 1; // values of MailData::state

WEB_ANSWER(checkmail)
{
    const auto isNews = [](const MailData& mail) { return mail.state == unseen && !mail.isGift(); };
    reply.set("returncode", std::ranges::any_of(mailOf(service, request), isNews) ? 1 : 0);
}

WEB_ANSWER(loadmail)
{
    Json mails = Json::array();
    for (MailData& mail : mailOf(service, request)) {
        if (mail.isGift() || request["giftsonly"].toInt() == 0) mail.state = seen;
        Json entry = toJson(mail);
        entry.set("expiretime", mail.expiretime.text("yyyy-MM-ddTHH:mm:ss"));
        mails.add(entry);
    }
    reply.set("mails", mails);
}

ANSWER(_PACKET_REQUEST_RECV_MAIL, _PACKET_RESPONSE_RECV_MAIL)
{
    const Gains gains(player);
    reply.ItemData = take(player, request.dwMailID);
    reply.dwMailID = request.dwMailID;
    addPoints(player, reply);
    gains.tellEventPoints();
}

ANSWER(_PACKET_REQUEST_RECV_MAILS, _PACKET_RESPONSE_RECV_MAILS)
{
    const Gains gains(player);
    size_t taken = 0;
    for (const uint32_t id : request.dwMailID) {
        try {
            if (id == 0) continue;
            reply.ItemData[taken] = take(player, id);
            reply.dwMailID[taken++] = id;
        } catch (const Refusal&) { // no room in the inventory: stays in the mail
        }
    }
    addPoints(player, reply);
    gains.tellEventPoints();
}
