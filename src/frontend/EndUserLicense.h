#pragma once

#include "engine/ui/Toggle.h"

/// The terms of the game. It closes once the player has agreed to both.
class EndUserLicense : public Component
{
public:
    Opt<Label> labelTitle;
    std::array<Ref<Toggle>, 2> m_License; // to the terms of the game, and of privacy
    std::vector<Ref<Label>> labelText;    // the captions of these
    Opt<Label> m_TermsOfGames, m_TermsOfPrivacy;

    void OnAgree();

    LAYOUT_FIELDS(labelTitle, m_License, labelText, m_TermsOfGames, m_TermsOfPrivacy)
    LAYOUT_HANDLERS(On(m_License, OnAgree, OnAgree))

protected:
    void started() override;

private:
    void OnOK();
};
