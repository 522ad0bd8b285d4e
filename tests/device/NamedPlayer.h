#pragma once

#include "engine/ui/Input.h"
#include "Pilot.h"

// Simulated input in the form for name and pass phrase.

constexpr const char* herons = "three herons under one lamp";

/// Fills in the sign-in form with `name` and `passPhrase`, and continues.
inline void signInByName(const std::string& name, const std::string& passPhrase = herons)
{
    Pilot::until([] { return bool(Pilot::find("NameForm")); });
    for (const char* field : {"NameForm.inputName", "NameForm.inputPhrase"})
        Pilot::find(field)->get<Input>()->setText(""); // from an earlier attempt
    Pilot::type("NameForm.inputName", name);
    Pilot::type("NameForm.inputPhrase", passPhrase);
    Pilot::press("NameForm.btnContinue");
}
/// Registers a new name, and signs in.
inline void takeName(const std::string& name, const std::string& passPhrase = herons)
{
    signInByName(name, passPhrase);
    Pilot::type("NameForm.inputAgain", passPhrase);
    Pilot::press("NameForm.btnContinue");
}
