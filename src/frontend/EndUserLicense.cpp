/*
 * Fills the license window with the terms in the player's language and closes it one second after
 * both toggles are on.
 */
#include "frontend/EndUserLicense.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Timed.h"
#include "engine/ui/UIScrollView.h"

namespace
{
COMPONENT(EndUserLicense)

void showTerms(const Opt<Label>& label, const std::string& name)
{
    // Only "zh-TW" has its own texts; all other languages show the English ones.
    const std::string file = "License/" + name + (Localization::language().code == "zh-TW" ? ".tw.txt" : ".en.txt");
    const auto text = std::dynamic_pointer_cast<TextAsset>(Assets::builtIn(file, &readAsset<TextAsset>));
    if (!label || !text) return;
    label->setText(text->bytes);
    if (const auto view = label->object()->getAbove<UIScrollView>()) view->resetPosition();
}
} // namespace

void EndUserLicense::started()
{
    labelTitle->setText(Localization::text("LicenseTerms"));
    // The captions are set only if there is exactly one for each toggle.
    if (labelText.size() == m_License.size())
        for (const auto& label : labelText) label->setText(Localization::text("LicenseAgree"));
    showTerms(m_TermsOfGames, "TermsOfGames");
    showTerms(m_TermsOfPrivacy, "TermsOfPrivacy");
}

void EndUserLicense::OnAgree()
{
    // A change of either toggle cancels the pending close, so clearing one within the second keeps
    // the window open.
    CancelCalls(this);
    if (std::ranges::all_of(m_License, &Toggle::value)) CallAfter(1, {this, &EndUserLicense::OnOK});
}

void EndUserLicense::OnOK() { object()->setActive(false); }
