#include "device/desktop/NameForm.h"

#include "core/StringMng.h"
#include "device/desktop/PhoneDialog.h"
#include "device/NativeManager.h"
#include "engine/Guard.h"
#include "engine/Http.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Time.h"
#include "net/ControlService.h"
#include "net/HostIdentity.h"
#include "net/PassPhrase.h"
#include "net/protocol/ErrorCode.h"

#include <future>
#include <thread>

namespace
{
TEMPLATE("Device/NameForm.prefab", NameForm)

std::string text(const char* term) { return Localization::text(term); }
} // namespace

void NameForm::show(bool isNewcomer, Before before, Answer answer)
{
    const auto form = Layouts::make("Device/NameForm.prefab")->get<NameForm>();
    form->object()->keepAcrossScenes();
    form->isNewcomer_ = isNewcomer;
    form->answer_ = std::move(answer);
    form->ShowSecondPhrase(false);
    form->before_ = std::move(before);
    const bool isKnown = !form->before_.name.empty();
    form->inputName->setWithoutNotice(form->before_.name);
    form->Say(text(isKnown ? "NameFormLost" : "NameFormHint"));
    (isKnown ? form->inputPhrase : form->inputName)->setSelected(true);
}

void NameForm::created()
{
    inputName->setPlaceholder(text("NameFormName"));
    inputPhrase->setPlaceholder(text("NameFormPhrase"));
    inputAgain->setPlaceholder(text("NameFormAgain"));
    inputName->onChange.add({this, &NameForm::OnNameChange});
}

void NameForm::Finish(const std::string& account, const std::string& name)
{
    if (answer_) std::exchange(answer_, nullptr)(account, name);
    object()->destroy();
}

void NameForm::Say(const std::string& message) { labelMessage->setText(message); }

/// Asks for the pass phrase again, and shows the `reason`.
void NameForm::WriteAgain(const char* reason)
{
    for (const auto& input : {inputPhrase, inputAgain}) input->setWithoutNotice("");
    inputPhrase->setSelected(true);
    Say(text(reason));
}

/// Shows or hides the input field for confirming the pass phrase.
void NameForm::ShowSecondPhrase(bool shows)
{
    constexpr int height = 436, again = 64;
    inputAgain->object()->setActive(shows);
    inputAgain->setWithoutNotice("");
    box->setHeight(height + (shows ? again : 0));
}

/// Hides the input field for confirming the pass phrase, because the changed name may already be registered.
void NameForm::OnNameChange()
{
    if (inputAgain->isActive()) ShowSecondPhrase(false);
}

void NameForm::OnContinue()
{
    if (signingIn_.running()) return;
    const std::string name = PassPhrase::nameOf(inputName->text()), &phrase = inputPhrase->text();
    if (name.empty()) return Say(text("NameFormNoName"));
    if (!PassPhrase::isLongEnough(phrase)) return Say(text("NameFormTooShort"));
    if (inputAgain->isActive() && inputAgain->text() != phrase) return WriteAgain("NameFormDiffers");
    signingIn_ = startTask(SignIn());
}

Task NameForm::SignIn()
{
    // Copies, because the player may continue typing.
    const std::string typed = inputName->text(), name = PassPhrase::nameOf(typed), phrase = inputPhrase->text();
    const bool isNew = inputAgain->isActive();
    Say(text("NameFormWorking"));

    const auto identity = HostIdentity::instance();
    std::string host = identity->Key();
    Task asking;
    if (host.empty() && !identity->IsUnencrypted()) { // in previews of windows, which begin without the check
        asking = AskService("hostkey", Json::object());
        co_await asking;
        host = reply_["key"].toText();
    }
    // Without encryption, a man in the middle could relay the proof, and read the account in the next request.
    if (host.empty()) {
        Say(text(!identity->IsUnencrypted() && reply_.isNull() ? "ErrorReConnect" : "NameFormOldHost"));
        co_return;
    }

    std::packaged_task<std::string()> work([=] { return PassPhrase::proof(host, name, phrase); });
    auto working = work.get_future();
    std::thread(std::move(work)).detach();                            // detached, because the player may leave the form
    const std::chrono::seconds timeout(Time::isSimulated() ? 60 : 0); // blocks with a simulated clock
    co_await Until([&] { return working.wait_for(timeout) == std::future_status::ready; });
    Json said = Json::object({{"name", name}, {"isNew", isNew}});
    if (isNewcomer_)
        said.set("device", NativeManager::GetGenerationUniqueID());
    else
        said.set("by", ControlService::PresentSignIn());
    said.set("before", before_.account);
    said.set("hasOtherName", name != PassPhrase::nameOf(before_.name));
    if (!Guard("a pass phrase", [&] { said.set("proof", working.get()); })) {
        Say(text("ErrorConnect"));
        co_return;
    }

    Json answer;
    while (answer.isNull()) {
        const PassPhrase::Keys own = PassPhrase::newKeys();
        Guard("a sign-in", [&] {
            const std::string sealed = PassPhrase::seal(said.text(), host, own.secret);
            asking = AskService("namedsignin", Json::object({{"client", own.open}, {"sealed", sealed}}));
        });
        co_await asking;
        const int64_t code = reply_["returncode"].toInt();
        if (code == ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER) {
            ShowSecondPhrase(true);
            inputAgain->setSelected(true);
            Say(StringMng::Format(text("NameFormNew"), typed));
            co_return;
        }
        if (code == 1)
            Guard("a sign-in",
                  [&] { answer = Json::parse(PassPhrase::open(reply_["sealed"].toText(), host, own.secret)); });
        if (code == ErrorCode::ERROR_REGIST_NICKNAME) {
            WriteAgain("NameFormWrong");
            co_return;
        }
        if (answer["account"].toText().empty()) {
            const char* const reason = code == ErrorCode::ERROR_NEED_TIME     ? "NameFormTooFast"
                                       : code == ErrorCode::ERROR_INSERT_FAIL ? "NameFormNotSaved"
                                                                              : ControlService::RefusalText(code);
            Say(text(reply_.isNull() ? "ErrorReConnect" : reason));
            co_return;
        }
        if (said.has("takes")) break;
        const Json earlier = answer["earlier"];
        for (const Json& his : earlier.items()) {
            std::string names;
            for (const Json& each : his["characters"].items()) names += (names.empty() ? "" : ", ") + each.toText();
            Task question = AskPlayer(StringMng::Format(text("NameFormEarlier"), names));
            co_await question;
            if (!*agrees_) continue;
            said.set("takes", his["account"]);
            answer = Json();
            break;
        }
    }
    Finish(answer["account"].toText(), typed);
}

Task NameForm::AskService(std::string action, Json body)
{
    HttpCall call = Http::send({.url = ControlService::instance()->GetUrl() + action,
                                .post = true,
                                .headers = {{SessionService::CONTENT_TYPE, SessionService::CONTENT_TYPE_DATA}},
                                .body = body.text(),
                                .timeLimit = 10});
    co_await call;
    reply_ = SessionService::HasAnswered(call.reply()) ? Json::object() : Json();
    if (call.reply().ok()) Guard("a reply", [&] { reply_ = Json::parse(call.reply().body); });
}

Task NameForm::AskPlayer(std::string question)
{
    agrees_.reset();
    PhoneDialog::show(text("Notice"), question, text("NameFormYes"), text("NameFormNo"), true,
                      [self = Ref(this)](int button) {
                          if (self) self->agrees_ = button == 0;
                      });
    co_await Until([this] { return agrees_.has_value(); });
}
