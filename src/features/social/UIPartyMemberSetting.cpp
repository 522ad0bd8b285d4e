/*
 * Edits the two conditions for joining the party. OnOpen shows the current values, and onOK reads
 * both inputs and sends them together, so one invalid number holds back both. The dialog closes
 * only when the server has accepted them.
 */
#include "features/social/UIPartyMemberSetting.h"

#include "engine/LayoutBuilder.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "packets/PacketManager.h"

#include <charconv>
#include <optional>

namespace
{
COMPONENT(UIPartyMemberSetting)

/// Returns the number in `input`, 0 if the input is empty, or no value for an invalid number.
std::optional<int32_t> numberIn(const Ref<Input>& input)
{
    const std::string& text = input->text();
    if (text.empty()) return 0;
    int32_t number = 0;
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Parsing stops at the first character that does not fit, so "12a" is refused by the
    // comparison with the end. A number too large for int32_t is refused by the error code.
    return problem == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}
} // namespace

void UIPartyMemberSetting::OnOpen()
{
    UIInternalBase::OnOpen();
    const auto& party = PartyManager::instance()->_selfParty;
    if (!party) return;
    _inputLevel->setText(std::to_string(party->nLevel));
    _inputBattle->setText(std::to_string(party->nBattlePower));
}

void UIPartyMemberSetting::onOK()
{
    const auto level = numberIn(_inputLevel), power = numberIn(_inputBattle);
    const auto& party = PartyManager::instance()->_selfParty;
    // With an invalid input the dialog simply stays open and keeps the text.
    if (!level || !power || !party) return;
    const PacketListener<_PACKET_RESPONSE_PARTY_CONDITION> listener = [self = Ref(this)](const auto& reply) {
        // The dialog may be gone when the reply arrives, hence the test of `self`.
        if (reply->nReturnCode > 0 && self) self->OnClose();
        return reply->nReturnCode;
    };
    // The power goes before the level here, the reverse of the order of the inputs.
    packets().Send_ReqPartyCondition(listener, party->nPartyID, *power, *level);
}
