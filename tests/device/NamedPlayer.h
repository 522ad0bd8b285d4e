#pragma once

#include "engine/ui/Input.h"
#include "Pilot.h"

// What a player does in the form for his name and pass phrase.

constexpr const char* herons = "three herons under one lamp";

/// The name is his.
inline void signInByName(const std::string& name, const std::string& passPhrase = herons)
{
    Pilot::until([] { return bool(Pilot::find("NameForm")); });
    for (const char* field : {"NameForm.inputName", "NameForm.inputPhrase"})
        Pilot::find(field)->get<Input>()->setText(""); // he may have tried before
    Pilot::type("NameForm.inputName", name);
    Pilot::type("NameForm.inputPhrase", passPhrase);
    Pilot::press("NameForm.btnContinue");
}
/// Nobody has it there yet.
inline void takeName(const std::string& name, const std::string& passPhrase = herons)
{
    signInByName(name, passPhrase);
    Pilot::type("NameForm.inputAgain", passPhrase);
    Pilot::press("NameForm.btnContinue");
}
