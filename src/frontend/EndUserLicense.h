#pragma once

#include "engine/ui/Toggle.h"

/// End user license agreement. Closes when the player has accepted both documents.
class EndUserLicense : public Component
{
public:
    Opt<Label> labelTitle;
    std::array<Ref<Toggle>, 2> m_License; // terms of use, privacy policy
    std::vector<Ref<Label>> labelText;    // captions of m_License
    Opt<Label> m_TermsOfGames, m_TermsOfPrivacy;

    void OnAgree();

    LAYOUT_FIELDS(labelTitle, m_License, labelText, m_TermsOfGames, m_TermsOfPrivacy)
    LAYOUT_HANDLERS(On(m_License, OnAgree, OnAgree))

protected:
    void started() override;

private:
    void OnOK();
};
